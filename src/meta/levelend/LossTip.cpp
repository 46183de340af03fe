/*
 * Chooses the advice to show after a lost level. LossTip takes one of two paths: if a rule was
 * broken, the last one in FaildReason decides; otherwise WhatHeldUp looks for what slowed the
 * player down, and a near miss is wrapped around that advice. UpgradeWithinReach stands apart and
 * asks only the upgrade model.
 */
#include "meta/levelend/LossTip.h"

#include <algorithm>

#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/levelui/GoalRows.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/texts/LocalizationManager.h"

// The first match wins. With one guest queueing, no free room and two that can be cleaned, the tip
// is about dirty rooms, even if three orders were dropped as well. The goal's own advice comes
// last.
static const char* WhatHeldUp(const HotelLevelCollection& level) {
    constexpr int ManyRooms = 2, ManyOrders = 3;
    const HotelMapBaseController& map = *level.MapBaseController;
    bool haveWaitedForRooms = level.CheckInQueueCount() > 0 && map.FreeRoomNow() == 0;
    if (haveWaitedForRooms && map.GetCanCleanRoomNum() >= ManyRooms) return "UI_loss_tip_dirty";
    if (level.metaData.GetData(LevelMetaData::DataType::DropOrder) >= ManyOrders) return "UI_loss_tip_unserved";
    const ObjectiveKind* goal = ObjectiveKind::Of(level.CompleteCondition);
    return goal ? goal->Advice : "UI_loss_tip_coins";
}

// A free room that does not suit the guest counts as no room. Without a failing guest, or with a
// space visitor, the answer is false and the rule's own advice stands.
static bool HadNoRoom(const HotelLevelCollection& level) {
    const Ref<Guest>& guest = level.TheFailData.FailGuest;
    if (!guest || guest->IsSpaceVisitGuest()) return false;
    return std::ranges::none_of(level.MapBaseController->HotelComponents, [&](const Ref<HotelBaseComponent>& one) {
        auto room = one->As<RoomComponent>();
        return room && room->IsFree() && room->Suits(*guest);
    });
}

// Needs a non-empty FaildReason, which LossTip checks first.
static const char* WhatWasBroken(const HotelLevelCollection& level) {
    eFaildConditionType rule = level.FaildReason.back();
    if (rule == eFaildConditionType::MissGuest && HadNoRoom(level)) return "UI_loss_tip_no_room";
    return FailKind::Of(rule)->Advice;
}

std::string LossTip() {
    constexpr int OfTheGoal = 10;  // a tenth of it is close
    const auto& level = HotelLevelCollection::Instance();
    if (!level.FaildReason.empty()) return Localized(WhatWasBroken(level));
    std::string advice = Localized(WhatHeldUp(level));
    int missing = level.CompleteTarget - level.GetCurrent();
    // Multiplying avoids the rounding of an integer division. For a target of 50, 5 missing is
    // close (50 <= 50) and 6 is not (60 > 50).
    return missing * OfTheGoal <= level.CompleteTarget ? Localized("UI_loss_tip_close", missing, advice) : advice;
}

std::string UpgradeWithinReach() {
    const auto& upgrades = ClientMgr::Instance().UpgradeModel;
    auto next = upgrades ? upgrades->GetUpgradeItemByID(upgrades->GetRecommendID()) : nullptr;
    return next && next->CanUpgrade() ? Localized(next->Config()->Name) : "";
}
