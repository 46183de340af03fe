/*
 * Holds the rules of a gift chain: which pack can be taken, what a purchase brings and when the
 * window or its button calls for attention. Purchase notes an order before it turns to the store,
 * and OnPurchase takes that note back when the payment arrives. Grant then writes the ledger,
 * hands out the items and tells the open window. Progress lives in a save record found by run, the
 * packs in _tables, which ForgetRun empties; orders therefore carry all that a late payment needs.
 */
#include "events/giftchains/GiftEvent.h"

#include <algorithm>

#include "config/core/GameTables.h"
#include "events/common/frame/Entities.h"
#include "events/common/offers/NotedOrder.h"
#include "events/giftchains/GiftWindow.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "save/records/StorageGifts.h"
#include "services/store/StoreModel.h"
#include "ui/redpoints/RedPointCenter.h"

namespace Activity {

namespace {

// Tells whenever its button comes into view.
class IconWatch : public Component {
public:
    explicit IconWatch(Action onShown) : _onShown(std::move(onShown)) {}

private:
    void OnEnable() override { _onShown(); }
    Action _onShown;
};

}  // namespace

using Ledger = GiftChain::Ledger;
using Popping = GiftChain::Popping;

// Takes the key of any run, so an order that arrives late is entered in the run it was bought in.
static StorageStageGift& ChainRecordOf(const std::string& run) {
    return *Save::Hotel().HotelActivityData.ActivityStageGift.GetOrAdd(run);
}

// --- A run ----------------------------------------------------------------------------------------------------------

void GiftEvent::MeetGame() {
    // ReportsShown is off because the IconWatch added to the button reports its appearances
    // through OnIconShown.
    Offer(Entrance{.Id = Chain.EntranceId,
                   .Template = std::string(Chain.Folder) + "_UIEntrance",
                   .Opens = {this, &GiftEvent::OnIconClick},
                   .When = {this, &GiftEvent::IsActivityActive},
                   .Time = {this, &GiftEvent::EntranceTime},
                   .IsLit = [this] { return HaveRedTip(); },
                   .Refresh = [this](Node&) { UpdateRedPoint(); },
                   .Adds = [this](Node& button) { button.Add<IconWatch>(Action{this, &GiftEvent::OnIconShown}); },
                   .ReportsShown = false});
    if (Chain.PopupTask) {
        Offer(Popup{.Task = Chain.PopupTask,
                    .Opens = {this, &GiftEvent::AutoPop},
                    .When = {this, &GiftEvent::NeedAutoPop},
                    .During = Chain.Pops == Popping::Daily ? Phase::Play : Phase::Both,
                    .On = Popup::Maps::All});
    }
    if (Chain.RewardTask) {
        // This concerns the last pack. Without packs, size() - 1 wraps to the largest size_t,
        // which GetGiftStatus answers with Locked, so the condition fails.
        Offer(Popup{.Task = Chain.RewardTask,
                    .Opens = [this] { Grant(OrderFor(GetGifts().size() - 1), true); },
                    .When = [this] { return IsWaitingFree(GetGifts().size() - 1); },
                    .During = Phase::Reward,
                    .On = Popup::Maps::All});
    }
}

void GiftEvent::InitFromServerData(const Record& record) {
    EventBase::InitFromServerData(record);
    // If Read throws, nothing is assigned and _tables stays as it was.
    _tables = Chain.Read(record.ConfigJson);
}

bool GiftEvent::CheckOpenCondition() const {
    return !GetGifts().empty() && Entity()->Meets(_tables.OpenType, _tables.OpenTypeParam);
}

// Without packs both phases are false, so the save isn't consulted for a run that isn't for this
// player.
bool GiftEvent::IsActivityActive() { return (IsActivityOpened() || IsActivityInReward()) && !IsAllReceived(); }

StorageStageGift& GiftEvent::GetData() const { return ChainRecordOf(StorageKey()); }

// --- The packs ------------------------------------------------------------------------------------------------------

bool GiftEvent::IsReceived(size_t place) const {
    // Here the field is a set of bits, one for each place: 5 is binary 101, so places 0 and 2 are
    // received.
    if (Chain.Keeps == Ledger::BitForEach) return (GetData().ReceivedGiftIdMax.Get() >> place & 1) != 0;
    // One number stands for the whole row: a highest id of 102 makes 101 and 102 received and
    // leaves 103 open.
    return GetData().BoughtGiftIdMax >= GetGifts()[place].Id;
}

GiftStatus GiftEvent::GetGiftStatus(size_t place) const {
    if (place >= GetGifts().size()) return GiftStatus::Locked;
    // Asked before the need, so a received pack stays Received whatever the state of the pack
    // before it.
    if (IsReceived(place)) return GiftStatus::Received;
    std::optional<size_t> needs = GetGifts()[place].Needs;
    return !needs || IsReceived(*needs) ? GiftStatus::Unlocked : GiftStatus::Locked;
}

bool GiftEvent::IsAllReceived() const {
    // NoteReceived sets this flag when a free pack is taken, so in such a chain the free pack is
    // the one that completes it.
    if (Chain.Keeps == Ledger::HighestId) return GetData().IsAllBought;
    for (size_t place = 0; place < GetGifts().size(); ++place) {
        if (!IsReceived(place)) return false;
    }
    return true;
}

bool GiftEvent::IsWaitingFree(size_t place) const {
    return GetGiftStatus(place) == GiftStatus::Unlocked && GetGifts()[place].IsFree();
}

std::optional<size_t> GiftEvent::FirstWaitingFree() const {
    for (size_t place = 0; place < GetGifts().size(); ++place) {
        if (IsWaitingFree(place)) return place;
    }
    return std::nullopt;
}

std::optional<size_t> GiftEvent::EarnedFreePack() const {
    for (size_t place = 0; place < GetGifts().size(); ++place) {
        // The need sets this apart from FirstWaitingFree: a pack that is free from the start
        // hasn't been earned by a purchase.
        if (IsWaitingFree(place) && GetGifts()[place].Needs) return place;
    }
    return std::nullopt;
}

std::vector<OwedReward> GiftEvent::Owes() {
    std::optional<size_t> place = EarnedFreePack();
    if (!place) return {};
    const GiftPack& pack = GetGifts()[*place];
    // Settle writes just the ledger and leaves the items to whoever pays the debt. It holds its
    // own copy of the order, so it still works after _tables has been emptied.
    return {{.Id = std::to_string(pack.Id),
             .Items = pack.Items,
             .Reason = Chain.FreeReason,
             .Chest = pack.Chest,
             .Settle = {this, [this, order = OrderFor(*place)] { NoteReceived(order, true); }}}};
}

bool GiftEvent::HaveRedTip() const {
    if (Chain.Keeps == Ledger::HighestId) {
        // The two ids differ from a purchase until OnChestClosed notes its chest, in chains that
        // note this. A free pack must be waiting as well.
        return GetData().ReceivedGiftIdMax.Get() != GetData().BoughtGiftIdMax.Get() && FirstWaitingFree();
    }
    for (size_t place = 0; place < GetGifts().size(); ++place) {
        // The first unlocked pack decides alone: if it costs money, the light stays off even when
        // a free one is open further on.
        if (GetGiftStatus(place) == GiftStatus::Unlocked) return GetGifts()[place].IsFree();
    }
    return false;
}

// --- Buying ---------------------------------------------------------------------------------------------------------

// Under this number stands the free pack that a product earns: a late payment may find neither run nor tables.
static int EarnedBy(int shopId) { return -shopId; }

// Its mark is what the ledger will know the pack by.
NotedOrder GiftEvent::OrderFor(size_t place) const {
    const GiftPack& pack = GetGifts()[place];
    // The mark is the pack's id or its bit, so place 2 gives 4 in a ledger of bits. NoteReceived
    // must read it the same way.
    return {StorageKey(), Chain.Keeps == Ledger::HighestId ? pack.Id : 1 << place, pack.Items};
}

void GiftEvent::Purchase(size_t place) {
    if (!IsActivityOpened() || GetGiftStatus(place) != GiftStatus::Unlocked) return;
    const GiftPack& pack = GetGifts()[place];
    if (pack.IsFree()) {
        if (StoreModel::CheckOnlineForOffer()) Grant(OrderFor(place), true);
        return;
    }
    // The notes come before the store is called, so that OnPurchase finds them however late the
    // payment is.
    OrderFor(place).Keep(pack.ShopId);
    for (size_t next = 0; next < GetGifts().size(); ++next) {
        // The free pack that waits for this one is noted under the negated product: for product
        // 345 that is -345. A pack without a need never equals a place.
        if (GetGifts()[next].IsFree() && GetGifts()[next].Needs == place) OrderFor(next).Keep(EarnedBy(pack.ShopId));
    }
    StoreModel::Instance().PurchaseOffer(pack.ShopId);
}

void GiftEvent::OnPurchase(const HotelShopConfig& product) {
    auto earned = NotedOrder::Take(EarnedBy(product.Id));
    if (auto order = NotedOrder::Take(product.Id)) {
        Grant(*order, false);
        // If the order belongs to the loaded run, its free pack is left waiting for EarnedFreePack
        // to find. Otherwise it is granted right here together with the paid one.
        bool isKnown = order->Run == StorageKey() && !GetGifts().empty();
        if (earned && !isKnown) Grant(*earned, true);
        return;
    }
    // Without a note the tables must tell what was bought. The first pack with this product is
    // taken.
    auto pack = std::ranges::find(GetGifts(), product.Id, &GiftPack::ShopId);
    if (pack == GetGifts().end()) throw std::runtime_error("no pack of the chain is known by this product");
    Grant(OrderFor(size_t(pack - GetGifts().begin())), false);
}

void GiftEvent::NoteReceived(const NotedOrder& order, bool isFree) const {
    StorageStageGift& record = ChainRecordOf(order.Run);
    if (Chain.Keeps == Ledger::BitForEach) {
        // Adding a bit twice changes nothing: 1 | 4 is 5, and 5 | 4 is still 5.
        record.ReceivedGiftIdMax = record.ReceivedGiftIdMax.Get() | order.Mark;
    } else {
        // A late order can't lower the progress: with 103 saved, an order for 101 leaves 103.
        record.BoughtGiftIdMax = std::max(record.BoughtGiftIdMax.Get(), order.Mark);
        if (isFree) record.IsAllBought = true;
    }
}

void GiftEvent::Grant(const NotedOrder& order, bool isFree) {
    // The ledger comes first, so whatever asks for the status during the steps below already finds
    // the pack received.
    NoteReceived(order, isFree);
    Rewards::Items arrived = Rewards::Grant(order.Items, isFree ? Chain.FreeReason : ItemChangeReason::Iap);
    for (const ItemData& item : arrived) Rewards::Announce(item.Id);
    // An order from another run has been paid out by now, but the buttons and the window belong to
    // the current one.
    if (order.Run != StorageKey()) return;

    UpdateRedPoint();
    RefreshEntrances();
    Ref<GiftWindow> window = GiftWindow::Of(Chain);
    for (size_t place = 0; window && place < GetGifts().size(); ++place) {
        // The place is found again by its mark, since an order doesn't carry it.
        if (OrderFor(place).Mark == order.Mark) window->PlayGainGift(place, arrived);
    }
}

void GiftEvent::OnChestClosed(size_t place) {
    bool notesWhatIsSeen = Chain.Free == GiftChain::FreePack::ByItself;
    // In a ledger of bits this same field holds the received packs, so a chain that takes free
    // packs by itself has to keep the highest id.
    if (notesWhatIsSeen && place < GetGifts().size()) GetData().ReceivedGiftIdMax = GetGifts()[place].Id;
}

// --- At home --------------------------------------------------------------------------------------------------------

void GiftEvent::OpenMainUI() {
    Open<GiftWindow>(Chain.WindowPath());
    Report(OpsAction::Play);
    if (Chain.Pops == Popping::Daily) return;  // for this one, only what AutoPop opens counts
    ZovuzAD::SendGameEvent(Chain.Tells.PopShow, Chain.Tells.Pop);
    // Opening by hand also uses up the day's popup in these chains; in a Daily one just AutoPop
    // does.
    if (Chain.Pops != Popping::Never) DailyPopup().Mark();
}

void GiftEvent::AutoPop() {
    OpenMainUI();
    // For the other chains OpenMainUI has already reported and marked the popup, so doing it again
    // would count twice.
    if (Chain.Pops != Popping::Daily) return;
    ZovuzAD::SendGameEvent(Chain.Tells.PopShow, Chain.Tells.Pop);
    DailyPopup().Mark();
}

// It insists only for as long as the pack can be taken.
bool GiftEvent::NeedAutoPop() {
    // A waiting free pack overrides the once-a-day limit, but not in the reward phase, where
    // IsActivityOpened is false.
    bool insists = Chain.Pops == Popping::DailyOrWhileItWaits && IsActivityOpened() && FirstWaitingFree();
    return IsActivityActive() && (insists || DailyPopup().IsDue());
}

OnceADay GiftEvent::DailyPopup() const {
    // Both kinds store their time in the same field but in different units, so a change of Pops
    // would misread times already saved.
    auto unit = Chain.Pops == Popping::Daily ? OnceADay::Milliseconds : OnceADay::Seconds;
    return OnceADay(GetData().LastAutoOpenTime, unit, OnceADay::Device);
}

void GiftEvent::OnIconShown() {
    // exchange returns the old value: false at the first appearance, which is reported, and true
    // from then on, when only EachIconShow lets the report through.
    if (std::exchange(_hasReportedIcon, true) && !Chain.Tells.EachIconShow) return;
    ZovuzAD::SendGameEvent(Chain.Tells.IconShow, Chain.Tells.Icon);
}

void GiftEvent::OnIconClick() {
    ZovuzAD::SendGameEvent(Chain.Tells.IconClick, Chain.Tells.Icon);
    OpenMainUI();
}

void GiftEvent::UpdateRedPoint() const {
    if (Chain.RedPoint) Tamberlo::RedPointCenter::Instance().Set(Chain.RedPoint, HaveRedTip());
}

std::string GiftEvent::EntranceTime() {
    return IsActivityOpened() ? GetActivityLeftTimeString() : GetActivityRewardLeftTimeString();
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

void GiftEvent::Debug_ClearAll() {
    if (!Entity()) return;
    // The window goes first, so its cards don't stay on screen with a progress that the next line
    // erases.
    UIManager::Instance().CloseWindow(Chain.WindowPath(), true);
    GetData().Clear();
    UpdateRedPoint();
    RefreshEntrances();
}

void GiftEvent::Debug_ForgetPopup() {
    if (Entity()) GetData().LastAutoOpenTime = 0;
}

}  // namespace Activity
