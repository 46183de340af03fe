#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/FishPoolUIFishManager.h"
#include "meta/aquarium/TestAquarium.h"
#include "meta/aquarium/window/UIFishPoolAtlasWindow.h"
#include "meta/aquarium/window/UIFishPoolCollectReward.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/tasks/TaskSystem.h"

using A = TestAquarium;

namespace {

Node& FirstAlbumCell() { return *FishAndDeco::UIFishPoolAtlasWindow::Get()->GetFirstItem(); }

void PressInFirstCell(A& game, const char* button) {
    game.Run(0.5);
    game.Tap(*FirstAlbumCell().FindDeep(button));
    game.Frames(2);
}

bool IsSaid(const std::string& text) {
    auto labels = UIRoot::Instance().mRoot->GetAll<Label>(false);
    return std::ranges::any_of(labels, [&](const Ref<Label>& label) { return label->Text() == text; });
}

}  // namespace

TEST_CASE("the album moves fish between tank and storage, and says why it can't") {
    A game({.Prepare = [] {
        A::Aquarium().AddItem(A::Blue, A::LagoonCapacity + 1);
        A::Aquarium().AddItem(A::Anchor, 1);
    }});
    game.Enter();
    game.Click("AtlasButton");
    PressInFirstCell(game, "PutButton");
    CHECK(FirstAlbumCell().Get<Label>("Name")->Text() == "Blue tang");
    CHECK(IsSaid("This tank is full."));

    PressInFirstCell(game, "PickButton");
    CHECK(IsSaid("Stored: 2"));
    PressInFirstCell(game, "PutButton");
    CHECK(IsSaid("Stored: 1"));
    CHECK(A::Tank().IsFull());
    game.Picture("album");

    game.Click("ToggleGroup/Deco");
    game.Run(0.5);
    CHECK(IsSaid("In Moonlit Grotto"));
    CHECK_FALSE(FirstAlbumCell().FindDeep("PutButton")->IsOn());
    PressInFirstCell(game, "Name");
    CHECK(IsSaid("This one lives in Moonlit Grotto."));
    CHECK(A::Badge("fishPool.atlas") == 0);
    game.Picture("album_deco");
}

TEST_CASE("a second tank can be visited once it is owned, and is the one shown from then on") {
    A game({.Prepare = &A::GrantOneOfEach});
    game.Enter();
    game.Run(6);
    game.Picture("lagoon");
    game.Click("ChoosePoolButton/Button/Icon");
    game.Click("Item_1/button");
    game.Click("Continue");
    game.Picture("choice");
    CHECK(A::Tank().Id() == A::Lagoon);

    A::Aquarium().AddPool(A::Grotto);
    game.Click("Continue");
    CHECK(A::Tank().Id() == A::Grotto);
    CHECK(game.Text("ChoosePoolButton/Progress/Text") == "0/15");
    A::GrantOneOfEach();
    game.Run(25);
    game.Picture("grotto");
    game.Click("HelpButton");
    game.Picture("help");
    game.Click("UIFishPoolHelp");

    game.Leave();
    game.Picture("home");
    game.Enter();
    CHECK(A::Tank().Id() == A::Grotto);
}

TEST_CASE("each kind of reward is claimed on the track, which comes back afterwards") {
    A game({.Prepare = [] { A::Aquarium().AddItem(A::Clown, 5); }});
    game.Enter();
    game.Click("RewardIcon");
    FishAndDeco::UIFishPoolCollectReward::Get()->FocusToReward(1);
    game.Picture("rewards");
    for (int rewardId : {1, 2, 3}) {  // diamonds, a decoration, a chest
        CAPTURE(rewardId);
        game.Click(Format("Content/{0}/Info/{1}/TitleGroup", rewardId, rewardId == 2 ? "Special" : "Normal"));
        CHECK(FishPoolRewardManager::Instance().IsRewardGained(rewardId));
        game.Run(0.2);
        CHECK_FALSE(game.Find("Shop"));
        for (int tap = 0; tap < 20 && !game.RunUntil([&] { return bool(game.Find("Shop")); }, 2); ++tap) {
            game.TapAt({667, 100});
        }
        REQUIRE(game.Find("Shop"));
    }
    CHECK(A::Tank().Decos().size() == 1);
    game.Click("Content/4");
    CHECK(IsSaid("2 more finds for this gift!"));
    game.Picture("rewards_claimed");
}

TEST_CASE("the guides lead to the aquarium, through its windows, and at the next visit to a decoration") {
    using enum HotelWorldGuideStepEnum;
    A game({.Prepare = &A::GrantOneOfEach});
    auto& guides = HotelWorldGuideManager::Instance();
    for (int step = 1; step < int(WorldGuide_FishPool_1); ++step) guides.SaveStep(HotelWorldGuideStepEnum(step));
    guides.OpenGuide = true;
    Learner learner(game);
    auto follow = [&](HotelWorldGuideStepEnum guide) {
        for (int tries = 0; tries < 100 && !guides.IsFinished(guide); ++tries) {
            if (!learner.FollowStep()) game.Run(0.3);
        }
        REQUIRE(guides.IsFinished(guide));
    };
    TaskSystem::Model::Instance().StartTask();
    follow(WorldGuide_FishPool_2);
    CHECK(learner.Steps == 9);
    game.Leave();
    game.Enter();
    follow(WorldGuide_FishPool_3);
    CHECK(game.Find("BottomBar/PlusButton"));
}

TEST_CASE("lists have room for 25 living fish, and a freed slot is used again") {
    A game;
    auto& previews = FishPoolUIFishManager::Instance();
    const auto clown = FishAndDeco::FishConfigManager::Instance().GetItemConfig(A::Clown);
    auto spawn = [&] { return previews.SpawnFish(*clown, UIRoot::Instance().mRoot->AddChild("Stand")); };
    auto first = spawn();
    for (size_t i = 1; i < FishPoolUIFishManager::SlotCount; ++i) REQUIRE(spawn());
    CHECK_FALSE(spawn());
    first->ReleaseSlot();
    CHECK(spawn());
    CHECK_FALSE(first->FishObj);
}
