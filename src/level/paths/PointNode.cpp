/*
 * Teaches templates the attributes that describe a path point, and turns their text into the
 * fields of a PointNode.
 */
#include "level/paths/PointNode.h"

#include "engine/content/Template.h"

std::vector<int> ReadPointIds(std::string_view text) {
    auto numbers = ReadNumbers(text);
    return {numbers.begin(), numbers.end()};
}

static bool AddPointAttribute(const char* name, void (*read)(PointNode& point, const std::string& value)) {
    // Whichever attribute is read first creates the component, and the others find it, so their
    // order does not matter.
    return Template::AddAttribute(
        name, [read](Node& node, const std::string& value) { read(node.GetOrAdd<PointNode>(), value); });
}

// The list exists for its initialisation, which registers the attributes.
static const std::initializer_list<bool> NAMELESS{
    AddPointAttribute("point", [](auto& point, auto& id) { point.id = int(ReadNumbers(id, 1)[0]); }),
    AddPointAttribute("links", [](auto& point, auto& ids) { point.Links = ReadPointIds(ids); }),
    AddPointAttribute("oneway", [](auto& point, auto& ids) { point.OneWayLinks = ReadPointIds(ids); }),
    AddPointAttribute("key", [](auto& point, auto& names) { point.Keys = ReadWords(names); }),
    AddPointAttribute("sorting", [](auto& point, auto& order) { point.orderInLayer = int(ReadNumbers(order, 1)[0]); }),
};
