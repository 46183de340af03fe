/*
 * Plays facilities that serve guests on the spot, such as a telescope, a shrine or a slot machine.
 * The tests turn the snack bar into the kind they need, let a guest come and call, and move time
 * on until animations, states and money can be checked; the last one keeps the bar and hangs props
 * around it. Parts and figures are added before the refit, so that they are there when the new
 * component is initialised.
 */
#include "level/bubble/OrderingFacility.h"
#include "level/facilities/TestInn.h"
#include "level/facilities/props/HotelMapAppendObject.h"
#include "level/map/HotelMapResController.h"
#include "level/orders/OrderAttrManager.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/HotelRestZoneComponent.h"
#include "level/spots/ParkingEntity.h"
#include "level/spots/PrayEntity.h"
#include "level/spots/SlotComponent.h"
#include "level/themes/flowers/FlowerPlantComponent.h"

// Guests name the snack bar in their wishes by this tool number, so it has to stay the number of
// the facility that the tests refit.
constexpr int SnackBarTool = 109;

// The checks below count on the half second of work and on the first price of 30: two rounds at
// the slot machine must bring 2 * 30 = 60.
static void MakeServing(FacilityRows rows) {
    rows.Tool.Output = {};
    rows.Tool.ServiceIcon = "item_sandwich";
    rows.Upgrade.Slots = 0;
    rows.Upgrade.TimeCost = 0.5f;
    rows.Upgrade.Cost = {30, 20, 10};
}

// The rows are changed before the new component is initialised with them, so it starts out with
// this service. The component that stood there is destroyed, and a reference to it must not be
// used after this call.
static HotelGuestComponent& RefitSpot(TestInn& game, SpecialServiceType service,
                                      ServiceTriggerType when = ServiceTriggerType::BeforeCheckIn) {
    return game.Refit<HotelGuestComponent>(TestInn::SnackBar, [=](FacilityRows rows) {
        MakeServing(rows);
        rows.Tool.SpecialServiceType = int(service);
        rows.Tool.SpecialTriggerType = int(when);
    });
}

// Suits a service that comes before check-in, since it waits until the guest calls. The shrine
// serves after check-out, so its test admits the guest itself.
static Ref<Guest> AdmitCaller(TestInn& game) {
    Ref<Guest> guest = game.Admit({.SpecialService = {SnackBarTool}});
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::CallFeatureService; }));
    return guest;
}

// Refit puts the new component on the same host node, so a part that is hung in here outlives the
// change of component.
static Node& AddToSnackBar(std::string_view xml) {
    return TestInn::AddPart(TestInn::At(TestInn::SnackBar).CurLevelTrans, xml);
}

TEST_CASE("a spot serves whoever calls first, here at a telescope that moves meanwhile, and events count it") {
    TestInn game;
    FigureGraphic& telescope = game.AddFigure(AddToSnackBar("<Telescope/>"), {"lv1_1", "lv1_2"});
    HotelGuestComponent& spot = RefitSpot(game, SpecialServiceType::Telescope);
    CHECK(spot.CanWork(game.TheWaiter()) == eCanWorkReason::NoGuest);
    CHECK(telescope.Animation() == "lv1_1");

    // The first guest wishes for the snack bar and the second does not, so the spot must neither
    // take the second in nor claim to have removed it.
    Ref<Guest> first = AdmitCaller(game), second = game.Admit();
    CHECK_FALSE(spot.TryAddGuest(second));
    CHECK_FALSE(spot.RemoveGuest(second));
    // The orders are set by hand after the guest has come. The end of its service must count each
    // of the two once.
    first->orders = {OrderAttrType::LevelRush, OrderAttrType::WinStreak2};
    REQUIRE(Player(game).PlayUntil([&] { return spot.IsWorking; }, 10));
    CHECK(telescope.Animation() == "lv1_2");
    CHECK_FALSE(first->IsTimeStart());
    REQUIRE(game.RunUntil([&] { return spot.GuestList.Empty(); }));
    CHECK(spot.TheLastServiceGuest == first);
    // The first price of MakeServing is the least that must have come in; the check leaves room
    // for more, as a second guest is in the inn.
    CHECK(game.Level().Money >= 30);
    CHECK(telescope.Animation() == "lv1_1");
    CHECK(OrderAttrManager::Instance().GetOrderCountFinished(OrderAttrType::LevelRush) == 1);
    CHECK(OrderAttrManager::Instance().GetOrderCountFinished(OrderAttrType::WinStreak2) == 1);
}

