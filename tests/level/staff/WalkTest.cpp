/*
 * Drives the waiter over the map's points and watches where he is, how fast he goes and whom he
 * tells on arrival. The fixture takes the route from his starting point to a distant door and
 * counts calls of one shared callback. Tests then pause, stop, cancel or redirect the walk. What a
 * stop does depends on whether he is already on his last hop, which is why some tests first run up
 * to that hop.
 */
#include "level/TestLevel.h"
#include "level/facilities/HotelBaseComponent.h"
#include "level/paths/PointNodeParent.h"
#include "level/staff/Waiter.h"
#include "ui/figures/OssaController.h"

namespace {

// The first hotel, with a waiter who has nothing to do.
struct Walking : TestLevel {
    // The base class has entered the level by the time these members are set, and Start reads
    // Walker, so their order matters.
    Waiter& Walker = *ClientMgr::Instance().Waiter;
    int Start = Walker.CurrentPoint;
    int Far = Map().GetComponentByAreaID(7)->PointNodeID();  // a door, some hops away
    int Arrivals = 0;
    // Holds a pointer to this fixture, so a copy of the fixture would count on the original.
    Action Arrived = [this] { ++Arrivals; };

    Vec2 Place() const { return Walker.Host().LocalPosition().Flat(); }
    // Adds up the hops between neighbours; an empty path or a single point has length 0.
    float LengthOf(const std::vector<int>& path) const {
        float length = 0;
        for (size_t i = 1; i < path.size(); ++i) length += Map().GetTwoPointDistance(path[i - 1], path[i]);
        return length;
    }
    // CurrentPoint is the last point reached, so standing at the one before the end means that the
    // last hop has begun. The path needs more than two points, or that point would be Start and
    // the wait would end at once.
    void RunToLastHop() {
        std::vector<int> path = Walker.GetMovePath(Start, Far);
        REQUIRE(path.size() > 2);
        REQUIRE(RunUntil([&] { return Walker.CurrentPoint == path[path.size() - 2]; }));
    }
};

}  // namespace

TEST_CASE("a walk passes its via point once and keeps an even pace past all points") {
    Walking game;
    int via = game.Map().GetComponentByAreaID(3)->PointNodeID();
    std::vector<int> path = game.Walker.GetMovePath(game.Start, game.Far, via);
    // The two legs of the walk meet at via, and joining them must not list it twice.
    CHECK(std::ranges::count(path, via) == 1);

    REQUIRE(game.Walker.MoveViaPointTo(game.Far, via, game.Arrived));
    std::vector<int> passed{game.Start};
    float stride = game.Walker.CurrentSpeed * 0.02f, seconds = 0;
    for (; !game.Arrivals && seconds < 20; seconds += 0.02f) {
        Vec2 before = game.Place();
        game.Frames(1);
        // A frame may not cover more than one stride, also where a hop ends within it. A jump at a
        // point would show here.
        REQUIRE(Distance(before, game.Place()) <= stride + 0.01f);
        if (game.Walker.CurrentPoint != passed.back()) passed.push_back(game.Walker.CurrentPoint);
    }
    CHECK(passed == path);
    // The walk takes its length divided by its speed plus 0.05 seconds, give or take one frame of
    // 0.02.
    CHECK(std::abs(seconds - 0.05f - game.LengthOf(path) / game.Walker.CurrentSpeed) <= 0.021f);
    CHECK(game.Walker.StandsOn(game.Far));
    CHECK(game.Walker.CAnimationName == "idle");
    // Runs on to show that the arrival is not told a second time.
    game.Run(1);
    CHECK(game.Arrivals == 1);
}

TEST_CASE("a pause holds the walk, the figure and the delayed calls, and all go on afterwards") {
    Walking game;
    int calls = 0;
    game.Walker.MoveTo(game.Far, game.Arrived);
    // Due at 0.5 seconds and paused at 0.3, so it would fire during the pause if it kept its own
    // clock.
    game.Walker.DelayedCall(0.5f, [&] { ++calls; }, true);
    game.Run(0.3);
    CHECK(game.Walker.CAnimationName == "run");
    CHECK(game.Walker.ossaController->IsOrientationLeft());

    game.Walker.SetPause(true);
    auto figure = game.Walker.CRoot->Get<FigureGraphic>();
    Vec2 place = game.Place();
    float time = figure->Time();
    game.Run(3);
    CHECK(game.Place() == place);
    CHECK(figure->Time() == time);
    CHECK(calls == 0);

    game.Walker.SetPause(false);
    game.Run(3);
    CHECK(game.Arrivals == 1);
    CHECK(calls == 1);
}

