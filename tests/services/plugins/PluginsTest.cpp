#include "TestAds.h"
#include "app/platform/RijndaelManager.h"
#include "debug/StraightToLevel.h"
#include "engine/data/Preferences.h"
#include "net/BIManager.h"
#include "net/account/AppleLoginManager.h"
#include "net/account/FacebookManager.h"
#include "net/account/LocalSocialNetwork.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "services/ads/AdLogicManager.h"
#include "services/plugins/PluginsInfoManager.h"
#include "services/plugins/SDK.h"
#include "services/plugins/ads/AdConfig.h"
#include "services/plugins/ads/AdsManager.h"
#include "services/plugins/house/HouseAds.h"
#include "services/plugins/login/FacebookSDKPlugin.h"
#include "services/plugins/tracking/AdjustPlugin.h"
#include "services/plugins/tracking/Consent.h"
#include "services/plugins/tracking/FirebasePlugin.h"
#include "services/unused/ObjectPool.h"
#include "services/unused/ProviderGroups.h"
#include "services/unused/iOSATTManager.h"

using namespace Tivlet;

static std::vector<Json> SentTo(Measurement::Service to, const char* name) {
    return Measurement::Instance().Sent(to, name);
}

TEST_CASE("with damaged settings the game has no plug-ins and no adverts, and goes on") {
    TestGame game;
    game.ExpectError("MAX config is null");
    game.ExpectError("Don't contain the plugin config : MAX");
    PluginsInfoManager::Instance().Load(R"({"m_Map": {"FireBase": {}, "MAX": {"SDKKey": []}}})");
    SDK root;
    root.Initialize(false);
    CHECK(!root.firebasePlugin);
    CHECK(!root.dataProvider);
    CHECK(root.iapManager);
    CHECK(!root.m_AdsManager->IsRewardReady());
}

TEST_CASE("the advert with the highest floor is first, then the heavier one; a failed load is not kept") {
    TestGame game;
    auto load = [](const char* name, float floor, int weight, int error) {
        AdsUnitDefine unit{
            .m_PluginName = name, .m_Type = AD_Type::RewardVideo, .m_EcpmFloor = floor, .m_Weight = weight};
        SDKError failure{error};
        SDK::Instance().m_AdsDispather.onAdsLoadFinish(std::make_shared<AdsUnitDefine>(unit), &failure);
    };
    load("cheap", 1.5f, 9, Constants::kErrorSuccess);
    load("light", 2, 1, Constants::kErrorDelayed);
    load("heavy", 2, 5, Constants::kErrorSuccess);
    load("failed", 3, 5, Constants::kErrorUnknown);
    CHECK(AdsManager::Instance().RewardVideoStatus() == "heavy | 2 | 5\nlight | 2 | 1\ncheap | 1.5 | 9\n");
}

TEST_CASE("the weights of networks come from the build, until the server has said others") {
    TestGame game;
    PluginsInfoManager::Instance().Load(R"({"m_Map": {"Tapjoy": {"adsWeight": 10},
        "Admob": {"adsWeight": 50, "AndroidInterstitialPlacementsWithEcpmFloor": [{"key": "a", "value": "1.5"}]}}})");
    auto afterStartWith = [](const char* saved) {
        Ferrunkit::Utils::SaveToLocal(AdConfig::AdGlobalKey, saved);
        return WriteFields(AdConfig().GetAdWeight());
    };
    game.ExpectError("ad/global");
    CHECK(afterStartWith("no table") == R"({"Admob":50})");
    CHECK(afterStartWith(R"({"Admob": 0})") == "{}");

    for (const char* key : {AdConfig::AdGlobalKey, AdConfig::OfferwallKey}) Preferences::Instance().Delete(key);
    AdConfig config;
    CHECK(WriteFields(config.MergedWeights()) == R"({"Admob":50,"Tapjoy":10})");
    CHECK(config.GetEcpmFloorByAdPlacementID("a") == 1.5f);
    config.UpdateAdConfig({{"Admob", 0}, {"AppLovin", 30}});
    config.UpdateAdConfig({{"Admob", 0}});
    CHECK(WriteFields(AdConfig().GetAdWeight()) == R"({"AppLovin":30})");
}

