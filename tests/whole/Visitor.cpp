/*
 * Finds the way home by looking at the game in short glances and doing what is most pressing:
 * playing a running level, following a guide, or tapping the button that ranks best. GoHome drives
 * this loop until IsHomeFree has held for a whole second. The tries counted by name push a button
 * that leads nowhere behind the others; they are cleared when a way home begins and after a level
 * has been served. Steps go into a short log, which a failing test can show.
 */
#include "whole/Visitor.h"

#include <span>

#include "LongRun.h"
#include "engine/draw/Screen.h"
#include "events/savedog/DogPlayer.h"
#include "events/savedog/Model.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "level/Player.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/present/tips/TipBox.h"
#include "player/scene/CutSceneCtrl.h"
#include "services/plugins/house/HouseAdvert.h"
#include "ui/notices/NoticeController.h"
#include "ui/tasks/TaskSystem.h"

namespace {

// What is wanted stays the best for some tries: several events may warn of quitting, in windows of one name.
enum WayRank { Wanted = -16, WayOut = 1, WayOn = 2, Anywhere = 3, AnyButton = 12, PerTry = 4 };

// Parts of the names of buttons, in small letters.
constexpr std::string_view WordsOfQuitting[] = {"pausebutton", "exitbutton", "quit"};
constexpr std::string_view WordsOfWayOut[] = {"close", "skip", "later", "cancel", "nobutton", "return", "currentworld"};
constexpr std::string_view WordsOfWayOn[] = {"continue", "okbutton", "confirm",    "claim",      "collect",
                                             "agree",    "yes",      "playbutton", "buttonleft", "nextbutton"};

// Only the name is turned to small letters, so a word with a capital would not be found.
bool HasWordOf(std::string name, std::span<const std::string_view> words) {
    // The letter is taken as unsigned because tolower isn't defined for negative values, which
    // bytes above 127 have where char is signed.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
    return std::ranges::any_of(words, [&](std::string_view word) { return name.find(word) != name.npos; });
}

// Home's own buttons and the map of a level are in nobody's way; the room's are while a style is chosen.
bool IsOfBackground(const Node& node) {
    if (auto room = node.GetAbove<UIDecorationMainController>()) return room->Status() != DecoStatus::Decorating;
    Ref<UIWindow> window = node.GetAbove<UIWindow>();
    return node.Get<UIEventDispatcher>() || (window && (window->IsMap() || !window->IsUsedInTaskChokedEvent()));
}

Vec2 SizeOfScreen() { return Screen::Instance().Size(); }

bool IsOnScreen(Vec2 point) {
    return point.X >= 0 && point.Y >= 0 && point.X < SizeOfScreen().X && point.Y < SizeOfScreen().Y;
}

// The node needs a canvas above it, as the result of GetAbove is used unasked.
Vec2 PointOf(Node& node) { return node.GetAbove<Canvas>()->RootCanvas().LocalToScreen(node, node.Area().Center()); }

std::vector<Ref<Button>> ShownButtons() {
    auto buttons = World::Instance().SceneRoot().GetAll<Button>(false);
    std::ranges::copy(World::Instance().StayingRoot().GetAll<Button>(false), std::back_inserter(buttons));
    return buttons;
}

SceneType SceneNow() { return SceneFsm::HasInstance() ? SceneFsm::Instance().GetCurrSceneType() : SceneType::Non; }
// Rests on the order of SceneType: Home and whatever comes after it count as loaded.
bool IsLoaded() { return SceneNow() >= SceneType::Home; }

// What flies to a counter is gone in a moment; what stays has nobody who would take it away.
std::string LeftOverHome() {
    // Every name brings a space before it, so the list can follow directly on the last words of
    // GiveUp's message. Empty means that home is clear.
    std::string names;
    auto add = [&](Node& node) {
        Ref<UIWindow> window = node.Get<UIWindow>();
        bool isOfHome = node.Get<UIEventDispatcher>() || (window && !window->IsUsedInTaskChokedEvent());
        if (node.IsOn() && !isOfHome) names += " " + node.Name;
    };
    for (auto& node : UIRoot::Instance().mRoot->Children()) add(*node);
    for (auto& node : UIRoot::Instance().mRootCanvas->Host().Find("UIEffect")->Children()) add(*node);
    return names;
}

// A question whether to quit may have come just before it; an advert comes to who has been away.
bool IsGuideCovered() {
    // Looks at the middle of the screen alone; with nothing there, the guide counts as uncovered.
    auto hits = Input::Instance().HitTest(SizeOfScreen() / 2);
    return !hits.empty() && (hits.front()->GetAbove<NoticeController>() || hits.front()->GetAbove<HouseAdvert>());
}

bool IsGuideWaiting() {
    // Comes first so that the guides' managers aren't asked before the game has loaded.
    return IsLoaded() &&
           (HotelGameGuideManager::Instance().HasMask() || HotelWorldGuideManager::Instance().IsRunning()) &&
           !IsGuideCovered();
}

}  // namespace

