/*
 * Tests the chains of supply in the oasis, where one facility feeds another: well, jar and tea;
 * gong, funnel and press; wheel, bed, tray and churn. It also covers the receptionist's kettle and
 * the photographs with the camel. TestOasis finds facilities by the names of their nodes, so a
 * test reads as a list of errands: SendTo walks the waiter from one to the next, Buy raises a
 * level, and Bar and Answer tell what can be seen and what the waiter would be told. The last test
 * breaks five links and expects the map check to name them.
 */
#include "level/facilities/TestInn.h"
#include "level/layout/MapCheck.h"
#include "level/staff/Receptionist.h"
#include "level/themes/plants/PlantComponent.h"
#include "level/themes/plants/PlantZoneComponent.h"
#include "level/themes/plants/SowingStation.h"
#include "level/themes/stations/OperatorStation.h"
#include "level/themes/stores/IngredientHolderComponent.h"
#include "level/themes/stores/SupplyStore.h"
#include "ui/window/UIRoot.h"

namespace {

// The oasis with everything open, without a clock and without guests.
class TestOasis : public TestInn {
public:
    static constexpr int Water = 202, Melon = 205;

    // The tests with the camel ask for level 34009 instead.
    explicit TestOasis(int levelId = 34006) : TestInn(levelId) {}

    // Fails the test at once when no facility hangs at a node of that name, instead of reading
    // past the end of the list.
    static Area AreaOf(const char* name) {
        auto& all = Map().HotelComponents;
        auto found = std::ranges::find(all, name, [](auto& facility) { return facility->HungNode(); });
        REQUIRE(found != all.end());
        return Area((*found)->AreaId());
    }
    template <class T = HotelBaseComponent>
    static T& The(const char* name) {
        return At<T>(AreaOf(name));
    }
    void SendTo(std::initializer_list<const char*> names) {
        for (const char* name : names) Send(AreaOf(name));
    }
    // The new level is stored under the id of the facility. Then every facility on the map with
    // that id is told to upgrade, since those already standing would otherwise keep their old
    // state.
    static void Buy(const char* name, int level) {
        int id = The(name).ID();
        ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(id)->UpgradeNow(level);
        for (const auto& facility : Map().HotelComponents) {
            if (facility->ImageId() == id) facility->Upgrade();
        }
    }
    // A letter for each cell that is seen: full or empty.
    static std::string Bar(const char* name, const char* bar) {
        std::string cells;
        for (const Ref<Node>& cell : The(name).UILayer->Find(bar)->Children()) {
            // The bool is used as a count, so a cell adds one letter if the part is shown and none
            // if not. A hidden cell adds nothing, and the length of the text is the number of
            // cells seen.
            cells += std::string(Shows(cell, "Full"), 'F') + std::string(Shows(cell, "Empty"), 'e');
        }
        return cells;
    }
    // Only asks, without sending the waiter, so the state of the game stays as it is.
    static eCanWorkReason Answer(const char* name) { return The(name).CanWork(TheWaiter()); }
};

}  // namespace

TEST_CASE("a bucket fills the jar, and each drop makes a glass of tea") {
    TestOasis game;
    auto& jar = game.The<WaterVatComponent>("WaterJar");
    HotelBaseComponent& tea = game.The("TeaStall");
    CHECK(game.Bar("WaterJar", "WaterDropBar") == "eee");
    // He comes without water, and the jar must stay empty.
    game.SendTo({"WaterJar"});
    CHECK_FALSE(jar.IsInService());

    game.SendTo({"Well", "WaterJar"});
    CHECK_FALSE(game.TheWaiter().HaveItem(game.Water));
    CHECK(game.Bar("WaterJar", "WaterDropBar") == "FFF");  // for a moment
    // The stall makes one glass and then waits until it is picked, so the bar can be read after
    // each drop. The water in the jar shows as long as the first cell is full.
    for (const char* left : {"FFe", "Fee", "eee"}) {
        REQUIRE(game.RunUntil([&] { return tea.Count() == 1; }));
        CHECK(game.Bar("WaterJar", "WaterDropBar") == left);
        CHECK(game.Shows(jar.CurLevelTrans, "Water") == (left[0] == 'F'));
        tea.Pick();
    }
    CHECK(game.Answer("TeaStall") == eCanWorkReason::DependComponentNotService);

    game.Buy("WaterJar", 2);
    game.SendTo({"Well", "WaterJar"});
    // The upgraded jar takes five, and the empty tea stall has already used one.
    CHECK(jar.CurWaterCount() == 4);  // of five
    // Only whole drops count: a volume of 2.9 gives two cells.
    jar.UpgradeConfig()->WaterVolume = 2.9f;
    jar.Reset();
    CHECK(game.Bar("WaterJar", "WaterDropBar") == "ee");
}

