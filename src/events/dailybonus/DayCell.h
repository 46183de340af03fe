#pragma once
#include "events/dailybonus/DailyBonusModel.h"

namespace DailyBonus {

// One leaf of the calendar. It has a face for each of its states, and its rewards lie over those.
class DayCell : public Component {
public:
    enum class State { Ahead, Current, Claimed, Owed };  // owed: it counts as claimed, but is still to be paid

    explicit DayCell(int day) : _day(day) {}
    void Show(const DayRow& row, State state);
    void PlayClaimed();
    std::vector<Vec2> RewardPlaces() const;  // in the world

private:
    bool IsLast() const { return _day == DailyBonusModel::LoopDays; }
    size_t SlotCount() const { return IsLast() ? 3 : 1; }
    Node& Part(const std::string& name) const { return *Host().Find("Day/" + name); }
    Node& Picture(size_t slot) const;
    void ShowFace(Node& face, const DayRow& row) const;
    void ShowState(State state);

    int _day;  // from 1
};

}  // namespace DailyBonus
