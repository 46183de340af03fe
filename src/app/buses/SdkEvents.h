#pragma once
#include <string>

#include "app/buses/SdkEventBus.h"

namespace Ferrunkit::SDKEvents {

// The parameters of a link, in their order; a name may come more than once.
using NameValues = std::vector<std::pair<std::string, std::string>>;

// A link has opened the game.
struct DeepLinkEvent : Subject<DeepLinkEvent> {
    std::string Route, Title, Content;
    NameValues RawData;
    DeepLinkEvent& Data(const NameValues& parameters);
};

struct AdjustIdUpdatedEvent : Subject<AdjustIdUpdatedEvent> {};
struct AdsCloseEvent : Subject<AdsCloseEvent> {};
struct AdsLoadFailEvent : Subject<AdsLoadFailEvent> {};

struct AdsOnCurrencySpend : Subject<AdsOnCurrencySpend> {
    std::string Name;
    int Cut = 0;
    AdsOnCurrencySpend& Data(std::string name, int cut);
};

struct ConfigHubUpdatedEvent : Subject<ConfigHubUpdatedEvent> {};  // the server has told of the player's groups

struct FirebaseInstanceIdReceived : Subject<FirebaseInstanceIdReceived> {
    std::string FirebaseInstanceId;
    FirebaseInstanceIdReceived& Data(std::string id) {
        FirebaseInstanceId = std::move(id);
        return *this;
    }
};

}  // namespace Ferrunkit::SDKEvents