TEST_CASE("what a film brings in reaches the trackers, and fires each milestone once") {
    TestGame game({.Prepare = [] { StraightToLevel::Prepare(11005); }});
    HouseFilms::Load(game);
    HouseAds::Instance().Revenue = 0.004;
    AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::Free, nullptr);
    HouseFilms::Watch(game);
    game.Run(0.5);
    REQUIRE(SentTo(Measurement::Attribution, "ad revenue").size() == 1);
    CHECK(SentTo(Measurement::Attribution, "ad revenue")[0]["placement"].Text() == "Free");
    CHECK(SentTo(Measurement::Analytics, "ad_impression").size() == 1);
    CHECK(SentTo(Measurement::SocialNetwork, "AdImpression").size() == 2);  // when asked for, and when displayed

    auto earn = [](double dollars) {
        SDK::Instance().firebasePlugin->TrackAdRevenue(dollars, "net", "unit", "REWARDED");
    };
    auto fired = [](const char* event) { return SentTo(Measurement::Analytics, event).size(); };
    earn(0.004);
    earn(-1);
    CHECK(fired("Total_Ads_Revenue_001") == 0);
    earn(0.004);
    REQUIRE(fired("Total_Ads_Revenue_001") == 1);
    CHECK(SentTo(Measurement::Analytics, "Total_Ads_Revenue_001")[0]["value"].Double() == doctest::Approx(0.012));
    auto thresholds = Ferrunkit::Asset::ChangeableConfig::Instance().GetTaichiAC25Config().thresholds;
    earn(thresholds[3]);
    earn(0.001);
    game.SkipDays(1);
    earn(thresholds[4]);
    CHECK(fired("AdLTV_OneDay_Top50Percent") == 2);
    CHECK(fired("AdLTV_OneDay_Top40Percent") == 1);
    CHECK(fired("AdLTV_OneDay_Top30Percent") == 0);
}

TEST_CASE("attribution hears of logins, heartbeats and real purchases, and tells the save of an invitation") {
    TestGame game;
    AdjustPlugin& plugin = *SDK::Instance().adjustPlugin;
    auto events = [&](const char* name) {
        auto all = SentTo(Measurement::Attribution, "event");
        std::erase_if(all, [&](const Json& event) { return event["token"].Text() != plugin.GetTrackerToken(name); });
        return all;
    };
    CHECK(events("social_login").size() == 1);
    CHECK(!events("heart_beat").empty());

    for (const char* info : {R"({"price": 1.99, "isTest": true})", "[1]", R"({"price": 1.99, "currency": "EUR"})"}) {
        plugin.TrackEvent("purchase", 0, info);
    }
    auto purchases = events("purchase");
    REQUIRE(purchases.size() == 2);
    CHECK(!purchases[0].Has("revenue"));
    CHECK(purchases[1]["revenue"].Double() == 1.99);
    CHECK(purchases[1]["partner"]["price"].Text() == "1.99");

    Measurement::Instance().OnAttributionChanged({.TrackerName = "Invite", .ClickLabel = "K7Q2"});
    CHECK(game.RunUntil([] { return std::string(Save::Common().InviteCode) == "K7Q2"; }, 70));
}

