#pragma once
#include "save/StorageContainers.h"

// A balance that lies in the save as two shares instead of one number.
class StorageProtectedInt : public StorageBase {
public:
    static constexpr float Scale = 4;  // a stored share counts this much; a power of two keeps it exact

    int GetValue() const { return Join(_vc0, _vc1); }
    void SetValue(int value);  // below 0 is 0

    static int Join(float vc0, int vc1);  // also for a save that is there as JSON alone

private:
    Saved<float> _vc0{this, "_vc0", SaveNow};
    Saved<int> _vc1{this, "_vc1", SaveNow};
};

using StorageCoin = StorageProtectedInt;
using StorageDiamond = StorageProtectedInt;
using StorageStar = StorageProtectedInt;
using StorageMagicWand = StorageProtectedInt;

class StorageEnergy : public StorageProtectedInt {
public:
    StorageDictionary<int, int> UpperLimit{this, "upperLimit"};  // extra capacity, by where it comes from
};
