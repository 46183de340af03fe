#include "app/buses/SdkEvents.h"
#include "mail.pb.h"
#include "net/NetEvents.h"
#include "net/ServerGame.h"
#include "net/account/AppleLoginManager.h"
#include "net/account/CrashReportInit.h"
#include "net/account/FacebookManager.h"

TEST_CASE("the player is kept logged in with what is left of a login") {
    TestServer server;
    struct {
        const char* Name;
        const char *Token, *RefreshToken;
        int Expire;  // milliseconds from the start; -1: unknown
        LoginStatus Status;
        const char* Seen;  // by the server, of a request that needs a login and what it takes
    } cases[] = {
        {"all is fine", "T", "R", 1000, LoginStatus::LOGIN, "ListMail "},
        {"nobody knows how long the token lasts", "T", "", -1, LoginStatus::LOGIN, "ListMail "},
        {"the token has run out", "T", "R", 0, LoginStatus::TOKEN_EXPIRED, "Login ListMail "},
        {"nothing is left", "", "", -1, LoginStatus::LOGOUT, "Login ListMail "},
        {"the server refuses the token", "old", "R", 1000, LoginStatus::LOGIN, "ListMail Login "},
        {"it does, and there is no other", "old", "", 1000, LoginStatus::LOGIN, "ListMail Login "},
        {"it refuses both", "old", "old", 1000, LoginStatus::LOGIN, "ListMail Login Login "},
    };
    for (auto& left : cases) {
        CAPTURE(left.Name);
        ServerGame(server).Ask(R"({"set": {"token": "T", "refreshToken": "R"}, "seen": true})");
        ServerGame game(server);
        int64_t start = Clock::Instance().UtcMilliseconds();
        Preferences& kept = Preferences::Instance();
        StorageManager::Instance().GetStorage<StorageCommon>()->PlayerId = 4711;
        StorageManager::Instance().SetRemoteVersionACK(1);
        kept.SetText("token", left.Token);
        kept.SetText("refreshToken", left.RefreshToken);
        kept.SetText("tokenExpire", std::to_string(start + left.Expire));
        if (left.Expire < 0) kept.Delete("tokenExpire");

        AccountManager& account = AccountManager::Instance();
        CHECK(account.Status() == left.Status);
        account.Login();
        bool isAnswered = false;
        APIManager::Instance().Send<CListMail, SListMail>(
            {}, [&](auto&) { isAnswered = true; }, [&](auto...) { isAnswered = true; });
        CHECK(game.WaitUntil([&] { return isAnswered && account.HasLogin(); }));
        CHECK(game.Seen({"Login", "ListMail"}) == left.Seen);
    }
}

namespace {

// A social network that does as it is told.
struct ScriptedNetwork : Account::SocialNetwork {
    Account::SignInError Error;
    std::optional<Account::UserInfo> Signed;
    Answer Friends;

    void Login(const std::vector<int>&) override {
        if (!Error.Code) Signed = Account::UserInfo{.UserId = "F", .UserToken = "F"};
        OnOver(Error);
    }
    void Reauthorise(const std::vector<int>& permissions) override { Login(permissions); }
    void Logout() override {
        Signed.reset();
        OnOver({});
    }
    const Account::UserInfo* User() const override { return Signed ? &*Signed : nullptr; }
    bool IsTokenActive() const override { return true; }
    bool IsDataAccessExpired() const override { return false; }
    void ReauthoriseDataAccess(Delegate<void(bool)>) override {}
    void Get(const std::string&, OnAnswer done) override { done(Friends); }
    void Post(const std::string&, const Form&, OnAnswer) override {}
    void OpenRequestDialog(const std::string&) override {}
    void OpenShareDialog(const std::string&, const std::string&, const std::string&, const std::string&) override {}

    static ScriptedNetwork& Use() {
        auto network = std::make_unique<ScriptedNetwork>();
        ScriptedNetwork& used = *network;
        Account::SignInServices::Instance().Social = std::move(network);
        return used;
    }
};

StorageCommon& Common() { return *StorageManager::Instance().GetStorage<StorageCommon>(); }

}  // namespace

TEST_CASE("a bound account logs the player in, or the player hears why not") {
    TestServer server;
    struct {
        int Error;
        bool HearsOfCancel;
        const char* Story;
    } cases[] = {
        {0, true, "done "}, {3, true, "canceled "}, {3, false, "failed "}, {5, true, "failed "}, {8, false, "failed "}};
    for (auto& attempt : cases) {
        CAPTURE(attempt.Error);
        ServerGame game(server);
        ScriptedNetwork::Use().Error = {attempt.Error, "because"};
        Common().FacebookId = "F";
        std::string story;
        Action onCancel;
        if (attempt.HearsOfCancel) onCancel = [&] { story += "canceled "; };
        AccountManager::Instance().Login([&](bool done) { story += done ? "done " : "failed "; }, onCancel);
        CHECK(game.WaitUntil([&] { return !story.empty(); }));
        game.Frames(5);
        CHECK(story == attempt.Story);
        CHECK(AccountManager::Instance().HasLogin() == !attempt.Error);
        if (attempt.Error && story == "failed ") CHECK(AccountManager::Instance().LastErrorMessage() == "because");
    }
}

