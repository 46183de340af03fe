#pragma once
#include "engine/core/Math.h"

// Colours that code gives to texts.
namespace EColor {
inline const Color NOT_HAS_COINS = Color::Hex(0xc63b35);  // an amount that the player lacks
inline const Color TABVIEW_CLOSE_TEXT = Color::Hex(0xffffff), TABVIEW_CLOSE_SHADOW = Color::Hex(0x7b4827);
inline const Color TABVIEW_OPEN_TEXT = Color::Hex(0xa6501a), TABVIEW_OPEN_SHADOW = Color::Hex(0xffbf28);
inline const Color BUTTON_GREEN_TEXT = Color::Hex(0x284416), BUTTON_GREEN_SHADOW = Color::Hex(0x97d44a);
inline const Color BUTTON_GRAY_TEXT = Color::Hex(0x263b53), BUTTON_GRAY_SHADOW = Color::Hex(0xa2b7cf);
}  // namespace EColor
