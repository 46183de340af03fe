/*
 * Turns a point's role into its name and back through one table, made from the same list as the
 * enum, so that a role's value is its index there.
 */
#include "level/paths/ScenePoints.h"

#include <algorithm>

static constexpr std::string_view ScenePointNames[] = {
#define X(name) #name,
    SCENE_POINT_TYPES(X)
#undef X
};

std::string_view NameOf(eScenePointType type) {
    return size_t(type) < std::size(ScenePointNames) ? ScenePointNames[size_t(type)] : "";
}

std::optional<eScenePointType> ScenePointTypeNamed(std::string_view name) {
    auto found = std::ranges::find(ScenePointNames, name);
    if (found == std::end(ScenePointNames)) return std::nullopt;
    return eScenePointType(found - ScenePointNames);
}
