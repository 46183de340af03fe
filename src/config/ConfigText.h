#pragma once
#include <string_view>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "engine/data/List.h"

// A text of the game's content by its path without ending, "Configs/CommonConfig/game", in whatever case; none when
// there is no such text.
NullableText LoadText(std::string_view path);

// A remote service may put another text in place of a shipped one, which it knows by a key.
struct RemoteTexts : Singleton<RemoteTexts> {
    Hook<std::string(const std::string& key, const std::string& shipped)> Replace{
        [](const std::string&, const std::string& shipped) { return shipped; }};
};

std::string LowerCase(std::string_view text);  // of A to Z alone
