#include "net/remoteconfig/RemoteConfigService.h"

#include "engine/core/Singleton.h"
#include "engine/scene/Routine.h"
#include "net/server/LocalServer.h"

namespace Ferrunkit::Asset {

namespace {
struct Current : Singleton<Current> {
    std::unique_ptr<RemoteConfigService> Service = std::make_unique<RemoteConfigService>();
};
}  // namespace

RemoteConfigService& RemoteConfigService::Instance() { return *Current::Instance().Service; }
void RemoteConfigService::Use(std::unique_ptr<RemoteConfigService> other) {
    Current::Instance().Service = std::move(other);
}

static Routine EndFetch(Delegate<void(const std::string&)> onEnd) {
    co_await NextFrame();
    onEnd("");
}

void RemoteConfigService::Fetch(double, Delegate<void(const std::string&)> onEnd) {
    _fetched = Network::LocalServer::Content("RemoteConfig");
    Routines::Start(EndFetch(std::move(onEnd)));
}

void RemoteConfigService::Activate() { _active = _fetched; }

std::string RemoteConfigService::GetText(std::string_view key) {
    const Json& value = _active[key];
    return value.IsText() || value.IsAbsent() ? value.Text() : value.Write();
}

bool RemoteConfigService::GetFlag(std::string_view key) { return GetText(key) == "true"; }

}  // namespace Ferrunkit::Asset
