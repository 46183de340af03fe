/*
 * Looks up game events by name in the generated protobuf schema, and lets a change of balance
 * without a reason pass in silence.
 */
#include "services/analytics/ZovuzAD.h"

#include "engine/core/Log.h"
#include "zastro_haus_bi.pb.h"

static void SayNotBuilt() { NOT_BUILT("analytics of the game"); }

void ZovuzAD::SendGameEvent(std::string_view, const std::string&, const std::string&, const std::string&,
                            const std::string&, bool) {
    SayNotBuilt();
}

void ZovuzAD::SendItemChangeEvent(std::string_view, int64_t, int64_t, const ItemChangeReasonArgs& reason) {
    if (reason) SayNotBuilt();
}
void ZovuzAD::SendEvent(const LevelInfo&) { SayNotBuilt(); }

std::optional<int> ZovuzAD::GameEventNumber(std::string_view name) {
    using Schema = Ferrunkit::Network::API::Protocol::BiEventZastrohaus;
    Schema::GameEventType type{};
    // The generated parser returns false for a name the schema lacks. The empty result keeps that
    // apart from a real event whose number is 0.
    if (Schema::GameEventType_Parse(std::string(name), &type)) return type;
    Log::Error("parse bi GameEventType error: " + std::string(name));
    return std::nullopt;
}