TEST_CASE("the gate of the car park stays up for a moment after the last guest") {
    TestInn game;
    AddToSnackBar(R"(<Tools_2 clips="UI/Looks/facility"/>)");
    HotelGuestComponent& spot = RefitSpot(game, SpecialServiceType::Parking);
    Ref<ParkingEntity> gate = spot.Entity<ParkingEntity>();
    // The map has to learn of the new car stop during the refit, as nothing else in the test tells
    // it.
    CHECK(game.Map().CarStop == Ref(spot));
    Ref<Guest> guest = AdmitCaller(game);
    game.Run(5);
    // The gate is looked at 1.1 s and then 1.1 + 0.2 = 1.3 s after the guest has gone, so it must
    // close between the two.
    spot.RemoveGuest(guest);
    game.Run(1.1);
    CHECK(gate->IsCarGateOpening());
    game.Run(0.2);
    CHECK_FALSE(gate->IsCarGateOpening());
}

TEST_CASE("a guest who has paid at the shrine prays until the witch has drawn its lot, and then leaves") {
    TestInn game;
    FigureGraphic& witch = game.AddFigure(AddToSnackBar("<Witch/>"), {"idle", "work"});
    Ref<PrayEntity> shrine =
        RefitSpot(game, SpecialServiceType::Pray, ServiceTriggerType::AfterCheckOut).Entity<PrayEntity>();
    Ref<Guest> guest = game.Admit({.SpecialService = {SnackBarTool}});
    // The guest has to stay in its room and pay before it comes to the shrine, hence the long
    // limit.
    REQUIRE(Player(game).PlayUntil([&] { return shrine->IsPraying(); }, 60));
    // Five seconds of pause are longer than the 3.1 s in which the guest must be gone after the
    // pause. If the prayer ran on while the level stands, the two animations would be over by now.
    game.Level().Pause();
    game.Run(5);
    CHECK(witch.Animation() == "work");
    CHECK(guest->CAnimationName == "pray");
    game.Level().Resume();
    CHECK(game.RunUntil([&] { return guest->IsExitHotelStatue(); }, 3.1));
    CHECK_FALSE(shrine->IsPraying());
}

TEST_CASE("a pigeon flies off with each card, and is gone at the end of its way or of the level") {
    TestInn game;
    game.AddFigure(AddToSnackBar("<Mailbox><Root/></Mailbox>").Find("Root"), {"Mailbox_open", "Mailbox_close"});
    // The way points carry two numbers: the first gives their order, and the second is checked
    // below as the drawing order of the pigeon. The node no_way has no numbers and must not become
    // a part of the way.
    Node& root = game.AddPart(game.At(TestInn::SnackBar).Host(), R"(<PigeonRoot>
        <Pigeon><Root/></Pigeon> <way_1_5 at="0 50"/> <way_2_6 at="0 150"/> <way_3_7 at="400 150"/> <no_way/></PigeonRoot>)");
    game.AddFigure(root.Find("Pigeon/Root"), {"fly"});
    HotelGuestComponent& spot = RefitSpot(game, SpecialServiceType::Postcard);
    // Counted after the refit, so that a pigeon is the first child beyond these. The lambda needs
    // the pigeon before it to be gone, or it would return at once with the wrong moment.
    size_t parts = root.ChildCount();
    auto sendCard = [&] {
        AdmitCaller(game);
        game.Send(TestInn::SnackBar);
        REQUIRE(game.RunUntil([&] { return root.ChildCount() > parts; }));
        return Ref(root.Child(parts));
    };

    Ref<Node> pigeon = sendCard();
    // The way is 100 long from the first point to the second and 400 from there to the third.
    // After 3 s the pigeon is at X = 200, which is 100 + 200 = 300 of the way, so it flies 100 a
    // second. The whole 500 take 5 s, and after 3 + 2.1 = 5.1 s it must be gone.
    game.Run(3);
    CHECK(pigeon->LocalPosition().X == doctest::Approx(200).epsilon(0.05));
    CHECK(pigeon->Get<Canvas>()->Order() == 6);
    game.Run(2.1);
    CHECK_FALSE(pigeon);

    pigeon = sendCard();
    // The second pigeon has just set out, so here it is the reset that removes it and not the end
    // of its way. The frame lets the removal take effect.
    spot.Reset();
    game.Frames(1);
    CHECK_FALSE(pigeon);
}

