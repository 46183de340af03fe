/*
 * Tests a haunted hotel in which magic, ghosts and a stage act on guests and staff. TestManor
 * enters a level, strips it of ghosts, shows and timeline guests, and lets each case add what it
 * needs through GuestAtDesk, GuestOnWayTo and Haunt. Send taps an area and waits for the waiter,
 * while TapOn returns at once for cases that look at the moment in between. Cases that need a
 * level's own setup use TestLevel directly. Many end with Quit to check that an attempt leaves
 * nothing behind.
 */
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/rooms/RoomComponent.h"
#include "level/staff/Waiter.h"
#include "level/staff/WorkContainer.h"
#include "level/themes/ghosts/GhostAreaComponent.h"
#include "level/themes/ghosts/HalloweenStageComponent.h"
#include "level/themes/ghosts/HotelGhost.h"
#include "level/themes/magic/BroomHolderComponent.h"
#include "level/themes/magic/MagicBroom.h"
#include "level/themes/magic/MagicPotComponent.h"
#include "level/themes/magic/Witch.h"
#include "meta/TestProgress.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIRoot.h"

namespace {

// The haunted house with all open and without a clock. Only the test's own guests, ghosts and shows come.
class TestManor : public TestLevel {
public:
    // These are area IDs as the map knows them: Rack is 2, Pot 6, the rooms 7 to 10, the ghost
    // places 11 to 13, Stage 14 and Machine 15.
    enum Area {
        Desk = 1,
        Rack,
        PotionBar = 5,
        Pot,
        Room1,
        Room2,
        Room3,
        Room4,
        LeftPortrait,
        Window,
        RightPortrait,
        Stage,
        Machine,
        FortuneTeller = 17
    };
    static constexpr int AllOpen = 44009, Phonograph = 604;

    explicit TestManor(const std::function<void(HotelLevelConfig&)>& change = nullptr)
        : TestLevel(AllOpen, {.Change = [&](HotelLevelConfig& level) {
                        level.FailType = level.GhostType = {};
                        level.StageOrderNum = 0;
                        // The case's own change comes last, so it can put back what was just
                        // cleared, as the stage case does with its order number.
                        if (change) change(level);
                    }}) {
        // The level's beginning must be over before the timeline is replaced.
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
    }

    // The cast is dereferenced without a check, so T has to fit the component in that area.
    template <class T = HotelBaseComponent>
    static T& At(Area area) {
        return *Map().GetComponentByAreaID(area)->As<T>();
    }
    static bool Shows(Area area, const char* mark) { return At(area).UILayer->Find(mark)->IsActive(); }

    void TapOn(Area area) { Tap(*At(area).ResponseArea); }
    // Until the waiter has done whatever there was to do.
    void Send(Area area) {
        TapOn(area);
        const WorkContainer& queue = *ClientMgr::Instance().Waiter->WorkContainer;
        // An empty list alone isn't enough, since the waiter may still be busy with the last work.
        REQUIRE(RunUntil([&] { return queue.WorkListCount() == 0 && !queue.IsWorking(); }));
    }

    Ref<Guest> GuestAtDesk() {
        int id = Level().UseNewGuestId();
        // A stay of 300 seconds keeps the guest from leaving by itself during a case. Whoever
        // needs it to leave calls TriggerLeaveRoom.
        HotelTimelineConfig wishes{.Id = id, .RoomType = 104, .RoomStayTime = 300, .PatiencePhase = 3, .GroupId = 1};
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), wishes);
        return WaitForGuest(GuestServiceState::WaitCheckIn);
    }
    // Its way leads past a portrait.
    Ref<Guest> GuestOnWayTo(Area room) {
        Ref<Guest> guest = GuestAtDesk();
        TapOn(Desk);
        // The room may be tapped only once the desk has made this guest the selected one. The
        // function then returns while the guest is still walking.
        REQUIRE(RunUntil([&] { return Map().SelectGuest == guest; }));
        TapOn(room);
        return guest;
    }
    static Ref<HotelGhost> Haunt(HotelGhostType type) { return HotelGhost::Create(type, 75, 0, 0.1f); }
};

}  // namespace

// --- Magic ----------------------------------------------------------------------------------------------------------

