#include "engine/core/Object.h"

static std::vector<uint32_t> s_freeSlots;

Life Life::Begin() {
    if (s_freeSlots.empty()) {
        Generations.push_back(1);
        return {uint32_t(Generations.size() - 1), 1};
    }
    uint32_t slot = s_freeSlots.back();
    s_freeSlots.pop_back();
    return {slot, Generations[slot]};
}

void Life::End() {
    if (!Goes()) return;
    if (++Generations[Slot] != 0) s_freeSlots.push_back(Slot);  // a slot that has counted through rests for good
}