TEST_CASE("a walk that is cut short") {
    Walking game;
    SUBCASE("before its last hop tells nobody") {
        game.Walker.MoveTo(game.Far, game.Arrived);
        game.Run(0.2);
        game.Walker.StopAllAsynAction();
        CHECK(game.Arrivals == 0);
        CHECK(game.Walker.CurrentPoint == game.Start);
    }
    SUBCASE("on its last hop arrives, but what the arrival begins is refused") {
        // Stopping on the last hop calls the arrival from inside StopAllAsynAction. A walk or a
        // delayed call begun there would outlive the stop, so neither may take effect; the
        // unchanged count after three more seconds proves it for both.
        game.Walker.MoveTo(game.Far, [&] {
            ++game.Arrivals;
            CHECK_FALSE(game.Walker.MoveTo(game.Start, game.Arrived));
            game.Walker.DelayedCall(0.1f, game.Arrived);
        });
        game.RunToLastHop();
        game.Walker.StopAllAsynAction();
        CHECK(game.Arrivals == 1);
    }
    SUBCASE("by cancelling tells nobody, even on its last hop") {
        game.Walker.MoveTo(game.Far, game.Arrived);
        game.RunToLastHop();
        game.Walker.CancelWalk();
        CHECK(game.Arrivals == 0);
    }
    int arrivals = game.Arrivals, point = game.Walker.CurrentPoint;
    Vec2 place = game.Place();
    game.Run(3);
    CHECK(game.Place() == place);
    CHECK(game.Arrivals == arrivals);
    // In each case he was stopped short of the door, even where the arrival was told.
    CHECK(point != game.Far);
    CHECK_FALSE(game.Walker.IsMoveing);

    // He stands beside his point now, and walks back to it instead of jumping there.
    game.Walker.MoveTo(point, game.Arrived);
    CHECK(game.Place() == place);
    game.Run(2);
    CHECK(game.Walker.StandsOn(point));
    CHECK(game.Arrivals == arrivals + 1);
}

TEST_CASE("an arrival can stop everything and set off again") {
    Walking game;
    game.Walker.MoveTo(game.Far, [&] {
        // This arrival comes at the end of a finished walk. Stopping everything must not tell it
        // again, which would call this lambda without end, and the new walk is accepted, unlike
        // one begun from within a stop.
        game.Walker.StopAllAsynAction();
        game.Walker.MoveTo(game.Start, game.Arrived);
    });
    game.Run(5);
    CHECK(game.Arrivals == 1);
    CHECK(game.Walker.StandsOn(game.Start));
}

TEST_CASE("a walk that leads nowhere says so, and one to where he stands arrives at once") {
    Walking game;
    game.ExpectError("无法获取从点");
    game.ExpectError("TaxiEnter");
    CHECK_FALSE(game.Walker.MoveTo(eScenePointType::GuestEnter, game.Arrived));
    CHECK_FALSE(game.Walker.MoveTo(eScenePointType::TaxiEnter, game.Arrived));
    CHECK(game.Arrivals == 0);
    CHECK(game.Walker.MoveTo(game.Start, game.Arrived));
    // No frame has passed: the callback runs inside MoveTo itself.
    CHECK(game.Arrivals == 1);
}

TEST_CASE("staff stop before a facility that keeps space, on foot and in straight flight") {
    Walking game;
    bool flies = false;
    double frame = TestEngine::Step;
    SUBCASE("on foot") {}
    // Frames of 0.25 seconds make strides long enough to overshoot the stopping place if the
    // distance were tested only after each step.
    SUBCASE("on foot, on a slow device") { frame = 0.25; }
    SUBCASE("flying") { flies = true; }
    game.Walker.IsUseFlyBooster = flies;
    auto room = game.Map().GetComponentByAreaID(7);
    Vec2 from = game.Place(), door = game.Map().GetPointPosById(game.Far);
    game.Walker.MoveTo(room, [&](Ref<HotelBaseComponent> reached) { game.Arrivals += reached == room; });
    game.Run(0.4);
    CHECK(game.Walker.CAnimationName == (flies ? "fly_run" : "run"));
    // In flight he is drawn above everything on the paths; on foot he must not be.
    CHECK((game.Walker.SortingOrder() == game.Map().MaxLayerInPath) == flies);
    for (double passed = 0; passed < 3; passed += frame) game.Engine().Frame(frame);
    CHECK(game.Arrivals == 1);
    CHECK(std::abs(Distance(game.Place(), door) - 60) < 0.1f);
    // On foot he stops within the last hop and does not reach the door's point, while a flight
    // sets the point although he hovers 60 short of it.
    CHECK((game.Walker.CurrentPoint == game.Far) == flies);
    // The two parts add up to the direct distance only if he is on the straight line between start
    // and door.
    if (flies) CHECK(Distance(from, game.Place()) + Distance(game.Place(), door) < Distance(from, door) + 0.1f);
}

TEST_CASE("an escalator carries faster, and afterwards he has his own pace again") {
    Walking game;
    std::vector<int> path = game.Walker.GetMovePath(game.Start, game.Far);
    // Makes an escalator of the first hop, so that he is on it at once and has left it by the last
    // hop.
    game.Map().ElevatorUpEnterPoint = path[0];
    game.Map().ElevatorUpExitPoint = path[1];
    game.Walker.MoveTo(game.Far);
    game.Run(0.1);
    CHECK(game.Walker.CurrentSpeed == game.Walker.NormalSpeed * 1.5f);
    game.RunToLastHop();
    CHECK(game.Walker.CurrentSpeed == game.Walker.NormalSpeed);
}
