#include "account.pb.h"
#include "config/core/HotelConfigManager.h"
#include "gift.pb.h"
#include "level/ClientMgr.h"
#include "net/account/AccountManager.h"
#include "net/server/LocalServer.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "services/binding/AccountBindUtils.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/friends/HotelFBModel.h"
#include "services/mail/HotelMailModel.h"
#include "services/post/TestPost.h"
#include "services/share/ShareModel.h"
#include "ui/notices/NoticeController.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

namespace {

constexpr int64_t DayInMilliseconds = 86'400'000;

int Energy() { return HotelEnergyModel::Instance().EnergyNumber(); }
HotelFBModel& Social() { return HotelFBModel::Instance(); }

HotelFBModel::Ids GiftsOf(Protocol::GiftStatus status) {
    HotelFBModel::Ids ids;
    for (const auto& [id, held] : Social().FBGifts()) {
        if (held.Gift->gift_status() == status) ids.push_back(id);
    }
    return ids;
}

void FetchFriends(TestGame& game) {
    Social().ClearFriendListAndGiftList();
    Social().DebugRequestFacebookFriendsList();
    REQUIRE(game.WaitUntil([] { return !Social().FBGifts().empty(); }));
}

void Connect(TestGame& game) {
    Common::AccountBindUtils::Instance().BindFacebook([](bool) {});
    REQUIRE(game.WaitUntil([] { return Ferrunkit::Account::AccountManager::Instance().HasBindFacebook(); }));
    FetchFriends(game);
}

}  // namespace

TEST_CASE("the mailbox asks to connect, and then has friends' gifts to accept and wishes to grant") {
    TestPost game(EachServer());
    game.ClickInMenu("LetterButton");
    game.Click("FriendButton");
    game.Picture("mailbox_connect");
    game.Click("FBButton");
    game.Click("FirstButton");
    REQUIRE(game.WaitUntil([&] { return game.Rows().size() == 4; }));
    game.Run(1);
    game.Picture("mailbox_friends");
    CHECK(game.Text("Root/Connected").starts_with("Connected as Boss#"));
    CHECK(Tamberlo::RedPointCenter::Instance().Get("menu.mailbox.friend") == 1);
    CHECK(game.Rows()[0]->Get<Label>("Name")->Text() ==
          Social().FBFriends().Get(Social().FBGifts().begin()->second.Gift->sender_facebook_id()).Info.Name);

    int energy = Energy();
    for (size_t left = 4; left > 0; --left) {
        game.Press(game.Rows().at(0));
        REQUIRE(game.WaitUntil([&] { return game.Rows().size() == left - 1; }));
    }
    CHECK(Energy() == energy + 2);
    CHECK(Save::Hotel().LastAcceptEnergyCount == 2);
    CHECK(game.Find("FBMailBox/Root/MidImage"));
    CHECK(Tamberlo::RedPointCenter::Instance().Get("menu.mailbox.friend") == 0);
}

TEST_CASE("each friend gets one gift and one wish a day") {
    Server server = EachServer();
    TestPost game(server);
    Connect(game);
    HotelFBModel::Ids told;
    EventDispatcher::Instance().AddEventListener(
        EventEnum::SENTTO_FRIEND_GIFT, [&](const BaseEvent& event) { told = event.Get<HotelFBModel::Ids>(); });
    game.SetOnline(false);
    Social().SendAllGifts();
    game.Run(0.5);
    CHECK(Social().FBFriendsSendingTo().size() == 8);
    game.SetOnline(true);

    Social().SendGifts({"7002", "7001"});
    Social().AskAllGifts();
    REQUIRE(game.WaitUntil([&] { return !told.empty() && Social().FBFriendsAskingFor().empty(); }));
    CHECK(told == HotelFBModel::Ids{"7002", "7001"});
    CHECK_FALSE(Social().IsCanSendingTo("7001"));
    FetchFriends(game);  // the server knows it too
    CHECK(Social().FBFriendsSendingTo().size() == 6);
    CHECK(Social().FBFriendsAskingFor().empty());

    if (server == Server::OverHttp) return;  // its days are real ones
    game.SkipDays(1);
    FetchFriends(game);
    CHECK(Social().IsCanSendingTo("7001"));
    CHECK(Social().FBFriendsAskingFor().size() == 8);
}

