#pragma once
#include <optional>
#include <string>

// A service that knows where the install came from. The save asks it for what it doesn't know yet.
class InstallSource {
public:
    struct Attribution {
        std::string TrackerName, Network, Campaign, AdGroup, Creative, ClickLabel;
    };

    virtual ~InstallSource() = default;
    virtual std::string GetTrackeeID() = 0;
    virtual std::string GetInviteCode() = 0;
    virtual std::string GetIdfa() = 0;
    virtual std::optional<Attribution> GetAttribution() = 0;  // nothing as long as it isn't known
    virtual void SetSessionParameter(const std::string& name, const std::string& value) = 0;
    virtual void SetPushToken(const std::string& token) = 0;
};
