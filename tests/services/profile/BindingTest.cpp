#include "TestGame.h"
#include "app/buses/EventEnum.h"
#include "engine/net/HttpClient.h"
#include "meta/TestProgress.h"
#include "net/account/AccountManager.h"
#include "net/account/LocalSocialNetwork.h"
#include "services/TestPhone.h"
#include "services/ads/AdLogicManager.h"
#include "services/binding/AppleLoginController.h"
#include "services/binding/HotelFBLikeController.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/binding/SocialPages.h"
#include "services/friends/HotelFBModel.h"
#include "services/review/GooglePlayReviewManager.h"
#include "services/unused/FaceBookSubSystem.h"
#include "services/unused/FacebookPicMgr1.h"
#include "ui/notices/NoticeController.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/WaitingManager.h"

namespace {

using namespace Ferrunkit::Account;

// The player cancels the first sign-in, and goes through with the next.
struct HesitantPlayer : LocalSocialNetwork {
    static void Install() { SignInServices::Instance().Social = std::make_unique<HesitantPlayer>(); }
    void Login(const std::vector<int>& permissions) override {
        if (std::exchange(HasCanceled, true)) return LocalSocialNetwork::Login(permissions);
        OnOver({SignInError::Canceled, "canceled"});
    }
    bool HasCanceled = false;
};

bool IsConnected() { return AccountManager::Instance().HasBindFacebook(); }

}  // namespace

TEST_CASE("home offers to connect until that has worked") {
    TestGame game({.Language = "de"});
    HesitantPlayer::Install();
    game.Click("IntegrationButton");
    game.Click("FacebookButton");
    game.Picture("bind", 0.6);
    game.Click("FirstButton");
    game.Click("YesButton");
    CHECK_FALSE(IsConnected());
    game.Click("FirstButton");
    game.Run(1);
    CHECK(IsConnected());
    CHECK_FALSE(WaitingManager::IsOpening());
    CHECK_FALSE(game.Window(HotelFBLoginFirstController::Path));
    if (!game.Find("IntegrationUI")) game.Click("IntegrationButton");
    game.Run(1);
    CHECK_FALSE(game.Find("FacebookButton"));
}

TEST_CASE("the window of accounts binds one, tells only of results, and shows what is connected") {
    TestGame game;
    HesitantPlayer::Install();
    int results = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::AccountBindStateChange, [&](auto&) { ++results; });
    AppleLoginController::Open()->InitInGame();
    game.Picture("accounts", 0.6);
    game.Click("FBButton");
    game.Click("YesButton");
    CHECK(results == 0);
    game.Click("FBButton");
    game.Run(1);
    CHECK(results == 1);
    CHECK_FALSE(game.Window(AppleLoginController::Path));

    AppleLoginController::Open()->InitInGame();
    CHECK(game.Text("FBButton") == Localized("UI_button_connected"));
    CHECK_FALSE(game.TryClick("FBButton", 1));
}

TEST_CASE("a binding that fails can be tried again, and undone") {
    TestGame game;
    HesitantPlayer::Install();
    FaceBookSubSystem binder;
    std::vector<bool> logins, logouts;
    binder.RegisterLogin([&](bool success) { logins.push_back(success); });
    binder.RegisterLogout([&](bool success) { logouts.push_back(success); });
    binder.Login(FaceBookSubSystem::PositionSetting);
    CHECK(binder.BindingMark());
    CHECK_FALSE(binder.BindingMark());
    game.Click("YesButton");
    game.Run(1);
    CHECK(logins == std::vector{false, true});

    binder.Logout();
    game.Run(1);
    CHECK(IsConnected());
    game.Click("YesButton");
    game.Run(1);
    CHECK(logouts == std::vector{true});
    CHECK_FALSE(IsConnected());
}

TEST_CASE("home asks for a like, and the button leads to the game's page, be it one within the game") {
    TestGame game({.Prepare = [] {
        for (int levelId : {11030, 12010}) StandAt(levelId);
    }});
    auto isAsked = [&] {
        TaskSystem::Model::Instance().StartTask();
        game.Run(2);
        return bool(game.Window(HotelFBLikeController::Path));
    };
    Save::Hotel().LikeUsData.IsLiked = false;
    Save::Hotel().LastOpenInviteShareTime = Clock::Instance().UtcMilliseconds() / 1000;
    HotelFBModel::Instance().AsksAtHome = true;
    REQUIRE(isAsked());
    game.Click("FirstButton");
    game.Run(3);
    game.Picture("page", 0.6);
    CHECK(game.Window(HotelFBLikeController::Path));
    game.PressBack();
    CHECK_FALSE(game.Window(NoticeController::Path));  // no question beneath the page
    game.Click("GamePage/Root/OKButton");
    game.Run(2);
    CHECK_FALSE(game.Window(HotelFBLikeController::Path));

    Save::Hotel().LikeUsData.IsLiked = false;
    Save::Hotel().LikeUsData.Dt = 0;
    TestPhone& phone = TestPhone::Use();
    SocialPages::Instance().PageUrl = "https://social.invalid/hotel";
    REQUIRE(isAsked());
    game.Click("FirstButton");
    CHECK(phone.Pages == std::vector<std::string>{"https://social.invalid/hotel"});
}

