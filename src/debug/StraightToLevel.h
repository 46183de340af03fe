#pragma once
#include <vector>

// The way into any level past all that stands before it, for developers and tests. The game is at home.
namespace StraightToLevel {

// Makes it the next level of its hotel, opens that and all before it, and builds it. False: there is no such level.
bool Prepare(int levelId);
void Enter(const std::vector<int>& boosters = {});  // the current one, without its window
void MoveInto(int mapId);                           // home is in the first room of that hotel from its next visit on

void AtStart(int levelId);  // both, as soon as the game is at home and has the hotel

}  // namespace StraightToLevel
