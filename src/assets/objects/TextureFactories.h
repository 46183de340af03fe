#pragma once
#include <map>
#include <string_view>
#include <vector>

#include "app/core/SubSystem.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"

namespace Framework {

// Textures for cameras to draw into. One that nobody uses any more waits for the next who needs that size.
class RenderTextureFactory : public GlobalSystem<RenderTextureFactory> {
public:
    static constexpr const char* TypeName = "Framework.RenderTextureFactory";
    static constexpr size_t MaxCountAKey = 2;  // that wait, of one size

    TexturePtr Create(int width, int height);
    void ClearUnUsed() { _unused->clear(); }

    // Samples a pixel. From 4 on, textures that are made from then on have twice the pixels each way: where they are
    // shown, four of them make one.
    void SetAntiAliasing(int level);
    int AntiAliasing() const { return _antiAliasing; }

private:
    using Unused = std::map<std::pair<int, int>, std::vector<TexturePtr>>;
    std::shared_ptr<Unused> _unused = std::make_shared<Unused>();
    int _antiAliasing = 2;
};

// Textures of pictures that come from outside: players' photographs, decorations that were downloaded.
class Texture2DFactory : public GlobalSystem<Texture2DFactory> {
public:
    static constexpr const char* TypeName = "Framework.Texture2DFactory";

    static TexturePtr CreateTexture(std::string_view name, std::string_view file);  // none when it is no picture
    static SpritePtr CreateSprite(const std::string& name, std::string_view file);  // all of it, held at its lower left
};

}  // namespace Framework
