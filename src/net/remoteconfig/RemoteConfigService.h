#pragma once
#include <memory>
#include <string>

#include "engine/core/Delegate.h"
#include "engine/data/Json.h"

namespace Ferrunkit::Asset {

// The service outside of the game through which its makers change values after it was given out. This is the form for a
// game that has none: it takes them from content/Server/RemoteConfig.json.
class RemoteConfigService {
public:
    static RemoteConfigService& Instance();
    static void Use(std::unique_ptr<RemoteConfigService> other);  // until the game ends
    virtual ~RemoteConfigService() = default;

    virtual bool IsReady() { return true; }
    // Asks for values not older than that, in seconds. Ends on the main thread, with the error if there was one.
    virtual void Fetch(double maxAge, Delegate<void(const std::string& error)> onEnd);
    virtual void Activate();  // from now on the fetched values hold

    virtual std::string GetText(std::string_view key);  // "" when there is none
    virtual bool GetFlag(std::string_view key);

private:
    Json _fetched, _active;
};

}  // namespace Ferrunkit::Asset
