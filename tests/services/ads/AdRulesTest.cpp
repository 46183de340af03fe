#include "SentReports.h"
#include "TestAds.h"
#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/util/TimeUtils.h"
#include "debug/StraightToLevel.h"
#include "engine/ui/Controls.h"
#include "services/ads/AdLogicManager.h"
#include "services/plugins/house/HouseAds.h"
#include "services/plugins/tracking/Measurement.h"
#include "ui/window/UIRoot.h"

namespace {

using Ferrunkit::Network::API::Protocol::BiEventCommon;
using Tamberlo::ConfigHub::Ad::AdConfigManager;
using enum AdRefusal;

// At home with videos unlocked and loaded; hears what analytics are told of adverts.
struct AdvertDesk : TestGame {
    explicit AdvertDesk(int levelId = 11005)
        : TestGame({.Prepare = [=] { StraightToLevel::Prepare(levelId); }, .BeforeEachStart = &Listen}) {
        HouseFilms::Load(*this);
    }

    static AdLogicManager& Adverts() { return AdLogicManager::Instance(); }
    static std::optional<AdRefusal> Refusal(eAdReward placement) {
        return Adverts().FindRefusal(Tivlet::AD_Type::RewardVideo, AdPlacements::Name(placement));
    }

    void Request(eAdReward placement) {
        Tivlet::HouseAds::Instance().Displays = false;
        REQUIRE(Adverts().TryShowRewardedVideo(placement, nullptr));
        Frames(4);
        HouseFilms::Load(*this);
    }

    std::string Reported() {  // since the last time: "placement type/reason"
        Run(40);
        return std::exchange(Heard::Instance().Events, "");
    }

private:
    struct Heard : Singleton<Heard> {
        std::string Events;
    };

    static void Listen() { HttpClient::Instance().AddResponder(&Hear); }
    static bool Hear(const HttpRequest& request, HttpReply&) {
        auto batch = ReportsIn(request);
        if (!batch) return false;
        for (auto& event : batch->bi_events()) {
            BiEventCommon common;
            if (!event.payload_type().ends_with("BiEventCommon") || !common.ParseFromString(event.payload())) continue;
            if (!common.has_common_monetization_ad_event()) continue;
            auto& advert = common.common_monetization_ad_event();
            Heard::Instance().Events += Format("{0} {1}/{2}; ", advert.placement(),
                                               int(advert.monetization_event_type()), int(advert.reason()));
        }
        return false;
    }
};

}  // namespace

