#pragma once
#include <string>
#include <vector>

class Node;
class PointNodeParent;
enum class ExitMapWay;

// What a hotel's vehicles lack: drawings, key points, and ways between those.
std::vector<std::string> FindVehicleFaults(const Node& map, const PointNodeParent& paths, int mapId, ExitMapWay way);
