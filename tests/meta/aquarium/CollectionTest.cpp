#include "meta/TestProgress.h"
#include "meta/aquarium/FishPoolAtlasManager.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/TestAquarium.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/window/UINameConst.h"

using FishAndDeco::AnyPool;
using FishAndDeco::InStorage;
using A = TestAquarium;

TEST_CASE("what is granted goes into the selected tank if it can, and is new while it hasn't been there") {
    struct Case {
        const char* What;
        int FishBefore, ItemId, Copies, Placed, NewMarks;
    };
    const Case cases[] = {
        {"a first fish", 0, A::Clown, 1, 1, 0},
        {"three fish for one place", A::LagoonCapacity - 1, A::Clown, 3, 1, 0},
        {"a rare fish for a full tank", A::LagoonCapacity, A::Lantern, 2, 0, 1},
        {"a decoration for a full tank", A::LagoonCapacity, A::Shell, 1, 1, 0},
        {"a decoration of another tank", 0, A::Anchor, 1, 0, 1},
        {"no copy", 0, A::Clown, 0, 0, 0},
    };
    A game;
    for (const Case& one : cases) {
        INFO(std::string(one.What));
        A::Saved().Clear();
        A::Aquarium().UpdateRedPoint();
        A::Aquarium().AddItem(A::Blue, one.FishBefore);
        A::Aquarium().AddItem(one.ItemId, one.Copies);
        CHECK(A::CountOf(one.ItemId, A::Lagoon) == one.Placed);
        CHECK(A::CountOf(one.ItemId, InStorage) == one.Copies - one.Placed);
        CHECK(A::Badge("fishPool.atlas") == one.NewMarks);
    }
}

TEST_CASE("a fish that only a reward brings is in the album from then on, though no tank had room for it") {
    constexpr int swordfish = 5012;
    A game({.Prepare = [] { A::Aquarium().AddItem(A::Blue, A::LagoonCapacity); }});
    auto isListed = [] {
        auto entries = FishAndDeco::FishPoolAtlasManager::EntriesOf(FishAndDeco::FishPoolAtlasManager::Tab::RareFish);
        return std::ranges::any_of(entries, [](const auto& item) { return item->Id == swordfish; });
    };
    CHECK_FALSE(isListed());
    A::Aquarium().AddItem(swordfish, 1);
    CHECK(A::CountOf(swordfish, InStorage) == 1);
    CHECK(isListed());
}

TEST_CASE("a first fish from the wallet opens the aquarium at once, and marks outlast a restart") {
    A game;
    Heard heard(game, {EventEnum::FISH_POOL_UNLOCKED_BY_ITEM, EventEnum::FISH_POOL_PROGRESS_CHANGE});
    CHECK_FALSE(game.Find("BtnFishPool"));
    HotelItemModel::Instance().AddItem(A::Clown, 1);
    CHECK(heard.Take() == "FISH_POOL_UNLOCKED_BY_ITEM, FISH_POOL_PROGRESS_CHANGE");
    CHECK(game.Find("BtnFishPool"));

    HotelItemModel::Instance().AddItem(A::Anchor, 1);
    CHECK(heard.Take() == "FISH_POOL_PROGRESS_CHANGE");
    game.Restart();
    CHECK(A::Badge("fishPool.atlas.deco.5106") == 1);
    CHECK(A::Badge("fishPool.reward") == 1);
    CHECK(game.RunUntil([&] { return bool(game.Find("BtnFishPool/RedPoint")); }));
}

TEST_CASE("without any item the aquarium opens by level and time together") {
    A game({.Prepare = [] { StandAt(12003); }});
    CHECK_FALSE(A::Aquarium().IsFunctionOpen());
    game.SkipSeconds(3700);
    CHECK(A::Aquarium().IsFunctionOpen());
}

// It would be empty otherwise: the event that brings most of the fish comes once a month.
TEST_CASE("the first chest of the second hotel has a fish in it, and with that the aquarium opens") {
    A game({.Prepare = [] {
        StraightToLevel::Prepare(12003);
        ClientMgr::Instance().SetShouldShowLevelReward(true);
    }});
    REQUIRE(game.RunUntil([&] { return bool(game.Window(UINameConst::GiftBagWindow)); }));
    for (int tap = 0; tap < 20 && game.Window(UINameConst::GiftBagWindow); ++tap) {
        game.TapAt({667, 100});
        game.Run(0.25);
        game.Picture("first_fish_" + std::to_string(tap));
    }
    game.Enter();
    CHECK(A::Tank().Fishes().size() == 1);
}

TEST_CASE("pending entries count towards limits, and those that were shown become one record each") {
    A game;
    A::Saved().AddNewPendingItem(A::Shell, 1, false);
    A::Saved().AddNewPendingItem(4711, 1, true);
    A::Saved().AddNewPendingItem(A::Clown, 5, true);
    CHECK(A::Aquarium().IsItemCountReachMax(A::Shell));
    CHECK(A::Aquarium().IsItemCountReachMax(4711));
    CHECK_FALSE(A::Aquarium().IsItemCountReachMax(A::Clown));

    game.Restart();
    game.Enter();
    CHECK(A::Tank().Fishes().size() == 1);
    CHECK(A::CountOf(A::Shell, AnyPool) == 0);
    CHECK(A::Saved().GetAllPendingItems().size() == 1);
}

TEST_CASE("a reward is paid once, and one of them opens the second tank") {
    A game;
    auto& rewards = FishPoolRewardManager::Instance();
    A::Aquarium().AddItem(A::Clown, 11);
    CHECK(rewards.GetLastRewardConfigByProgress(11)->CollectCount == 8);
    CHECK(rewards.GetNextRewardConfig()->CollectCount == 12);

    int diamonds = HotelItemModel::Instance().ItemNumber(101);
    CHECK(rewards.GetReward(1));
    CHECK_FALSE(rewards.GetReward(1));
    CHECK(HotelItemModel::Instance().ItemNumber(101) == diamonds + 5);

    CHECK_FALSE(A::Saved().IsUnlocked(A::Grotto));
    while (auto reward = rewards.GetCurrentCanGainRewardConfig()) rewards.GetReward(reward->Id);
    CHECK(A::Saved().IsUnlocked(A::Grotto));  // the kelp of an earlier reward was the twelfth find
    CHECK(A::Badge("fishPool.reward") == 0);
}
