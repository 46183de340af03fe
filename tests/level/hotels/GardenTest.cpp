/*
 * Runs a garden level with pandas, bamboo and flower beds, steering it by taps and checking what
 * the areas report. TestGarden enters the level with a changed configuration and an empty guest
 * timeline, so that what happens comes from the orders a case asks for and from its own taps.
 * Begin and Finish split a work in two, which lets a case look at the state halfway; Work joins
 * them, and Feed puts bamboo in the waiter's hands first. The last case leaves the play aside: it
 * spoils the loaded tables one value at a time and looks for the matching fault.
 */
#include "engine/content/Template.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/orders/GuestTimeline.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/staff/Receptionist.h"
#include "level/staff/Waiter.h"
#include "level/themes/flowers/FlowerPlantComponent.h"
#include "level/themes/pandas/Panda.h"
#include "level/themes/pandas/PandaParkComponent.h"
#include "meta/TestProgress.h"
#include "ui/figures/OssaController.h"
#include "ui/window/UIRoot.h"

namespace {

// The garden with all open, where nobody comes unless the test says so. Its pandas ask for bamboo in the given parks.
class TestGarden : public TestLevel {
public:
    // These are the area IDs that GetComponentByAreaID takes, so the gaps matter: Swing, Grove and
    // Spring count on from Home as 10, 11 and 12, Pump and Stall from Beds as 17 and 18.
    enum Area { Home = 9, Swing, Grove, Spring, Beds = 16, Pump, Stall };
    static constexpr int AllOpen = 43003, JadeRoom = 104, Dumplings = 203, Bamboo = 204;
    using Bed = FlowerPlantComponent::FlowerState;

    // Change captures the arguments by reference, so it may run only while this constructor does.
    explicit TestGarden(const std::vector<int>& parks = {}, float interval = 20, float leastGap = 0)
        : TestLevel(AllOpen, {.Change = [&](HotelLevelConfig& level) {
                        // Number and places come from one list and so agree: {Home, Swing} makes
                        // two orders, the first in Home, and the empty default makes none.
                        level.PandaOrderNum = int(parks.size());
                        level.PandaOrderPlace = List<int>(parks);
                        level.PandaOrderIDArr = {Bamboo};
                        level.PandaOrderWeightArr = {1};
                        // Both ends of a range are equal here and below, which leaves nothing to
                        // chance, so the cases can compare waits with fixed seconds.
                        level.FirstPandaOrderTime = {2, 2};
                        level.PandaOrderIntervalTime = {interval, interval};
                        level.PandaMinInterval = leastGap;
                    }}) {
        // This replaces the timeline of the running level, so it has to follow the base
        // constructor, which enters it.
        KeepGuestsAway();
    }
    // The timeline keeps one entry whose interval never ends. A case that wants a guest inserts it
    // in front of that entry.
    static void KeepGuestsAway() { Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}}; }

    static HotelBaseComponent& At(Area area) { return *Map().GetComponentByAreaID(area); }
    static PandaParkComponent& Park(Area area) { return *At(area).As<PandaParkComponent>(); }
    static FlowerPlantComponent& Flowers() { return *At(Beds).As<FlowerPlantComponent>(); }
    static Waiter& TheWaiter() { return *ClientMgr::Instance().Waiter; }

    // The states are copied in the order of the beds, so a whole row can be compared with one
    // list.
    static std::vector<Bed> BedStates() {
        std::vector<Bed> states;
        for (auto& bed : Flowers().FlowerPlants) states.push_back(bed.State());
        return states;
    }

    // Returns as soon as the work has begun, with the area still busy. If it doesn't begin,
    // REQUIRE ends the test case.
    void Begin(Area area) {
        Tap(*At(area).ResponseArea);
        REQUIRE(RunUntil([=] { return At(area).IsWorking; }));
    }
    // The condition already holds for an idle area, so this proves the end of a work only after
    // Begin.
    void Finish(Area area) {
        REQUIRE(RunUntil([=] { return !At(area).IsWorking; }));
    }
    void Work(Area area) {
        Begin(area);
        Finish(area);
    }
    // The bamboo is handed over directly, so the park can be served without a visit to Grove. It
    // fits because the configured orders ask for nothing else.
    void Feed(Area park) {
        TheWaiter().TakeItem(HotelItemData::Of(Bamboo));
        Work(park);
    }
    double WaitForOrder(Area park) {  // answers how long that took
        // Time counts from the call, not from the last order, so an order that is already calling
        // gives almost 0.
        double start = Clock::Instance().SinceStart();
        REQUIRE(RunUntil([=] { return Park(park).IsCallingOrder(); }, 60));
        return Clock::Instance().SinceStart() - start;
    }
};

