#include "level/hotels/ShippedHotels.h"

#include <fstream>
#include <iterator>

Json MeasuredLevel(int levelId) {
    std::ifstream file(ProjectFolder() / "tools/levels/measured.json");
    Json all = Json::Parse(std::string(std::istreambuf_iterator<char>(file), {}));
    return all[std::to_string(levelId)];
}

std::vector<int> UpgradesOfMeasured(int levelId) {
    Json measured = MeasuredLevel(levelId);
    std::vector<int> upgrades;
    for (const Json& value : measured["upgrades"]) upgrades.push_back(value.Int());
    return upgrades;
}
