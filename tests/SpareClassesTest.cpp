// Some headers of what nothing calls yet are included here alone, so that they go on compiling.
#include "TestEngine.h"
#include "app/unused/FrameHelpers.h"
#include "config/unused/SpareTables.h"
#include "events/coloring/unused/ColorGlobalStringConfigKey.h"
#include "meta/unused/FsmFishPoolData.h"
#include "meta/unused/RewardRecords.h"
#include "player/unused/TempUseItemData.h"
#include "services/unused/AdUnit.h"
#include "services/unused/LetterRewards.h"

TEST_CASE("a letter is read with what it brings") {
    LetterRewards letter;
    std::string error;
    const char* text =
        R"({"_id": "a1", "playerId": 7, "content": {"diamond": 5}, "info": {"title": "Hello"}, "__v": 2})";
    CHECK_MESSAGE(ReadFields(text, letter, {.Error = &error}), error);
    CHECK(std::tuple(letter.playerId, letter.content.diamond, letter.info.title, letter.__v) ==
          std::tuple(7, 5, "Hello", 2));
}

TEST_CASE("items that are set aside are counted, and no more are taken back than there are") {
    TestEngine engine;
    auto& aside = Gameplay::TempUseItemData::Instance();
    CHECK(aside.RemoveCount(201, 1) == 0);
    CHECK(aside.AddCount(201, 2) == 2);
    CHECK(aside.RemoveCount(201, 3) == 0);
    CHECK(aside.AddCount(201, 1) == 1);
    aside.ClearCount(201);
    CHECK(aside.GetCount(201) == 0);
}

TEST_CASE("plain functions get the frames of the game, and of a node") {
    TestEngine engine;
    int frames = 0;
    Ferrunkit::GeneralUpdate::Instance().Register([&] { ++frames; });
    engine.Root("clock").Add<LigoUpdateHelper>().Init([&] { frames += 10; });
    engine.Frames(1);
    CHECK(frames == 11);
}
