#include "app/buses/EventDispatcher.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "level/paths/HotelQueuePointManager.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/staff/Waiter.h"
#include "meta/hud/LevelPauseController.h"
#include "meta/levelend/HotelLevelFaildController.h"
#include "meta/levelend/LevelChanceController.h"
#include "meta/levelend/LevelResultController.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"

namespace {

int CoinsOwned() { return HotelCoinModel::Instance().CoinNumber(); }
int EnergyOwned() { return HotelEnergyModel::Instance().EnergyNumber(); }
const LevelInfo& Report() { return GameBIManager::Instance().LevelInfo; }

void WaitForOffer(TestGame& game, double seconds = 20) {
    REQUIRE(game.RunUntil([] { return bool(LevelChanceController::Get()); }, seconds));
}

void GuestsComeAtOnce(HotelLevelConfig& level) {
    for (float& seconds : level.GuestTimeline) seconds = 0;
}

void GiveUp() {
    LevelChanceController::Get()->CloseWindowWithinUIMgr(true);
    LevelChanceController::LoseLevel();
}

// Without a window in between.
void GoOnBought(TestGame& game, LevelChanceType kind) {
    WaitForOffer(game, 200);
    LevelChanceController::Get()->CloseWindowWithinUIMgr(true);
    TestLevel::Level().TakeChance(kind);
    game.Frames(2);
}

}  // namespace

TEST_CASE("a new player goes from home through the first level to its result, and keeps what was won") {
    TestGame game;
    int coins = CoinsOwned(), energy = EnergyOwned();
    game.Click("BtnNextGoToLevel");
    game.Click("PlayButtonGroup");
    REQUIRE(game.RunUntil([] { return TestLevel::Level().IsStart; }));
    CHECK(EnergyOwned() == energy - 1);

    REQUIRE(Player(game).Play());
    const HotelLevelCollection& level = TestLevel::Level();
    CHECK(level.BornedNormalGuestCount == level.HotelLevelConfig->GuestCount);
    CHECK(level.RemainGuestCount == 0);
    CHECK(level.LastTime > 0);  // it has ended with its last guest
    CHECK(level.metaData.CalExpression("[PassLevel]=1&&[CheckIn]=5&&[CompleteOrder]>=5"));
    CHECK(Report().LevelResult == "pass");
    CHECK(Report().LevelId == 11001);
    CHECK(Report().EnterTime == 1);
    CHECK(Report().Orders.find("\"checkin\":5") != std::string::npos);
    int earned = level.Money;

    REQUIRE(game.RunUntil([] { return bool(LevelResultController::Get()); }));
    game.Click("ContinueButton");
    REQUIRE(game.RunToHome());
    game.Restart();
    CHECK(game.Text("BtnNextGoToLevel/LevelText") == "2");
    CHECK(CoinsOwned() == coins + earned);
    CHECK(EnergyOwned() == energy);
    CHECK(StarModel::Instance().StarNumber() == 1);
}

TEST_CASE("doing nothing loses a level; giving up pays half of its money and counts as a failure") {
    TestLevel game(11002);
    int coins = CoinsOwned();
    game.Level().AddMoney(7);
    WaitForOffer(game, 200);
    CHECK(game.Level().IsStart);
    CHECK(Report().LevelResult.empty());

    GiveUp();
    CHECK(game.RunUntil([] { return bool(HotelLevelFaildController::Get()); }));
    CHECK(CoinsOwned() == coins + 3);
    CHECK(Report().FailReason == "target");
    CHECK(GameHelper::GetLevelFailureCount(11002) == 1);
    CHECK(ClientMgr::Instance().CurLevelId() == 11002);
}

TEST_CASE("a mistake ends only a level that forbids it") {
    const struct {
        const char* Event;
        eFaildConditionType Kind;
        const char *Reason, *Counted;
    } mistakes[] = {{EventEnum::THROW_GOODS, eFaildConditionType::Drop, "throw", "[DropItem]=1"},
                    {EventEnum::MISS_ORDER, eFaildConditionType::MissOrder, "expired", "[DropOrder]=1"},
                    {EventEnum::MISS_GUEST, eFaildConditionType::MissGuest, "leave", ""},
                    {EventEnum::ON_UNMATHCH_ROOM, eFaildConditionType::UnmathchRoom, "", ""},
                    {EventEnum::ON_CANCEL_MOVE_STEP, eFaildConditionType::CancelMoveStep, "", "[CancelStep]=1"}};
    TestLevel game;
    for (const auto& forbidden : mistakes) {
        CAPTURE(std::string(forbidden.Event));
        game.Quit();
        game.Enter(11001, {.Change = [&](HotelLevelConfig& level) { level.FailType = {0, int(forbidden.Kind), 9}; }});
        for (const auto& other : mistakes) {
            if (other.Kind != forbidden.Kind) CommonEvent::DispatchEvent(other.Event);
        }
        game.Frames(2);
        CHECK(!game.Level().IsPause);

        game.Level().AddMoney(1000);  // the goal doesn't make up for it
        CommonEvent::DispatchEvent(forbidden.Event);
        WaitForOffer(game);
        CHECK(game.Level().TheFailData.FailType == forbidden.Kind);
        CHECK(game.Level().metaData.CalExpression(forbidden.Counted));
        GiveUp();
        CHECK(Report().FailReason == forbidden.Reason);
    }
    CHECK(Save::Hotel().FteBiMap.size() == 3);
}

