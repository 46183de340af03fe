#include <numeric>

#include "TestOffers.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/ItemIds.h"
#include "debug/cheats/DebugModel.h"
#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/WholeRun.h"
#include "events/common/frame/Utils.h"
#include "events/cooking/CookingModel.h"
#include "events/cooking/views/SmallWindows.h"
#include "events/cooking/views/UIMain.h"
#include "events/cooking/views/UIRankComMain.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/queue/RewardSendCenter.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/window/UIRoot.h"

namespace {

namespace Cooking = MarchCooking2022;

constexpr const char *CookingType = "OPS_EVENT_TYPE_MARCHCOOKING2022",
                     *KitchenDoor = "EventMarchCooking2022_UIEntrance";
constexpr int Tomato = 1, Onion = 2, Flour = 4, TomatoSoup = 1, Spaghetti = 4, CookGems = 101, CookCoins = 102;
constexpr int64_t OwnSeconds = 120 * 3600;

struct Kitchen : TestEvents {
    Kitchen() : TestEvents(CookingType) {}
    static Cooking::Model& Model() { return Cooking::Model::Instance(); }
    static StorageMarchCooking2022& Data() { return Model().GetData(); }
    static int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }
    static auto Owed() {  // of the final prize
        auto owed = RewardSendCenter::Model::Instance().AllData();
        for (auto [key, note] : Activity::Configure::GetData().OwedRewards) {
            if (key.ends_with("/prize") && !note->RewardIds.empty()) owed.push_back(note);
        }
        return owed;
    }
    static void Stock(int count) {
        for (const auto& food : Model().ConfigMgr().FoodMaterialList) Model().AddFood(food->Id, count);
    }
    static void SetSeenScore(int score) { Data().RankData.PlayerScore = Data().RankData.PlayerLastScore = score; }

    void Enter() {
        EventLevels::ClickEntrance(*this, KitchenDoor);
        Run(1);
    }
    void Serve() {
        Click("UIClaimFood/Root/CloseButton");
        REQUIRE(RunUntil([] { return !Window(Cooking::UIClaimFood::Path); }));
    }
    void TapUntil(const std::function<bool()>& holds) {
        for (int taps = 0; taps < 60 && !holds(); ++taps) {
            TapAt({12, 400});
            Run(0.4);
        }
        REQUIRE(holds());
    }
    void SitThroughBoard() {
        TapUntil([&] { return bool(Find("UIRank/Root/CloseButton")); });
    }
    void Picture(const std::string& name) { TestGame::Picture("cooking_" + name); }
    void GiveTables(const std::string& text) {
        Activity::EventModel& run = Event();
        Model().InitFromServerData(
            {run.ActivityId(), run.ActivityType(), run.StartTime(), run.EndTime(), run.RewardEndTime(), false, text});
    }
    static std::string ShippedWith(const std::string& from, const std::string& to) {
        auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
        std::string text =
            Json::Parse(resources.LoadResource<Ferrunkit::Asset::TextAsset>(Cooking::Model::Tables::Path)->Text)
                .Write();
        size_t place = text.find(from);
        REQUIRE(place != text.npos);
        return text.replace(place, from.size(), to);
    }
};

}  // namespace

