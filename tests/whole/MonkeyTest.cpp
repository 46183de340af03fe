// A monkey is let loose on saves from all along the way, and on all days of the calendar.
#include <atomic>
#include <set>
#include <sstream>
#include <thread>

#include "LongRun.h"
#include "app/platform/PlatformBridge.h"
#include "debug/cheats/DebugModel.h"
#include "engine/draw/Screen.h"
#include "events/common/frame/Model.h"
#include "events/common/offers/Event.h"
#include "guide/HotelGameGuideManager.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/level/HotelGGConfigManager.h"
#include "guide/overlay/GuideOverlays.h"
#include "guide/world/HotelWorldGuideData.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/home/entrances/UIEntranceAreaMerge.h"
#include "net/server/EventCalendar.h"
#include "player/wallet/Currencies.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Monkey.h"
#include "whole/Outings.h"
#include "whole/WindowList.h"

namespace {

// Opens no browser, and leaves the clipboard alone.
struct MonkeyProofMachine : Ferrunkit::PlatformBridge {
    // The answer is fixed, so an outing does not hang on whether the machine that runs it is
    // connected.
    bool IsNetworkReachable() override { return true; }
    bool OpenPage(const std::string&) override { return true; }
    void Copy(const std::string&) override {}
    std::string Paste() override { return ""; }
};

// The name of a balance that is below zero; "" when there is none.
std::string Overdrawn() {
    // Returns at the first balance found below zero, so the order only decides which one is named
    // when there are several.
    if (HotelDiamondModel::Instance().DiamondNumber() < 0) return "diamonds";
    if (StarModel::Instance().StarNumber() < 0) return "stars";
    if (MagicWandModel::Instance().MagicWandNumber() < 0) return "wands";
    if (Save::Hotel().EnergyData.GetValue() < 0) return "energy";
    for (const auto& [worldId, coins] : Save::Hotel().CoinData) {
        if (coins->GetValue() < 0) return Format("the coins of world {0}", worldId);
    }
    for (const auto& [itemId, count] : Save::Hotel().ItemData) {
        if (count < 0) return Format("item {0}", itemId);
    }
    return "";
}

// A guide veils the screen, and clicks go through its veil.
bool IsGuideOpenToClicks() {
    const HotelWorldGuideData* atHome = HotelWorldGuideManager::Instance().ShownStep();
    const Row<HotelGGStep> inLevel = HotelGameGuideManager::Instance().CurrentStep();
    // Either step may be null. A step without a mask draws no veil, so only masked ones are looked
    // into further.
    if (!(atHome && atHome->showMask) && !(inLevel && inLevel->HasMask)) return false;
    // The middle of the screen stands for all of it: when no node hit there lies under the
    // GuideOverlays, a click would reach whatever is beneath the veil.
    return std::ranges::none_of(Input::Instance().HitTest(Screen::Instance().Size() / 2),
                                [](const Ref<Node>& hit) { return bool(hit->GetAbove<GuideOverlays>()); });
}

constexpr int64_t Hour = 3600, Day = 24 * Hour;
// A process that plays one outing prints this before each window, and CheckReports picks those
// lines out again. It must stay a literal, since printf gets its data() and needs the closing
// zero.
constexpr std::string_view MetMark = "met: ";

// One game: the monkey romps and is stopped, again and again.
class Outing {
public:
    // A start that happens while _game is still being constructed can't use Engine() yet. So
    // _isBegun is false until the body, which calls WatchFrames itself, and later starts do it in
    // OnStart. The inverted seed gives the outing draws that differ from the monkey's, though both
    // follow from one number.
    Outing(const OutingPlan& plan, uint64_t seed)
        : _plan(plan),
          _game(plan.LevelId, {.BeforeEachStart = [this] { OnStart(); }, .Seed = seed}),
          _monkey(_game, _visitor, seed),
          _draws(~seed) {
        _isBegun = true;
        WatchFrames();
        _visitor.QuitsLevels = true;
        _monkey.KeepsToTheDay = !plan.Days.empty();
        // Holds until the sought windows ending in Warning or Failed have been met; from then on
        // the monkey need not leave or lose levels for them.
        _monkey.SeeksWarning = [this] { return !_plan.Event.empty() && IsSeeking("Warning", "Failed"); };
        if (plan.Diamonds > 0) HotelDiamondModel::Instance().SetDiamondNumber(plan.Diamonds);
    }