TEST_CASE("a bought continue brings guests and time or forgives, and from the third on fly shoes too") {
    TestLevel game(11001, {.Change = [](HotelLevelConfig& level) { level.TimeOut = 2, level.FailType = {2}; }});
    HotelLevelCollection& level = game.Level();
    WaitForOffer(game);
    size_t toCome = level.HotelTimelineInfos.size();
    int shown = level.RemainGuestCount;
    GoOnBought(game, LevelChanceType::GuestOver);
    CHECK(level.LastTime == doctest::Approx(60).epsilon(0.01));
    CHECK(level.HotelTimelineInfos.size() == toCome + 3);
    CHECK(level.RemainGuestCount == shown + 3);

    for (float speed : {1.f, 1.5f}) {
        CommonEvent::DispatchEvent(EventEnum::MISS_ORDER);
        GoOnBought(game, LevelChanceType::OrderSkipped);
        CHECK(level.FaildReason.empty());
        CHECK(level.ExtraMoveSpeed == speed);
    }
    CommonEvent::DispatchEvent(EventEnum::MISS_ORDER);
    WaitForOffer(game);
    LevelChanceController::Get()->CloseWindowWithinUIMgr(true);
    level.TakeWeakenChance(LevelChanceType::OrderSkipped);
    level.DebugComplete();
    CHECK(Report().RespawnSequence == R"(["main","expired","expired"])");
    CHECK(Report().BoostMusic == 0);  // none of them was the player's choice
    CHECK(Report().BoostFlyingShoes == 0);
    CHECK(level.metaData.CalExpression("[UseItemPhonograph]=2&&[UseItemShoe]=1&&[PassLevel]=1"));
}

TEST_CASE("a pause, and the game being put aside, keep the level still; frozen or endless time keeps only its clock") {
    TestLevel game;
    HotelLevelCollection& level = game.Level();
    Ref<Guest> guest = game.WaitForGuest(GuestServiceState::GoToCheckIn);
    float left = level.LastTime;
    SUBCASE("put aside") {
        World::Instance().TellPause(true);
        Vec3 place = guest->Host().Position();
        game.Run(5);
        CHECK(LevelPauseController::Get());
        CHECK(guest->Host().Position() == place);
    }
    SUBCASE("frozen") {
        level.PauseTime();
        game.Run(20);
        CHECK(guest->Status == GuestServiceState::WaitCheckIn);
        CHECK(level.CurrentGuestList.size() == 1);
    }
    SUBCASE("endless, as a cheat has it") {
        ClientMgr::Instance().Debug_LevelTimeInfinite = true;
        CHECK(game.RunUntil([&] { return level.CurrentGuestList.size() > 1; }, 60));
    }
    CHECK(level.LastTime == left);
}

TEST_CASE("what an attempt has set going ends with it, whenever it is quit") {
    TestLevel game;
    auto expectNothingLeft = [&] {
        game.Quit();
        game.SeeWhatIsDue();
        CHECK(!game.Level().IsStart);
        CHECK(!LevelResultController::Get());
        CHECK(game.Map().AllGuestsInMap.empty());
        CHECK(game.CanClick(*game.Find("BtnNextGoToLevel")));
    };
    game.WaitForGuest(GuestServiceState::WaitCheckIn);
    game.Level().PauseTime();
    expectNothingLeft();

    for (double seconds : {0.0, 0.5, 1.5}) {  // while it is being announced
        game.Enter(11001, {.IsRunning = false});
        REQUIRE(game.RunUntil([] { return ClientMgr::Instance().IsInTheGame; }));
        game.Run(seconds);
        expectNothingLeft();
    }

    game.Enter(11001);
    game.Level().DebugComplete();
    expectNothingLeft();
}

TEST_CASE("the end of a level waits for a pause") {
    TestLevel game(11001, {.Change = [](HotelLevelConfig& level) { level.ObjectiveValue = 0; }});
    REQUIRE(game.RunUntil([&] { return game.Level().IsEnding; }, 120));
    game.Level().Pause();
    game.Run(5);
    CHECK(game.Level().IsStart);
    game.Level().Resume();
    game.Run(2.1);
    CHECK(Report().LevelResult == "pass");
}

