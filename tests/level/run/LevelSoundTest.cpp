#include "engine/content/Content.h"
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
