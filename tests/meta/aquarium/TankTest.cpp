#include <algorithm>

#include "LongRun.h"
#include "engine/core/Random.h"
#include "engine/motion/Figure.h"
#include "meta/aquarium/TestAquarium.h"
#include "ui/window/UIRoot.h"

using A = TestAquarium;
using FishAndDeco::Deco;

namespace {

struct Swimming {
    float Speed = 0, RestingShare = 0;  // of a fish, on average
    Vec2 Farthest;
    float Lowest = 0;
    long MostResting = 0;
};

// Only the tank is run, so that a quarter of an hour, or a whole one, takes a moment.
Swimming WatchFish(int framesASecond) {
    const int seconds = LongRun::IsOn() ? 3600 : 900;
    const auto& fishes = A::Tank().Fishes();
    const float step = 1.f / float(framesASecond);
    double way = 0, rested = 0;
    Swimming seen;
    for (int frame = 0; frame < seconds * framesASecond; ++frame) {
        Clock::Instance().Step(step);
        for (const auto& fish : fishes) {
            Vec3 before = fish->Body()->Position();
            fish->Update(step);
            Vec3 now = fish->Body()->Position();
            way += Distance(before, now);
            seen.Lowest = std::min(seen.Lowest, now.Y);
            seen.Farthest = {std::max(seen.Farthest.X, std::abs(now.X)), std::max(seen.Farthest.Y, std::abs(now.Y))};
        }
        long resting = std::ranges::count_if(fishes, &FishAndDeco::Fish::IsResting);
        seen.MostResting = std::max(seen.MostResting, resting);
        rested += double(resting) * step;
    }
    seen.Speed = float(way / seconds / double(fishes.size()));
    seen.RestingShare = float(rested / seconds / double(fishes.size()));
    return seen;
}

Vec2 GripOf(const Deco& deco) { return *A::Tank().GetItemScreenPos(deco, {0, 0.3f, 0}); }

void DragThrough(TestGame& game, Vec2 from, std::initializer_list<Vec2> offsets) {
    Input::Instance().Press(from);
    game.Frames(1);
    for (Vec2 offset : offsets) {
        Input::Instance().Move(from + offset);
        game.Frames(1);
    }
    Input::Instance().Release();
    game.Frames(2);
}

}  // namespace

TEST_CASE("fish swim alike at 30, 60 and 144 frames a second, near the view, and at most two rest") {
    A game({.Prepare = [] { A::Aquarium().AddItem(A::Clown, 8); }});
    game.Enter();
    const Swimming usual = WatchFish(60);
    CHECK(usual.Speed > 0.3f);
    CHECK(usual.RestingShare > 0.05f);
    for (const Swimming& seen : {usual, WatchFish(30), WatchFish(144)}) {
        CHECK(std::abs(seen.Speed / usual.Speed - 1) < 0.08f);
        CHECK(std::abs(seen.RestingShare - usual.RestingShare) < 0.04f);
        CHECK(seen.MostResting == 2);
        CHECK(seen.Farthest.X < 6.5f);
        CHECK(seen.Farthest.Y < 4);
        CHECK(seen.Lowest > -2.1f);
    }
}

TEST_CASE("a tapped fish is named and can be taken out; a tap on the water lets go of it") {
    A game({.Prepare = [] { A::Aquarium().AddItem(A::Clown, 1); }});
    game.Enter();
    auto& fish = *A::Tank().Fishes().at(0);
    auto tapFish = [&] {
        REQUIRE(game.RunUntil([&] { return fish.Body()->Position().Flat().Length() < 1.2f; }, 200));
        game.TapAt(*A::Tank().GetItemScreenPos(fish));
        game.Run(0.4);
    };
    tapFish();
    CHECK(game.Text("ItemName/NameText") == "Clownfish");
    CHECK_FALSE(game.Find("PlusButton"));
    game.Picture("fish");

    game.TapAt({100, 300});
    game.Frames(2);
    CHECK_FALSE(fish.IsSelected());
    CHECK_FALSE(game.Find("ItemName"));

    tapFish();
    game.Click("BottomBar/PickButton");
    CHECK(A::Tank().Fishes().empty());
    CHECK(A::CountOf(A::Clown, FishAndDeco::InStorage) == 1);
    CHECK_FALSE(game.Find("ItemName"));
}

