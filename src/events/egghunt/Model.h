#pragma once
#include <array>
#include <set>

#include "events/common/offers/Event.h"
#include "events/egghunt/HuntTables.h"
#include "guide/world/GuideSteps.h"
#include "save/records/StorageThemedEvents.h"

struct HotelShopConfig;

namespace Easter2022 {

enum class UIMainState { Normal, Resurge, SavePointPlay, SavePointResurge, SavePointGet, Complete };
enum class LevelState { None, NotClaim, CanClaim, Claimed };
using BoxState = LevelState;
enum class RewardType { Levels, RewardPool, Tickets, EasterBundle };
enum class EasterBundleState { Normal = 0, Lock = 1, Purchased = 3 };

// The egg hunt. A won level brings a ticket, a ticket a round of eggs, and an egg that isn't empty a reward and a step
// along the track. What is found is the player's only at the next chest: after an empty egg they revive, or lose it.
// Each function that changes the record leaves it whole, so the game may end between any two of them.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "Easter2022.Model";
    static constexpr GuideId Guide1 = GuideId::WorldGuide_Easter2022_1, Guide2 = GuideId::WorldGuide_Easter2022_2,
                             Guide3 = GuideId::WorldGuide_Easter2022_3, Guide4 = GuideId::WorldGuide_Easter2022_4,
                             Guide5 = GuideId::WorldGuide_Easter2022_5;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_EASTER_2022"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;  // until all has been claimed
    std::string GetCurrentActivityId() { return IsActivityOpened() ? ActivityId() : ""; }
    const HuntTables& Tables() const { return _tables; }
    StorageEaster2022& GetData() const;
    bool HasData() const;
    void ReportEntry(const std::string& place);  // once in a run of the game
    bool CheckAutoPop();
    void AutoPop();

    // --- Tickets ----------------------------------------------------------------------------------------------------
    int TicketCount(TicketType type) const;
    bool HasTicket(TicketType type) const;  // enough for a round
    bool IsNextFree(TicketType type) const { return Rounds(type) < 1; }
    bool CostTicket(TicketType type);
    bool CostDiamond(TicketType type);  // in a ticket's place
    void OnLevelEnd(bool won);
    void FlyTicket(Vec2 from);  // to the widget beside the result

    // --- A round: its outcome is drawn before the player picks -------------------------------------------------------
    void BeginRound(TicketType paidWith);
    std::array<ItemData, RewardsInRound> RoundRewards();  // the first is the one that can be won
    void SettleRound();
    bool HasFailed() const { return GetData().IsFaildView && !GetData().IsBreakOff; }  // and hasn't been revived
    void GiveUp();  // back to the save point, without what was found since

    // --- The track --------------------------------------------------------------------------------------------------
    int Progress() const { return GetData().Progress; }
    int ProgressViewed() const { return GetData().ProgressViewed; }  // the chests up to it have been emptied
    int GetSavePoint() const;
    UIMainState GetUIMainState() const;
    LevelState GetLevelState(int level) const;
    BoxState GetBoxStatus(int level) const;
    bool IsSavePointNotClaim() const;
    bool IsAllRewardClaimed() const;
    Row<Levels> GetRewardFirst() const;  // the lowest chest that is reached, and not emptied
    void EmptyChest(const Levels& chest);
    void ViewProgress();  // when no chest waits
    Rewards::Items Unclaimed() const;
    void GetReward(RewardType type, int id);  // pays what that row holds, or what has been found, without a show
    void Claim();                             // pays what has been found, and shows it in a chest
    std::vector<Activity::OwedReward> Owes() override;  // what has been found

    // --- Bundles, sold one after the other ---------------------------------------------------------------------------
    void OfferFirstBundle();
    EasterBundleState GetBundleState(int bundleId) const;
    std::string GetBundlePrice(int bundleId) const;
    void Purchase(int bundleId);  // a free one is granted at once
    void OnPurchase(const HotelShopConfig& product);

    // --- Guides ------------------------------------------------------------------------------------------------------
    Routine DoCheckGuide(GuideId guide);  // holds the screen until it has begun

private:
    void MeetGame() override;
    void ForgetRun() override { _levelId = 0; }
    bool CanTakePaid() override { return IsActivityOpened(); }
    void OnPaid(const Activity::NotedOrder& paid) override;
    void OfferGuides();
    bool EarnsTickets(int levelId);
    void OnLevelStart(const BaseEvent& event);

    Saved<int>& Rounds(TicketType type) const;  // that have been begun with it
    ItemChangeReasonArgs Reason(ItemChangeReason reason) const { return {reason, std::to_string(Progress())}; }
    ItemChangeReasonArgs CostReason(TicketType type) const;
    bool IsNovice() const;
    bool GetIsfaild() const;
    void GetRandomRewards();
    void DrawEggs();
    Rewards::Items RewardsOf(RewardType type, int id) const;
    void Find(const ItemData& item);

    Activity::NotedOrder OrderFor(const EasterBundle& bundle) const;
    void Grant(const Activity::NotedOrder& order);

    HuntTables _tables;
    int _levelId = 0;  // the last one begun while the event was open
    std::set<std::string> _reportedPlaces;
};

StorageEaster2022& RecordOfRun(const std::string& storageKey);

}  // namespace Easter2022