    void Play() {
        INFO(_visitor.LastSteps());
        // A plan without days is one stretch of romps, and a share of 0 makes all of them Wild.
        if (_plan.Days.empty()) return RompFor(_plan.Seconds, 0);
        Stop();
        if (_plan.Prepare) _plan.Prepare();
        constexpr int MostOvertime = 8;
        // The last day but one, or the only one: {0, 4, 8} gives 4, and {0} gives 0. This is the
        // day that may get overtime.
        const int longDay = _plan.Days[std::max<size_t>(_plan.Days.size(), 2) - 2];
        int today = 0;
        for (const int day : _plan.Days) {
            CAPTURE(day);
            // Days count from the start of the plan, so only the difference is slept through: {0,
            // 9, 10} dozes for 9 days and then for 1.
            if (day > 0) DozeOff(Day * (day - std::exchange(today, day)));
            _monkey.ComeBackAfter(day == 0 ? 2 * Hour : 0);
            PlayADay(day);
            // Overtime adds up to eight rounds without dozing in between, and ends once no sought
            // window is missing. The growing number only changes whether the third level is lost
            // or paused: day 4 pauses, its first extra round counts as 5 and loses.
            for (int more = 0; day == longDay && more < MostOvertime && IsSeeking(); ++more) PlayADay(day + more + 1);
        }
        // Going past the last day lets what is still open run out under the monkey's fingers.
        DozeOff(2 * Day);
    }

    std::set<std::string> Windows;  // the templates of those that have been shown

private:
    void OnStart() {
        Ferrunkit::PlatformBridge::Use(std::make_unique<MonkeyProofMachine>());
        if (_isBegun) WatchFrames();
        // The flag is raised at the first start even without a FirstDay. Later starts must not set
        // the clock back, or the days slept through would be lost.
        if (!std::exchange(_isClockSet, true) && _plan.FirstDay) GoToDay(*_plan.FirstDay);
        if (HasHaunt()) ListOnly(_plan.Event);
    }
    // Each row is a copy, so the calendar stays whole while it is walked and is replaced at the
    // end. InChain is removed from the copies, as the other rows it could refer to are dropped.
    static void ListOnly(const std::string& type) {
        auto& calendar = Ferrunkit::Network::EventCalendar::Instance();
        Json rows = Json::Array();
        for (Json row : std::as_const(calendar.Rows)) {
            row.Remove("InChain");
            if (row["ActivityType"].Text() == type) rows.Add(std::move(row));
        }
        calendar.Rows = std::move(rows);
    }
    static void GoToDay(int day) {
        constexpr int64_t StartOfRound = 19'710;  // days since 1970
        // One hour past midnight UTC, in milliseconds. Day 6 becomes (19716 * 86400 + 3600) *
        // 1000, which needs the 64 bits of Day and StartOfRound.
        Clock::Instance().SetUtc(((StartOfRound + day) * Day + Hour) * 1000);
    }
    void WatchFrames() {
        _game.Engine().AfterFrame = [this] { AfterFrame(); };
    }

    // Counts time in steps of the engine, not by the wall clock, so RompFor plays the same stretch
    // on a slow machine. FAIL ends the test case at the first bad frame.
    void AfterFrame() {
        _seconds += TestEngine::Step;
        if (const std::string balance = Overdrawn(); !balance.empty()) FAIL("below zero: " << balance);
        if (IsGuideOpenToClicks()) FAIL("clicks go through the veil of a guide");
        // Looked at after each frame, so a window that is open only briefly counts too. Only
        // direct children of the root that are on are considered.
        for (const auto& node : UIRoot::Instance().mRoot->Children()) {
            if (auto window = node->IsOn() ? node->Get<UIWindow>() : nullptr) Windows.insert(window->WindowName);
        }
    }

    // Time goes by while windows are open, and with it their events.
    void DozeOff(int64_t seconds) {
        constexpr float LongestRomp = 12;
        GoToHaunt();
        _monkey.Romp(_draws.Range(0.f, LongestRomp), Monkey::Curious);
        _visitor.Note(Format("dozes off for {0} s", seconds));
        // There is no Stop before the clock moves, because it would go home and close the very
        // windows that should be open now.
        _game.SkipSeconds(seconds);
        _monkey.Romp(_draws.Range(0.f, LongestRomp), Monkey::Wild);
        Stop();
    }

    void PlayADay(int day) {
        using enum Monkey::Outcome;
        constexpr double AfterLevel = 8;
        constexpr float ShareOfCurious = 0.7f;
        // Even days end with a paused level and odd ones with a lost one, so both come up over
        // several days.
        const Monkey::Outcome levels[] = {Win, Win, day % 2 == 1 ? Loss : Pausing};
        Stop();
        for (const Monkey::Outcome outcome : levels) {
            _monkey.GoToWork(_plan.IsUnlucky ? Loss : outcome);
            // After a win or a loss the monkey goes on until home is free, for eight seconds at
            // most. Then Stop makes sure of the way home.
            if (outcome != Pausing) _monkey.Romp(AfterLevel, Monkey::Curious, [this] { return _visitor.IsHomeFree(); });
            Stop();
            // The three levels share the plan's seconds: 90 gives 30 after each.
            RompFor(_plan.Seconds / double(std::size(levels)), ShareOfCurious);
            GivePresent();
            Stop();
        }
    }

