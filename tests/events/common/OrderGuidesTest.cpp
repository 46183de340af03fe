#include <set>

#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/levelrush/LevelRushActivityModel.h"
#include "events/winstreak/WinStreak2Model.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/Learner.h"
#include "level/Player.h"

using namespace EventLevels;

// In a level that has no guide of its own, as most haven't.
TEST_CASE("the first order that an event marks is explained, and no later one") {
    const struct {
        const char* Type;
        void (*Begin)();
        int Guide;
    } cases[] = {
        {"OPS_EVENT_TYPE_WIN_STREAK2", [] { WinStreak2::WinStreak2Model::Instance().Debug_SetWinTimes(8); }, 999},
        {"OPS_EVENT_TYPE_LEVELRUSH", [] { CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE); }, 998},
        {"OPS_EVENT_TYPE_THANKSGIVING", [] {}, 997}};
    for (auto& one : cases) {
        CAPTURE(std::string(one.Type));
        TestEvents game(one.Type);
        one.Begin();
        game.Frames(3);
        auto& guides = HotelGameGuideManager::Instance();
        auto isTaught = [&] { return guides.IsRunning(); };
        guides.OpenGuide = true;
        guides.SaveGameGuide(11021);  // what that level itself teaches

        Enter(game);
        REQUIRE(Player(game).PlayUntil(isTaught));
        CHECK(guides.CurrentGuideId() == one.Guide);
        game.Run(1);
        game.Picture(std::string("explained_") + one.Type);
        Learner(game).FollowLevelGuide();
        Win(game);
        GoHome(game);
        CHECK(guides.GetGameGuideState(one.Guide));

        Enter(game);
        CHECK_FALSE(Player(game).PlayUntil(isTaught, 40));
    }
}

TEST_CASE("orders of three events are explained one by one, and no golden one wears a badge before") {
    TestEvents game(
        {.Types = {"OPS_EVENT_TYPE_WIN_STREAK2", "OPS_EVENT_TYPE_LEVELRUSH", "OPS_EVENT_TYPE_THANKSGIVING"}});
    WinStreak2::WinStreak2Model::Instance().Debug_SetWinTimes(8);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE);
    game.Frames(3);
    auto& guides = HotelGameGuideManager::Instance();
    guides.OpenGuide = true;
    guides.SaveGameGuide(11021);  // what that level itself teaches
    std::set<int> explained;
    for (int level = 0; level < 3 && explained.size() < 3; ++level) {
        Enter(game);
        while (Player(game).PlayUntil([&] { return guides.IsRunning(); }, 30)) {
            const bool isFirst = !guides.GetGameGuideState(999);
            for (const auto& guest : Level().CurrentGuestList) {
                bool isGolden = guest && std::ranges::count(guest->orders, OrderAttrType::WinStreak2) > 0;
                if (isGolden && isFirst) CHECK(guest->orders.size() == 1);
            }
            explained.insert(guides.CurrentGuideId());
            Learner(game).FollowLevelGuide();
        }
        Win(game);
        GoHome(game);
    }
    CHECK(explained == std::set{997, 998, 999});
}
