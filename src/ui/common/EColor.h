#pragma once
#include "engine/core/Math.h"

// Colours that code gives to texts.
namespace EColor {
inline const Color NOT_HAS_COINS = Color::Hex(0xc63b35);  // an amount that the player lacks
}  // namespace EColor
