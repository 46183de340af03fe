/*
 * Sets the game up, drives it frame by frame and announces its end. The constructor sets the
 * folders before it opens the window, whose icon comes from the content. Run measures real time
 * and passes it to Frame, which takes the clock, input, world, layout and screen through one fixed
 * order. The wish to quit and the frame rate are static, shared with whoever calls the static
 * setters.
 */
#include "engine/Engine.h"

#include <chrono>
#include <thread>

#include "engine/content/Content.h"
#include "engine/core/Singleton.h"
#include "engine/data/Files.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Tween.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Routine.h"
#include "engine/scene/World.h"
#include "engine/sound/Audio.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"

static bool s_quit = false;
static int s_frameRate = 60;

Engine::Engine(const EngineOptions& options) : _options(options) {
    // Static values outlast an engine; without this, one made after a Quit would end at once.
    s_quit = false;
    s_frameRate = 60;
    if (!options.ContentFolder.empty()) Content::Instance().SetFolder(options.ContentFolder);
    if (!options.PlayerFolder.empty()) Files::SetFolder(Folder::Player, options.PlayerFolder);
    Screen& screen = Screen::Instance();
    screen.Resize(int(options.ScreenSize.X), int(options.ScreenSize.Y));
    // The screen already has its size, so only window and sound are left out.
    if (options.Headless) return;
    screen.Open(options.Title, Pixels::Decode(Content::Instance().Text(options.Icon)));
    AudioSource::OpenDevice();
}

Engine::~Engine() { EndGame(); }

void Engine::Frame(double seconds) {
    Clock& clock = Clock::Instance();
    World& world = World::Instance();
    Screen& screen = Screen::Instance();
    clock.Step(seconds);
    screen.ReadEvents();
    // Asking first avoids creating a client just to poll it.
    if (HttpClient::HasInstance()) HttpClient::Instance().Poll();
    world.ActivateScenes();
    while (clock.TakeFixedStep()) world.RunPass(Pass::Fixed);
    Input::Instance().Process();
    world.StartNew();
    world.RunPass(Pass::Frame);
    Routines::RunDue();
    Tween::RunAll();
    world.RunPass(Pass::Animate);
    world.RunPass(Pass::Late);
    world.DestroyPending();
    Canvas::FitAll();
    Layout::RebuildAll();
    screen.Present();
    Routines::RunEndOfFrame();
}

void Engine::Run(Delegate<bool()> goOn) {
    using namespace std::chrono;
    auto last = steady_clock::now(), due = last;
    // Looked at only between frames, so a frame in which someone quits still runs to its end.
    while (!s_quit && (!goOn || goOn())) {
        auto now = steady_clock::now();
        double seconds = duration<double>(now - last).count();
        last = now;
        Frame(std::min(seconds, 0.25) * _options.Speed);  // after a hang the game goes on where it was
        // The display holds frames back too. Whoever sleeps until the very end of one wakes just behind its beat, and
        // every few seconds misses one.
        nanoseconds frame(1'000'000'000 / s_frameRate);
        // A late frame moves the beat to now, so lost frames are not made up for in a rush.
        due = std::max(due + frame, now);
        std::this_thread::sleep_until(due - frame / 10);
    }
    Finish();
}

void Engine::Finish() { World::Instance().TellQuit(); }
// At least 1, because Run divides by it.
void Engine::SetFrameRate(int frames) { s_frameRate = std::max(frames, 1); }
void Engine::Quit() { s_quit = true; }
bool Engine::Over() const { return s_quit; }
