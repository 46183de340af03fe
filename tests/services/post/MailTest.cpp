#include "TestTexts.h"
#include "events/savedog/Model.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "net/server/LocalServer.h"
#include "services/TestPhone.h"
#include "services/mail/HotelFBMailBoxController.h"
#include "services/mail/HotelMailController.h"
#include "services/post/TestPost.h"
#include "ui/notices/NoticeController.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LinkImageText.h"
#include "ui/texts/LocalizationManager.h"

namespace {

constexpr int DiamondItem = 101;

HotelMailModel& Mailbox() { return HotelMailModel::Instance(); }
bool HasMailBadge() { return Tamberlo::RedPointCenter::Instance().Get("menu.mailbox.system") > 0; }

// The built-in server has these mails instead of its own. Without an expiry they last a month.
struct OwnMails : TestPost {
    OwnMails() { Mailbox().PopsUp = true; }
    void Write(const std::string& mails) {
        Json list = Json::Array();
        for (Json mail : Json::Parse("[" + mails + "]")) {
            if (!mail.Has("Expire")) mail.Set("Expire", 30 * Ferrunkit::Network::Day);
            list.Add(mail);
        }
        Texts["server/mails"] = Json::Object({{"Mails", list}}).Write();
    }
    void Deliver(const std::string& mails) {
        Write(mails);
        Mailbox().DebugRequestMailList();
        Run(0.8);
    }
    void Read(const std::string& id) {
        HotelMailController::Open(id, UIWindowType::Normal);
        Run(0.8);
    }
    std::string OpenTitle() const { return Window(HotelMailController::Path) ? Text("Mail/Root/Title") : "none"; }
    TestTexts Texts;
};

}  // namespace

TEST_CASE("a new player finds mail, claims its rewards once, and keeps what has been read") {
    TestPost game(EachServer());
    REQUIRE(game.WaitUntil(HasMailBadge));
    CHECK_FALSE(game.Window(HotelMailController::Path));
    int diamonds = game.Owned(DiamondItem), boosters = game.Owned(601);

    for (int read = 0; read < 3; ++read) {  // two with rewards go, the third stays
        game.ClickInMenu("LetterButton");
        game.Picture("mailbox" + std::to_string(game.Rows().size()));
        game.Run(0.6);
        game.Press(game.Rows().at(0));
        CHECK_FALSE(game.Window(HotelFBMailBoxController::Path));  // the mail is in its place
        game.Picture("mail" + std::to_string(Mailbox().Mails().size()));
        game.Click("Mail/Root/ClaimButton");
        REQUIRE(game.WaitUntil([&] { return !game.Window(HotelMailController::Path); }));
    }
    CHECK(game.Owned(DiamondItem) == diamonds + 20);
    CHECK(game.Owned(601) == boosters + 1);
    CHECK_FALSE(HasMailBadge());

    game.Restart();
    game.WaitForHome();
    REQUIRE(game.WaitUntil([] { return !Mailbox().Mails().empty(); }));
    game.Run(0.2);
    CHECK(Mailbox().Mails().size() == 1);
    CHECK_FALSE(HasMailBadge());
    CHECK(game.Owned(DiamondItem) == diamonds + 20);
}