TEST_CASE("the pot keeps potions and witch going for its time, and the guides can make that last") {
    TestManor game;
    auto& pot = game.At<MagicPotComponent>(TestManor::Pot);
    HotelBaseComponent& potions = game.At(TestManor::PotionBar);
    Witch& witch = *ClientMgr::Instance().Witch;
    Heard heard(game, {EventEnum::OnMagicPotServiceChange});
    // Set before the service starts, so that the case knows how long the magic lasts.
    pot.UpgradeConfig()->TimeLast = 12;
    CHECK_FALSE(potions.IsWorking);
    REQUIRE(game.RunUntil(&Witch::IsTired));

    game.Send(TestManor::Pot);
    CHECK(potions.IsWorking);
    CHECK(game.Shows(TestManor::Pot, "LastTimer"));
    CHECK(witch.CAnimationName == "recover");
    game.Run(3.2);
    CHECK(witch.CAnimationName.starts_with("skill"));
    CHECK(potions.Host().Find("vfx_Feedback_Magic")->IsActive());
    REQUIRE(game.RunUntil([&] { return witch.StandsOn(game.Map().GetKeyPoint(eScenePointType::WitchPoint2)); }));
    CHECK(witch.IsVisiting);

    // One second past the remaining time is enough to see the service end by itself.
    game.Run(pot.RemainServiceTime() + 1);
    CHECK(pot.Status() == eMagicPotStatus::NoMagicService);
    // One event for the start and one for the end, and no repeats in between.
    CHECK(heard.Take() == "OnMagicPotServiceChange True, OnMagicPotServiceChange False");
    CHECK_FALSE(game.Shows(TestManor::Pot, "LastTimer"));
    CHECK_FALSE(potions.Host().Find("vfx_Feedback_Magic")->IsOn());
    CHECK(game.RunUntil(&Witch::IsTired));

    MagicPotComponent::StartService();
    MagicPotComponent::SetKeepServiceState(true);
    // 13 seconds would use up the 12 of the service. The remaining time must still read 12, so it
    // stands still while the state is kept.
    game.Run(13);
    CHECK(pot.RemainServiceTime() == 12);
    // Emptied here so that the check below hears just what Quit causes, which must be nothing.
    heard.Take();
    game.Quit();
    CHECK(pot.Status() == eMagicPotStatus::None);
    CHECK_FALSE(pot.IsKeepServiceForever);
    CHECK(heard.Take() == "");
    CHECK(witch.CAnimationName == "idle");
}

TEST_CASE("a witch whose magic ends on her way walks on, and tires when she is there") {
    TestManor game;
    auto& pot = game.At<MagicPotComponent>(TestManor::Pot);
    Witch& witch = *ClientMgr::Instance().Witch;
    game.Send(TestManor::Pot);
    REQUIRE(game.RunUntil([&] { return witch.IsMoveing; }));

    // Ticking the pot by hand past its end stops the magic at once, while the witch is still
    // between two points.
    pot.Tick(pot.RemainServiceTime() + 1);
    REQUIRE(game.RunUntil([&] { return !pot.IsInService(); }, 0.2));
    CHECK_FALSE(witch.IsVisiting);
    // She must not break off midway: the walk goes on, and tiredness shows only on arrival.
    CHECK(witch.CAnimationName == "walk");
    CHECK(game.RunUntil(&Witch::IsTired, 60));
}

