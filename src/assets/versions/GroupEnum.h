/*
 * Group names are plain text, not an enum, so they can be passed straight to lookups keyed by
 * group name; these need the exact spelling, as in "UI" for HomeUI.
 */
#pragma once

// The groups that bundles are listed in.
namespace Ferrunkit::Asset::GroupEnum {

constexpr const char* Common = "CommonRes";
constexpr const char* Config = "ConfigRes";
constexpr const char* Map = "MapRes";
constexpr const char* World = "WorldRes";
constexpr const char* LocalSpriteAtlas = "LocalSpriteAtlas";
constexpr const char* RemoteSpriteAtlas = "RemoteSpriteAtlas";
constexpr const char* HomeUI = "UI";
constexpr const char* HomeData = "Data";
constexpr const char* HomeRoom = "HomeRes";
constexpr const char* Color = "ColorRes";
constexpr const char* Fish = "FishRes";

}  // namespace Ferrunkit::Asset::GroupEnum
