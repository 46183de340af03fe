#include "TestAds.h"

#include <doctest/doctest.h>

#include "services/ads/AdLogicManager.h"
#include "services/plugins/SDK.h"
#include "services/plugins/ads/AdsManager.h"
#include "services/plugins/house/HouseAds.h"

using Tivlet::HouseAds;
using Tivlet::Mediation;

void HouseFilms::Load(TestGame& game) {
    HouseAds::Instance().Fills = true;
    REQUIRE(game.RunUntil(&AdLogicManager::IsRewardVideoReady));
}

void HouseFilms::Watch(TestGame& game) {
    REQUIRE(HouseAds::Instance().IsShowing());
    REQUIRE(game.RunUntil([] { return !HouseAds::Instance().IsShowing(); }));
    game.Frames(2);
}

void HouseFilms::CloseEarly(TestGame& game) {
    game.Run(0.5);
    REQUIRE(HouseAds::Instance().IsShowing());
    game.Click("SkipAdvert");
    game.Frames(2);
    REQUIRE(!HouseAds::Instance().IsShowing());
}

class Videos::Network : public Mediation {
public:
    void Initialize(const std::string&) override { OnInitialized(); }
    void Load(const Advert&) override {}
    bool IsReady(const Advert& advert) override { return advert.Type == Video.Type; }
    void Show(const Advert&) override { ++Shown, IsRunning = true; }

    const Advert Video{Tivlet::AD_Type::RewardVideo};
    int Shown = 0;
    bool IsRunning = false;
};

Videos::Videos() : _network(new Network) {
    Mediation::Use(std::unique_ptr<Mediation>(_network));
    Tivlet::SDK::Instance().Initialize(false);  // these two act only in a test that has started a part of the game
    AdLogicManager::Instance().Init();
    _network->OnReport(Mediation::Report::Loaded, _network->Video);
    for (AdRefusal rule : {AdRefusal::NewUserLevel, AdRefusal::OverDisplay, AdRefusal::SeparateCooldown}) {
        AdLogicManager::Instance().RegisterFailDelegate(Tivlet::AD_Type::RewardVideo, rule, nullptr);
    }
}

int Videos::Shown() const { return _network->Shown; }

void Videos::End(bool watched) {
    using enum Mediation::Report;
    if (!std::exchange(_network->IsRunning, false)) return;
    if (watched) _network->OnReport(Rewarded, _network->Video);
    _network->OnReport(Hidden, _network->Video);
    _network->OnReport(Loaded, _network->Video);
    Tivlet::AdsManager::Instance().Update();
}
