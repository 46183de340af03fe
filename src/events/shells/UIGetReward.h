#pragma once
#include "meta/levelui/LevelDialog.h"

namespace EventCollectFish {

// Shows what was in a box, which the aquarium has already. At a tap it swims off to the aquarium's button.
class UIGetReward : public LevelDialog {
public:
    static constexpr const char* Path = "EventCollectFish/UIFishGetRewardPanel";
    static void Open(int itemId, Action onClosed);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    std::vector<std::string> TaskCheckNameList() const override;
    void ShowItem(int itemId);
    void OnContinue();
    Routine FlyTo(Vec2 place);
    void Finish();

    Action _onClosed;
    Ref<Node> _view;  // none for an item that the aquarium doesn't know
};

}  // namespace EventCollectFish
