#pragma once
#include <string>

#include "app/core/Manager.h"

namespace Ferrunkit {

// Tells the services of the platform who plays, and the game server where messages reach a player who isn't playing.
// Whatever brings such messages and links calls the handlers.
class CrashReportInit : public Manager<CrashReportInit> {
public:
    static constexpr const char* TypeName = "Ferrunkit.CrashReportInit";

    void OnTokenReceived(const std::string& token);  // the device's address for messages
    void OnMessageReceived(const std::string& message);
    void OnDynamicLink(const std::string& link);

private:
    void OnFrame() override;
    void SendToken();
    Routine SendTokenLater();

    bool _userIdSet = false, _tokenUpdated = false;
};

}  // namespace Ferrunkit
