#include <algorithm>
#include <set>
#include <unordered_map>

#include "Bench.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/Engine.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/data/Files.h"
#include "engine/draw/Sprite.h"

using namespace Ferrunkit::Asset;

static const char* const s_texts[] = {"configs/map11config/mapconfigs", "configs/commonconfig/game"};
static const char* const s_atlases[] = {"HotelMap11Atlas", "HotelMapCommonAtlas", "TarvikCommonAtlas"};

static void LookUp(benchmark::State& state) {
    std::unordered_map<std::string, std::shared_ptr<int>> known;
    for (int i = 0; i < 200; ++i) known["ui/hotelui/window" + std::to_string(i)] = std::make_shared<int>(i);
    std::string path = "ui/hotelui/window100";
    for (auto _ : state) {
        auto found = known.find(path)->second;
        benchmark::DoNotOptimize(found);
    }
}

static void LoadKnown(benchmark::State& state) {
    Engine engine({.Headless = true});
    auto& resources = ResourcesManager::Instance();
    for (auto _ : state) {
        auto found = resources.LoadResource<Template>("UI/HotelUI/Login");
        if (!found) state.SkipWithError("there is no such template");
    }
}

static const bool NAMELESS = Compare("loading a known resource", 4, LookUp, LoadKnown);

// The bytes of a hotel's bundles, and its pictures decoded.
static void ReadAndDecode(benchmark::State& state) {
    Engine engine({.Headless = true});
    Content::Instance();  // knows where the files are
    auto read = [](const std::string& bundle) {
        std::string bytes;
        Files::Read(Folder::Content, Content::PackedBundle(bundle), bytes);
        return bytes;
    };
    for (auto _ : state) {
        for (std::string text : s_texts) benchmark::DoNotOptimize(read(text.substr(0, text.rfind('/')) + ".ab"));
        for (std::string atlas : s_atlases) {
            std::ranges::transform(atlas, atlas.begin(), [](char c) { return char(std::tolower(c)); });
            std::string bytes = read("spriteatlas/" + atlas + ".ab");
            for (size_t at = bytes.find("\x89PNG"); at != bytes.npos; at = bytes.find("\x89PNG", at + 1)) {
                benchmark::DoNotOptimize(Pixels::Decode(std::string_view(bytes).substr(at)).Width);
            }
        }
    }
}

static void LoadHotel(benchmark::State& state) {
    Engine engine({.Headless = true});
    auto& resources = ResourcesManager::Instance();
    for (auto _ : state) {
        resources.Clear();
        for (const char* text : s_texts) {
            if (!resources.LoadResource<TextAsset>(text)) state.SkipWithError(text);
        }
        for (const char* name : s_atlases) {
            auto atlas = resources.LoadSpriteAtlasVariant(name);
            if (!atlas) return state.SkipWithError(name);
            std::set<TexturePtr> pages;
            for (auto& [sprite, part] : atlas->Sprites) pages.insert(part->Picture);
            for (auto& page : pages) benchmark::DoNotOptimize(page->Read().Width);
        }
    }
}

static const bool NAMELESS = Compare("loading what a hotel shows", 1.2, ReadAndDecode, LoadHotel);
