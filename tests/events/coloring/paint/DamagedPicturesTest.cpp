#include <doctest/doctest.h>

#include "LongRun.h"
#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "events/coloring/PictureFiles.h"
#include "events/coloring/StudioGame.h"
#include "events/coloring/paint/PlayArea.h"
#include "events/coloring/views/UIColorRendering.h"

using namespace ColorSubMoudle;

static constexpr const char* RichLineArt = R"svg(<svg width="12" height="8" fill="#123" stroke-linecap="round">
<g transform="translate(1 2) rotate(30 4 4) scale(1.5,.5)" style="stroke: rgb(1,2,3); stroke-width: 2">
<path fill-rule="evenodd" d="M1 1L9 7H2V3C4 0 8 0 9 2S5 9 3 7Q0 4 2 2T6 6A3 2 20 1 0 8 3zm2 2l3 1-1 3z"/>
<rect x="1" y="1" width="8" height="5" rx="2" opacity=".5"/><circle cx="6" cy="4" r="3"/></g>
<polygon points="0,0 12,8 12,0 0,8 6,-2" transform="matrix(1 0 .2 1 0 0)"/><line x2="9" y2="1e1" stroke="black"/>
</svg>)svg";

// With a few bytes changed, lost, repeated or brought from elsewhere in it; or cut off.
static std::string Damaged(std::string bytes, Random& random) {
    for (int harm = random.Range(1, 5); harm > 0 && !bytes.empty(); --harm) {
        auto somewhere = [&] { return size_t(random.Range(0, int(bytes.size()))); };
        size_t at = somewhere(), length = size_t(random.Range(1, 12));
        switch (random.Range(0, 10)) {
            case 0: bytes.resize(at); break;
            case 1: bytes.erase(at, length); break;
            case 2: bytes.insert(at, bytes.substr(somewhere(), length)); break;
            case 3: bytes.insert(at, length / 2, bytes[at]); break;
            case 4:
            case 5: bytes[at] = bytes[somewhere()]; break;
            case 6: bytes[at] = char(random.Range(0, 256)); break;
            default: bytes[at] ^= char(1 << random.Range(0, 8));
        }
    }
    return bytes;
}

// A PNG's own checks turn nearly all damage away, so every other one is sound as a file, with wrong pixels in a wrong
// size.
static std::string DamagedPng(Pixels pixels, Random& random) {
    if (random.Range(0, 2) == 0) return Damaged(pixels.EncodePng(), random);
    std::string bytes = Damaged({pixels.Bytes.begin(), pixels.Bytes.end()}, random);
    pixels = {random.Range(1, 16), random.Range(1, 16), {bytes.begin(), bytes.end()}};
    pixels.Bytes.resize(size_t(pixels.Width * pixels.Height) * 4);
    return pixels.EncodePng();
}

static int DamagedVariants() { return LongRun::IsOn() ? 10'000 : 1'000; }

// It is opened as downloaded ones are.
static TexturePtr DamagedImage(const Pixels& pixels, Random& random, std::string& file) {
    file = DamagedPng(pixels, random);
    Content::Instance().Forget("damaged.region");
    return Content::Instance().FindTexture("damaged.region");
}

TEST_CASE("damaged files of a picture give an error or a picture, which can be played") {
    constexpr int DrawnOneIn = 500;
    PlayArea area;
    GridPicture grid(3, 2, 4);
    grid.Svg = RichLineArt;
    PictureAssets sound = grid.Assets();
    Random random(LongRun::Seed());
    std::string image;
    Content::Instance().AddSource([&](const std::string& path, std::string& bytes) {
        if (path == "damaged.region") bytes = image;
        return path == "damaged.region";
    });

    std::function<void(PictureAssets&)> damage;
    SUBCASE("line art") {
        damage = [&](PictureAssets& assets) { assets.SvgString = GridPicture::AsAsset(Damaged(grid.Svg, random)); };
    }
    SUBCASE("palette and records") {
        area.ExpectError("can't be read");
        area.ExpectError("left out");
        damage = [&](PictureAssets& assets) {
            assets.TextBytes = GridPicture::AsAsset(Damaged(sound.TextBytes->Text, random));
        };
    }
    SUBCASE("image of the regions") {
        area.ExpectError("can't be read");
        damage = [&](PictureAssets& assets) { assets.RegionsTex = DamagedImage(grid.Regions, random, image); };
    }
    SUBCASE("finished image") {
        damage = [&](PictureAssets& assets) { assets.ColoredTexture = DamagedImage(grid.Colored, random, image); };
    }

    sound.SvgString = nullptr;
    int variants = DamagedVariants(), played = 0;
    for (int variant = 0; variant < variants; ++variant) {
        PictureAssets assets = sound;
        damage(assets);
        area.Open(assets);
        area.Paint.UseHint();
        for (int x : {1, 5, 9}) area.Game().Tapped(x, 1);
        area.Frames(1);
        area.Game().coloringRenderer->Shown();
        if (variant % DrawnOneIn == 0) Screen::Instance().Shot();
        played += area.Picture().GetProgress() > 0;
    }
    CHECK(played > variants / 10);
}

TEST_CASE("damaged lines of a preview and damaged thumbnails give a picture or none") {
    using namespace EventColor::PictureFiles;
    constexpr int DrawnOneIn = 200;
    StudioGame game;
    game.ToSelection();
    Node& preview = *game.Find("PicBG/GameImage");
    GridPicture grid(3, 2, 4);
    Random random(LongRun::Seed());
    std::map<std::string_view, std::string> files;  // by their endings
    Content::Instance().AddSource([&](const std::string& path, std::string& bytes) {
        for (const auto& [kind, file] : files) {
            if (!path.ends_with(Format("damaged{0}", kind))) continue;
            bytes = file;
            return true;
        }
        return false;
    });
    game.Model().GetLevelData(1)->LevelName = "damaged";

    int variants = DamagedVariants(), withLines = 0, thumbnails = 0;
    for (int variant = 0; variant < variants; ++variant) {
        preview.Get<Image>("showIcon")->SetSprite(SpritePtr());  // a picture in use isn't read again
        for (std::string_view kind : {originEx, colorEx}) {
            files[kind] = DamagedPng(grid.Colored, random);
            Content::Instance().Forget(PathOf("damaged", kind));
        }
        preview.Get<EventColor::UIColorRendering>()->Init(1);
        if (variant % DrawnOneIn == 0) Screen::Instance().Shot();
        withLines += preview.Find("showIcon")->IsOn();
        REQUIRE(preview.Size().X <= preview.Size().Y * 16);  // no variant is wider
        if (TexturePtr thumbnail = LoadColor<Texture>("damaged", colorEx)) thumbnails += !thumbnail->Read().Empty();
    }
    for (int opened : {withLines, thumbnails}) {
        CHECK(opened > variants / 4);
        CHECK(opened < variants);
    }
}
