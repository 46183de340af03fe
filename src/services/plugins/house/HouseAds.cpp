/*
 * Plays the part of an advert network with the game's own films. Each request starts a routine
 * that waits a frame before it reports, which keeps reports out of the calls that cause them. Load
 * marks a type as loaded, Show uses that up, and Play stops the game's clock, waits for the film
 * to end and then reports what came of it.
 */
#include "services/plugins/house/HouseAds.h"

#include "app/core/BackKeyGuard.h"
#include "app/core/Registered.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "services/plugins/house/HouseAdvert.h"
#include "ui/sound/AudioManager.h"

namespace Tivlet {

// HasInstance goes first, so that the guard doesn't reach for an instance that isn't there.
static const Registered<BackKeyGuard> NAMELESS{
    {"an advert is shown", [] { return HouseAds::HasInstance() && HouseAds::Instance().IsShowing(); }, true}};

void HouseAds::Initialize(const std::string&) { StartRoutine(Start()); }

Routine HouseAds::Start() {
    co_await Frames(1);
    _hasStarted = true;
    OnInitialized();
}

Routine HouseAds::Fetch(Advert advert) {
    co_await Frames(1);
    // A load may be asked for before the start is through; its report waits for that.
    co_await Until([&] { return _hasStarted; });
    if (Fills) _loaded.insert(advert.Type);
    OnReport(Fills ? Report::Loaded : Report::LoadFailed, advert);
}

void HouseAds::Show(const Advert& advert) {
    _loaded.erase(advert.Type);
    // Set at once and not in the routine, so that IsReady already says no during the frame before
    // the film.
    _isShowing = true;
    StartRoutine(Play(advert));
}

Routine HouseAds::Play(Advert advert) {
    constexpr const char* Films[] = {"UI/Adverts/PalmBeach", "UI/Adverts/Harbour", "UI/Adverts/Lighthouse"};
    co_await Frames(1);
    bool hasReward = advert.Type == AD_Type::RewardVideo;
    // The films take turns: showings 0, 1 and 2 take one each, and showing 3 begins again with the
    // first.
    Ref<HouseAdvert> film = Displays ? HouseAdvert::Show(Films[_shown++ % std::size(Films)], hasReward) : nullptr;
    if (!film) {
        _isShowing = false;
        co_return OnReport(Report::DisplayFailed, advert);
    }

    World::Instance().TellPause(true);
    AudioManager::SetSuspended(IsMuted || Screen::Instance().IsMinimised());
    float timeScale = Clock::Instance().Scale();
    Clock::Instance().SetScale(0);
    OnReport(Report::Displayed, advert);
    // The game never comes back before the player does.
    co_await Until([&] { return (!film || film->IsOver()) && !Screen::Instance().IsMinimised(); });

    // A film that has gone away by itself counts as over, but not as watched.
    bool isWatched = film && film->IsWatched();
    if (film) film->Host().Destroy();
    Clock::Instance().SetScale(timeScale);
    World::Instance().TellPause(false);
    _isShowing = false;  // only now: coming back from an advert never leads into the next

    advert.Revenue = Revenue;
    advert.Network = "house";
    advert.Format = hasReward ? "REWARDED" : "INTER";
    OnReport(Report::RevenuePaid, advert);
    // Must come before Hidden, on which MaxPlugin settles whether the reward is due.
    if (hasReward && isWatched) OnReport(Report::Rewarded, advert);
    OnReport(Report::Hidden, advert);
}

}  // namespace Tivlet
