#pragma once

// Values that hold throughout the game, whatever the tables say.
namespace GameCommonConst {
inline constexpr int C_SeatCount = 4, C_EntranceCount = 2, C_MaxCustomerCount = 4, C_AddCustomerCountOnce = 3;
inline constexpr int C_MaxUpgradeLevel = 2, C_MaxComboCount = 5, C_MaxPhase = 3;
inline constexpr int C_MaxSecondChanceBoostTime = 3, C_UseSecondChanceVideoLimit = 3;
inline constexpr int C_ShowCloseTime = 3, C_ShowCloseCustomerCount = 1, C_GameWinParticalSystemCount = 4;
inline constexpr float C_TipRatio = 0.2f;
inline constexpr float C_ClickDeltaTimeDuration = 0.4f, C_CustomerHappyDuration = 2;  // seconds
inline constexpr const char* C_DoScaleTag = "DoScale";  // of the nodes that bounce when they are touched
}  // namespace GameCommonConst
