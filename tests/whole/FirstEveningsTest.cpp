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

class Evenings {
public:
    Evenings() : _game(ClientMgr::FirstLevelId, {.Seed = LongRun::Seed()}) {
        _game.Engine().AfterFrame = [this] { Watch(); };
    }

    void PlayUpTo(int levelId) {
        constexpr int levelsADay = 6;
        while (ClientMgr::Instance().CurLevelId() < levelId) {
            ++_day;
            ComeHome();  // the calendar may have brought several things since yesterday
            for (int i = 0; i < levelsADay; ++i) {
                _player.PlayLevels(1);
                // One a level; where a window that brings its button had to wait, the next level has two.
                const size_t newButtons = ComeHome(), before = std::exchange(_newButtons, newButtons);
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
        if (guide != Guide::None && std::exchange(_lastGuide, guide) != guide && ++Guides[guide] == 1) {
            _news.push_back(Format("guide {0}", int(guide)));
        }
        auto& queue = TaskSystem::Model::Instance();
        const std::string task = queue.CurrentTaskName();
        if (!task.empty() && !queue.IsHomeFree() && Tasks.insert(task).second) _news.push_back(task);
    }

    // How many buttons of events and small features home has for the first time.
    size_t ComeHome() {
        _player.GoHome();
        std::vector<std::string> buttons;
        for (const auto& row :
             Tamberlo::Config::ControlCenter::ControlCenterConfigManager::Instance().MainUIEntranceList) {
            if (row->Name.empty() || !UIEntrance::AtHome()->GetEntrance(row->Id)) continue;
            if (_buttons.insert(row->Id).second) buttons.push_back(row->Id);
        }
        if (std::getenv("HOTEL_STEPS")) {
            std::printf("day %d, level %d:", _day, ClientMgr::Instance().CurLevelId());
            for (const std::string& one : _news) std::printf(" %s", one.c_str());
            for (const std::string& one : buttons) std::printf(" [%s]", one.c_str());
            std::puts("");
        }
        _news.clear();
        return buttons.size();
    }

    GameAlongTheWay _game;
    Regular _player{_game};
    Guide _lastGuide = Guide::None;
    int _day = 0;
    size_t _newButtons = 0;
    std::vector<std::string> _news;
    std::set<std::string> _buttons;
};

}  // namespace

TEST_CASE("features come one by one, and each introduces itself once" * doctest::skip(!LongRun::IsOn())) {
    Evenings evenings;
    evenings.PlayUpTo(12011);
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
