// What comes up by itself when the player arrives at home, day after day through the built-in calendar.
#include <algorithm>
#include <map>
#include <set>

#include "LongRun.h"
#include "player/scene/SceneFsm.h"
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

    bool HasMetAnOffer() const { return _met.contains(TaskSystem::Offers); }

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
    struct Arrival {
        std::vector<std::string> Came;
        std::map<int, int> Groups;  // how many of each
        int CouldWait = 0;
    };

    void Arrive(const std::string& when) {
        _player.GoHome();
        if (std::getenv("HOTEL_STEPS")) {
            std::printf("%s:", when.c_str());
            for (const std::string& task : _arrival.Came) std::printf(" %s", task.c_str());
            std::puts("");
        }
        CHECK_MESSAGE(_arrival.Groups[TaskSystem::Invitations] <= 1, when);
        CHECK_MESSAGE(_arrival.Groups[TaskSystem::Offers] <= 1, when);
        CHECK_MESSAGE(_arrival.Groups[TaskSystem::Introductions] <= 1, when);
        CHECK_MESSAGE(_arrival.CouldWait <= 2, when);
        _arrival = {};
    }

    void Watch() {
        if (!TaskSystem::Model::HasInstance()) return;
        if (SceneFsm::Instance().GetCurrSceneType() == SceneType::HotelGame) _arrival = {.Came = _arrival.Came};
        auto& queue = TaskSystem::Model::Instance();
        const std::string name = queue.CurrentTaskName();
        if (name.empty() || queue.IsHomeFree() || std::ranges::count(_arrival.Came, name)) return;
        _arrival.Came.push_back(name);
        if (queue.IsPaying()) return;  // what is owed comes beside all that
        const TaskSystem::TaskComponent& task = *queue.GetTaskComponent(name);
        _met.insert(task.Group);
        ++_arrival.Groups[task.Group];
        _arrival.CouldWait += task.Group != TaskSystem::Always;
    }

    GameAlongTheWay _game;
    Regular _player{_game};
    Arrival _arrival;
    std::set<int> _met;  // groups
};

}  // namespace

TEST_CASE("at home, one event at most and one offer come up unasked, and with gifts no more than two things") {
    for (int levelId : LongRun::IsOn() ? std::vector{11005, 11020, 12010, 31005} : std::vector{12010}) {
        if (std::getenv("HOTEL_STEPS")) std::printf("--- from level %d on\n", levelId);
        Week week(levelId);
        week.LiveFor(LongRun::IsOn() ? 7 : 1);
        if (LongRun::IsOn()) CHECK(week.HasMetAnOffer());  // they have their turn too
    }
}