TEST_CASE("one stroke of the gong fills the funnel once, and the press uses it up") {
    TestOasis game;
    game.Buy("JuicePress", 1);
    auto& funnel = game.The<FeedPortComponent>("Funnel");
    HotelBaseComponent &press = game.The("JuicePress"), &gong = game.The("Gong");
    auto& oranges = *game.Map().Host().Get<FigureGraphic>("Hotel/Oranges/Root");

    game.SendTo({"Gong"});
    // The stroke has effect at once: the gong is in service and the funnel is filling.
    CHECK((gong.IsInService() && funnel.IsWorking));
    REQUIRE(game.RunUntil([&] { return press.IsWorking; }));
    CHECK_FALSE(gong.IsInService());
    CHECK(oranges.Animation() == "work3");
    REQUIRE(game.RunUntil([&] { return press.Count() == press.Slots(); }));
    // When the press has filled all its slots, one fruit is left over and stays in the funnel,
    // where it is seen as Item1 alone.
    CHECK(game.Bar("Funnel", "FruitNumber") == "Fee");
    CHECK(game.Shows(funnel.CurLevelTrans, "Item1"));
    CHECK_FALSE(game.Shows(funnel.CurLevelTrans, "Item2"));

    game.SendTo({"Gong"});
    REQUIRE(game.RunUntil([&] { return funnel.IsFull(); }));
    // A stroke at a full funnel starts nothing, and the count stays at 3.
    game.SendTo({"Gong"});  // in vain
    CHECK_FALSE((gong.IsInService() || funnel.IsWorking));
    CHECK(funnel.CurMaterialCount() == 3);
}

TEST_CASE("the bed grows as many melons as it has slots, and gives them one by one") {
    using enum eCanWorkReason;
    using Look = PlantComponent::AppearanceType;
    TestOasis game;
    auto& bed = game.The<PlantZoneComponent>("MelonBed");
    auto look = [&](const char* name) { return game.The<PlantComponent>(name).TheAppearanceType(); };
    // The bed is watered by the wheel, so the waiter is told that something else has to be done
    // first.
    CHECK(game.Answer("MelonBed") == NeedOperation);

    game.Buy("MelonBed", 1);
    game.SendTo({"WaterWheel"});
    CHECK(game.Answer("MelonBed") == IsWorking);
    CHECK(game.Answer("WaterWheel") == NoWork);
    // At this level the bed has three slots: the third plant grows along with the first two, and
    // the fourth stays locked.
    CHECK(look("Melon3") == Look::Growing);
    CHECK(look("Melon4") == Look::Lock);

    PlantComponent& first = *bed.ThePlants.front();
    Animator& growth = *first.CurLevelTrans->Get<Animator>("Item");
    game.Run(1);
    // Two seconds of play lie around three of pause. The animation must agree with the plant's own
    // schedule, so neither may run on while the level is paused.
    game.Level().Pause();
    game.Run(3);
    game.Level().Resume();
    game.Run(1);
    CHECK(growth.Time() == doctest::Approx(first.WorkSchedule).epsilon(0.03));

    REQUIRE(game.RunUntil([&] { return bed.IsCanPickNow(); }));
    // One visit takes one melon, and the others stay ripe for the next.
    game.SendTo({"MelonBed"});
    CHECK(game.TheWaiter().HaveItem(game.Melon));
    CHECK(look("Melon1") == Look::Picked);
    CHECK(look("Melon2") == Look::CanPick);
    CHECK_FALSE(growth.IsActive());
    // The second melon fills his hands, so the second of these visits gets nothing. That is why
    // the third plant can still be picked below, after the wheel has set the first one growing
    // again.
    game.SendTo({"MelonBed", "MelonBed"});
    CHECK(game.Answer("MelonBed") == HandsNotFree);

    game.SendTo({"WaterWheel"});
    CHECK(look("Melon1") == Look::Growing);
    CHECK(look("Melon3") == Look::CanPick);
    first.Reset();
    CHECK((first.IsNeedPlantNow() && !growth.IsActive()));
}

