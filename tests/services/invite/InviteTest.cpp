#include "config/core/HotelConfigManager.h"
#include "engine/scene/World.h"
#include "net/account/AccountManager.h"
#include "player/wallet/UserData.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/friends/HotelFBModel.h"
#include "services/invite/HotelInviteBackgroundController.h"
#include "services/post/TestPost.h"
#include "services/share/ShareModel.h"
#include "services/share/TestSharing.h"
#include "ui/notices/NoticeController.h"

namespace {

using FriendsWindow = HotelInviteBackgroundController;
using Tab = FriendsWindow::TabType;

// A player who has connected to the social network, and has opened the window of friends from home's menu.
struct Host : TestPost {
    explicit Host(Server server = Server::BuiltIn) : TestPost(server) {
        Click("IntegrationButton");
        Run(1);
        CHECK(!Find("IntegrationUI/InviteButton"));
        for (const char* button : {"FacebookButton", "FirstButton"}) Click(button);
        REQUIRE(WaitUntil([] { return Ferrunkit::Account::AccountManager::Instance().HasBindFacebook(); }));
        ShareModel::SystemInvite();
        Run(0.5);
        ComeBackAfter(5 * 86'400);
        ClickInMenu("IntegrationUI/InviteButton");
        REQUIRE(WaitUntil(
            [] { return Save::Hotel().InviteFBFinishCount > 0 && Friends().FBFriendsAskingFor().size() > 0; }));
        Run(1);
    }
    static HotelFBModel& Friends() { return HotelFBModel::Instance(); }
    static int Diamonds() { return Save::Hotel().DiamondData.GetValue(); }

    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (auto& row : Rows()) {
            if (auto name = row->Get<Label>("Desc")) names.push_back(name->Text());
        }
        return names;
    }
    float Progress() const { return Find("Progressbar/Bar")->Get<Slider>()->Value(); }
    void OpenAgain() {
        Click("Image/close");
        Run(1);
        FriendsWindow::OpenFromLobby();
    }
};

}  // namespace

TEST_CASE("a friend leaves the list once the server has taken the gift or the wish") {
    Host game(EachServer());
    for (const char* tab : {"StorButton", "DiamondButton"}) {
        CAPTURE(tab);
        game.Click(tab);
        game.Run(1);
        auto names = game.Names();
        REQUIRE(names.size() > 3);
        game.Picture(std::string("friends_") + tab);
        game.Press(game.Rows()[2]);  // the second friend's: a note lies under the first
        names.erase(names.begin() + 1);
        CHECK(game.WaitUntil([&] { return game.Names() == names; }));
        game.Click("SendallButton");
        CHECK(game.WaitUntil([&] { return game.Names().empty(); }));
        CHECK_FALSE(game.Find("SendallButton"));
        game.Picture("friends_done");
    }

    game.Run(HotelFBModel::RequestCooldown);  // the server is asked anew, and knows it too
    game.Click("StorButton");
    int answers = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::REFRESH_FACEBOOK_FRIENDS,
                                                 [&](const BaseEvent&) { ++answers; });
    REQUIRE(game.WaitUntil([&] { return answers > 0; }));
    CHECK(game.Text("Image/InviteItem2").starts_with("Nobody is left for today."));
    CHECK(!game.Find("SendallButton"));
    game.Picture("friends_empty");
    game.Click("LayoutButton/InviteButton");
    CHECK(game.Find("InviteItem1"));
}

TEST_CASE("chests that invited friends have reached pay once, and the others tell what they hold") {
    Host game(EachServer());
    game.Picture("friends_invite");
    CHECK(Save::Hotel().InviteFBFinishCount == 3);  // of four who have come
    CHECK(game.Progress() == doctest::Approx(0.4));
    int before = game.Diamonds();

    game.Click("Step5/Node02");
    game.Run(0.5);
    CHECK(game.Text("BubbleGroup/TitleText") == "Invite 5 friends for this chest.");
    game.Picture("friends_bubble");
    game.Run(1.1);
    CHECK(!game.Find("BubbleGroup"));

    for (const char* chest : {"Step1/Node00", "Step3/Node01"}) {
        game.Click(chest);
        game.Run(4);
        game.TapAt({667, 100});
        CHECK(game.RunUntil([&] { return bool(game.Find(chest + std::string("/CheckMark"))); }));
        game.Run(2);
    }
    CHECK(game.Diamonds() == before + 30);

    game.OpenAgain();
    game.Run(2);
    game.Click("Step1/Node00");
    CHECK(!game.Find("BubbleGroup"));
    game.Click("Step3/Node01");
    CHECK(game.Find("BubbleGroup"));
    CHECK(game.Diamonds() == before + 30);
}

TEST_CASE("the track never goes back, ends at its last chest, and gives the input back when it is closed half-way") {
    Host game;
    Save::Hotel().InviteFBFinishCount = 5;
    game.OpenAgain();
    game.Run(2);
    CHECK(game.Progress() == doctest::Approx(0.5));

    auto& chests = HotelConfigManager::Instance().InviteChestsConfigs;
    chests = {chests[0], chests[1]};
    Save::Hotel().InviteFBFinishCount = 0;
    game.OpenAgain();
    REQUIRE(game.RunUntil([] { return Save::Hotel().InviteFBFinishCount == 1; }));
    CHECK(UIMask::MaskCount() == 1);
    UIManager::Instance().CloseWindow(UINameConst::InviteBackroundUI, true);
    game.Run(1);
    CHECK(UIMask::MaskCount() == 0);

    FriendsWindow::OpenFromLobby();
    game.Run(2);
    CHECK(Save::Hotel().InviteFBFinishCount == 3);
    CHECK(game.Progress() == 1);
}

TEST_CASE("an invitation is followed by one notice on how it pays, while the hints take turns") {
    Host game;
    TestOutlets& desktop = TestOutlets::Use();
    for (const char* button : {"InviteButton2", "InviteButton3"}) {
        desktop.Clipboard.clear();
        game.Click(button);
        game.Run(1);
        CHECK(desktop.Clipboard.ends_with("invite_code=" + std::to_string(Save::Common().PlayerId.Get())));
        CHECK(!game.Window(NoticeController::Path));
        game.Picture("friends_link");
        game.Click("OKButton");
        game.Run(1);
        CHECK(game.Text("MiddleGroup/Title").starts_with("Your friend has to reach level 8."));
        game.Click("YesButton");
        game.Run(1);
    }
    for (bool paused : {true, false}) World::Instance().TellPause(paused);
    CHECK(!game.Window(NoticeController::Path));

    for (int turn = 0; turn < 12; ++turn) {
        std::string hint = game.Text("InviteItem1/Text");
        CHECK(game.RunUntil([&] { return game.Text("InviteItem1/Text") != hint; }, 5.1));
    }
}

TEST_CASE("a player who isn't connected finds no friends, and is asked to connect") {
    TestGame game;
    CHECK(FriendsWindow::Open(Tab::Send)->SelectTabType() == Tab::Invite);
    game.Click("StorButton");
    CHECK(game.Text("Image/InviteItem2").starts_with("No friends"));
    CHECK(HotelFBModel::Instance().IsRequestCooldownGood());
    game.Click("LayoutButton/InviteButton");
    game.Click("InviteButton3");
    CHECK(game.Window(HotelFBLoginFirstController::Path));
}
