#pragma once
#include <cstdint>

#include "engine/data/Fields.h"

namespace Ferrunkit::Network::BI {

// One stretch of play, which may span several runs of the game. It is reported when the next one begins.
struct SessionState {
    static constexpr const char* SESSION_STATE_KEY = "session_state";

    uint64_t sessionStartTime = 0, lastTickTime = 0;  // milliseconds of the device
    FIELDS(SessionState, sessionStartTime, lastTickTime)

    void Init();  // goes on with that of the last run
    void Tick();
};

}  // namespace Ferrunkit::Network::BI