// doctest multiplies epsilon by 1 plus the larger value: 2 seconds may be off by about 0.12, 20
// seconds by about 0.84.
auto AboutSeconds(double seconds) { return doctest::Approx(seconds).epsilon(0.04); }

}  // namespace

TEST_CASE("a panda pays by the patience that is left, and moves on whether it was served or not") {
    struct Case {
        double Waits;
        int Coins;
        bool IsMissed = false;
    };
    // Each round enters a fresh garden with a single order. The pay falls from 28 to 22 to 17 as
    // the wait grows, and 37 seconds outlast the patience, which leaves no coins.
    for (Case one : {Case{0, 28}, Case{16, 22}, Case{28, 17}, Case{37, 0, true}}) {
        CAPTURE(one.Waits);
        TestGarden game({TestGarden::Home});
        CHECK(game.WaitForOrder(TestGarden::Home) == AboutSeconds(2));
        PandaParkComponent& home = game.Park(TestGarden::Home);
        CHECK(home.CanWork(game.TheWaiter()) == eCanWorkReason::NotEnoughMaterial);

        // Listening starts once the order is calling, so what is heard belongs to how that order
        // ends.
        Heard missed(game, {EventEnum::MISS_ORDER});
        game.Run(one.Waits);
        if (!one.IsMissed) game.Feed(TestGarden::Home);
        REQUIRE(game.RunUntil([&] { return game.Park(TestGarden::Swing).HasPandaInPark(); }));
        CHECK(game.Level().Money == one.Coins);
        CHECK(missed.Take().starts_with(EventEnum::MISS_ORDER) == one.IsMissed);
        // ThePanda still names Home's panda after it has left, while GetInParkPanda tells who is
        // there now. The two must differ for Home and agree across the parks.
        CHECK(game.Park(TestGarden::Swing).GetInParkPanda() == home.ThePanda);
        CHECK(home.GetInParkPanda() != home.ThePanda);
    }
}

TEST_CASE("a panda crawls, walks and rolls to the other park, where a due order waits for it") {
    // The second order follows after 1 second, so it falls due while the panda is still on its
    // way.
    TestGarden game({TestGarden::Home, TestGarden::Swing}, 1);
    game.WaitForOrder(TestGarden::Home);
    game.Feed(TestGarden::Home);
    Panda& panda = *game.Park(TestGarden::Home).ThePanda;

    // The panda needs a moment to be moving, or the unchanged position during the pause would
    // prove nothing.
    game.Run(0.3);
    game.Level().Pause();
    Vec3 paused = panda.Host().LocalPosition();
    game.Run(1);
    CHECK(panda.Host().LocalPosition() == paused);
    game.Level().Resume();

    std::vector<std::string> moves;
    while (panda.IsMoveing) {
        // The order for Swing is due by now but must not call before the panda has arrived.
        CHECK_FALSE(game.Park(TestGarden::Swing).IsCallingOrder());
        std::string move = Format("{0} {1}", panda.ossaController->CurrentAnimationName(), panda.CurrentSpeed);
        // Sampled every frame but noted only on a change, so the list holds the phases of the way
        // and not their length.
        if (moves.empty() || moves.back() != move) moves.push_back(move);
        game.Frames(1);
    }
    CHECK(moves == std::vector<std::string>{"crawl 80", "walk 120", "roll 120", "walk 120", "crawl 80"});
    CHECK(game.WaitForOrder(TestGarden::Swing) < 0.1);
}

