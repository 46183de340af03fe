/*
 * Holds the current map and level rows and derives from them how fast the parts of a level run. A
 * rate is the standard 1 unless top speed applies; then a positive debug value wins over the map's
 * own. The round and money of endless levels are kept in the same singleton, so they outlast a
 * single level.
 */
#include "level/run/HotelLevelAdjuster.h"

#include <array>

#include "engine/core/Singleton.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"

namespace {

struct Pace : Singleton<Pace> {
    Row<HotelLevelAdjuster::Maps> Map;
    Row<HotelLevelConfig> Level;
    std::array<float, 5> DebugRates{};
    unsigned EndlessRound = 0;
    int EndlessMoney = 0;
};

// Rates are numbered from 1 and the arrays from 0: EmployeeSpeed, 1, has place 0 and TimelineDt,
// 5, has place 4.
size_t PlaceOf(HotelLevelAdjuster::Rate rate) { return size_t(rate) - 1; }

}  // namespace

void HotelLevelAdjuster::SetCurMapConfig(Row<Maps> map) { Pace::Instance().Map = std::move(map); }
void HotelLevelAdjuster::SetCurLevelConfig(Row<HotelLevelConfig> level) { Pace::Instance().Level = std::move(level); }
Row<HotelLevelAdjuster::Maps> HotelLevelAdjuster::CurMapConfig() { return Pace::Instance().Map; }
Row<HotelLevelConfig> HotelLevelAdjuster::CurLevelConfig() { return Pace::Instance().Level; }

bool HotelLevelAdjuster::IsEnableTopspeedAdjust() {
    const Pace& pace = Pace::Instance();
    // Get reads the map's row without a check of its own and relies on this one.
    if (!pace.Map || !pace.Level) return false;
    return pace.Level->LevelType == LevelType::TopSpeed || ClientMgr::Instance().Debug_AllLevelIsTopspeed();
}

float HotelLevelAdjuster::Get(Rate rate) {
    // The order must follow the Rate enum, since PlaceOf picks the entry. A new rate needs a place
    // here and in DebugRates.
    static constexpr float Maps::* ofMap[] = {&Maps::EmployeeSpeedRate, &Maps::GuestSpeedRate, &Maps::ComponentDtRate,
                                              &Maps::GuestPatienceDtRate, &Maps::TimelineDtRate};
    if (!IsEnableTopspeedAdjust()) return StandardRate;
    const Pace& pace = Pace::Instance();
    float debugRate = pace.DebugRates[PlaceOf(rate)];
    return debugRate > 0 ? debugRate : *pace.Map.*ofMap[PlaceOf(rate)];
}

void HotelLevelAdjuster::SetDebugRate(Rate rate, float value) { Pace::Instance().DebugRates.at(PlaceOf(rate)) = value; }
float HotelLevelAdjuster::DebugRate(Rate rate) { return Pace::Instance().DebugRates.at(PlaceOf(rate)); }

bool HotelLevelAdjuster::IsEnableEndlessAdjust() {
    const auto& level = Pace::Instance().Level;
    return level && (level->LevelType == LevelType::Endless || ClientMgr::Instance().Debug_AllLevelIsEndless());
}

unsigned HotelLevelAdjuster::EndlessLevelRound() { return Pace::Instance().EndlessRound; }
int HotelLevelAdjuster::EndlessLevelMoney() { return Pace::Instance().EndlessMoney; }

void HotelLevelAdjuster::SetEndlessLevelRound(unsigned round) {
    Pace::Instance().EndlessRound = round;
    if (round == 0) Pace::Instance().EndlessMoney = 0;
}

void HotelLevelAdjuster::AddEndlessLevelMoney(int money) {
    constexpr int guestsWhoCount = 16;
    // The 16th normal guest still counts; once the 17th has been born, further money is ignored.
    if (HotelLevelCollection::Instance().BornedNormalGuestCount <= guestsWhoCount)
        Pace::Instance().EndlessMoney += money;
}
