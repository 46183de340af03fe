#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Painter.h"
#include "engine/physics/Physics.h"

namespace SaveDog {

// Ground, a wall or water in the size of its collider, so that what is seen is what is touched.
//   slab="SaveDogLand/thorns 1.2 7": its picture, about how wide that is repeated (0: stretched by its slices), its
//   order
class Slab : public Renderer {
public:
    SpritePtr Picture;
    float TileWidth = 0;

    void Paint(Painter& painter) override {
        constexpr float PixelsAUnit = 100, Rim = 3;
        auto body = GetComponent<Body>();
        if (!Picture || !body) return;
        Vec2 box = body->Box, size = box * PixelsAUnit + Vec2(2 * Rim, 2 * Rim);
        Rect place{-size.X / 2, -size.Y / 2, size.X, size.Y};
        painter.SetPlace(painter.Place() * Affine::Make({}, {}, {1 / PixelsAUnit, 1 / PixelsAUnit, 1}));
        if (TileWidth <= 0) return painter.DrawSliced(*Picture, place, Tint);

        int tiles = std::max(1, int(std::lround(box.X / TileWidth)));
        place.Width /= float(tiles);
        for (int tile = 0; tile < tiles; ++tile, place.X += place.Width) painter.DrawSprite(*Picture, place, Tint);
    }
};

static void ReadSlab(Node& node, const std::string& value) {
    auto numbers = ReadNumbers(value.substr(ReadWords(value).at(0).size()), 2);
    Slab& slab = node.Add<Slab>();
    slab.Picture = Content::Instance().FindSprite(ReadWords(value)[0]);
    slab.TileWidth = numbers[0];
    slab.Order = int(numbers[1]);
}
static const bool NAMELESS = Template::AddAttribute("slab", &ReadSlab);

}  // namespace SaveDog
