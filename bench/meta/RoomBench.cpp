#include <SDL2/SDL.h>

#include "Bench.h"
#include "TestGame.h"
#include "engine/draw/Card.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"

// The first room with 30 of its pieces in it at once, and no window over it, drawn into a picture.
struct CrowdedRoom : TestGame {
    TexturePtr Picture = Texture::ForDrawing(1334, 750);

    CrowdedRoom() {
        setenv("LP_NUM_THREADS", "0", 1);  // without a graphics card, the time of drawing counts as ours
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
        Screen::Instance().Shot();  // loads the pictures
        Painter::SetScreen(Picture);
    }
    ~CrowdedRoom() override { Painter::SetScreen(nullptr); }

    static void WaitForCard() {
        uint32_t pixel;
        SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(Card::Renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    }
};

static void DrawRoomsTriangles(benchmark::State& state) {
    CrowdedRoom game;
    std::vector<Batch> batches = Screen::Instance().RecordFrame();
    for (auto _ : state) {
        SDL_RenderClear(Card::Renderer());
        for (const Batch& batch : batches) batch.Draw();
        game.WaitForCard();
    }
}

static void DrawRoom(benchmark::State& state) {
    CrowdedRoom game;
    for (auto _ : state) {
        game.Engine().Frame(0.001);  // short ones: the picture stays the same
        Screen::Instance().DrawFrame();
        game.WaitForCard();
    }
}

static const bool NAMELESS = Compare("a whole frame of a room of 30 pieces", 1.5, DrawRoomsTriangles, DrawRoom);
