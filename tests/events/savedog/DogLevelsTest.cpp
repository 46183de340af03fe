#include "engine/core/Random.h"
#include "engine/motion/Figure.h"
#include "engine/physics/Physics.h"
#include "events/savedog/DogPlayer.h"
#include "events/savedog/Model.h"
#include "events/savedog/play/Enemy.h"
#include "events/savedog/play/Goal.h"
#include "events/savedog/play/Line.h"
#include "ui/texts/LocalizationManager.h"

namespace {

using SaveDog::Entity;

// In a level of the dog, ready to draw.
struct DogLevel : TestGame {
    explicit DogLevel(int levelId) { Player.Enter(levelId); }

    static SaveDog::Game& Attempt() { return *SaveDog::Game::Instance(); }
    static Entity& Dog() { return *Attempt().Find(Entity::Type::Goal, {}); }
    static std::string Acting() { return Dog().GetComponent<SaveDog::OssaAnimation>()->CurAnimation(); }
    static std::vector<Vec2> BeesOut() {
        std::vector<Vec2> places;
        for (auto& entity : Attempt().entities) {
            if (entity->type == Entity::Type::Enemy && entity->Position().X > -100)
                places.push_back(entity->Position());
        }
        return places;
    }
    void Picture(const std::string& name) { TestGame::Picture("dog-" + name); }

    DogPlayer Player{*this};
};

const Stroke OutOfTheWay{{-8.5f, 3}, {-7.9f, 3}};

}  // namespace

TEST_CASE("each level of the dog is won by its line, and lost by the obvious one and without one") {
    DogLevel game(101);
    for (const auto& map : SaveDog::Model::MapList()) {
        for (const auto& level : SaveDog::Model::GetLevelListByMap(map->Id)) {
            const int id = level->Id;
            CAPTURE(id);
            const StoredLines& lines = DogLines().at(id);
            CHECK(Localized(Format("UI_savedog_riddle_{0}", id)).find("UI_savedog") == std::string::npos);
            for (int round = 0; round < 3; ++round) {  // the bees bounce otherwise each time
                game.Player.Retry(id);
                game.Player.Drag(lines.Wins);
                game.Player.Lift();
                game.Run(2.5);
                if (round == 0) game.Picture(std::to_string(id));
                CHECK_MESSAGE(game.Player.AwaitResult(), "the stored line");
                game.Player.Retry(id);
                CHECK_MESSAGE(!game.Player.Play(lines.Loses), "the obvious line");
            }
            game.Player.Retry(id);
            game.Attempt().Begin();
            CHECK_MESSAGE(!game.Player.AwaitResult(), "no line");
        }
    }
}

TEST_CASE("the same line and the same chance give the same end") {
    auto play = [] {
        DogLevel game(104);
        Random::Instance().Seed(7);
        game.Player.Play(DogLines().at(104).Wins);
        auto places = game.BeesOut();
        places.push_back(game.Dog().Position());
        return places;
    };
    auto first = play();
    CHECK(first.size() == 9);
    CHECK((play() == first));
}

TEST_CASE("an attempt waits for its line, lets the bees out one by one, and counts down to the win") {
    DogLevel game(104);
    Vec2 inTheAir = game.Dog().Position();
    game.Run(1);
    game.Player.Drag(DogLines().at(104).Wins);
    CHECK(game.Dog().Position() == inTheAir);
    CHECK(game.BeesOut().empty());
    CHECK(!game.Find("TimeText"));

    game.Player.Lift();
    game.Run(0.5);
    CHECK(game.BeesOut().size() == 3);
    CHECK(game.Dog().Position().Y < inTheAir.Y);
    CHECK(!game.Find("SaveDogMain/Root/TitleText"));
    game.Run(0.4);
    CHECK(game.Text("TimeText") == "7");
    CHECK(game.RunUntil([&] { return game.Acting() == "idle6"; }, 2));

    REQUIRE(game.Player.AwaitResult());
    CHECK(game.Text("TimeText") == "");
    game.Run(5);
    CHECK(game.Acting() == "idle4");
    CHECK(game.Dog().Host().Find("Effects/Hearts")->IsOn());
}

