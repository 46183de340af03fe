#pragma once
#include "config/events/CountConfigs.h"
#include "events/common/offers/Event.h"

struct StorageEventCollectFish;

namespace EventCollectFish {

namespace Tables = Tamberlo::Config::EventCollectFish;

// Some orders of each level bring a shell, and shells open a ladder of boxes, each with a fish or a decoration for the
// aquarium. The last box repeats. Ladder and shells outlast a run: the next one goes on with them.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "EventCollectFish.Model";

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_COLLECT_FISH"; }
    void InitFromServerData(const Activity::Record& record) override;
    DownloadUtils::FileList GetOtherResFiles() override { return {}; }
    std::string GetCurrentActivityId() { return IsActivityOpened() ? ActivityId() : ""; }
    StorageEventCollectFish& GetData() const;

    // --- Shells -----------------------------------------------------------------------------------------------------
    int CurrencyId() const { return _base ? _base->CurrencyTypeId : 0; }
    int CurHasItemCount() const;
    int ItemCountViewed() const;  // on the bar of the main window
    void SetItemCountViewed(int count);
    int CreateOrderNumber(int levelId);
    bool NeedSchedule(int levelId);
    bool NeedWarning(int /*levelId*/) const { return false; }  // shells are paid when a level is quit, too
    void OpenWarning(Action giveUp, Action goOn);

    // --- Boxes ------------------------------------------------------------------------------------------------------
    int CurBoxIndex() const;
    int LastBoxIndex() const;
    int CurBoxNeedItemCount() const;
    int CurBoxId() const;
    bool HasRewardCanClaim() const { return CurRung() && CurHasItemCount() >= CurBoxNeedItemCount(); }
    Row<Tables::Rewards> GetRewardsByBoxIndex(int index) const;
    Row<Tables::Box> GetBoxByBoxId(int boxId) const;

    // Draws, grants, takes the shells and moves on in one step; then it shows the item. False when nothing has changed.
    bool GetBoxRewards(int boxId);
    bool GetCurBoxRewards() { return GetBoxRewards(CurBoxId()); }
    void SendRewardBoxOpenBI(int boxId) const;

private:
    void MeetGame() override;
    void OnEntranceClick();
    OnceADay DailyPop() const;
    bool CheckAutoPop();
    void AutoPop();
    WidgetProgress ShownBeside() const;
    void PayShells(int count, int levelId);
    Row<Tables::Rewards> CurRung() const;
    void AfterGetBoxRewards();
    void ReturnToMain();

    Row<Tables::Base> _base;
    Rows<Tables::Rewards> _ladder;
    Rows<Tables::Box> _boxes;
    int _lastAddCurrencyCount = 0;  // by the last level, until a button is made at home
    int _announcedCount = 0;        // by that button, for as long as it lives
};

}  // namespace EventCollectFish
