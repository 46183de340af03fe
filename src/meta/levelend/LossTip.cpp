#include "meta/levelend/LossTip.h"

#include <algorithm>

#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelCollection.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/texts/LocalizationManager.h"

static constexpr std::pair<eFaildConditionType, const char*> s_brokenRules[] = {
    {eFaildConditionType::MissGuest, "UI_loss_tip_guest"},
    {eFaildConditionType::Drop, "UI_loss_tip_bin"},
    {eFaildConditionType::MissOrder, "UI_loss_tip_order"},
    {eFaildConditionType::UnmathchRoom, "UI_loss_tip_room"},
    {eFaildConditionType::CancelMoveStep, "UI_loss_tip_cancel"},
};
static constexpr std::pair<eConditionType, const char*> s_missedGoals[] = {
    {eConditionType::Money, "UI_loss_tip_coins"},
    {eConditionType::Like, "UI_loss_tip_likes"},
    {eConditionType::Satisfaction, "UI_loss_tip_smiles"},
    {eConditionType::MatchRoom, "UI_loss_tip_matches"},
};

template <class Kind, size_t N>
static const char* TipFor(Kind kind, const std::pair<Kind, const char*> (&tips)[N]) {
    auto found = std::ranges::find(tips, kind, &std::pair<Kind, const char*>::first);
    return found == std::end(tips) ? "UI_loss_tip_coins" : found->second;
}

static const char* WhatHeldUp(const HotelLevelCollection& level) {
    constexpr int ManyRooms = 2, ManyOrders = 3;
    const HotelMapBaseController& map = *level.MapBaseController;
    bool haveWaitedForRooms = level.CheckInQueueCount() > 0 && map.FreeRoomNow() == 0;
    if (haveWaitedForRooms && map.GetCanCleanRoomNum() >= ManyRooms) return "UI_loss_tip_dirty";
    if (level.metaData.GetData(LevelMetaData::DataType::DropOrder) >= ManyOrders) return "UI_loss_tip_unserved";
    return TipFor(level.CompleteCondition, s_missedGoals);
}

static bool HadNoRoom(const HotelLevelCollection& level) {
    const Ref<Guest>& guest = level.TheFailData.FailGuest;
    if (!guest || guest->IsSpaceVisitGuest()) return false;
    return std::ranges::none_of(level.MapBaseController->HotelComponents, [&](const Ref<HotelBaseComponent>& one) {
        auto room = one->As<RoomComponent>();
        return room && room->IsFree() && room->Suits(*guest);
    });
}

static const char* WhatWasBroken(const HotelLevelCollection& level) {
    eFaildConditionType rule = level.FaildReason.back();
    if (rule == eFaildConditionType::MissGuest && HadNoRoom(level)) return "UI_loss_tip_no_room";
    return TipFor(rule, s_brokenRules);
}

std::string LossTip() {
    constexpr int OfTheGoal = 10;  // a tenth of it is close
    const auto& level = HotelLevelCollection::Instance();
    if (!level.FaildReason.empty()) return Localized(WhatWasBroken(level));
    std::string advice = Localized(WhatHeldUp(level));
    int missing = level.CompleteTarget - level.GetCurrent();
    return missing * OfTheGoal <= level.CompleteTarget ? Localized("UI_loss_tip_close", missing, advice) : advice;
}

std::string UpgradeWithinReach() {
    const auto& upgrades = ClientMgr::Instance().UpgradeModel;
    auto next = upgrades ? upgrades->GetUpgradeItemByID(upgrades->GetRecommendID()) : nullptr;
    return next && next->CanUpgrade() ? Localized(next->Config()->Name) : "";
}
