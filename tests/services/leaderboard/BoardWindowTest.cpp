#include "app/buses/EventEnum.h"
#include "debug/cheats/DebugModel.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "services/leaderboard/LeaderboardProxy.h"
#include "services/leaderboard/TestBoards.h"
#include "services/leaderboard/Utils.h"
#include "services/leaderboard/window/EntryCell.h"
#include "ui/tasks/TaskSystem.h"

using Leaderboard::UIMain;

static Ref<Leaderboard::EntryCell> RowAt(int index) { return UIMain::Instance()->GetLeaderboardEntryCell(index); }
static std::string RowText(int index, const char* path) { return RowAt(index)->Host().Get<Label>(path)->Text(); }

// The overall board of levels, with the player last seen at one rank and now at another.
static void OpenOnRanks(TestGame& game, int count, int viewed, int rank) {
    if (UIMain::Instance()) game.Click("Root/Close");
    game.Run(0.1);
    FillBoard(*BoardOf("Level"), count, rank);
    BoardOf("Level")->GetStorage()->ViewedRank.Rank = viewed;
    UIMain::Open();
}

TEST_CASE("the boards open with a level, and a won one moves the player up among the others") {
    TestGame game(AmongRivals(11024));
    CHECK_FALSE(game.Find("BtnLeaderboard"));
    StandAt(11030);
    ClientMgr::Instance().SetMaxLevel(11030);
    game.Restart();
    game.Click("BtnLeaderboard");
    game.Run(2);
    uint64_t rank = BoardOf("Level")->ServerData->Rank;
    CHECK(game.Text("FirstTab/UnSelect") == "Rising stars");
    CHECK_FALSE(game.Find("TimerGroup"));
    BoardPicture(game, "overall");
    game.Click("Root/Close");

    ClientMgr::Instance().SetMaxLevel(12010);
    CommonEvent::DispatchEvent(EventEnum::HotelLevelEnd, 12009, true);
    game.Click("BtnLeaderboard");
    game.Run(4);
    uint64_t better = BoardOf("Level")->ServerData->Rank;
    CHECK(better < rank);
    REQUIRE(RowAt(int(better) - 1));
    CHECK(RowAt(int(better) - 1)->IsSelf());
    CHECK(RowText(int(better) - 1, "Item/Points/Points") == "2-10");

    game.Click("Decoration/Button");
    game.Click("FirstTab/Button");
    game.Run(2);
    CHECK(UIMain::Instance()->GetCurrentLeaderboard()->Type == "Decoration_NewPlayer");
    CHECK(game.Text("BGGroup/Timer") == "6d 23h");
    UIMain::Instance()->LeaderboardScrollTo(0);
    game.Tap(RowAt(0)->GetRewardScenode());
    game.Run(0.3);
    CHECK(game.Text("Tips1/rewardIcon_0") == "x20");
    CHECK_FALSE(game.Find("rewardIcon_2"));
    BoardPicture(game, "tip");
    game.Click("HelpButton");
    game.Run(1);
    CHECK_FALSE(game.Find("Tips1"));
    BoardPicture(game, "help");
    game.TapAt({100, 100});
    game.Run(0.1);
    CHECK_FALSE(game.Find("UIDescriptionHelp"));
}

TEST_CASE("the player's row glides to a near rank, jumps to a far one, and sticks to the edge that it has left by") {
    TestGame game;
    auto viewedRank = [] { return BoardOf("Level")->GetStorage()->ViewedRank.Rank.Get(); };
    OpenOnRanks(game, 100, 45, 25);
    game.Run(1.5);
    CHECK(viewedRank() == 45);
    CHECK_FALSE(game.Find("Bottom2/UILeaderboardItem_Level"));
    BoardPicture(game, "glide");
    game.Run(2);
    CHECK(viewedRank() == 25);
    CHECK(RowAt(24)->IsSelf());

    for (int rank : {24, 80}) {  // the first is scrolled to, the second shown at once
        OpenOnRanks(game, 200, rank + 21, rank);
        CHECK(viewedRank() == rank);
        game.Run(1);
        CHECK(game.Text("Bottom2/UILeaderboardItem_Level/Item/RankBg") == std::to_string(rank));
        game.Tap(*game.Find("Bottom2/UILeaderboardItem_Level"));
        game.Frames(1);
        if (rank == 80) CHECK(RowAt(rank - 1));
        game.Run(1);
        CHECK(RowAt(rank - 1));
        CHECK_FALSE(game.Find("Bottom2/UILeaderboardItem_Level"));
    }
    UIMain::Instance()->LeaderboardScrollTo(99);
    CHECK(game.Find("Bottom1/UILeaderboardItem_Level"));
    CHECK_FALSE(game.Find("Bottom2/UILeaderboardItem_Level"));
}