TEST_CASE("a player who has to sign in to the social network anew is asked at each login, until it has worked") {
    TestServer server;
    ServerGame game(server);
    auto& network = ScriptedNetwork::Use();
    REQUIRE(game.Login());
    AccountManager::AskForReauthorisation();

    network.Error = {Account::SignInError::Refused, "because"};
    CHECK_FALSE(game.Login());
    CHECK_FALSE(game.Login());
    CHECK(AccountManager::Instance().LastErrorMessage() == "because");
    CHECK(AccountManager::Instance().HasLogin());

    network.Error = {};
    CHECK(game.Login());
    CHECK(AccountManager::Instance().GetFacebookId() == "F");

    network.Error = {Account::SignInError::Refused, "nobody asks"};
    CHECK(game.Login());
}

TEST_CASE("an account that belongs to another player's game takes the player there") {
    TestServer server;
    ServerGame game(server);
    ScriptedNetwork::Use();
    REQUIRE(game.Login());
    AccountManager& account = AccountManager::Instance();
    int done = -1;
    auto finish = [&](bool result) { done = result; };
    account.BindFacebook(finish);
    CHECK(game.WaitUntil([&] { return done == 1; }));
    CHECK(account.GetFacebookId() == "F");
    account.LogoutWithFacebook(finish);
    CHECK(game.WaitUntil([&] { return !account.HasBindFacebook(); }));

    game.Ask(R"({"set": {"boundElsewhere": "F", "profile": null}})");
    done = -1;
    account.BindFacebook(finish);
    CHECK(game.WaitUntil([&] { return done == 1; }));
    CHECK(Common().PlayerId == 4712);
    CHECK(account.GetFacebookId() == "F");

    account.BindApple(finish);
    CHECK(done == 0);
    CHECK_FALSE(Account::AppleLoginManager::Instance().CanShowAppleLogin());
}

TEST_CASE("friends come as a list, whatever the social network says") {
    TestEngine engine;
    Log::SetSink([](LogLevel, std::string_view) {});
    StorageManager::Instance().Init({StorageRoot::Of<StorageCommon>()});
    Common().FacebookId = "F";
    ScriptedNetwork& network = ScriptedNetwork::Use();
    int asked = 0;
    EventManager::Instance().Subscribe<SDKEvents::ReauthFacebookAccessTokenComfirmEvent>([&](auto&) { ++asked; });
    auto invalid = [](const char* type, const char* rest) {
        return std::string(R"({"error": {"type": ")") + type + "\"" + rest + "}}";
    };
    struct {
        std::string Error, Text;
        size_t Count;
        int Asked;         // to sign in anew
        bool Care = true;  // for the codes
    } cases[] = {
        {"", R"({"data": [{"id": "1", "NAME": "A", "picture": {"data": {"width": 50, "is_silhouette": true}}}, {}]})",
         2, 0},
        {"", R"({"data": []})", 0, 0},
        {"", "{}", 0, 0},
        {"", "<html>", 0, 0},
        {"no", "<html>", 0, 0},
        {"no", invalid("oauthException", R"(, "code": 190, "error_subcode": "460")"), 0, 1},
        {"no", invalid("OAuthException", R"(, "code": "190")"), 0, 0},
        {"no", invalid("OAuthException", ""), 0, 1, false},
        {"no", invalid("GraphMethodException", R"(, "code": 190, "error_subcode": 460)"), 0, 0, false},
    };
    for (auto& answer : cases) {
        CAPTURE(answer.Text);
        network.Friends = {answer.Error, answer.Text};
        asked = 0;
        Account::FacebookManager& manager = Account::FacebookManager::Instance();
        manager.ReauthFacebookAccessTokenCareCode = answer.Care;
        std::vector<Account::FacebookFriendInfoModel> friends(99);
        manager.GetFBFriendInGame([&](auto& list) { friends = list; });
        CHECK(friends.size() == 99);
        engine.Frames(1);
        CHECK(friends.size() == answer.Count);
        CHECK(asked == answer.Asked);
        if (!friends.empty())
            CHECK((friends[0].Name == "A" && friends[0].AvatarWidth == 50 && friends[0].IsSilhouette));
    }
}

TEST_CASE("the server is told where messages reach the player, as soon as it knows the player") {
    TestServer server;
    ServerGame game(server);
    game.Ask(R"({"seen": true})");
    auto& push = CrashReportInit::Instance();
    push.OnTokenReceived("first");
    game.Frames(5);
    CHECK(game.Seen({"BindFirebase"}) == "");
    REQUIRE(game.Login());
    std::string seen;
    CHECK(game.WaitUntil([&] { return (seen += game.Seen({"BindFirebase"})) == "BindFirebase "; }));
    CHECK(Common().FirebaseInstanceId == "first");

    std::string route;
    EventManager::Instance().Subscribe<SDKEvents::DeepLinkEvent>(
        [&](const SDKEvents::DeepLinkEvent& event) { route = event.Route; });
    push.OnDynamicLink("https://hotel.example/?route=shop");
    CHECK(route == "shop");
}
