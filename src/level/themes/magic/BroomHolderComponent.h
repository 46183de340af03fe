#pragma once
#include <array>

#include "level/facilities/HotelBaseComponent.h"

class MagicBroom;

// The rack of the magic brooms. Each work summons one, which then waits before it to be sent to a dirty room.
class BroomHolderComponent : public HotelBaseComponent {
public:
    static constexpr int MAX_COUNT_ON_HOLDER = 3;
    using Places = std::array<Ref<MagicBroom>, MAX_COUNT_ON_HOLDER>;

    BroomHolderComponent() : HotelBaseComponent(eHotelComponentType::BroomHolder) {}

    void OnMapComponentsInited() override;
    void Reset() override;
    void Pause() override;
    void Resume() override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;

    bool HasMagic() const { return !WorkDependComponent || WorkDependComponent->IsInService(); }
    int SummonedCount() const;
    bool IsNoBroomSummoned() const { return SummonedCount() == 0; }

    // What its brooms tell it.
    void OnBroomMoveToWork(MagicBroom& broom);
    void OnBroomRecycle(MagicBroom& broom);
    void SetBroomOnHoler(bool isFull);  // a new one on every empty place, or on the first

    Places MagicBroomsOnHolder, MagicBroomsSummoned;
    std::vector<Ref<MagicBroom>> TheMagicBrooms;  // all that have left the rack

private:
    void AddEventListener() override;
    void OnUpgrade() override;
    void WorkDone() override;

    void RenewBrooms();
    void CreatBroomOnHolder(size_t place);
    void SummonBroom();
    void OnBroomSummoned(MagicBroom& broom);
    void ChooseActiveBroom();
    void SetBroomsPaused(bool paused);
    Vec3 PlaceOf(const char* kind, size_t index) const;
    void OnClickComponent(const BaseEvent& event);
    void OnMagicPotServiceChange();
};
