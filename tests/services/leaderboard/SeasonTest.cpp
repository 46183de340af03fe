#include "TestOffers.h"
#include "app/buses/EventEnum.h"
#include "engine/data/Json.h"
#include "events/EventLevels.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "net/APIManager.h"
#include "net/TestServer.h"
#include "others.pb.h"
#include "player/progress/HotelMapModel.h"
#include "services/leaderboard/TestBoards.h"
#include "services/leaderboard/Utils.h"
#include "ui/tasks/TaskSystem.h"

namespace {

using Ferrunkit::Network::API::APIManager;
using Leaderboard::UIMain;

constexpr const char* SeasonBoard = "LimitTimeLevel_Season";

// Those of the first week's boards, which would else come up later on.
void TakeFirstPrizes() {
    for (auto& board : Leaderboard::Model::Instance().FilterLeaderboard(Leaderboard::ShowType::NewPlayer)) {
        board->GetStorage()->RewardTag = true;
    }
}

// A player with two finished hotels, at the built-in server or at one in a process of its own.
class SeasonPlayer : public TestGame {
public:
    explicit SeasonPlayer(const std::string& server = "")
        : TestGame(AmongRivals(13001, [=] { Ferrunkit::Network::API::DeviceNetwork::Instance().Server = server; })),
          _isRemote(!server.empty()) {
        WaitForBoards();
        TakeFirstPrizes();
    }

    // Stays away until a minute after that time of the server.
    void ComeBackAfter(uint64_t time) {
        time += 60'000;
        int64_t seconds = int64_t(time - Leaderboard::Utils::GetServerTime()) / 1000;
        if (_isRemote) SetServerClock(time);
        Restart(seconds);
        WaitForBoards();
    }

    // The first season in which the player is no beginner any more, from its start.
    void JoinFreshSeason() {
        uint64_t end = BoardOf(SeasonBoard)->EndTime;
        ComeBackAfter(end + 14 * DaySeconds * 1000);
        std::string before = BoardOf(SeasonBoard)->Id;
        OpenSeason();
        REQUIRE(WaitUntil([&] { return BoardOf(SeasonBoard)->Id != before; }));
    }

    void OpenSeason() {
        if (!UIMain::Instance()) Click("BtnLeaderboard");
        if (!UIMain::Instance()->GetCurrentLeaderboard()->IsSeason()) Click("SecondTab/Button");
        REQUIRE(WaitUntil([&] { return !Find("UILeaderboardWeakNet"); }));
    }

    void EndLevel(int mapId, bool isWon) {
        CommonEvent::DispatchEvent(EventEnum::HotelLevelEnd, mapId * 1000 + 5, isWon);
        Frames(1);
    }

    void WaitForServer() { Ask(""); }

private:
    void WaitForBoards() {
        REQUIRE(WaitUntil([] { return BoardOf(SeasonBoard)->ServerDataTime != 0; }));
    }
    void SetServerClock(uint64_t time) { Ask(Json::Object({{"set", Json::Object({{"now", time}})}}).Write()); }
    void Ask(const std::string& route) {
        using namespace Ferrunkit::Network::API::Protocol;
        CGetConfig request;
        request.set_route(route);
        bool isAnswered = false;
        APIManager::Instance().Send<CGetConfig, SGetConfig>(request, [&](auto&) { isAnswered = true; });
        REQUIRE(WaitUntil([&] { return isAnswered; }));
    }

