#pragma once
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/data/Json.h"

namespace Tivlet {

// Where an install came from.
struct AdjustAttribution {
    std::string Adid, TrackerName, TrackerToken, Network, Campaign, AdGroup, Creative, ClickLabel;
};

// The services outside of the game that count what players do. This is the form for a game that has none: it keeps the
// latest calls in memory, and nothing leaves the machine.
class Measurement {
public:
    enum Service { Analytics, Attribution, SocialNetwork, Crashes, Performance };
    struct Call {
        Service To;
        std::string Name;
        Json Values = Json::Object();
    };

    static Measurement& Instance();
    static void Use(std::unique_ptr<Measurement> other);  // before the game starts, until it ends
    virtual ~Measurement() = default;

    virtual void Send(Call call);
    std::vector<Json> Sent(Service to, const std::string& name) const;  // the values of such calls, the oldest first

    virtual void StartAnalytics(Action onReady) { onReady(); }
    virtual void StartAttribution(const std::string& /*appToken*/, const Json& options) {
        Send({Attribution, "start", options});
    }
    Delegate<void(const AdjustAttribution&)> OnAttributionChanged;
    virtual std::string GetAdid() { return ""; }  // this device, as the attribution service knows it
    virtual std::string GetIdfa() { return ""; }
    virtual std::string GetLinkBase() { return ""; }

private:
    std::deque<Call> _calls;
};

}  // namespace Tivlet
