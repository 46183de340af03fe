/*
 * Decides when the privilege cards come up at home, hands out their items and runs a free gift
 * that rotates and has a cooldown. At start Init registers the home button and sets the red point;
 * later the task system asks IsCardPopupDue and, on a yes, PopUpCards opens the window and records
 * the time. Claim and popup times live in the hotel save behind GetData, while the debug offset
 * and toggle last only for the run. Both server clocks pass through WithDayOffset, so a moved day
 * shifts cooldowns and stored times together.
 */
#include "services/store/cards/PrivilegeCardModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "level/ClientMgr.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/progress/OpenConditions.h"
#include "net/APIManager.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "services/store/cards/CardWindow.h"
#include "services/store/cards/UIPrivilegeCardButton.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"

using CardTables = Tamberlo::ConfigHub::PrivilegeCard::PrivilegeCardConfigManager;

constexpr int FreeGiftIndex = 2;  // in the table of cards

static PrivilegeCardModel& Cards() { return PrivilegeCardModel::Instance(); }

// --- At home --------------------------------------------------------------------------------------------------------

static bool IsCardPopupDue() {
    const ClientMgr& client = ClientMgr::Instance();
    // The popup waits until the player is on the main map and outside a level.
    return Cards().ShowsAtHome && client.IsMapMain() && !client.IsInTheGame && Cards().CheckAutoPop();
}

static const Registered<StartStep> NAMELESS{{"PrivilegeCardModel", [] { Cards().Init(); }}};
static void PopUpCards() {
    CardWindow::OpenForPlayer();
    Cards().AutoPop();
}

static const Registered<TaskSystem::TaskEntity> NAMELESS{{PrivilegeCardModel::TaskName, &IsCardPopupDue, &PopUpCards}};

void PrivilegeCardModel::Init() {
    // The switch is tested before the exchange, so an Init that comes while ShowsAtHome is false
    // leaves _initialed unset and a later call can still register the entrance.
    if (!ShowsAtHome || std::exchange(_initialed, true)) return;
    ControlCenterModel::RegisterEntrance(UIPrivilegeCardButton::EntranceId, &UIPrivilegeCardButton::IsShow,
                                         &UIPrivilegeCardButton::Create);
    RedCheck();
}

bool PrivilegeCardModel::IsEventOpen() const {
    auto isOpen = [](const PaidCard& card) {
        auto row = GetConfigBase(card.ConfigIndex);
        return row && Activity::UtilsCustom::CheckOpenType(row->OpenType, row->OpenTypeParam);
    };
    // A sync time of 0 counts as closed. AutoPop relies on this: it stores that time as its mark,
    // and a stored 0 would read as "has not popped yet".
    return isOpen(PaidCard::Monthly) && isOpen(PaidCard::Weekly) && GetLastSyncServerTime() != 0;
}

void PrivilegeCardModel::RedCheck() const {
    // The free gift shares the one red point with the three paid cards, so the point goes out only
    // when none of the four has something to claim.
    bool hasReward = PaidCard::Monthly.CanGetDailyReward() || PaidCard::Permanent.CanGetDailyReward() ||
                     PaidCard::Weekly.CanGetDailyReward() || FreeGiftCardCanGet();
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::RedPointType_PrivilegeCard, hasReward);
}

bool PrivilegeCardModel::CheckAutoPop() const { return GetData().TaskPopTime == 0 && IsEventOpen(); }

void PrivilegeCardModel::AutoPop() const {
    if (IsEventOpen()) GetData().TaskPopTime = GetLastSyncServerTime();
}

// --- Tables, clocks and items ---------------------------------------------------------------------------------------

Row<PaidCard::Base> PrivilegeCardModel::GetConfigBase(int index) {
    auto rows = CardTables::Instance().GetConfig<PaidCard::Base>();
    // An index past the end gives null, which the callers here take as a closed card or an absent
    // gift.
    return index < int(rows.size()) ? rows[index] : nullptr;
}

Row<PaidCard::Bundle> PrivilegeCardModel::GetConfigUserGroup() {
    auto rows = CardTables::Instance().GetConfig<PaidCard::Bundle>(Tamberlo::ConfigHub::CacheOperate::UseCache);
    if (!rows.empty()) return rows.front();
    Ferrunkit::DebugUtil::LogError("the privilege cards have no products");
    return nullptr;
}

StorageEventPrivilegeCard& PrivilegeCardModel::GetData() { return Save::Hotel().PrivilegeCardData; }

uint64_t PrivilegeCardModel::WithDayOffset(uint64_t time) const {
    constexpr int64_t day = 86'400'000;
    // Zero stays zero, so that "no time yet" survives the offset. Otherwise the sum is signed,
    // which lets a negative offset move back: with -1, 90'000'000 becomes 3'600'000.
    return time == 0 ? 0 : uint64_t(int64_t(time) + _debugDayOffset * day);
}

uint64_t PrivilegeCardModel::GetLastSyncServerTime() const {
    return WithDayOffset(uint64_t(CommonUtils::GetLastSyncServerTime()));
}

uint64_t PrivilegeCardModel::GetServerTime() const {
    return WithDayOffset(Ferrunkit::Network::API::APIManager::Instance().GetServerTime());
}