TEST_CASE("a good token wins over a cancelled login, but not over a cancelled re-authorisation") {
    using Ferrunkit::Account::SignInError;
    struct Network : Ferrunkit::Account::LocalSocialNetwork {
        void Reauthorise(const std::vector<int>&) override { ++Asked, OnOver({SignInError::Canceled}); }
        const Ferrunkit::Account::UserInfo* User() const override { return IsIn ? &Player : nullptr; }
        bool HasPermission(const std::string& name) const override { return name != "user_friends"; }
        Ferrunkit::Account::UserInfo Player{.UserId = "7", .UserToken = "t"};
        bool IsIn = false;
        int Asked = 0;
    };
    TestGame game;
    auto* network = new Network;
    Ferrunkit::Account::SignInServices::Instance().Social.reset(network);
    std::vector<int> errors;
    auto note = [&](const std::string&, const Tivlet::UserInfo*, const SDKError& error) {
        errors.push_back(error.err);
    };
    SDK::Instance().loginDispatcher.onLoginOver.Add(note);
    SDK::Instance().loginDispatcher.onReauthAccessTokenOver.Add(note);

    auto& social = static_cast<FacebookSDKPlugin&>(*SDK::Instance().loginService);
    social.Login({Constants::kUserPermissionBasicInfo});
    CHECK(social.GetUserLoginStatus() == Constants::kLoginStatusUnknown);
    network->IsIn = true;
    social.Login({Constants::kUserPermissionBasicInfo});
    CHECK(network->Asked == 1);
    social.Login({Constants::kUserPermissionFriendList});
    social.ReauthToken({});
    CHECK(network->Asked == 3);
    CHECK(errors == std::vector{3, 0, 0, 3});
    CHECK(social.GetUserInfo()->userId == "7");

    for (bool isGameShown : {false, false, true}) social.OnHideKestle(isGameShown);
    CHECK(Clock::Instance().Scale() == 1);
}

TEST_CASE("the accounts sign in and out through their plug-ins") {
    namespace Account = Ferrunkit::Account;
    TestGame game({.BeforeEachStart = [] {
        Account::SignInServices::Instance().Platform = std::make_unique<Account::LocalSocialNetwork>();
    }});
    const std::pair<Account::SignIn*, IUserLogin*> ways[] = {
        {&Account::FacebookManager::Instance(), SDK::Instance().loginService.get()},
        {&Account::AppleLoginManager::Instance(), SDK::Instance().AppleLoginService.get()}};
    for (auto [account, plugin] : ways) {
        REQUIRE(plugin);
        std::vector<std::string> tokens;
        auto note = [&](const Account::UserInfo* user, auto&) { tokens.push_back(user ? user->UserToken : "nobody"); };
        account->Login(note);
        REQUIRE(plugin->CheckLoggedIn());
        std::string token = plugin->GetUserInfo()->userToken;
        CHECK(!token.empty());
        account->LogOut(note);
        CHECK(!plugin->CheckLoggedIn());
        CHECK(tokens == std::vector<std::string>{token, "nobody"});
    }
}

TEST_CASE("a milestone of the game reaches attribution under the token of its row") {
    TestGame game;
    size_t before = SentTo(Measurement::Attribution, "event").size();
    Ferrunkit::Network::BI::BIManager::Instance().onThirdPartyTracking("RV_DIDREWARD_STAGE_1");
    CHECK(SentTo(Measurement::Attribution, "event").size() == before + 1);
}

TEST_CASE("the platform is asked for leave to track only where it needs that, and it isn't forbidden") {
    TestGame game;
    iOSATTManager& tracking = iOSATTManager::Instance();
    int asked = 0;
    tracking.RequestTrackingAuthorization = [&] { ++asked, tracking.OnATTRefused(); };
    tracking.AutoTracking();
    CHECK(asked == 0);
    tracking.GetNeedTrackingAuthorizationType.Set([] { return iOSATTManager::NeedTrackingType::Need; });
    for (int forbidState : {1, 2}) {
        tracking.SetForbidAutoModeState(forbidState);
        tracking.AutoTracking();
    }
    CHECK(asked == 1);
    CHECK(Preferences::Instance().GetText("ATTREQUESTALREADY") == "1");
}

TEST_CASE("a banner is shown unless a check refuses it; without an offer wall the caller is told so") {
    struct Views : Mediation {
        void Initialize(const std::string&) override {}
        void Load(const Advert&) override {}
        bool IsReady(const Advert&) override { return false; }
        void Show(const Advert&) override {}
        void SetViewShown(const Advert& advert, bool) override { Shown.push_back(advert.Type); }
        std::vector<AD_Type> Shown;
    };
    TestGame game;
    auto* views = new Views;
    Mediation::Use(std::unique_ptr<Mediation>(views));
    AdLogicManager& adverts = AdLogicManager::Instance();
    adverts.RegisterFailDelegate(AD_Type::Banner, AdRefusal::Custom,
                                 [](auto& placement) { return placement == "level"; });
    CHECK(!adverts.TryShowBannerInternal("level"));
    CHECK(adverts.TryShowBannerInternal("home"));
    CHECK(adverts.TryShowMrecrInternal("level"));
    CHECK(views->Shown == std::vector{AD_Type::Banner, AD_Type::Mrec});

    std::vector<bool> answers;
    auto note = [&](bool answer) { answers.push_back(answer); };
    CHECK(!adverts.TryShowOfferWallInternal("home", Constants::Tapjoy, 0, note, note));
    CHECK(answers == std::vector{false});
}

