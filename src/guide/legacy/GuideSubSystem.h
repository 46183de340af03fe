#pragma once
#include <map>
#include <set>
#include <string>

#include "app/core/SubSystem.h"
#include "config/home_tables/HomeTables.h"
#include "engine/scene/Routine.h"

// The table holds the numbers of both.
enum class GuideTrigger {
    StoryEnd = 1,
    GuideEnd,
    RoomLevelUp,
    DaylyTask,
    SpinUnlock,
    BackRoomWithCookingLv,
    OnRewardFlyEnd,
    OnGetTheLastKeyToFinishWorld,
};
enum class GuideTargetType {
    Bubble = 1,
    MainPlay,
    RoomItemSelectConfirm,
    RoomExpBar,
    RoomChest,
    MapButton,
    CurrentRoomInMap,
    ShopButton,
    ShopSpin,
    SpinSpin,
    SelectUI_1,
    SelectUI_2,
    SelectUI_3,
    PendingBubble,
    DailyTask,
    FragmentButton,
    MapNextChapterBtn,
    MapLastChapterBtn,
};

// The older guides of the home, each a row of the table "guide": one waits until its targets are on the screen, points
// at them, and at its end triggers the next. No screen uses it at present; see HotelWorldGuideManager.
class GuideSubSystem : public Framework::GlobalSystem<GuideSubSystem> {
public:
    static constexpr const char* TypeName = "GuideSubSystem";

    bool Trigger(GuideTrigger position, const std::string& param = "");  // without a parameter any row will do
    bool Trigger(Row<TableGuide> row);
    bool DebugTrigger(int id);
    void CancelCurrent();
    void FinishCurrent();
    bool isFinished(const std::string& guideId) const;

    void RegisterTarget(GuideTargetType type, Ref<Node> target, const std::string& param = "");
    Ref<Node> GetTarget(GuideTargetType type, const std::string& param = "") const;
    Ref<Node> GetTarget(const TableGuide& row, size_t index) const;

    bool isFBVersion = false;  // for the cheats: all of them count as finished

private:
    Routine Show(Row<TableGuide> row);
    void MarkFinished(const TableGuide& row);

    Row<TableGuide> _currentConfig;
    RoutineHandle _showing;
    std::set<std::string> _finished;  // since the game was started
    std::map<std::pair<GuideTargetType, std::string>, Ref<Node>> _targets;
};
