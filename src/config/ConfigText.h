#pragma once
#include <string_view>

#include "engine/data/List.h"

// A text of the game's content by its path without ending, "Configs/CommonConfig/game", in whatever case; none when
// there is no such text.
NullableText LoadText(std::string_view path);
