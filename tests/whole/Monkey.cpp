#include "whole/Monkey.h"

#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "level/Player.h"
#include "net/APIManager.h"
#include "whole/Reach.h"

using Ferrunkit::Network::API::DeviceNetwork;

namespace {

std::string ToText(Vec2 point) { return Format("{0} {1}", int(point.X), int(point.Y)); }

}  // namespace

const Monkey::Move Monkey::Moves[] = {
    {500, &Monkey::PressControl}, {70, &Monkey::PressTwice}, {60, &Monkey::PressTwoAtOnce}, {30, &Monkey::PressAndHold},
    {120, &Monkey::TapAnywhere},  {70, &Monkey::Drag},       {15, &Monkey::Pinch},          {15, &Monkey::TurnWheel},
    {50, &Monkey::PressBack},     {30, &Monkey::Type},       {60, &Monkey::Serve},          {10, &Monkey::Resize},
    {10, &Monkey::LoseFocus},     {8, &Monkey::Minimise},    {20, &Monkey::SwitchNetwork},  {6, &Monkey::JumpClock},
    {1, &Monkey::StartAgain},
};

void Monkey::Romp(double seconds) {
    auto now = [this] { return _secondsOfEarlierStarts + Clock::Instance().SinceStart(); };
    for (const double end = now() + seconds; now() < end;) {
        MakeAMove();
        if (_game.Engine().Over()) StartAgain();
        Pause();
    }
    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
}

bool Monkey::DoesScreenTakeInput() const { return !TargetsInReach(_game).empty(); }

void Monkey::MakeAMove() {
    int all = 0;
    for (const Move& move : Moves) all += move.Weight;
    const Move* move = Moves;
    for (int drawn = _draws.Range(0, all); drawn >= move->Weight; ++move) drawn -= move->Weight;
    (this->*move->Make)();
}

// Mostly too short for what has been set going to end.
void Monkey::Pause() {
    constexpr int MostFrames[] = {2, 10, 10, 30, 30, 30, 60, 150};
    _game.Frames(_draws.Range(0, OneOf(MostFrames)));
}

// --- Fingers and keys -----------------------------------------------------------------------------------------------

Vec2 Monkey::AnyPoint() {
    return {_draws.Unit() * Screen::Instance().Size().X, _draws.Unit() * Screen::Instance().Size().Y};
}

Vec2 Monkey::ChooseControl(const std::string& deed) {
    std::vector<Target> targets = TargetsInReach(_game);
    if (targets.empty()) return AnyPoint();
    _draws.Shuffle(targets);
    auto chosen = targets.begin();
    if (Chance(0.6f)) chosen = std::ranges::min_element(targets, {}, [&](auto& one) { return _presses[one.Path]; });
    ++_presses[chosen->Path];
    _notes.Note(deed + " " + chosen->Path);
    return chosen->Point;
}

void Monkey::PressControl() { _game.TapAt(ChooseControl("presses")); }

void Monkey::PressTwice() {
    const Vec2 point = ChooseControl("presses twice");
    _game.TapAt(point);
    _game.Frames(_draws.Range(0, 6));
    _game.TapAt(point);
}

void Monkey::PressTwoAtOnce() {
    Input::Instance().Press(ChooseControl("presses with one finger"), 0);
    Input::Instance().Press(ChooseControl("and with another"), 1);
    _game.Frames(_draws.Range(1, 4));
    Input::Instance().Release(0);
    _game.Frames(_draws.Range(0, 4));
    Input::Instance().Release(1);
    _game.Frames(1);
}

// The screen may change under the finger.
void Monkey::PressAndHold() {
    Input::Instance().Press(ChooseControl("holds"));
    _game.Frames(_draws.Range(5, 80));
    if (Chance(0.3f)) PressBack();
    _game.Frames(_draws.Range(0, 20));
    Input::Instance().Release();
    _game.Frames(1);
}

void Monkey::TapAnywhere() {
    const Vec2 point = AnyPoint();
    _notes.Note("taps at " + ToText(point));
    _game.TapAt(point);
}

void Monkey::Slide(int finger, Vec2 from, Vec2 to, int frames) {
    Input::Instance().Press(from, finger);
    for (int frame = 1; frame <= frames; ++frame) {
        _game.Frames(1);
        Input::Instance().Move(from + (to - from) * (float(frame) / float(frames)), finger);
    }
    _game.Frames(1);
    Input::Instance().Release(finger);
    _game.Frames(1);
}