TEST_CASE("guests come half a second apart, and wait outside while four stand at the desk") {
    TestLevel game(11004, {.Change = GuestsComeAtOnce});
    HotelLevelCollection& level = game.Level();
    game.Run(1.2);
    CHECK(level.CurrentGuestList.size() == 3);
    game.Run(10);
    REQUIRE(level.CurrentGuestList.size() == 4);
    CHECK(level.RemainGuestCount == level.HotelLevelConfig->GuestCount - 4);
    CHECK(level.CurrentGuestList[2]->IsFirstGroupGuest);
    CHECK(!level.CurrentGuestList[3]->IsFirstGroupGuest);
    for (const auto& guest : level.ReceptionGuests()) {
        CHECK(guest->UseMiniTimer() == (guest != level.ReceptionGuests().front()));
    }
    CHECK(Player(game).PlayUntil([&] { return level.BornedNormalGuestCount == 5; }, 10));
}

TEST_CASE("the desk serves its guests as they stand, whoever has reached their place first") {
    for (auto [level, secondsPerTap] : {std::pair{11007, 0.4}, {13020, 1.5}}) {
        CAPTURE(level);
        TestLevel game(level);
        Player player(game);
        player.SecondsPerTap = secondsPerTap;
        bool isInOrder = true;
        player.PlayUntil([&] {
            const auto& turns = game.Level().ReceptionGuests();
            auto line = HotelQueuePointManager::Instance().GetAllGuestInQueue(MapPointQueueType::ReceptionCheckQueue);
            std::erase_if(line, [&](auto& guest) { return !std::ranges::count(turns, guest); });
            isInOrder =
                line == turns && std::ranges::count_if(turns, [](auto& one) { return !one->UseMiniTimer(); }) <= 1;
            return !isInOrder;
        });
        CHECK(isInOrder);
    }
}

TEST_CASE("a guest is told to wish for a room that the hotel can give soon") {
    TestLevel game(11005);
    HotelLevelCollection& level = game.Level();
    auto setRooms = [&](int type, eRoomStatus status) {
        for (const auto& room : game.Map().GetAllRooms()) {
            if (room->ID() == type) room->Status = status;
        }
    };
    using enum eRoomStatus;
    const struct {
        eRoomStatus Flower, Shell;  // there are more of the first, 104
        std::vector<int> Wishes;
        bool FreeFirst;
        int Expected;
    } cases[] = {{Dirty, Free, {104, 104, 104, 105}, true, 105},
                 {Dirty, Free, {104, 104, 104, 105}, false, 104},
                 {Dirty, Free, {104}, true, 104},
                 {Help, Dirty, {104, 104, 105}, false, 105},
                 {Help, Help, {104, 105, 105}, false, 105}};
    for (const auto& one : cases) {
        setRooms(104, one.Flower);
        setRooms(105, one.Shell);
        level.SetGuestRoomTypeList(one.Wishes);
        CHECK(level.GetRecommendRoomType(0, false, one.FreeFirst) == one.Expected);
        CHECK(std::ranges::count(level.GuestRoomTypeList, one.Expected) + 1 ==
              std::ranges::count(one.Wishes, one.Expected));
    }
    level.SetGuestRoomTypeList({});
    CHECK(level.GetRecommendRoomType(104, false, true) == 104);
    game.ExpectError("保留原客房类型999");
    level.SetGuestRoomTypeList({999});
    CHECK(level.GetRecommendRoomType(999, false, true) == 999);
}

TEST_CASE("boosters are spent at the start and last for one level; one that the player lacks does nothing") {
    auto& wallet = HotelItemModel::Instance;
    auto fill = [&](HotelLevelConfig&) {
        for (auto [item, count] : {std::pair{601, 2}, {602, 0}, {603, 0}}) wallet().SetItemNumber(item, count);
        wallet().AddInfinityBoosterTime(eBoosterType::InfinityDoublecoins, 3'600'000, {});
    };
    TestLevel game(11002, {.Change = fill, .Boosters = {601, 602}});
    HotelLevelCollection& level = game.Level();
    Ref<Waiter> waiter = ClientMgr::Instance().Waiter;
    CHECK(wallet().ItemNumber(601) == 1);
    CHECK(waiter->CurrentSpeed == doctest::Approx(1.5 * waiter->InitialSpeed));
    CHECK(level.ExtraWorkTime == 1);
    CHECK(level.ExtraMoney == 2);
    CHECK(Report().BoostFlyingShoes == 1);

    level.ShowRepeatLike();
    ClientMgr::Instance().IsInTheGame = false;  // once more, on the same map
    ClientMgr::Instance().ClearLevel();
    game.SkipSeconds(3600);  // the endless one has run out too
    level.Start();
    REQUIRE(game.RunUntil([&] { return level.IsStart; }));
    CHECK(waiter->CurrentSpeed == doctest::Approx(waiter->InitialSpeed));
    CHECK(level.ExtraMoney == 1);
    CHECK(!waiter->IsUseFlyBooster);
    CHECK(!level.NeedShowRepeatLike);
}

