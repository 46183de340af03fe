// What is new to a player, level after level, from the first evening to the second hotel.
#include <map>
#include <set>

#include "LongRun.h"
#include "config/features/ScheduleConfigs.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/entrances/UIEntrance.h"
#include "ui/tasks/TaskSystem.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Regular.h"

namespace {

using Guide = HotelWorldGuideStepEnum;

// Aggregate filled by position in the tests, so new fields belong at the end.
struct Rhythm {
    std::string Name;
    int LevelsADay = 6;
    int DaysLater = 0;  // does the first evening come: the calendar has other events then
    bool SavesStars = false;
};

// The lambda hands over its days once: the exchange leaves 0, so a later call of the same copy
// sets the clock to the time it already has. Day has 64 bits because an int would overflow from 25
// days on (2,160,000,000 ms).
std::function<void()> BeginLater(int days) {
    return [days]() mutable {
        constexpr int64_t Day = 86'400'000;
        Clock::Instance().SetUtc(Clock::Instance().UtcMilliseconds() + std::exchange(days, 0) * Day);
    };
}

// Nobody minds those: the story, deliveries, and what was earned.
bool IsWelcome(const std::string& task) {
    static const std::set<std::string> tasks = {
        "AfterIntroCgDialogueCheck", "MapEnterDialogueCheck", "RoomEnterDialogueCheck",
        "LevelPassDialogueCheck",    "CheckUpgradeReward",    "LevelRewardCheck",
        "PortraitUnlockCheck",       "HeadFrameUnlockCheck",  "CheckActiveMissionMain"};
    return tasks.contains(task);
}

// Plays one save day after day and watches it from a callback after each frame. Watch collects
// guides and tasks while the player acts; ComeHome counts new buttons between levels.
class Evenings {
public:
    // The callback is set in the body, when the members that Watch uses have been built; frames
    // that pass while _game is constructed go unwatched.
    explicit Evenings(const Rhythm& rhythm = {})
        : _game(ClientMgr::FirstLevelId, {.BeforeEachStart = BeginLater(rhythm.DaysLater), .Seed = LongRun::Seed()}),
          _levelsADay(rhythm.LevelsADay) {
        _player.SavesStars = rhythm.SavesStars;
        _game.Engine().AfterFrame = [this] { Watch(); };
    }

    // Each round of the outer loop is a day: home, up to _levelsADay plays, then a restart 18
    // hours later, after which the callback is set again.
    void PlayUpTo(int levelId) {
        while (ClientMgr::Instance().CurLevelId() < levelId) {
            ++_day;
            ComeHome();  // the calendar may have brought several things since yesterday
            for (int i = 0; i < _levelsADay && ClientMgr::Instance().CurLevelId() < levelId; ++i) {
                _player.PlayLevels(1);
                // One a level; where a window that brings its button had to wait, the next level has two.
                const size_t newButtons = ComeHome(), before = std::exchange(_newButtons, newButtons);
                // The sum spans two plays in a row: 0 then 2 passes, 2 then 1 fails. What ComeHome
                // returns at the start of a day is dropped, so buttons that came overnight don't
                // count.
                if (ClientMgr::Instance().CurLevelId() > LastOfFirstEvening) CHECK(before + newButtons <= 2);
            }
            _game.Restart(18 * 3600);
            _game.Engine().AfterFrame = [this] { Watch(); };
        }
    }

    std::map<Guide, int> Guides;  // how often each has begun
    std::set<std::string> Tasks;  // of home's queue, that have come

private:
    static constexpr int LastOfFirstEvening = 11008;

    void Watch() {
        if (!TaskSystem::Model::HasInstance()) return;
        const Guide guide = HotelWorldGuideManager::Instance().CurrentStep();
        // The exchange is reached only when a guide runs, so a pause without one doesn't end it:
        // A, none, A counts A once, while A, B, A counts it twice.
        if (guide != Guide::None && std::exchange(_lastGuide, guide) != guide && ++Guides[guide] == 1) {
            _news.push_back(Format("guide {0}", int(guide)));
        }
        auto& queue = TaskSystem::Model::Instance();
        // A row lasts as long as the queue keeps checking; the first frame outside a check begins
        // a new one.
        if (!queue.IsInCheckTask()) _inARow.clear();
        const std::string task = queue.CurrentTaskName();
        if (task.empty() || queue.IsHomeFree()) return;
        // Welcome tasks are recorded too, since the second test looks for introductions in this
        // set; only the row leaves them out.
        if (Tasks.insert(task).second) _news.push_back(task);
        if (!IsWelcome(task)) AddToRow(task);
    }