TEST_CASE("a video is refused for the first of: level, day's limit, cooldown, none loaded") {
    AdvertDesk game(11003);
    CHECK(game.Refusal(eAdReward::Life) == NewUserLevel);
    StraightToLevel::Prepare(11004);
    CHECK(!game.Refusal(eAdReward::Life));

    auto life = game.Adverts().GetRewardConfig(eAdReward::Life);
    life->LimitPerDay = 2;
    life->ShowInterval = 600;
    game.ExpectError("时间前调");
    game.SkipSeconds(Ferrunkit::Utils::GetTomorrowTimestamp() - Ferrunkit::Utils::TotalSeconds() + 86'400 - 1000);
    game.Request(eAdReward::Life);
    game.SkipSeconds(590);
    CHECK(game.Refusal(eAdReward::Life) == SeparateCooldown);
    game.SkipSeconds(10);
    game.Request(eAdReward::Life);
    CHECK(game.Refusal(eAdReward::Life) == OverDisplay);
    game.SkipSeconds(410);  // midnight forgets the count, but not the last one
    CHECK(game.Refusal(eAdReward::Life) == SeparateCooldown);
    CHECK(game.Adverts().GetRewardedVideoWatchCount(eAdReward::Life) == 0);

    game.Adverts().ResetRewardedVideoCD(eAdReward::Life);
    Tivlet::HouseAds::Instance().Fills = false;
    game.Adverts().TryShowRewardedVideo(eAdReward::Free, nullptr);
    game.Run(5);
    CHECK(game.Refusal(eAdReward::Life) == NoFill);
}

TEST_CASE("the rules are those of the player's group; linked placements share a day's pool") {
    AdvertDesk game;
    for (int number = 0; number <= 110; ++number) {
        bool isPlacement = AdPlacements::Name(eAdReward(number)) != std::to_string(number);
        CHECK_MESSAGE(bool(game.Adverts().GetRewardConfig(eAdReward(number))) == isPlacement, number);
    }
    CHECK(AdPlacements::RewardNamed("BPCommonCurrency") == eAdReward::BPEaster2022Currency);

    Tamberlo::ConfigHub::MetaData sent{99, 99, 7};
    AdConfigManager::Instance().InitConfig(&sent, R"({"adbase": [], "adinterstitial": [],
        "mapping": [{"AdControl": 2, "AdReward": 2}], "adcontrol": [{"GroupId": 1, "ReviveType": 1}, {"GroupId": 2}],
        "adreward": [{"PlaceId": 4, "GroupId": 1, "LimitPerDay": 9},
                     {"PlaceId": 6, "GroupId": 2, "LimitPerDay": 1, "LimitPerDayCoEffect": [25]},
                     {"PlaceId": 25, "GroupId": 2, "LimitPerDay": 2}]})");
    CommonEvent::DispatchEventImmediately(EventEnum::OnConfigHubUpdated);
    CHECK(game.Adverts().AdBaseConfig.AdRewardLevel == 11004);
    CHECK(game.Adverts().ReviveType() == 0);
    CHECK(game.Refusal(eAdReward::Life) == OverDisplay);
    game.Request(eAdReward::Revive);
    game.Request(eAdReward::Revive);
    CHECK(game.Refusal(eAdReward::Revive) == OverDisplay);
    CHECK(game.Refusal(eAdReward::ReviveMoreChance) == OverDisplay);
}

TEST_CASE("analytics hear of each video, of refusals once, and of a button each time it comes into sight") {
    AdvertDesk game;
    game.Reported();
    game.Adverts().TryShowRewardedVideo(eAdReward::Free, nullptr);
    HouseFilms::Watch(game);
    HouseFilms::Load(game);
    game.Request(eAdReward::DailyBonus);
    CHECK(game.Reported() == "Free 2/0; Free 4/0; E_Background 6/8; DailyBonus 2/0; DailyBonus 21/0; ");

    game.Adverts().GetRewardConfig(eAdReward::Life)->LimitPerDay = 0;
    for (int i = 0; i < 10; ++i, game.Run(1)) game.Adverts().ShouldShowRV(eAdReward::Life, true);
    CHECK(game.Reported() == "Life 3/4; ");

    Node& button = UIRoot::Instance().mRoot->AddChild("Video");
    button.Add<Button>();
    for (int twice = 0; twice < 2; ++twice) AdRewardedVideoPlacementMonitor::Bind(button, eAdReward::Free);
    for (float x : {0.f, 10.f, 5000.f, 0.f}) {
        button.SetLocalPosition({x, 0, 0});
        game.Run(1);
    }
    CHECK(game.Reported() == "Free 1/0; Free 1/0; ");
}

TEST_CASE("marketing hears once a day of the 15th and the 20th video") {
    TestGame game;
    game.Frames(2);
    Videos videos;
    auto watch = [&](int count) {
        for (int i = 0; i < count; ++i) {
            REQUIRE(AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::Free, nullptr));
            videos.End(true);
        }
    };
    auto heard = [](const char* stage) {
        return Tivlet::Measurement::Instance().Sent(Tivlet::Measurement::Analytics, stage).size();
    };
    watch(14);
    CHECK(heard("RV_DIDREWARD_STAGE_1") == 0);
    watch(6);
    CHECK(heard("RV_DIDREWARD_STAGE_1") == 1);
    CHECK(heard("RV_DIDREWARD_STAGE_2") == 1);
    game.SkipDays(1);
    watch(15);
    CHECK(heard("RV_DIDREWARD_STAGE_1") == 2);
    CHECK(heard("RV_DIDREWARD_STAGE_2") == 1);
}