TEST_CASE("a decoration is dragged, sized and mirrored, and stands so at the next visit") {
    A game({.Prepare = [] { A::Aquarium().AddItem(A::Kelp, 1); }});
    game.Enter();
    Deco& kelp = *A::Tank().Decos().at(0);
    const Vec2 from = GripOf(kelp);
    DragThrough(game, from, {{20, 0}, {220, 60}});
    CHECK(Distance(GripOf(kelp), from + Vec2(200, 60)) < 1);
    CHECK_FALSE(kelp.IsSelected());
    auto isOutlined = [&] { return kelp.Body()->GetAll<FigureRenderer>().at(0)->Skin() == "outlined"; };
    game.TapAt({100, 300});
    game.Picture("deco_dragged");
    CHECK(isOutlined());

    game.TapAt(GripOf(kelp));
    for (int press = 1; press <= 6; ++press) {
        game.Click("PlusButton");
        CHECK(bool(game.Find("PlusButton/Gray")) == (press >= 5));
    }
    game.Click("InteractiveButton");
    game.Picture("deco");
    const Node& plate = *game.Find("ItemName/Plate");
    const Vec2 underName =
        UIRoot::Instance().mRootCanvas->WorldToScreen(plate.ToWorld({0, -plate.Size().Y / 2, 0}).Flat());
    CHECK(underName.Y > A::Tank().GetItemScreenPos(kelp, {0, kelp.Height(), 0})->Y);
    DragThrough(game, GripOf(kelp), {{-20, 0}, {-900, 0}});
    CHECK(GripOf(kelp).X == doctest::Approx(1334 * 0.05).epsilon(0.01));
    game.TapAt({700, 300});
    game.Frames(2);
    CHECK_FALSE(isOutlined());

    const Vec3 place = kelp.Body()->Position(), scale = kelp.Body()->LocalScale();
    CHECK(scale.X < 0);
    game.Restart();
    game.Enter();
    CHECK(Distance(A::Tank().Decos().at(0)->Body()->Position(), place) < 0.001f);
    CHECK(Distance(A::Tank().Decos().at(0)->Body()->LocalScale(), scale) < 0.001f);
}

TEST_CASE("what is granted during a visit dives into the tank that is shown, and never overfills it") {
    A game({.Prepare = [] { A::Aquarium().AddItem(A::Blue, A::LagoonCapacity - 1); }});
    game.Enter();
    A::Aquarium().AddItem(A::Clown, 2);
    A::Aquarium().AddItem(A::Shell, 1);
    CHECK(A::Tank().Fishes().size() == A::LagoonCapacity);
    CHECK(A::CountOf(A::Clown, A::Lagoon) == 1);
    CHECK(A::Tank().Decos().size() == 1);
    game.Run(0.7);
    CHECK(game.Text("ChoosePoolButton/Progress/Text") == "Full");

    game.Leave();  // with bubbles and the decoration still on their way
    CHECK_FALSE(A::Aquarium().ShownPool());
    game.Enter();
    CHECK(A::Tank().Fishes().size() == A::LagoonCapacity);
}

TEST_CASE("a retired fish or pool in the save keeps nobody out") {
    A game({.Prepare = [] {
        A::Aquarium().AddItem(A::Clown, 2);
        A::Saved().GetCurrentPutInFishDic(A::Lagoon).front().second->FishId = 999;
        A::Saved().SetUserSelectFishPool(7);
    }});
    game.ExpectError("999");
    game.Enter();
    CHECK(A::Tank().Id() == A::Lagoon);
    CHECK(A::Tank().Fishes().size() == 1);
}