void PrivilegeCardModel::GetItems(const Rewards::Items& items, ItemChangeReason reason) {
    for (auto [id, count] : items) Ferrunkit::DebugUtil::Log("{0}:{1} - {2}", int(reason), id, count);
    Rewards::Grant(items, reason);
    // An open card window presents the items itself; announcing them here as well would show them
    // twice.
    if (CardWindow::IsAnyOpen()) return;
    for (const ItemData& item : items) Rewards::Announce(item.Id);  // nothing will fly
}

std::string PrivilegeCardModel::GetItemString(const Rewards::Items& items, eBoosterType itemType) {
    auto item = std::ranges::find(items, itemType, [](auto& one) { return HotelItemModel::GetItemTypeById(one.Id); });
    return item == items.end() ? "" : CommonUtils::GetItemText(item->Id, item->Count);
}

// --- The free gift --------------------------------------------------------------------------------------------------

static int64_t FreeGiftSecondsLeft(const PaidCard::Base& row) {
    int64_t claimedAt = int64_t(PrivilegeCardModel::GetData().FreeGiftCardRewardTime / 1000);
    // Works in seconds although both times are kept in milliseconds. Claimed at 1'000 s with a
    // RewardCdTime of 28'800, the gift has 28'740 s left at 1'060 s and 0 from 29'800 s on. The
    // floor of 0 is what lets FreeGiftCardCanGet test for equality.
    return std::max<int64_t>(claimedAt + row.RewardCdTime - int64_t(Cards().GetServerTime() / 1000), 0);
}

std::string PrivilegeCardModel::FreeGiftCardCdTime() const {
    auto row = GetConfigBase(FreeGiftIndex);
    return row ? HotelUtils::GetFormatTimeString(FreeGiftSecondsLeft(*row)) : "";
}

bool PrivilegeCardModel::FreeGiftCardCanGet() const {
    auto row = GetConfigBase(FreeGiftIndex);
    return row && FreeGiftSecondsLeft(*row) == 0;
}

void PrivilegeCardModel::GetFreeGiftCard(Ref<CardWindow> window) {
    auto row = GetConfigBase(FreeGiftIndex);
    if (!row) return;
    Rewards::Items gifts = Rewards::Of(row->ItemIdDailyMonthly, row->ItemCountDailyMonthly);
    if (gifts.empty()) return;
    Saved<int>& index = GetData().FreeGiftRewadIndex;
    // FreeGiftGetSuccess only counts up, so the wrap happens here. With three gifts the index runs
    // 0, 1, 2 and is saved as 3, which the next claim turns back into 0. The same test covers a
    // saved index left over from a longer table.
    if (index < 0 || index >= int(gifts.size())) index = 0;

    // Runs when the chest is done, so it tests the window again before showing it.
    auto comeBack = [window] {
        if (window) window->ShowAnim();
    };
    if (window) window->HideAnim();
    Rewards::GrantInChest({gifts[index]}, ItemChangeReason::FreepackCardReward, ChestType::Blue, comeBack);
    // Must follow the grant: it moves the saved index to which the reference above points, and
    // gifts[index] would then be the next gift or lie past the end.
    FreeGiftGetSuccess();
}

void PrivilegeCardModel::FreeGiftGetSuccess() {
    // Restarts the cooldown. The time and index are saved before the event goes out, so listeners
    // that ask for the countdown already see the new claim.
    GetData().FreeGiftCardRewardTime = GetServerTime();
    GetData().FreeGiftRewadIndex = GetData().FreeGiftRewadIndex + 1;
    ZovuzAD::SendGameEvent("GAME_EVENT_FREEPACK_CARD_NUM");
    CommonEvent::DispatchEvent(EventEnum::HOTEL_GETSUCCESS_FREEGIFTCARD);
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::string PrivilegeCardModel::Debug_Close() {
    // Claim times are saved with the offset in them, so both are reset together. A claim made at
    // +3 days would otherwise have three days plus the cooldown left once the offset is 0.
    _debugDayOffset = 0;
    GetData().Clear();
    CommonEvent::DispatchEvent(EventEnum::HOTEL_PermanentCardStatusChanged);
    return "ok";
}

std::string PrivilegeCardModel::Debug_Toggle() {
    _debugToggle = !_debugToggle;
    return _debugToggle ? "on" : "off";
}

std::string PrivilegeCardModel::Debug_OpenUIPrivilegeCard() {
    UIPrivilegeCard::Open();
    return "on";
}

static void ClearCards(const CheatInput&) {
    // The save is emptied before the tasks start, so a popup check that follows works on the
    // cleared record.
    Cards().Debug_Close();
    TaskSystem::Model::Instance().StartTask();
}

static std::vector<DebugCfg> GetPrivilegeCard() {
    using enum CheatPanel;
    return {
        {"清空特权卡", "Forget all cards", &ClearCards, Closes},
        {"时间偏移(day)", "Move the cards' day (1: days)", [](auto& in) { Cards().DebugSetDayOffset(in.Number()); },
         Closes},
        {"隐藏/显示标题文本", "Hide or show descriptions", [](auto&) { Cards().Debug_Toggle(); }, Closes},
        {"打开LevelChance", "Offer to go on with the level", [](auto&) { HotelUtils::OpenLevelChanceUI(); }},
    };
}

static const Registered<CheatTab> NAMELESS{{52, "特权卡", "Privilege cards", &GetPrivilegeCard}};
