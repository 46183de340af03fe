/*
 * Supplies the steps that the trail's tests share: a game at home with this one event, and helpers
 * that walk from home to the trail, into a level and back. Each helper waits until the place it
 * leads to is ready, so they can be chained as Enter, StartLevel, a win and LeaveResult. State is
 * read and set directly in the trail's stored record, which all helpers reach through the model's
 * singleton.
 */
#pragma once
#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/nodemap/Popups.h"
#include "events/nodemap/UIMain.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/progress/HotelMapUtils.h"
#include "player/scene/CutSceneCtrl.h"
#include "ui/window/UIRoot.h"

namespace TestTrail {

using namespace EventHalloween2022;
using TestOffers::Diamonds;
using TestOffers::Owned;
using TestOffers::Picture;

// The game at home with just the pumpkin trail.
struct TrailGame : TestEvents {
    explicit TrailGame(TestStart start = {})
        : TestEvents({.Types = {"OPS_EVENT_TYPE_HALLOWEEN2022"}, .Game = std::move(start)}) {}

    static Model& Trail() { return Model::Instance(); }
    static StorageEventHalloween2022& Record() { return Trail().GetData(); }
    // Sets both counters together, so the trail finds no passed node that it has yet to show.
    // Claims and the pass are left as they were.
    static void StandAfter(int nodes) {
        Record().Level = nodes;
        Record().LevelViewed = nodes;
    }

    void Decline() {
        REQUIRE(RunUntil([] { return bool(Window(UIEnterTip::Path)); }));
        Click("UIEnterTip/Root/CloseButton");
        Run(0.5);
    }
    // The scene has to be there with no cutscene playing before the masks are counted. The two
    // frames in between let the masks of the arrival appear, as a count of zero could otherwise be
    // read too early.
    void AwaitTrail() {
        REQUIRE(RunUntil([] { return UIMain::Get() && !CutSceneCtrl::IsPlaying(); }));
        Frames(2);
        REQUIRE(RunUntil([] { return UIMask::MaskCount() == 0; }, 5));
        Run(0.2);
    }
    // An invitation that has popped up is declined first, so that the way in is the entrance at
    // home.
    void Enter() {
        Run(0.5);
        if (Window(UIEnterTip::Path)) Decline();
        EventLevels::ClickEntrance(*this, "EventHalloween2022_UIEntrance");
        AwaitTrail();
    }
    void AwaitLevel() {
        REQUIRE(RunUntil([] { return ClientMgr::Instance().IsInTheGame && EventLevels::Level().IsStart; }));
        Frames(2);
    }
    // After a retry the level window is already open, and then the start button on the map is
    // skipped.
    void StartLevel() {
        if (!LevelObjWindow::Get()) Click("MapPanel/StartButton");
        Click("PlayButtonGroup");
        AwaitLevel();
    }
    // Closes the result through the window manager rather than by a click, then waits for the
    // trail. It doesn't suit a level whose event has ended, since that leads home.
    void LeaveResult() {
        REQUIRE(RunUntil([this] { return bool(Find("LevelResult")); }));
        UIManager::Instance().CloseWindow(HotelMapUtils::ThemedPath(UINameConst::LevelResult), true);
        AwaitTrail();
    }
    void Claim(int node) { Click(Format("{0}/Root/Rewards/ButtonReward/Button", node)); }
    bool Offers(int node) const { return bool(Find(Format("{0}/Root/Rewards/ButtonReward", node))); }
};

}  // namespace TestTrail
