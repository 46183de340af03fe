#include "debug/FigureSheets.h"

#include <fstream>

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Figure.h"
#include "engine/scene/World.h"

constexpr int Phases = 10, AnimationsASheet = 4;

static void PlaceAt(Node& node, float x, float y, float scale = 1) {
    node.SetAnchors({0, 1}, {0, 1});
    node.SetAnchoredPosition({x, -y});
    node.SetLocalScale(scale);
}

static void FillSheet(Node& root, const FigurePtr& figure, size_t first) {
    Camera& camera = root.AddChild("Camera").Add<Camera>();
    camera.Background = Color::Hex(0xfcebcb);
    Node& canvas = root.Adopt(Node::Make("Canvas", true));
    canvas.Add<Canvas>().View = camera;
    canvas.Add<CanvasScaler>();
    for (size_t row = 0; row < AnimationsASheet && first + row < figure->Animations.size(); ++row) {
        const auto& animation = figure->Animations[first + row];
        float ground = 750.f / AnimationsASheet * (float(row) + 0.92f);
        Label& name = canvas.AddChild("Name").Add<Label>();
        name.SetFontSize(14);
        name.SetColor(Color::Hex(0x4a2545));
        name.SetText(animation.Name);
        PlaceAt(name.Host(), 50, ground - 60);
        for (int phase = 0; phase < Phases; ++phase) {
            auto& player = canvas.AddChild("Figure").Add<FigureGraphic>();
            PlaceAt(player.Host(), 160 + 120 * float(phase), ground);
            player.FlipX = figure->Mirrored;
            player.SetFigure(figure);
            player.Play(animation.Name, true);
            player.SetTime(animation.Length * float(phase) / Phases);
            player.Speed = 0;
        }
    }
}

int DrawFigureSheets(Engine& engine, const std::string& folder, const std::string& words) {
    int sheets = 0;
    for (auto& path : Content::Instance().PathsOf(".figure")) {
        bool wanted = words.empty();
        for (auto& word : ReadWords(words)) wanted |= path.find(word) != path.npos;
        FigurePtr figure = wanted ? Content::Instance().FindFigure(path) : nullptr;
        for (size_t first = 0; figure && first < figure->Animations.size(); first += AnimationsASheet) {
            World::AddScene("Sheet", [&](Node& root) { FillSheet(root, figure, first); });
            World::Instance().LoadScene("Sheet");
            engine.Frame(0.02);
            std::string name = path.substr(path.rfind('/') + 1) + std::to_string(first / AnimationsASheet + 1);
            std::ofstream(folder + "/" + name + ".png", std::ios::binary) << Screen::Instance().Shot().EncodePng();
            ++sheets;
        }
    }
    return sheets;
}
