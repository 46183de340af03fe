#pragma once
#include "events/consume/Model.h"
#include "ui/widgets/UIProgress.h"

namespace EventConsume {

// One task: the rewards of its next stage, how far that is, and the button that leads on.
class ConsumeCell : public Component {
public:
    ConsumeCell(Model& model, int itemId, Action onGo) : _model(model), _itemId(itemId), _onGo(std::move(onGo)) {}

    void Refresh();  // when more has been spent than it shows

private:
    void OnCreate() override;
    void Show(Row<Reward> stage, bool animate);  // animate: from the amount that the player has seen last
    void Enter(const Row<Reward>& stage);
    void ShowRewards();
    void Claim();

    Model& _model;
    int _itemId;
    Action _onGo;
    Row<Reward> _stage;
    std::optional<UIProgress> _progress;
};

}  // namespace EventConsume