TEST_CASE("a group calls its providers in their order, each once, and lets go of the latest first") {
    struct Counter : IDataStatProvider {
        Counter(std::string id, std::string& story) : Id(std::move(id)), Story(story) {}
        void TrackEvent(const std::string& event, int64_t, const std::string&) override {
            Story += Id + ":" + event + " ";
        }
        void DisposePlugin(const std::string&) override { Story += Id + ":end "; }
        std::string GetTrackeeID() override { return Id; }
        std::string GetTrackerUrl(const std::string&) override { return ""; }
        std::string Id, &Story;
    };
    std::string story;
    auto nameless = std::make_shared<Counter>("", story), named = std::make_shared<Counter>("b", story);
    GroupDataStatProvider group;
    for (auto& provider : {nameless, named, nameless}) group.AddService(provider);
    CHECK(group.GetTrackeeID() == "b");
    group.TrackPurchase({}, 0);
    group.DisposePlugin("any");
    group.TrackLaunch(0);
    CHECK(story == ":inAppPurchase b:inAppPurchase b:end :end ");
}

TEST_CASE("the form of consent comes again until it is agreed to, and never where it isn't required") {
    struct Hesitant : ConsentService {
        void ShowForm(OnDone done) override {
            if (++Shown == 3) Consent = State::Obtained;
            done(nullptr);
        }
        int Shown = 0;
    };
    TestGame game;
    for (bool isRequired : {false, true}) {
        UmpManager consent;
        auto* service = new Hesitant;
        if (isRequired) service->Consent = ConsentService::State::Required;
        consent.Service.reset(service);
        consent.Init();
        CHECK(service->Shown == (isRequired ? 3 : 0));
        CHECK(consent.Obtained == isRequired);
    }
}

TEST_CASE("records survive their way through a platform's message") {
    std::vector<std::string> fields = ProductInfo{.productId = "gems", .title = "Gems", .price = 199}.Encode();
    fields = Util::DecodeStructString(Util::EncodeStructString(fields) +
                                      "\1next\1"
                                      "2");
    auto products = ProductInfo::DecodeMany(fields, 0);
    REQUIRE(products.size() == 1);
    CHECK(std::tuple(products[0].productId, products[0].title, products[0].price) == std::tuple("gems", "Gems", 199));
    CHECK_THROWS(ProductInfo::Decode(fields, 1));

    fields = {"7", "Ada", "token", "ada@example.org", "2", "1,3"};
    CHECK(Tivlet::UserInfo::Decode(fields, 0)->userPermissions == std::vector{1, 3});
    CHECK(Util::RemoveEmojiFromString("ä\U0001F600€") == "ä€");
    CHECK(Util::Float01MapToInteger(0.01f, 10, 0) == 1);
    CHECK(Util::Float01MapToInteger(2, 0, 10) == 10);
}

TEST_CASE("a pool hands out what was freed last, and shrinks to its older half") {
    auto& pool = Tivlet::ObjectPool::Get<int>();
    for (int value = 1; value <= 5; ++value) pool.Free(std::make_unique<int>(value));
    Tivlet::ObjectPool::Get<float>().Free(std::make_unique<float>(1));
    Tivlet::ObjectPool::Shrink();
    for (int value : {2, 1, 0}) CHECK(*Tivlet::ObjectPool::Get<int>().Alloc() == value);
    CHECK(*Tivlet::ObjectPool::Get<float>().Alloc() == 0);
}
