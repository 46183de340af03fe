/*
 * Keeps guests in order of arrival; a guest who is gone leaves a null entry, which queries pass
 * over and the next Add sweeps out.
 */
#include "level/facilities/CallerList.h"

#include <algorithm>

void CallerList::Add(Ref<Guest> guest) {
    std::erase(_guests, nullptr);
    _guests.push_back(guest);
}

bool CallerList::Remove(Ref<Guest> guest) {
    // Turns null away too, so the search below is sure to find an entry.
    if (!Contains(guest)) return false;
    _guests.erase(std::ranges::find(_guests, guest));
    return true;
}

bool CallerList::Contains(Ref<Guest> guest) const {
    return guest && std::ranges::find(_guests, guest) != _guests.end();
}

int CallerList::Count() const { return int(_guests.size()) - int(std::count(_guests.begin(), _guests.end(), nullptr)); }

std::vector<Ref<Guest>> CallerList::All() const {
    std::vector<Ref<Guest>> all = _guests;
    std::erase(all, nullptr);
    return all;
}

Ref<Guest> CallerList::First() const {
    return First([](const Guest&) { return true; });
}
