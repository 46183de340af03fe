#include "engine/content/Template.h"
#include "level/Player.h"
#include "level/TestLevel.h"
#include "level/layout/MapCheck.h"
#include "level/paths/PointNode.h"
#include "level/rooms/RoomComponent.h"
#include "level/spots/HotelGuestComponent.h"
#include "level/spots/ParkingEntity.h"
#include "level/staff/Waiter.h"
#include "level/themes/lifts/HotelElevatorPlus.h"
#include "level/themes/pets/GuestPet.h"
#include "level/themes/pets/PetEffectManager.h"
#include "level/themes/pets/PetFeedingZoneComponent.h"
#include "level/themes/pets/PetFosterZoneComponent.h"
#include "level/vehicles/HotelCar.h"
#include "ui/window/UIRoot.h"

namespace {

using CityState = GuestServiceState;

// The city hotel with all its things, to which only the guests of the test come.
class TestCity : public TestLevel {
public:
    enum { Cocktail = 202, PetFood = 204, LuggageGuests = 3, Dogs = 2, Cats = 3, Unicorns = 4 };

    TestCity() : TestLevel(13009, {.Change = [](HotelLevelConfig& level) { level.TimeOut = 590; }}) {
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        PetFeedingZoneComponent::SetPetOrdersData({}, {}, {});
        REQUIRE(RunUntil([] { return Map().AllowClickDesk && Lift().Status() == eElevatorStatus::StopInLower; }));
        REQUIRE(Level().CurrentGuestList.empty());
    }

    static HotelElevator& Lift() { return *ClientMgr::Instance().hotelElevator; }
    static PetFosterZoneComponent& Foster() { return *PetFosterZoneComponent::OfMap(); }
    static PetFeedingZoneComponent& Feeding() { return *Map().PetFeedingZone; }

    Ref<Guest> Admit(HotelTimelineConfig wishes = {}) {
        wishes.GroupId = std::max(wishes.GroupId, 1);
        wishes.PatiencePhase = Guest::MaxPatience;
        wishes.RoomType = 104;
        if (wishes.RoomStayTime == 0) wishes.RoomStayTime = 3;
        wishes.Id = Level().UseNewGuestId();
        Level().HotelTimelineInfos.insert(Level().HotelTimelineInfos.begin(), wishes);
        REQUIRE(RunUntil([&] { return bool(Map().GetGuestByID(wishes.Id)); }));
        return Map().GetGuestByID(wishes.Id);
    }

    // One who stays, and will order so many things much later.
    Ref<Guest> Board(int petGroup, size_t orders = 1) {
        Ref<Guest> guest = Admit({.RoomServiceInterval = List<float>(std::vector<float>(orders, 500)),
                                  .RoomService = List<int>(std::vector<int>(orders, Cocktail)),
                                  .RoomStayTime = 550,
                                  .PetGroupId = petGroup});
        PlayUntil([&] { return guest->Status == CityState::InRoom; });
        return guest;
    }

    void PlayUntil(const std::function<bool()>& holds) { REQUIRE(Player(*this).PlayUntil(holds, 90)); }
    double SecondsUntil(const std::function<bool()>& holds, double most = 60) {
        double start = Clock::Instance().SinceStart();
        REQUIRE(RunUntil(holds, most));
        return Clock::Instance().SinceStart() - start;
    }
};

// Somebody who stands about, and does nothing by itself.
Ref<Guest> BystanderAt(eScenePointType where) {
    Ref<Guest> guest = TestCity::Map().CreateGuest(TestCity::Level().UseNewGuestId(),
                                                   Row(HotelTimelineConfig{.PatiencePhase = 3, .GroupId = 1}), false);
    TestCity::Lift().OnCleanLevel();
    guest->SetPoint(TestCity::Map().GetKeyPoint(where));
    return guest;
}

auto Roughly(double seconds) { return doctest::Approx(seconds).epsilon(0.04).scale(1.5); }

}  // namespace

// --- Lifts ----------------------------------------------------------------------------------------------------------