TEST_CASE("a spot that has nothing to give says what it waits for") {
    TestInn game;
    game.At(TestInn::TowelShelf).AreaConfig()->AreaNodeIds = {4, 4, 4};
    auto& beds = game.Refit<FlowerPlantComponent>(TestInn::TowelShelf);
    ResponseAreaConfig& area = *game.At(TestInn::SnackBar).AreaConfig();
    // The area row stays with the snack bar through each refit, so setting it before RefitSpot is
    // enough for the stall to depend on the flower beds.
    area.DependOnArea = area.WorkDependOnArea = TestInn::TowelShelf;
    HotelGuestComponent& stall = RefitSpot(game, SpecialServiceType::Sell);
    Ref<Guest> guest = AdmitCaller(game);
    CHECK(stall.CanWork(game.TheWaiter()) == eCanWorkReason::DependComponentNotService);
    // One plant that can be picked is enough for the beds to count as in service.
    beds.FlowerPlants.front().SetState(FlowerPlantComponent::FlowerState::CanPick);
    CHECK(stall.CanWork(game.TheWaiter()) == eCanWorkReason::OK);

    // This refit destroys the stall, and the rack begins without guests, so the caller is handed
    // over by hand. The flowers can still be picked, so the reason given is the rack's own and not
    // that of its supplier.
    HotelGuestComponent& rack = RefitSpot(game, SpecialServiceType::LaundryRack);
    rack.TryAddGuest(guest);
    CHECK(rack.CanWork(game.TheWaiter()) == eCanWorkReason::NeedOperation);
}

TEST_CASE("a slot machine comes with the upgrade of its number, and is served for each round") {
    TestInn game;
    FigureGraphic& reels = game.AddFigure(AddToSnackBar("<Slot/>"), {"slots_1_idle", "slots_1_work"});
    Node& node = game.At(TestInn::SnackBar).Host();
    // The name gives the machine its number and is set before the refit. With a ToolCount of 1
    // machine 2 is not there yet; with 2 it is.
    node.Name = "Slot_2";
    auto& machine = game.Refit<SlotComponent>(TestInn::SnackBar, [](FacilityRows rows) {
        MakeServing(rows);
        rows.Upgrade.ToolCount = 1;
        rows.Upgrade.TimeLast = 2;
    });
    Ref<Guest> guest = game.Admit();
    REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::WaitCheckIn; }));
    guest->RemainSlotCount = 2;
    // The level is told by hand that the guest has left the desk and stands in the queue, which
    // spares the test a stay in a room.
    game.Level().OnGuestLeaveReception(guest->ID, GuestServiceState::DoneCheckIn);
    game.Level().OnGuestArrivedSlotQueue(*guest);
    game.Run(1);
    CHECK_FALSE(machine.SlotGuest);

    machine.UpgradeConfig()->ToolCount = 2;
    // Changing the row does nothing by itself; the machine looks at its ToolCount again when it is
    // upgraded.
    machine.Upgrade();
    // RemainSlotCount is 2, so the guest must call twice, and each call needs a tap of its own.
    // The work of the waiter takes 0.5 s but the reels turn for 2 s, so they still move when Send
    // returns.
    for (int round = 0; round < 2; ++round) {
        REQUIRE(game.RunUntil([&] { return guest->Status == GuestServiceState::CallSlotService; }));
        CHECK(reels.Animation() == "slots_1_idle");
        game.Send(TestInn::SnackBar);
        CHECK(reels.Animation() == "slots_1_work");
    }
    CHECK(game.RunUntil([&] { return machine.Status == eSlotStatus::Free; }, 4));
    // The sum is exact: 30 for each of the two rounds, and nothing from elsewhere.
    CHECK(game.Level().Money == 60);
}

