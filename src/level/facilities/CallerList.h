#pragma once
#include <vector>

#include "engine/core/Object.h"

class Guest;

// The guests who have come to a facility, in the order in which they did. One who is gone no longer counts.
class CallerList {
public:
    void Add(Ref<Guest> guest);
    bool Remove(Ref<Guest> guest);  // false when it wasn't here
    void Clear() { _guests.clear(); }

    bool Contains(Ref<Guest> guest) const;
    int Count() const;
    bool Empty() const { return !First(); }
    std::vector<Ref<Guest>> All() const;  // a snapshot

    Ref<Guest> First() const;
    Ref<Guest> First(const auto& matches) const {
        for (const Ref<Guest>& guest : _guests) {
            if (guest && matches(*guest)) return guest;
        }
        return nullptr;
    }

private:
    std::vector<Ref<Guest>> _guests;
};
