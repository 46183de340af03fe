/*
 * Drives the game with random input, either wildly or with some sense. Romp repeats a step until
 * its time is up: a skilled act if the mood allows and the screen offers one, otherwise a move
 * drawn by weight from Moves, then a wait. Moves that press a control go through ChooseControl,
 * which favours the least worn one and tells Curiosity about it. Draws come from _draws and deeds
 * are noted through _notes, which gives a log of what was done.
 */
#include "whole/Monkey.h"

#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "events/coloring/Model.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/views/UIMainGaming.h"
#include "events/savedog/DogPlayer.h"
#include "events/savedog/Model.h"
#include "guide/HotelGameGuideManager.h"
#include "level/ClientMgr.h"
#include "level/Player.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/levelui/LossWarning.h"
#include "net/APIManager.h"
#include "whole/Reach.h"

using Ferrunkit::Network::API::DeviceNetwork;

namespace {

std::string ToText(Vec2 point) { return Format("{0} {1}", int(point.X), int(point.Y)); }

}  // namespace

// Each pair holds the weights for the two moods, indexed by _mood; 0 rules a move out. The first
// column adds up to 1090 and the second to 1035, so a plain press has a share of about 46% or 77%.
const Monkey::Move Monkey::Moves[] = {
    {{500, 800}, &Monkey::PressControl}, {{70, 10}, &Monkey::PressTwice},   {{60, 10}, &Monkey::PressTwoAtOnce},
    {{30, 10}, &Monkey::PressAndHold},   {{120, 40}, &Monkey::TapAnywhere}, {{70, 40}, &Monkey::Drag},
    {{15, 0}, &Monkey::Pinch},           {{15, 0}, &Monkey::TurnWheel},     {{15, 90}, &Monkey::Scroll},
    {{50, 5}, &Monkey::PressBack},       {{30, 30}, &Monkey::Type},         {{60, 0}, &Monkey::Serve},
    {{10, 0}, &Monkey::Resize},          {{10, 0}, &Monkey::LoseFocus},     {{8, 0}, &Monkey::Minimise},
    {{20, 0}, &Monkey::SwitchNetwork},   {{6, 0}, &Monkey::JumpClock},      {{1, 0}, &Monkey::StartAgain},
};

void Monkey::Romp(double seconds, Mood mood, const std::function<bool()>& until) {
    // The clock since the start begins anew with each restart, so the time of earlier starts is
    // added; otherwise every restart would prolong the romp.
    auto now = [this] { return _secondsOfEarlierStarts + Clock::Instance().SinceStart(); };
    _mood = mood;
    // The screen may have changed since the last romp, so the first press mustn't be taken for
    // what the last one led to.
    _curiosity.LoseTrack();
    // Time and goal are looked at only between steps, so a long step, such as a whole level, can
    // overrun the end.
    for (const double end = now() + seconds; now() < end && !(until && until());) {
        if (mood == Wild || !UseSkill()) MakeAMove();
        if (_game.Engine().Over()) StartAgain();
        if (mood == Wild) {
            Pause();
        } else {
            Ponder();
        }
    }
    // SwitchNetwork may have left the network lost, which would spill over into whatever the test
    // does next.
    DeviceNetwork::Instance().Status = DeviceNetwork::Local;
}

bool Monkey::DoesScreenTakeInput() const { return !TargetsInReach(_game).empty(); }

void Monkey::MakeAMove() {
    int all = 0;
    for (const Move& move : Moves) all += move.Weight[_mood];
    const Move* move = Moves;
    // With the first column, 575 passes 500 (75 left) and 70 (5 left) and stops at the third move,
    // as 5 is below 60. A weight of 0 is always passed over. The draw is below the sum, so the
    // walk ends within the table.
    for (int drawn = _draws.Range(0, all); drawn >= move->Weight[_mood]; ++move) drawn -= move->Weight[_mood];
    (this->*move->Make)();
}

// Until a window has come up, or what plays is over.
void Monkey::Ponder() {
    constexpr double Glance = 0.4;
    constexpr int MostGlances = 25;
    // The first glance is unconditional, giving the press time to take effect; with 25 more, it
    // waits about 10 seconds at most.
    _notes.Wait(Glance);
    for (int glances = 0; glances < MostGlances && !DoesScreenTakeInput(); ++glances) _notes.Wait(Glance);
    // Makes half of the levels wins, 30% (0.5 * 0.6) left through the pause window and 20% losses.
    if (Visitor::IsLevelRunning()) SeeLevelThrough(Chance(0.5f) ? Win : Chance(0.6f) ? Pausing : Loss);
}

