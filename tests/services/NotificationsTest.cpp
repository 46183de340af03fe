/*
 * Checks the reminders that the phone shows while the game is left, and the guide that leads to
 * the system's notification settings. Pausing the game, or a direct call of
 * PushLocalNotifications, fills TestPhone's Pending, keyed by id, with delays counted from now;
 * getting the focus back empties it. Whether the guide comes depends on the level passed, the time
 * played, the day and the phone's permission. The tests set the clock first, as delays and days
 * are derived from it.
 */
#include "TestGame.h"
#include "app/util/TimeUtils.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "player/upgrades/HotelUpgradeItem.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/TestPhone.h"
#include "services/notifications/NotificationManager.h"
#include "services/notifications/NotifyGuideUICongtroller.h"
#include "ui/tasks/TaskSystem.h"

namespace {

constexpr int64_t Hour = 3'600'000;

// Tomorrow at that hour, in a zone two hours ahead of UTC.
void SetLocalHour(int hour) {
    // The zone is 120 minutes ahead, so two hours are taken off to get UTC: hour 20 is set as
    // 18:00 UTC.
    Clock::Instance().SetUtc(Ferrunkit::Utils::GetTomorrowTimestamp() * 1000 + (hour - 2) * Hour, 120);
}

// The level that brings the guide is the first, and is passed.
void PassLevelOfGuide() {
    auto global = HotelConfigManager::Instance().HotelGlobalConfig;
    global->PushNotifyGuidePassLevel = 11001;
    global->PushNotifyRegisterDays = {3, 7};
    // One level beyond 11001, which makes that level count as passed.
    ClientMgr::Instance().DEBUG_SetMaxLevel(11, 11002);
}

bool GuideComes() {
    // Asking has an effect: a yes opens the window and uses up the day's turn. The window is
    // closed again so that it can't stand in the way of the next question.
    bool comes = NotificationManager::TryPopOpenNotifyGuide();
    UIManager::Instance().CloseWindow(NotifyGuideUICongtroller::Path, true);
    return comes;
}

}  // namespace

TEST_CASE("who leaves the game is reminded at the hours of their own zone, until they come back") {
    TestGame game;
    TestPhone& phone = TestPhone::Use();
    SetLocalHour(20);
    World::Instance().TellPause(true);
    std::map<int, int64_t> delays;
    for (auto& [id, notification] : phone.Pending) delays[id] = notification.DelayMilliseconds;
    // From 20:00, 23 hours lead to 19:00 on the next day, 71 hours to 19:00 three days on, and 167
    // hours to 19:00 seven days on.
    CHECK(delays ==
          std::map<int, int64_t>{{2000, 23 * Hour}, {3000, 23 * Hour}, {3001, 71 * Hour}, {3002, 167 * Hour}});
    CHECK(phone.Pending[2000].Message != phone.Pending[3000].Message);
    // The placeholder for the name must have been replaced.
    CHECK(phone.Pending[2000].Title.find("NAME") == std::string::npos);

    // The end of the pause alone leaves the reminders in place; the focus clears them.
    World::Instance().TellPause(false);
    CHECK(phone.Pending.size() == 4);
    World::Instance().TellFocus(true);
    CHECK(phone.Pending.empty());
}

TEST_CASE("energy that refills and deliveries that are under way have their own reminders") {
    TestGame game;
    TestPhone& phone = TestPhone::Use();
    // Energy must be below its maximum, or there would be no refill to remind of.
    HotelEnergyModel::Instance().CostEnergy(2, {});
    Ref<HotelUpgradeItem> item = ClientMgr::Instance().UpgradeModel->GetAllItems().front();
    item->Config()->DeliveryTime = 3600;
    HotelItemModel::Instance().AddItem(102, 100'000);
    item->StartUpgrade();
    REQUIRE(item->IsUpgrading());
    NotificationManager::PushLocalNotifications();
    // The delivery time is in seconds: 3600 of them are one hour, the full delay.
    CHECK(phone.Pending[1000].DelayMilliseconds == Hour);
    CHECK(phone.Pending[4000].DelayMilliseconds == HotelEnergyModel::Instance().MilisecondsBeforeEnergyFull());
    // Without this the comparison above would also hold if both sides were 0.
    CHECK(phone.Pending[4000].DelayMilliseconds > 0);

    // Emptied by hand, so that what is found below can only come from the second push.
    phone.Pending.clear();
    game.SkipDays(1);
    // Gives the game a moment to finish the delivery and the refill that the skipped day has
    // covered.
    game.Run(1.5);
    NotificationManager::PushLocalNotifications();
    CHECK_FALSE(phone.Pending.contains(1000));
    CHECK_FALSE(phone.Pending.contains(4000));
}

TEST_CASE("the level that brings the guide leads to the system's settings, where there are any") {
    TestGame game;
    auto& queue = TaskSystem::Model::Instance();
    REQUIRE(game.RunUntil([&] { return !queue.IsInCheckTask(); }));
    PassLevelOfGuide();
    ClientMgr::Instance().SetLastFightLevelId(11001);
    ClientMgr::Instance().LastLevelSuccess = true;
    CHECK_FALSE(GuideComes());  // on a desktop

    TestPhone& phone = TestPhone::Use();
    queue.StartTask();
    game.Click("PushNews/Root/ConfirmBtn");
    CHECK(game.RunUntil([&] { return !queue.IsInCheckTask(); }, 2));
    CHECK(phone.SettingsOpened == 1);
    CHECK_FALSE(GuideComes());  // once a day
}

TEST_CASE("later the guide comes after twenty minutes of play, on the days of the table") {
    TestGame game;
    TestPhone& phone = TestPhone::Use();
    PassLevelOfGuide();
    SetLocalHour(12);
    ClientMgr::Instance().EnterGameTimeStamp = Ferrunkit::Utils::GetTimeStampSeconds();
    // 1190 seconds are just short of twenty minutes; 11 more make 1201, just over 1200.
    game.SkipSeconds(1190);
    CHECK_FALSE(GuideComes());
    game.SkipSeconds(11);
    CHECK(GuideComes());

    int64_t firstDay = Save::Hotel().LastOpenNotifyGuideTime;
    // The day of the first guide is day 1, so the first skip leads to day 2. With permission given
    // the guide stays away on each day; without it, it comes on days 3 and 7 of the table.
    for (int day = 2; day <= 8; ++day) {
        CAPTURE(day);
        game.SkipDays(1);
        phone.AllowsNotifications = true;
        CHECK_FALSE(GuideComes());
        phone.AllowsNotifications = false;
        CHECK(GuideComes() == (day == 3 || day == 7));
        // An opening on day 3 must not become the new start of the count, or day 7 would be judged
        // from there.
        Save::Hotel().LastOpenNotifyGuideTime = firstDay;
    }
}
