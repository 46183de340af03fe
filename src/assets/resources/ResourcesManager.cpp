#include "assets/resources/ResourcesManager.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit::Asset {

// --- Kinds of assets ------------------------------------------------------------------------------------------------

struct ResourcesManager::Kind {
    std::shared_ptr<const void> (*Find)(Content& content, const std::string& path);
};

static std::shared_ptr<const void> FindText(Content& content, const std::string& path) {
    std::string text;
    for (const char* ending : {".json", ".txt"}) {
        if (content.Read(path + ending, text)) return std::make_shared<TextAsset>(std::move(text));
    }
    return nullptr;
}

static std::shared_ptr<const void> FindSprite(Content& content, const std::string& path) {
    TexturePtr texture = content.FindTexture(path);
    return texture ? Sprite::Whole(texture, path.substr(path.rfind('/') + 1)) : content.FindSprite(path);
}

// An atlas lies in a folder of its own and has the folder's name.
static std::shared_ptr<const void> FindAtlas(Content& content, const std::string& path) {
    size_t end = path.rfind('/');
    if (end == path.npos || end == 0) return nullptr;
    size_t start = path.rfind('/', end - 1) + 1;
    return content.FindAtlas(std::string_view(path).substr(start, end - start));
}

#define KIND(T, find)                                          \
    template <>                                                \
    const ResourcesManager::Kind ResourcesManager::KindOf<T> { \
        find                                                   \
    }
KIND(TextAsset, FindText);
KIND(Sprite, FindSprite);
KIND(Atlas, FindAtlas);
KIND(Template, [](Content& c, const std::string& p) -> std::shared_ptr<const void> { return c.FindTemplate(p); });
KIND(Texture, [](Content& c, const std::string& p) -> std::shared_ptr<const void> { return c.FindTexture(p); });
KIND(AudioClip, [](Content& c, const std::string& p) -> std::shared_ptr<const void> { return c.FindSound(p); });
KIND(ClipSet, [](Content& c, const std::string& p) -> std::shared_ptr<const void> { return c.FindClips(p); });
KIND(FigureData, [](Content& c, const std::string& p) -> std::shared_ptr<const void> { return c.FindFigure(p); });
#undef KIND

template <class T>
AssetPtr<T> ResourcesManager::LoadResource(std::string_view name, bool addToCache) {
    using Asset = typename AssetPtr<T>::element_type;
    auto found = Load(KindOf<T>, name, addToCache);
    return std::static_pointer_cast<Asset>(std::const_pointer_cast<void>(found));
}
template AssetPtr<TextAsset> ResourcesManager::LoadResource<TextAsset>(std::string_view, bool);
template AssetPtr<Sprite> ResourcesManager::LoadResource<Sprite>(std::string_view, bool);
template AssetPtr<Atlas> ResourcesManager::LoadResource<Atlas>(std::string_view, bool);
template AssetPtr<Template> ResourcesManager::LoadResource<Template>(std::string_view, bool);
template AssetPtr<Texture> ResourcesManager::LoadResource<Texture>(std::string_view, bool);
template AssetPtr<AudioClip> ResourcesManager::LoadResource<AudioClip>(std::string_view, bool);
template AssetPtr<ClipSet> ResourcesManager::LoadResource<ClipSet>(std::string_view, bool);
template AssetPtr<FigureData> ResourcesManager::LoadResource<FigureData>(std::string_view, bool);

// --- The cache ------------------------------------------------------------------------------------------------------

static char Plain(char c) { return c == '\\' ? '/' : c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; }

static std::string KeyOf(std::string_view path) {
    std::string key(path);
    for (char& c : key) c = Plain(c);
    return key;
}

size_t ResourcesManager::PathHash::operator()(std::string_view path) const {
    uint64_t hash = 0xcbf29ce484222325;
    for (char c : path) hash = (hash ^ uint8_t(Plain(c))) * 0x100000001b3;
    return hash;
}

bool ResourcesManager::PathEqual::operator()(std::string_view a, std::string_view b) const {
    return a.size() == b.size() &&
           std::equal(a.begin(), a.end(), b.begin(), [](char x, char y) { return x == y || Plain(x) == Plain(y); });
}

std::shared_ptr<const void> ResourcesManager::Load(const Kind& kind, std::string_view name, bool addToCache) {
    auto cached = _dicCacheObject.find(name);
    if (cached != _dicCacheObject.end() && cached->second.Obj && cached->second.Type == &kind) {
        return cached->second.Obj;
    }
    TrimCache();
    std::string key = KeyOf(name);
    std::shared_ptr<const void> found;
    Guarded("loading a resource", [&] { found = kind.Find(Content::Instance(), key); });
    if (!found) DebugUtil::LogError("Asset not found at path:{0}", key);
    if (addToCache) _dicCacheObject[key] = {found, &kind, Clock::Instance().Time()};
    return found;
}

void ResourcesManager::TrimCache() {
    float now = Clock::Instance().Time();
    std::erase_if(_dicCacheObject, [&](auto& entry) { return now - entry.second.Time > float(_objectCacheDuration); });
}

void ResourcesManager::ReleaseRes(std::string_view path, bool free) {
    RemoveCacheByPath(path);
    if (free) Content::Instance().ForgetSound(path);
}

void ResourcesManager::RemoveCacheByPath(std::string_view name) {
    auto cached = _dicCacheObject.find(name);
    if (cached != _dicCacheObject.end()) _dicCacheObject.erase(cached);
}

void ResourcesManager::UnLoadAllCache() { Content::Instance().Forget(); }

void ResourcesManager::Clear() { _dicCacheObject.clear(); }

// --- Atlases --------------------------------------------------------------------------------------------------------

AssetPtr<Atlas> ResourcesManager::LoadSpriteAtlas(const std::string& name) {
    for (const std::string& prefix : _atlasPrefixList) {
        std::string path = prefix + name;
        auto known = _loadedAtlasDict.find(path);
        if (known != _loadedAtlasDict.end()) return known->second;
        if (auto atlas = LoadResource<Atlas>(path)) return _loadedAtlasDict[path] = atlas;
    }
    DebugUtil::LogError("There is no atlas {0}.", name);
    return nullptr;
}

AssetPtr<Sprite> ResourcesManager::GetSprite(const std::string& atlasPath, std::string_view spriteName) {
    AssetPtr<Atlas> atlas = LoadSpriteAtlas(atlasPath);
    if (atlas) return atlas->Find(spriteName);
    DebugUtil::LogError("sprite load error:{0}:{1}", atlasPath, spriteName);
    return nullptr;
}

void ResourcesManager::UnloadSpriteAtlas(const std::string& name) {
    for (const std::string& prefix : _atlasPrefixList) _loadedAtlasDict.erase(prefix + name);
}

}  // namespace Ferrunkit::Asset
