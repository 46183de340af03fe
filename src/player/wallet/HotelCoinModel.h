#pragma once
#include "engine/core/Singleton.h"
#include "player/analytics/ItemChangeReason.h"

enum class CurrencyType { DIAMOND, WORLD1_COIN, WORLD2_COIN, WORLD3_COIN };

// The player's coins: each world has its own, and that of an event uses those of the latest level's. What names no
// world is of the current one. False means that nothing has changed.
// CHANGE_GOLD carries world, balance and change.
class HotelCoinModel : public Singleton<HotelCoinModel> {
public:
    int CoinNumber() const;
    int CoinNumberByWorldId(int worldId) const;  // -1 for a world below 1

    bool AddCoin(int count, const ItemChangeReasonArgs& reason = {}, bool disEvent = true);
    bool AddCoinByWorldId(int worldId, int count, const ItemChangeReasonArgs& reason = {}, bool disEvent = true);
    bool CostCoin(int count, const ItemChangeReasonArgs& reason);
    bool CostCoinByWorldId(int worldId, int count, ItemChangeReasonArgs reason);
    void SetCoin(int count);
    bool SetCoinByWorldId(int worldId, int count, bool disEvent = true);

    static int ConvertWorldId(int worldId);  // the world whose coins that one uses
    static CurrencyType GetCurrWorldCoinEmenuType(int worldId = 0);
};