    void GivePresent() const {
        if (_plan.Present.Title) RunCheat(_plan.Present.Title, _plan.Present.Input);
    }

    // With an ending only windows whose names have it.
    bool IsSeeking(std::string_view ending = "", std::string_view otherEnding = "") const {
        // Paths are turned into names before they are struck off, as the list holds names. Every
        // name ends with an empty string, so give both endings or neither: one alone would let all
        // names through.
        std::set<std::string> missed = WindowList::InReach();
        for (const std::string& path : Windows) missed.erase(WindowList::NameOf(path));
        return std::ranges::any_of(missed, [&](const std::string& name) {
            auto begins = [&](const std::string& start) { return name.starts_with(start); };
            return std::ranges::any_of(_plan.Seeks, begins) && (name.ends_with(ending) || name.ends_with(otherEnding));
        });
    }

    bool HasHaunt() const { return !_plan.Event.empty() || !_plan.Haunts.empty(); }

    // False when it is still at home.
    bool GoToHaunt() {
        // The event's entrance comes first, then the next haunt in turn: with three haunts the
        // visits go 0, 1, 2, 0. It has worked only if home stops being free within the moment.
        constexpr double Moment = 1.5;
        if (!_plan.Event.empty()) PressEntrance(EntranceOf(_plan.Event));
        if (!_plan.Haunts.empty()) PressAll(_plan.Haunts[_visits++ % _plan.Haunts.size()]);
        return HasHaunt() && _game.RunUntil([this] { return !_visitor.IsHomeFree(); }, Moment);
    }
    // The present is given before each visit, so that its effect is there when the haunt opens.
    // The whole text is first tried as the name of an entrance; otherwise it is split at spaces
    // into paths, pressed one after the other.
    void PressAll(const std::string& haunt) {
        GivePresent();
        if (auto entrance = UIEntrance::AtHome() ? UIEntrance::AtHome()->GetEntrance(haunt) : nullptr)
            return PressEntrance(entrance);
        constexpr double Patience = 4;
        std::istringstream paths(haunt);
        for (std::string path; paths >> path;) _visitor.Press(path, Patience);
    }
    // An entrance inside the merged area can only be reached once that list is unfolded, so its
    // button is pressed first. A null button is passed over.
    void PressEntrance(Ref<Node> button) {
        if (button && button->GetAbove<UIEntranceAreaMerge>() && _visitor.PressInList("MergeButton/Root"))
            _visitor.Wait(1);
        if (button) _visitor.PressInList(button->Path());
    }
    // The type must be one that the model knows, and an EventBase, for neither is checked here.
    static Ref<Node> EntranceOf(const std::string& type) {
        return static_cast<Activity::EventBase&>(*Activity::Model::Instance().Find(type)).EntranceNode();
    }

    // The way to a haunt uses up seconds as well, so the loop ends even if no haunt opens. In that
    // case the romp is cut to three seconds and the next haunt gets its turn. A romp that began at
    // a haunt ends as soon as the monkey is back home.
    void RompFor(double seconds, float shareOfCurious) {
        constexpr float ShortestRomp = 3, LongestRomp = 80;
        for (const double end = _seconds + seconds; _seconds < end;) {
            const Monkey::Mood mood = _draws.Unit() < shareOfCurious ? Monkey::Curious : Monkey::Wild;
            const bool isAtHaunt = GoToHaunt(), isInVain = !isAtHaunt && !_plan.Haunts.empty();
            const double span =
                std::min<double>(isInVain ? ShortestRomp : _draws.Range(ShortestRomp, LongestRomp), end - _seconds);
            _monkey.Romp(span, mood, [&] { return isAtHaunt && _visitor.IsHomeFree(); });
            Stop();
        }
    }

    // Looks five times a second, up to 200 times, before it gives up. GoHome comes only after
    // that, since it needs a screen that takes input.
    void Stop() {
        constexpr int MostSeconds = 40, LooksASecond = 5;  // a pass that has gained all its levels takes the longest
        _visitor.Note("the monkey stops");
        for (int looks = 0; !_monkey.DoesScreenTakeInput(); ++looks) {
            if (looks == MostSeconds * LooksASecond) _visitor.GiveUp("the screen takes no input");
            _visitor.Wait(1.0 / LooksASecond);
        }
        _visitor.GoHome();
    }