TEST_CASE("brooms are summoned while there is magic, and each sweeps one room") {
    TestManor game;
    auto& rack = game.At<BroomHolderComponent>(TestManor::Rack);
    auto& room = game.At<RoomComponent>(TestManor::Room1);
    game.Map().AllRoomDirty();
    // With dirty rooms and no broom summoned, the tap can't be served and makes the rack show its
    // hint.
    game.TapOn(TestManor::Room1);
    game.Frames(2);
    CHECK(game.Shows(TestManor::Rack, "Hint"));
    CHECK(rack.CanWork(nullptr) == eCanWorkReason::DependComponentNotService);

    game.At(TestManor::Pot).UpgradeConfig()->TimeLast = 8;
    MagicPotComponent::StartService();
    // One visit summons one broom, so this fills every place, after which the rack has no work
    // left.
    for (int i = 0; i < BroomHolderComponent::MAX_COUNT_ON_HOLDER; ++i) game.Send(TestManor::Rack);
    // A copy, so the brooms can still be named by their old index when the rack's own list has
    // shrunk.
    auto brooms = rack.MagicBroomsSummoned;
    CHECK(rack.CanWork(nullptr) == eCanWorkReason::NoWork);
    CHECK(brooms[2]->CAnimationName == "L_stand");
    // A summoned broom is still rising and can't take work yet. Two of the subcases wait 1.2
    // seconds for that.
    CHECK_FALSE(brooms[2]->WorkContainer->IsActive);

    SUBCASE("without magic they droop, and the pot is pointed at") {
        // The magic was set to last 8 seconds, so it is over after this, whatever the visits to
        // the rack took.
        game.Run(8);
        game.TapOn(TestManor::Room1);
        game.Frames(3);
        CHECK(brooms[2]->CAnimationName == "energy_empty");
        CHECK(game.Shows(TestManor::Pot, "Hint"));
        CHECK_FALSE(room.SubscribeMagicBroom);
    }
    SUBCASE("the last one goes first, and no room gets two") {
        game.Run(1.2);
        // Room1 is tapped twice on purpose: the second tap must not bring another broom, so Room4
        // gets brooms[1] and not brooms[0].
        for (auto area : {TestManor::Room1, TestManor::Room1, TestManor::Room4}) {
            game.TapOn(area);
            game.Frames(3);
        }
        CHECK(room.SubscribeMagicBroom == brooms[2]);
        CHECK(game.At<RoomComponent>(TestManor::Room4).SubscribeMagicBroom == brooms[1]);
        CHECK(rack.CanWork(nullptr) == eCanWorkReason::IsWorking);

        // A pause has to hold a flying broom in its place too.
        game.Level().Pause();
        Vec3 place = brooms[2]->Host().LocalPosition();
        game.Run(1);
        CHECK(brooms[2]->Host().LocalPosition() == place);
        game.Level().Resume();

        REQUIRE(game.RunUntil([&] { return room.IsWorking; }));
        // The cleaning takes the broom's time from the rack's upgrade.
        CHECK(room.RealCostTime == rack.UpgradeConfig()->TimeClean);
        REQUIRE(game.RunUntil([&] { return game.Map().FreeRoomNow() == 2; }));
        CHECK(rack.TheMagicBrooms == std::vector{brooms[0]});
        CHECK(rack.MagicBroomsOnHolder[1]->CAnimationName == "R_lay");
        CHECK_FALSE(rack.MagicBroomsOnHolder[2]);
    }
    SUBCASE("one whose room a booster has cleaned goes back to the rack") {
        game.Run(1.2);
        game.TapOn(TestManor::Room1);
        game.Frames(3);
        // This cleans the room while its broom is still under way, which leaves the broom without
        // a task.
        game.Map().FinishALL();
        CHECK(game.RunUntil([&] { return rack.TheMagicBrooms.size() == 2 && rack.MagicBroomsOnHolder[0]; }));
    }

    // All subcases end here: whatever became of the brooms, quitting takes back the summoned ones
    // and leaves no place on the holder empty.
    game.Quit();
    CHECK(rack.IsNoBroomSummoned());
    CHECK(std::ranges::count(rack.MagicBroomsOnHolder, nullptr) == 0);
}

TEST_CASE("stairs come and go with the levels, and who has none rides a tray") {
    TestLevel game(44001);
    auto stairs = [&](const char* side) {
        return game.Map().Host().Get<OssaController>(Format("Scenery/{0}Stairs", side))->CurrentAnimationName();
    };
    CHECK(stairs("Left") == "disappear");

    Ref<Guest> rider;
    // Besides answering, this keeps the guest it found in rider, which the checks below need.
    // Guests in the pipeline at or below -100 don't count.
    auto rides = [&] {
        for (const Ref<Guest>& guest : game.Map().AllGuestsInMap) {
            if (guest->IsInSeaPipline && guest->Host().LocalPosition().Y > -100) rider = guest;
        }
        return bool(rider);
    };
    REQUIRE(Player(game).PlayUntil(rides, 30));
    // The tray counts when it is switched on and under the guest as seen from above. Flat leaves
    // out the height, so that may differ.
    auto carries = [&](const Ref<Node>& node) {
        return node->Name == "UpTray" && node->IsOn() &&
               Distance(node->Position().Flat(), rider->Host().Position().Flat()) < 0.01f;
    };
    CHECK(std::ranges::any_of(rider->Host().Parent()->Children(), carries));

    game.Quit();
    // Changed between two attempts, so the next one has a path the last one lacked, and the left
    // stairs must appear while the right ones stay away.
    game.Level().HotelLevelConfig->BreakPathIds = {1};
    StraightToLevel::Enter({});
    // The witch casts her spell before the level starts, so this has to be awaited first.
    CHECK(game.RunUntil([] { return ClientMgr::Instance().Witch->CAnimationName == "skill2"; }));
    REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
    CHECK(stairs("Left") == "appear");
    CHECK(stairs("Right") == "disappear");
}

