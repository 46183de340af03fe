#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "engine/core/Delegate.h"

namespace Ferrunkit::Network::API::Protocol {
class BiEvent;
}

namespace Ferrunkit::Network::BI {

// Who plays, and on what: put on each analytics event as it leaves. It holds addresses and names, so it is never logged
// and never kept.
class EventHeader {
public:
    using TextMap = std::map<std::string, std::string>;

    std::optional<TextMap> UserGroups;  // by module; none: those of the source
    Delegate<TextMap()> UserGroupSource;
    Delegate<void(TextMap& extras)> FillExtras;

    void PutOn(API::Protocol::BiEvent& event);  // without a save there is none

private:
    uint64_t _sequence = 0;
};

}  // namespace Ferrunkit::Network::BI
