/*
 * Checks how guests leave a hotel by its vehicles: the pace, the number of seats, the waiting and
 * the behaviour in a pause. TestStop enters the hotel's first level, silences its timelines and
 * makes guests by hand. SendOff starts them on their way out, and SeeOff turns their disappearance
 * into a list of times that the tests compare.
 */
#include "config/world/WorldConfigModel.h"
#include "level/TestLevel.h"
#include "level/paths/PointNodeParent.h"
#include "level/vehicles/HotelCableCar.h"
#include "level/vehicles/MapVehicles.h"
#include "level/vehicles/Shuttle.h"
#include "level/vehicles/VehicleCheck.h"

namespace {

enum HotelWith { Taxis = 12, Cable = 21, Balloon = 22, FlyingCars = 31, Camels = 34, Raft = 43, Carts = 44, Heli = 53 };

// A hotel in a level without a clock, whose only guests are on their way out.
class TestStop : public TestLevel {
public:
    // Taxis, being 12, opens level 12001.
    explicit TestStop(HotelWith hotel) : TestLevel(hotel * 1000 + 1), _hotel(hotel) { Quieten(); }

    void Quieten() {
        REQUIRE(RunUntil([] { return Map().AllowClickDesk; }));
        // The group is saved before the timelines are overwritten below, because Lingerer needs it
        // for its guests. A newly entered level brings its own timelines, so Quieten has to run
        // again after each Enter.
        _plain = {.GroupId = Level().HotelTimelineInfos.front().GroupId};
        Level().IsUseTimelineConfig = true;
        Level().HotelTimelineInfos = {{.SpawnInterval = HotelLevelCollection::Never}};
        Level().SkiingGuestTimelines = Level().BathGuestTimelines = {};
    }
    template <class T>
    static T& The() {
        // The map must hold at least one T, since front() of an empty list is undefined.
        return *Map().Host().GetAll<T>().front();
    }
    static double Now() { return Clock::Instance().SinceStart(); }

    Ref<Guest> Lingerer() {  // who stands at the desk, and wants nothing
        using enum eScenePointType;
        Ref<Guest> guest = Map().CreateGuest(Level().UseNewGuestId(), Row(HotelTimelineConfig(_plain)), false);
        Level().CurrentGuestList.push_back(guest);
        // Whatever CreateGuest set going is stopped before the guest is placed, or it could still
        // move the guest away from the desk.
        guest->CancelWalk();
        guest->StopAllAsynAction();
        guest->SetPoint(Map().GetKeyPoint(Map().HasKeyPoint(ReceptionCheck) ? ReceptionCheck : CheckOut));
        return guest;
    }
    std::vector<Ref<Guest>> SendOff(int count) {
        std::vector<Ref<Guest>> guests;
        // All guests are made before the first one is sent, so that they set off together.
        for (int i = 0; i < count; ++i) guests.push_back(Lingerer());
        for (auto& guest : guests) {
            if (_hotel == Balloon) guest->GoToVehicle(ExitMapWay::TakeHotAirBalloon);
            if (_hotel != Balloon) guest->ToExitPoint();
        }
        return guests;
    }
    // When each has left the level, the earliest first.
    std::vector<double> SeeOff(std::vector<Ref<Guest>> guests) {
        std::vector<double> times;
        auto allAreGone = [&] {
            // A Ref compares equal to null once its guest is gone. Guests that vanish between two
            // checks are erased together and get the same time, so the result has one entry per
            // guest, in ascending order.
            times.insert(times.end(), std::erase(guests, nullptr), Now());
            return guests.empty();
        };
        REQUIRE(RunUntil(allAreGone, 150));
        return times;
    }

private:
    HotelWith _hotel;
    HotelTimelineConfig _plain;
};

std::vector<Vec3> PlacesOfVehicles() {
    std::vector<Vec3> places;
    for (auto& vehicle : MapVehicles::Instance().VehiclesInMap) {
        if (vehicle) places.push_back(vehicle->Host().LocalPosition());
    }
    return places;
}

}  // namespace

TEST_CASE("vehicles for one take a full line away at their own pace, and none is left over") {
    for (auto [hotel, gap] : {std::pair(Taxis, 4.2), {Camels, 3}, {Carts, 3}, {FlyingCars, 2.5}}) {
        CAPTURE(int(hotel));
        TestStop game(hotel);
        auto times = game.SeeOff(game.SendOff(7));
        // Neighbouring times must differ by the gap: with 4.2, departures at 10 and 14.2 pass, and
        // 10 and 14.4 don't.
        for (size_t i = 1; i < times.size(); ++i) CHECK(std::abs(times[i] - times[i - 1] - gap) < 0.15);
        game.Frames(2);
        CHECK(PlacesOfVehicles().empty());
    }
}

TEST_CASE("the helicopter takes four, and the fifth when it has flown off and come back") {
    TestStop game(Heli);
    game.Run(6);
    auto times = game.SeeOff(game.SendOff(5));
    CHECK(times[3] - times[0] < 3);
    // The first four go within three seconds of one another. The fifth has to wait for the next
    // flight, 13 seconds after the fourth.
    CHECK(std::abs(times[4] - times[3] - 13) < 0.15);
    CHECK_MESSAGE(!game.The<Helicopter>().IsAtTheDock, "nobody is left to wait for");
}

