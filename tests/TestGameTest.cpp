#include "TestGame.h"

#include <set>

TEST_CASE("a game that is cut off keeps what had reached the disk, and one that is quit keeps all") {
    TestGame game({.Prepare = [] { Save::Hotel().DiamondData.SetValue(500); }});
    CHECK(Save::Hotel().DiamondData.GetValue() == 500);

    Save::Hotel().ShakeEnable = false;
    game.Run(1.5);
    Save::Hotel().MusicClose = true;
    int64_t before = Clock::Instance().UtcSeconds();
    game.CutOff(3600);
    CHECK_FALSE(Save::Hotel().ShakeEnable);
    CHECK_FALSE(Save::Hotel().MusicClose);
    CHECK(Clock::Instance().UtcSeconds() >= before + 3600);

    Save::Hotel().MusicClose = true;
    game.Restart();
    CHECK(Save::Hotel().MusicClose);
}

TEST_CASE("a test clicks only what a player can, in the player's language") {
    TestGame game({.Language = "de"});
    game.Click("IntegrationButton");
    game.Click("IntegrationUI/Set");
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::Settings)); }));
    CHECK_FALSE(game.TryClick("IntegrationButton", 1));
    CHECK(game.Text("Set/Title") == "Einstellungen");
}

TEST_CASE("an exception that the game has caught fails its test" * doctest::should_fail()) {
    TestGame game;
    Guarded("a hook", [] { throw std::runtime_error("this test throws on purpose"); });
}

TEST_CASE("a game that is cut off at every save starts from each of them") {
    TestGame game;
    game.Run(5);
    auto earn = [&] {
        for (int diamonds : {700, 800}) {
            Save::Hotel().DiamondData.SetValue(diamonds);
            game.Run(10);
        }
    };
    std::set<int> found;
    game.CutOffAtEverySave(earn, [&] { found.insert(Save::Hotel().DiamondData.GetValue()); });
    CHECK(found == std::set{700, 800});
}
