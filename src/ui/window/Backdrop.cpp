#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/draw/Painter.h"
#include "engine/ui/Graphic.h"

namespace {

// A picture that lies behind everything else, more than large enough for a screen of 16:9. Others have it as much
// larger as they need, never stretched.
class Backdrop : public RawImage {
    static constexpr float DrawnHeight = 938;  // of all of them, in units of the interface

    void Paint(Painter& painter) override {
        if (!Picture) return;
        Rect area = Host().Area();
        Vec2 size(DrawnHeight * float(Picture->Width()) / float(Picture->Height()), DrawnHeight);
        size = size * std::max({1.f, area.Width / size.X, area.Height / size.Y});
        Vec2 corner = area.Center() - size / 2;
        painter.Quad(Picture, {corner.X, corner.Y, size.X, size.Y}, Uv, Tint);
    }
};

// In templates: backdrop="Backgrounds/login".
const bool NAMELESS = Template::AddAttribute("backdrop", [](Node& node, const std::string& path) {
    node.Fill();
    node.GetOrAdd<Backdrop>().Picture = Content::Instance().FindTexture(path);
});

}  // namespace