    bool _isRemote;
};

int DiamondsOwned() { return Save::Hotel().DiamondData.GetValue(); }

void CloseChest(TestGame& game) {
    for (int tap = 0; tap < 20 && game.Window(UINameConst::ListGiftBagWindow); ++tap) {
        game.Run(1);
        if (tap == 0) BoardPicture(game, "prize");
        if (game.Window(UINameConst::ListGiftBagWindow)) game.TapAt({60, 400});
    }
    REQUIRE_FALSE(game.Window(UINameConst::ListGiftBagWindow));
}

void PlayWholeSeason(const std::string& server) {
    SeasonPlayer game(server);
    game.JoinFreshSeason();
    const std::string id = BoardOf(SeasonBoard)->Id;
    const int map = BoardOf(SeasonBoard)->SeasonMapId().value();
    CHECK(BoardOf(SeasonBoard)->ServerData->Rank == 41);
    game.Run(3);
    CHECK(game.Text("SecondTab/Select") == "Season " + id);
    CHECK(game.Find("PlayBtn"));
    BoardPicture(game, "season");
    game.Click("Root/Close");

    constexpr int Wins = 48;
    game.EndLevel(map, false);
    game.EndLevel(13, true);
    for (int win = 0; win < Wins; ++win) {
        game.EndLevel(map, true);
        game.WaitForServer();  // else the scores might overtake each other
    }
    game.OpenSeason();
    CHECK(BoardOf(SeasonBoard)->ServerData->Score == Wins);
    CHECK(BoardOf(SeasonBoard)->ServerData->Rank == 1);

    int diamonds = DiamondsOwned();
    BoardOf(SeasonBoard)->GetStorage()->ViewedRank.Rank = 13;
    game.ComeBackAfter(BoardOf(SeasonBoard)->RewardTime);
    game.EndLevel(map, true);  // too late
    game.OpenSeason();
    CHECK(BoardOf(SeasonBoard)->GetStorage()->ViewedRank.Rank == 13);  // from there it climbs
    CHECK(DiamondsOwned() == diamonds + 100);
    CloseChest(game);
    CHECK(game.RunUntil([] { return BoardOf(SeasonBoard)->GetStorage()->ViewedRank.Rank == 1; }));
    CHECK(BoardOf(SeasonBoard)->GetStorage()->LocalScore.GetValue() == Wins);
    CHECK(game.Text("BGGroup/Timer").starts_with("Next season in 23:"));
    CHECK_FALSE(game.Find("PlayBtn"));
    BoardPicture(game, "season-over");

    game.ComeBackAfter(BoardOf(SeasonBoard)->EndTime);
    game.OpenSeason();
    REQUIRE(game.WaitUntil([&] { return BoardOf(SeasonBoard)->Id != id; }));
    CHECK(std::stoi(BoardOf(SeasonBoard)->Id) == std::stoi(id) + 1);
    CHECK(BoardOf(SeasonBoard)->ServerData->Score == 0);
    CHECK(DiamondsOwned() == diamonds + 100);
    CHECK(game.Find("PlayBtn"));
}

}  // namespace

TEST_CASE("a season runs from joining to its reward, and the next begins at nothing") {
    SUBCASE("with the built-in server") { PlayWholeSeason(""); }
    SUBCASE("with a server over HTTP") {
        TestServer server;
        REQUIRE(server.Address != "");
        PlayWholeSeason(server.Address);
    }
}

TEST_CASE("the season's button leads to a level of its hotel, and a win there is a point") {
    SeasonPlayer game;
    game.JoinFreshSeason();
    int map = BoardOf(SeasonBoard)->SeasonMapId().value();
    game.Click("PlayBtn");
    CHECK(game.RunUntil([&] { return ClientMgr::Instance().CurMapId() == map && !UIMain::Instance(); }));
    for (int turn = 0; turn < 20 && !LevelObjWindow::Get(); ++turn) {
        UIManager::Instance().CloseWindow("TarvikUI/JournalUI/JournalUIUpgrade", true);  // it comes first
        game.Run(1);
    }
    REQUIRE(LevelObjWindow::Get());
    EventLevels::Enter(game);
    EventLevels::Win(game);
    CHECK(BoardOf(SeasonBoard)->GetLocalData()->Score == 1);
}

TEST_CASE("a season in a hotel that isn't on the device asks for a network, and then fetches it") {
    using Ferrunkit::Network::API::DeviceNetwork;
    SeasonPlayer game;
    game.JoinFreshSeason();
    HotelMapModel::Instance().UnlockMap(21);
    HotelMapModel::Instance().StorageLevelId(21, 21005);
    BoardOf(SeasonBoard)->GetStorage()->Extra = "21";
    DownloadUtils::FileList missing;
    REQUIRE_FALSE(Leaderboard::Model::Instance().IsSeasonResOk(missing));

    DeviceNetwork::Instance().Status = DeviceNetwork::None;
    REQUIRE(game.RunUntil([] { return !APIManager::Instance().HasNetwork(); }));
    game.Click("PlayBtn");
    TestOffers::CloseNotice(game, "UI_no_internet_tips");

    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
    REQUIRE(game.RunUntil([] { return APIManager::Instance().HasNetwork(); }));
    game.Click("PlayBtn");
    REQUIRE(game.WaitUntil([] { return !UIMain::Instance(); }));
    CHECK(Leaderboard::Model::Instance().IsSeasonResOk(missing));
    CHECK(game.RunUntil([] { return ClientMgr::Instance().CurMapId() == 21; }));
}

