#pragma once
#include "level/staff/FloorStaff.h"

class BroomHolderComponent;

// Lies on its holder until it is summoned, flies to one dirty room, sweeps it, and is gone.
class MagicBroom : public FloorStaff {
public:
    static Ref<MagicBroom> Create(BroomHolderComponent& holder);  // out of the map's pool; none without its template

    void Init() override;
    void Recycle() override;  // its holder gets a new one
    void BackToPool();

    using FloorStaff::MoveTo;
    bool MoveTo(Ref<HotelBaseComponent> facility, FacilityAction callback) override;
    bool MayTakeRoom(const RoomComponent& room) const override;
    float OwnCleanTime() const override;
    void OnCleaned() override { Recycle(); }
    void OnWorkListChange() override;

    std::string GetIdleAniName() override;
    std::string GetHappyAniName() override { return "idle"; }
    bool EnableChangeAnimation() override { return CAnimationName != GetWorkAniName(); }
    void ChangeAnimation(const std::string& name, bool loop = true, Action callback = nullptr, float duration = 0,
                         float timeScale = 1) override;
    void ShowDoubt(Action callback = nullptr) override;

    Ref<BroomHolderComponent> TheBroomHolder;
    bool IsSummoning = false;  // on its way from the rack to where it waits

private:
    bool FliesStraight() const override;
};
