#pragma once
#include <string_view>

class LevelMetaData;

namespace GeneralGameMission {

class RuntimeMission;

// What missions can count, by the names that their tables use.
namespace Monitor {
inline constexpr std::string_view CostDiamonds = "CostDiamonds";
inline constexpr std::string_view LevelData = "LevelData";  // target: a fact of LevelMetaData; may have a condition
inline constexpr std::string_view LevelGift = "LevelGift";  // never counts
inline constexpr std::string_view HotelUpgrade = "HotelUpgrade";
inline constexpr std::string_view RoomComplete = "RoomComplete";
inline constexpr std::string_view RoomNodeComplete = "RoomNodeComplete";
inline constexpr std::string_view UseGameBoost = "UseGameBoost";
inline constexpr std::string_view Purchased = "Purchased";
inline constexpr std::string_view WatchAdCompleted = "WatchAdCompleted";
// These three don't add up: they look at how things stand.
inline constexpr std::string_view RefreshCompleteMap = "RefreshCompleteMap";  // target: the map
inline constexpr std::string_view RefreshFaceBookLogin = "RefreshFaceBookLogin";
inline constexpr std::string_view RefreshGotFashion = "RefreshGotFashion";
}  // namespace Monitor

// Something that has happened, for the missions of one monitor.
struct MissionMonitorEvent {
    std::string_view EventType;
    int Count = 1;                             // diamonds, boosters, times
    const LevelMetaData* LevelMeta = nullptr;  // of the level that has ended
};

// Moves missions on by what happens.
namespace MissionMonitorManager {

bool ProcessingMission(RuntimeMission& mission, const MissionMonitorEvent& event);  // true: it has completed it
bool TrySetMissionComplete(RuntimeMission& mission);  // at its goal, if its group wants that

}  // namespace MissionMonitorManager

// Tells analytics how far something is: "{ goal:progress }".
void SendProgressChangedBiEvent(std::string_view tag, int configId, int progress, int goal);

}  // namespace GeneralGameMission
