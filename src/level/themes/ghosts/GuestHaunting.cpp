// What Guest does when a red ghost waylays it.
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/ghosts/GhostAreaComponent.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "player/HotelUtils.h"

// The walk ends at the area. What is left of it waits until the ghost has been caught.
void Guest::StopIfWaylaid(Walk& walk) {
    int point = walk.NextPoint();
    Ref<GhostAreaComponent> area = GhostAreaComponent::ThatWaylaysAt(point);
    // A guest on the last hop of its walk is not stopped.
    if (!area || walk.IsLastHop()) return;
    // The distance left to the area divided by the speed: 600 units at a speed of 300 give 2
    // seconds.
    area->MoveTime =
        Distance(Host().LocalPosition().Flat(), MapBaseController()->GetPointPosById(point)) / CurrentSpeed;
    area->OnGuestComing(this);

    // Walk and status are copied here, before the walk is replaced below. A facility is headed for
    // again through MoveTo, any other target through WalkTo with its arrival action and queue.
    AfterGhostAreaAction = [this, rest = walk, status = Status] {
        Status = status;
        if (rest.Facility) {
            MoveTo(rest.Facility, rest.AtFacility);
        } else {
            WalkTo(rest.Target, rest.Arrived, rest.Queue);
        }
    };
    walk = {.Target = point, .Path = {CurrentPoint, point}};
}

void Guest::CallCatchGhostService(Ref<HotelBaseComponent> area) {
    Status = State::CallCatchGhostService;
    // Without an area only the status changes; no timer is started.
    if (!area) return;
    _ghostArea = area;
    ResetFearValue(1);
    const HotelUpgradeConfig& look = *area->UpgradeConfig();
    SetUseMiniTimer(false);
    StartTime(HotelUtils::GetMapSprite(look.ImageUI.empty() ? look.Image : look.ImageUI), float(area->Patience()));
}

// Its ghost has been caught.
void Guest::LeaveGhostArea() {
    ResetFearValue(-1);
    // The member is emptied before the action runs, because the resumed walk may be waylaid again
    // and store a new action, which clearing it afterwards would lose.
    std::exchange(AfterGhostAreaAction, nullptr)();
    if (auto area = std::exchange(_ghostArea, nullptr)) area->As<GhostAreaComponent>()->CleanArea();
}

void Guest::AbandonGhostArea() {
    if (auto left = std::exchange(_ghostArea, nullptr)) {
        GhostAreaComponent& area = *left->As<GhostAreaComponent>();
        // The ghost is sent off first, since CleanArea forgets it.
        if (area.TheGhost) area.TheGhost->ExitHotel();
        area.CleanArea();
    }
    AfterGhostAreaAction = nullptr;
    GiveUpRoom();
    // The flag is cleared as it is read, so the guest is taken off the remaining count just once.
    if (std::exchange(IsNeedCheckIn, false)) LevelCollection().ChangeRemainGuestCount(-1, true);
}
