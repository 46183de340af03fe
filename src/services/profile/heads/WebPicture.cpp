/*
 * Loads a picture from a web address and puts it on an image. Show notes the wish in a component
 * on the image's node and asks for the bytes; OnBytes takes the answer only if its address is
 * still the wanted one, then has it decoded, cut if asked, and shown. Decoded sprites are shared
 * through a map of weak pointers, so they live only as long as somebody uses them.
 */
#include "services/profile/heads/WebPicture.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "app/util/TextUtils.h"
#include "assets/download/NetworkFileIOManager.h"

namespace {

// The largest disc in the middle, with a soft edge.
Pixels CutRound(const Pixels& whole) {
    int side = std::min(whole.Width, whole.Height);
    // Centres the square: a picture of 100 by 60 gives a side of 60, with left 20 and top 0.
    int left = (whole.Width - side) / 2, top = (whole.Height - side) / 2;
    float radius = float(side) / 2;
    Pixels disc{side, side, std::vector<uint8_t>(size_t(side) * size_t(side) * 4)};
    for (int y = 0; y < side; ++y) {
        std::copy_n(whole.At(left, top + y), side * 4, disc.At(0, y));
        for (int x = 0; x < side; ++x) {
            // The distance from the pixel's middle to the rim. It fades the alpha over the last
            // pixel and gives 0 outside, while transparency that was there already is kept.
            float inside = radius - std::hypot(float(x) + 0.5f - radius, float(y) + 0.5f - radius);
            uint8_t& alpha = disc.At(x, y)[3];
            alpha = uint8_t(alpha * Clamp01(inside));
        }
    }
    return disc;
}

// Pictures are decoded once for all who show them at a time.
class DecodedPictures : public Singleton<DecodedPictures> {
public:
    SpritePtr Get(const std::string& address, WebPicture::Cut cut, const std::string& bytes) {
        // Clears out entries whose sprite is gone, so the map doesn't grow with each address ever
        // shown.
        std::erase_if(_shown, [](const auto& entry) { return entry.second.expired(); });
        auto& known = _shown[{address, cut}];
        if (SpritePtr sprite = known.lock()) return sprite;
        Pixels pixels = Pixels::Decode(bytes);
        if (pixels.Empty()) return nullptr;
        if (cut == WebPicture::Cut::Round) pixels = CutRound(pixels);
        SpritePtr sprite = Sprite::Whole(Texture::FromPixels(std::move(pixels)), address);
        known = sprite;
        return sprite;
    }

private:
    std::map<std::pair<std::string, WebPicture::Cut>, std::weak_ptr<const Sprite>> _shown;
};

}  // namespace

void WebPicture::Show(Image& image, const std::string& address, Cut cut, Action onShown) {
    // An address that can't be loaded also calls off the earlier wish, whose picture would
    // otherwise still turn up.
    if (!Ferrunkit::Utils::IsWebAddress(address)) return Cancel(image);
    WebPicture* picture = &image.Host().GetOrAdd<WebPicture>();
    picture->_wanted = address;
    picture->_cut = cut;
    picture->_onShown = std::move(onShown);
    auto onAnswer = [=](bool isThere, const std::string& bytes, int) {
        if (isThere) picture->OnBytes(address, bytes);
    };
    Ferrunkit::NetworkFileIOManager::Instance().GetFileBytesWithUrl(address, {picture, onAnswer});
}

void WebPicture::Cancel(Image& image) {
    if (auto picture = image.Host().Get<WebPicture>()) picture->_wanted.clear();
}

void WebPicture::OnBytes(const std::string& address, const std::string& bytes) {
    // Drops a late answer for an address that has since been replaced or cancelled.
    if (address != _wanted) return;
    _wanted.clear();
    SpritePtr sprite = DecodedPictures::Instance().Get(address, _cut, bytes);
    if (!sprite) return;
    Host().Get<Image>()->SetSprite(sprite);
    // Taken out before the call, so a callback that starts another Show doesn't have its new
    // callback wiped.
    std::exchange(_onShown, nullptr)();
}
