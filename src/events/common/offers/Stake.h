#pragma once
#include <utility>

#include "save/Save.h"

namespace Activity {

// A saved number that the player puts at stake for a level. Meanwhile it lives in memory and the save holds 0, so that
// a game which is ended in the level loses it, as a lost level does.
class Stake {
public:
    bool IsPlaced() const { return _held > 0; }
    int Value(const Saved<int>& saved) const { return IsPlaced() ? _held : saved.Get(); }

    void Place(Saved<int>& saved) {
        _held = saved;
        saved = 0;
    }
    void Settle(Saved<int>& saved, int value) {
        saved = value;
        Forfeit();
    }
    void Forfeit() { _held = 0; }

private:
    int _held = 0;
};

}  // namespace Activity