TEST_CASE("a glide survives another tab and a closed window") {
    TestGame game;
    OpenOnRanks(game, 100, 45, 25);
    game.Run(1);
    game.Click("Root/Close");
    game.Run(3);

    OpenOnRanks(game, 100, 45, 25);
    game.Run(1);
    game.Click("Fashion/Button");
    game.Run(3);
    game.Click("MidCell/Level/Button");
    game.Run(1);
    CHECK(BoardOf("Level")->GetStorage()->ViewedRank.Rank == 25);
    REQUIRE(RowAt(0));
    CHECK(game.Text("Bottom2/UILeaderboardItem_Level/Item/RankBg") == "25");
}

TEST_CASE("the rows as last viewed have the player at the old rank, and the others in their order") {
    struct Case {
        int Count, Viewed, Rank;
        const char* Rows;  // rank:who
    };
    constexpr Case cases[] = {
        {4, 0, 2, "1:1 2:me 3:3 4:4 "}, {4, 4, 2, "1:1 2:3 3:4 4:me "}, {4, 1, 3, "1:me 2:1 3:2 4:4 "},
        {3, 70, 1, "1:2 2:3 70:me "},   {2, 0, 50, "1:1 2:2 50:me "},   {2, 0, 0, "1:1 2:2 9999:me "},
        {2, 1, 50, "1:me 2:1 3:2 "},    {0, 0, 0, "9999:me "},
    };
    TestGame game;
    for (const Case& one : cases) {
        FillBoard(*BoardOf("Level"), one.Count, one.Rank);
        BoardOf("Level")->GetStorage()->ViewedRank.Rank = one.Viewed;
        Leaderboard::LeaderboardProxy proxy;
        proxy.Load(*BoardOf("Level"));
        std::string rows, me = std::to_string(Save::Common().PlayerId);
        for (int i = 0; i < proxy.Count(); ++i) {
            Leaderboard::SData row = proxy.ViewedAt(i);
            rows += Format("{0}:{1} ", row.Rank, row.Id == me ? "me" : row.Id);
        }
        CHECK(rows == one.Rows);
    }
}

TEST_CASE("strangers' names stay text and stay in their rows; a board may be empty, or out of reach") {
    TestGame game;
    FillBoard(*BoardOf("Level"), 5, 0);
    const std::string extras[] = {R"({"Name":"<size=200><color=red>Big"})", "{{{",
                                  R"({"Portrait":-7,"Frame":1e30,"Name":")" + std::string(5000, 'W') + "\"}",
                                  R"({"Name":"山田\nOлена \u202Eabc"})"};
    for (size_t i = 0; i < std::size(extras); ++i) BoardOf("Level")->Entries[i].Extra = extras[i];
    BoardOf("Level")->Entries[0].UpdateTime = BoardOf("Level")->Entries[0].Score = UINT64_MAX;
    UIMain::Open();
    game.Run(1);
    CHECK_FALSE(RowAt(0)->Host().Get<Label>("Item/NickName")->RichText);
    CHECK(RowText(1, "Item/NickName") == "2");
    CHECK(RowText(2, "Item/NickName").size() < 30);
    CHECK(RowText(3, "Item/NickName").find('\n') == std::string::npos);
    CHECK(RowText(5, "Item/RankBg/RankNumber") == "Not listed");
    BoardPicture(game, "strangers");

    OpenOnRanks(game, 0, 0, 0);
    game.Run(1);
    CHECK(RowAt(0)->IsSelf());
    BoardPicture(game, "empty");

    RunCheat("Leaderboards/Fetches find no network");
    game.Click("Fashion/Button");
    CHECK(game.Find("NoNet"));
    BoardPicture(game, "offline");
    RunCheat("Leaderboards/Fetches work again");
    game.Click("Aquarium/Button");
    game.Run(1);
    CHECK_FALSE(game.Find("NoNet"));
    CHECK(RowAt(3));
}

