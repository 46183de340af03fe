/*
 * Schedules the local notifications and decides when to show the guide that asks for permission to
 * send them. PushLocalNotifications walks s_reminders, where each rule turns its config row into
 * delays, and schedules one notification for each delay. The guide runs as a task:
 * IsNotifyGuideDue weighs settings, progress and the time of the last showing, and OpenGuideUi
 * writes that time to the save, which the next check reads.
 */
#include "services/notifications/NotificationManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/platform/PlatformBridge.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeItem.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "save/Save.h"
#include "services/notifications/NotifyGuideUICongtroller.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::PlatformBridge;
namespace Time = Ferrunkit::Utils;

// --- What is scheduled ----------------------------------------------------------------------------------------------

namespace {

using Delays = std::vector<int64_t>;  // milliseconds from now, one a notification
constexpr int64_t SecondsPerDay = 86'400;

// Milliseconds from now until a local time of day. Today's midnight is the coming one less a day,
// in seconds, while the current time is in milliseconds. At 20:00, one day ahead at 68,400 (19:00)
// gives 154,800,000 - 72,000,000 = 82,800,000 ms, or 23 hours.
int64_t DelayToLocalTime(int daysFromToday, int secondOfDay) {
    int64_t today = Time::GetLocalTomorrowTimestamp() - SecondsPerDay;
    return (today + daysFromToday * SecondsPerDay + secondOfDay) * 1000 - Time::GetTimeStamp();
}

// One delay for each running upgrade; without an upgrade model there are none.
Delays DeliveriesArrive(const NotificationConfig&) {
    auto upgrades = ClientMgr::Instance().UpgradeModel;
    if (!upgrades) return {};
    Delays delays;
    for (const Ref<HotelUpgradeItem>& item : upgrades->GetAllUpgrading()) {
        Ferrunkit::DebugUtil::Log("{0},升级剩余时间:{1}", item->Config()->Name, item->RemainingTime());
        // Remaining time is in seconds, so 90 becomes 90,000 ms. An upgrade with less than a
        // second left gets no notification.
        if (item->RemainingTime() >= 1) delays.push_back(item->RemainingTime() * 1000);
    }
    return delays;
}

Delays BonusWaits(const NotificationConfig&) {
    // Seven in the evening, as seconds of the day; the notification is set for tomorrow.
    constexpr int evening = 19 * 3600;
    return {DelayToLocalTime(1, evening)};
}

// One delay for each listed day, counted from the day of this call: 1 means tomorrow. Each new
// push counts afresh from its own day.
Delays PlayerStaysAway(const NotificationConfig& row) {
    Delays delays;
    for (int days : row.RegisterDayLimit) delays.push_back(DelayToLocalTime(days, row.TimeInSecond));
    return delays;
}

Delays EnergyIsFull(const NotificationConfig&) {
    // Already in milliseconds, unlike the upgrades; nothing is scheduled when there is no wait
    // left.
    int64_t delay = HotelEnergyModel::Instance().MilisecondsBeforeEnergyFull();
    return delay >= 1 ? Delays{delay} : Delays{};
}

struct Reminder {
    int RowId;
    Delays (*When)(const NotificationConfig&);
};
// RowId selects the config row and also the range of notification ids, so changing one moves that
// reminder's ids.
constexpr Reminder s_reminders[] = {
    {1, &DeliveriesArrive}, {4, &EnergyIsFull}, {2, &BonusWaits}, {3, &PlayerStaysAway}};

}  // namespace

void NotificationManager::PushLocalNotifications() {
    // Keeps the ids of the rows apart: row 3 with three delays uses 3000, 3001 and 3002. A rule
    // must give at most 1000 delays, or its ids run into the next row's.
    constexpr int idsPerRow = 1000;
    PlatformBridge::Instance().ClearShownNotifications();
    for (auto [rowId, when] : s_reminders) {
        Row<NotificationConfig> row = HotelConfigManager::Instance().NotificationConfigs.Get(rowId);
        // A reminder without a config row is skipped and the others go on.
        if (!row) continue;
        int id = rowId * idsPerRow;
        for (int64_t delay : when(*row)) {
            PlatformBridge::Instance().ScheduleLocalNotification(
                {.Id = id++, .DelayMilliseconds = delay, .Title = Localized("NAME"), .Message = Localized(row->Text)});
        }
    }
}