TEST_CASE("a turn of the crank takes a slice from the tray and makes one sorbet") {
    using enum eCanWorkReason;
    TestOasis game;
    game.Buy("MelonTray", 1);
    game.Buy("SorbetChurn", 1);
    HotelBaseComponent &tray = game.The("MelonTray"), &crank = game.The("Crank"), &churn = game.The("SorbetChurn");
    // Puts the melon straight into the waiter's hand, so that the bed isn't needed here.
    auto bring = [&] {
        game.TheWaiter().TakeItem(HotelItemData::Of(game.Melon));
        game.SendTo({"MelonTray"});
    };
    CHECK(game.Answer("Crank") == DependComponentNotService);
    // The tray has room for two, so the third melon changes nothing.
    for (int count : {1, 2, 2}) {
        bring();
        CHECK(tray.Count() == count);
    }

    game.SendTo({"Crank"});
    // Long enough for a second sorbet, if one turn could make two.
    game.Run(8);
    CHECK(churn.Count() == 1);  // though it has room for two
    CHECK(game.Shows(tray.CurLevelTrans, "Items/Item1"));
    CHECK_FALSE(game.Shows(tray.CurLevelTrans, "Items/Item2"));
    game.SendTo({"Crank"});
    REQUIRE(game.RunUntil([&] { return churn.Count() == 2; }));
    bring();
    // The tray has a slice again, but the churn is full, so turning the crank would be of no use.
    CHECK(game.Answer("Crank") == NoWork);

    // A turn that is still waiting for its run doesn't outlast the level.
    churn.Pick();
    bring();
    // The pick left one free place in the churn. The first turn fills it and the second has to
    // wait, which keeps the crank in service until Reset ends it.
    game.SendTo({"Crank", "Crank"});
    REQUIRE(crank.IsInService());
    crank.Reset();
    CHECK_FALSE(crank.IsInService());
}

TEST_CASE("plants with a supplier take a unit each, and show their growth by their figures") {
    TestOasis game;
    auto& jar = game.The<WaterVatComponent>("WaterJar");
    game.The("TeaStall").SetCount(1);  // so that it leaves the water alone
    Node& look = *game.The("Melon1").CurLevelTrans;
    auto& vine = game.AddFigure(game.AddPart(look, "<Plant/>"),
                                {"seedling_appear", "seedling_loop", "fruit_appear", "fruit_loop"});
    auto& flower = game.AddFigure(look.Find("Item"), {"lv1_1", "lv1_2", "lv1_3"});
    // Without the Animator the growth can be seen in the two figures alone.
    look.Get<Animator>("Item")->Destroy();
    look.Find("Item")->SetActive(true);
    game.Frames(1);
    auto& plant = game.Refit<PlantComponent>(game.AreaOf("Melon1"),
                                             [&](FacilityRows rows) { rows.Area.WorkDependOnArea = jar.AreaId(); });
    auto shown = [&] { return vine.Animation() + " " + flower.Animation(); };

    // The jar is still dry, so the plant stays a seedling however long it waits.
    plant.ToBeGrow();
    game.Run(1.2);
    CHECK(shown() == "seedling_loop lv1_1");
    game.SendTo({"Well", "WaterJar"});
    plant.ToBeGrow();
    // Of the three drops that fill the jar, the plant has taken one.
    CHECK(jar.CurWaterCount() == 2);
    CHECK(shown() == "fruit_appear lv1_2");
    // The speed is one divided by the growing time, so the entry is stretched over the whole of
    // it. A plant that takes 4 seconds would get a speed of 0.25.
    CHECK(vine.EntrySpeed * plant.RealCostTime == doctest::Approx(1));
    REQUIRE(game.RunUntil([&] { return plant.IsCanPickNow(); }));
    CHECK(shown() == "fruit_loop lv1_3");
}

