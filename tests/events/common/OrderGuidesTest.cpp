/*
 * Plays a level with each event until its first marked order starts a guide, follows that guide,
 * and then plays a second level to see that it doesn't come back. Each case has a game of its own
 * and brings its event under way before the level is entered, so the same guide can be expected
 * afresh in several cases.
 */
#include "debug/cheats/DebugModel.h"
#include "engine/data/Format.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "events/winstreak/WinStreak2Model.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"

using namespace EventLevels;

TEST_CASE("the first order that an event marks is explained, in whatever level it comes") {
    auto win8 = [] { WinStreak2::WinStreak2Model::Instance().Debug_SetWinTimes(8); };
    const struct {
        const char* Type;
        int Level;  // 0: the first one with that event
        void (*Begin)();
        int Guide;
    } cases[] = {
        {"OPS_EVENT_TYPE_WIN_STREAK2", 0, win8, 999},
        {"OPS_EVENT_TYPE_WIN_STREAK2", 12009, win8, 999},
        {"OPS_EVENT_TYPE_WINSTREAK_PLUS", 0, [] { RunCheat("Snowman streak/Set the wins", "4"); }, 999},
        {"OPS_EVENT_TYPE_LEVELRUSH", 0, [] { CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE); }, 998}};
    for (auto& one : cases) {
        CAPTURE(std::string(one.Type));
        TestEvents game({.Types = {one.Type}, .Level = one.Level});
        one.Begin();
        game.Frames(3);
        auto& guides = HotelGameGuideManager::Instance();
        // PlayUntil stops as soon as a guide runs, so it must return true in the first level and
        // use up its limit of 40 in the second.
        auto isTaught = [&] { return guides.IsRunning(); };
        guides.OpenGuide = true;

        Enter(game);
        CHECK(Player(game).PlayUntil(isTaught, 60));
        CHECK(guides.CurrentGuideId() == one.Guide);
        game.Run(1);
        game.Picture(Format("explained_{0}_{1}", one.Type, one.Level));
        Learner(game).FollowLevelGuide();
        Win(game);
        GoHome(game);
        CHECK(guides.GetGameGuideState(one.Guide));

        Enter(game);
        CHECK_FALSE(Player(game).PlayUntil(isTaught, 40));
    }
}
