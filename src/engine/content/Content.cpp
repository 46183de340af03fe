#include "engine/content/Content.h"

#include <SDL2/SDL_filesystem.h>

#include <algorithm>
#include <sstream>
#include <unordered_map>

#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"

namespace {
// Things by their path. What Forget lets go is found again as long as anyone uses it.
template <class T>
struct Shelf {
    struct Place {
        std::shared_ptr<T> Kept;
        std::weak_ptr<T> Used;
    };
    std::unordered_map<std::string, Place> Places;

    template <class Load>
    std::shared_ptr<T> Find(const std::string& path, Load load) {
        Place& place = Places[path];
        if (!place.Kept) place.Kept = place.Used.lock();
        if (place.Kept) return place.Kept;
        std::shared_ptr<T> loaded = load();
        Place& filled = Places[path];  // loading may have found others
        filled.Used = filled.Kept = loaded;
        return loaded;
    }
    void Forget() {
        for (auto& [path, place] : Places) place.Kept = nullptr;
        std::erase_if(Places, [](auto& entry) { return entry.second.Used.expired(); });
    }
};
}  // namespace

struct Content::Cache {
    std::vector<Source> Sources;  // the latest last
    Shelf<const Atlas> Atlases;
    Shelf<Texture> Textures;
    Shelf<const AudioClip> Sounds;
    Shelf<const ClipSet> Clips;
    Shelf<const FigureData> Figures;
    Shelf<const Template> Templates;
};

// The way a path is looked up: in lower case, with single slashes and none at its ends.
static std::string Plain(std::string_view path) {
    std::string plain;
    for (char c : path) {
        if (c == '\\') c = '/';
        if (c == '/' && (plain.empty() || plain.back() == '/')) continue;
        plain += char(std::tolower(static_cast<unsigned char>(c)));
    }
    if (plain.ends_with('/')) plain.pop_back();
    return plain;
}

// --- Files ----------------------------------------------------------------------------------------------------------

Content::Content() : _cache(std::make_shared<Cache>()) {
    if (Files::HasFolder(Folder::Content)) return;
    char* program = SDL_GetBasePath();
    Files::SetFolder(Folder::Content, std::string(program ? program : "./") + "content");
    SDL_free(program);
}

void Content::SetFolder(const std::string& folder) {
    Files::SetFolder(Folder::Content, folder);
    Forget();
}

void Content::AddSource(Source source) {
    _cache->Sources.push_back(std::move(source));
    Forget();
}

bool Content::Read(std::string_view path, std::string& bytes) {
    std::string plain = Plain(path);
    for (size_t i = _cache->Sources.size(); i-- > 0;) {
        if (_cache->Sources[i](plain, bytes)) return true;
    }
    return Files::Read(Folder::Content, plain, bytes) == FileResult::Done;
}

bool Content::Has(std::string_view path) {
    std::string bytes;
    return Read(path, bytes);
}

std::string Content::Text(std::string_view path) {
    std::string text;
    return Read(path, text) ? text : "";
}

void Content::Forget() {
    _cache->Atlases.Forget();
    _cache->Textures.Forget();
    _cache->Sounds.Forget();
    _cache->Clips.Forget();
    _cache->Figures.Forget();
    _cache->Templates.Forget();
}

// --- Pictures -------------------------------------------------------------------------------------------------------

// The packer's index: see WriteAtlas.
static std::shared_ptr<Atlas> ParseAtlas(
    const std::string& index, const std::function<TexturePtr(const std::string& file, int width, int height)>& page) {
    auto atlas = std::make_shared<Atlas>();
    std::istringstream lines(index);
    std::string line, kind, name;
    TexturePtr texture;
    while (std::getline(lines, line)) {
        std::istringstream words(line);
        words >> kind >> name;
        if (kind == "page") {
            int width = 0, height = 0;
            words >> width >> height;
            texture = page(name, width, height);
        } else if (kind == "sprite") {
            auto sprite = std::make_shared<Sprite>();
            sprite->Name = name;
            sprite->Picture = texture;
            Rect &part = sprite->Part, &inset = sprite->Inset;
            words >> part.X >> part.Y >> part.Width >> part.Height >> sprite->Size.X >> sprite->Size.Y;
            words >> inset.X >> inset.Y >> inset.Width >> inset.Height >> sprite->Pivot.X >> sprite->Pivot.Y;
            Slices& border = sprite->Border;
            words >> border.Left >> border.Top >> border.Right >> border.Bottom;
            atlas->Sprites[Plain(name)] = sprite;
        }
    }
    return atlas;
}

