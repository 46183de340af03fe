#pragma once
#include "meta/home/HomePaths.h"
#include "meta/home/UIMainGroupController.h"

// Where the rewards of an event are seen to go: to its entrance, or from the map to the button that leads back there.
inline Ref<Node> EntranceOrWayHome(Ref<Node> entrance) {
    auto home = UIMainGroupController::Instance();
    Ref<Node> back = home ? home->Host().Find(HomePaths::RoomReturn) : nullptr;
    return back && back->IsActive() ? back : entrance;
}