TEST_CASE("later mails come on their day, with their pictures, and old ones go") {
    TestPost game;
    game.Restart(15 * 86'400);
    game.WaitForHome();
    game.Run(1);
    CHECK_FALSE(Mailbox().Mails().Has("boosters"));
    CHECK(Mailbox().Mails().Has("first-week"));
    LocalizationManager::Instance().SetCurrentLocale("de");
    CHECK_FALSE(game.Window(HotelMailController::Path));
    Mailbox().PopsUp = true;
    CHECK(game.WaitUntil([&] { return bool(game.Find("ActivityImage")); }));
    CHECK(game.Text("Mail/Root/Title") == "Grüße vom Strand");
    game.Picture("mail_picture");

    TestPhone& phone = TestPhone::Use();
    game.Click("GotoButton");
    game.Run(1);
    CHECK(phone.Pages == std::vector<std::string>{"news.html"});
}

TEST_CASE("a mail is paid once, whatever order the answers come in") {
    OwnMails game;
    const std::string gift = R"({"MailId": "a", "MailType": 1, "Rewards": [{"RewardId": 101, "RewardValue": 7}]})";
    game.Deliver(gift);
    int before = game.Owned(DiamondItem);

    game.SetOnline(false);
    game.Read("a");
    game.Click("Mail/Root/ClaimButton");
    game.Run(1);
    CHECK(game.Window(NoticeController::Path));
    CHECK(game.OpenTitle() == "none");
    CHECK(game.Owned(DiamondItem) == before);
    game.SetOnline(true);

    game.Write("");  // a list without it overtakes the claim
    Mailbox().DebugRequestMailList();
    Mailbox().ClaimMail("a");
    game.Run(0.5);
    CHECK(game.Owned(DiamondItem) == before + 7);

    Ferrunkit::Network::LocalServer::Instance().Memory("mail").Remove("a");  // a server that lists and answers again
    Mailbox().ClaimMail("a");
    game.Run(0.5);
    Ferrunkit::Network::LocalServer::Instance().Memory("mail").Remove("a");
    game.Deliver(gift);
    CHECK(Mailbox().Mails().empty());
    CHECK(game.Owned(DiamondItem) == before + 7);
}

TEST_CASE("a claim that the game's end cuts off is paid once, whether or not the server has heard of it") {
    TestPost game;
    REQUIRE(game.WaitUntil(HasMailBadge));
    int before = game.Owned(DiamondItem);
    auto cutOff = [&] {
        Ferrunkit::Network::LocalServer::Instance().WaitForDisk();
        game.CutOff();
        game.WaitForHome();
        REQUIRE(game.WaitUntil(HasMailBadge));
        game.Run(0.2);
    };
    auto isGiven = [] { return Ferrunkit::Network::LocalServer::Instance().Memory("mail").Has("welcome"); };

    game.SetOnline(false);
    Mailbox().ClaimMail("welcome");
    cutOff();
    CHECK(Mailbox().Mails().Has("welcome"));
    CHECK(game.Owned(DiamondItem) == before);

    for (int i = 0; i < 5; ++i) Mailbox().DebugRequestMailList();  // a frame brings one answer: these go first
    Mailbox().ClaimMail("welcome");
    REQUIRE(game.RunUntil(isGiven));
    REQUIRE(game.Owned(DiamondItem) == before);
    for (int start = 0; start < 2; ++start) {
        cutOff();
        CHECK_FALSE(Mailbox().Mails().Has("welcome"));
        CHECK(game.Owned(DiamondItem) == before + 20);
    }
}

TEST_CASE("a claim that the server refuses pays nothing, then or later") {
    TestPost game;
    REQUIRE(game.WaitUntil(HasMailBadge));
    int before = game.Owned(DiamondItem);
    Ferrunkit::Network::LocalServer::Instance().Memory("mail").Set("welcome", 1);  // another device was first
    Mailbox().DebugRequestMailList();
    Mailbox().ClaimMail("welcome");
    game.Run(0.5);
    Mailbox().DebugRequestMailList();
    game.Run(0.5);
    CHECK_FALSE(Mailbox().Mails().Has("welcome"));
    CHECK(game.Owned(DiamondItem) == before);
}

TEST_CASE("the last announcement or unread popup opens by itself, whatever else is open; its row goes with the claim") {
    OwnMails game;
    UIManager::Instance().OpenWindow(UINameConst::Settings);
    auto mail = [](const char* id, int type, bool pops) {
        return Json::Object(
                   {{"MailId", id}, {"MailType", type}, {"IsPop", pops}, {"MailInfo", Json::Object({{"Title", id}})}})
            .Write();
    };
    Mailbox().SetIsReadStateById("read", true);
    struct {
        std::string Mails, Opens;
    } cases[] = {{mail("a", 1, true) + "," + mail("b", 2, true) + "," + mail("c", 1, false), "b"},
                 {mail("b", 2, true), "none"},
                 {mail("read", 1, true), "none"},
                 {mail("read", 0, false), "read"}};
    for (auto& one : cases) {
        UIManager::Instance().CloseWindow(HotelMailController::Path, true);
        game.Deliver(one.Mails);
        CHECK(game.OpenTitle() == one.Opens);
    }
    UIManager::Instance().CloseAllOpenWindows(true);
    auto isTrackShown = [&] { return bool(game.Window(UINameConst::LevelProgressRewardUI)); };
    UIManager::Instance().OpenWindow(UINameConst::LevelProgressRewardUI, UIWindowType::Fixed);
    game.Deliver(mail("beneath", 0, false));
    CHECK(isTrackShown());
    CHECK(game.OpenTitle() == "none");
    REQUIRE(game.RunUntil([&] { return !isTrackShown(); }));
    game.Run(0.5);
    CHECK(game.OpenTitle() == "beneath");
    UIManager::Instance().CloseWindow(HotelMailController::Path, true);
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    guides.DebugDoGuide(HotelWorldGuideStepEnum::Upgrade1);
    REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }));
    game.Deliver(mail("veiled", 0, false));
    for (Learner learner(game); guides.IsRunning();) REQUIRE(learner.FollowStep());
    game.Run(0.2);  // the next step comes a moment later
    CHECK(game.OpenTitle() == "none");
    guides.Dispose();
    game.Run(0.5);
    CHECK(game.OpenTitle() == "veiled");
    UIManager::Instance().CloseWindow(HotelMailController::Path, true);
    game.Run(2);
    HotelFBMailBoxController::Open();
    game.Run(1);
    CHECK(game.Rows().size() == 1);
    game.Click("Mail/Root/ClaimButton");
    game.Run(1);
    CHECK(game.Find("FBMailBox/Root/MidImage"));
    game.Picture("mailbox_empty");

    game.Run(2);
    Mailbox().RequestMailList();
    game.Run(0.5);
    game.Write(mail("late", 1, false));
    Mailbox().RequestMailList();  // too soon
    game.Run(0.5);
    CHECK(Mailbox().Mails().empty());
}

