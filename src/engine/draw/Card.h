#pragma once
#include <array>
#include <functional>
#include <future>
#include <map>

#include "engine/draw/Texture.h"

struct SDL_Renderer;
struct SDL_Texture;

// The graphics card, for the files that draw. Without a window, the first drawing opens one out of sight.
namespace Card {
SDL_Renderer* Renderer();
bool IsOpen();
int Life();  // changes when another renderer takes over: textures of earlier ones are gone
void Use(SDL_Renderer* renderer);
int BlendMode();  // colours on the card are multiplied by their alpha, so that edges and layers blend right
}  // namespace Card

struct Texture::Data {
    int Width = 0, Height = 0;
    Pixels Copy;                        // empty while it is only on the card, or not loaded
    std::function<std::string()> File;  // brings the picture again whenever it is needed
    std::future<Pixels> Coming;         // as the card takes it
    bool ForDrawing = false;
    bool Shrinks = true;                 // is drawn well when it is drawn small
    int ChangedFrom = 0, ChangedTo = 0;  // rows that the card doesn't have yet
    int Version = 0;                     // counts the changes
    void Changed(int fromRow, int toRow);

    SDL_Texture* Picture = nullptr;
    int CardLife = 0;
    bool Colourless = false;                         // all white: tints alone colour it
    std::map<std::array<int, 4>, TexturePtr> Greys;  // parts of it without colour, by left, top, width and height
    int GreyVersion = -1;

    SDL_Texture* OnCard();  // as it is now; none when there is nothing to show
    void Drop();            // from the card
    ~Data() { Drop(); }

private:
    std::vector<uint8_t> BytesForCard(int fromRow, int rows);
};
