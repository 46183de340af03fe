// What the template of the play area puts around and over the picture. All of it is in the units of the picture's
// square.
#include "engine/content/Template.h"
#include "engine/draw/Painter.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"
#include "ui/screen/SceneryCamera.h"

namespace ColorSubMoudle {
namespace {

// A plain colour over the picture, or a band of it around the picture.
class Sheet : public Renderer {
public:
    float Band = 0;

    void Paint(Painter& painter) override {
        if (Band == 0) return painter.Fill({-0.5f, -0.5f, 1, 1}, Tint);
        float from = -0.5f - Band, whole = 1 + Band * 2;
        for (float edge : {from, 0.5f}) {
            painter.Fill({from, edge, whole, Band}, Tint);
            painter.Fill({edge, -0.5f, Band, 1}, Tint);
        }
    }
};

}  // namespace

// sheet="#00000080" over the picture, or sheet="white 0.02": a band of this width around it
static void AddSheet(Node& node, const std::string& value) {
    std::vector<std::string> words = ReadWords(value);
    Sheet& sheet = node.Add<Sheet>();
    sheet.Tint = NamedColor(words.at(0));
    if (words.size() > 1) sheet.Band = ReadNumbers(words[1], 1)[0];
}

// table="#f6e3c8": the camera of the play area, and what it shows where nothing lies
static void SetTable(Node& node, const std::string& value) {
    constexpr float BetweenRoomAndInterface = 5;
    Camera& camera = node.Add<SceneryCamera>(1u << PictureLayer);
    camera.Depth = BetweenRoomAndInterface;
    camera.Background = NamedColor(value);
}

static const bool NAMELESS = Template::AddAttribute("sheet", AddSheet) && Template::AddAttribute("table", SetTable);

}  // namespace ColorSubMoudle
