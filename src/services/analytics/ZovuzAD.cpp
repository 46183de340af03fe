#include "services/analytics/ZovuzAD.h"

#include "engine/core/Log.h"

static void SayNotBuilt() { NOT_BUILT("analytics of the game"); }

void ZovuzAD::SendGameEvent(std::string_view, const std::string&, const std::string&, const std::string&,
                            const std::string&, bool) {
    SayNotBuilt();
}

void ZovuzAD::SendItemChangeEvent(std::string_view, int64_t, int64_t, const ItemChangeReasonArgs& reason) {
    if (reason) SayNotBuilt();
}
void ZovuzAD::SendEvent(const LevelInfo&) { SayNotBuilt(); }
