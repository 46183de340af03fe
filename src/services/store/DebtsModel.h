#pragma once
#include "engine/core/Singleton.h"

namespace Debts {

// Holds back a part of the diamonds that levels reward, from the players whom its table names.
class Model : public Singleton<Model> {
public:
    int FixDiamondCount(int count, bool takeEffect);  // what is paid of so many; without takeEffect it only looks
};

}  // namespace Debts