TEST_CASE("a guest sees what it wants of the fortune teller, hears its fortune beside the waiter, and rides off") {
    TestManor game;
    Ref<Guest> guest = game.GuestOnWayTo(TestManor::Room1);
    // The wish is added while the guest is still on its way, well before it checks out and asks
    // for it.
    guest->FeatureServiceList = {game.At(TestManor::FortuneTeller).ID()};
    Player player(game);
    REQUIRE(player.PlayUntil([&] { return guest->Status == GuestServiceState::InRoom; }, 20));
    // Cuts the long stay short.
    guest->TriggerLeaveRoom();
    REQUIRE(player.PlayUntil([&] { return guest->Status == GuestServiceState::DoneCheckOut; }, 30));
    guest->SetUseMiniTimer(true);  // as when it was served ahead of its turn
    game.WaitForGuest(GuestServiceState::CallFeatureService);
    CHECK_FALSE(guest->UseMiniTimer());

    game.Send(TestManor::FortuneTeller);
    CHECK(guest->CAnimationName == "pray");
    // The guest must stand beside the waiter and not in the same spot.
    CHECK(Distance(guest->Host().LocalPosition(), ClientMgr::Instance().Waiter->Host().LocalPosition()) > 50);
    // The same guest, once told its fortune, goes on to wait for its ride.
    CHECK(game.WaitForGuest(GuestServiceState::WaitVehicle, 6) == guest);
}

TEST_CASE("the windows of a level are haunted too, here and at the pumpkin party") {
    for (int levelId : {44001, 95001}) {
        CAPTURE(levelId);
        TestLevel game(levelId);
        game.Click("PauseButton");
        CHECK(game.Window(UINameConst::GamePause + std::string("_haunted")));
    }
}

// --- Ghosts ---------------------------------------------------------------------------------------------------------

TEST_CASE("a red ghost waylays a guest") {
    TestManor game;
    auto& area = game.At<GhostAreaComponent>(TestManor::LeftPortrait);
    auto& room = game.At<RoomComponent>(TestManor::Room1);
    // The ghost comes first, so it is already searching when the guest sets out past the portrait.
    Ref<HotelGhost> ghost = game.Haunt(HotelGhostType::RedGhost);
    Ref<Guest> guest = game.GuestOnWayTo(TestManor::Room1);
    CHECK(ghost->IsSearching);
    CHECK(area.CanWork(nullptr) == eCanWorkReason::NoWork);
    REQUIRE(game.WaitForGuest(GuestServiceState::CallCatchGhostService) == guest);
    game.Run(0.3);
    CHECK(guest->StandsOn(area.PointNodeID()));
    CHECK(guest->CAnimationName == "fear");
    CHECK(ghost->CAnimationName == "attack");
    // Cleared here so that the check at the end shows that losing this ghost sets it again.
    game.Level().TriggerNextGhostTime = false;
    int money = game.Level().Money;

    SUBCASE("who pays for its rescue, and goes on to its room") {
        // Without a catcher from the machine the visit changes nothing, and the ghost goes on. The
        // second visit, with one in hand, removes it.
        game.Send(TestManor::LeftPortrait);
        CHECK(ghost->IsMakeTroubling);  // he had no catcher
        game.Send(TestManor::Machine);
        game.Send(TestManor::LeftPortrait);
        CHECK_FALSE(ghost);
        CHECK(game.Level().Money - money == area.UpgradeConfig()->Cost[0]);
        CHECK(guest->FearValue == 0);
        CHECK(game.WaitForGuest(GuestServiceState::InRoom) == guest);
    }
    SUBCASE("who leaves when nobody comes, and so does the ghost") {
        // Both Refs turn empty when their objects are gone. The room must be free again and no
        // money paid.
        CHECK(game.RunUntil([&] { return !guest && !ghost; }, 90));
        CHECK(room.IsFree());
        CHECK(game.Level().Money == money);
    }
    // Both outcomes must leave the portrait ready for the next guest and let the next ghost come.
    CHECK(area.IsAcceptTheGuest());
    CHECK(game.Level().TriggerNextGhostTime);
}

