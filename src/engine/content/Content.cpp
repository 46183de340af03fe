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
    // Those whose path, with the part above, begins with this one.
    void Forget(std::string_view path, bool evenInUse, const std::string& above = "") {
        for (auto place = Places.begin(); place != Places.end();) {
            bool isMeant = (above + place->first + '/').starts_with(path);
            if (isMeant) place->second.Kept = nullptr;
            bool isOver = isMeant && (evenInUse || place->second.Used.expired());
            place = isOver ? Places.erase(place) : std::next(place);
        }
    }
};
}  // namespace

static const std::string AtlasFolder = "spriteatlas/";  // an atlas lies there in a folder of its own name

struct Content::Cache {
    std::vector<Source> Sources;  // the latest last
    BundleFinder Bundles;
    std::unordered_map<std::string, ArchivePtr> Packed;  // bundles where the packer has put them
    Shelf<const Atlas> Atlases;
    Shelf<Texture> Textures;
    Shelf<const AudioClip> Sounds;
    Shelf<const ClipSet> Clips;
    Shelf<const FigureData> Figures;
    Shelf<const Template> Templates;

    void Forget(const std::string& path, bool evenInUse) {
        Atlases.Forget(path, evenInUse, AtlasFolder);
        Textures.Forget(path, evenInUse);
        Sounds.Forget(path, evenInUse);
        Clips.Forget(path, evenInUse);
        Figures.Forget(path, evenInUse);
        Templates.Forget(path, evenInUse);
    }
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

void Content::SetBundles(BundleFinder find) {
    _cache->Bundles = std::move(find);
    Forget();
}

std::string Content::PackedBundle(const std::string& name) {
    for (const char* folder : {"assetpack/", "online/"}) {  // comes with the game; comes from a server
        if (Files::Has(Folder::Content, folder + name)) return folder + name;
    }
    return "";
}

// The bundle that holds a file, and the file's name there.
ArchivePtr Content::FindBundle(const std::string& plain, std::string& name) {
    constexpr size_t MostOpen = 200;
    for (size_t end = plain.rfind('/'); end != plain.npos; end = end ? plain.rfind('/', end - 1) : plain.npos) {
        std::string bundle = plain.substr(0, end) + ".ab";
        ArchivePtr archive;
        if (_cache->Bundles) {
            archive = _cache->Bundles(bundle);
        } else {
            if (_cache->Packed.size() > MostOpen) _cache->Packed.clear();
            auto [place, isNew] = _cache->Packed.try_emplace(bundle);
            if (isNew) place->second = Archive::Open(Files::Path(Folder::Content, PackedBundle(bundle)));
            archive = place->second;
        }
        name = plain.substr(end + 1);
        if (archive && archive->Has(name)) return archive;
    }
    return nullptr;
}

bool Content::Read(std::string_view path, std::string& bytes) {
    std::string plain = Plain(path), name;
    for (size_t i = _cache->Sources.size(); i-- > 0;) {
        if (_cache->Sources[i](plain, bytes)) return true;
    }
    if (ArchivePtr bundle = FindBundle(plain, name)) return bundle->Read(name, bytes);
    return Files::Read(Folder::Content, plain, bytes) == FileResult::Done;
}

// Reads the file that is there now, also when another bundle has taken the place of its own since.
std::function<std::string()> Content::ReadLater(const std::string& plain) {
    std::string name;
    if (ArchivePtr bundle = FindBundle(plain, name)) {
        return [bundle, name] {
            std::string bytes;
            bundle->Read(name, bytes);
            return bytes;
        };
    }
    return [plain] { return Content::Instance().Text(plain); };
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
    _cache->Forget("", false);
    _cache->Packed.clear();
}

void Content::Forget(std::string_view path) {
    if (!path.empty()) _cache->Forget(Plain(path) + '/', false);
}

void Content::ForgetBundle(const std::string& name) {
    _cache->Forget(name.empty() ? name : name.substr(0, name.rfind('.')) + '/', true);
    _cache->Packed.erase(name);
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
        std::string index, folder = AtlasFolder + plain + '/';
        if (!Read(folder + plain + ".atlas", index)) return nullptr;
        constexpr std::string_view like = "like ";  // the pictures of another, by its path
        if (index.starts_with(like)) return FindAtlas(index.substr(like.size(), index.find('/') - like.size()));
        auto atlas = ParseAtlas(index, [&](const std::string& file, int width, int height) {
            std::string path = folder + file;
            return _cache->Textures.Find(path, [&] { return Texture::Later(width, height, ReadLater(path)); });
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
    SpritePtr sprite = atlas ? atlas->Find(std::string_view(plain).substr(slash + 1)) : nullptr;
    if (sprite && sprite->Picture) sprite->Picture->Prepare();
    return sprite;
}

// A PNG tells its size in its first bytes, so nobody need wait until the rest is decoded. A damaged one may tell any.
static TexturePtr OpenPicture(std::string_view bytes, std::function<std::string()> readAgain) {
    constexpr size_t WidthAt = 16, HeightAt = 20, HeadSize = 24;
    constexpr int Largest = 1 << 14;
    if (!bytes.starts_with("\x89PNG") || bytes.size() < HeadSize) return Texture::FromFile(bytes);
    auto numberAt = [&](size_t at) {
        uint32_t number = 0;
        for (unsigned char byte : bytes.substr(at, 4)) number = number << 8 | byte;
        return int(number);
    };
    const int width = numberAt(WidthAt), height = numberAt(HeightAt);
    if (std::min(width, height) < 1 || std::max(width, height) > Largest) return Texture::FromFile(bytes);
    TexturePtr texture = Texture::Later(width, height, std::move(readAgain));
    texture->Prepare();
    return texture;
}

TexturePtr Content::FindTexture(std::string_view path) {
    std::string plain = Plain(path);
    return _cache->Textures.Find(plain, [&]() -> TexturePtr {
        std::string bytes;
        for (const std::string& file : {plain, plain + ".png", plain + ".jpg"}) {
            if (Read(file, bytes)) return OpenPicture(bytes, ReadLater(file));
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

TemplatePtr Content::FindTemplate(std::string_view path) {
    return Load(*this, _cache->Templates, path, ".xml",
                [&](std::string_view text, std::string*) { return Template::Parse(text, std::string(path)); });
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

std::vector<std::string> Content::PathsOf(std::string_view ending) {
    std::vector<std::string> paths;
    auto add = [&](const std::string& name) {
        if (name.ends_with(ending)) paths.push_back(name.substr(0, name.size() - ending.size()));
    };
    for (const std::string& file : Files::List(Folder::Content)) {
        ArchivePtr bundle = file.ends_with(".ab") ? Archive::Open(Files::Path(Folder::Content, file)) : nullptr;
        if (!bundle) {
            add(file);
            continue;
        }
        size_t start = file.find('/') + 1;
        for (const std::string& name : bundle->Names()) add(file.substr(start, file.size() - start - 3) + '/' + name);
    }
    std::ranges::sort(paths);
    return paths;
}
