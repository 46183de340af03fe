#include "config/home_tables/DataVisiter.h"
#include "engine/motion/Animator.h"
#include "level/TestLevel.h"
#include "level/facts/GameBIManager.h"
#include "level/orders/RoomServiceGenerator.h"
#include "meta/cup/Model.h"
#include "meta/hud/HotelGameUIController.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"

TEST_CASE("a won level pays for what counts by then, for its rules, and twice for a challenge") {
    const struct {
        int LevelId;
        LevelType Type;
        List<int> Rules;
        int Coins;
    } cases[] = {{11001, LevelType::Normal, {}, 500},
                 {11002, LevelType::Normal, {1, 2, 4}, 500 + 10 * 1 + 20 + 40},
                 {11005, LevelType::Challenge, {3}, (500 + 10 * 1 + 8 * 3 + 2 * 5 + 30) * 2}};
    for (const auto& one : cases) {
        TestLevel game(one.LevelId, {.Change = [&](HotelLevelConfig& level) {
                           level.LevelType = one.Type;
                           level.FailType = one.Rules;
                           level.ObjectiveValue = 0;
                       }});
        HotelLevelCollection& level = game.Level();
        level.Money = 500, level.LikeCount = 10, level.SatisfactionCount = 8, level.MathRoomCount = 2;
        int before = HotelCoinModel::Instance().CoinNumber();
        level.End();
        CHECK(HotelCoinModel::Instance().CoinNumber() == before + one.Coins);
        CHECK(Save::Hotel().MaxLevel == one.LevelId + 1);

        game.ExpectError("重复通关");
        ClientMgr::Instance().PassLevel();
        CHECK(HotelCoinModel::Instance().CoinNumber() == before + one.Coins);
    }
}

TEST_CASE("each level gives a star, and the last one what its hotel's rooms still cost") {
    TestLevel game(11005);
    auto& progress = HotelMapModel::Instance();
    game.Level().DebugComplete();
    CHECK(StarModel::Instance().StarNumber() == 1);
    CHECK(progress.GetGotStartNumber(11) == 5);
    CHECK(!Save::Hotel().IsSentBeInvited);

    game.Quit();
    game.Enter(11030);
    Save::Home().Rooms.GetOrAdd(1)->AlreadyClean = true;
    int needed = ClientMgr::Instance().RoomLockNodesNeedStar(1) + ClientMgr::Instance().RoomLockNodesNeedStar(2);
    REQUIRE(needed > 4);
    needed += 1;  // the second room is still dirty
    game.Level().DebugComplete();
    CHECK(StarModel::Instance().StarNumber() == needed);
    CHECK(game.WaitUntil([] { return bool(Save::Hotel().IsSentBeInvited); }));

    CHECK(HotelUtils::IsPassLevel(11030));
    CHECK(!HotelUtils::IsPassLevel(11031));
    CHECK(HotelUtils::ArrivedLevelOffset(11034) == 3);
    CHECK(!HotelUtils::CanPlayLevel(11031));  // the next hotel comes first
    game.Quit();
    game.SeeWhatIsDue();
    CHECK(!HotelUtils::CanPlayLevel(11031));
    HotelMapModel::Instance().UnlockMap(12);  // as its last room does
    CHECK(HotelUtils::CanPlayLevel(11031));
}

TEST_CASE("a finished hotel stays at its last level and goes on counting") {
    TestLevel game(11046);
    ClientMgr& client = ClientMgr::Instance();
    for (int shown : {47, 48}) {
        game.Level().DebugComplete();
        CHECK(client.CurLevelId() == 11046);
        CHECK(client.CurLevel() == shown);
        game.Quit();
        StraightToLevel::Enter();
        REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
    }
}

TEST_CASE("an unknown hotel is the first one, and the cup plays a level of its own") {
    TestGame game;
    ClientMgr& client = ClientMgr::Instance();
    Ref<HotelMapBaseController> before = client.MapBaseController;
    HotelMapModel::Instance().StorageLevelId(11, 11003);
    client.EnterMap(99);
    game.Frames(1);
    CHECK(client.CurLevelId() == 11003);
    CHECK(!before);
    CHECK(client.Waiter);

    ChallengeCup::Model::GetData().CurrentHotelId = 21;
    client.CurMapMode = eMapMode::ChallengeCup;
    for (int stored : {7, 21007}) {
        HotelMapModel::Instance().GetStorageByMapID(21)->LevelId = stored;
        CHECK(client.CurLevelId() == 21007);
    }
    client.CurMapMode = eMapMode::Main;
    CHECK(client.CurLevelId() == 11003);
}