    // Only a reference, so the plan must outlive the outing.
    const OutingPlan& _plan;
    // These flags stand before _game because OnStart reads them, possibly during its construction.
    bool _isBegun = false, _isClockSet = false;
    double _seconds = 0;
    size_t _visits = 0;  // to its haunts
    GameAlongTheWay _game;
    Visitor _visitor{_game};
    Monkey _monkey;
    Random _draws;
};

void PlayHere(const OutingPlan& plan, bool tellsWindows) {
    INFO("this game alone is played with HOTEL_OUTING=" << plan.Name);
    // The same seed and plan give the same game again. With seed 1, level 11021 and first day 6 it
    // is 100000 + 11021 + 600 = 111621.
    Outing outing(plan, LongRun::Seed() * 100'000 + plan.LevelId + 100 * plan.FirstDay.value_or(0));
    // Declared after the outing, so it is destroyed before it, while Windows can still be read.
    Hold tell([&] {
        if (!tellsWindows) return;
        for (const std::string& path : outing.Windows) std::printf("%s%s\n", MetMark.data(), path.c_str());
    });
    outing.Play();
}

// What a process of its own has made of an outing.
struct OutingReport {
    bool HasPassed = false;
    std::string Output;
};

OutingReport PlayApart(const OutingPlan& plan) {
    // The process id is written out because /proc/self would mean the shell. The name stands
    // unquoted in the command, so it must hold no spaces or signs that a shell reads.
    const std::string command =
        Format("HOTEL_OUTING={0} /proc/{1}/exe -tc='whatever a monkey*' 2>&1", plan.Name, getpid());
    FILE* process = popen(command.c_str(), "re");
    if (!process) return {.Output = "it can't be started"};
    OutingReport report;
    // Reads to the end before pclose, or the child could block on a full pipe. An int keeps EOF
    // apart from the byte 255.
    for (int letter; (letter = std::fgetc(process)) != EOF;) report.Output += char(letter);
    report.HasPassed = pclose(process) == 0;
    return report;
}

std::vector<OutingReport> PlaySideBySide(const std::vector<OutingPlan>& plans) {
    std::vector<OutingReport> reports(plans.size());
    std::atomic<size_t> next = 0;
    auto work = [&] {
        // Each turn goes to one worker, and the reports have their full size beforehand, so the
        // threads write to separate elements without a lock.
        for (size_t turn; (turn = next++) < plans.size();) reports[turn] = PlayApart(plans[turn]);
    };
    std::thread workers[] = {std::thread(work), std::thread(work), std::thread(work)};
    for (std::thread& worker : workers) worker.join();
    return reports;
}

// Answers the windows that have been met.
std::set<std::string> CheckReports(const std::vector<OutingReport>& reports) {
    std::set<std::string> met;
    for (const OutingReport& report : reports) {
        std::istringstream lines(report.Output);
        std::string rest;
        for (std::string line; std::getline(lines, line);) {
            if (line.starts_with(MetMark)) {
                met.insert(WindowList::NameOf(line.substr(MetMark.size())));
            } else {
                rest += "\n" + line;
            }
        }
        // A CHECK goes on after a failure, so the windows of failed outings still count as met and
        // the other reports are still read.
        CHECK_MESSAGE(report.HasPassed, rest);
    }
    return met;
}

}  // namespace

TEST_CASE("whatever a monkey does, nothing breaks, the screen takes input again, and a way leads home") {
    const std::vector<OutingPlan> plans = LongRun::IsOn() ? LongOutings() : ShortOutings();
    // This is how a child of PlayApart finds its plan. It must come before the branches below, or
    // each child would start children of its own.
    if (const char* only = std::getenv("HOTEL_OUTING")) {
        auto plan = std::ranges::find(plans, only, &OutingPlan::Name);
        REQUIRE_MESSAGE(plan != plans.end(), "there is no such outing");
        return PlayHere(*plan, true);
    }
    if (!LongRun::IsOn()) {
        for (const OutingPlan& plan : plans) PlayHere(plan, false);
        return;
    }
    const std::set<std::string> met = CheckReports(PlaySideBySide(plans));
    const std::set<std::string> all = WindowList::All();
    // Checked from both sides: what is in reach must have been met, and what was met must be on
    // the list.
    for (const std::string& name : WindowList::InReach())
        CHECK_MESSAGE(met.contains(name), "the monkey never met " << name);
    for (const std::string& name : met)
        CHECK_MESSAGE(all.contains(name), name << " is missing from the list of windows");
    MESSAGE("the monkey has met " << met.size() << " of " << all.size() << " windows");
}
