#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "app/core/Manager.h"

class Texture;
struct Atlas;
struct Sprite;

namespace Ferrunkit::Asset {

struct TextAsset {
    std::string Text;
};

// What is loaded is shared: whoever holds an asset keeps it, whatever is released meanwhile.
template <class T>
using AssetPtr = std::shared_ptr<std::conditional_t<std::is_same_v<T, Texture>, Texture, const T>>;

// Loads what the game shows, plays and reads, by path and kind, and keeps it for a while.
//   AssetPtr<Template> cell = ResourcesManager::Instance().LoadResource<Template>("UI/HotelUI/OrderCell");
//   SpritePtr icon = ResourcesManager::Instance().GetSprite("TarvikCommonAtlas/TarvikCommon", "icon_gem");
class ResourcesManager : public Manager<ResourcesManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Asset.ResourcesManager";

    // None when there is no such thing. A path has no file ending, and its case doesn't matter. T is one of Template,
    // TextAsset, Sprite, Texture, Atlas, AudioClip, ClipSet and FigureData.
    template <class T>
    AssetPtr<T> LoadResource(std::string_view name, bool addToCache = true);

    void ReleaseRes(std::string_view path, bool free = false);  // free: it is read anew the next time
    void RemoveCacheByPath(std::string_view name);
    void UnLoadAllCache();  // what nobody uses; this manager's cache counts as a user
    void Clear();           // that cache too

    // --- Atlases: "UICommon/UICommon" ------------------------------------------------------------------------------
    AssetPtr<Atlas> LoadSpriteAtlas(const std::string& name);
    AssetPtr<Sprite> GetSprite(const std::string& atlasPath, std::string_view spriteName);
    void UnloadSpriteAtlas(const std::string& name);

private:
    struct Kind;
    template <class T>
    static const Kind KindOf;

    // Finds a path as it was written: in any case, with either slash.
    struct PathHash {
        using is_transparent = void;
        size_t operator()(std::string_view path) const;
    };
    struct PathEqual {
        using is_transparent = void;
        bool operator()(std::string_view a, std::string_view b) const;
    };
    struct CacheObject {
        std::shared_ptr<const void> Obj;
        const Kind* Type = nullptr;
        float Time = 0;
    };

    std::shared_ptr<const void> Load(const Kind& kind, std::string_view name, bool addToCache);
    void TrimCache();

    int _objectCacheDuration = 120;  // seconds
    std::unordered_map<std::string, CacheObject, PathHash, PathEqual> _dicCacheObject;
    std::unordered_map<std::string, AssetPtr<Atlas>> _loadedAtlasDict;  // by the whole path
    std::vector<std::string> _atlasPrefixList{"SpriteAtlas/"};
};

}  // namespace Ferrunkit::Asset