void Visitor::GoHome() {
    constexpr double Glance = 0.2, Reading = 0.8, NextStepOfGuide = 4, Calm = 1, Patience = 150;
    constexpr int MostGuideSteps = 200;
    _tries.clear();
    double calmFor = 0, sinceTap = 0, searchedFor = 0;
    // Calm takes about five glances of 0.2 seconds in a row; a single one at which home isn't free
    // sets it back to 0.
    for (const int stepsBefore = _learner.Steps; calmFor < Calm;) {
        // A level that has been served starts the 150 seconds afresh, but not the count of guide
        // steps, so a guide that goes round in circles is still caught.
        if (searchedFor > Patience || _learner.Steps - stepsBefore > MostGuideSteps) GiveUp();
        if (PlayLevel()) searchedFor = sinceTap = 0;
        if (ShieldTheDog() || FollowGuide()) sinceTap = 0;
        calmFor = IsHomeFree() ? calmFor + Glance : 0;
        // While a world guide has something marked, a tap waits for 4 seconds of quiet in place of
        // 0.8, which leaves time for the guide's next step.
        bool isBetweenSteps = IsLoaded() && HotelWorldGuideManager::Instance().AnyMarked();
        // TryAWay stands last because it taps. When it finds nothing, sinceTap runs on and the
        // next glance tries again.
        if (calmFor == 0 && sinceTap >= (isBetweenSteps ? NextStepOfGuide : Reading) && TryAWay()) sinceTap = 0;
        Wait(Glance);
        sinceTap += Glance;
        searchedFor += Glance;
    }
}

bool Visitor::IsLevelRunning() {
    auto level = SceneNow() == SceneType::HotelGame ? ClientMgr::Instance().LevelCollection : nullptr;
    return level && level->IsStart && !level->IsPause;
}

bool Visitor::IsHomeFree() const {
    if (SceneNow() != SceneType::Home || CutSceneCtrl::IsPlaying() || IsGuideWaiting()) return false;
    const auto& queue = TaskSystem::Model::Instance();
    if (!queue.IsHomeFree() || queue.IsInCheckTask()) return false;
    DecoStatus room = UIDecorationMainController::CurrentStatus();
    if (room != DecoStatus::Waiting && room != DecoStatus::NeedClean) return false;
    auto home = UIMainGroupController::Instance();
    Ref<Node> play = _game.Find("BtnNextGoToLevel");
    // A play button that can be clicked isn't enough: something may still lie elsewhere on the
    // root or fly to a counter.
    return home && !home->IsUIOut() && play && _game.CanClick(*play) && LeftOverHome().empty();
}

bool Visitor::Press(std::string_view path, double seconds) {
    if (!_game.TryClick(path, seconds)) return false;
    Note("presses " + std::string(path));
    if (OnAction) OnAction();
    return true;
}

