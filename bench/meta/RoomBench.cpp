#include "Bench.h"
#include "Drawing.h"
#include "TestGame.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"

// The first room with 30 of its pieces in it at once, and no window over it.
struct CrowdedRoom : TestGame {
    CrowdedRoom() {
        auto& rooms = Gameplay::RoomManager::Instance();
        rooms.EnterRoom(1);
        Run(1);
        Room& room = *rooms.CurrentInRoom();
        room.ShowDirtyStuff(false);
        Room::Items styles = room.GetAllItemsOfRoom();
        styles.resize(30 - room.GetDisplayedItems().size());
        for (auto& style : styles) style->UpdateSpriteAndOffset();
        UIRoot::Instance().mRoot->SetActive(false);
        Run(3);
    }
};

static const bool NAMELESS = CompareDrawing<CrowdedRoom>("a whole frame of a room of 30 pieces", 1.5);
