/*
 * Checks announcements and the gift for a newer version, which both reach the player at home. An
 * announcement is chosen from a list or set directly, is held in NewEventModel's Data, and is
 * shown by the task queue; after that LastPopWindowTime holds it back for a while. TestPhone gives
 * the platform and the version of the app, against which conditions and gifts are judged. Clocks
 * and time stamps are moved by hand, so the long waits take no real time.
 */
#include "TestGame.h"
#include "app/platform/Settings.h"
#include "config/core/HotelConfigManager.h"
#include "level/ClientMgr.h"
#include "others.pb.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/TestPhone.h"
#include "services/news/NewEventModel.h"
#include "services/news/NewVersionModel.h"
#include "services/post/TestPost.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace {

using Announcement = NewEventModel::Announcement;
constexpr const char* GiftPath = "TarvikUI/NewVersionReward/NewVersionReward";

// A player at home who has come far enough for announcements, and has the picture of the built-in one.
struct Reader : TestGame {
    Reader() {
        // The tasks of the start must be over, or they would mix with those that a test starts.
        REQUIRE(RunUntil([] { return !TaskSystem::Model::Instance().IsInCheckTask(); }));
        REQUIRE(WaitUntil([&] { return bool(Model.GetImageTexture2D()); }));
        HotelConfigManager::Instance().HotelGlobalConfig->AnouncementUnlockLevel = 11001;
        // Announcements made from Plain share the built-in picture, which the wait above has
        // already loaded.
        Plain.set_img_url(Model.Data->img_url());
        Model.ComesAtHome = true;
    }
    // Goes past Choose, so neither conditions nor the order of a list matter here.
    void Take(const Announcement& announcement) { Model.Data = std::make_shared<Announcement>(announcement); }

    NewEventModel& Model = NewEventModel::Instance();
    Announcement Plain;
};

}  // namespace

TEST_CASE("news comes at home, leads to its page, and then rests for its time") {
    Reader game;
    TestPhone& phone = TestPhone::Use();
    auto& queue = TaskSystem::Model::Instance();
    // Starts a round of the queue, which brings up the announcement without the test opening a
    // window.
    queue.StartTask();
    game.Click("UI_UP/AgreeButton");
    CHECK(phone.Pages == std::vector{ConfigurationController::Instance().UpdateUrl});
    CHECK(game.RunUntil([&] { return !queue.IsInCheckTask(); }, 2));
    CHECK_FALSE(game.Model.GetOpenState());
    // The steps add up: the stamp moves back 23 hours and then 2 more, so the news rests at 23
    // hours and is due again at 25.
    for (auto [hoursLater, isDue] : {std::pair{23, false}, {2, true}}) {
        game.Model.LastPopWindowTime -= hoursLater * 3'600'000LL;
        CHECK(game.Model.GetOpenState() == isDue);
    }
}

TEST_CASE("either server has news for this version of the game, with its picture") {
    TestPost game(EachServer());
    // The player stands at 11002, beyond the 11001 that unlocks announcements, so the level can't
    // be what holds the news back.
    HotelConfigManager::Instance().HotelGlobalConfig->AnouncementUnlockLevel = 11001;
    HotelMapModel::Instance().StorageLevelId(11, 11002);
    CHECK(game.WaitUntil([] { return NewEventModel::Instance().GetOpenState(); }));
}

TEST_CASE("the server is asked for announcements once in a while") {
    Reader game;
    int answers = 0;
    // The first call comes too soon after the start and gets no answer at all. After 601 seconds
    // one is answered, and a repeat right behind it is ignored again, so the count stays at 1.
    for (auto [secondsLater, answersThen] : {std::pair{0, 0}, {601, 1}, {0, 1}}) {
        game.SkipSeconds(secondsLater);
        game.Model.GetUpdateInfo([&](const Announcement*) { ++answers; });
        game.Run(0.5);
        CHECK(answers == answersThen);
    }
}