bool Visitor::PressInList(std::string_view path) {
    constexpr int MostTurnsOfWheel = 30;
    // Tries the press again after each turn of the wheel and gives up after 31 turns. The cell is
    // looked up anew every time, as its place changes with the list.
    for (int turns = 0; !Press(path); ++turns) {
        Ref<Node> cell = _game.Find(path);
        Ref<ScrollRect> list = cell ? cell->GetAbove<ScrollRect>() : nullptr;
        if (!list || turns > MostTurnsOfWheel) return false;
        const Vec2 middle = PointOf(list->Host()), away = PointOf(*cell) - middle;
        // In a vertical list with its middle at y 800, a cell at y 1100 is 300 off and comes
        // before, so the wheel turns by 1. In a horizontal one, a smaller x comes before.
        const bool isBefore = list->Vertical ? away.Y > 0 : away.X < 0;
        Input::Instance().Wheel(middle, isBefore ? 1 : -1);
        _game.Frames(3);
    }
    return true;
}

bool Visitor::FollowGuide() {
    if (!IsGuideWaiting()) return false;
    const int levelId = ClientMgr::Instance().CurLevelId();
    // With both kinds of guide up, the level's own is the one that is recorded.
    if (const auto& inLevel = HotelGameGuideManager::Instance(); inLevel.HasMask()) {
        // emplace leaves an earlier entry alone, so later steps of a guide don't change the level
        // of its first meeting. This is done before FollowStep, which may move on to another
        // guide.
        LevelGuides.emplace(inLevel.CurrentGuideId(), levelId);
        Note(Format("follows the level's guide {0}", inLevel.CurrentGuideId()));
    } else {
        HotelWorldGuideStepEnum guide = HotelWorldGuideManager::Instance().CurrentStep();
        WorldGuides.emplace(guide, levelId);
        Note(Format("follows the guide {0}", int(guide)));
    }
    _learner.FollowStep();
    if (OnAction) OnAction();
    return true;
}

// While a guide of the level lets the clock run, it waits for what it has asked for: other taps are of no use.
bool Visitor::PlayLevel() {
    auto isGuided = [] { return HotelGameGuideManager::Instance().IsRunning() || IsGuideWaiting(); };
    // Gives a guide 0.1 seconds to begin before any guest is served.
    if (QuitsLevels || !IsLevelRunning() || _game.RunUntil(isGuided, 0.1)) return false;
    Note("serves the guests");
    if (OnAction) OnAction();
    // True means that a guide has come up midway: the level isn't counted, and GoHome follows the
    // guide in the same glance. False with the level still running means that play is stuck.
    if (!Player(_game).PlayUntil(isGuided)) {
        if (IsLevelRunning()) GiveUp();
        ++LevelsPlayed;
    }
    // What comes after a level often has buttons of the same names as before it; old tries would
    // push them back.
    _tries.clear();
    return true;
}

// Its first level has no other way out; of the others, Close leads home.
bool Visitor::ShieldTheDog() {
    if (!IsLoaded() || !DogPlayer::CanDraw() || _game.Find("SaveDogMain/Root/CloseButton")) return false;
    Note("shields the dog");
    if (OnAction) OnAction();
    if (!Press("SuspendButton", 2)) return false;  // away with what others have drawn
    _game.Frames(2);
    DogPlayer(_game).Play(DogLines().at(SaveDog::Model::FirstLevel()).Wins);
    return true;
}

bool Visitor::TryAWay() {
    if (IsGuideWaiting() || (IsLevelRunning() && !QuitsLevels)) return false;
    std::vector<Way> ways = Ways();
    // A way out costs 1, then 5, 9 and 13, so a button without a known word, at 12, has its turn
    // after three tries of it. A wanted one starts at -16 and is tapped five times before a fresh
    // way out goes first. Among equals the earliest in the list wins.
    auto best =
        std::ranges::min_element(ways, {}, [&](const Way& way) { return way.Rank + _tries[way.Name] * PerTry; });
    if (best == ways.end()) return false;
    // Repeated taps on an open spot are noted once, or they would push the useful steps out of the
    // log.
    if (++_tries[best->Name] == 1 || best->Rank != Anywhere) Note("taps " + best->Name);
    // Without a slash, rfind gives npos, and adding 1 wraps it to 0: the whole name is taken.
    _learner.Picture(best->Name.substr(best->Name.rfind('/') + 1));
    _game.TapAt(best->Point);
    if (best->Rank != Anywhere && OnAction) OnAction();
    return true;
}

