#pragma once
#include "app/buses/SdkEventBus.h"
#include "net/BIManager.h"

namespace Ferrunkit {

// Tells the game of something that has no more to it than its name, and analytics too.
template <class Event>
void Announce(Network::BI::BIManager::CommonGameEventType type) {
    EventManager::Instance().Trigger<Event>().Trigger();
    Network::BI::BIManager::Instance().SendCommonGameEvent(type);
}

}  // namespace Ferrunkit