TEST_CASE("a level runs to its end when ghosts drive guests away before they have ordered") {
    auto haunted = [](HotelLevelConfig& level) {
        // The time limit is far beyond what the level needs, so a pass time under 250 shows that
        // it ended through its guests and not through the clock.
        level.TimeOut = 500;
        level.GhostType = {1, 1, 1, 1};
        level.GhostEnterTime = {0, 0, 0, 0};
    };
    TestLevel game(44004, {.Change = haunted});
    Player player(game);
    // Nobody rescues a guest, because Player skips all chores at the ghost areas.
    player.Neglects = [](const Chore& chore) { return bool(chore.Where->As<GhostAreaComponent>()); };
    player.Play();
    CHECK(game.Level().NextGhostIndex > 2);
    CHECK(game.Level().LevelPassTime < 250);
}

TEST_CASE("one red ghost stops only one guest, however many pass at once") {
    TestManor game;
    Ref<Guest> guest = game.GuestAtDesk();
    auto &left = game.At<GhostAreaComponent>(TestManor::LeftPortrait),
         &right = game.At<GhostAreaComponent>(TestManor::RightPortrait);
    // Without a ghost a portrait stops nobody. With one searching, either portrait may, but the
    // window may not.
    CHECK_FALSE(GhostAreaComponent::ThatWaylaysAt(right.PointNodeID()));
    game.Haunt(HotelGhostType::RedGhost);
    REQUIRE(game.RunUntil(&HotelGhost::HasRedGhostSearchingInMap));
    CHECK(GhostAreaComponent::ThatWaylaysAt(right.PointNodeID()));
    CHECK_FALSE(GhostAreaComponent::ThatWaylaysAt(game.At(TestManor::Window).PointNodeID()));
    // Called directly to put two arrivals into the same moment: the left portrait takes the ghost,
    // and from then on the right one must let guests pass.
    left.OnGuestComing(guest);
    CHECK_FALSE(GhostAreaComponent::ThatWaylaysAt(right.PointNodeID()));
}

TEST_CASE("a blue ghost sobs at the window, then frightens everybody until it is caught") {
    TestManor game;
    auto& window = game.At<GhostAreaComponent>(TestManor::Window);
    window.UpgradeConfig()->BlueGhostSobTime = 4;
    Ref<Guest> guest = game.GuestAtDesk();
    Ref<HotelGhost> ghost = game.Haunt(HotelGhostType::BlueGhost);
    REQUIRE(game.RunUntil(&HotelGhost::HasSobingGhostInMap));
    // It comes while the first still holds the window, so it has to wander until the window is
    // free.
    Ref<HotelGhost> second = game.Haunt(HotelGhostType::BlueGhost);
    game.Run(2);
    // 2 of the 4 seconds have passed, so the timer is half full.
    CHECK(window.UILayer->Get<Image>("SobTimer/FillArea")->FillAmount() == doctest::Approx(0.5).epsilon(0.02));
    // Used at 2 seconds, the phonograph makes the 4 seconds begin again. After 3.8 more, 5.8 in
    // all, nobody is afraid yet; after another 0.4 the sobbing is over and the crying begins.
    game.Level().UseItem(TestManor::Phonograph);
    game.Level().TriggerNextGhostTime = false;
    game.Run(3.8);
    CHECK(guest->FearValue == 0);

    game.Run(0.4);
    CHECK(ghost->IsCrying);
    CHECK(second->IsWandering);
    CHECK(guest->FearValue == 1);
    CHECK(guest->NeedsIndicator()->Find("GhostImage")->IsOn());
    CHECK_FALSE(game.Shows(TestManor::Window, "SobTimer"));
    // Reads the flag and clears it in one step. The crying has set it, and the check further down
    // shows that the catch doesn't set it a second time.
    CHECK(std::exchange(game.Level().TriggerNextGhostTime, false));

    game.Send(TestManor::Machine);
    game.TapOn(TestManor::Window);
    REQUIRE(game.RunUntil([&] { return ghost->CAnimationName == "dead"; }));
    // The ghost starts to die 0.6 seconds before the waiter's work ends, so the next 0.8 seconds
    // cover the rest.
    CHECK(window.RealCostTime - window.HasWorkedTime == doctest::Approx(0.6).epsilon(0.05));
    game.Run(0.8);
    CHECK_FALSE(ghost);
    CHECK(guest->FearValue == 0);
    CHECK_FALSE(game.Level().TriggerNextGhostTime);
    // The waiting ghost takes over the window as soon as it is free.
    CHECK(window.TheGhost == second);

    game.Quit();
    CHECK_FALSE(second);
}

