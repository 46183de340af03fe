/*
 * Settles what a guest pays and how it shows its thanks. FinishService stops the timer, gets a
 * Bill with a price and the name of the finished work, adds bonuses, pays out the coins and then
 * schedules the marks for like, thank-you and smile. The Bill methods cover one kind of demand
 * each and take their prices from the list of the facility or item, by how long the guest has
 * waited. Some of them also change the guest or the level, so a demand must be billed just once.
 */
#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/map/HotelMapBaseController.h"
#include "level/orders/GuestManager.h"
#include "level/orders/OrderAttrManager.h"
#include "level/rooms/ClubCenterComponent.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/SlotComponent.h"
#include "player/progress/ControlCenterModel.h"
#include "player/progress/HotelUnlockModel.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/haptics/HapticsManager.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

constexpr float ThanksDelay = 0.2f, LikeDelay = 0.3f;  // after the coins
constexpr float CoinFlyScale = 0.24f;

static HotelUpgradeModel& Upgrades() { return *ClientMgr::Instance().UpgradeModel; }

// Whether the player has come far enough for that to count in this hotel.
static bool CountsHere(bool (HotelUnlockModel::*isEnabled)(int) const) {
    return (HotelUnlockModel::Instance().*isEnabled)(ClientMgr::Instance().CurMapId());
}

// Whether a guest who goes without it is a miss: the control centre says from when on.
static bool IsMissedHere(eMainControl wish) {
    return ControlCenterModel::IsUnlockInMap(wish, ClientMgr::Instance().CurMapId());
}

static void CountFact(LevelMetaData::DataType fact) { HotelLevelCollection::Instance().metaData.AddData(fact, 1); }

static int VipBonus() {
    // Without a map configuration there is no bonus.
    auto& map = Guest::MapBaseController()->CurMapConfig;
    return map ? map->VIPCheckbouns : 0;
}

// Missions know a facility by the row of its present level.
static int UpgradeRowOf(int toolId) {
    // Falls back to the tool's own id when it isn't unlocked or has no row.
    auto row = Upgrades().IsUnlock(toolId) ? Upgrades().GetConfigByID(toolId) : nullptr;
    return row ? row->Id : toolId;
}

void Guest::FinishService() {
    StopTime();
    HotelLevelCollection& level = LevelCollection();
    Bill bill = SettleDemand();
    // Slot machines, lovers' orders and the ghost area leave the name empty, so they bring coins
    // without counting as finished work.
    if (!bill.Work.empty()) level.AddFinishWorkCnt(bill.Work);
    if (std::exchange(IsMoreCoinOrderNow, false)) {
        // The bonus is added before multiplying: a price of 10 with a bonus of 5 and an ExtraMoney
        // of 2 pays 30. Reading the flag has cleared it, so the next order starts without it.
        bill.Price += VipBonus();
        ++level.MoreCoinOrderCount;
    }
    if (int money = bill.Price * int(level.ExtraMoney); money > 0) ShowMoney(money);

    // Taken once and passed on, so that the delayed marks appear where the guest was served even
    // if it has walked on.
    Vec3 at = AnchorPosition();
    float delay = ScheduleThanks(at);
    if (Status == State::CallCatchGhostService) LeaveGhostArea();
    OrderAttrManager::Instance().OnOrderFinished(*this, at, delay);
    // Kept until OnOrderFinished has run; listeners to the event below no longer find an item.
    NeedServiceItem = nullptr;
    CommonEvent::DispatchEvent(EventEnum::GUEST_FINISH_SERVICE, this);
}

void Guest::ShowMoney(int money) {
    // A VIP's money is counted here in addition to the level's total, not instead of it.
    if (IsVip()) LevelCollection().VipGuestMoney += money;
    LevelCollection().AddMoney(money);
    Feedback::ShowCoins(money, AnchorPosition(), CoinFlyScale);
}

// --- Prices ---------------------------------------------------------------------------------------------------------

// The longer it has waited, the further down the list.
int Guest::PriceNow(const List<int>& prices) const {
    // With prices 30, 20 and 10, stage 1 pays 20. Stage 3 lies beyond the list, so it is logged
    // and pays nothing.
    size_t stage = size_t(PatiencePriceStage());
    if (stage < prices.size()) return prices[stage];
    DebugUtil::LogError("Finish Service Get Money Error:guest {0} finds no price for stage {1}", ID, stage);
    return 0;
}

int Guest::PriceAt(const Ref<HotelBaseComponent>& facility, Prices prices) const {
    // The second argument picks which price list of the upgrade row applies. A facility that isn't
    // there costs nothing.
    return facility ? PriceNow(*facility->UpgradeConfig().*prices) : 0;
}

