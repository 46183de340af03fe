#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Singleton.h"

namespace ColorSubMoudle {

// Lists of painted regions among the preferences. The event keeps a player's progress in its own record instead.
class ColorFillHistoryManager : public Singleton<ColorFillHistoryManager> {
public:
    ColorFillHistoryManager();  // what can't be read counts as empty

    std::map<int, std::vector<int>> dicHistory;
    std::map<std::string, std::vector<int>> dicHistoryByName;

    std::vector<int>& GetHistoryList(const std::string& levelKey) { return dicHistoryByName[levelKey]; }
    void Save() const;
    void Clear();
};

}  // namespace ColorSubMoudle
