#pragma once
#include "meta/aquarium/tank/FishFsm.h"
#include "meta/aquarium/tank/FishGraphic.h"
#include "meta/aquarium/tank/FishPoolItemBase.h"
#include "save/records/StorageFishMain.h"

namespace FishAndDeco {

// A fish in a tank. Its states decide what it does and when; its graphic does it.
class Fish : public FishPoolItemBase {
public:
    Fish(const ItemRow& config, int instanceId, FishPool& pool, bool divesIn);

    FishGraphic& Graphic() { return _graphic; }
    FishFsm& Fsm() { return _fsm; }
    bool IsResting() const { return _fsm.IsIn(FishStateType::Idle); }
    void Update(float seconds) { _fsm.Update(seconds); }

    void ChangeToMove(ActionRow action = nullptr);  // to a new point; none: the table's first way to swim
    void ChangeToIdle(ActionRow action = nullptr);
    void ChangeToNextAction();

    Ref<Node> Body() const override { return _graphic.Body(); }
    void PackToLib() override;

private:
    void ShowSelected(bool selected) override { _graphic.ShowSelected(selected); }
    void OnClick();

    Shared<StorageFish> _record;
    FishGraphic _graphic;
    FishFsm _fsm;
};

}  // namespace FishAndDeco