TEST_CASE("half of the friends who are asked for energy send some later that day") {
    TestPost game(EachServer());
    Connect(game);
    auto answers = [] {
        HotelFBModel::Ids gifts = GiftsOf(Protocol::SENT);
        std::erase_if(gifts, [](const std::string& id) { return !id.ends_with("-2"); });
        return gifts;
    };
    Social().AskAllGifts();
    REQUIRE(game.WaitUntil([] { return Social().FBFriendsAskingFor().empty(); }));
    FetchFriends(game);
    CHECK(answers().empty());

    constexpr int Hour = 3600;
    game.ComeBackAfter(3 * Hour);
    FetchFriends(game);
    REQUIRE(answers().size() == 4);
    int energy = Energy();
    Social().ClaimGifts({answers()[0]});
    REQUIRE(game.WaitUntil([&] { return answers().size() == 3; }));
    CHECK(Energy() == energy + 1);
    game.ComeBackAfter(24 * Hour);  // the others wait
    FetchFriends(game);
    CHECK(answers().size() == 3);
    game.ComeBackAfter(7 * 24 * Hour);
    FetchFriends(game);
    CHECK(answers().empty());
}

TEST_CASE("the daily limit holds against quick taps, and a gift is paid once") {
    TestPost game;
    Connect(game);
    StorageHotel& save = Save::Hotel();
    save.LastAcceptEnergyTime = Clock::Instance().UtcMilliseconds();
    save.LastAcceptEnergyCount =
        HotelConfigManager::Instance().HotelGlobalConfig->FBFriendEnergyDailyClaimLimitation - 1;
    int energy = Energy();
    const auto gifts = GiftsOf(Protocol::SENT);

    Social().ClaimGifts({gifts.at(0)});
    Social().ClaimGifts({gifts.at(0)});
    CHECK_FALSE(game.Window(NoticeController::Path));
    Social().ClaimGifts({gifts.at(1)});
    CHECK(game.Window(NoticeController::Path));
    game.Run(1);
    CHECK(Energy() == energy + 1);
    CHECK(GiftsOf(Protocol::SENT) == HotelFBModel::Ids{gifts[1]});

    save.LastAcceptEnergyTime -= DayInMilliseconds;
    Ferrunkit::Network::LocalServer::Instance().Memory("gifts") =
        Json::Object();  // a server that lists and answers again
    FetchFriends(game);
    CHECK(GiftsOf(Protocol::SENT) == HotelFBModel::Ids{gifts[1]});
    Social().ClaimGifts(gifts);
    game.Run(1);
    CHECK(Energy() == energy + 2);
    CHECK(save.LastAcceptEnergyCount == 1);
}

TEST_CASE("a gift whose answer the game's end cuts off is paid with the next list") {
    TestPost game;
    Connect(game);
    game.Run(2);
    int energy = Energy();
    const std::string gift = GiftsOf(Protocol::SENT).at(0);
    for (int i = 0; i < 5; ++i) Social().RequestGifts();  // a frame brings one answer: these go first
    Social().ClaimGifts({gift});
    using Ferrunkit::Network::LocalServer;
    REQUIRE(game.RunUntil([&] { return LocalServer::Instance().Memory("gifts")["done"].Has(gift); }));
    REQUIRE(Energy() == energy);
    for (int start = 0; start < 2; ++start) {
        game.Restart();
        game.WaitForHome();
        FetchFriends(game);
        CHECK(Energy() == energy + 1);
        CHECK(Save::Hotel().LastAcceptEnergyCount == 1);
    }
}

