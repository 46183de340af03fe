/*
 * Makes textures for drawing, which are used again, and textures and sprites out of picture files.
 * A drawing texture is handed out in a pointer whose deleter puts it back into the pool under its
 * real size, from where Create takes it again.
 */
#include "assets/objects/TextureFactories.h"

#include "app/core/DebugUtil.h"

namespace Framework {

static const Offered<RenderTextureFactory> NAMELESS;
static const Offered<Texture2DFactory> NAMELESS;

TexturePtr RenderTextureFactory::Create(int width, int height) {
    // At level 4, a request for 100 x 50 makes a texture of 200 x 100, and that is also its key in
    // the pool.
    int fineness = _antiAliasing >= 4 ? 2 : 1;
    std::pair size(width * fineness, height * fineness);
    auto& waiting = (*_unused)[size];
    TexturePtr texture = waiting.empty() ? Texture::ForDrawing(size.first, size.second) : waiting.back();
    if (!waiting.empty()) waiting.pop_back();
    // The last user gives it back.
    auto giveBack = [texture, size, home = std::weak_ptr(_unused)](Texture*) {
        // The weak pointer lets a texture outlive the factory. If the pool is gone or already has
        // two of this size, the texture isn't kept.
        auto unused = home.lock();
        if (unused && (*unused)[size].size() < MaxCountAKey) (*unused)[size].push_back(texture);
    };
    return {texture.get(), giveBack};
}

void RenderTextureFactory::SetAntiAliasing(int level) {
    _antiAliasing = level;
    ClearUnUsed();
}

TexturePtr Texture2DFactory::CreateTexture(std::string_view name, std::string_view file) {
    TexturePtr texture = Texture::FromFile(file);
    if (!texture) Ferrunkit::DebugUtil::LogError("{0} is no picture", name);
    return texture;
}

SpritePtr Texture2DFactory::CreateSprite(const std::string& name, std::string_view file) {
    TexturePtr texture = CreateTexture(name, file);
    if (!texture) return nullptr;
    Sprite sprite = *Sprite::Whole(texture, name);
    sprite.Pivot = {};
    return std::make_shared<const Sprite>(std::move(sprite));
}

}  // namespace Framework