TEST_CASE("a bee comes at full speed, and bounces off slowly, swung by its distance from the dog") {
    DogLevel game(102);
    game.Player.Drag(DogLines().at(102).Wins);
    game.Player.Lift();
    Entity& bee = *game.Attempt().Host().FindDeep("Bee1")->Get<Entity>();
    const auto& mover = *bee.GetComponent<SaveDog::Movable>();
    auto flown = [&] {
        Vec2 before = bee.Position();
        game.Frames(1);
        return Distance(before, bee.Position()) / (mover.speed * Clock::FixedStep);
    };
    game.Frames(12);
    CHECK(flown() == doctest::Approx(2.1436).epsilon(0.01));

    REQUIRE(game.RunUntil([&] { return mover.TargetPosition.Length() > 50; }));
    Vec2 straight = bee.Position() - game.Dog().Position(), swung = mover.TargetPosition - game.Dog().Position();
    float degrees = (std::atan2(swung.Y, swung.X) - std::atan2(straight.Y, straight.X)) * ToDegrees;
    CHECK(degrees == doctest::Approx(-6 * straight.Length()).epsilon(0.02));
    CHECK(flown() == doctest::Approx(1).epsilon(0.02));
    game.Run(0.52);
    CHECK(mover.TargetPosition == game.Dog().Position());
}

TEST_CASE("the dog shows what has got it, and only water takes it out of the level") {
    struct Case {
        int Level;
        const char* Acting;
        bool Sinks;
    };
    DogLevel game(101);
    for (Case fate : {Case{101, "fail", false}, Case{206, "death", false}, Case{202, "death", true}}) {
        CAPTURE(fate.Level);
        game.Player.Retry(fate.Level);
        CHECK(!game.Player.Play(OutOfTheWay));
        float left = game.Attempt().countdown;
        game.Run(4);
        CHECK(game.Acting() == fate.Acting);
        CHECK(game.Dog().hp == 0);
        CHECK((game.Dog().Position().Y < -10) == fate.Sinks);
        CHECK(game.Attempt().countdown == left);
    }
}

TEST_CASE("a line goes around obstacles, and needs three points") {
    DogLevel game(103);
    const auto& points = game.Attempt().line->Points();

    game.Player.Drag({{-2, 0}});
    game.Frames(5);
    game.Player.Lift();
    game.Player.Drag({{0, 0}, {3, 0}});  // in the rock, then behind it
    game.Player.Lift();
    CHECK(points.size() == 1);

    Input::Instance().Press({10, 400}, 1);
    game.Player.Drag({{-2, 1}, {-2, 3}});
    Input::Instance().Release(1);
    game.Player.Lift();
    CHECK(points.size() == 1);

    game.Player.Drag({{-2, 2}});
    game.Player.Lift();
    CHECK(!game.Attempt().IsStarted);
    game.Player.Drag({{2, 2}});
    game.Player.Lift();
    CHECK(game.Attempt().IsStarted);
    CHECK(game.Attempt().line->GetComponent<Body>()->Outline().size() == 6);
    game.Player.Drag({{3, 3}, {4, 3}});
    CHECK(points.size() == 3);

    std::vector<Vec2> outline{{2, -0.1f}, {1, -0.1f}, {0, -0.1f}, {0, 0.1f}, {1, 0.1f}, {2, 0.1f}};
    CHECK((SaveDog::Line::GetColliderPath({{0, 0}, {1, 0}, {2, 0}}) == outline));
}

TEST_CASE("no line upsets the physics") {
    Random chance(3);
    auto make = [](int count, auto at) {
        Stroke points;
        for (int i = 0; i < count; ++i) points.push_back(at(float(i)));
        return points;
    };
    const std::map<std::string, Stroke> lines{
        {"a dot", make(3, [](float i) { return Vec2(2 + i * 2e-5f, 0); })},
        {"to and fro", make(200, [](float i) { return Vec2(int(i) % 2 ? 2 : -2, i * 1e-6f); })},
        {"a knot", make(2000, [](float i) { return Vec2(std::sin(i * 0.7f), std::cos(i * 1.1f)) * 0.3f; })},
        {"a spiral", make(10'000, [](float i) { return Vec2(std::sin(i / 99), std::cos(i / 99)) * (i / 4000); })},
        {"a scribble", make(10'000, [&](float) { return Vec2(chance.Range(-6.f, 6.f), chance.Range(-1.f, 4.f)); })},
    };
    DogLevel game(101);
    for (const auto& [name, points] : lines) {
        CAPTURE(name);
        game.Player.Retry(101);
        SaveDog::Line& line = *game.Attempt().line;
        for (Vec2 point : points) line.Draw(point);
        line.DrawFinish();
        game.Player.AwaitResult();
        CHECK(line.GetComponent<Body>()->HasCollider());
        CHECK(line.Position().Length() < 30);
        CHECK(game.Dog().Position().Length() < 15);
    }
}
