#pragma once
#include <memory>
#include <optional>

#include "config/events/CraftConfigs.h"
#include "events/common/offers/Event.h"

struct StorageEventColor;

namespace ColorSubMoudle {
class Model;
}

namespace EventColor {

class ActivityColorModel;
using Tamberlo::Config::EventColor::Base;
using Tamberlo::Config::EventColor::EventColorConfigManager;
using Tamberlo::Config::EventColor::Group;
using Tamberlo::Config::EventColor::Level;

// Each is a row of the tables "tutorial" and "bi".
enum class TutorialType { T1_1, T2_1, T2_2, T3_1, T4_1, T4_2, T4_3 };
enum class BIType {
    ShowEntry,
    ClaimReward,
    PopMain,
    Share,
    ItemChangeExchangeDiamond,
    ItemChangeExchangeAD,
    ItemChangeCorePlay
};

// Painting by numbers. Marked orders bring pigment, pigment fills the regions of a picture, and a finished picture has
// a chest. Pictures come in groups: each run plays one, the next run the next one, and after the last there are no
// more.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "EventColor.Model";
    static constexpr const char* GUID = "EventColor";
    static constexpr const char* RESOURCE_PATH = "EventColor/";
    static constexpr const char* TaskTriggerName = "PopColorNotice";
    static constexpr int SeriesClosed = -1;  // as a group's id

    using GuideStepId = HotelWorldGuideStepEnum;
    static constexpr GuideStepId Guide1 = GuideStepId::WorldGuide_EventColor_1;  // in the notice
    static constexpr GuideStepId Guide2 = GuideStepId::WorldGuide_EventColor_2;  // in the selection
    static constexpr GuideStepId Guide3 = GuideStepId::WorldGuide_EventColor_3;  // before the first region
    static constexpr GuideStepId Guide4 = GuideStepId::WorldGuide_EventColor_4;  // after it

    Model();
    ~Model() override;

    // --- The run (Model.cpp) ----------------------------------------------------------------------------------------
    std::string ActivityType() const override { return "OPS_EVENT_TYPE_EVENTCOLOR"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;
    bool IsActivityInReward() override { return EventBase::IsActivityInReward() && ConfigBase(); }
    bool IsActivityActive() { return IsActivityOpened() || IsActivityInReward(); }
    std::string TimeLeftText() override;

    static EventColorConfigManager& ConfigMgr() { return EventColorConfigManager::Instance(); }
    static Row<Base> ConfigBase();
    static int GetTutorialId(TutorialType type);
    static std::string GetBIInfo(BIType type);
    static void SendBI(BIType type, const std::string& data1, const std::string& data2 = "");
    void ReportFirst(BIType type);  // once in a run of the game

    bool HasData() const;
    StorageEventColor& GetData() const;

    int Pigment() const;
    void AddPigment(int count, BIType reason);
    static SpritePtr PigmentSprite();
    static int GetWorldCoinId();       // of the current world; 0 when the tables lack it
    int GetLevelCoinCnt(int levelId);  // drawn anew at each call
    bool CanShowLevelStartTip();
    bool NeedWarning(int levelId, int itemCnt);
    int LastAddCurrencyCount = 0;  // until the entrance has shown it

    // --- Groups (ModelGroups.cpp) -----------------------------------------------------------------------------------
    int CurrentGroupId = 0;          // 0: none is chosen
    bool IsSubActivityOpen = false;  // its hours aren't used up, as GetCurrentGroup has found last
    int GetCurrentGroup();           // chooses it, if this run has none yet
    bool HasGroupRunOut() const;
    bool HasNextGroup() const;
    bool HasPicturesLeft() const;  // to be painted, in the group that is played
    bool HasUseForPigment() const;
    int64_t GetLeftTime() const;  // milliseconds
    static std::vector<Row<Level>> GetGroupLevel(int groupId);
    static Row<Level> GetLevelData(int levelId);
    void UnLockLevel(int levelId = 0);  // the picture after this one; 0: after the one that is open

    // --- Files (Model.cpp) ------------------------------------------------------------------------------------------
    Ref<ActivityColorModel> ColorModel;
    Delegate<void(float)> OnProgress;  // these two are the download window's
    Delegate<void(bool)> OnDownFinish;
    DownloadUtils::FileList GetOtherResFiles() override;
    void StartDownColorRes(int groupId);
    void OnDownloading(float rate) override;
    void OnDownloadFinished() override;
    void OnDownloadResFailed() override;
    void OnDownloadVersionFileFailed() override { OnDownFinish(false); }

    // --- Painting (ModelPaint.cpp) ----------------------------------------------------------------------------------
    int CurrentLevelId = 0;  // the picture in the play window
    std::unique_ptr<ColorSubMoudle::Model> ColorSubModel;
    bool IsCanTouchColor = false;
    bool CanTouch() { return IsCanTouchColor; }
    void DelayClickColor();                  // so that the tap which ends a guide doesn't paint
    bool OnCheckCurrencyCall(int regionId);  // pays for it; false: it stays as it is

    std::vector<int> GetStorageLevelData(int levelId) const;  // its regions, in the order they were painted
    void SaveStorageLevelData(int levelId, int regionId);
    bool CheckStorageLevelHasData(int levelId, int regionId) const;
    int GetRegionCount(int levelId);
    bool IsClaimed(int levelId) const;
    bool Claim(int levelId);  // pays a picture's reward; false when it has been paid

    // --- Guides (ModelGuides.cpp) -----------------------------------------------------------------------------------
    static bool CanDoGuide(GuideStepId step);
    static Routine CheckDoGuide(GuideStepId step);  // start it on the window in which it points

private:
    void InitImmediately() override;
    void MeetGame() override;
    void OfferGuides();
    void ForgetRun() override;
    void OnActivityStateUpdate(Activity::State oldState, Activity::State newState) override;
    static void CheckTables();
    void SyncChain();
    void AutoPop();
    bool ShowsWidget(const LevelVisit& visit) const;

    void SetData(Shared<StorageEventColor> record);
    bool ChooseGroup();
    int AdoptEarlierRecord();
    void CloseSeries(int groupId);
    void FollowGroup();
    void EndByHand();
    void LoadHistoryData();
    void CarryOver(const Level& level, const StorageEventColor& earlier);
    void MakePaintModule();

    Row<Group> _group;
    std::set<BIType> _reported;
    std::map<std::string, int> _regionCounts;  // by the name of a picture
};

}  // namespace EventColor