TEST_CASE("cooking: from the notice to the first dish, new recipes, a goal's chest and the prize of the last rank") {
    Kitchen game;
    Cooking::UINotice::Open();
    game.Run(1);
    game.Picture("1notice");
    game.Click("UINotice/Root/ConfirmButton");
    game.Click("UIClaimFoodMaterial/Root/CloseButton");  // a first bag, without a level won
    game.Run(2);
    CHECK(game.Model().GetFoodCount(Tomato) == 2);
    CHECK(game.Model().GetFoodCount(Onion) == 1);
    game.Picture("2main");
    game.Click("MiddleGroup/Cook");
    game.Serve();
    game.Run(0.5);
    CHECK(game.Text("CurrentLevel/Num") == "10");
    CHECK(game.Model().GetFoodCount(Tomato) == 0);
    CHECK_FALSE(game.Find("MiddleGroup/Cook")->Get<Button>()->Interactable());
    game.Click("UIFridgeEntrance");
    game.Run(1);
    game.Picture("5fridge");
    game.Click("UIFridge/Root/CloseButton");
    game.Click("LeftGroup/Help");
    game.Run(1);
    game.Picture("6help");
    game.TapAt({12, 400});
    game.Click("UIMain/Root/CloseButton");

    game.PassDays(2);
    game.SetSeenScore(45);
    RunCheat("Cooking/Add bags", "14");
    game.Run(0.6);
    game.Picture("0home");
    game.Enter();
    game.Picture("3bags");
    game.Click("UIClaimFoodMaterial/Root/CloseButton");
    game.Stock(4);
    game.Run(2);
    game.Tap(game.Find("CookBookList/Viewport/Content")->Child(2));
    game.Run(0.5);
    int coins = game.Owned(CookCoins), gems = game.Owned(CookGems);
    game.Click("MiddleGroup/Cook");
    game.Run(1);
    game.Picture("4dish");
    game.Serve();
    REQUIRE(game.Window(Cooking::UIRankComMain::Path));  // 60 points are the first goal
    CHECK_FALSE(game.Find("UIRank/Root/CloseButton"));
    game.SitThroughBoard();
    game.Run(1.5);
    game.Picture("7board");
    CHECK(game.Owned(CookCoins) == coins + 150);
    CHECK(game.Text("LeftPoint/Content") == "60");
    CHECK(game.Data().RankData.PlayerLastRank == game.Data().RankData.PlayerRank);
    game.Click("UIRank/Root/CloseButton");
    CHECK(game.Model().Level() == 1);
    game.Run(1);
    game.Tap(game.Find("CookBookList/Viewport/Content")->Child(2));
    game.Run(0.6);
    game.Picture("8pizza");
    game.Tap(game.Find("CookBookMenu")->Child(2));
    game.Run(0.6);
    CHECK(game.Text("LeftGroup/Tip") == "You need 90 more points for this one.");
    game.Picture("9locked");
    game.Click("UIMain/Root/CloseButton");

    REQUIRE(game.Owed().size() == 1);
    int rank = game.Model().GetLastRankData()[1]->Rank;
    auto prize = game.Model().Rank().FinalReward(rank);
    CHECK(game.Model().GetLastRankData().size() == 1);
    CHECK(game.Owed()[0]->ContentParams[0] == std::to_string(rank));
    REQUIRE(prize->RewardIds[0] == ItemId::HighestWorldCoin);
    coins = game.Owned(CookCoins);
    game.Restart(OwnSeconds - 2 * 86'400 - 600);
    game.Run(2);
    CHECK(game.Owned(CookGems) == gems);
    CHECK(game.Owed().size() == 1);
    game.Restart(600);
    game.FetchList();
    game.TapUntil([&] { return game.Owed().empty(); });
    CHECK(game.Owned(CookCoins) == coins + prize->RewardCounts[0]);
    CHECK_FALSE(game.Find(KitchenDoor));
}

TEST_CASE("cooking: wherever the game is cut off, a dish is paid for, scored and rewarded once") {
    Kitchen game;
    game.SetSeenScore(50);
    game.Model().AddFood(Tomato, 2);
    game.Model().AddFood(Onion, 1);
    int coins = game.Owned(CookCoins);
    auto script = [&] {
        game.Enter();
        game.Tap(game.Find("CookBookMenu")->Child(0));
        game.Run(0.5);
        game.Click("MiddleGroup/Cook");
        game.Serve();
        game.SitThroughBoard();
    };
    int cuts = game.CutOffAtEverySave(script, [&] {
        game.FetchList();
        bool isCooked = game.Model().GetFoodCount(Tomato) == 0;
        CHECK(game.Model().Score() == (isCooked ? 60 : 50));
        CHECK(game.Owed().size() == size_t(isCooked));
        Cooking::UIRankComMain::Open();
        game.SitThroughBoard();
        CHECK(game.Owned(CookCoins) == coins + (isCooked ? 150 : 0));
    });
    CHECK(cuts >= 3);
}

namespace {

// Cooks with the bags of won levels.
struct WholeContest : Kitchen {
    // Sits through whatever waits in the kitchen, and then cooks all that it can, the dearest first.
    void CookAll() {
        if (!Window(Cooking::UIMain::Path)) Enter();
        if (Window(Cooking::UIClaimFoodMaterial::Path)) Click("UIClaimFoodMaterial/Root/CloseButton");
        Click("UIRankEntrance");
        do {
            if (Window(Cooking::UIRankComMain::Path)) CloseBoard();
            CheckPaid();
        } while (CookBest());
        Click("UIMain/Root/CloseButton");
        Run(0.5);
    }

    bool CookBest() {
        for (int group = Model().Level() + 1; group >= 1; --group) {
            auto recipes = Model().RecipesOf(group);
            for (size_t place = recipes.size(); place-- > 0;) {
                if (!Model().CanCook(recipes[place]->Id)) continue;
                Choose("CookBookMenu", size_t(group - 1));
                Choose("CookBookList/Viewport/Content", place);
                int score = Model().Score() + recipes[place]->Points;
                const auto& needs = recipes[place]->FoodMaterialCount;
                FoodUsed[score] = FoodUsed.at(Model().Score()) + std::accumulate(needs.begin(), needs.end(), 0);
                Click("MiddleGroup/Cook");
                Serve();
                Run(1);
                REQUIRE(Model().Score() == score);
                return true;
            }
        }
        return false;
    }

    void Choose(const char* list, size_t place) {
        Tap(Find(list)->Child(place));
        Run(0.5);
    }

    void CloseBoard() {
        SitThroughBoard();
        Click("UIRank/Root/CloseButton");
        CHECK(TestOffers::IsHeard("sfx_ui_Common_ClickButton"));
        Run(0.5);
    }

    WholeRun::Ledger WithGoals() const {
        WholeRun::Ledger ledger = AtStart;
        for (const auto& goal : Model().Rank().GetRewardsByType(::Rank::RewardKind::ForPoints)) {
            if (Model().Score() >= goal->RewardRange.front()) ledger.EarnAll(goal->RewardIds, goal->RewardCounts);
        }
        return ledger;
    }

    void CheckPaid() const {
        WithGoals().CheckPaid();
        CHECK(Owed().size() == size_t(Model().Score() > 0));
        int food = FoodUsed.at(Model().Score());
        for (auto [id, count] : Data().FoodList) food += count;
        CHECK(food == 3 + 4 * WholeRun::Wins());  // the first bag is smaller, and a gift
    }

    // Waits for the end of the player's time, unless that has come.
    void FetchPrize() {
        if (Model().IsActivityOpened()) Restart(Model().GetLeftOpenTime() / 1000 + 60);
        FetchList();
        TapUntil([&] { return Owed().empty() && !Window(UINameConst::GiftBagWindow); });
        WholeRun::Ledger ledger = WithGoals();
        auto prize = Model().Rank().FinalReward(Model().GetLastRankData()[1]->Rank);
        ledger.EarnAll(prize->RewardIds, prize->RewardCounts);
        ledger.CheckPaid();
    }

    const WholeRun::Ledger AtStart;
    std::map<int, int> FoodUsed{{0, 0}};  // by the score that it has brought
};

}  // namespace

TEST_CASE("cooking: from the notice to the last goal and the prize, cut off at every save" *
          WholeRun::OnlyInLongForm()) {
    WholeContest game;
    std::map<int, int> foodUsed;
    auto script = [&] {
        Cooking::UINotice::Open();
        game.Click("UINotice/Root/ConfirmButton");
        game.Run(1);
        game.CookAll();
        while (game.Model().Score() < game.Model().Rank().TopGoal()) {
            for (int level = 0; level < 5; ++level) WholeRun::WinLevel(game);
            game.CookAll();
        }
        game.FetchPrize();
        foodUsed = game.FoodUsed;
    };
    int cuts = game.CutOffAtEverySave(script, [&] {
        game.FetchList();
        game.FoodUsed = foodUsed;
        if (game.Model().IsActivityOpened()) game.CookAll();
        game.FetchPrize();
    });
    CHECK(cuts > 40);
}

TEST_CASE("cooking: only a won level brings a bag, which the button at home tells") {
    Kitchen game;
    EventLevels::Enter(game);
    EventLevels::Lose(game);
    EventLevels::GoHome(game);
    CHECK(game.Data().FoodBag == 0);
    EventLevels::Enter(game);
    EventLevels::Win(game);
    EventLevels::GoHome(game);
    CHECK(game.Data().FoodBag == 1);
    const std::string door = KitchenDoor;
    CHECK(game.Text(door + "/Awards/Root/Num") == "+1");
    CHECK(game.Text(door + "/Reminder") == "1");

    for (int bags : {0, 2}) {
        RunCheat("Cooking/Add bags", std::to_string(bags));
        CHECK(game.RunUntil([&] { return bool(game.Find(door + "/Bag")); }, 1) == (bags > 0));
    }
    game.Run(0.2);
    CHECK(game.Text(door + "/Reminder") == "3");
}

TEST_CASE("cooking: what bags hold, and what can be cooked") {
    Kitchen game;
    auto& model = game.Model();
    model.AddFood(Tomato, 1);
    game.Data().FoodBag = 1;
    CHECK(model.OpenBags() == std::vector<Cooking::FoodAmount>{{Tomato, 1}, {Onion, 1}});
    CHECK_FALSE(model.HasBagsToOpen());
    CHECK(model.Cook(TomatoSoup));
    CHECK_FALSE(model.Cook(TomatoSoup));
    CHECK_FALSE(model.HasBagsToOpen());

    model.FindFood(Onion)->Rate = 0;
    for (int bag = 0; bag < 30; ++bag) {
        game.Data().FoodBag = 1;
        CHECK(model.OpenBags().size() == 4);
    }
    CHECK(model.GetFoodCount(Onion) == 0);

    game.Stock(9);
    CHECK_FALSE(model.IsUnlockFood(Flour));
    CHECK_FALSE(model.Cook(Spaghetti));
    model.AddLevel();
    CHECK(model.IsUnlockFood(Flour));
    CHECK(model.Cook(Spaghetti));
    game.PassSeconds(OwnSeconds);
    CHECK_FALSE(model.Cook(Spaghetti));
    CHECK(model.Score() == 35);
}

TEST_CASE("cooking: who joins on the last day has all their time, and who comes later has none") {
    Kitchen game;
    game.PassSeconds(7 * 86'400);
    game.Model().Debug_Clear();
    game.PassSeconds(OwnSeconds - 600);
    CHECK(game.Model().IsActivityInReward());
    CHECK(game.Model().IsActivityOpened());
    CHECK(game.Model().Debug_Clear() == "not open");
}

TEST_CASE("cooking: eight levels a day reach the last goal and the first three; three a day open all recipes") {
    for (int levels : {8, 3}) {
        CAPTURE(levels);
        Kitchen game;
        auto& model = game.Model();
        for (int day = 0; day < 5; ++day) {
            if (day > 0) game.PassDays(1);
            game.Data().FoodBag = levels;
            Random::Instance().Seed(10 + uint64_t(day));  // the same bags, whatever else has drawn before
            model.OpenBags();
            for (int id = 9; id > 0; --id) {
                if (!model.Cook(id)) continue;
                while (model.HasReachedNextLevel()) model.AddLevel();
                id = 10;
            }
        }
        CAPTURE(model.Score());
        CHECK(model.IsMaxlevel());
        CHECK((model.Score() >= model.Rank().TopGoal()) == (levels == 8));
        CHECK((model.GetLastRankData()[1]->Rank <= 3) == (levels == 8));
    }
}

TEST_CASE("cooking: the guides lead to the first dish and over the board, and come again with the next run") {
    Kitchen game;
    auto& guides = HotelWorldGuideManager::Instance();
    guides.OpenGuide = true;
    for (int step = 0; step < 1000; ++step) guides.SaveStep(HotelWorldGuideStepEnum(step));
    game.Model().RepeatGuides();
    Ref<ScrollRect> column = game.Find("Area2")->Get<ScrollRect>();
    column->Content->AddChild("Others").SetSize({100, 900});
    game.Frames(3);
    column->SetPosition({0, 0});
    TaskSystem::Model::Instance().InsertTaskAtLast(Cooking::Model::MarchCookingGuide);
    REQUIRE(game.RunUntil([&] { return guides.IsRunning(); }));
    CHECK(column->Position().Y > 0.9f);  // the kitchen's button, which was scrolled away
    game.TapUntil([&] { return bool(game.Window(Cooking::UIClaimFoodMaterial::Path)); });
    game.Click("UIClaimFoodMaterial/Root/CloseButton");
    game.TapUntil([&] { return game.Model().Score() > 0; });
    game.Serve();
    game.TapUntil([&] { return guides.IsFinished(Cooking::Model::Guide3) && !guides.IsRunning(); });
    CHECK_FALSE(game.Window(Cooking::UIRankComMain::Path));
    CHECK(game.Model().Score() == 10);
    CHECK(UIMask::MaskCount() == 0);

    game.GiveTables(game.ShippedWith("Mila", "Mira"));
    CHECK(guides.IsFinished(Cooking::Model::Guide1));
    guides.OpenGuide = false;
    game.ToNextRound();
    CHECK_FALSE(guides.IsFinished(Cooking::Model::Guide1));
}

TEST_CASE("cooking: an end in the middle of a show leaves no window and no mask") {
    Kitchen game;
    game.SetSeenScore(20);
    game.Data().RankData.PlayerScore = 900;
    game.Enter();
    game.Click("UIRankEntrance");
    REQUIRE(game.RunUntil([] { return UIMask::MaskCount() > 0; }));
    game.ToEnd();
    game.Run(3);
    CHECK(UIMask::MaskCount() == 0);
    CHECK_FALSE(game.Window(Cooking::UIRankComMain::Path));
    CHECK_FALSE(game.Window(Cooking::UIMain::Path));
    CHECK_FALSE(game.Find(KitchenDoor));
}

TEST_CASE("cooking: without the board's tables the player cooks alone; tables that don't fit are refused") {
    Kitchen game;
    game.ExpectError("Load Rank error!");
    game.GiveTables(game.ShippedWith("\"aiput\"", "\"other\""));
    game.Stock(5);
    CHECK(game.Model().Cook(TomatoSoup));
    CHECK(game.Owed().empty());
    game.Enter();
    game.Click("UIRankEntrance");
    game.Click("UIRank/Root/CloseButton");
    CHECK(game.Data().RankData.PlayerLastRank == 1);

    const char* faults[][2] = {{"\"FoodMaterialCount\":[2,1]", "\"FoodMaterialCount\":[2]"},
                               {"[10,50,150]", "[10]"},
                               {"\"Group\":3", "\"Group\":5"},
                               {"\"RefreshTime\":10", "\"RefreshTime\":0"},
                               {"\"RewardRange\":[1,1]", "\"RewardRange\":[]"},
                               {"\"Parameter\":[1,5]", "\"Parameter\":[1]"}};
    for (auto [from, to] : faults) CHECK_THROWS(game.GiveTables(game.ShippedWith(from, to)));
}