TEST_CASE("the haunted stage calls for its shows, pays for those that are given, and keeps a gap") {
    TestManor game([](HotelLevelConfig& level) {
        level.StageOrderNum = 2;
        // An interval of 3 seconds is shorter than the least gap of 10, so after the first show
        // the gap decides.
        level.FirstStageOrderTime = level.StageOrderIntervalTime = {3, 3};
        level.StageMinInterval = 10;
    });
    auto& stage = game.At<HalloweenStageComponent>(TestManor::Stage);
    auto calls = [&] { return stage.IsCallingOrder(); };
    Heard heard(game, {EventEnum::MISS_ORDER});
    CHECK(stage.CanWork(ClientMgr::Instance().Waiter) == eCanWorkReason::NoWork);
    REQUIRE(game.RunUntil(calls, 3.1));
    SpritePtr firstWish = stage.NeedsIndicator->NeedsItemSprite();
    // The pumpkin icon stands for the dancer, anything else for the singer. Which comes first is
    // left open, so the checks follow the wish.
    bool wantsDancer = firstWish == HotelUtils::GetCommonSprite("icon_pumpkin");

    game.Send(TestManor::Stage);
    CHECK(game.Level().Money == stage.UpgradeConfig()->Cost[0]);
    CHECK(stage.TheShow.dancerOssaController->IsActive() == wantsDancer);
    CHECK(stage.TheShow.singerOssaController->IsActive() != wantsDancer);
    // No call within 9.8 seconds but one by 10.2 puts the second order at the gap of 10.
    CHECK_FALSE(game.RunUntil(calls, 9.8));
    REQUIRE(game.RunUntil(calls, 0.4));
    CHECK(stage.NeedsIndicator->NeedsItemSprite() != firstWish);

    HalloweenStageComponent::SetStageOrdersData(*game.Level().HotelLevelConfig);  // as a second chance does
    // The wish is now left unserved: a ghost comes by and leaves again, and in the end the call is
    // given up as missed.
    REQUIRE(game.RunUntil([] { return !HotelGhost::GhostsInMap().empty(); }, 40));
    Ref<HotelGhost> passerBy = HotelGhost::GhostsInMap().front();
    CHECK(game.RunUntil([&] { return !passerBy; }, 9));
    REQUIRE(game.RunUntil([&] { return !calls(); }, 31));
    CHECK(heard.Take().starts_with(EventEnum::MISS_ORDER));
    CHECK_FALSE(stage.TheShow.IsOn());
    // 12 seconds exceed the least gap, so a further order would have shown.
    CHECK_FALSE(game.RunUntil(calls, 12));
}

TEST_CASE("the check of a hotel names what its ghosts and its stage would miss") {
    struct Case {
        const char* Fault;
        void (*Spoil)(HotelLevelConfig& level);
        // The index of the level in the table, counted from 0: 44001 is row 0 and 44004 row 3.
        size_t Row;
    };
    const Case cases[] = {
        {"level 44001.StageOrderNum", [](auto& level) { level.StageOrderNum = 1; }, 0},
        {"level 44004.GhostType: not one for each", [](auto& level) { level.GhostType = {1}; }, 3},
        {"level 44004.GhostType: no area for a ghost of kind 3", [](auto& level) { level.GhostType[0] = 3; }, 3},
    };
    TestLevel game(44001);
    HotelConfigManager& tables = HotelConfigManager::Instance();
    for (const Case& one : cases) {
        CAPTURE(std::string(one.Fault));
        // Loads the tables afresh, so the last round's change can't add a second fault.
        REQUIRE(tables.InitMapConfigs(44));
        one.Spoil(*tables.HotelConfigsLevel[one.Row]);
        auto faults = FindMapFaults(*UIRoot::LoadTemplet(game.Map().CurMapConfig->MapFilePath)->Make(), tables);
        // Exactly one fault is allowed, so this also shows that the rest of the hotel passes the
        // check.
        REQUIRE(faults.size() == 1);
        CHECK(faults[0].starts_with(one.Fault));
    }
}
