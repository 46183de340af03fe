#pragma once
#include <string>
#include <vector>

class Node;
struct MapConfigSet;

// What doesn't fit between a hotel, fresh from its template, and its tables. --check-tables asks it of every hotel.
std::vector<std::string> FindMapFaults(Node& map, const MapConfigSet& tables, const std::string& levelTable = "level");
