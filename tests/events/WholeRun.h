#pragma once
#include <map>

#include "LongRun.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Routine.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"

// For tests that play an event from its first day to its last reward, and hold what is paid to what has been earned.
namespace WholeRun {

inline doctest::skip OnlyInLongForm() { return doctest::skip(!LongRun::IsOn()); }

// What the player should own of diamonds and boosters, which levels don't pay. It begins as what they own.
class Ledger {
public:
    Ledger() {
        for (int item : {101, 601, 602, 604, 605}) _counts[item] = HotelItemModel::Instance().ItemNumber(item);
    }
    void Earn(int item, int count) {
        if (_counts.contains(item)) _counts[item] += count;
    }
    void EarnAll(const auto& items, const auto& counts) {
        for (size_t i = 0; i < items.size(); ++i) Earn(items[i], counts[i]);
    }
    void CheckPaid() const {
        for (auto [item, earned] : _counts) {
            INFO("item " << item);
            CHECK(HotelItemModel::Instance().ItemNumber(item) == earned);
        }
    }

private:
    std::map<int, int> _counts;
};

// The same level is won again and again, so that no hotel ends meanwhile. The count is on the disk that is cut off.
inline constexpr const char* EarlierWins = "TestWins";

inline int Wins() {
    const int level = TestEvents::FirstLevel();
    return Preferences::Instance().GetInt(EarlierWins) +
           HotelMapModel::Instance().GetLatestLevelByMap(HotelUtils::GetMapIdByLevelId(level)) - level;
}

// Within a frame, as in play: what hears of it a frame later is then missing from a save.
inline Routine WinWithoutChapterChest() {
    co_await EndOfFrame();
    EventLevels::Level().DebugComplete();
    ClientMgr::Instance().SetShouldShowLevelReward(false);
}

inline void WinLevel(TestGame& game) {  // from home, and back
    Preferences::Instance().SetInt(EarlierWins, Wins());
    REQUIRE(StraightToLevel::Prepare(TestEvents::FirstLevel()));
    EventLevels::Enter(game);
    Routines::Start(WinWithoutChapterChest());
    REQUIRE(game.RunUntil([&] { return bool(game.Find("LevelResult")); }));
    EventLevels::GoHome(game);
}

}  // namespace WholeRun
