#pragma once
#include <map>
#include <optional>

#include "events/common/offers/Event.h"
#include "events/levelrush/LevelRushTask.h"

// A task a day: so many flowers, collected from marked orders in the player's latest level. The days are drawn once for
// a run, and begin with the first level won in it. A task gives way to today's when it is claimed or has run out, and a
// midnight (UTC) has passed since the last change; days in between are missed.
class LevelRushActivityModel : public Activity::Event<LevelRushActivityModel> {
public:
    static constexpr const char* TypeName = "LevelRushActivityModel";

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_LEVELRUSH"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;                   // makes the player join
    std::vector<Activity::OwedReward> Owes() override;  // by day
    bool CanPay() override;

    bool IsOpen();   // and the player has begun
    bool CanDo();    // today's task can still be worked on
    bool IsDoing();  // and the current level counts for it
    bool CanClaim() const;

    static int64_t ServerTime();
    static SpritePtr GetSprite(const std::string& name);
    int64_t NextResetTime() const { return _nextResetTime - ServerTime(); }  // milliseconds from now
    int ActivityDays() const;
    int LastDayIdx() const { return GetData().LastDayIdx; }
    int CurDay() const { return _curDay; }

    const std::map<int, LevelRushTaskPtr>& Tasks() const { return _tasks; }  // by their days
    LevelRushTaskPtr GetCurTask() const { return TaskOf(_curDay); }
    LevelRushTaskPtr GetDataByDay(int day) const;  // past the end: the last
    Row<LevelRushTaskRow> GetConfigByID(int id) const;
    Row<LevelRushTaskRow> GetConfigByDay(int day) const;
    bool IsGetReward(int day) const;

    void AddTargetNum(int count);
    bool TryPop();  // true when it has opened something

    void DEBUG_Print();
    void DEBUG_AddFood();
    void DEBUG_Reset();

    std::optional<float> ShownProgress;  // by the main window, when it was open last

private:
    void MeetGame() override;
    void MeetLevels();
    void ForgetRun() override;
    StorageLevelRushActivity& GetData() const;
    LevelRushTaskPtr TaskOf(int day) const;
    WidgetProgress ShownBeside(const LevelVisit& visit);
    int QuotaOf(int levelId);

    void ReadTables(const std::string& configJson);
    void InitStorageActivityData();
    void DrawDays();
    void TakeUpRun();
    void OnLevelPass();
    void ActivityStart();
    void StartTask();
    int ChooseDay() const;
    void RefreshResetTime();
    void Tick(float seconds);
    void ChangeDayIfDue();

    Rows<LevelRushTaskRow> _rows;
    std::map<int, LevelRushTaskPtr> _tasks;
    int _curDay = 0;
    int64_t _nextResetTime = 0;  // 0: as if it had come
    float _sinceTick = 0;
    bool _isTakenUp = false;
};