// Mostly too short for what has been set going to end.
void Monkey::Pause() {
    constexpr int MostFrames[] = {2, 10, 10, 30, 30, 30, 60, 150};
    // First draws a limit, then a length below it, so short waits prevail: none at all is
    // possible, 149 frames is the most.
    _game.Frames(_draws.Range(0, OneOf(MostFrames)));
}

// --- Fingers and keys -----------------------------------------------------------------------------------------------

Vec2 Monkey::AnyPoint() {
    // Braces fix the order of the two draws, x before y, so the same state of _draws gives the
    // same point whatever the compiler.
    return {_draws.Unit() * Screen::Instance().Size().X, _draws.Unit() * Screen::Instance().Size().Y};
}

Vec2 Monkey::ChooseControl(const std::string& deed) {
    std::vector<Target> targets = TargetsInReach(_game);
    if (targets.empty()) return AnyPoint();
    // LeastWorn takes the first of equals, so without shuffling, untouched controls would always
    // be tried in the same order. It also makes front() a random pick.
    _draws.Shuffle(targets);
    const Target& chosen = Chance(_mood == Wild ? 0.6f : 0.95f) ? _curiosity.LeastWorn(targets) : targets.front();
    // The targets are those from before the press: they show where the previous press has led. The
    // wild mood only counts presses, since its other moves would falsify such links.
    if (_mood == Curious) _curiosity.NotePress(chosen, targets);
    if (_mood == Wild) _curiosity.NoteBlindPress(chosen);
    _notes.Note(deed + " " + chosen.Path);
    return chosen.Point;
}

void Monkey::PressControl() { _game.TapAt(ChooseControl("presses")); }

void Monkey::PressTwice() {
    const Vec2 point = ChooseControl("presses twice");
    _game.TapAt(point);
    _game.Frames(_draws.Range(0, 6));
    // The same point again, even if the first tap has put something else there.
    _game.TapAt(point);
}

