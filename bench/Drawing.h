#pragma once
#include <SDL2/SDL.h>

#include "Bench.h"
#include "engine/draw/Card.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"

// While it stands, the game is drawn into a picture.
class Easel {
public:
    Easel() {
        Screen::Instance().Shot();  // loads the pictures
        Painter::SetScreen(_picture);
    }
    ~Easel() { Painter::SetScreen(nullptr); }

    static void WaitForCard() {
        uint32_t pixel;
        SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(Card::Renderer(), &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);
    }

private:
    TexturePtr _picture = Texture::ForDrawing(1334, 750);
};

// A whole frame of a TestGame as it stands when it has been made, beside the bare drawing of its triangles.
template <class Game>
bool CompareDrawing(const char* what, double limit) {
    auto drawTriangles = [](benchmark::State& state) {
        Game game;
        Easel easel;
        std::vector<Batch> batches = Screen::Instance().RecordFrame();
        for (auto _ : state) {
            SDL_RenderClear(Card::Renderer());
            for (const Batch& batch : batches) batch.Draw();
            Easel::WaitForCard();
        }
    };
    auto playAndDraw = [](benchmark::State& state) {
        Game game;
        Easel easel;
        game.Engine().Frame(0.001);
        Screen::Instance().DrawFrame();  // loads what comes into the picture only now
        Easel::WaitForCard();
        for (auto _ : state) {
            game.Engine().Frame(0.001);  // short ones: the picture stays the same
            Screen::Instance().DrawFrame();
            Easel::WaitForCard();
        }
    };
    return Compare(what, limit, drawTriangles, playAndDraw);
}