TEST_CASE("friends come in the weeks after an invitation was shared, and it pays both sides by mail") {
    constexpr int Diamond = 101;
    TestPost game(EachServer());
    auto post = []() -> HotelMailModel& { return HotelMailModel::Instance(); };
    auto report = [&](const std::string& code) {
        Protocol::CInviteFinished request;
        request.set_invite_code(code);
        bool isAnswered = false;
        Ferrunkit::Network::API::APIManager::Instance().Send(request, [&](const auto&) { isAnswered = true; });
        REQUIRE(game.WaitUntil([&] { return isAnswered; }));
    };
    auto hasMails = [&](size_t count) {
        post().DebugRequestMailList();
        return game.WaitUntil([&] { return post().Mails().size() == count; });
    };
    report("");
    report(std::to_string(Save::Common().PlayerId.Get()));
    auto guests = [&] {
        int finished = -1;
        Social().GetInviteFBFinishCount([&](int count) { finished = count; });
        REQUIRE(game.WaitUntil([&] { return finished >= 0; }));
        return finished;
    };
    REQUIRE(hasMails(3));
    Connect(game);
    REQUIRE(hasMails(3 + 1));
    report("20000001");
    REQUIRE(hasMails(3 + 1 + 1));
    game.ComeBackAfter(DayInMilliseconds / 1000);
    CHECK(guests() == 0);

    ShareModel::SystemInvite();
    game.Run(0.5);
    CHECK(guests() == 0);
    game.ComeBackAfter(DayInMilliseconds / 1000);
    CHECK(guests() == 1);
    REQUIRE(hasMails(3 + 1 + 1 + 1));

    LocalizationManager::Instance().SetCurrentLocale("de");
    CHECK(post().GetSystemMailTitle(post().Mails().Get("inviter-20000001")) == "Greta Lund ist dabei");
    game.ClickInMenu("LetterButton");
    game.Picture("mailbox_thanks");
    int before = game.Owned(Diamond);
    for (const char* id : {"invited", "inviter-20000001"}) post().ClaimMail(id);
    REQUIRE(game.WaitUntil([&] { return post().Mails().size() == 4; }));
    CHECK(game.Owned(Diamond) == before + 2 * HotelConfigManager::Instance().HotelGlobalConfig->InviteRewardDiamond);
    game.ComeBackAfter(30 * DayInMilliseconds / 1000);
    CHECK(guests() == HotelConfigManager::Instance().InviteChestsConfigs.back()->InviteChestFriendRequire);
}

TEST_CASE("the player is asked to like the game and to invite friends, ever more seldom") {
    TestGame game;
    Social().AsksAtHome = true;
    CHECK_FALSE(Social().ShouldPopUpFBLikeUs());
    CHECK_FALSE(Social().TryShowFBShare());
    HotelMapModel::Instance().StorageLevelId(11, 11030);
    HotelMapModel::Instance().UnlockMap(12);
    HotelMapModel::Instance().StorageLevelId(12, 12007);
    int64_t now = Clock::Instance().UtcMilliseconds();
    struct {
        int Installed, Shown;  // days ago
        bool IsDue;
    } cases[] = {{1, 0, false}, {2, 1, true}, {10, 1, false}, {10, 2, true}, {40, 6, false}, {40, 7, true}};
    for (auto& one : cases) {
        CAPTURE(one.Installed);
        CAPTURE(one.Shown);
        Save::Common().InstalledAt = uint64_t(now - one.Installed * DayInMilliseconds);
        Save::Hotel().LikeUsData.Dt = now - one.Shown * DayInMilliseconds;
        CHECK(Social().ShouldPopUpFBLikeUs() == one.IsDue);
    }
    Social().LikeUs();
    CHECK_FALSE(Social().ShouldPopUpFBLikeUs());

    Save::Common().InstalledAt = uint64_t(now);
    std::vector<int> days;
    for (int day = 1; day <= 9; ++day) {
        if (Social().TryShowFBShare()) days.push_back(day);
        CHECK_FALSE(Social().TryShowFBShare());
        bool wasOpen = UIManager::Instance().CloseWindow(HotelFBLoginFirstController::Path, true);
        CHECK(wasOpen == (!days.empty() && days.back() == day));
        game.SkipSeconds(86'401);
    }
    CHECK(days == std::vector{1, 2, 4, 7});

    CHECK_FALSE(Social().IsShouldPopFBLoginFirst());
    ClientMgr::Instance().SetIsLastLevelSuccess(true);
    CHECK(Social().IsShouldPopFBLoginFirst());
    CHECK(Social().IsFirstBindPop);

    for (int next : {1, 2, 1}) {
        Social().SetNextMainUiButtonIndex({false, true, true});
        Social().SetNextMainUiButtonIndex({false, false});
        CHECK(Social().MainUiButtonIndex == next);
    }
}
