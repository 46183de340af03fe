#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "app/core/Manager.h"
#include "assets/resources/OnMemoryAssetBundleManager.h"
#include "engine/core/Delegate.h"

class Template;
class TemplatePtr;
class Texture;
struct Atlas;
struct Sprite;

namespace Ferrunkit::SDKEvents {
struct DownloadFileEvent;
}

namespace Ferrunkit::Asset {

struct TextAsset {
    std::string Text;
};

// What is loaded is shared: whoever holds an asset keeps it, whatever is released meanwhile.
template <class T>
using AssetPtr = std::conditional_t<std::is_same_v<T, Template>, TemplatePtr,
                                    std::shared_ptr<std::conditional_t<std::is_same_v<T, Texture>, Texture, const T>>>;

// Loads what the game shows, plays and reads, by path and kind, and keeps it for a while.
//   AssetPtr<Template> cell = ResourcesManager::Instance().LoadResource<Template>("UI/HotelUI/OrderCell");
//   SpritePtr icon = ResourcesManager::Instance().GetSprite("TarvikCommonAtlas/TarvikCommon", "icon_gem");
class ResourcesManager : public Manager<ResourcesManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Asset.ResourcesManager";

    ResourcesManager();
    ~ResourcesManager() override;

    // None when there is no such thing. A path has no file ending, and its case doesn't matter. T is one of Template,
    // TextAsset, Sprite, Texture, Atlas, AudioClip, ClipSet and FigureData. The bundle is that of the path's folder;
    // or, when the path's end is given as one that lies deeper, that of the folder above it.
    template <class T>
    AssetPtr<T> LoadResource(std::string_view name, bool addToCache = true, std::string_view assetDeepPath = {});

    // The same in a later frame; at once when it is known. Calls back once, with none when there is no such thing.
    template <class T>
    void LoadResourceAsync(std::string_view name, Delegate<void(AssetPtr<T>)> onFinished, bool addToCache = true);
    using LoaderCompleteHandler = Delegate<void(ArchivePtr)>;
    void LoadAssetBundleAsync(const std::string& path, LoaderCompleteHandler handler);  // with all that it needs
    void CheckBundles(const std::vector<std::string>& names);  // now, not when they are first opened

    void ReleaseRes(std::string_view path, bool free = false);  // free: out of the memory, unless somebody uses it
    void RemoveCacheByPath(std::string_view name);
    void UnLoadAllCache();  // frees what nobody uses; this manager's cache counts as a user
    void Clear();           // all of it, open bundles too
    void SetAlwaysCache(bool flag) { _alwaysCache = flag; }
    void SetBundleCacheDuration(int seconds) { _bundleCacheDuration = seconds; }
    void SetObjectCacheDuration(int seconds) { _objectCacheDuration = seconds; }
    const OnMemoryAssetBundleManager& AssetBundleCache() const { return _assetBundleCache; }

    // --- Atlases: "UICommon/UICommon" ------------------------------------------------------------------------------
    AssetPtr<Atlas> LoadSpriteAtlas(const std::string& name);
    AssetPtr<Sprite> GetSprite(const std::string& atlasPath, std::string_view spriteName);
    void LoadSpriteAtlasAsync(const std::string& name, Delegate<void(AssetPtr<Atlas>)> onFinished);  // calls back once
    void AddAtlasPrefix(const std::string& folder);   // is searched after "SpriteAtlas/" and those added before
    void UnloadSpriteAtlas(const std::string& name);  // it is no longer held, and goes with the cache
    void UnloadSpriteAtlasImmediate(const std::string& name);
    std::vector<std::string> GetAllCachedAtlasName() const;

    // The same by an atlas's name alone, finely or coarsely drawn.
    void UseSDAtlas(bool useSd) { _useSdAtlas = useSd; }
    bool IsSdVariant() const { return _useSdAtlas; }
    std::string GetExistingSpriteAtlasPath(const std::string& atlasName) const;
    std::string GetNormalSpriteAtlasPath(const std::string& atlasName) const;  // the bundle of the preferred one
    AssetPtr<Atlas> LoadSpriteAtlasVariant(const std::string& atlasName);
    AssetPtr<Sprite> GetSpriteVariant(const std::string& atlasName, std::string_view spriteName,
                                      bool ignoreErrorLog = false);
    void UnloadSpriteAtlasByName(const std::string& atlasName);
    void UnloadSpriteAtlasImmediateVariant(const std::string& atlasName);
    void UnloadSpriteAtlasImmediateExist(const std::string& atlasName) { UnloadSpriteAtlasImmediateVariant(atlasName); }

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
    struct AssetBundleAsyncLoader;
    using AnyAsset = std::shared_ptr<const void>;

    AnyAsset Load(const Kind& kind, std::string_view name, bool addToCache, std::string_view assetDeepPath);
    AnyAsset Find(const Kind& kind, const std::string& key, bool addToCache);
    void LoadAsync(const Kind& kind, std::string_view name, Delegate<void(AnyAsset)> onFinished, bool addToCache);
    Routine FinishLater(const Kind& kind, std::string key, Delegate<void(AnyAsset)> onFinished, bool addToCache);
    void TrimCache();

    ArchivePtr LoadBundle(const std::string& name, std::vector<std::string>& opened);
    ArchivePtr OpenBundle(const std::string& name);
    static ArchivePtr ReplaceBundle(const std::string& name);
    ArchivePtr FindBundle(const std::string& name);
    Routine ReleaseLater(std::vector<std::string> opened);
    void OnDownload(const SDKEvents::DownloadFileEvent& event);

    Routine LoadOverFrames(std::shared_ptr<AssetBundleAsyncLoader> loader);
    AssetBundleAsyncLoader& StartLoader(const std::string& name);
    bool IsWaitingFor(const std::string& name, const std::string& other) const;

    OnMemoryAssetBundleManager _assetBundleCache;
    std::unordered_set<std::string> _checkedBundles;
    int _bundleCacheDuration = 20, _objectCacheDuration = 120;  // seconds
    bool _alwaysCache = false;                                  // nothing is let go of by itself
    std::unordered_map<std::string, CacheObject, PathHash, PathEqual> _dicCacheObject;
    std::unordered_map<std::string, std::shared_ptr<AssetBundleAsyncLoader>> _loaders;  // those under way
    int _openingBundles = 0;

    AssetPtr<Atlas> LoadAtlasAt(const std::string& path);
    Routine SearchAtlas(std::string name, Delegate<void(AssetPtr<Atlas>)> onFinished);

    std::vector<std::string> _atlasPrefixList{"SpriteAtlas/"};
    bool _useSdAtlas = false;
    std::unordered_map<std::string, AssetPtr<Atlas>> _loadedAtlasDict;  // by path
};

}  // namespace Ferrunkit::Asset