TEST_CASE("a mail tells its time and speaks the player's language, or English") {
    OwnMails game;
    LocalizationManager::Instance().SetCurrentLocale("de");
    game.Deliver(R"({"MailId": "a", "MailType": 1, "Expire": 91800000, "MailInfo": {"Title": "plain"},
                     "LocaleMailInfos": {"en": {"Title": "English"}, "fr": {"Title": "French"}}},
                    {"MailId": "b", "MailType": 1, "Expire": 83150000, "MailInfo": {"Title": "plain"}})");
    game.Read("a");
    CHECK(game.OpenTitle() == "English");
    CHECK(game.Text("RemainingTime") == "Endet in 1T 1h");
    game.Read("b");
    CHECK(game.OpenTitle() == "plain");
    CHECK(game.Text("RemainingTime") == "Endet in 23:05");
    game.SkipDays(1);
    game.Read("b");
    CHECK_FALSE(game.Find("RemainingTime"));
}

TEST_CASE("a stranger's mail stays within its window, and opens nothing but web pages") {
    OwnMails game;
    TestPhone& phone = TestPhone::Use();
    std::string title = "<size=400>長い\n" + std::string(5000, 'W'),
                rewards = R"({"RewardId": 3000000000, "RewardValue": 1})";
    for (int i = 0; i < 9; ++i) rewards += R"(, {"RewardId": 101, "RewardValue": 2000000})";
    std::string text =
        "<a href=https://example.org/a>Our page</a> <size=900>big</size> <a href=file:///etc>no</a> مرحبا " +
        std::string(200'000, 'x');
    Json info = Json::Object({{"Title", title}, {"Message", text}});
    game.Deliver(
        R"({"MailId": "odd", "MailType": 1, "Link": "file:///etc/passwd", "ImgUrl": "file:///etc/passwd", "MailInfo": )" +
        info.Write() + R"(, "Rewards": [{"RewardId": 987654, "RewardValue": 1}, )" + rewards + R"(]},
                 {"MailId": "web", "MailType": 1, "Link": "https://example.org/b"})");
    HotelFBMailBoxController::Open();
    game.Run(0.6);
    const Label& line = *game.Rows().at(0)->Get<Label>("Title");
    CHECK(line.PreferredSize().Y < line.Host().Size().Y);
    CHECK(line.Text().ends_with("…"));
    game.Picture("mailbox_odd");

    game.Read("odd");
    game.Picture("mail_odd");
    CHECK(game.Find("Bonus/Viewport/Content")->ChildCount() == 10);
    CHECK_FALSE(game.Find("DecorateGroup"));
    Ref<Node> letter = game.Find("ContentText");
    CHECK(letter->Size().Y < 5000);
    CHECK(letter->Get<LinkImageText>()->Addresses() == std::vector<std::string>{"https://example.org/a"});
    for (float across : {40.f, 200.f}) {  // on the link, and beside it
        Vec2 place(letter->Area().X + across, letter->Area().Top() - 15);
        game.TapAt(letter->GetAbove<Canvas>()->RootCanvas().LocalToScreen(*letter, place));
    }
    game.ExpectError("987654");
    for (const char* id : {"odd", "web"}) {
        game.Read(id);
        CHECK_FALSE(game.Find("Mail/Root/ClaimButton"));
        game.Click("GotoButton");
        game.Run(1);
    }
    CHECK(phone.Pages == std::vector<std::string>{"https://example.org/a", "https://example.org/b"});

    game.Read("not in the list");
    game.Click("Mail/Root/ClaimButton");
    game.Run(1);
    CHECK(game.OpenTitle() == "none");
}

TEST_CASE("a mail that comes while the dog's level is played opens at home") {
    OwnMails game;
    SaveDog::Model::Instance().EnterGame(101, true);
    REQUIRE(game.RunUntil([] { return SceneFsm::Instance().GetCurrSceneType() == SceneType::SaveDog; }));
    game.Run(2);
    game.Deliver(R"({"MailId": "late", "MailType": 0, "MailInfo": {"Title": "late"}})");
    CHECK(game.OpenTitle() == "none");
    SaveDog::Model::GoHome();
    CHECK(game.RunUntil([&] { return game.OpenTitle() == "late"; }));
}