TEST_CASE("an announcement is for the players whom its conditions name") {
    Reader game;
    TestPhone::Use(119);
    Save::Common().InstalledAt = 500;
    // Both ends of createdTimeRange are included: 500 passes [500, 500] but not [501, 900] or [1,
    // 499]. maxNativeVersion is a limit that isn't included: version 119 passes below "120" and
    // fails at "119". A limit for platform 0 alone doesn't touch this phone, which counts as
    // platform 3. A range with one end or broken JSON shuts the player out.
    const std::pair<const char*, bool> cases[] = {
        {"", true},
        {R"({"createdTimeRange": [500, 500], "isFacebook": false, "isPaid": false, "platform": 3})", true},
        {R"({"createdTimeRange": [501, 900]})", false},
        {R"({"createdTimeRange": [1, 499]})", false},
        {R"({"createdTimeRange": [1]})", false},
        {R"({"isFacebook": true})", false},
        {R"({"isPaid": true})", false},
        {R"({"platform": 0})", false},
        {R"({"maxNativeVersion": {"0": "1", "3": "120"}})", true},
        {R"({"maxNativeVersion": {"3": "119"}})", false},
        {R"({"maxNativeVersion": {"0": "1"}})", true},
        {"{broken", false},
    };
    for (auto [condition, passes] : cases) {
        CAPTURE(std::string(condition));
        NewEventModel::Announcements list;
        // Only the first of the three gets the condition. If it fails, the next in order must be
        // taken, so "last" is never right.
        for (const char* id : {"picky", "for all", "last"}) {
            Announcement& one = *list.add_announcement() = game.Plain;
            one.set_announcement_id(id);
        }
        list.mutable_announcement(0)->set_player_condition(condition);
        game.Model.Choose(list);
        CHECK(game.Model.Data->announcement_id() == (passes ? "picky" : "for all"));
    }
    game.Model.Choose({});
    CHECK_FALSE(game.Model.GetOpenState());
}

TEST_CASE("an announcement has a standard text or its own, and may count down") {
    Reader game;  // it is 22:13 on 14 November 2023
    std::string event = Localized("UI_game_announcement_new_event_msg");
    // Type 0 counts down and type 1 doesn't, even with a date ahead. From 22:13 on the 14th to
    // 23:45 on the 15th is 25 hours and 32 minutes, shown as 1d1h with the minutes dropped; 46
    // minutes still show as 1h. Past and impossible dates give no time. "Tea | cake" has the bar
    // but no leading number, so it is shown as it stands, and an English text wins over the
    // general one.
    struct {
        int Type;
        const char *Text, *English;
        std::string Shown, Time;
    } cases[] = {
        {1, "2|2024-01-01", "", Localized("UI_game_announcement_new_map_msg"), ""},
        {0, "Tea | cake", "", "Tea | cake", ""},
        {0, "Bonjour", "Hello", "Hello", ""},
        {0, "2|2023-11-15 23:45:00", "", event, "Starts in 1d1h"},
        {0, "2|2023/11/14 22:59", "", event, "Starts in 1h"},
        {0, "2|2023-11-01", "", event, ""},
        {0, "2|2023-13-45", "", event, ""},
    };
    for (auto& [type, text, english, shown, time] : cases) {
        CAPTURE(std::string(text));
        Announcement one = game.Plain;
        one.set_msg_type(Announcement::MsgType(type));
        one.set_msg_text(text);
        if (*english) (*one.mutable_locale_msg_infos())["en"] = english;
        game.Take(one);
        UIManager::Instance().OpenWindow(UINameConst::NewEventUI);
        // The text may stand in either of two labels, depending on the window's layout.
        CHECK(game.Text(game.Find("UI_TEXT/Text1") ? "UI_TEXT/Text1" : "UI_TEXT/Text2") == shown);
        CHECK(game.Text("Image3/TimeText") == time);
        CHECK(bool(game.Find("Image3/TimeBG")) == !time.empty());
        game.Click("UI_TOP/close");
        game.Run(0.5);
    }
}

TEST_CASE("each newer version brings one gift, which is safe from the click on") {
    int version = 119;
    // Captures version by reference, so a new value takes effect at the next Restart().
    TestGame game({.BeforeEachStart = [&] { TestPhone::Use(version); }});
    constexpr double SecondsToNotice = 5;  // the version is looked at every few seconds
    game.Run(SecondsToNotice);
    // Returns whether the gift window is open once the new version has had time to be noticed.
    auto startAs = [&](int next) {
        version = next;
        game.Restart();
        game.Run(SecondsToNotice);
        return bool(game.Window(GiftPath));
    };
    // The gift is spread over two items, so their sum is compared: it must grow by 11.
    auto owned = [] { return HotelItemModel::Instance().ItemNumber(101) + HotelItemModel::Instance().ItemNumber(601); };
    int before = owned();
    CHECK(startAs(120));
    CHECK(startAs(120));  // it hasn't been claimed
    game.Click("Main/ClaimButton");
    // Counted right after the click, before the window has gone. The second count below shows that
    // the end of the window doesn't pay again.
    CHECK(owned() == before + 11);
    CHECK(game.RunUntil([] { return !TaskSystem::Model::Instance().IsInCheckTask(); }, 4));
    CHECK_FALSE(game.Window(GiftPath));
    CHECK(owned() == before + 11);

    // Going back to 118 brings nothing, and neither does returning to 120, whose gift was claimed.
    // A step down therefore doesn't make an old gift new.
    CHECK_FALSE(startAs(118));
    CHECK_FALSE(startAs(120));
    CHECK(startAs(121));
}
