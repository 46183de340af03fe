/*
 * Plays the honeymoon hotel and checks the lovers' table, the musician, the stage and the swing,
 * then that the map check names faults put into the tables. TestTerrace starts a level in which
 * the couple is seated and content. From there a test calls Order to set a wish and Serve to let a
 * Player do the chores for it, or AdmitSpectator and then StartShow for the stage, and reads the
 * outcome from the components of the map. After Quit and Enter the couple must be seated again
 * before the next Order.
 */
#include "engine/content/Template.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/Upgrades.h"
#include "level/hotels/ShippedHotels.h"
#include "level/layout/MapCheck.h"
#include "level/orders/UILoveProgressbarController.h"
#include "level/staff/Musician.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/lovers/LoverComponent.h"
#include "level/themes/lovers/MusicianComponent.h"
#include "level/themes/stage/StageComponent.h"
#include "meta/hud/HotelGameUIController.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIRoot.h"

namespace {

// The honeymoon hotel with all open and the couple seated. Nobody comes or orders unless the test says so.
class TestTerrace : public TestLevel {
public:
    // Services and items share one numbering with the rooms: Swing is 112, Photo 116, Serenade 117
    // and Roses 203. The test of the map check uses some of these as bare numbers.
    enum Id { HeartSuite = 104, Stage = 111, Swing, Table = 115, Photo, Serenade, Bubbly = 202, Roses };
    static constexpr int AllOpen = 22007;

    Ref<Guest> Bride, Groom;

    TestTerrace() : TestLevel(AllOpen) { SeatCouple(); }

    // Works on the level just entered, so it has to run again after each Enter that is followed by
    // an Order. Bride and Groom are then set to the guests of the new level.
    void SeatCouple() {
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        // Two entries are left, one for each of the two lovers that the next line waits for.
        Level().SpecialTimelineConfigs.resize(2);
        REQUIRE(RunUntil([] { return TheTable().Lovers.Count() == 2; }));
        Bride = TheTable().LoverSeatDic[0].Taken;
        Groom = TheTable().LoverSeatDic[1].Taken;
        // Her own wishes are dropped, and the wait below then lets no test begin before both
        // lovers are back in InLoverZone.
        Bride->ServiceList.clear();
        REQUIRE(RunUntil([&] { return IsContent(Bride) && IsContent(Groom); }));
    }

    // These look the part up in the map at each call, so they give the right one after a new Enter
    // as well.
    static LoverComponent& TheTable() { return *Map().LoverTable; }
    static MusicianComponent& Podium() { return *Map().MusicianPlatform; }
    static StageComponent& TheStage() { return *Map().Stage; }
    static UILoveProgressbarController& LoveBar() { return *HotelGameUIController::Get()->LoveProgressbar; }
    static bool IsContent(const Ref<Guest>& lover) { return lover->Status == GuestServiceState::InLoverZone; }

    // Replaces whatever the lover still wished for. The interval of 0 makes the wish due at once,
    // and two frames let the level take it up. Nothing is required here, because one test orders a
    // wish that is expected to be dropped.
    void Order(const Ref<Guest>& lover, int orderId) {
        lover->ServiceList = {orderId};
        lover->ServiceIntervalList = {0};
        Frames(2);
    }
    // The Player does all the chores that arise, such as fetching roses before bringing them. It
    // stops when the lover's waiting time no longer runs, so the wish must have been ordered
    // before.
    void Serve(const Ref<Guest>& lover) {
        REQUIRE(Player(*this).PlayUntil([&] { return !lover->IsTimeStart(); }, 20));
    }

    // Brings in one guest who wants a heart suite and then the stage, and returns when that guest
    // is among the spectators. It can be called again for a second one.
    Ref<Guest> AdmitSpectator() {
        size_t before = Level().CurrentGuestList.size();
        HotelTimelineConfig wishes{.RoomType = HeartSuite, .SpecialService = {Stage}, .PatiencePhase = 3, .GroupId = 1};
        Level().QueueElapseTime = 0;
        // The entry goes in front of the one that never spawns, which would otherwise be the next
        // in line.
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), wishes);
        REQUIRE(RunUntil([=] { return Level().CurrentGuestList.size() > before; }));
        Ref<Guest> guest = Level().CurrentGuestList.back();
        Player player(*this);
        // Chores at the stage are left undone, or the Player could start the show before the test
        // does.
        player.Neglects = [](const Chore& chore) { return chore.Where->ID() == Stage; };
        REQUIRE(player.PlayUntil([&] { return TheStage().GuestsList.Contains(guest); }, 30));
        return guest;
    }
    // The tap alone proves nothing, so the wait makes sure that a test goes on with the show
    // running.
    void StartShow() {
        Tap(*TheStage().ResponseArea);
        REQUIRE(RunUntil([] { return TheStage().Status() == eStageStatus::InShowTime; }));
    }
};

}  // namespace