TEST_CASE("the lift makes up for a guest's wait, and stands still in a pause") {
    TestCity city;
    HotelElevator& lift = city.Lift();
    auto isAtTop = [&] { return lift.Status() == eElevatorStatus::StopInUpper; };
    auto hasRiders = [&] { return lift.IsSomeoneInElevator(); };

    Ref<Guest> first = city.Admit();
    city.SecondsUntil(hasRiders);
    city.Run(0.4);
    city.Level().Pause();
    Vec3 place = first->Host().Position();
    city.Run(3);
    CHECK(first->Host().Position() == place);
    city.Level().Resume();
    CHECK(city.SecondsUntil(isAtTop) == Roughly(0.6));
    CHECK(first->Host().Position().Y > place.Y);

    city.Map().CreateGuest(city.Level().UseNewGuestId(), Row(HotelTimelineConfig(*first->TimelineInfo)), false);
    CHECK(city.SecondsUntil(hasRiders) < 0.05);  // the first one is still inside
    city.SecondsUntil([&] { return !hasRiders(); });
    CHECK(first->Status == CityState::GoToCheckIn);
    CHECK(city.SecondsUntil(hasRiders) == Roughly(0.5 + 0.2 + 0.25));
    CHECK(city.SecondsUntil(isAtTop) == Roughly(0.2));
}

TEST_CASE("the lift holds its doors for a slow guest, and lets it out below") {
    TestCity city;
    Ref<Guest> guest = BystanderAt(eScenePointType::GuestExit);
    guest->InitSpeed(40);
    int arrivedAt = 0;
    city.Lift().TryAddDownGuest(guest, [&] { arrivedAt = guest->CurrentPoint; });
    CHECK(city.SecondsUntil([&] { return city.Lift().IsSomeoneInElevator(); }) > 3);
    CHECK(city.Lift().Status() == eElevatorStatus::StopInUpper);
    city.SecondsUntil([&] { return arrivedAt != 0; });
    CHECK(arrivedAt == city.Map().GetKeyPoint(eScenePointType::ElvatorDownPoint));
}

TEST_CASE("the lift with two doors comes when it is called, and lets the last one out first") {
    TestCity city;
    auto& lift = city.Map().Host().Find("Hotel")->AddChild("Cabin").Add<HotelElevatorPlus>();
    lift.ElevatorStart();
    city.Run(2);
    CHECK(lift.Status() == eElevatorStatus::StopInLower);

    std::vector<int> out;
    for (int i = 0; i < 3; ++i) {
        lift.TryAddDownGuest(BystanderAt(eScenePointType::GuestExit), [&out, i] { out.push_back(i); });
    }
    CHECK_FALSE(lift.IsDownDoorOpend());
    CHECK(city.SecondsUntil([&] { return lift.IsUpDoorOpend(); }) == Roughly(1));
    CHECK(city.SecondsUntil([&] { return lift.IsSomeoneInElevator(); }) == Roughly(0.8));

    bool isUp = false;
    lift.TryAddUpGuest(BystanderAt(eScenePointType::GuestEnter), [&] { isUp = true; });
    CHECK(city.SecondsUntil([&] { return out.size() == 1; }) == Roughly(0.8 + 1 + 0.8));
    CHECK(lift.IsSomeoneNeedUp());
    CHECK(city.SecondsUntil([&] { return !lift.IsSomeoneNeedUp(); }) == Roughly(0.6));
    CHECK(out == std::vector{2, 1, 0});

    SUBCASE("and rests with its door shut") {
        city.SecondsUntil([&] { return isUp; });
        city.Run(3);
        CHECK(lift.Status() == eElevatorStatus::StopInUpper);
        CHECK_FALSE(lift.IsUpDoorOpend());
    }
    SUBCASE("and a level's end stops its ride") {
        city.Run(1.2);
        lift.OnCleanLevel();
        city.Run(3);
        CHECK(lift.Status() == eElevatorStatus::StopInLower);
        CHECK_FALSE(isUp);
    }
}

// --- Cars and luggage -----------------------------------------------------------------------------------------------

TEST_CASE("a guest's car is parked and fetched again, or driven off when nobody comes") {
    TestCity city;
    Ref<Guest> guest = city.Admit({.IsDriving = true, .PetGroupId = TestCity::Dogs});  // who drives brings no pet
    city.WaitForGuest(CityState::CallParkingService);
    CHECK(city.Map().CarStop->Entity<ParkingEntity>()->IsCarGateOpening());
    Ref<HotelCar> car = guest->GuestCar;

    SUBCASE("parked") {
        city.PlayUntil([&] { return guest->Status == CityState::InRoom; });
        CHECK_FALSE(car);
        CHECK_FALSE(ClientMgr::Instance().Waiter->IsInService);
        city.PlayUntil([&] { return guest->Status == CityState::DriveExit; });
    }
    SUBCASE("left waiting") { city.WaitForGuest(CityState::DriveExit); }
    CHECK(guest->GuestCar);
    CHECK_FALSE(city.Level().HasParkingServiceNow);
    city.SecondsUntil([&] { return !guest; }, 8);
}