TEST_CASE("a guest in a rest zone is brought what it calls for") {
    TestInn game;
    auto& zone = game.Refit<HotelRestZoneComponent>(TestInn::SnackBar, MakeServing);
    CHECK(zone.CanWork(game.TheWaiter()) == eCanWorkReason::NoGuest);
    // This guest is sent straight to the snack bar and never goes through the desk or the timeline
    // that Admit uses.
    Ref<Guest> guest = game.Map().CreateGuest(
        1, Row(SpecialTimelineConfig{.Destination = TestInn::SnackBar, .GroupId = 1, .GuestAction = "sit"}));
    REQUIRE(game.RunUntil([&] { return bool(zone.TheGuest); }));
    CHECK(zone.CanWork(game.TheWaiter()) == eCanWorkReason::NoWork);
    // Until now the zone had a guest but no call, hence NoWork. With the call, the reason becomes
    // the towel that the waiter does not carry yet.
    guest->CallService(TestInn::Towel, GuestServiceState::CallRestZoneService, SpecialOrderType::ItemOrder);
    CHECK(zone.CanWork(game.TheWaiter()) == eCanWorkReason::NotEnoughMaterial);
    CHECK(Player(game).PlayUntil([&] { return game.Level().Money > 0; }, 15));
    CHECK(game.TheWaiter().TakeGoodsCout() == 0);
}

// --- Orders of a facility -------------------------------------------------------------------------------------------

class TowelCaller : public OrderingFacility {
public:
    TowelCaller() : OrderingFacility(eHotelComponentType::PandaPark) {}
    OrderClock Next;
    std::string Heard;

private:
    // Advance stands first in the condition, so the clock goes on while an order is out; the
    // running order is what holds back the next one.
    void ScheduleOrders(float dt) override {
        if (!Next.Advance(dt) || IsCallingOrder()) return;
        Next.Wait(1);
        CallItemOrder(TestInn::Towel);
    }
    // Writes down what the order reports, as digits for the patience and "(was n)" for a reset, so
    // that one string shows the whole course. The callbacks hold this object, which must outlive
    // its orders.
    void FillOrder(NeedsIndicatorData& order) override {
        order.OnChangePatience = [this](int patience) { Heard += std::to_string(patience); };
        order.OnResetTime = [this](int before) { Heard += Format("(was {0})", before); };
    }
    void OnOrderOver(bool isFinished) override {
        Heard += isFinished ? " served " : " missed ";
        // The gap is counted from the end of an order, served or missed, and the test relies on
        // its 3 s.
        Next.KeepGap(3);
    }
};

TEST_CASE("a facility's own order pays by the patience that is left, or is missed") {
    TestInn game;
    auto& caller = game.Refit<TowelCaller>(TestInn::SnackBar, [](FacilityRows rows) {
        MakeServing(rows);
        rows.Upgrade.PetPatience = {10.f, 8.f, 6.f};
    });
    List<int> prices = ClientMgr::Instance().UpgradeModel->GetItemPrice(TestInn::Towel);
    caller.Next.Wait(0);
    // Patience falls from 3 to 2 after 10 s, to 1 after 18 s and to 0 after 24 s. At 19 s it
    // stands at 1, so the reset is heard as "3(was 1)" and the order still earns the first price.
    game.Run(19);
    game.Map().ResetPatienceAndSmile();
    REQUIRE(Player(game).PlayUntil([&] { return !caller.IsCallingOrder(); }, 10));
    CHECK(game.Level().Money == prices[0]);
    CHECK(game.Level().LikeCount == 1);
    game.Run(2.9);
    CHECK_FALSE(caller.IsCallingOrder());

    game.Level().ExtraMoney = 2.5f;
    // 2.9 s of the gap are over, so the order comes after 0.1 s and is 10.9 s old here, with
    // patience 2. The 7 s left to the player end at 17.9 s, just before patience would fall to 1.
    game.Run(11);
    REQUIRE(Player(game).PlayUntil([&] { return !caller.IsCallingOrder(); }, 7));
    // Patience 2 earns the second price and no like, and ExtraMoney of 2.5 makes it twice that
    // price.
    CHECK(game.Level().Money == prices[0] + 2 * prices[1]);
    CHECK(game.Level().LikeCount == 1);

    // The gap of 3 s, the 24 s until patience runs out, and half a second to spare, which is too
    // short for a fourth order.
    game.Run(3 + 24.5);
    CHECK(caller.Heard == "3213(was 1) served 32 served 3210 missed ");
    CHECK(game.Level().metaData.GetData(LevelMetaData::DataType::DropOrder) == 1);
}

