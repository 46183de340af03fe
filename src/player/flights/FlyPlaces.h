#pragma once
#include <optional>

#include "app/core/Registered.h"
#include "engine/core/Math.h"

// Where rewards fly to beside the currency bar: buttons of windows that may be open now. Each feature answers for its
// own:
//   static const Registered<FlyPlace> NAMELESS{{FlyPlaces::GoToGame, &PlaceOfPlayButton}};
struct FlyPlace {
    std::string_view Name;
    std::optional<Vec2> (*Find)();  // in the world; none while there is none
};

namespace FlyPlaces {
inline constexpr std::string_view GoToGame = "home: play";
inline constexpr std::string_view Exhibition = "home: showroom";
inline constexpr std::string_view HeadRoot = "home: profile";
inline constexpr std::string_view CustomGuest = "home: custom guests";
inline constexpr std::string_view Aquarium = "home: aquarium";
inline constexpr std::string_view EggHunt = "home: egg hunt";  // while that event is open
inline constexpr std::string_view Growth = "home: growth fund";
inline constexpr std::string_view LevelBooster1 = "before a level: first booster";
inline constexpr std::string_view LevelBooster2 = "before a level: second booster";
inline constexpr std::string_view LevelBooster3 = "before a level: third booster";
inline constexpr std::string_view GameBooster1 = "in a level: first booster";
inline constexpr std::string_view GameBooster2 = "in a level: second booster";

inline std::optional<Vec2> Find(std::string_view name) {
    auto* place = Registered<FlyPlace>::Find(name);
    return place ? place->Find() : std::nullopt;
}
}  // namespace FlyPlaces