AtlasPtr Content::FindAtlas(std::string_view name) {
    std::string plain = Plain(name);
    return _cache->Atlases.Find(plain, [&]() -> AtlasPtr {
        std::string index;
        if (!Read("art/" + plain + ".atlas", index)) return nullptr;
        auto atlas = ParseAtlas(index, [&](const std::string& file, int width, int height) {
            std::string path = "art/" + file;
            return _cache->Textures.Find(path, [&] {
                return Texture::Later(width, height, [path] { return Pixels::Decode(Content::Instance().Text(path)); });
            });
        });
        atlas->Name = std::string(name);
        return atlas;
    });
}

SpritePtr Content::FindSprite(std::string_view path) {
    std::string plain = Plain(path);
    size_t slash = plain.rfind('/');
    if (slash == plain.npos) return nullptr;
    AtlasPtr atlas = FindAtlas(std::string_view(plain).substr(0, slash));
    return atlas ? atlas->Find(std::string_view(plain).substr(slash + 1)) : nullptr;
}

TexturePtr Content::FindTexture(std::string_view path) {
    std::string plain = Plain(path);
    return _cache->Textures.Find(plain, [&]() -> TexturePtr {
        std::string bytes;
        if (Read(plain, bytes) || Read(plain + ".png", bytes) || Read(plain + ".jpg", bytes)) {
            return Texture::FromFile(bytes);
        }
        SpritePtr sprite = FindSprite(plain);  // one that has a picture for itself
        return sprite && sprite->Part.Size() == Vec2(float(sprite->Picture->Width()), float(sprite->Picture->Height()))
                   ? sprite->Picture
                   : nullptr;
    });
}

// --- Texts that become something ------------------------------------------------------------------------------------

template <class T, class Parse>
static std::shared_ptr<T> Load(Content& content, Shelf<T>& shelf, std::string_view path, const char* ending,
                               Parse parse) {
    std::string plain = Plain(path);
    return shelf.Find(plain, [&]() -> std::shared_ptr<T> {
        std::string text, error;
        if (!content.Read(plain + ending, text)) return nullptr;
        std::shared_ptr<T> parsed = parse(text, &error);
        if (!error.empty()) Log::Error(plain + ending + ": " + error);
        return parsed;
    });
}

std::shared_ptr<const ClipSet> Content::FindClips(std::string_view path) {
    return Load(*this, _cache->Clips, path, ".clips", ClipSet::Parse);
}

FigurePtr Content::FindFigure(std::string_view path) {
    return Load(*this, _cache->Figures, path, ".figure", ParseFigure);
}

std::shared_ptr<const Template> Content::FindTemplate(std::string_view path) {
    return Load(*this, _cache->Templates, path, ".xml", [&](std::string_view text, std::string*) {
        return Template::Parse(text, std::string(path));
    });
}

AudioClipPtr Content::FindSound(std::string_view path) {
    std::string plain = Plain(path);
    return _cache->Sounds.Find(plain, [&]() -> AudioClipPtr {
        std::string bytes;
        for (const char* ending : {".ogg", ".wav", ".mp3"}) {
            if (Read(plain + ending, bytes)) return AudioClip::Decode(bytes, std::string(path));
        }
        return nullptr;
    });
}

void Content::ForgetSound(std::string_view path) {
    _cache->Sounds.Places.erase(Plain(path));
}

std::vector<std::string> Content::TemplatePaths() {
    std::vector<std::string> paths;
    for (std::string& name : Files::List(Folder::Content)) {
        if (name.ends_with(".xml")) paths.push_back(name.substr(0, name.size() - 4));
    }
    return paths;
}
