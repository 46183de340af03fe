#pragma once
#include "config/home_tables/HomeViewConfig.h"

class Node;

namespace Home::Core {

// Gives a fresh copy of an effect what a style has different of it: places of its nodes, and settings of particles.
//
//   {"Home.Core.PSMainVariant": {"startSpeed": {"use": true, "value": {"min": 1, "max": 2}}}}
//
// Lengths are in units of the world, angles of shapes in degrees, turns in radians. A curve is a number, {"min",
// "max"}, or {"keys": [{"time", "value"}], "multiplier"} with "keysMin" for a second one. A gradient is a colour {"r",
// "g", "b", "a"} or {"keys": [{"time", "color"}]}. Colour and size over life follow all their keys; elsewhere the
// first counts. Settings that a flat game can't show are passed over.
void Cover(const AnimItemEffect& effect, Node& root);

}  // namespace Home::Core