TEST_CASE("the pandas' orders keep their schedule") {
    // Both orders are for Home, 20 seconds apart with a least gap of 10. doctest runs the case
    // from the top for each subcase, so each starts with the first order just calling.
    TestGarden game({TestGarden::Home, TestGarden::Home}, 20, 10);
    PandaParkComponent& home = game.Park(TestGarden::Home);
    game.WaitForOrder(TestGarden::Home);

    SUBCASE("an order that took long is followed by the least gap") {
        // After 15 seconds about 5 of the interval remain. That is less than the gap of 10, so the
        // gap decides.
        game.Run(15);
        game.Feed(TestGarden::Home);
        CHECK(game.WaitForOrder(TestGarden::Home) == AboutSeconds(10));
    }
    SUBCASE("more guests bring no more orders, also after an upgrade") {
        home.Upgrade();
        GuestTimeline::CreatTimelineQueue(TestGarden::AllOpen);
        // A wait of 20 seconds also shows that the first order is no longer calling after the two
        // calls above, or the answer would be near 0.
        CHECK(game.WaitForOrder(TestGarden::Home) == AboutSeconds(20));
        game.Feed(TestGarden::Home);
        // Both orders have come by now, and 25 seconds would be enough for a third at the interval
        // of 20.
        CHECK_FALSE(game.RunUntil([&] { return home.IsCallingOrder(); }, 25));
    }
    SUBCASE("a guide has a park order at once, unless it is ordering already") {
        // Home is still calling its first order, so this request must leave nothing behind: after
        // the feeding no order follows.
        PandaParkComponent::CallPandaParkOrder(TestGarden::Home, TestGarden::Dumplings);
        game.Feed(TestGarden::Home);
        game.Run(1);
        CHECK_FALSE(home.IsCallingOrder());
        // Now Home is idle, and the same request calls at once, with the dish it names in place of
        // the configured bamboo.
        PandaParkComponent::CallPandaParkOrder(TestGarden::Home, TestGarden::Dumplings);
        CHECK(game.WaitForOrder(TestGarden::Home) < 0.1);
        CHECK(home.CurNeedItem->ItemId == TestGarden::Dumplings);
    }
    // Asking for a free node also takes it, which is why the loop comes to an end. It answers 0
    // once the park is full.
    SUBCASE("a panda stays when the other park is full") {
        while (game.Park(TestGarden::Swing).GetFreeAreaNodeId() != 0) continue;
        game.Feed(TestGarden::Home);
        game.Run(1);
        CHECK_FALSE(home.ThePanda->IsMoveing);
        // Home has no free node, so the panda that stayed still holds its place.
        CHECK(home.GetFreeAreaNodeId() == 0);
    }
    SUBCASE("a new attempt finds both at home, though one had almost arrived") {
        game.Feed(TestGarden::Home);
        // Quitting this late, and while paused, is the hard case: the panda has reached Swing's
        // node but hasn't settled in the park.
        REQUIRE(
            game.RunUntil([&] { return home.ThePanda->CurrentPoint == game.At(TestGarden::Swing).ShadowNodeId(); }));
        game.Run(0.2);
        game.Level().Pause();
        game.Quit();
        game.Enter(TestGarden::AllOpen);
        game.WaitForOrder(TestGarden::Home);
        CHECK_FALSE(game.Park(TestGarden::Swing).HasPandaInPark());
        CHECK(game.Park(TestGarden::Home).GetFreeAreaNodeId() == 0);
    }
}

TEST_CASE("the receptionist carries the can while she waters, and the waiter cuts what has grown") {
    TestGarden game;
    Ref<Node> carried = ClientMgr::Instance().Receptionist->Host().Find("Kettle");
    Ref<Node> standing = game.At(TestGarden::Spring).CurLevelTrans->Find("Kettle");
    game.Begin(TestGarden::Spring);
    // The can exists twice, in her hand and at the spring, and just one of them may show. The
    // extra parentheses are needed because doctest can't take apart an expression with && in it.
    CHECK((carried->IsOn() && !standing->IsOn()));
    CHECK(carried->Find("Water")->ChildCount() == 1);
    game.Finish(TestGarden::Spring);
    CHECK((!carried->IsOn() && standing->IsOn()));

    // The bamboo needs time to grow after the watering before there is anything to cut.
    game.Run(4);
    game.Work(TestGarden::Grove);
    CHECK(game.TheWaiter().HaveItem(TestGarden::Bamboo));
}

TEST_CASE("beds are sown one by one, watered all at once, and sold one by one") {
    using enum TestGarden::Bed;
    TestGarden game;
    HotelBaseComponent& pump = game.At(TestGarden::Pump);
    // The third bed isn't open at this level, so it stays Inactive throughout.
    CHECK_FALSE(game.Flowers().CurLevelTrans->Find("Flower3")->IsOn());
    // With nothing sown there is nothing to water, and the pump refuses.
    CHECK(pump.CanWork(game.TheWaiter()) == eCanWorkReason::DependComponentNotService);

    // Each work sows the next bed: the row goes from NeedIrrigate, NoSow to NeedIrrigate,
    // NeedIrrigate.
    for (size_t bed : {0, 1}) {
        game.Work(TestGarden::Beds);
        CHECK(game.TheWaiter().StandsOn(game.Flowers().AreaConfig()->AreaNodeIds[bed]));
        CHECK(game.BedStates() == std::vector{NeedIrrigate, bed == 1 ? NeedIrrigate : NoSow, Inactive});
    }
    CHECK(game.Flowers().CanWork(game.TheWaiter()) == eCanWorkReason::NeedOperation);

    game.Begin(TestGarden::Pump);
    // The beds turn to Growing when the pump starts, not when it ends, and both do so in one work.
    CHECK(game.BedStates() == std::vector{Growing, Growing, Inactive});
    CHECK((pump.Host().Find("WaterSpray2")->IsOn() && !pump.Host().Find("WaterSpray3")->IsOn()));
    game.Finish(TestGarden::Pump);
    CHECK_FALSE(pump.Host().Find("WaterSpray2")->IsOn());
    for (auto& bed : std::span(game.Flowers().FlowerPlants).first(2)) {
        CHECK(bed.OssaCtl->CurrentAnimationName() == Format("idle_flower_{0}", bed.RandomIndex));
    }

    HotelTimelineConfig buyer{.RoomType = TestGarden::JadeRoom, .PatiencePhase = 3, .GroupId = 1};
    buyer.RoomStayTime = 1;
    buyer.SpecialService = {game.At(TestGarden::Stall).ID()};
    // The buyer has to stand before the entry that never ends, or its turn wouldn't come.
    game.Level().HotelTimelineInfos.insert(game.Level().HotelTimelineInfos.begin(), buyer);
    REQUIRE(Player(game).PlayUntil([&] { return game.At(TestGarden::Stall).IsWorking; }, 60));
    // Taken while the stall is already at work, so that the difference is what this sale brings.
    int before = game.Level().Money;
    game.Finish(TestGarden::Stall);
    game.Run(1);
    CHECK(game.Level().Money - before == 36);
    // One sale empties one bed and leaves the other ready to pick.
    CHECK(game.BedStates() == std::vector{NoSow, CanPick, Inactive});

    game.Quit();
    CHECK(game.BedStates() == std::vector{NoSow, NoSow, Inactive});
}

