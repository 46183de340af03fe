#include "debug/TemplateSheets.h"

#include <filesystem>
#include <fstream>

#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Format.h"
#include "engine/draw/Screen.h"
#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"
#include "ui/screen/TallScreen.h"

constexpr int SheetColumns = 4, SheetRows = 4;

static Node& MakeCanvas(Node& root, uint32_t ground) {
    Camera& camera = root.AddChild("Camera").Add<Camera>();
    camera.Background = Color::Hex(ground);
    Node& canvas = root.Adopt(Node::Make("Canvas", true));
    canvas.Add<Canvas>().View = camera;
    canvas.Add<CanvasScaler>().Match = TallScreen::CanvasMatch();
    return canvas;
}

void ShowTemplate(Node& root, const std::string& path) {
    auto source = Content::Instance().FindTemplate(path);
    if (!source) return Log::Error(Format("there is no template {0}", path));
    Node& shown = source->MakeIn(MakeCanvas(root, 0x8ccfd6));
    if (shown.Size().Y > 750) shown.SetLocalScale(750 / shown.Size().Y);  // a whole map
}

// Puts pictures with their names into a grid, and the grid into a file.
static void SaveSheet(Engine& engine, const std::vector<std::pair<std::string, TexturePtr>>& pictures,
                      const std::string& file) {
    World::AddScene("Sheet", [&](Node& root) {
        Node& canvas = MakeCanvas(root, 0x331733);
        Vec2 cell{1334.f / SheetColumns, 750.f / SheetRows};
        for (size_t i = 0; i < pictures.size(); ++i) {
            Node& picture = canvas.AddChild("Picture");
            picture.SetAnchors({0, 1}, {0, 1});
            picture.SetSize({cell.Y * 0.86f * 1334 / 750, cell.Y * 0.86f});
            picture.SetAnchoredPosition(
                {cell.X * (float(i % SheetColumns) + 0.5f), -cell.Y * (float(i / SheetColumns) + 0.46f)});
            picture.Add<RawImage>().Picture = pictures[i].second;
            Node& caption = picture.AddChild("Caption");
            caption.TieToEdge(Node::Edge::Bottom, -18, 18);
            Label& label = caption.Add<Label>();
            label.SetFontSize(12);
            label.Wrap = false;
            label.SetText(pictures[i].first);
        }
    });
    World::Instance().LoadScene("Sheet");
    engine.Frame(0.02);
    std::ofstream(file, std::ios::binary) << Screen::Instance().Shot().EncodePng();
}

int DrawTemplateSheets(Engine& engine, const std::string& folder, const std::string& words) {
    std::filesystem::create_directories(folder);
    std::vector<std::pair<std::string, TexturePtr>> pictures;
    int sheets = 0;
    auto save = [&] {
        if (pictures.empty()) return;
        SaveSheet(engine, pictures, folder + "/sheet" + std::to_string(++sheets) + ".png");
        pictures.clear();
    };
    for (auto& path : Content::Instance().PathsOf(".xml")) {
        bool wanted = words.empty();
        for (auto& word : ReadWords(words)) wanted |= path.find(word) != path.npos;
        if (!wanted || path == "styles") continue;
        World::AddScene("Show", [&](Node& root) { ShowTemplate(root, path); });
        World::Instance().LoadScene("Show");
        for (int i = 0; i < 30; ++i) engine.Frame(0.02);  // long enough for what appears
        pictures.emplace_back(path, Texture::FromPixels(Screen::Instance().Shot()));
        if (pictures.size() == SheetColumns * SheetRows) save();
    }
    save();
    return sheets;
}
