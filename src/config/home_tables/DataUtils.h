#pragma once

// The ids of rooms.
namespace Gameplay::DataUtils {

inline constexpr int ComingSoonId = 999999;  // in place of the resources of a room that is only announced

constexpr bool IsIdValid(int id) { return id > 0; }
constexpr int GetInvalidId() { return -1; }

}  // namespace Gameplay::DataUtils
