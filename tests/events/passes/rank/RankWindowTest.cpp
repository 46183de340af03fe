#include "TestOffers.h"
#include "events/common/rank/RewardPlayerAssemble.h"
#include "events/passes/rank/BoardGame.h"
#include "events/passes/views/PassViews.h"
#include "services/profile/UserProfileModel.h"
#include "ui/lists/RankedList.h"
#include "ui/window/UIRoot.h"

namespace {

struct RankWindowGame : BoardGame {
    static Ref<UIWindow> Ranking() { return Window(Pass().Descriptor.Path("UIRank")); }
    static Ref<UIWindow> Chest() { return Window(UINameConst::GiftBagWindow); }
    static RankedList& List() { return *Ranking()->GetItem<RankedList>("Root/RankList"); }
    static Node& RowAt(int index) { return *List().Table().GetCell(index)->Host().Find("Item"); }
    static std::string TextOf(const Node& row, const char* part) { return row.Get<Label>(part)->Text(); }
    static bool IsOwn(const Node& row) { return row.Find("frame")->IsOn(); }

    bool CanClose() const { return bool(Find("UIRank/Root/CloseButton")); }
    void WaitForTheEnd() {
        REQUIRE(RunUntil([&] { return CanClose(); }));
    }
    void Close() {
        Click("UIRank/Root/CloseButton");
        CHECK(TestOffers::IsHeard("sfx_ui_Common_ClickButton"));
        REQUIRE(RunUntil([] { return !Ranking(); }));
    }
    void Picture(const std::string& name) { TestOffers::Picture(*this, "rank_" + name); }
};

}  // namespace

TEST_CASE("the player's own row glides from the rank seen last, upwards and downwards") {
    RankWindowGame game;
    auto watchMove = [&](int from, int to, const char* score) {
        game.Board().OpenWindow();
        CHECK_FALSE(game.CanClose());
        CHECK(game.IsOwn(game.RowAt(from - 1)));
        CHECK(game.TextOf(game.RowAt(from - 1), "RankBg/RankNumber") == std::to_string(from));
        REQUIRE(game.RunUntil([&] { return game.List().IsBusy(); }));
        CHECK(UIMask::MaskCount() > 0);
        game.Run(0.6);
        game.Picture("glide");
        REQUIRE(game.RunUntil([&] { return !game.List().IsBusy(); }));
        Node& row = game.RowAt(to - 1);
        CHECK(game.IsOwn(row));
        CHECK(game.TextOf(row, "RankBg/RankNumber") == std::to_string(to));
        CHECK(game.TextOf(row, "Points") == score);
        CHECK(game.TextOf(row, "NickName") == UserProfileModel::Instance().GetNickName());
        game.WaitForTheEnd();
        CHECK(game.List().Table().MinVisibleIndex() == 0);
        CHECK(UIMask::MaskCount() == 0);
        CHECK_FALSE(game.Chest());
        game.Close();
    };
    game.BeginBoard({9, 8, 7, 3, 2, 1}, {0, 0, 0, 9, 9, 9, 9}, 3600);
    game.Climb(5);
    watchMove(7, 4, "5");
    game.PassSeconds(3600);
    watchMove(4, 7, "5");
}