TEST_CASE("a work on the beds ends in those in which it began") {
    using enum TestGarden::Bed;
    TestGarden game;
    auto& beds = game.Flowers().FlowerPlants;
    // With the first bed ready to pick, the sowing has to choose the second.
    beds[0].SetState(CanPick);
    game.Begin(TestGarden::Beds);
    // The first bed is now the first unsown one, so a work that chose its bed anew at the end
    // would sow the wrong one.
    beds[0].SetState(NoSow);  // sold meanwhile
    game.Finish(TestGarden::Beds);
    CHECK(game.BedStates() == std::vector{NoSow, NeedIrrigate, Inactive});

    game.Begin(TestGarden::Pump);
    // The same for the pump: this bed joined after the watering began and must still need water
    // afterwards.
    beds[0].SetState(NeedIrrigate);  // sown meanwhile
    game.Finish(TestGarden::Pump);
    CHECK(game.BedStates() == std::vector{NeedIrrigate, CanPick, Inactive});

    game.Begin(TestGarden::Pump);
    // Stopping early undoes the change made at the beginning: the first bed goes from Growing back
    // to NeedIrrigate.
    game.At(TestGarden::Pump).StopWork();
    CHECK(game.BedStates() == std::vector{NeedIrrigate, CanPick, Inactive});
}

TEST_CASE("the check of a hotel names what its pandas and flowers would miss") {
    struct Case {
        const char* Fault;
        void (*Spoil)(MapConfigSet& tables);
    };
    // Each entry pairs the start of the expected message with the change that causes it. In the
    // third, both pandas begin in 9 and each order sends one away, so of the places 9, 9, 9, 10
    // the third finds nobody.
    const Case cases[] = {
        {"level[0].PandaOrderIDArr", [](auto& tables) { tables.HotelConfigsLevel[0]->PandaOrderIDArr = {203}; }},
        {"level[0].PandaOrderPlace: not one", [](auto& tables) { tables.HotelConfigsLevel[0]->PandaOrderPlace = {9}; }},
        {"level[0].PandaOrderPlace: no panda is in 9",
         [](auto& tables) { tables.HotelConfigsLevel[0]->PandaOrderPlace = {9, 9, 9, 10}; }},
        {"a panda can't get from point 66 to 1",
         [](auto& tables) { tables.ResponseAreaConfigs[8]->AreaNodeIds = {1}; }},
        {"responsearea[15].AreaNodeIds", [](auto& tables) { tables.ResponseAreaConfigs[15]->AreaNodeIds = {51, 52}; }},
        {"responsearea[17].WorkDependOnArea",
         [](auto& tables) { tables.ResponseAreaConfigs[17]->WorkDependOnArea = 1; }},
    };
    TestLevel game(43001);
    HotelConfigManager& tables = HotelConfigManager::Instance();
    for (const Case& one : cases) {
        CAPTURE(std::string(one.Fault));
        // Loading the tables again undoes the change of the round before.
        REQUIRE(tables.InitMapConfigs(43));
        auto map = UIRoot::LoadTemplet(game.Map().CurMapConfig->MapFilePath)->Make();
        one.Spoil(tables);
        auto faults = FindMapFaults(*map, tables);
        // One spoiled value may cause several faults, so it is enough that the expected one is
        // among them.
        CHECK(std::ranges::any_of(faults, [&](auto& fault) { return fault.starts_with(one.Fault); }));
    }
}