TEST_CASE("each wish of the lovers goes to its own member of staff, and pays coins and love") {
    TestTerrace game;
    LoverComponent& table = game.TheTable();
    // One faces left and the other right, so they look at each other.
    CHECK(game.Bride->ossaController->IsOrientationLeft() != game.Groom->ossaController->IsOrientationLeft());
    CHECK(table.CanWork(ClientMgr::Instance().Waiter) == eCanWorkReason::NoWork);

    struct Case {
        int Order;
        EmployeeType Worker;
        // What the table answers the waiter before he has fetched anything. For the photo it is OK
        // although the receptionist takes it, so CanWork doesn't tell whose work it is; WorkerType
        // does.
        eCanWorkReason WithEmptyHands;
        float Seconds;
        int Coins, Love;  // the table's love is in it
    };
    // The order counts. The photo comes before the roses because the table must still be bare
    // then, and the love adds up from case to case: 10, then 19, then 31.
    const Case cases[] = {
        {game.Photo, EmployeeType::RECEPTIONIST, eCanWorkReason::OK, 1.6f, 16, 10},
        {game.Roses, EmployeeType::WAITER, eCanWorkReason::NotEnoughMaterial, 0.6f, 9, 9},
        {game.Serenade, EmployeeType::WAITER, eCanWorkReason::InviteMusician, 0.6f, 22, 12},
    };
    for (const Case& one : cases) {
        CAPTURE(one.Order);
        // Money and love are never set back between the cases, so each is measured as a difference
        // from here.
        int coins = game.Level().Money;
        float love = game.LoveBar().CurLoveValue;
        game.Order(game.Bride, one.Order);
        CHECK(table.WorkerType() == one.Worker);
        CHECK(table.CanWork(ClientMgr::Instance().Waiter) == one.WithEmptyHands);
        CHECK(table.RealCostTime == doctest::Approx(one.Seconds));

        game.Serve(game.Bride);
        // The coins are compared before the love has reached the bar. What the bar itself pays
        // comes during the run below, and so falls into no case but only into the sum at the end.
        CHECK(game.Level().Money - coins == one.Coins);
        // False for the photo, true for the roses, and still true for the serenade, which finds
        // the roses of the case before.
        CHECK(table.ItemImageOnTable->IsActive() == (one.Order != game.Photo));  // the roses stay
        CHECK(game.Groom->CAnimationName == "sit_happy");
        CHECK(table.Host().Find("LoveEffect")->IsOn());
        // Four seconds are enough for the love to arrive, the effect to go out and the bride to be
        // content again.
        game.Run(4);
        CHECK(game.LoveBar().CurLoveValue - love == one.Love);
        CHECK(game.IsContent(game.Bride));
        CHECK_FALSE(table.Host().Find("LoveEffect")->IsOn());
    }
    CHECK_FALSE(ClientMgr::Instance().Waiter->HaveItem(game.Roses));
    // The wishes pay 16 + 9 + 22 = 47 and the two points of the bar 20 + 30 = 50, which makes 97.
    CHECK(game.Level().Money == 16 + 9 + 22 + 20 + 30);  // love of 31 has passed two points of the bar

    // Neither the love nor the roses may be carried over into the next start of the level.
    game.Quit();
    game.Enter(game.AllOpen);
    CHECK(game.LoveBar().CurLoveValue == 0);
    CHECK_FALSE(game.TheTable().ItemImageOnTable->IsActive());
}