TEST_CASE("chests tell what is in them, and the highest level opens the player's own, once") {
    RankWindowGame game;
    game.PassDays(3);
    game.Climb(8);
    game.Board().OpenWindow();
    game.WaitForTheEnd();
    game.Tap(*game.RowAt(0).Find("UIRankRewardCell"));
    game.Run(0.3);
    CHECK(game.Find("Tips1/rewardIcon_0"));
    CHECK(game.Text("Tips1/rewardIcon_0/Num") == "");
    CHECK_FALSE(game.Find("Tips1/rewardIcon_3"));
    CHECK(game.Find("Bottom2/UIRankItem/Item/frame"));
    game.Picture("board");
    game.Click("UIRank/Root/HelpButton");
    game.Run(1);
    CHECK_FALSE(game.Find("Tips1"));
    game.Picture("help");
    game.Click("UIRankHelp/Shade");
    game.Close();

    int diamonds = game.Owned(game.Diamonds);
    game.Climb(game.Board().RankMaxScore());
    game.Board().OpenWindow();
    REQUIRE(game.RunUntil([&] { return bool(game.Chest()); }));
    CHECK(game.Owned(game.Diamonds) == diamonds + 100);
    game.Run(2.5);
    game.Picture("chest");
    TestOffers::CloseChest(game);
    game.WaitForTheEnd();
    CHECK(game.RowAt(0).Find("UIRankRewardCell/BonusBox/Purple/Open")->IsActive());
    game.Picture("paid");
    game.Close();

    game.Board().OpenWindow();
    game.WaitForTheEnd();
    CHECK(game.Owned(game.Diamonds) == diamonds + 100);
}

TEST_CASE("when play is over, the main window leads to the chest of a modest rank") {
    RankWindowGame game;
    game.Pass().Join();
    game.ToRewardTime();
    game.CloseWindows();
    Passes::Views::OpenMain(game.Pass());
    game.Click("Rank/Icon");
    REQUIRE(game.RunUntil([&] { return bool(game.Chest()); }));
    CHECK(game.Board().GetUserRank() == 20);
    TestOffers::CloseChest(game);
    game.WaitForTheEnd();
    CHECK(game.Find("Bottom2/UIRankItem/Item/UIRankRewardCell/BonusBox/Green/Open"));
    CHECK(game.RowAt(0).Find("UIRankRewardCell/BonusBox/Purple/Open")->IsActive());  // the rivals have theirs too
    game.Picture("over");
    game.Close();
}

TEST_CASE("a ranking that is swept away frees the screen, and shows its move again") {
    RankWindowGame game;
    game.Climb(10);
    game.Board().OpenWindow();
    REQUIRE(game.RunUntil([&] { return game.List().IsBusy(); }));
    int lastSeen = game.Board().GetData().LastUserRank;
    game.Ranking()->CloseWindowWithinUIMgr(true);
    game.Run(3);
    CHECK(UIMask::MaskCount() == 0);

    game.Board().OpenWindow();
    CHECK(game.IsOwn(game.RowAt(lastSeen - 1)));
    game.Pass().Join();
    game.Run(1);
    game.ToEnd();
    game.Run(3);
    CHECK_FALSE(game.Ranking());
    CHECK(UIMask::MaskCount() == 0);
}

TEST_CASE("rewards come in a chest for each colour, the finest first, and only once") {
    TestGame game;
    auto reward = [](int id, ChestType chest) { return Row(RewardPlayableInfo{id, 1, chest}); };
    Rows<RewardPlayableInfo> rewards{reward(601, ChestType::Green), reward(101, ChestType::Blue),
                                     reward(604, ChestType::Purple), reward(605, ChestType::Green)};
    auto chest = [] { return UIManager::Instance().GetUIWindow<GiftBagOpenController>(UINameConst::GiftBagWindow); };
    RoutineHandle show = Routines::Start(RewardPlayerAssemble::PlayReward(rewards));
    for (const auto& expected : std::vector<std::vector<int>>{{604}, {101}, {601, 605}}) {
        game.Run(4);
        Ref<GiftBagOpenController> open = chest();
        REQUIRE(open);
        std::vector<int> shown;
        for (const auto& one : rewards) {
            if (open->GetRectByItemID(one->RewardId)) shown.push_back(one->RewardId);
        }
        CHECK(shown == expected);
        CHECK(show.Running());
        game.TapAt({667, 80});
        REQUIRE(game.RunUntil([&] { return !open; }));
    }
    game.Frames(2);
    CHECK_FALSE(show.Running());
    CHECK_FALSE(Routines::Start(RewardPlayerAssemble::PlayReward(rewards)).Running());
}
