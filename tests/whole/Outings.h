#pragma once
#include <optional>
#include <string>
#include <vector>

struct CheatCall {
    const char *Title = nullptr, *Input = "";
};

// One game of the monkey: from which save, and when.
struct OutingPlan {
    std::string Name;
    int LevelId = 0, Diamonds = 0;
    double Seconds = 0;  // of romping; with Days, on each of them
    // On these days, counted from its first, the monkey plays some levels and is mostly curious. Without any it is
    // wild throughout, and the clock jumps as it likes.
    std::vector<int> Days;
    std::optional<int> FirstDay;  // of the calendar
    std::string Event;            // the only type that the calendar has; each romp begins at its button
    // Or, with no event at all, at these by turns: ids of entrances, or nodes that are pressed one after the other.
    std::vector<std::string> Haunts;
    // Beginnings of names of windows. Its last day but one goes on for longer while one of them hasn't been met.
    std::vector<std::string> Seeks;
    CheatCall Present;            // after each level and before each haunt: what would take many levels to come about
    bool IsUnlucky = false;       // it loses those levels
    void (*Prepare)() = nullptr;  // at home, before the monkey comes
};

std::vector<OutingPlan> ShortOutings();
std::vector<OutingPlan> LongOutings();