TEST_CASE("a season is locked until its hotel is finished, and pays nothing then") {
    TestGame game(AmongRivals(12003));
    int diamonds = DiamondsOwned();
    game.Run(1);
    TakeFirstPrizes();
    game.Restart(8 * DaySeconds);
    game.Click("BtnLeaderboard");
    game.Click("SecondTab/Button");
    game.Run(1);
    CHECK(game.Text("Season/Text2").ends_with(" (map 2) to join."));
    CHECK_FALSE(game.Find("PlayBtn"));
    CHECK_FALSE(game.Find("TimerGroup"));
    BoardPicture(game, "locked");
    game.Click("HelpButton");
    game.Run(1);
    CHECK(game.Text("UILeaderboardHelp/Root/Title") == "Seasons");
    BoardPicture(game, "season-help");

    game.Restart(5 * DaySeconds);
    game.Run(1);
    CHECK(BoardOf(SeasonBoard)->IsInRewardTime());
    CHECK_FALSE(Leaderboard::Model::Instance().CheckReward());
    CHECK(DiamondsOwned() == diamonds);
}

TEST_CASE("each board of new players is offered at home on its last day, later on with a prize alone, and pays once") {
    TestGame game(AmongRivals(13001));
    int diamonds = DiamondsOwned();
    game.Run(1);
    SUBCASE("to who comes on that day") { game.Restart(6 * DaySeconds + 600); }
    bool isLate = false;
    SUBCASE("to who comes much later") {
        isLate = true;
        game.Restart(9 * DaySeconds);
    }
    for (const char* type : {"Level_NewPlayer", "Decoration_NewPlayer", "Fashion_NewPlayer", "FishPool_NewPlayer"}) {
        const auto board = BoardOf(type);
        if (isLate && !Leaderboard::Utils::GetRewardConfig(*board, board->GetStorage()->Rank.Rank)) continue;
        game.Run(1);
        if (!UIMain::Instance()) TaskSystem::Model::Instance().StartTask();
        REQUIRE(game.RunUntil([] { return bool(UIMain::Instance()); }));
        CHECK(UIMain::Instance()->GetCurrentLeaderboard()->Type == type);
        CHECK(BoardOf(type)->GetStorage()->RewardTag);
        CloseChest(game);
        game.Click("Root/Close");
    }
    CHECK(BoardOf("Level_NewPlayer")->GetStorage()->GainedRewards.size() == 1);
    CHECK(DiamondsOwned() > diamonds);
    CHECK_FALSE(Leaderboard::Model::Instance().CheckReward());
}

TEST_CASE("which ranks are paid, who may play a season, and which boards a word finds") {
    using Leaderboard::Model;
    TestGame game;
    for (auto [rank, rewardId] : {std::pair{0, 0}, {1, 301}, {2, 302}, {3, 302}, {4, 303}, {30, 304}, {31, 0}}) {
        auto reward = Leaderboard::Utils::GetRewardConfig(*BoardOf(SeasonBoard), rank);
        CHECK((reward ? reward->Id : 0) == rewardId);
    }
    CHECK_FALSE(Leaderboard::Utils::GetRewardConfig(*BoardOf("Level"), 1));

    for (auto [level, isFinished] : {std::pair{11031, false}, {12016, false}, {12017, true}, {13001, true}}) {
        ClientMgr::Instance().SetMaxLevel(level);
        CHECK(Model::IsSeasonUnlockMapFinished(12) == isFinished);
    }
    CHECK_FALSE(Model::IsSeasonUnlocked());
    CHECK(Model::GetSeasonUnlockInstallTimeTip() == "You can join in 6d 23h.");

    CHECK(Model::Instance().FilterLeaderboard("season").size() == 1);
    CHECK(Model::Instance().FilterLeaderboard("").size() == 4);
}