TEST_CASE("when both lovers call, each is served in turn by the right one, also after a wish that was missed") {
    TestTerrace game;
    game.Order(game.Bride, game.Photo);
    // The bride calls ten seconds ahead, so that her patience also ends first and the groom is
    // still waiting when she gives up.
    game.Run(10);
    game.Order(game.Groom, game.Roses);
    // The table keeps to the one who called first: it wants the receptionist for the photo, though
    // the roses of the groom would need the waiter.
    CHECK(game.TheTable().WorkerType() == EmployeeType::RECEPTIONIST);
    SUBCASE("served") { game.Serve(game.Bride); }
    SUBCASE("missed") {
        // RunUntil only lets time pass and nobody does any chore, so the bride becomes content
        // again by running out of patience.
        REQUIRE(game.RunUntil([&] { return game.IsContent(game.Bride); }, 60));
    }
    game.Serve(game.Groom);
    // The roses on the table show that the groom's own wish was carried out, and not the bride's
    // photo once more.
    CHECK(game.TheTable().ItemImageOnTable->IsActive());
    CHECK(game.RunUntil([&] { return game.IsContent(game.Bride) && game.IsContent(game.Groom); }, 3));
}

TEST_CASE("a photograph of the groom doesn't serve the bride, who calls while it is taken") {
    TestTerrace game;
    game.Order(game.Groom, game.Photo);
    // The work is started directly, without a walk, so that the bride's call surely falls into it.
    REQUIRE(game.TheTable().DoWork(ClientMgr::Instance().Receptionist));
    float seconds = game.TheTable().RealCostTime;
    game.Order(game.Bride, game.Roses);
    REQUIRE(game.TheTable().IsWorking);
    // The time of the work under way must not change to that of the new wish. The first test
    // expects 1.6 for a photo and 0.6 for roses.
    CHECK(game.TheTable().RealCostTime == seconds);
    CHECK(game.RunUntil([&] { return game.IsContent(game.Groom); }, 8));
    // The finished photo contents the groom alone. The bride still calls, and the table has now
    // turned to her and asks for the waiter.
    CHECK(game.Bride->Status == GuestServiceState::CallLoverZoneService);
    CHECK(game.TheTable().WorkerType() == EmployeeType::WAITER);
}

TEST_CASE("an upgraded table is served in its new time, and an upgraded stage has its own curtains") {
    TestTerrace game;
    game.Quit();
    // The levels are raised while the hotel is left, and the checks come after it has been entered
    // again.
    ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(game.Table)->UpgradeNow(2);
    ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(game.Stage)->UpgradeNow(2);
    game.TheTable().Upgrade();
    game.Enter(game.AllOpen);
    CHECK(game.TheStage().TheShow.stageOssaController->CurrentAnimationName() == "Leve3_Idle");
    // The couple of the first visit is gone with its level, so Order needs a new Bride.
    game.SeatCouple();
    game.Order(game.Bride, game.Bubbly);
    // Before the upgrade the waiter's wishes at this table take 0.6.
    CHECK(game.TheTable().RealCostTime == doctest::Approx(0.4));
}

// The body runs once for each innermost subcase, from the first line on. All of these runs end in
// the same three checks: the musician is in place, stands at his point and is idle.
TEST_CASE("the musician plays when he is asked for, and can't be asked again before he is back") {
    TestTerrace game;
    MusicianComponent& podium = game.Podium();
    Ref<Musician> musician = ClientMgr::Instance().Musician;
    CHECK(podium.CanWork(ClientMgr::Instance().Waiter) == eCanWorkReason::NoWork);
    game.Order(game.Bride, game.Serenade);
    game.Serve(game.Bride);

    SUBCASE("to the end") {
        REQUIRE(game.RunUntil([&] { return musician->CAnimationName == "work"; }));
        CHECK(musician->StandsOn(podium.MusicianPlayPoint));
        // A second serenade during the first is dropped at once: she is content and her list is
        // empty, instead of waiting for a musician who isn't free.
        game.Order(game.Bride, game.Serenade);
        CHECK(game.IsContent(game.Bride));
        CHECK(game.Bride->ServiceList.empty());

        // Ten paused seconds must not count as playing. Otherwise he could have stopped before the
        // check that follows.
        game.Level().Pause();
        game.Run(10);
        game.Level().Resume();
        // Half a second before his time is up he must still play, and then he has five seconds to
        // get back.
        game.Run(podium.TimeLast() - 0.5);
        CHECK(musician->CAnimationName == "work");
        REQUIRE(game.RunUntil([&] { return podium.IsMusicianInPlace; }, 5));
    }
    SUBCASE("the level is quit on his way there or back") {
        SUBCASE("there") { game.Run(2); }
        SUBCASE("back") {
            REQUIRE(game.RunUntil([&] { return podium.IsMusicianBacking; }));
        }
        game.Level().Pause();
        game.Quit();
        game.Enter(game.AllOpen);
        game.SeatCouple();
    }
    // Podium and musician are asked for anew, because two of the subcases have entered the level
    // again since the reference above was taken.
    CHECK(game.Podium().IsMusicianInPlace);
    CHECK(ClientMgr::Instance().Musician->StandsOn(game.Podium().PointNodeID()));
    CHECK(ClientMgr::Instance().Musician->CAnimationName == "idle");
}

