#pragma once
#include <algorithm>
#include <map>

#include "engine/core/Singleton.h"
#include "save/Save.h"

namespace Gameplay {

// Items that are set aside for a use that hasn't happened yet. Adding and removing answer the new count. For levels
// that take a booster back when it wasn't used.
class TempUseItemData : public Singleton<TempUseItemData> {
public:
    int GetCount(int itemId) const { return _tempUse.contains(itemId) ? _tempUse.at(itemId) : 0; }
    int AddCount(int itemId, int count) { return _tempUse[itemId] += count; }
    int RemoveCount(int itemId, int count) {
        if (!_tempUse.contains(itemId)) return 0;
        return _tempUse[itemId] = std::max(0, _tempUse[itemId] - count);
    }
    void ClearCount(int itemId) { _tempUse.erase(itemId); }
    void Reset() { _tempUse.clear(); }

private:
    std::map<int, int> _tempUse;
};

struct UserUtils {
    static bool IsUserPayed() { return Save::Common().RevenueCount != 0; }
};

}  // namespace Gameplay
