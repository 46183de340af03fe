#pragma once
#include <string>
#include <vector>

#include "engine/draw/Sprite.h"

// What the journal has to show of a hotel.
namespace JournalContent {

inline constexpr const char* JournalImageAtlas = "JournalImage/JournalImage";
inline constexpr const char* JournalIconAtlas = "JournalIcon/JournalIcon";

// From a folder below "Textures", else from that of its map. None while the map isn't on this machine.
SpritePtr Picture(const char* folder, int mapId, const std::string& name);
std::string Name(int mapId);
std::string Rating(int stars);  // what people call a hotel with so many

// The newest first. Each fifth of the way to the next star brings another one.
std::vector<int> CommentIds(int mapId);

}  // namespace JournalContent
