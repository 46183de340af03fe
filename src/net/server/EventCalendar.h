#pragma once
#include <optional>
#include <set>
#include <string>

#include "engine/core/Singleton.h"
#include "net/server/LocalServer.h"

namespace Ferrunkit::Network {

// The live events of the built-in server, as content/Server/Activities.json has them.
struct EventCalendar : Singleton<EventCalendar> {
    Json Rows = LocalServer::Content("Activities");
    std::optional<std::set<std::string>> Only;  // the types that it lists; none: all

    bool Lists(const std::string& type) const { return !Only || Only->contains(type); }
};

}  // namespace Ferrunkit::Network
