#include <SDL2/SDL.h>

#include <vector>

#include "Bench.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/core/Random.h"
#include "engine/draw/Card.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"

static const char* const s_pictures[] = {"Guests/head", "Guests/torso_red", "Guests/suitcase_red", "Guests/hat_straw"};

// 500 turned sprites of the world and 500 images of an interface.
static void BuildScene() {
    Node& root = World::Instance().SceneRoot();
    Random random(1);
    Ref<Camera> camera = root.AddChild("camera").Add<Camera>();
    Node& world = root.AddChild("world");
    for (int i = 0; i < 500; ++i) {
        Node& node = world.AddChild("sprite");
        node.SetLocalPosition({random.Range(-6.f, 6.f), random.Range(-3.f, 3.f), 0});
        node.SetAngle(random.Range(0.f, 360.f));
        node.SetLocalScale(0.25f);  // small ones: filling them would hide what else takes time
        node.Add<SpriteRenderer>().Picture = Content::Instance().FindSprite(s_pictures[i % 4]);
    }
    Node& canvas = root.Adopt(Node::Make("canvas", true));
    canvas.Add<Canvas>().View = camera;
    for (int i = 0; i < 500; ++i) {
        Node& node = canvas.AddChild("image");
        node.SetAnchoredPosition({random.Range(-600.f, 600.f), random.Range(-300.f, 300.f)});
        node.SetSize({24, 24});
        node.Add<Image>().SetSprite(s_pictures[i % 4]);
    }
}

// What the scene comes to on the card.
static std::vector<SDL_Vertex> Corners(SDL_Texture*& texture) {
    std::vector<SDL_Vertex> corners;
    auto add = [&](const Sprite& sprite, const Affine& place, const Rect& area) {
        texture = sprite.Picture->Inner().OnCard();
        float width = float(sprite.Picture->Width()), height = float(sprite.Picture->Height());
        Vec2 scale{area.Width / sprite.Size.X, area.Height / sprite.Size.Y};
        const Rect &part = sprite.Part, &inset = sprite.Inset;
        Rect seen{area.X + inset.X * scale.X, area.Y + inset.Y * scale.Y, inset.Width * scale.X,
                  inset.Height * scale.Y};
        Vec2 points[] = {{seen.X, seen.Top()}, seen.Max(), {seen.Right(), seen.Y}, seen.Min()};
        Vec2 uvs[] = {part.Min(), {part.Right(), part.Y}, part.Max(), {part.X, part.Top()}};
        for (int i : {0, 1, 2, 3}) {
            Vec2 at = place.Point(points[i]).Flat();
            corners.push_back({{at.X, at.Y}, {255, 255, 255, 255}, {uvs[i].X / width, uvs[i].Y / height}});
        }
    };
    Affine toScreen = Camera::Main()->ToScreen();
    for (auto& sprite : World::Instance().SceneRoot().GetAll<SpriteRenderer>()) {
        add(*sprite->Picture, toScreen * sprite->Host().Placement(), sprite->Bounds());
    }
    for (auto& image : World::Instance().SceneRoot().GetAll<Image>()) {
        add(*image->Picture(), toScreen * image->Host().Placement(), image->Host().Area());
    }
    return corners;
}

// Draws frames of the scene, filling them included.
template <class Draw>
static void Measure(benchmark::State& state, const TexturePtr& screen, Draw draw) {
    SDL_Renderer* renderer = Card::Renderer();
    for (auto _ : state) {
        SDL_SetRenderTarget(renderer, screen->Inner().OnCard());
        draw(renderer);
        uint32_t pixel;
        SDL_Rect corner{0, 0, 1, 1};
        SDL_RenderReadPixels(renderer, &corner, SDL_PIXELFORMAT_RGBA32, &pixel, 4);  // waits until all is done
    }
}

struct Stage : Engine {
    TexturePtr Picture = Texture::ForDrawing(1334, 750);
    Stage() : Engine({.Headless = true}) {
        BuildScene();
        Frame(0.02);
        Screen::Instance().Shot();  // loads the pictures
    }
};

static void DrawBare(benchmark::State& state) {
    Stage stage;
    SDL_Texture* texture = nullptr;
    std::vector<SDL_Vertex> corners = Corners(texture);
    std::vector<int> indices;
    for (int i = 0; i < int(corners.size()); i += 4) indices.insert(indices.end(), {i, i + 1, i + 2, i, i + 2, i + 3});
    Measure(state, stage.Picture, [&](SDL_Renderer* renderer) {
        SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
        SDL_RenderClear(renderer);
        SDL_RenderGeometry(renderer, texture, corners.data(), int(corners.size()), indices.data(), int(indices.size()));
    });
}

static void DrawScene(benchmark::State& state) {
    Stage stage;
    Painter::SetScreen(stage.Picture);
    Measure(state, stage.Picture, [](SDL_Renderer*) { Screen::Instance().DrawFrame(); });
    Painter::SetScreen(nullptr);
}

static const bool NAMELESS = Compare("drawing 500 sprites and 500 images", 1.3, DrawBare, DrawScene);
