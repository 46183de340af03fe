#include "engine/content/Content.h"
#include "level/LevelSound.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "ui/sound/Audio.h"

// Of the first hotel, from beside its tune.
static bool IsHeard(const std::string& name) {
    auto clip = Content::Instance().FindSound("Audios/BGM/bgm_map11/" + name);
    REQUIRE(clip);
    return Ferrunkit::Audio::AudioManager::Instance().GetAudio(clip) != nullptr;
}

TEST_CASE("guests ring one bell of the hotel after the other, and another one to pay") {
    TestLevel game;
    Player player(game);
    CHECK(player.PlayUntil([] { return IsHeard("wish1"); }));
    CHECK_FALSE(IsHeard("wish2"));
    for (const char* bell : {"wish2", "wish3", "wish1"}) CHECK(player.PlayUntil([=] { return IsHeard(bell); }));
    CHECK(player.PlayUntil([] { return IsHeard("bill"); }));
    CHECK(TestLevel::FindGuest(GuestServiceState::WaitCheckOut));
}

TEST_CASE("the last half minute has livelier music, until more time is bought") {
    TestLevel game(11001, {.Change = [](HotelLevelConfig& level) { level.TimeOut = 33; }});
    game.Run(2);
    CHECK(IsHeard("hotel"));
    CHECK_FALSE(IsHeard("hurry"));
    game.Run(3);
    CHECK(IsHeard("hurry"));
    CHECK_FALSE(IsHeard("hotel"));

    REQUIRE(game.RunUntil([&] { return game.Level().AwaitsChoice; }, 60));
    game.Level().TakeChance(LevelChanceType::GuestOver);
    game.Run(2);
    CHECK(IsHeard("hotel"));
    CHECK_FALSE(IsHeard("hurry"));
}
