/*
 * Makes the hotel game, fills it with its subsystems and passes the application's events on to it.
 * MyMain creates the game in OnCreate, starts it in OnStart, updates it each frame and releases it
 * in OnDestroy. InitSubSystems walks the table of names below and looks up a registered maker for
 * each, so a subsystem needs both an entry there and a registration. MyMain also watches whether
 * preferences can be saved and puts off the request for a rating.
 */
#include "start/entry/MyGame.h"

#include <algorithm>
#include <chrono>

#include "app/buses/EventDispatcher.h"
#include "app/buses/SdkEventBus.h"
#include "app/core/DebugUtil.h"
#include "app/timers/KeyedActions.h"
#include "assets/download/AssetEvents.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "guide/popups/PopupSubSystem.h"
#include "meta/home/GameStates.h"
#include "ui/window/UITransitionController.h"

MyGame::MyGame() { _fsm.ShowCover = &UITransitionController::Show; }

// The cast of a null state gives null, so the answer is false while no state is set.
bool MyGame::IsInTinyGame() const { return dynamic_cast<Gameplay::GameState::StateTinyGame*>(_fsm.CurrentState); }

// The subsystems are added in this order. Each name must equal the one its maker is registered
// under, letter for letter, such as "Framework.SDKManagerPack".
static const struct {
    const char* Name;
    std::vector<std::string_view> SubSystems;
} s_subSystemGroups[] = {
    {"Framework", {"Framework.CoroutineManager", "Framework.SDKManagerPack"}},
    {"Gameplay",
     {"Gameplay.SubSystems.GameSettingSubSystem", "Gameplay.DataVisiter", "Gameplay.NetworkSubSystem",
      "Gameplay.DownloadRecorder", "Gameplay.UserData", "Gameplay.RoomManager", "Gameplay.SubSystems.LevelResVisiter",
      "ItemFragmentSubSystem", "UI.PopUps.PopupSubSystem", "GuideSubSystem", "UI.PopUps.RedSpotSystem",
      "Gameplay.PreloadSubSystem", "Framework.RenderTextureFactory", "Framework.Texture2DFactory",
      "Framework.GameplayInfoManager", "CustomDownloadSubsystem"}},
};

bool MyGame::Has(std::string_view subSystem) {
    // This asks the table only. A listed name for which no maker was found still counts as
    // present.
    return std::ranges::any_of(s_subSystemGroups,
                               [=](auto& group) { return std::ranges::count(group.SubSystems, subSystem) > 0; });
}

void MyGame::InitSubSystems() {
    for (auto& [group, names] : s_subSystemGroups) {
        // A group that AddGroup turns down is left out with all its names.
        if (!_subSystems.AddGroup(group)) continue;
        for (std::string_view name : names) {
            if (auto* maker = Registered<Framework::SubSystemMaker>::Find(name)) {
                _subSystems.AddSubSystem(*maker);
            } else {
                // A missing maker costs only that one subsystem; the rest are still added.
                Ferrunkit::DebugUtil::LogError("no subsystem {0} is offered", name);
            }
        }
    }
}

namespace Gameplay {

void MyMain::OnCreate() {
    Host().SurviveSceneChange();
    // From now on other threads may hand work over.
    EventDispatcher::Instance();
    Ferrunkit::EventSpawner::Instance();
    Ferrunkit::DelayActionManager::Instance();
    _game = std::make_unique<MyGame>();
    _game->Init();
}

void MyMain::OnStart() { _game->Start(); }

void MyMain::OnFrame() {
    _game->Update(Clock::Instance().Delta());
    TellIfNothingIsSaved();
}

// Whoever plays on without room on the disk, or without the right to write there, has to know.
void MyMain::TellIfNothingIsSaved() {
    // The exchange stores the present state and returns that of the last frame, so the window
    // comes only on the change from true to false. A disk that stays full is told of once, and
    // again after saving has worked in between. As _canSave begins as true, a disk that can't be
    // written from the start is told of in the first frame.
    bool couldSave = std::exchange(_canSave, Preferences::Instance().CanSave());
    if (_canSave || !couldSave) return;
    auto event = Ferrunkit::EventManager::Instance().Trigger<Ferrunkit::SDKEvents::ConfirmWindowEvent>();
    event.DescString = "UI_cant_save_text";
    event.Trigger();
}

void MyMain::OnPause(bool paused) {
    Ferrunkit::DebugUtil::Log("OnApplicationPause, pause = {0}", paused);
    // The game's subsystems hear of the pause before the event is dispatched.
    _game->OnApplicationPause(paused);
    CommonEvent::DispatchEvent(EventEnum::OnApplicationPause, paused);
}

void MyMain::OnQuit() { Preferences::Instance().Flush(); }

static void PutOffRating(std::chrono::milliseconds span) {
    using UI::PopUps::PopupSubSystem;
    PopupSubSystem::Instance().SetNextPopupTime(PopupSubSystem::PopupType::RateUs,
                                                Clock::Instance().UtcMilliseconds() + span.count());
}

void MyMain::LaterOneDay() { PutOffRating(std::chrono::days(1)); }

// The same date in the calendar's next month, or its last one.
void MyMain::LaterOneMonth() {
    using namespace std::chrono;
    sys_days today = floor<days>(sys_time<milliseconds>(milliseconds(Clock::Instance().UtcMilliseconds())));
    year_month_day then = year_month_day(today) + months(1);
    // 31 January plus a month is 31 February, which isn't a date, so the last day of February is
    // taken. December runs over into January of the next year.
    if (!then.ok()) then = then.year() / then.month() / last;
    // Both dates are whole UTC days, so the span is too: 28 days from 31 January to 28 February.
    // PutOffRating adds it to the present moment, which keeps the time of day.
    PutOffRating(sys_days(then) - today);
}

void MyMain::OnDestroy() { _game->Release(); }

}  // namespace Gameplay