// That of the type it has wished for, at the level of the room it has got.
int Guest::RoomPrice(Prices prices) const {
    // Uses the level stored by TakeRoom, because Room is already empty at check-out. TakeRoom must
    // therefore run before the check-in is billed.
    auto room = HotelConfigManager::Instance().GetUpgradeConfigByIDAndLevel(TimelineInfo->RoomType, _roomLevel);
    // A missing row becomes an empty list, which PriceNow logs and prices at 0; a VIP's bonus is
    // still added.
    return PriceNow(room ? *room.*prices : List<int>()) + (IsVip() ? VipBonus() : 0);
}

bool Guest::HasWishedRoom() const { return Room && TimelineInfo && TimelineInfo->RoomType == Room->ToolId(); }

Guest::Bill Guest::BillCheckIn() {
    IsNeedCheckIn = false;
    int price = RoomPrice(&HotelUpgradeConfig::Cost1);
    if (HasWishedRoom()) {
        price += MapBaseController()->CurMapConfig->RoomTypePlus;
        // Set just for a guest who got the type it wished for. Someone given a hot spring room in
        // place of another type is treated as an ordinary room guest.
        IsHotSpringGuest = bool(Room->TheHotSpring);
    } else if (IsMissedHere(eMainControl::LevelMatchRoom)) {
        CommonEvent::DispatchEvent(EventEnum::ON_UNMATHCH_ROOM, this);
    }
    CountFact(LevelMetaData::DataType::CheckIn);
    HapticsManager::Haptics(HapticTypes::Light);
    DebugUtil::Log("触感反馈:FinishService-DoneCheckIn,Guest:{0}", ID);
    return {price, "checkin"};
}

Guest::Bill Guest::BillCheckOut() {
    AudioManager::PlaySound("sfx_Level_Money");
    GuestManager::PlayHappyLeaveSound(AvatarName);
    if (IsVip()) LevelCollection().AddVipCheck(this);
    // Arriving is charged from Cost1 and leaving from Cost2, both by the patience shown at that
    // desk visit.
    return {RoomPrice(&HotelUpgradeConfig::Cost2), "checkout"};
}

Guest::Bill Guest::BillItem() {
    if (!NeedServiceItem || !NeedServiceItem->UpgradeCfg) {
        DebugUtil::LogError("客人{0}，{1}，Status={2}完成服务的NeedServiceItem出错", ID, Host().Name, int(Status));
        // With an empty bill FinishService still goes on to the thanks and the events, so the
        // guest doesn't get stuck.
        return {};
    }
    return {PriceNow(Upgrades().GetItemPrice(NeedServiceItem->ItemId)),
            Format("service_{0}", NeedServiceItem->UpgradeCfg->Id)};
}

Guest::Bill Guest::BillSpot() {
    return {PriceAt(_spot), Format("speciaservice_{0}", UpgradeRowOf(CurSpecialServiceToolId))};
}

Guest::Bill Guest::BillParking() {
    // Ends the level's running parking service; the price is that of any other spot.
    LevelCollection().HasParkingServiceNow = false;
    return BillSpot();
}

Guest::Bill Guest::BillSlot() {
    --RemainSlotCount;
    return {PriceAt(_slotMachine), ""};
}

// Beside the coins, a heart flies to the love bar.
Guest::Bill Guest::BillLoverOrder() {
    bool isItem = NeedServiceItem && NeedServiceItem->UpgradeCfg;
    if (!isItem && !NeedServiceTool) return {};
    int orderId = isItem ? NeedServiceItem->ItemId : NeedServiceTool->ToolCfg->Id;
    Bill bill{PriceNow(Upgrades().GetItemPrice(orderId)), ""};
    int love = Upgrades().GetLoveValue(orderId);
    // The zone adds its own value at its present level: an order worth 3 in a zone worth 2 gives
    // 5.
    if (_loverZone) love += Upgrades().GetLoveValue(_loverZone->ToolId(), _loverZone->Level());

    if (isItem) {
        DebugUtil::Log("完成情侣呼叫物品，结算基础金币：{0}，恋爱值:{1}", bill.Price, love);
    } else if (NeedServiceTool->ServiceType() == SpecialServiceType::Photograph) {
        DebugUtil::Log("完成情侣拍照服务，结算基础金币：{0}，恋爱值:{1}", bill.Price, love);
    } else if (NeedServiceTool->ServiceType() == SpecialServiceType::MusicalShow) {
        DebugUtil::Log("完成情侣音乐表演服务，结算基础金币：{0}，恋爱值:{1}", bill.Price, love);
    } else {
        // Other tool services pay their coins but send no heart.
        return bill;
    }
    if (auto hud = LevelHud::Get()) {
        // The love value is added by the heart's callback, not here, so the bar doesn't rise ahead
        // of it.
        hud->FlyLovingHeart(_anchor, [love] { CommonEvent::DispatchEvent(EventEnum::ADD_LOVE_VALUE, love); });
    }
    return bill;
}