TEST_CASE("a board is fetched again when it is stale, when the score is another, and once when its ranks are final") {
    struct Case {
        int Fetched, RewardTime, EndTime;  // seconds from now; 0: none
        bool HasScored, NeedsPull;
    };
    constexpr Case cases[] = {{-240, 0, 0, false, false},     {-360, 0, 0, false, true},
                              {-240, 0, 0, true, true},       {-20, -10, 500, false, true},
                              {-400, -500, 500, true, false}, {-400, 0, -450, true, false}};
    TestGame game;
    auto at = [](int seconds) { return seconds ? Leaderboard::Utils::GetServerTime() + uint64_t(seconds * 1000) : 0; };
    Leaderboard::LeaderboardEntity& board = *BoardOf("Level");
    for (const Case& one : cases) {
        CAPTURE(&one - cases);
        FillBoard(board, 3, 1);
        board.ServerDataTime = at(one.Fetched);
        board.RewardTime = at(one.RewardTime);
        board.EndTime = at(one.EndTime);
        board.ServerData->Score -= one.HasScored;
        CHECK(Leaderboard::Utils::IsLeaderboardNeedPull(board) == one.NeedsPull);
    }
}

TEST_CASE("furniture counts when it has been received, or is the free style of a place that is owned") {
    struct Case {
        int Place, FreeStyle, OtherStyle;
        uint64_t Score;
    };
    TestGame game;
    Save::Home().Rooms.Clear();
    auto room = Save::Home().Rooms.GetOrAdd(1);
    room->Unlocked = true;
    auto place = room->Nodes.GetOrAdd(300101);
    for (const char* id : {"300101_1", "no such style"}) {
        place->Items.Add(Shared<StorageItem>::New());
        place->Items[place->Items.size() - 1]->Id = id;
    }
    for (Case one : {Case{0, 2, 2, 0}, Case{1, 0, 2, 1}, Case{2, 0, 1, 1}, Case{3, 2, 3, 2}}) {
        place->Status = one.Place;
        place->Items[0]->Status = one.FreeStyle;
        place->Items[1]->Status = one.OtherStyle;
        CHECK(BoardOf("Decoration")->GetLocalData()->Score == one.Score);
    }
}

TEST_CASE("guides lead to the boards and through their tabs, and later to the season") {
    using enum HotelWorldGuideStepEnum;
    TestGame game(AmongRivals(13001));
    Learner learner(game);
    auto follow = [&] {
        auto& guides = HotelWorldGuideManager::Instance();
        for (int step = 0; step < int(WorldGuide_Leaderboard_1); ++step) guides.SaveStep(HotelWorldGuideStepEnum(step));
        guides.OpenGuide = true;
        if (guides.IsFinished(WorldGuide_Leaderboard_1)) game.Click("BtnLeaderboard");
        TaskSystem::Model::Instance().StartTask();
        for (int turn = 0; turn < 9; ++turn) {
            game.Run(1);
            if (UIMain::Instance() || guides.CurrentStep() == WorldGuide_Leaderboard_1) learner.FollowStep();
        }
        CHECK_FALSE(guides.AnyMarked());
    };
    follow();
    CHECK(learner.Steps == 7);
    CHECK(HotelWorldGuideManager::Instance().IsFinished(WorldGuide_Leaderboard_3_2));
    // The season comes when all boards of the first week have been looked at; home opens one at each visit.
    auto opensBoard = [&] {
        game.Restart(8 * DaySeconds);
        bool isOpen = game.RunUntil([] { return bool(UIMain::Instance()); }, 5);
        game.Run(3);
        return isOpen;
    };
    for (int visit = 0; visit < 9 && opensBoard(); ++visit) {
    }
    follow();
    CHECK(learner.Steps == 10);
    CHECK(HotelWorldGuideManager::Instance().IsFinished(WorldGuide_Leaderboard_4_2));
}

TEST_CASE("the prize of a board and the words that explain the boards take turns") {
    using enum HotelWorldGuideStepEnum;
    TestGame game(AmongRivals(13001));
    game.Run(1);
    game.Restart(6 * DaySeconds + 600);  // the last day of the first boards
    auto& guides = HotelWorldGuideManager::Instance();
    for (int step = 0; step < int(WorldGuide_Leaderboard_1); ++step) guides.SaveStep(HotelWorldGuideStepEnum(step));
    guides.OpenGuide = true;
    bool isPaid = false;
    game.Engine().AfterFrame = [&] {
        bool isPaying = bool(game.Window(UINameConst::ListGiftBagWindow));
        isPaid |= isPaying;
        if (isPaying && guides.IsRunning()) FAIL("the chest opens under a guide");
    };
    Learner learner(game);
    if (!UIMain::Instance()) game.Click("BtnLeaderboard");
    for (int turn = 0; turn < 12; ++turn) {
        game.Run(1);
        if (guides.IsRunning()) {
            learner.FollowStep();
        } else if (game.Window(UINameConst::ListGiftBagWindow)) {
            game.TapAt({60, 400});
        }
    }
    CHECK(isPaid);
    CHECK(guides.IsFinished(WorldGuide_Leaderboard_3_2));
}
