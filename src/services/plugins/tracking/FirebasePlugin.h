#pragma once
#include <exception>
#include <string>

#include "engine/core/Singleton.h"
#include "services/plugins/Providers.h"

class Json;

namespace Tivlet {

// Whether the analytics service can be used yet.
struct FirebaseState : Singleton<FirebaseState> {
    bool Initialized = false;
};

// Hands events to the analytics service, and makes of what adverts bring in the milestones by which campaigns are
// steered. Events that come before the service is ready are dropped.
class FirebasePlugin : public IDataStatProvider {
public:
    void Initialize() override;
    void TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info) override;
    std::string GetTrackeeID() override { return "firebase"; }
    std::string GetTrackerUrl(const std::string&) override { return ""; }

    void LogEvent(const std::string& name, const Json& parameters);  // of these it takes texts and numbers
    void ReportCrash(const std::exception& error);
    void TrackAdRevenue(double dollars, const std::string& network, const std::string& adUnit,
                        const std::string& format);

private:
    void TrackEachCent(double dollars);
    void TrackDayMilestones(double dollars);
    void FireMilestone(const std::string& event, const char* scheme, double dollars);
};

}  // namespace Tivlet