TEST_CASE("guests wait for a show and ask for it; dancer and singer take turns, and each spectator pays once") {
    TestTerrace game;
    StageComponent& stage = game.TheStage();
    StageShow& show = stage.TheShow;
    Ref<Guest> first = game.AdmitSpectator(), second = game.AdmitSpectator();
    // Two spectators must not be given the same place.
    CHECK(first->CurrentPoint != second->CurrentPoint);
    // Either of the two may be the one who shows the bubble, so both are looked at.
    auto asks = [&] {
        return first->NeedsIndicator()->Find("Singer")->IsOn() || second->NeedsIndicator()->Find("Singer")->IsOn();
    };
    REQUIRE(game.RunUntil(asks, 5.1));
    game.Frames(2);
    CHECK_FALSE(stage.TransCallShow->IsActive());  // it would cover the bubble
    // The bubble has to go within this time and stay away for the next two seconds, and the sign
    // of the stage comes back in its place.
    game.Run(1.5);
    CHECK_FALSE(game.RunUntil(asks, 2));
    CHECK(stage.TransCallShow->IsActive());
    CHECK(stage.ImageCallShow->Picture() == HotelUtils::GetCommonSprite("icon_singer"));

    int coins = game.Level().Money;
    game.StartShow();
    CHECK(show.dancerOssaController->IsActive());
    CHECK_FALSE(show.singerOssaController->IsActive());
    CHECK(show.stageOssaController->CurrentAnimationName() == "Leve1_Loop");
    CHECK_FALSE(stage.TransCallShow->IsActive());
    CHECK(stage.CanWork(ClientMgr::Instance().Waiter) == eCanWorkReason::NoWork);
    // Stops 0.2 seconds before the end of the show. By then both spectators have paid 18 each, 36
    // together, and left the list while the show is still on. The 0.4 seconds below lead just past
    // the end.
    game.Run(show.ShowTimeDuration - 0.2);
    CHECK(game.Level().Money - coins == 2 * 18);
    CHECK(stage.GuestsList.Empty());
    CHECK(show.IsOn());
    game.Run(0.4);
    CHECK(stage.Status() == eStageStatus::NoShowTime);
    CHECK_FALSE(show.dancerOssaController->IsActive());
    // The sign already shows the other picture, for the performer whose turn is next.
    CHECK(stage.ImageCallShow->Picture() == HotelUtils::GetCommonSprite("icon_singer2"));

    // The spectators are gone, so this also shows that a show can start before an empty stage.
    game.StartShow();
    CHECK(show.singerOssaController->IsActive());
    CHECK(show.singerOssaController->CurrentAnimationName() == "animation");
    game.Quit();
    // Quitting in the middle of a show leads to None and not to NoShowTime, and hides the singer
    // too.
    CHECK(stage.Status() == eStageStatus::None);
    CHECK_FALSE(show.singerOssaController->Host().IsOn());
}

TEST_CASE("who rests on the swing orders there, and sits down again when served") {
    // A plain TestLevel keeps the hotel's own guests, and the Player serves them until one calls
    // from the rest zone.
    TestLevel game(TestTerrace::AllOpen);
    Player player(game);
    REQUIRE(player.PlayUntil([&] { return bool(game.FindGuest(GuestServiceState::CallRestZoneService)); }, 60));
    Ref<Guest> guest = game.FindGuest(GuestServiceState::CallRestZoneService);
    REQUIRE(player.PlayUntil([&] { return !guest->IsTimeStart(); }, 60));
    CHECK(guest->Host().Find("Food")->IsOn());
    game.Run(3);
    CHECK(guest->Status == GuestServiceState::InRestZone);
    CHECK(guest->CAnimationName == "sit");
}

