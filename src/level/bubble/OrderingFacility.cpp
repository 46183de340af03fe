/*
 * Takes a facility's order from the call to its end: served, missed, withdrawn or dropped. Call
 * sets _isCalling and starts the bubble's clock; then either WorkDone pays or the clock runs out
 * into Miss, and both end in OnOrderOver. _isCalling is cleared by whichever comes first, which
 * keeps one order from ending twice. Without a bubble an order can still be called and served, but
 * it neither runs out nor pays.
 */
#include "level/bubble/OrderingFacility.h"

#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "level/ClientMgr.h"
#include "level/LevelSound.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"
#include "level/staff/Employee.h"
#include "player/analytics/ZovuzAD.h"
#include "player/upgrades/HotelUpgradeModel.h"

// Fewer than two numbers, or a reversed pair such as 5 and 3, give 1 second.
float OrderClock::Draw(const List<float>& range) {
    return range.size() < 2 || range[0] > range[1] ? 1 : Random::Instance().Range(range[0], range[1]);
}

// Stays true on later calls too, until Wait starts a new wait.
bool OrderClock::Advance(float dt) {
    Passed += dt * HotelLevelAdjuster::TimelineDtRate();
    return Passed >= Due;
}

// Turns the clock back if need be: with Due 20, Passed 18 and a gap of 5, Passed becomes 15. With
// Due 3 it becomes -2, which still leaves 5 to wait.
void OrderClock::KeepGap(float seconds) { Passed = std::min(Passed, Due - seconds); }

void OrderingFacility::Init(HotelComponentData data) {
    HotelBaseComponent::Init(std::move(data));
    NeedsIndicator = NeedsIndicatorController::Create(UILayer, "NeedsIndicator");
}

void OrderingFacility::Reset() {
    HotelBaseComponent::Reset();
    DropOrder();
}

void OrderingFacility::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    DropOrder();
}

// Ends the order in silence: no pay, no miss, no OnOrderOver.
void OrderingFacility::DropOrder() {
    _isCalling = false;
    if (NeedsIndicator) NeedsIndicator->Reset();
}

void OrderingFacility::Tick(float dt) {
    HotelBaseComponent::Tick(dt);
    const HotelLevelCollection& level = HotelLevelCollection::Instance();
    if (!level.IsStart || level.IsPause) return;
    // The base has ticked even in a pause; orders and patience stand still then. Patience runs at
    // its own rate, apart from the timeline's.
    ScheduleOrders(dt);
    if (NeedsIndicator) NeedsIndicator->UpdateTimer(dt * HotelLevelAdjuster::GuestPatienceDtRate());
}

void OrderingFacility::ReSetTime() {
    if (NeedsIndicator) NeedsIndicator->ResetTime();
}

// --- Calling --------------------------------------------------------------------------------------------------------

void OrderingFacility::CallOrder(const SpritePtr& wish) {
    CurNeedItem = nullptr;
    Call(wish);
}

void OrderingFacility::CallItemOrder(int itemId) {
    CurNeedItem = HotelItemData::Of(itemId);
    Call(CurNeedItem ? CurNeedItem->GetSprite(true) : nullptr);
}

void OrderingFacility::Call(const SpritePtr& wish) {
    _isCalling = true;
    if (!NeedsIndicator) return;
    auto shown = HotelConfigManager::Instance().GetUpgradeConfigByIDAndLevel(ID(), GetDisplayLevel());
    const List<float>& patience = (shown ? shown : UpgradeConfig())->PetPatience;
    NeedsIndicatorData order{.PatienceList = {patience.begin(), patience.end()}};
    FillOrder(order);
    // Set after FillOrder, so a kind can't displace the miss by filling in OnTimeOut itself.
    order.OnTimeOut = {this, &OrderingFacility::Miss};
    NeedsIndicator->SetNeedsIndicatorData(std::move(order));
    NeedsIndicator->StartTime(wish);
    LevelSound::RingForWish();
}

void OrderingFacility::WithdrawOrder() {
    // The exchange makes a second call do nothing, and OnStopTime already finds the order closed.
    if (std::exchange(_isCalling, false) && NeedsIndicator) NeedsIndicator->StopTime();
}

// --- Serving --------------------------------------------------------------------------------------------------------

eCanWorkReason OrderingFacility::CheckCanWork(Ref<Employee> worker) {
    return _isCalling && worker ? CheckBrought(CurNeedItem, *worker) : eCanWorkReason::NoWork;
}

void OrderingFacility::WorkStart(Ref<Employee> worker) {
    HotelBaseComponent::WorkStart(worker);
    if (CurNeedItem) worker->UseItem(CurNeedItem->ItemId);
}

void OrderingFacility::WorkDone() {
    HotelBaseComponent::WorkDone();
    // The order may have run out during the work; Miss has then closed it, and nothing is paid.
    if (!_isCalling) return;
    WithdrawOrder();
    if (NeedsIndicator) Pay();
    OnOrderOver(true);
}

List<int> OrderingFacility::Prices() const {
    return CurNeedItem ? ClientMgr::Instance().UpgradeModel->GetItemPrice(CurNeedItem->ItemId) : UpgradeConfig()->Cost;
}

void OrderingFacility::Pay() {
    List<int> prices = Prices();
    // Patience 3, 2, 1 picks price 0, 1, 2. With prices 30, 20, 10, patience 2 and ExtraMoney 2 it
    // pays 40. A stage beyond the list pays nothing.
    size_t stage = size_t(NeedsIndicatorController::MaxPatience - NeedsIndicator->CurPatience());
    int price = stage < prices.size() ? prices[stage] * int(HotelLevelCollection::Instance().ExtraMoney) : 0;
    Vec3 at = NeedsIndicator->NeedsIndicatorPosition();
    if (price > 0) NeedsIndicator->ShowMoney(price, at);
    NeedsIndicator->TryShowLike(at);
}

void OrderingFacility::Miss() {
    _isCalling = false;
    if (CurNeedItem) {
        ZovuzAD::SendGameEvent("GAME_EVENT_LOSE_OEDER", std::to_string(ClientMgr::Instance().CurLevelId()),
                               std::to_string(CurNeedItem->ItemId));
    }
    CommonEvent::DispatchEvent(EventEnum::MISS_ORDER, NeedsIndicator->NeedsIndicatorPosition(),
                               NeedsIndicator->NeedsItemSprite());
    // Last, so that the report and the event above still carry this order's item and sprite.
    OnOrderOver(false);
}
