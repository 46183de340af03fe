#include "events/savedog/DogPlayer.h"

#include "engine/draw/Camera.h"
#include "engine/ui/Pointer.h"
#include "events/savedog/Model.h"
#include "events/savedog/play/Game.h"
#include "events/savedog/views/LevelWindows.h"

// A part of an ellipse, by degrees from the right, against the clock.
static Stroke Arc(Vec2 center, Vec2 radius, int from, int to) {
    Stroke arc;
    for (int degrees = from; degrees <= to; degrees += 15) {
        float angle = float(degrees) * ToRadians;
        arc.push_back(center + radius * Vec2(std::cos(angle), std::sin(angle)));
    }
    return arc;
}

static Stroke Dome(Vec2 foot) { return Arc(foot, {1.3f, 1.5f}, 0, 180); }
static Stroke Ring(Vec2 center) { return Arc(center, {0.95f, 0.95f}, 0, 375); }

const std::map<int, StoredLines>& DogLines() {
    // clang-format off
    static const std::map<int, StoredLines> lines{
        {101, {Arc({0, -2.8f}, {1.5f, 1.65f}, 0, 180), {{-1, 0}, {0.4f, 0}}}},
        {102, {{{-3.5f, -0.6f}, {3.5f, -0.6f}}, {{-1.2f, -0.6f}, {0.2f, -0.6f}}}},
        {103, {{{-1.5f, -2.85f}, {-1.5f, 1.9f}, {1.5f, 1.9f}, {1.5f, -2.85f}}, {{1.5f, -2.85f}, {1.5f, 0}}}},
        {104, {{{-3.4f, -1.85f}, {1, -1.5f}, {1, 0.4f}, {0, 1}, {-1, 0.4f}, {-1, -1.5f}, {3.4f, -1.85f}},
               {{-3, -1.8f}, {3, -1.8f}}}},
        {105, {{{-0.6f, -2.4f}, {-0.6f, -0.9f}, {-0.85f, -0.4f}, {-0.7f, 0.4f}, {0, 0.7f}, {0.7f, 0.4f}, {0.85f, -0.4f},
                {0.6f, -0.9f}, {0.6f, -2.4f}},
               {{-1.5f, 0.7f}, {1.5f, 0.7f}}}},
        {106, {{{-4.4f, -0.75f}, {-2.8f, -0.75f}, {-2.8f, -2.85f}, {-4.4f, -2.85f}}, {{-0.6f, -2.85f}, {-0.6f, -1}}}},
        {107, {{{-4.2f, -0.2f}, {-3.9f, 0.8f}, {-2, 1.6f}, {-1.1f, 1}, {-1, -0.22f}, {1.5f, -1}},
               {{-3.1f, 0.5f}, {-2.8f, 1.4f}, {-2, 1.7f}, {-1, 1.1f}, {-0.9f, -0.25f}}}},
        {201, {{{0.7f, -4.25f}, {0.7f, -0.6f}}, Dome({3.2f, -2.85f})}},
        {202, {Arc({0, 0.25f}, {1.1f, 1.8f}, -90, 285), Ring({0, -0.6f})}},
        {203, {{{-2, 0.3f}, {2, 0.3f}, {2, 1}, {0.8f, 2.05f}, {-0.8f, 2.05f}, {-2, 1}, {-2, 0.2f}}, Dome({0, 0.95f})}},
        {204, {{{-4.3f, -0.35f}, {-4.1f, 0.9f}, {-3, 1.3f}, {-1, 0.6f}, {2.6f, -1}, {3.3f, -1.7f}, {3.4f, -2.85f}},
               Dome({2, -2.85f})}},
        {205, {{{-6.2f, -1.5f}, {-6.2f, 1}, {-5.6f, 1}, {-5.6f, -1.5f}, {-5, -1.5f}, {-5, 1}, {-4.4f, 1}, {-4.4f, -1.2f},
                {1.2f, -1.2f}, {1.4f, 0}, {2.2f, 0.3f}, {3, 0}, {3.2f, -1.2f}},
               Dome({2.2f, -1.2f})}},
        {206, {{{-2.6f, -2.85f}, {-0.9f, -0.5f}, {1, -0.4f}, {1, 1.3f}, {-1, 1.3f}, {-1, -0.4f}, {0.9f, -0.5f}, {2.6f, -2.85f}},
               Ring({0, 0.4f})}},
        {207, {Dome({0, 0.2f}), {{-1.5f, 0.3f}, {1.5f, 0.3f}}}},
    };
    // clang-format on
    return lines;
}

static bool IsShown(const char* window) { return UIManager::Instance().IsWindowOpen(window); }
static bool HasResult() { return IsShown(SaveDog::UISaveDogVictory::Path) || IsShown(SaveDog::UISaveDogFailed::Path); }

bool DogPlayer::CanDraw() {
    auto game = SaveDog::Game::Instance();
    return game && game->inputEnable && !game->IsStarted && !HasResult();
}

void DogPlayer::Enter(int levelId) {
    SaveDog::Model::Instance().EnterGame(levelId, true);
    REQUIRE(_game.RunUntil(&CanDraw));
}

void DogPlayer::Retry(int levelId) {
    for (const char* result : {SaveDog::UISaveDogVictory::Path, SaveDog::UISaveDogFailed::Path}) {
        UIManager::Instance().CloseWindow(result, true);
    }
    SaveDog::Model::Instance().Retry(levelId);
    _game.Frames(2);
}

void DogPlayer::Drag(const Stroke& stroke) {
    constexpr float StepLength = 0.3f;
    const Camera& camera = *SaveDog::Game::Instance()->mainCamera;
    Input::Instance().Press(camera.WorldToScreen(stroke.front()));
    _game.Frames(1);
    for (size_t i = 1; i < stroke.size(); ++i) {
        float steps = std::ceil(Distance(stroke[i - 1], stroke[i]) / StepLength);
        for (float step = 1; step <= steps; ++step) {
            Input::Instance().Move(camera.WorldToScreen(Lerp(stroke[i - 1], stroke[i], step / steps)));
            _game.Frames(1);
        }
    }
}

void DogPlayer::Lift() {
    Input::Instance().Release();
    _game.Frames(1);
}

bool DogPlayer::AwaitResult() {
    REQUIRE(_game.RunUntil(&HasResult));
    return IsShown(SaveDog::UISaveDogVictory::Path);
}

bool DogPlayer::Play(const Stroke& stroke) {
    Drag(stroke);
    Lift();
    return AwaitResult();
}