TEST_CASE("the grandparents on the swing order in turn, and never both at once") {
    // Chance could hide an overlap of the two calls, so the level is played with three seeds.
    for (uint64_t seed : {1, 2, 3}) {
        CAPTURE(seed);
        std::vector<int> upgrades = UpgradesOfMeasured(22009);
        TestLevel game(22009,
                       {.Change = [&](HotelLevelConfig&) { Upgrades::Grant(upgrades); }, .Game = {.Seed = seed}});
        std::vector<int> callers;  // ids, in the order of their calls
        // Serves as the condition of PlayUntil and checks the rule each time it is asked. A guest
        // who is seen calling many times in a row is noted once, so four entries mean that the
        // caller has changed three times, as in A, B, A, B.
        auto look = [&] {
            int waiting = 0;
            for (const Ref<Guest>& guest : game.Map().AllGuestsInMap) {
                if (!guest || guest->Status != GuestServiceState::CallRestZoneService) continue;
                ++waiting;
                if (callers.empty() || callers.back() != guest->ID) callers.push_back(guest->ID);
            }
            CHECK(waiting <= 1);
            return callers.size() == 4;
        };
        Player player(game);
        CHECK(player.PlayUntil(look));
        // The level must also be won from here, with the orders on the swing served.
        CHECK(player.Play());
    }
}

TEST_CASE("the check of a hotel names what its lovers, its resting guests and its stage would miss") {
    struct Case {
        const char* Fault;
        void (*Spoil)(MapConfigSet& tables);
    };
    // Each case spoils one value. Here 112 is the swing and 111 the stage, both wrong as places
    // for what they are set to, and index 6 of the levels is 22007, counted from 22001.
    const Case cases[] = {
        {"specialguest[0].Destination", [](auto& tables) { tables.HotelConfigsSpecialGuest[0]->Destination = 112; }},
        {"specialguest[0].OrderItems: nothing makes 204",
         [](auto& tables) { tables.HotelConfigsSpecialGuest[0]->OrderItems = {204}; }},
        {"specialguest[0].OrderService: nobody gives 117",
         [](auto& tables) { tables.HotelConfigsSpecialGuest[0]->OrderService = {117}; }},
        {"specialguest[0].ItemsWeight", [](auto& tables) { tables.HotelConfigsSpecialGuest[0]->ItemsWeight = {1}; }},
        {"level[0].LoveProcessReward", [](auto& tables) { tables.HotelConfigsLevel[0]->LoveProcessReward = {1}; }},
        {"level[0].SpecialServiceTwoArea",
         [](auto& tables) { tables.HotelConfigsLevel[0]->SpecialServiceTwoArea = 111; }},
        {"specialguest[14]: the rest zone of level 22007 has no times",
         [](auto& tables) { tables.HotelConfigsLevel[6]->SpecialOrderInterval = {}; }},
    };
    TestLevel game(22001);
    HotelConfigManager& tables = HotelConfigManager::Instance();
    for (const Case& one : cases) {
        CAPTURE(std::string(one.Fault));
        // Loads the tables afresh, so that the fault of the case before is gone and one fault is
        // all that can be found.
        REQUIRE(tables.InitMapConfigs(22));
        auto map = UIRoot::LoadTemplet(game.Map().CurMapConfig->MapFilePath)->Make();
        one.Spoil(tables);
        auto faults = FindMapFaults(*map, tables);
        REQUIRE(faults.size() == 1);
        CHECK(faults[0].starts_with(one.Fault));
    }
}

TEST_CASE("a lover who is cheered up in the middle of her wave stays seated, and stops waving") {
    TestTerrace game;
    game.Order(game.Bride, TestTerrace::Bubbly);
    REQUIRE(game.Bride->CAnimationName == "sit_signal");

    // Called directly, as the wave has to be interrupted in the middle.
    game.Bride->ResetTimeAndSmile();
    CHECK(game.Bride->CAnimationName == "sit_happy");
    // The smile has to end in quiet sitting and not in sit_signal again.
    CHECK(game.RunUntil([&] { return game.Bride->CAnimationName == "sit"; }, 3));
}