TEST_CASE("the raft waits for whoever is still in the hotel, unless it is full") {
    TestStop game(Raft);
    Shuttle& raft = game.The<BambooRaft>();
    int seats = int(raft.Host().Find("Seats")->ChildCount());
    Ref<Guest> lingerer = game.Lingerer();
    auto guests = game.SendOff(seats + 1);
    // The condition is never true, so this simply lets 90 seconds pass. By then a full raft has
    // gone in spite of the lingerer, and the one guest too many sits in a raft that stays at the
    // dock.
    game.RunUntil([] { return false; }, 90);
    CHECK(std::count(guests.begin(), guests.end(), nullptr) == seats);
    CHECK((raft.IsAtTheDock && raft.TheGuests.size() == 1));
    // With the lingerer out of the hotel there is nobody left to wait for, and the last guest can
    // leave.
    lingerer->Exit();
    game.SeeOff(guests);
}

TEST_CASE("the balloon waits five seconds for more guests, and for ever while it is empty") {
    TestStop game(Balloon);
    Shuttle& balloon = game.The<HotAirBalloon>();
    game.Lingerer();
    game.Run(30);
    CHECK(balloon.IsAtTheDock);
    auto guests = game.SendOff(1);
    REQUIRE(game.RunUntil([&] { return !balloon.TheGuests.empty(); }));
    // Counted from the moment the guest is aboard: still docked after 4.9 seconds, away after 5.1.
    game.Run(4.9);
    CHECK(balloon.IsAtTheDock);
    game.Run(0.2);
    CHECK_FALSE(balloon.IsAtTheDock);
    game.SeeOff(guests);
}

TEST_CASE("the cable car keeps its timetable, and takes all who wait, however many") {
    TestStop game(Cable);
    HotelCableCar& cabin = game.The<HotelCableCar>();
    // A departure is the moment when boarding closes. Waiting for it to be open first makes sure
    // that a second call finds the next departure and not the same one.
    auto runToDeparture = [&] {
        REQUIRE(game.RunUntil([&] { return cabin.CanGetOnNow; }));
        REQUIRE(game.RunUntil([&] { return !cabin.CanGetOnNow; }));
        return game.Now();
    };
    double departure = runToDeparture();
    auto guests = game.SendOff(8);
    CHECK(std::abs(runToDeparture() - departure - 13) < 0.1);
    CHECK(cabin.TheGuests.size() == 8);
    auto times = game.SeeOff(guests);
    // Eight guests vanish 0.02 seconds apart, which makes seven gaps, or 0.14 seconds from first
    // to last.
    CHECK(times.back() - times.front() == doctest::Approx(7 * 0.02));
}

TEST_CASE("every vehicle stands still in a pause, and one that a level leaves under way doesn't upset the next") {
    for (HotelWith hotel : {Taxis, Cable, Balloon, FlyingCars, Camels, Raft, Carts, Heli}) {
        CAPTURE(int(hotel));
        TestStop game(hotel);
        auto guests = game.SendOff(6);
        auto isTaken = [](const Ref<Guest>& guest) {
            // A guest counts as taken when it is gone, hidden, or placed below a vehicle in the
            // node tree, since vehicles differ in how they carry guests.
            return !guest || !guest->CRoot->IsOn() || guest->Host().GetAbove<Vehicle>();
        };
        REQUIRE(game.RunUntil([&] { return std::ranges::any_of(guests, isTaken); }, 60));
        // Gives the vehicle time to get under way, so that the pause and the quitting below catch
        // it in motion.
        game.Run(0.6);

        game.Level().Pause();
        game.Frames(2);
        auto places = PlacesOfVehicles();
        size_t onMap = game.Map().AllGuestsInMap.size();
        game.Run(20);
        CHECK(PlacesOfVehicles() == places);
        CHECK(game.Map().AllGuestsInMap.size() == onMap);

        game.Quit();
        StraightToLevel::Enter();
        REQUIRE(game.RunUntil([&] { return game.Level().IsStart; }));
        // The new level has timelines of its own, which must be silenced before three more guests
        // can be seen off undisturbed.
        game.Quieten();
        game.SeeOff(game.SendOff(3));
    }
}

TEST_CASE("a hotel that lacks its vehicle is told so by the check") {
    TestStop game(Heli);
    auto faults = [&](ExitMapWay way) {
        return FindVehicleFaults(game.Map().Host(), *game.Map().PointPath, Heli, way);
    };
    CHECK(faults(ExitMapWay::Helicopt).empty());
    CHECK(faults(ExitMapWay::TakePumpkinCart) ==
          std::vector<std::string>{"DefaultExitMapWay: there is no UI/TarvikMaps/Map53/PumpkinCart"});
    // Only the last fault is compared, as others may stand before it.
    CHECK(faults(ExitMapWay::ByCarter).back() == "no point has the key TaxiExit");
}

TEST_CASE("under the cherry trees a guest is seen riding its taxi, which takes longer") {
    TestStop stop(Taxis);
    WorldConfigModel::GetConfigMap(Taxis)->ActivityMapType = int(eMapMode::Sakura);
    Ref<Guest> guest = stop.SendOff(1).front();
    REQUIRE(stop.RunUntil([&] { return guest->Status == GuestServiceState::TakeVehicle; }, 60));
    double boarded = stop.Now();

    stop.Run(2);
    CHECK(guest->CRoot->IsActive());
    CHECK(guest->CAnimationName == "japan_sit");
    // One second and seven more from boarding to leaving. The tolerance is relative, and comes to
    // about 0.18 seconds here.
    CHECK(stop.SeeOff({guest}).front() - boarded == doctest::Approx(1 + 7).epsilon(0.02));
}
