/*
 * Shows one film with its countdown and notes how it ends. Show builds it from a template,
 * OnCreate starts the clip, and OnFrame moves the actors and the countdown. The end of the clip
 * and the cross each only set a flag; the caller watches IsOver and destroys the film itself.
 */
#include "services/plugins/house/HouseAdvert.h"

#include <cmath>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIRoot.h"

constexpr const char* FilmClip = "play";

Ref<HouseAdvert> HouseAdvert::Show(const std::string& path, bool hasReward) {
    auto film = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!film) return nullptr;
    auto& advert = film->MakeIn(UIRoot::Instance().mRootCanvas->Host()).Add<HouseAdvert>();
    advert._hasReward = hasReward;
    advert.Host().Find("Countdown/Gift")->SetActive(hasReward);
    advert.Host().Find("Countdown/Clock")->SetActive(!hasReward);
    return &advert;
}

void HouseAdvert::OnCreate() {
    Host().GetOrAdd<CanvasGroup>().IgnoreParents = true;  // whatever holds the player, its cross works
    // Closing leaves _isWatched as it is, so a film ended early earns no reward.
    Host().Get<Button>("SkipAdvert")->Clicked.Add({this, [this] { _isClosed = true; }});
    _actors = Host().GetAll<FigureGraphic>(true);
    _film = Host().Get<Animator>();
    _film->RealTime = true;
    _film->Play(FilmClip, {this, [this] { _isWatched = true; }});
}

void HouseAdvert::OnFrame() {
    const Clock& clock = Clock::Instance();
    // Adds only the part of real time that game time leaves out. With the clock's scale at 0 that
    // is the whole frame.
    for (auto& actor : _actors) actor->Step(clock.RealDelta() - clock.Delta());

    float length = _film->Length(FilmClip);
    Host().Get<Image>("Countdown/Progress")->SetFillAmount(_film->Time() / length);
    // Rounded up and never below 1: with 14.8 seconds left it shows 15, and at the very end 1
    // instead of 0.
    int seconds = std::max(1, int(std::ceil(length - _film->Time())));
    // The text is made anew only when the number changes. The start value of -1 can't match, so
    // the first frame sets it.
    if (std::exchange(_shownSeconds, seconds) == seconds) return;
    Host()
        .Get<Label>("Countdown/Text")
        ->SetText(Localized(_hasReward ? "UI_advert_reward_in" : "UI_advert_ends_in", seconds));
}

// "Sound" plays one; any other function is an actor, who is told what to do.
void HouseAdvert::OnClipEvent(const std::string& function, const std::string& argument) {
    if (function == "Sound") {
        AudioManager::PlaySound(argument);
    } else {
        Host().Get<FigureGraphic>("Stage/" + function)->Play(argument, true);
    }
}
