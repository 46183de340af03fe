/*
 * Opens the first ladder's window unasked, at most once a day, when the player comes back home
 * from a level. The task system gets a check and an action: CheckCanPop goes through a table of
 * conditions, and AutoPop opens the window and stores the time that IsFirstToday reads.
 */
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "services/ads/ladder/WatchVideoTaskModel.h"
#include "services/ads/ladder/WatchVideoUIController.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace {

constexpr const char* LastAutoPopKey = "AD_TASK_LAST_AUTO_POP_DAY_INDEX";  // holds seconds

bool IsHomeInSight() {
    using namespace UINameConst;
    return UIManager::Instance().OnlyThisUIOpen({UIMainGroup, UICurrencyGroup, UIDecorationMain});
}

bool IsFirstToday() {
    // A missing or unreadable entry counts as 0, a day in 1970, so the window may pop.
    int64_t last = ToNumber<int64_t>(Preferences::Instance().GetText(LastAutoPopKey)).value_or(0);
    return !Ferrunkit::Utils::IsSameDay(last, Ferrunkit::Utils::GetTimeStampSeconds());
}

bool HasPlayedAWhile() {
    constexpr double seconds = 5 * 60;
    return Clock::Instance().SinceStart() >= seconds;
}

bool IsNoNewcomer() {
    // In milliseconds, as the time stamp is: 172,800,000. Exactly two days is enough.
    constexpr uint64_t twoDays = 48 * 60 * 60 * 1000;
    return uint64_t(Ferrunkit::Utils::GetTimeStamp()) - Save::Common().InstalledAt >= twoDays;
}

bool KnowsVideos() {
    constexpr int levelId = 11004;
    return HotelUtils::IsPassLevel(levelId);
}

bool ComesFromLevel() { return SceneFsm::Instance().GetPreSceneType() == SceneType::HotelGame; }

bool HasStepToWatch() {
    WatchVideoTaskModel& ladder = WatchVideoTaskModel::Instance();
    if (!ladder.IsInit()) return false;
    // Comes before the question, or a ladder finished yesterday could still count as done today.
    ladder.TryResetTask();
    return ladder.CanWatchAd();
}

// Asked from the top, and the first that fails ends the check. HasStepToWatch stands last because
// it can reset the ladder, which should happen only when all the others hold.
constexpr struct {
    bool (*Holds)();
    const char* Otherwise;
} AutoPopConditions[] = {
    {IsHomeInSight, "当前UI不是主界面"},    {IsFirstToday, "当天已弹出过"},
    {HasPlayedAWhile, "在线时长小于5分钟"}, {IsNoNewcomer, "注册时长小于48小时"},
    {KnowsVideos, "通关记录是否小于11004"}, {ComesFromLevel, "当前不是从关卡返回"},
    {HasStepToWatch, "没有广告可以播放了"},
};

const Registered<TaskSystem::TaskEntity> NAMELESS{
    {WatchVideoUIController::AutoPopTask, &WatchVideoUIController::CheckCanPop, &WatchVideoUIController::AutoPop}};

}  // namespace

bool WatchVideoUIController::CheckCanPop() {
    for (const auto& condition : AutoPopConditions) {
        if (condition.Holds()) continue;
        // Only the first condition that failed is logged; later ones may fail as well.
        Ferrunkit::DebugUtil::Log("观看广告界面无法自动弹出：{0}", condition.Otherwise);
        return false;
    }
    return true;
}

void WatchVideoUIController::AutoPop() {
    Open();
    // Stored for a pop-up only. Opening the window by its button doesn't use up the day's turn.
    Preferences::Instance().SetText(LastAutoPopKey, std::to_string(Ferrunkit::Utils::GetTimeStampSeconds()));
    ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", "adtask", "pop");
}
