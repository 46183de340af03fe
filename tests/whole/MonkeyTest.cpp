// A monkey is let loose on saves from all along the way.
#include <set>
#include <span>

#include "LongRun.h"
#include "app/platform/PlatformBridge.h"
#include "meta/wallet/Currencies.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Monkey.h"

namespace {

// Opens no browser, and leaves the clipboard alone.
struct MonkeyProofMachine : Ferrunkit::PlatformBridge {
    bool IsNetworkReachable() override { return true; }
    bool OpenPage(const std::string&) override { return true; }
    void Copy(const std::string&) override {}
    std::string Paste() override { return ""; }
};

// The name of a balance that is below zero; "" when there is none.
std::string Overdrawn() {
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

// What all games of a run have in common.
struct Outings {
    std::set<std::string> Windows;  // that have been shown, by path and by the name that their class would have
    double Seconds = 0;
    int Stops = 0;

    std::string WindowsNeverMet() const {
        std::set<std::string_view> missed;
        for (const WindowClass& window : Registered<WindowClass>::All()) {
            if (!Windows.contains(std::string(window.Name))) missed.insert(window.Name);
        }
        std::string text =
            Format("{0} of {1} windows were never met:", missed.size(), Registered<WindowClass>::All().size());
        for (std::string_view name : missed) text.append(" ").append(name);
        return text;
    }
};

// One game: the monkey romps and is stopped, again and again.
class Outing {
public:
    Outing(int levelId, uint64_t seed, Outings& all)
        : _all(all),
          _game(levelId, {.BeforeEachStart = [this] { OnStart(); }, .Seed = seed}),
          _monkey(_game, _visitor, seed),
          _draws(~seed) {
        _isBegun = true;
        WatchFrames();
        _visitor.QuitsLevels = true;
    }

    void Play(double seconds) {
        constexpr float ShortestRomp = 3, LongestRomp = 80;
        INFO(_visitor.LastSteps());
        for (const double end = _all.Seconds + seconds; _all.Seconds < end;) {
            _monkey.Romp(std::min<double>(_draws.Range(ShortestRomp, LongestRomp), end - _all.Seconds));
            Stop();
        }
    }

    void GiveDiamonds(int count) { HotelDiamondModel::Instance().SetDiamondNumber(count); }

private:
    void OnStart() {
        Ferrunkit::PlatformBridge::Use(std::make_unique<MonkeyProofMachine>());
        if (_isBegun) WatchFrames();
    }
    void WatchFrames() {
        _game.Engine().AfterFrame = [this] { AfterFrame(); };
    }

    void AfterFrame() {
        _all.Seconds += TestEngine::Step;
        if (const std::string balance = Overdrawn(); !balance.empty()) FAIL("below zero: " << balance);
        for (const auto& node : UIRoot::Instance().mRoot->Children()) {
            if (node->IsOn()) NoteWindow(node->Get<UIWindow>());
        }
    }

    void NoteWindow(const Ref<UIWindow>& window) {
        if (!window || !_all.Windows.insert(window->WindowName).second) return;
        _all.Windows.insert(window->WindowName.substr(window->WindowName.rfind('/') + 1) + "Controller");
    }

    void Stop() {
        constexpr int MostSeconds = 10, LooksASecond = 5;
        _visitor.Note("the monkey stops");
        ++_all.Stops;
        for (int looks = 0; !_monkey.DoesScreenTakeInput(); ++looks) {
            if (looks == MostSeconds * LooksASecond) _visitor.GiveUp("the screen takes no input");
            _visitor.Wait(1.0 / LooksASecond);
        }
        _visitor.GoHome();
    }

    Outings& _all;
    bool _isBegun = false;
    GameAlongTheWay _game;
    Visitor _visitor{_game};
    Monkey _monkey;
    Random _draws;
};

struct Stage {
    int LevelId, Diamonds;
};

constexpr Stage ShortWay[] = {{11001, 0}, {11022, 3000}};
constexpr Stage LongWay[] = {{11001, 0},    {11004, 500},  {11008, 0},    {11012, 3000}, {11016, 0},
                             {11022, 3000}, {11030, 500},  {12001, 0},    {12010, 3000}, {12016, 500},
                             {13006, 0},    {13012, 3000}, {21006, 500},  {22007, 0},    {31005, 3000},
                             {34012, 500},  {43003, 0},    {44006, 3000}, {53005, 500},  {53012, 3000}};

}  // namespace

TEST_CASE("whatever a monkey does, nothing breaks, the screen takes input again, and a way leads home") {
    constexpr double ShortSeconds = 360, LongSeconds = 10 * 3600;
    const auto stages = LongRun::IsOn() ? std::span<const Stage>(LongWay) : ShortWay;
    const double secondsEach = (LongRun::IsOn() ? LongSeconds : ShortSeconds) / double(stages.size());
    const char* only = std::getenv("HOTEL_FROM");
    Outings all;
    for (const Stage& stage : stages) {
        if (only && std::atoi(only) != stage.LevelId) continue;
        INFO("this game alone is played with HOTEL_FROM=" << stage.LevelId);
        Outing outing(stage.LevelId, LongRun::Seed() * 100'000 + stage.LevelId, all);
        if (stage.Diamonds > 0) outing.GiveDiamonds(stage.Diamonds);
        outing.Play(secondsEach);
    }
    MESSAGE(all.Stops << " stops in " << int(all.Seconds) << " s; " << all.WindowsNeverMet());
}