void NotificationManager::ClearNotifications() {
    Ferrunkit::DebugUtil::Log("Clearing Local Notifications");
    PlatformBridge::Instance().ClearShownNotifications();
}

// --- The guide ------------------------------------------------------------------------------------------------------

static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {NotifyGuideUICongtroller::TaskName, &NotificationManager::TryPopOpenNotifyGuide, &TaskSystem::AlreadyShown}};

using Ferrunkit::DebugUtil;

// Takes seconds, as the save holds them, and turns them into the milliseconds that the date
// function expects.
static std::string DateOf(int64_t seconds) { return Time::GetTimeStampDateString(double(seconds) * 1000); }

// The order matters: the refusals up to the level test hold in each case, while the level just
// passed gets round both the quiet time and the list of days.
static bool IsNotifyGuideDue() {
    constexpr int64_t quietSeconds = 20 * 60;  // at the beginning of a run
    PlatformBridge& platform = PlatformBridge::Instance();
    // Logs the reason and returns false, so that a refusal fits into one return statement.
    auto refuse = [](std::string_view text, const auto&... values) {
        DebugUtil::Log(text, values...);
        return false;
    };
    // Without a settings page the guide would have nowhere to lead the player.
    if (!platform.HasNotificationSettings()) return false;
    if (platform.IsUserNotificationEnabled()) return refuse("推送引导 已打开推送不弹");
    const HotelGlobalConfig& global = *HotelConfigManager::Instance().HotelGlobalConfig;
    int64_t now = Time::GetTimeStampSeconds(), lastShown = Save::Hotel().LastOpenNotifyGuideTime;
    if (NotificationManager::IsLoginUIOpenedToday()) return refuse("推送引导 今日已弹过了：{0}", DateOf(lastShown));
    int level = global.PushNotifyGuidePassLevel;
    if (!HotelUtils::IsPassLevel(level)) return refuse("推送引导 还没有通过关卡：{0}", level);

    ClientMgr& client = ClientMgr::Instance();
    // The moment after winning exactly the configured level is taken at once, even early in a run.
    if (client.LastLevelSuccess && client.LastFightLevelId() == level) {
        DebugUtil::Log("推送引导 刚好通过关卡：{0}", level);
        return true;
    }
    // 1,199 seconds after entering the game is still too early, 1,200 is not.
    if (now - client.EnterGameTimeStamp < quietSeconds) {
        DebugUtil::Log("推送引导 在线在20分钟之内：{0}，开始游戏时间:{1},当前时间:{2}", now - client.EnterGameTimeStamp,
                       client.EnterGameTimeStamp, now);
        return false;
    }
    // Zero means that the guide has not been shown yet, so there is no day to count from.
    if (lastShown <= 0) {
        DebugUtil::Log("推送引导  满足条件，之前没弹过:{0}", lastShown);
        return true;
    }

    int64_t localNow = now + Clock::Instance().ZoneMinutes() * 60;
    int day = Time::GetDayBySeconds(localNow) - Time::GetDayBySeconds(lastShown) + 1;  // that of the showing is day 1
    DebugUtil::Log("推送引导：上次打开日期:{0},间隔日:{1}", DateOf(lastShown), day);
    // The day must be in the list itself: with 3 and 7 listed, day 4 is refused.
    return std::ranges::count(global.PushNotifyRegisterDays, day) > 0;
}

// The window is tried only when the guide is due, and the result is true only if it did open.
bool NotificationManager::TryPopOpenNotifyGuide() { return IsNotifyGuideDue() && OpenGuideUi(); }

bool NotificationManager::OpenGuideUi() {
    if (!NotifyGuideUICongtroller::Open(UIWindowType::PopupTip)) return false;
    // Stamped only after the window has opened, so a failed attempt doesn't use up the day.
    Save::Hotel().LastOpenNotifyGuideTime = Time::GetTimeStampSeconds();
    return true;
}

bool NotificationManager::IsLoginUIOpenedToday() {
    int64_t last = Save::Hotel().LastOpenNotifyGuideTime, now = Time::GetTimeStampSeconds();
    bool isSameDay = Time::IsSameDay(last, now);
    DebugUtil::Log("Last <b>Notify Guide </b> open time:[{0}->{1}], now:[{2}->{3}], isSameDay: {4}", last, DateOf(last),
                   now, DateOf(now), isSameDay);
    return isSameDay;
}
