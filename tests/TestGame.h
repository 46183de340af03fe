#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "TestEngine.h"
#include "TestFolder.h"
#include "save/Save.h"
#include "ui/window/UIManager.h"

// How a test finds the game.
struct TestStart {
    // What makes a new player's save the test's own. It is done at home; then the game starts again from that save.
    std::function<void()> Prepare;
    std::function<void()> BeforeEachStart;  // the world outside: a server's address, no network, damaged files
    Vec2 Size{1334, 750};
    std::string Language;  // such as "de"
    uint64_t Seed = 1;
    bool IsGuided = false;  // true: guides and story come, as they do for a player
    bool IsAtHome = true;   // false: the test itself plays the first start, beginning with the consent
    bool HasDailyMissions = false;
    // Nothing is kept away: guides, story, events, missions, adverts, chests and offers come as they do for a player.
    // Each start (after that for Prepare) is left at its first frame; a Visitor (whole/) gets home from there.
    bool IsAsShipped = false;
};

// The whole game on the shipped content and a clock of its own, played from outside. An error in the log that the test
// doesn't expect fails it; so does an exception that the game has caught.
//
//   TestGame game({.Prepare = [] { Save::Hotel().DiamondData.SetValue(500); }});
//   game.Click("IntegrationButton");
//   game.CutOff();
//   CHECK(Save::Hotel().DiamondData.GetValue() == 500);
class TestGame {
public:
    explicit TestGame(TestStart start = {});
    virtual ~TestGame();

    TestEngine& Engine() { return *_engine; }
    const std::string& PlayerFolder() const { return _folder.Path; }

    // Time goes by in frames of 0.02 s.
    void Frames(int count) { _engine->Frames(count); }
    void Run(double seconds) { _engine->Run(seconds); }
    bool RunUntil(const std::function<bool()>& holds, double seconds = 20) { return _engine->RunUntil(holds, seconds); }
    bool WaitUntil(const std::function<bool()>& holds) { return _engine->WaitUntil(holds); }  // for other processes
    bool RunToHome();
    // The device's clock jumps, with one frame after it. That the game notices this jump is no error.
    void SkipSeconds(int64_t seconds);
    void SkipDays(int days) { SkipSeconds(days * 86'400LL); }

    // A node is named by the end of its path: "Set", "IntegrationUI/Set". Only what is shown counts, the topmost.
    Ref<Node> Find(std::string_view path) const;
    std::string Text(std::string_view path) const;  // of the label there, or of the first below it
    static Ref<UIWindow> Window(const std::string& path) { return UIManager::Instance().GetOpenedWindowByPath(path); }

    // Waits, as a player would, until the node is there, at rest, and nothing lies over it; then clicks on its middle.
    void Click(std::string_view path);
    bool TryClick(std::string_view path, double seconds = 0);  // false when that didn't come about in time
    bool CanClick(Node& node) const;
    void Tap(Node& node);     // at once: whatever lies on top of its middle takes the tap
    void TapAt(Vec2 screen);  // pixels from the lower left
    void PressBack();

    // The game ends, and after so many seconds it is started again, up to home.
    void Restart(int64_t secondsAway = 0);  // the player quits
    void CutOff(int64_t secondsAway = 0);   // the power fails: only what has reached the disk is left

    // Plays the script and keeps the disk of each frame in which the save has changed. Then the game is started from
    // each of them in turn, at its time of day, for `goOn` to play to the end and check. Answers how many there were.
    int CutOffAtEverySave(const std::function<void()>& script, const std::function<void()>& goOn);

    void Shot(const std::string& file);  // a PNG of what is seen
    // With HOTEL_SHOTS=folder: waits so many seconds, then leaves NAME.png there.
    void Picture(const std::string& name, double after = 0);

    void ExpectError(std::string words);  // errors with these words may come from now on, and one must

private:
    struct Expected {
        std::string Words;
        bool HasCome = false;
    };

    void Start();
    void KeepQuiet() const;
    void End();
    void EndAndPutIn(const std::string& disk);
    void OnLog(LogLevel level, std::string_view text);

    TestStart _start;
    TestFolder _folder;
    std::unique_ptr<TestEngine> _engine;
    int64_t _utc = 0;  // while no game runs
    std::function<void()> _afterFrame;
    std::vector<Expected> _expected;
    bool _isSkipping = false;
};