TEST_CASE("a guest waits at its door for its luggage, which nobody can throw away") {
    TestCity city;
    Ref<Guest> guest = city.Admit({.GroupId = TestCity::LuggageGuests, .IsTheGuestWithLuggage = true});
    Waiter& waiter = *ClientMgr::Instance().Waiter;
    city.PlayUntil([&] { return waiter.HaveItem(guest->Luggage->ItemId); });
    city.Click("LeftHand");
    city.Run(10);
    CHECK(waiter.HaveItem(guest->Luggage->ItemId));
    CHECK(guest->CAnimationName == "signal_without_bag");
    city.PlayUntil([&] { return !guest; });
}

// --- Pets -----------------------------------------------------------------------------------------------------------

TEST_CASE("a pet stays in the pen while its guest is in, and leaves with it by the lift") {
    struct Case {
        const char* Name;
        int Group, SlotCount;
        const char* Walk;
        std::vector<int> Places;
    };
    const Case cases[] = {
        {"dog", TestCity::Dogs, 0, "walk_dog", {71}},
        {"cat", TestCity::Cats, 0, "walk_cat", {73}},
        {"unicorn", TestCity::Unicorns, 0, "walk_dog", {74, 75, 76}},
        {"fetched after a game", TestCity::Dogs, 1, "walk_dog", {71}},
    };
    TestCity city;
    for (const Case& one : cases) {
        CAPTURE(std::string(one.Name));
        Ref<Guest> guest = city.Admit({.SlotCount = one.SlotCount, .PetGroupId = one.Group});
        Ref<GuestPet> pet = guest->Pet;
        city.PlayUntil([&] { return guest->CAnimationName == one.Walk; });
        CHECK(pet->Host().IsActive() == (one.Group != TestCity::Cats));
        city.PlayUntil([&] { return guest->Status == CityState::InRoom; });
        CHECK(pet->Host().IsActive());
        CHECK(std::ranges::count(one.Places, pet->CurrentPoint) == 1);
        city.PlayUntil([&] { return !guest || city.Lift().IsSomeoneInElevator(); });
        REQUIRE(guest);
        CHECK(guest->IsTakingPetNow());
        city.PlayUntil([&] { return !guest; });
        CHECK_FALSE(pet);
    }
}

TEST_CASE("pets take the free baskets, and order in turn") {
    TestCity city;
    PetFosterZoneComponent& zone = city.Foster();
    CHECK(zone.GetRandomPetToService() == zone.TheResidentPet);
    Ref<Guest> brief = city.Board(TestCity::Dogs, 1), lasting = city.Board(TestCity::Dogs, 3);
    CHECK(brief->Pet->CurrentPoint == 71);
    CHECK(brief->Pet->CAnimationName == "sit");
    CHECK(lasting->Pet->CurrentPoint == 72);

    CHECK(zone.GetRandomPetToService() == lasting->Pet);
    CHECK(zone.GetRandomPetToService() == brief->Pet);
    brief->CalledServiceCount = 1;
    CHECK(zone.GetRandomPetToService() == lasting->Pet);
    CHECK(zone.GetRandomPetToService() == lasting->Pet);
    lasting->CalledServiceCount = 3;
    CHECK(zone.GetRandomPetToService() == zone.TheResidentPet);

    Ref<GuestPet> third = city.Board(TestCity::Dogs)->Pet;
    int start = third->CurrentPoint;
    CHECK(zone.IsCommonPoint(start));
    city.SecondsUntil([&] { return third->CurrentPoint != start; });
    CHECK(zone.IsCommonPoint(third->CurrentPoint));
}

