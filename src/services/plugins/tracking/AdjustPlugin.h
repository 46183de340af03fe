#pragma once
#include <optional>
#include <string>

#include "save/InstallSource.h"
#include "services/plugins/Providers.h"
#include "services/plugins/tracking/Measurement.h"

namespace Tivlet {

// Hands events, purchases and what adverts bring in to the attribution service, and learns where the install came from.
class AdjustPlugin : public IDataStatProvider, public InstallSource {
public:
    void Initialize() override;

    // The info is a JSON object. An event that has no token is dropped.
    void TrackEvent(const std::string& name, int64_t secondsInUTC, const std::string& info) override;
    void TrackEventWithToken(const std::string& token);
    void TrackAdRevenue(double dollars, const std::string& network, const std::string& adUnit,
                        const std::string& placement);
    std::string GetTrackerToken(const std::string& event) const;  // "": it has none
    std::string GetTrackerUrl(const std::string& event) override;

    // These go with all later reports.
    void SetPartnerParameter(const std::string& name, const std::string& value);
    void SetSessionParameter(const std::string& name, const std::string& value) override;
    void SetPushToken(const std::string& token) override;

    std::string GetTrackeeID() override { return Measurement::Instance().GetAdid(); }
    std::string GetIdfa() override { return Measurement::Instance().GetIdfa(); }
    std::string GetInviteCode() override { return inviteCode; }
    std::optional<Attribution> GetAttribution() override;

private:
    void OnAttributionChanged(const AdjustAttribution& attribution);

    std::string inviteCode;
    std::optional<AdjustAttribution> attributionData;
};

}  // namespace Tivlet