Guest::Bill Guest::BillVending() {
    return {PriceAt(_vendingMachine), Format("vending_{0}", UpgradeRowOf(CurVendingServiceToolId))};
}

Guest::Bill Guest::BillPetFoster() {
    // Handing the pet over after check-in is charged from Cost1, and the other visit from Cost2.
    bool bringsIt = CurPetFosterServiceTriggerType == Trigger::AfterCheckIn;
    return {PriceAt(_petFosterZone, bringsIt ? &HotelUpgradeConfig::Cost1 : &HotelUpgradeConfig::Cost2),
            Format("petFoster_{0}", _petFosterZone->ToolId())};
}

Guest::Bill Guest::BillClub() {
    return {PriceAt(MapBaseController()->ClubCenter, &HotelUpgradeConfig::Cost1), "checkinSpaceClubCenter"};
}

Guest::Bill Guest::BillGhost() { return {PriceAt(_ghostArea), ""}; }

// --- Thanks ---------------------------------------------------------------------------------------------------------

bool Guest::CanShowLike() const { return CurPatience() >= MaxPatience && CountsHere(&HotelUnlockModel::IsEnableLike); }

bool Guest::CanShowSmile() const {
    // A single wait that lost patience and wasn't made good by ResetTimeAndSmile costs the smile,
    // and so does an order still to come.
    return CountsHere(&HotelUnlockModel::IsEnableSmile) && MissSmileCount < 1 && !IsRemainServices();
}

bool Guest::CanShowTankYou() const {
    // Holds at check-in alone, because of the Status, and just for the room type that was wished
    // for.
    return Status == State::DoneCheckIn && HasWishedRoom() && CountsHere(&HotelUnlockModel::IsEnableMatchRoom);
}

// Answers after how many seconds the marks come.
float Guest::ScheduleThanks(Vec3 at) {
    float delay = ThanksDelay;
    if (CanShowLike()) {
        // The like moves the delay from 0.2 to 0.3 seconds, and the other marks then follow the
        // same delay.
        delay = LikeDelay;
        DelayDo({this, &Guest::TryShowLike}, at, delay);
    } else if (IsMissedHere(eMainControl::LevelLike)) {
        CountFact(LevelMetaData::DataType::LikesMiss);
    }
    if (CanShowTankYou()) DelayDo({this, &Guest::TryShowThankYou}, at, delay);
    if (Status == State::DoneCheckOut) ScheduleSmile(at, delay);
    return delay;
}

void Guest::ScheduleSmile(Vec3 at, float delay) {
    // Also called by LeaveChair, for guests who never come to the check-out desk.
    if (CanShowSmile()) {
        DelayDo({this, &Guest::TryShowSmile}, at, delay);
    } else if (IsMissedHere(eMainControl::LevelSmile)) {
        CountFact(LevelMetaData::DataType::SmilesMiss);
    }
}

void Guest::DelayDo(Delegate<void(Vec3)> call, Vec3 at, float delay) {
    DelayedCall(delay, [call = std::move(call), at] { call(at); });
}

void Guest::TryShowLike(Vec3 at) {
    // Counted before the mark is shown, so a guest without a timer, for whom ShowMark does
    // nothing, still counts.
    LevelCollection().AddLike(this);
    ShowMark(FeedbackMark::Like, at);
}

void Guest::TryShowSmile(Vec3 at) {
    if (_timer) _timer->ShowPart("Timer/Happy", false);
    LevelCollection().AddSmile(this);
    ShowMark(FeedbackMark::Smile, at);
}

void Guest::TryShowThankYou(Vec3 at) {
    ShowMark(FeedbackMark::ThankYou, at);
    LevelCollection().AddMathRoom(this);
}

void Guest::TryShowBlessing(int fortune) {
    if (_timer) Feedback::ShowBlessing(fortune, _timer->Host(), AnchorPosition(), Format("Guest{0}", ID));
}

void Guest::ShowMark(FeedbackMark mark, Vec3 at) {
    if (_timer) Feedback::ShowMark(mark, _timer->Host(), at, Format("Guest{0}", ID));
}