TEST_CASE("a booster's button asks for attention once, when it would help and the player has one") {
    int owned = 0;
    SUBCASE("none") {}
    SUBCASE("one") { owned = 1; }
    TestLevel game(11012, {.Change = [&](HotelLevelConfig&) { HotelItemModel::Instance().SetItemNumber(604, owned); }});
    Ref<Animator> button = HotelGameUIController::Get()->Booster2Btn->Get<Animator>();
    auto asks = [&](int patience, float seconds) {
        CommonEvent::DispatchEvent(EventEnum::GUEST_PATIENCE_TIME_CHANGE, Ref<Guest>(), patience, seconds);
        game.Frames(3);
        return button->State() == "appear" && !button->Finished();
    };
    game.Level().Pause();
    CHECK(!asks(2, 9));
    CHECK(!asks(1, 2));
    CHECK(asks(1, 3) == (owned > 0));
    game.Run(10);
    CHECK(!asks(1, 3));
}

TEST_CASE("a saved room that holds the pieces of another is finished, or its stars are given back") {
    constexpr int from = 1, to = 2, owned = 2, allStyles = 4;
    TestGame game;
    auto& tables = DataVisiter::Instance();
    ClientMgr& client = ClientMgr::Instance();
    tables.GetRoomCfg(from)->DataTransferTarget = to;
    auto pieces = tables.GetRoomNodeCfg(from);
    auto saved = Save::Home().Rooms.GetOrAdd(to);
    saved->AlreadyClean = true;
    auto own = [&](size_t count, int status) {
        for (size_t i = 0; i < pieces.size(); ++i)
            saved->Nodes.GetOrAdd(pieces[i]->id)->Status = i < count ? status : 0;
        client.RoomDataTransferCheck();
    };

    own(2, owned);
    CHECK(saved->Nodes.empty());
    CHECK(StarModel::Instance().StarNumber() == 3);  // one of them for the cleaning
    CHECK(client.RoomLockNodesNeedStar(to) > 0);

    own(pieces.size() - 1, allStyles);
    client.RoomDataTransferCheck();
    CHECK(client.RoomLockNodesNeedStar(to) == 0);
    CHECK(std::string(saved->Nodes[300201]->SelectedItemId).starts_with("300201_"));
    CHECK(StarModel::Instance().StarNumber() == 3);

    CHECK(client.DecorCurrentBuyNodeMinNeed(from) == 1);
    client.SetDecorCurrentBuyNodeMinNeed(from, 5);
    game.Restart();
    CHECK(ClientMgr::Instance().DecorCurrentBuyNodeMinNeed(from) == 5);
}

TEST_CASE("waits are priced by the minute begun, and ages counted by the second") {
    TestGame game;
    for (auto [seconds, diamonds] : {std::pair{0, 0}, {60, 1}, {61, 2}})
        CHECK(HotelUtils::GetDiamondByTime(seconds) == diamonds);

    int64_t now = Clock::Instance().UtcMilliseconds();
    Save::Common().InstalledAt = uint64_t(now - 86'400'000);
    CHECK(!HotelUtils::IsInstallOverDays(1));
    game.SkipSeconds(1);
    CHECK(HotelUtils::IsInstallOverDays(1));

    std::string stamp = std::to_string(now / 1000);
    CHECK(HotelUtils::IsLocalConfigValid(stamp));
    CHECK(!HotelUtils::IsLocalConfigValid("yesterday"));
    game.SkipSeconds(HotelConfigManager::Instance().HotelGlobalConfig->SeverActivityDataFetchCD);
    CHECK(!HotelUtils::IsLocalConfigValid(stamp));
}

TEST_CASE("a finished hotel plays its last levels in turn, each with its own goal, guests and orders") {
    TestLevel game(22028);
    auto& tables = HotelConfigManager::Instance();
    for (int playedId : {22025, 22026}) {
        CAPTURE(playedId);
        game.Level().DebugComplete();
        game.Quit();
        StraightToLevel::Enter();
        REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));

        const HotelLevelCollection& level = game.Level();
        auto row = tables.GetAnyHotelLevelConfigById(playedId);
        CHECK(ClientMgr::Instance().CurLevelId() == 22028);
        CHECK(level.CompleteTarget == row->ObjectiveValue);
        CHECK(int(level.HotelTimelineInfos.size()) == row->GuestCount);
        CHECK(level.SpecialTimelineConfigs.size() == tables.GetSpecialGuestConfigs(playedId).size());
        CHECK(RoomServiceGenerator::Instance().GetRemainRoomServicesCount() == level.AllRoomOrderCount);
    }
}