TEST_CASE("the phonograph calms the guests, and holds the next ones back only while the desk is crowded") {
    TestLevel game(11004, {.Change = GuestsComeAtOnce});
    HotelLevelCollection& level = game.Level();
    auto delay = [&] {
        float before = level.QueueElapseTime;
        level.UseItem(604);
        return before - level.QueueElapseTime;
    };
    CHECK(delay() == 0);
    Ref<Guest> guest = game.WaitForGuest(GuestServiceState::WaitCheckIn);
    REQUIRE(game.RunUntil([&] { return guest->CurPatience() < Guest::MaxPatience; }, 40));
    game.Map().AllRoomDirty();
    CHECK(delay() == doctest::Approx(4));
    CHECK(guest->CurPatience() == Guest::MaxPatience);
}

TEST_CASE("a level that has been lost again and again is eased after its first guests") {
    TestLevel game;
    HotelConfigManager& tables = HotelConfigManager::Instance();
    for (int failures : {0, 1, 3, 5, 50}) {
        CAPTURE(failures);
        Row<DynamicDifficultyConfig> ease;
        for (const auto& row : tables.DynamicDifficultyConfigs) {
            if (row->FailRange[0] <= failures && failures <= row->FailRange[1]) ease = row;
        }
        CHECK(bool(ease) == (failures > 0));
        for (bool isEnabled : {true, false}) {
            game.Quit();
            ClientMgr::Instance().IsDynamicDifficultyEnabled = isEnabled;
            GameHelper::AddLevelFailureCount(11001, failures - GameHelper::GetLevelFailureCount(11001));
            game.Enter(11001, {.Change = [&](HotelLevelConfig& level) {
                           level.GuestTimeline = {9, 9, 9, 9, 9}, level.TimeOut = 90;
                           for (const auto& row : tables.DynamicDifficultyConfigs) row->TimelineAdjust = 1.5;
                       }});
            const float stretch = ease && isEnabled ? 1.5 : 1;
            CHECK(game.Level().HotelTimelineInfos.at(2).SpawnInterval == 9);
            CHECK(game.Level().HotelTimelineInfos.at(3).SpawnInterval == doctest::Approx(9 * stretch));
            CHECK(game.Level().LastTime == doctest::Approx(90).epsilon(0.01));
            CHECK(game.Level().CheckInQueueCeilingCount == (ease && isEnabled ? int(ease->CheckInLimit) : 4));
        }
    }
}

TEST_CASE("nobody loses the first level, however slowly they read") {
    TestLevel game(ClientMgr::FirstLevelId, {.IsForgiving = true});
    game.Run(200);
    CHECK(game.Level().ArrivedInGuests().front()->CurPatience() == Guest::MaxPatience);
    CHECK(Player(game).Play());
}

TEST_CASE("a hotel's rates hurry only its levels at top speed, and never the clock") {
    LevelType type = LevelType::Normal;
    size_t guests = 1;
    SUBCASE("normal") {}
    SUBCASE("top speed") { type = LevelType::TopSpeed, guests = 3; }
    auto hurry = [&](HotelLevelConfig& level) {
        level.LevelType = type;
        level.GuestTimeline = {3, 3, 3, 3, 3};
        HotelLevelAdjuster::CurMapConfig()->TimelineDtRate = 2.5f;
    };
    TestLevel game(11001, {.Change = hurry});
    game.Run(4);
    CHECK(game.Level().CurrentGuestList.size() == guests);
    CHECK(game.Level().LevelPassTime == doctest::Approx(4).epsilon(0.02));
}

TEST_CASE("an idle player is shown the desk on the first levels, and a tap puts that off") {
    auto isHinted = [] { return TestLevel::Map().Reception->UILayer->Find("Hint")->IsActive(); };
    TestLevel game(11003);
    game.Run(7);
    game.Tap(*game.Map().GetComponentByToolID(101)->ResponseArea);
    CHECK(!game.RunUntil(isHinted, 7.5));
    CHECK(game.RunUntil(isHinted, 1));

    game.Quit();
    game.Enter(11006);
    CHECK(!game.RunUntil(isHinted, 18));
}
