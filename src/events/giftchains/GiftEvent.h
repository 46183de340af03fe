#pragma once
#include "events/common/offers/Event.h"
#include "events/giftchains/GiftChain.h"

struct HotelShopConfig;
struct StorageStageGift;

namespace Activity {

struct NotedOrder;

enum class GiftStatus { Locked, Unlocked, Received };

// The rules of every chain of gifts. A pack is named by its place in the row, from 0.
class GiftEvent : public EventBase {
public:
    explicit GiftEvent(const GiftChain& chain) : Chain(chain) {}
    const GiftChain& Chain;

    std::string ActivityType() const override { return Chain.ActivityType; }
    void InitFromServerData(const Record& record) override;
    bool IsActivityOpened() override { return EventBase::IsActivityOpened() && CheckOpenCondition(); }
    bool IsActivityInReward() override { return EventBase::IsActivityInReward() && CheckOpenCondition(); }
    // Without its tables it doesn't know what it owes.
    std::string RunKey() const override { return GetGifts().empty() ? "" : StorageKey(); }
    bool CanPay() override { return IsActivityOpened() || (Chain.RewardTask && IsActivityInReward()); }
    std::vector<OwedReward> Owes() override;
    bool IsActivityActive();  // one of the two, and something is left to get

    const std::vector<GiftPack>& GetGifts() const { return _tables.Packs; }
    GiftStatus GetGiftStatus(size_t place) const;
    bool IsAllReceived() const;
    std::optional<size_t> EarnedFreePack() const;  // a purchase has unlocked it, and it hasn't been taken
    bool HaveRedTip() const;

    void OpenMainUI();
    void Purchase(size_t place);                      // or takes a free one
    void OnPurchase(const HotelShopConfig& product);  // throws when it can't tell what has been bought
    void OnChestClosed(size_t place);

    void Debug_ClearAll();
    void Debug_ForgetPopup();

private:
    void MeetGame() override;
    void ForgetRun() override { _tables = {}; }
    bool CheckOpenCondition() const;
    StorageStageGift& GetData() const;
    bool IsReceived(size_t place) const;
    bool IsWaitingFree(size_t place) const;
    std::optional<size_t> FirstWaitingFree() const;

    NotedOrder OrderFor(size_t place) const;
    void Grant(const NotedOrder& order, bool isFree);
    void NoteReceived(const NotedOrder& order, bool isFree) const;

    void OnIconShown();
    void OnIconClick();
    void UpdateRedPoint() const;
    std::string EntranceTime();
    OnceADay DailyPopup() const;
    bool NeedAutoPop();
    void AutoPop();

    GiftTables _tables;
    bool _hasReportedIcon = false;
};

}  // namespace Activity