TEST_CASE("the return from a sign-in, a rating or the game's page spares one interstitial, and no later one") {
    TestGame game;
    TestPhone::Use();
    SocialPages::Instance().PageUrl = "https://social.invalid/hotel";
    SUBCASE("sign-in") {
        HotelFBLoginFirstController::Open("lobby");
        game.Click("FirstButton");
    }
    SUBCASE("page") {
        UIManager::Instance().OpenWindow(HotelFBLikeController::Path);
        game.Click("FirstButton");
    }
    SUBCASE("rating") {
        GooglePlayReviewManager::Instance().Prepare();
        AdLogicManager::Instance().SetSpecialOrder();
        GooglePlayReviewManager::Instance().OpenReview();
        game.Click("Stars/Star4");
        game.Click("StoreReview/Root/OKButton");
        game.Run(1);
    }
    CHECK_FALSE(AdLogicManager::Instance().TakeSpecialOrder());
}

TEST_CASE("liking the game pays once, also when the game ends while the player is away") {
    TestGame game;
    int before = Save::Hotel().DiamondData.GetValue();
    UIManager::Instance().OpenWindow(HotelFBLikeController::Path);
    game.Click("LaterButton");
    CHECK_FALSE(Save::Hotel().LikeUsData.IsLiked);
    CHECK(Save::Hotel().LikeUsData.Dt > 0);

    UIManager::Instance().OpenWindow(HotelFBLikeController::Path);
    game.Picture("like", 0.6);
    game.Click("FirstButton");
    CHECK_FALSE(game.TryClick("FirstButton", 1.5));
    SUBCASE("the player comes back") {
        game.Click("GamePage/Root/OKButton");
        game.Run(2);
        CHECK_FALSE(game.Window(HotelFBLikeController::Path));
    }
    SUBCASE("the game ends") { game.Restart(); }
    CHECK(Save::Hotel().LikeUsData.IsLiked);
    CHECK(Save::Hotel().DiamondData.GetValue() == before + 10);
}

TEST_CASE("a user's picture is fetched once, and a failure calls nobody") {
    TestEngine engine;
    SocialPages::Instance().GraphUrl = "http://graph.invalid";
    int requests = 0;
    HttpClient::Instance().AddResponder([&](const HttpRequest& request, HttpReply& reply) {
        ++requests;
        bool isKnown = request.Url.starts_with("http://graph.invalid/7/picture?");
        reply = {
            .End = HttpEnd::Finished, .Status = isKnown ? 200 : 404, .Body = Pixels{1, 1, {0, 0, 0, 255}}.EncodePng()};
        return true;
    });
    std::string heard;
    for (const char* id : {"0", "../me", "7", "8", "7"}) {
        FacebookPicMgr1::Instance().GetFacebookPic(
            id, [&](auto& user, TexturePtr picture) { heard += user + (picture ? "+" : "-"); });
        engine.Frames(3);
    }
    CHECK(heard == "0-../me-7+7+");
    CHECK(requests == 2);
}

TEST_CASE("a ticket for the store's rating serves one launch, and outlasts a failure to get another") {
    struct Store : ReviewClient {
        void RequestFlow(Delegate<void(const std::string&, const std::string&)> onDone) override {
            bool isFirst = ++Requests == 1;
            onDone(isFirst ? "first" : "", isFirst ? "" : "Busy");
        }
        void LaunchFlow(const std::string& ticket, Delegate<void(const std::string&)> onDone) override {
            Launched.push_back(ticket);
            onDone("");
        }
        int Requests = 0;
        std::vector<std::string> Launched;
    };
    TestEngine engine;
    auto owned = std::make_unique<Store>();
    Store& store = *owned;
    GooglePlayReviewManager& reviews = GooglePlayReviewManager::Instance();
    reviews.Use(std::move(owned));
    reviews.OpenReview();
    reviews.Prepare();
    reviews.Prepare();
    reviews.OpenReview();
    reviews.OpenReview();
    CHECK(store.Launched == std::vector<std::string>{"first"});
}