TEST_CASE("the receptionist holds the kettle while she waters, and the plants grow from the start") {
    TestOasis game;
    Node& kettle = game.AddPart(game.The("WaterWheel").CurLevelTrans, "<Kettle/>");
    // The wheel gets the receptionist as its worker, where the other tests send the waiter.
    auto& station = game.Refit<PlantWateringComponent>(
        game.AreaOf("WaterWheel"), [](FacilityRows rows) { rows.Tool.Worker = int(EmployeeType::RECEPTIONIST); });
    Receptionist& gardener = *ClientMgr::Instance().Receptionist;
    game.TapOn(game.AreaOf("WaterWheel"));
    REQUIRE(game.RunUntil([&] { return gardener.CAnimationName == "kettle"; }));
    // The plants must grow from the moment she starts, not when she has finished, and the kettle
    // may be seen in one place only: in her hand and not at the wheel.
    CHECK((station.IsWorking && station.ThePlantZone->IsGrowingNow()));
    CHECK((game.Shows(gardener.Host(), "Kettle") && !kettle.IsActive()));

    SUBCASE("until she has done") {
        game.RunUntil([&] { return !station.IsWorking; });
    }
    SUBCASE("until the level ends") { station.OnLevelEnd(false); }
    SUBCASE("until it is reset") { station.Reset(); }
    // However the watering ended, the kettle must be back at the wheel and out of her hand.
    CHECK((!game.Shows(gardener.Host(), "Kettle") && kettle.IsActive()));
}

TEST_CASE("the receptionist takes a guest's picture with the camel, before it rides off on another") {
    TestOasis game(34009);
    Ref<Guest> guest = game.Admit();
    guest->FeatureServiceList = {game.The("PhotoCamel").ID()};
    Player player(game);
    // The camel is left out, so the guest gets as far as calling for the picture and finds nobody
    // taking it.
    player.Neglects = [](const Chore& chore) { return chore.Where->HungNode() == "PhotoCamel"; };
    REQUIRE(player.PlayUntil([&] { return guest->Status == GuestServiceState::CallFeatureService; }, 60));

    game.TapOn(game.AreaOf("PhotoCamel"));
    REQUIRE(game.RunUntil([] { return ClientMgr::Instance().Receptionist->CAnimationName == "photo"; }, 10));
    CHECK(guest->CAnimationName == "photo_pose");
    CHECK(game.WaitForGuest(GuestServiceState::WaitVehicle, 10) == guest);
}

TEST_CASE("who steps up to be photographed next poses at once, and until the picture is taken") {
    TestOasis game(34009);
    std::vector<Ref<Guest>> guests{game.Admit(), game.Admit()};
    for (auto& guest : guests) guest->FeatureServiceList = {game.The("PhotoCamel").ID()};
    Player player(game);
    player.Neglects = [](const Chore& chore) { return chore.Where->HungNode() == "PhotoCamel"; };
    REQUIRE(player.PlayUntil([&] { return guests[0]->Status == GuestServiceState::CallFeatureService; }, 60));
    game.Run(5);

    // Taps again each time it is asked, so the first guest gets his picture and the test stops at
    // the moment the second one poses.
    auto isPhotographed = [&] {
        game.TapOn(game.AreaOf("PhotoCamel"));
        return guests[1]->CAnimationName == "photo_pose";
    };
    REQUIRE(game.RunUntil(isPhotographed, 20));
    // He already poses while he is still walking up, and the checks below want the same pose after
    // he has arrived, with his call still open.
    CHECK(guests[1]->IsMoveing);
    REQUIRE(game.RunUntil([&] { return !guests[1]->IsMoveing; }));
    CHECK(guests[1]->CAnimationName == "photo_pose");
    CHECK(guests[1]->Status == GuestServiceState::CallFeatureService);
}

TEST_CASE("the check of a hotel names a chain of supply that can't work") {
    TestOasis game;
    // Half a drop is no whole one, so the jar would hold nothing.
    game.The("WaterJar").UpgradeConfig()->WaterVolume = 0.5f;
    game.The("Funnel").ToolsConfig()->AutoWork = false;
    game.The("Gong").AreaConfig()->DependOnArea = 0;
    game.The("MelonBed").UpgradeConfig()->Slots = 5;
    game.The("MelonTray").ToolsConfig()->ItemNeed = EmptyList;
    auto map = UIRoot::LoadTemplet("TarvikMaps/Map34/Map34")->Make();
    // Compares the whole list, so the five faults must come in this order and no other may be
    // found.
    CHECK(FindMapFaults(*map, HotelConfigManager::Instance(), "level") ==
          std::vector<std::string>{"WaterJar holds nothing at level 0",
                                   "responsearea[9]: a feed port fills only by AutoWork",
                                   "responsearea[11].DependOnArea: the station controls nothing",
                                   "MelonBed has fewer plants than Slots at level 0",
                                   "responsearea[18]: its tool has no ItemNeed to be filled with"});
}
