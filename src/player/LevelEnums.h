#pragma once

// What kind of map the player is on.
enum class eMapMode { All = -1, Main, Sakura, Extreme, ChallengeCup, Halloween = 5 };
const char* ToText(eMapMode mode);

// What a level asks the player to gather.
enum class eConditionType { None, Money, Like, Satisfaction, MatchRoom, Integral };

// What a level may forbid.
enum class eFaildConditionType { None, Drop, MissOrder, MissGuest, UnmathchRoom, CancelMoveStep };

// How a lost level goes on: with more guests, or with the mistake forgiven.
enum class LevelChanceType { None, GuestOver, OrderSkipped };
