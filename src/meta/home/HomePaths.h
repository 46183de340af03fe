/*
 * Keeps the node paths that the screen's code looks up and binds, so that a moved or renamed node
 * is changed in one place. They are plain strings: the compiler cannot tell when one no longer
 * matches the template.
 */
#pragma once

// The nodes of the home screen's template that more than one of its files name.
namespace HomePaths {
// Parent of the row; FitBottomBar counts its children that are on and have no LayoutElement.
inline constexpr const char* Buttons = "Root/Bottom/MsgUI";
inline constexpr const char* Play = "Root/Bottom/MsgUI/BtnNextGo";
inline constexpr const char* Upgrade = "Root/Bottom/MsgUI/BtnUpgrade";
inline constexpr const char* MapList = "Root/Bottom/MsgUI/BtnRoomList";
inline constexpr const char* RoomReturn = "Root/Bottom/MsgUI/BtnRoomReturn";
inline constexpr const char* Journal = "Root/Bottom/MsgUI/BtnJournal";
inline constexpr const char* Fashion = "Root/Bottom/MsgUI/BtnFashion";
inline constexpr const char* DisplayAll = "Root/Bottom/MsgUI/BtnDisplayAll";
inline constexpr const char* DisplayReturn = "Root/BtnDisplayReturn";
inline constexpr const char* Menu = "Root/IntegrationButton";
inline constexpr const char* Settings = "Root/IntegrationButton/IntegrationUI/Set";
inline constexpr const char* Deliveries = "Root/Delivery";
inline constexpr const char* PreviousPage = "Root/BtnChangeSceneUI_Left";
inline constexpr const char* NextPage = "Root/BtnChangeSceneUI_Right";
}  // namespace HomePaths