std::vector<Visitor::Way> Visitor::Ways() const {
    std::vector<Way> ways;
    for (const Ref<Button>& button : ShownButtons()) {
        Node& node = button->Host();
        // The first match decides: a name with both "close" and "confirm" is a way out. Words of
        // quitting count while levels are to be quit.
        WayRank rank = QuitsLevels && HasWordOf(node.Name, WordsOfQuitting) ? Wanted
                       : HasWordOf(node.Name, WordsOfWayOut)                ? WayOut
                       : HasWordOf(node.Name, WordsOfWayOn)                 ? WayOn
                                                                            : AnyButton;
        // Applies to names without a known word; a close button is kept even on the background.
        if (rank == AnyButton && IsOfBackground(node)) continue;
        if (_game.CanClick(node) && IsOnScreen(PointOf(node))) ways.push_back({node.Path(), PointOf(node), rank});
    }
    // A spot near the left edge at half the height: (80, 1000) on a screen of 1000 by 2000.
    const Vec2 aside{SizeOfScreen().X * 0.08f, SizeOfScreen().Y * 0.5f};
    auto hits = Input::Instance().HitTest(aside);
    const bool isTipShown =
        IsLoaded() && !UIRoot::Instance().mRoot->GetAll<TipBoxController>(false).empty();  // it goes at a tap anywhere
    if (!hits.empty() && (isTipShown || !IsOfBackground(*hits.front())))
        ways.push_back({hits.front()->Path(), aside, Anywhere});
    return ways;
}

// Downloads take the time of the machine, which goes by much more slowly than that of the game.
void Visitor::Wait(double seconds) {
    constexpr int Microseconds = 4000;
    _game.Run(seconds);
    // The pause is the same 4 milliseconds for each call, however many seconds of the game were
    // asked for.
    if (SceneNow() != SceneType::Home && SceneNow() != SceneType::HotelGame) usleep(Microseconds);
}

// --- What it tells when a test fails --------------------------------------------------------------------------------

void Visitor::Note(const std::string& step) {
    constexpr size_t Kept = 30;
    // Before the game has loaded, the step is noted with level 0.
    int levelId = IsLoaded() ? ClientMgr::Instance().CurLevelId() : 0;
    _steps.push_back(Format("{0} at {1} s: {2}", levelId, int(Clock::Instance().SinceStart()), step));
    if (std::getenv("HOTEL_STEPS")) std::fprintf(stderr, "%s\n", _steps.back().c_str());
    if (_steps.size() > Kept) _steps.pop_front();
}

std::string Visitor::LastSteps() const {
    std::string text = Format("seed {0}; the last steps:", LongRun::Seed());
    for (const std::string& step : _steps) text += "\n    " + step;
    return text;
}

void Visitor::GiveUp(const std::string& why) {
    // The process id keeps tests that run side by side from overwriting each other's picture.
    const std::string picture = std::filesystem::temp_directory_path() / Format("hotel-stuck-{0}.png", getpid());
    _game.Shot(picture);
    auto hits = Input::Instance().HitTest(SizeOfScreen() / 2);
    const auto& queue = TaskSystem::Model::Instance();
    auto home = UIMainGroupController::Instance();
    INFO("home's buttons are " << std::string(!home ? "closed" : home->IsUIOut() ? "out" : "in"));
    // FAIL throws, so nothing after a call of GiveUp runs; GoHome and PlayLevel rely on that. The
    // picture has to be taken before it.
    FAIL(why << "; see " << picture << ". On top lies " << (hits.empty() ? "nothing" : hits.front()->Path())
             << "; the queue is at '" << queue.CurrentTaskName() << "', held by " << queue.Holders()
             << "; the room's status is " << int(UIDecorationMainController::CurrentStatus()) << "; home is covered by"
             << LeftOverHome());
}