void Monkey::PressTwoAtOnce() {
    Input::Instance().Press(ChooseControl("presses with one finger"), 0);
    // No frame passes between the two choices, so both fingers go down on the same screen.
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

// Moves in equal parts and ends exactly on the target: 4 frames give 1/4, 1/2, 3/4 and 1. It needs
// at least one frame, or the finger would never move. The frame before the release lets the game
// see the final position first.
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
    // Slide moves finger 1 and lifts it while the other finger stays down.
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

// Over a control, since that is where lists are.
void Monkey::Scroll() {
    const std::vector<Target> targets = TargetsInReach(_game);
    // With no targets there would be no index to draw.
    if (targets.empty()) return;
    const Target& target = targets[size_t(_draws.Range(0, int(targets.size())))];
    _notes.Note("scrolls at " + target.Path);
    Input::Instance().Wheel(target.Point, _draws.Range(-6.f, 5.f));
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
    // Shortens the long text in the notes. The cut counts bytes, but the one text with wide
    // characters has 14, so no character is split.
    _notes.Note("types " + text.substr(0, 20));
    Input::Instance().Type(text);
    _game.Frames(1);
    Input::Instance().Tap(OneOf(Keys));
    _game.Frames(1);
}

// --- What takes skill -----------------------------------------------------------------------------------------------

// By chance alone it would never see what follows a win.
void Monkey::Serve() {
    if (!Visitor::IsLevelRunning()) return;
    _notes.Note("serves the guests");
    Player(_game).PlayUntil([] { return !Visitor::IsLevelRunning(); }, _draws.Range(5.f, 120.f));
}

bool Monkey::UseSkill() {
    // One skill at most per step, the guide first. The chances leave some steps on the same
    // screens to ordinary moves.
    return _notes.FollowGuide() || (Chance(0.6f) && ShieldTheDog()) || (Chance(0.2f) && Paint());
}

void Monkey::GoToWork(Outcome outcome) {
    constexpr double Moment = 3, Loading = 10;
    if (!_notes.Press("BtnNextGoToLevel", Moment) || !_notes.Press("PlayButtonGroup", Moment)) return;
    // A level that doesn't start in time is left to the following steps.
    if (_game.RunUntil(&Visitor::IsLevelRunning, Loading)) SeeLevelThrough(outcome);
}

// It buys no upgrades, so most of its wins are given to it.
void Monkey::SeeLevelThrough(Outcome outcome) {
    constexpr double LongestLevel = 240;
    // A guide that steps in also ends the playing, so that FollowGuide can take over in the next
    // step.
    auto isOver = [] { return !Visitor::IsLevelRunning() || HotelGameGuideManager::Instance().IsRunning(); };
    _curiosity.LoseTrack();
    const auto isWarned = [](auto turn) { return LossWarning::First(turn) != nullptr; };
    // The warning shows up on declining to go on but not on quitting, so only a lost level can
    // bring it up.
    const bool onlyLossWarns = isWarned(&LossWarning::OnDecline) && !isWarned(&LossWarning::OnQuit);
    if (outcome == Loss || (SeeksWarning() && onlyLossWarns)) {
        _notes.Note("lets the guests wait");
        _game.RunUntil(isOver, LongestLevel);
        return;
    }
    _notes.Note("serves the guests for a while");
    Player(_game).PlayUntil(isOver, outcome == Win ? _draws.Range(2.f, 30.f) : _draws.Range(20.f, 40.f));
    const bool leaves = outcome == Pausing || SeeksWarning();
    // Plays on until quitting would bring up the warning, as leaving earlier wouldn't show it.
    if (SeeksWarning())
        Player(_game).PlayUntil([&] { return isOver() || isWarned(&LossWarning::OnQuit); }, LongestLevel);
    // When leaving, the pause window stays open for the next steps to deal with. If its button
    // can't be pressed, the level ends with the given win instead.
    if (isOver() || (leaves && _notes.Press("PauseButton", 1))) return;
    _notes.Note("is given the win");
    ClientMgr::Instance().LevelCollection->DebugComplete();
}

bool Monkey::Paint() {
    auto& studio = EventColor::Model::Instance();
    auto canPaint = [&] { return TestGame::Window(EventColor::UIMainGaming::Path) && studio.CanTouch(); };
    if (!canPaint()) return false;
    _notes.Note("paints");
    const std::vector<int> painted = studio.GetStorageLevelData(studio.CurrentLevelId);
    // Regions are numbered from 1 until one has no place. Whether painting is possible is asked
    // before each tap, since the last one may have finished the picture or opened a window.
    for (int region = 1; canPaint() && studio.Pigment() > 0; ++region) {
        auto place = studio.ColorSubModel->ScreenPlaceOf(region);
        if (!place) break;
        if (std::ranges::find(painted, region) == painted.end()) _game.TapAt(*place);
    }
    return true;
}

bool Monkey::ShieldTheDog() {
    if (!DogPlayer::CanDraw()) return false;
    const auto next = SaveDog::Model::CurLevel();  // on any other level its lines are just lines
    // With no current level the lines of the first are used; at() throws for a level that has
    // none.
    const StoredLines& lines = DogLines().at(next ? next->Id : SaveDog::Model::FirstLevel());
    _notes.Note("draws a line for the dog");
    DogPlayer player(_game);
    player.Drag(Chance(0.7f) ? lines.Wins : lines.Loses);
    player.Lift();
    _game.Run(_draws.Range(1.f, 20.f));
    return true;
}

// --- The world outside ----------------------------------------------------------------------------------------------

void Monkey::Resize() {
    constexpr Vec2 Sizes[] = {{1334, 750}, {1920, 1080}, {1024, 768}, {2436, 1125}, {800, 450}};
    constexpr Vec2 OddSizes[] = {{750, 1334}, {1600, 200}, {1, 1}};
    // An odd size lasts at most 29 frames and is followed by a usual one, so later moves never
    // have to work on a screen of one pixel.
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
    // The clock jumps while the game is paused, as it would for somebody who comes back later.
    // Pause and focus are then undone in reverse order.
    if (Chance(0.5f)) JumpClock();
    Pause();
    World::Instance().TellPause(false);
    World::Instance().TellFocus(true);
}

void Monkey::SwitchNetwork() {
    const bool isLost = Chance(0.3f);
    _notes.Note(isLost ? "the network goes" : "the network is there");
    // Drawn without regard to the present state, and it lasts until the next draw or the end of
    // the romp.
    DeviceNetwork::Instance().Status = isLost ? DeviceNetwork::None : DeviceNetwork::Local;
}

void Monkey::JumpClock() {
    constexpr int64_t Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;
    constexpr int64_t Jumps[] = {Minute, 20 * Minute, 3 * Hour, Day, Day, 4 * Day, 40 * Day, -Minute, -Hour, -2 * Day};
    const int64_t seconds = OneOf(Jumps);
    // Refuses jumps of a day or more in either direction; three hours forward or one hour back
    // remain possible.
    if (KeepsToTheDay && std::abs(seconds) >= Day) return;
    _notes.Note(Format("the clock jumps by {0} s", seconds));
    _game.SkipSeconds(seconds);
}

void Monkey::StartAgain() { ComeBackAfter(0); }

void Monkey::ComeBackAfter(int64_t seconds) {
    _notes.Note(Format("quits, and starts again after {0} s", seconds));
    // Must come before the restart, which sets this clock back: after 25 of 40 seconds, Romp then
    // still has 15 to go.
    _secondsOfEarlierStarts += Clock::Instance().SinceStart();
    _game.Restart(seconds);
}