    // What stands between a new player and the stars that the level has brought.
    void AddToRow(const std::string& task) {
        constexpr int LastOfFirstLevels = 11015;
        const int levelId = ClientMgr::Instance().CurLevelId();
        // A task stays current for many frames, so only its first insertion goes on to the check.
        // The third different name in a row fails it, and so does each further one.
        if (levelId > LastOfFirstLevels || !_inARow.insert(task).second) return;
        std::string row;
        for (const std::string& one : _inARow) row += " " + one;
        CHECK_MESSAGE(_inARow.size() <= 2, "too much at once before ", levelId, ":", row);
    }

    // How many buttons of events and small features home has for the first time.
    size_t ComeHome() {
        _player.GoHome();
        std::vector<std::string> buttons;
        for (const auto& row :
             Tamberlo::Config::ControlCenter::ControlCenterConfigManager::Instance().MainUIEntranceList) {
            if (row->Name.empty() || !UIEntrance::AtHome()->GetEntrance(row->Id)) continue;
            // _buttons is kept for the whole run, so a button that goes and comes back isn't new
            // again.
            if (_buttons.insert(row->Id).second) buttons.push_back(row->Id);
        }
        if (std::getenv("HOTEL_STEPS")) {
            std::printf("day %d, level %d:", _day, ClientMgr::Instance().CurLevelId());
            for (const std::string& one : _news) std::printf(" %s", one.c_str());
            for (const std::string& one : buttons) std::printf(" [%s]", one.c_str());
            std::puts("");
        }
        // Cleared whether or not it was printed, so that a printed line holds only what came since
        // the last visit home.
        _news.clear();
        return buttons.size();
    }

    GameAlongTheWay _game;
    Regular _player{_game};
    const int _levelsADay;
    Guide _lastGuide = Guide::None;
    int _day = 0;
    // From the last level played, kept across days for the check over two levels.
    size_t _newButtons = 0;
    std::vector<std::string> _news;
    std::set<std::string> _buttons, _inARow;
};

}  // namespace

TEST_CASE(
    "in the first fifteen levels no more than two windows and guides come in a row, beside story, deliveries and "
    "what was earned" *
    doctest::skip(!LongRun::IsOn())) {
    // Each rhythm gets a game of its own, gone before the next one starts. Stopping at 11016 takes
    // in 11015, the last level for which AddToRow checks.
    for (const Rhythm& rhythm :
         {Rhythm{"all in one evening", 20, 20}, Rhythm{"two levels a day", 2, 0}, Rhythm{"saves stars", 4, 5, true}}) {
        CAPTURE(rhythm.Name);
        if (std::getenv("HOTEL_STEPS")) std::printf("--- %s\n", rhythm.Name.c_str());
        Evenings(rhythm).PlayUpTo(11016);
    }
}

TEST_CASE("features come one by one, and each introduces itself once" * doctest::skip(!LongRun::IsOn())) {
    Evenings evenings;
    evenings.PlayUpTo(12011);
    // Only guides that have begun have an entry, so one that never came isn't noticed here. The
    // two booster guides may begin more than once.
    for (auto [guide, times] : evenings.Guides) {
        INFO("guide " << int(guide));
        const bool isForEachTry = guide == Guide::UseBooster602 || guide == Guide::UseBooster603;
        if (!isForEachTry) CHECK(times == 1);
    }
    for (const char* introduction :
         {"CheckActiveMissionNotice", "PopBPNotice", "OpenFashionGuide", "CheckExhibitionGuide", "GrowthGuide",
          "CheckSevenDaysCarnivalModel", "CheckStageGift", "CheckLeaderboardGuide", "CheckFishPoolGuide",
          "CheckCustomGuestGuide"}) {
        CHECK_MESSAGE(evenings.Tasks.contains(introduction), std::string(introduction));
    }
}