TEST_CASE("a pet's order") {
    TestCity city;
    PetFeedingZoneComponent& zone = city.Feeding();
    Ref<Guest> owner = city.Board(TestCity::Cats);
    PetFeedingZoneComponent::SetPetOrdersData({TestCity::PetFood}, {4, 4}, {9, 9});
    zone.OnLevelStart();
    CHECK(city.SecondsUntil([&] { return zone.IsCallingOrder(); }) == Roughly(4));
    CHECK(city.Level().GetFeedingPet() == Ref(owner->Pet->Host()));
    auto turnsYellow = [&] { return zone.NeedsIndicator->CurPatience() == 2; };

    SUBCASE("served in time delights it, and its guest waits for that") {
        owner->TriggerLeaveRoom();
        CHECK(owner->Status == CityState::InRoom);
        city.PlayUntil([&] { return !zone.IsCallingOrder(); });
        CHECK(owner->Pet->Host().Find("vfx_pet_hearts"));
        CHECK(owner->MissSmileCount == 0);
        CHECK(owner->Status == CityState::LeaveRoom);
    }
    SUBCASE("missed costs its guest one smile") {
        city.SecondsUntil([&] { return !zone.IsCallingOrder(); });
        CHECK(owner->MissSmileCount == 1);
        CHECK_FALSE(owner->Pet->IsInOrderService);
    }
    SUBCASE("holds up the end of the level, and nobody comes meanwhile") {
        owner->Status = CityState::Exiting;
        city.Level().IsUseTimelineConfig = false;
        city.Level().HotelTimelineInfos.clear();
        CHECK_FALSE(city.Level().CreateAndTriggerEnabel());
        CHECK_FALSE(city.Level().IsEnding);
        city.SecondsUntil([&] { return city.Level().IsEnding; });
        CHECK_FALSE(zone.IsCallingOrder());
    }
    SUBCASE("refilled gives the smile back") {
        city.SecondsUntil(turnsYellow);
        CHECK(owner->MissSmileCount == 1);
        city.Map().ResetPatienceAndSmile();
        CHECK(owner->MissSmileCount == 0);
    }
    SUBCASE("goes to another one when the pet is taken away") {
        city.ExpectError("正在订单中被带走");
        owner->TakePet();
        CHECK_FALSE(zone.IsCallingOrder());
        CHECK(city.SecondsUntil([&] { return zone.IsCallingOrder(); }, 3.1) > 1.9);
        CHECK(zone.CurServicePet() == city.Foster().TheResidentPet);
        CHECK(zone.CurNeedItem->ItemId == TestCity::PetFood);
    }
}

TEST_CASE("the check of tables names what pets, cars and guests with luggage would lack") {
    TestCity city;
    HotelConfigManager& tables = HotelConfigManager::Instance();
    HotelLevelConfig& first = *tables.GetHotelLevelConfigById(13001);
    first.PetOrderNum = 1;
    first.PetOrderIDArr = {TestCity::PetFood};
    first.PetTypeGroup = {9};
    tables.GetItemCofnigByGuestAwatar("man_reporter")->GuestAvatar = "man_tourist";
    city.Foster().UpgradeConfig()->PetPointCat = {99};
    auto map = UIRoot::LoadTemplet("TarvikMaps/Map13/Map13")->Make();
    for (auto& point : map->GetAll<PointNode>()) std::erase(point->Keys, "CarExit");

    std::string faults;
    for (const std::string& fault : FindMapFaults(*map, tables)) faults += fault + "\n";
    for (const char* words : {"level[0].PetOrderIDArr: nothing makes 204", "no pets in group 9", "there is no point 99",
                              "level[2].GuestDriveLimit: no point has the key CarExit",
                              "level[0].LuggageGuestGroup: man_reporter has no luggage"}) {
        CHECK_MESSAGE(faults.find(words) != faults.npos, words << " in " << faults);
    }
}

TEST_CASE("a pet that comes into the room is out of sight with its guest") {
    for (int pets : {TestCity::Dogs, TestCity::Cats}) {
        TestCity city;
        Ref<Guest> guest = city.Admit({.PetGroupId = pets});
        Ref<Node> carried = guest->Pet->Host().Parent();
        REQUIRE(city.RunUntil([&] { return guest->Status == CityState::WaitCheckIn; }));

        Ref<RoomComponent> room = city.Map().GetAllRooms().front();
        guest->SetPoint(room->PointNodeID());
        guest->SetInRoom(room);
        CHECK_FALSE(carried->IsActive());
        city.Frames(2);
        guest->LeaveRoom();
        CHECK(carried->IsActive());
    }
}

TEST_CASE("a pet's effect calls back after its time, unless it has been taken away with its hearts") {
    TestCity city;
    Ref<GuestPet> pet = city.Admit({.PetGroupId = TestCity::Dogs})->Pet;
    size_t parts = pet->Host().ChildCount();
    int ends = 0;
    auto show = [&](const char* effect) {
        return PetEffectManager::Create(pet->Host(), *pet->ossaController, effect, 0, true, [&] { ++ends; });
    };
    CHECK(show("unknown") == PetEffectManager::NoEffect);

    int cutShort = show("happy");
    CHECK(pet->Host().ChildCount() == parts + 1);
    PetEffectManager::Destroy(cutShort);
    city.Run(3);
    CHECK(pet->Host().ChildCount() == parts);
    CHECK(ends == 0);

    show("happy");
    CHECK(city.SecondsUntil([&] { return ends == 1; }) == Roughly(2));
}
