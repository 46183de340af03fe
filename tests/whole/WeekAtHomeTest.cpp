// What comes up by itself when the player arrives at home, day after day through the built-in calendar.
#include <algorithm>
#include <set>

#include "LongRun.h"
#include "ui/tasks/TaskSystem.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Regular.h"

namespace {

// A player who comes twice a day: for a level in the morning, and some more in the evening.
class Week {
public:
    explicit Week(int levelId) : _game(levelId, {.Seed = LongRun::Seed()}) {
        _game.Engine().AfterFrame = [this] { Watch(); };
    }

    size_t KindsMet() const { return _met.size(); }

    void LiveFor(int days) {
        for (int day = 1; day <= days; ++day) {
            for (auto [time, levels] : {std::pair("morning", 1), std::pair("evening", 3)}) {
                Arrive(Format("day {0}, {1}", day, time));
                for (int level = 0; level < levels; ++level) {
                    _player.PlayLevels(1);
                    Arrive("    after a level");
                }
                _game.Restart(12 * 3600);
                _game.Engine().AfterFrame = [this] { Watch(); };
            }
        }
    }

private:
    void Arrive(const std::string& when) {
        _player.GoHome();
        if (std::getenv("HOTEL_STEPS")) std::printf("%s:%s\n", when.c_str(), _came.c_str());
        CHECK_MESSAGE(_mostThatCouldWait <= 2, when);
        _came.clear();
        _mostThatCouldWait = 0;
    }

    // What comes in any case has a star.
    void Watch() {
        if (!TaskSystem::Model::HasInstance()) return;
        auto& queue = TaskSystem::Model::Instance();
        const std::string name = queue.CurrentTaskName();
        if (!queue.IsInCheckTask() && !_seen.empty()) {  // who goes from home and comes back arrives once more
            _seen.clear();
            _came += " |";
        }
        if (name.empty() || queue.IsHomeFree() || !_seen.insert(name).second) return;
        const bool canWait = queue.GetTaskComponent(name)->Group > 0;
        _came += ' ' + name + (canWait ? "" : "*");
        if (canWait) _met.insert(name);
        const auto couldWait = std::ranges::count_if(_seen, [&](auto& one) { return _met.contains(one); });
        _mostThatCouldWait = std::max(_mostThatCouldWait, int(couldWait));
    }

    GameAlongTheWay _game;
    Regular _player{_game};
    std::string _came;
    int _mostThatCouldWait = 0;
    std::set<std::string> _seen, _met;  // at this arrival; ever, without what comes in any case
};

}  // namespace

TEST_CASE("two things at most that can wait come up at an arrival, and in time all have their turn") {
    for (int levelId : LongRun::IsOn() ? std::vector{11005, 11020, 12010, 31005} : std::vector{12010}) {
        if (std::getenv("HOTEL_STEPS")) std::printf("--- from level %d on\n", levelId);
        Week week(levelId);
        week.LiveFor(LongRun::IsOn() ? 7 : 1);
        CHECK(week.KindsMet() >= (LongRun::IsOn() ? 10 : 4));
    }
}
