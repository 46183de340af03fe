#pragma once
#include "engine/scene/Node.h"

enum class eConditionType;

// The marks that rise over whoever has been served. Each is a copy of a hidden part of the needs bubble.
enum class FeedbackMark { Like, Smile, ThankYou, LevelRush, LevelRushLocal, Thanksgiving, ActivityCollect };

// What the player sees and hears of a served order, a guest's or a facility's. Nothing is booked here. Places are the
// world's.
namespace Feedback {

void ShowCoins(int money, Vec3 at, float flyScale);  // "+20" rises; a coin flies if coins are the objective

// With its sound, and its icon's flight if it is the objective; a like goes on pulsing while a guide asks for that.
// The copy is named "<owner>_<part>".
void ShowMark(FeedbackMark mark, const Node& bubble, Vec3 at, const std::string& owner);
void ShowBlessing(int fortune, const Node& bubble, Vec3 at, const std::string& owner);  // 1 little, 2 big, 3 bad luck

// The icon of the level's objective flies to where it is counted. False when the level counts something else.
bool TryFlyObjectIcon(eConditionType kind, Vec3 from, float scale);

}  // namespace Feedback