// --- Props ----------------------------------------------------------------------------------------------------------

static FigureGraphic& AddProp(MapAppendType type, std::string_view xml, std::string_view figurePath,
                              const std::vector<std::string>& animations) {
    Node& prop = TestInn::AddPart(TestInn::Map().Host(), xml);
    auto& marker = prop.Add<HotelMapAppendObject>();
    marker.AppendType = type;
    marker.OwnerAreaId = TestInn::SnackBar;
    // The facility can find its props through this list, so a prop that merely stands on the map
    // is not enough.
    TestInn::Map().MapResController->MapComponentAppendObjects.push_back(marker);
    return TestInn::AddFigure(prop.Find(figurePath), animations);
}

TEST_CASE("props move with the work of their facility") {
    TestInn game;
    using enum MapAppendType;
    auto& bell = AddProp(Bell, "<Bell><Root/></Bell>", "Root", {"idle", "work"});
    auto& witch = AddProp(Witch, "<Witch><Root/></Witch>", "Root", {"idle", "skill1", "skill2"});
    auto& juicer = AddProp(Juicer, "<Juicer><Root/></Juicer>", "Root", {"idle", "work4"});
    // The single numbers are the states in which the carving rests, and names such as "0_1" are
    // the changes between them.
    auto& ice = AddProp(IceCarving, "<Ice><Level0><Mermaid><Root/></Mermaid></Level0></Ice>", "Level0/Mermaid/Root",
                        {"0", "1", "2", "3", "0_1", "1_2", "2_3"});
    auto& squirrel = AddProp(Squirrel, R"(<Squirrel><Root/><Path><IdlePoint at="5 0"/><PickPoint at="-50 0"/>
        <FeedViaPoint at="50 0"/><FeedPoint at="50 80"/></Path></Squirrel>)",
                             "Root", {"idle", "run", "run2", "guozi"});
    HotelBaseComponent& bar = game.At(TestInn::SnackBar);
    // The bar was initialised with the level, before these props were there, so it has to look for
    // them again.
    bar.OnMapComponentsInited();
    bar.SetTimeCost(1.5f);

    std::string carved;
    for (int work = 0; work < 8; ++work) {
        // A full shelf would refuse the work, so it is emptied for each round.
        bar.SetCount(0);
        REQUIRE(bar.DoWork(nullptr));
        // The work takes 1.5 s. At 1.2 s everything must be in motion, and at 1.2 + 1.6 = 2.8 s
        // all of it must have come back to rest.
        game.Run(1.2);
        CHECK(bell.Animation() == "work");
        CHECK(witch.Animation().starts_with("skill"));
        CHECK(juicer.Animation() == "work4");
        CHECK(squirrel.Animation() == "guozi");
        // The feed point lies at Y = 80 and the idle point at X = 5, so the two checks tell where
        // the squirrel is.
        CHECK(squirrel.Host().LocalPosition().Y == 80);
        game.Run(1.6);
        CHECK(bell.Animation() == "idle");
        CHECK(squirrel.Host().LocalPosition().X == 5);
        carved += ice.Animation();
    }
    // The carving moves on with the second, fourth and sixth work and then stays at 3.
    CHECK(carved == "01122333");
    bar.Reset();
    CHECK(ice.Animation() == "0");
}
