// What comes up by itself when the player arrives at home, day after day through the built-in calendar.
#include <algorithm>
#include <set>

#include "LongRun.h"
#include "player/scene/SceneFsm.h"
#include "ui/tasks/TaskSystem.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Regular.h"

namespace {

// A player who comes twice a day for a level.
class Week {
public:
    explicit Week(int levelId) : _game(levelId, {.Seed = LongRun::Seed()}) {
        _game.Engine().AfterFrame = [this] { Watch(); };
    }

    bool HasMet(const std::string& task) const { return _met.contains(task); }

    void LiveFor(int days) {
        for (int day = 1; day <= days; ++day) {
            for (const char* time : {"morning", "evening"}) {
                Arrive(Format("day {0}, {1}", day, time));
                _player.PlayLevels(1);
                Arrive("    after the level");
                _game.Restart(12 * 3600);
                _game.Engine().AfterFrame = [this] { Watch(); };
            }
        }
    }

private:
    static constexpr int Event = 1, Offer = 2;  // groups of the table "maintasknode"

    struct Arrival {
        std::vector<std::string> Came;
        int Events = 0, Offers = 0;  // that nobody asked for: what hands over something owed comes on top
    };

    void Arrive(const std::string& when) {
        _player.GoHome();
        if (std::getenv("HOTEL_STEPS")) {
            std::printf("%s:", when.c_str());
            for (const std::string& task : _arrival.Came) std::printf(" %s", task.c_str());
            std::puts("");
        }
        CHECK_MESSAGE(_arrival.Events <= 1, when);
        CHECK_MESSAGE(_arrival.Offers <= 1, when);
        _arrival = {};
    }

    void Watch() {
        if (!TaskSystem::Model::HasInstance()) return;
        // Whoever comes back from the showroom or the album arrives anew.
        if (SceneFsm::Instance().GetCurrSceneType() != SceneType::Home) _arrival.Events = _arrival.Offers = 0;
        auto& queue = TaskSystem::Model::Instance();
        const std::string name = queue.CurrentTaskName();
        if (name.empty() || queue.IsHomeFree() || std::ranges::count(_arrival.Came, name)) return;
        _arrival.Came.push_back(name);
        _met.insert(name);
        const TaskSystem::TaskComponent& task = *queue.GetTaskComponent(name);
        if (task.Entity.Pays()) return;
        _arrival.Events += task.Group == Event;
        _arrival.Offers += task.Group == Offer;
    }

    GameAlongTheWay _game;
    Regular _player{_game};
    Arrival _arrival;
    std::set<std::string> _met;
};

}  // namespace

TEST_CASE("at home, one event at most and one offer come up unasked") {
    for (int levelId : LongRun::IsOn() ? std::vector{11020, 12010, 31005} : std::vector{12010}) {
        if (std::getenv("HOTEL_STEPS")) std::printf("--- from level %d on\n", levelId);
        Week week(levelId);
        week.LiveFor(LongRun::IsOn() ? 7 : 1);
        // What helps the player has its turn among the offers.
        if (LongRun::IsOn()) CHECK(week.HasMet("CheckPopUpgrade"));
    }
}
