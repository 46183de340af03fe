#include <ctime>

#include "Bench.h"
#include "level/Upgrades.h"
#include "level/hotels/ShippedHotels.h"
#include "save/StorageManager.h"
#include "whole/GameAlongTheWay.h"
#include "whole/Visitor.h"

// Of the thread that makes the frames, whatever else the machine has to do.
static double ThreadMilliseconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

// All rooms are furnished, and every hotel has all of its upgrades.
struct FinishedGame : GameAlongTheWay {
    FinishedGame() : GameAlongTheWay(53012) {
        Visitor(*this).GoHome();
        for (const ShippedHotel& hotel : ShippedHotels) {
            RoutineHandle fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, hotel.MapId));
            REQUIRE(WaitUntil([&] { return !fetching.Running(); }));
            REQUIRE(StraightToLevel::Prepare(hotel.LastLevelId() + 1));
            Upgrades::GrantAll();
        }
    }
};

// An eighth of a frame at 60 a second. Each write comes after some frames, as in play, and the middle one counts.
static const bool NAMELESS = Limit("milliseconds of a frame that the save of a finished game takes", 2, [] {
    FinishedGame game;
    std::vector<double> times(51);
    for (double& time : times) {
        game.Frames(10);
        const double begun = ThreadMilliseconds();
        StorageManager::Instance().SaveToLocal();
        time = ThreadMilliseconds() - begun;
    }
    std::ranges::sort(times);
    return times[times.size() / 2];
});
