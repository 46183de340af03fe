/*
 * Registers the template attribute "prop", which marks a node with a kind of prop and the area
 * that owns it.
 */
#include "level/facilities/props/HotelMapAppendObject.h"

#include <algorithm>

#include "engine/content/Template.h"
#include "engine/core/Log.h"

static const bool NAMELESS = Template::AddAttribute("prop", [](Node& node, const std::string& value) {
    // The position here is cast to MapAppendType, so the order must match the enum: "Witch 7" is
    // at 5, which is MapAppendType::Witch.
    constexpr std::string_view Kinds[] = {"Bell", "Squirrel", "Juicer", "IceCarving", "SkullBarTender", "Witch"};
    auto kind = std::ranges::find(Kinds, ReadWords(value).at(0));
    if (kind == std::end(Kinds)) return Log::Error("there is no prop " + value);
    auto& marker = node.GetOrAdd<HotelMapAppendObject>();
    marker.AppendType = MapAppendType(kind - Kinds);
    marker.OwnerAreaId = int(ReadNumbers(value, 2)[1]);
});
