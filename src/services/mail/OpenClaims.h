#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/data/Json.h"

namespace Ferrunkit::Network::API::Protocol {
enum ErrorCode : int;
}

// Claims that have gone to the server and have had no answer. The server forgets what it has given out, so an answer
// that is lost, or that a game's end cuts off, would take the reward with it: they are noted on disk until then.
class OpenClaims {
public:
    explicit OpenClaims(const char* preference) : _preference(preference) {}

    void Begin(const std::string& id, Json reward = true);  // before the request goes
    void End(const std::string& id);                        // in the step that pays
    void Fail(const std::string& id, Ferrunkit::Network::API::Protocol::ErrorCode code);

    bool IsUnderWay(const std::string& id) const { return _underWay.contains(id); }
    int CountUnderWay() const { return int(_underWay.size()); }

    // A new list tells how the unanswered ones have ended. Those that it no longer has are returned, to be paid now.
    std::vector<JsonMember> Settle(const Delegate<bool(const std::string&)>& isListed);

private:
    std::string Key() const;
    Json Read() const;
    void Strike(const std::string& id);

    const char* _preference;
    std::map<std::string, bool> _underWay;  // true: an earlier claim of it is unanswered too
};
