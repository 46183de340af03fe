#pragma once
#include <cstdint>
#include <map>

#include "engine/core/Singleton.h"

namespace Debts {

// Holds back a part of the diamonds that levels reward, from the players whom its table names, until they buy
// something.
class Model : public Singleton<Model> {
public:
    void Init();
    int FixDiamondCount(int count, bool takeEffect);  // what is paid of so many; without takeEffect it only looks
    void AddDebts(int debtsOrigin, int debtsTotal);   // of so many diamonds, so many were held back
    void OnPurchase();

private:
    struct Limit {
        int Debt, Repay;
    };
    std::map<uint64_t, Limit> _limits;  // by player
};

}  // namespace Debts