void Monkey::Drag() {
    const Vec2 from = Chance(0.5f) ? ChooseControl("takes hold of") : AnyPoint(), to = AnyPoint();
    _notes.Note("drags from " + ToText(from) + " to " + ToText(to));
    Slide(0, from, to, _draws.Range(1, 20));
}

void Monkey::Pinch() {
    const Vec2 held = AnyPoint(), from = AnyPoint(), to = AnyPoint();
    _notes.Note("holds " + ToText(held) + " and drags from " + ToText(from) + " to " + ToText(to));
    Input::Instance().Press(held);
    Slide(1, from, to, _draws.Range(1, 20));
    Input::Instance().Release();
    _game.Frames(1);
}

void Monkey::TurnWheel() {
    const Vec2 point = AnyPoint();
    _notes.Note("turns the wheel at " + ToText(point));
    Input::Instance().Wheel(point, _draws.Range(-20.f, 20.f));
    _game.Frames(1);
}

void Monkey::PressBack() {
    _notes.Note("presses the back key");
    _game.PressBack();
}

void Monkey::Type() {
    static const std::string Texts[] = {
        "Ada", " ", "{0} %s", "<color=#f00><b>", "\"\\", "Äß漢字🙂", std::string(400, 'W')};
    constexpr Key Keys[] = {Key::Enter, Key::Backspace, Key::Delete, Key::Left, Key::Home, Key::Tab};
    if (!Input::Instance().Selected()) return;
    const std::string& text = OneOf(Texts);
    _notes.Note("types " + text.substr(0, 20));
    Input::Instance().Type(text);
    _game.Frames(1);
    Input::Instance().Tap(OneOf(Keys));
    _game.Frames(1);
}

// By chance alone it would never see what follows a win.
void Monkey::Serve() {
    if (!Visitor::IsLevelRunning()) return;
    _notes.Note("serves the guests");
    Player(_game).PlayUntil([] { return !Visitor::IsLevelRunning(); }, _draws.Range(5.f, 120.f));
}

// --- The world outside ----------------------------------------------------------------------------------------------

void Monkey::Resize() {
    constexpr Vec2 Sizes[] = {{1334, 750}, {1920, 1080}, {1024, 768}, {2436, 1125}, {800, 450}};
    constexpr Vec2 OddSizes[] = {{750, 1334}, {1600, 200}, {1, 1}};
    if (Chance(0.3f)) {
        const Vec2 odd = OneOf(OddSizes);
        _notes.Note("resizes to " + ToText(odd));
        Screen::Instance().Resize(int(odd.X), int(odd.Y));
        _game.Frames(_draws.Range(1, 30));
    }
    const Vec2 size = OneOf(Sizes);
    _notes.Note("resizes to " + ToText(size));
    Screen::Instance().Resize(int(size.X), int(size.Y));
}

void Monkey::LoseFocus() {
    _notes.Note("looks at another window");
    World::Instance().TellFocus(false);
    Pause();
    World::Instance().TellFocus(true);
}

void Monkey::Minimise() {
    _notes.Note("minimises the window");
    World::Instance().TellFocus(false);
    World::Instance().TellPause(true);
    if (Chance(0.5f)) JumpClock();
    Pause();
    World::Instance().TellPause(false);
    World::Instance().TellFocus(true);
}

void Monkey::SwitchNetwork() {
    const bool isLost = Chance(0.3f);
    _notes.Note(isLost ? "the network goes" : "the network is there");
    DeviceNetwork::Instance().Status = isLost ? DeviceNetwork::None : DeviceNetwork::Local;
}

void Monkey::JumpClock() {
    constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
    constexpr int64_t Jumps[] = {Minute, 20 * Minute, 3 * Hour, Day, Day, 4 * Day, 40 * Day, -Minute, -Hour, -2 * Day};
    const int64_t seconds = OneOf(Jumps);
    _notes.Note(Format("the clock jumps by {0} s", seconds));
    _game.SkipSeconds(seconds);
}

void Monkey::StartAgain() {
    _notes.Note("quits and starts again");
    _secondsOfEarlierStarts += Clock::Instance().SinceStart();
    _game.Restart();
}
