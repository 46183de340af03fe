/*
 * Holds the one Measurement that the game reports to, and keeps its latest calls in memory.
 */
#include "services/plugins/tracking/Measurement.h"

#include "engine/core/Singleton.h"

namespace Tivlet {

namespace {
struct CurrentMeasurement : Singleton<CurrentMeasurement> {
    std::unique_ptr<Measurement> InUse = std::make_unique<Measurement>();
};
}  // namespace

Measurement& Measurement::Instance() { return *CurrentMeasurement::Instance().InUse; }
// The former object is destroyed here, so references taken from Instance before this no longer
// hold.
void Measurement::Use(std::unique_ptr<Measurement> other) { CurrentMeasurement::Instance().InUse = std::move(other); }

void Measurement::Send(Call call) {
    constexpr size_t MostKept = 500;
    // At 500 calls the oldest makes room for the new one.
    if (_calls.size() == MostKept) _calls.pop_front();
    _calls.push_back(std::move(call));
}

std::vector<Json> Measurement::Sent(Service to, const std::string& name) const {
    std::vector<Json> values;
    for (const Call& call : _calls) {
        if (call.To == to && call.Name == name) values.push_back(call.Values);
    }
    return values;
}

}  // namespace Tivlet
