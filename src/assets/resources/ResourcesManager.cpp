/*
 * Turns a path into a loaded asset: the path is folded to a key, the key's folder names the
 * bundle, the bundle is opened with those it needs, and Content then finds the asset by its kind.
 * Found objects are held in _dicCacheObject for a time counted from their loading, atlases also in
 * _loadedAtlasDict without a limit, and open bundles in _assetBundleCache by count. The
 * synchronous way does this within one call; the other spreads it over frames with routines that
 * share one loader per bundle. A finished download throws out what came from the older file in all
 * of these.
 */
#include "assets/resources/ResourcesManager.h"

#include <optional>
#include "app/core/DebugUtil.h"
#include "assets/download/AssetEvents.h"
#include "assets/download/BundleDownloads.h"
#include "assets/resources/AtlasConfigController.h"
#include "assets/resources/FilePathTools.h"
#include "assets/versions/AssetUtils.h"
#include "assets/versions/VersionManager.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/data/Files.h"
#include "engine/scene/Clock.h"

namespace Ferrunkit::Asset {

// The bundle asked for has depth 0, so needs are followed down to depth 6. MAX_REQUEST limits how
// many loaders may be opening a bundle at the same time.
static constexpr int MAX_DEPENDENCY_DEEP = 6, MAX_REQUEST = 50;

ResourcesManager::ResourcesManager() {
    // Content gets its bundles through FindBundle from here on, so lookups by Content and loads by
    // this manager share the same open bundles.
    Content::Instance().SetBundles({this, &ResourcesManager::FindBundle});
    EventManager::Instance().Subscribe<SDKEvents::DownloadFileEvent>({this, &ResourcesManager::OnDownload});
}

ResourcesManager::~ResourcesManager() {
    // Content may be gone before this manager is; asking for its instance without this test could
    // touch it too late.
    if (Content::HasInstance()) Content::Instance().SetBundles(nullptr);
}

// --- Kinds of assets ------------------------------------------------------------------------------------------------

struct ResourcesManager::Kind {
    // The one step that differs between asset types. The address of a Kind also marks the type of
    // a cached object, so there must be just one Kind for each type.
    std::shared_ptr<const void> (*Find)(Content& content, const std::string& path);
};

static std::shared_ptr<const void> FindText(Content& content, const std::string& path) {
    std::string text;
    // The first ending that can be read wins: "configs/home.json" comes before "configs/home.txt",
    // and the bare path is last.
    for (const char* ending : {".json", ".txt", ""}) {
        if (content.Read(path + ending, text)) return std::make_shared<TextAsset>(std::move(text));
    }
    return nullptr;
}

static std::shared_ptr<const void> FindSprite(Content& content, const std::string& path) {
    TexturePtr texture = content.FindTexture(path);
    // A texture at the path wins over a sprite of that name. Without a slash rfind gives npos, and
    // npos + 1 is 0, so the whole path becomes the name.
    return texture ? Sprite::Whole(texture, path.substr(path.rfind('/') + 1)) : content.FindSprite(path);
}

// An atlas lies in a folder of its own and has the folder's name.
static std::shared_ptr<const void> FindAtlas(Content& content, const std::string& path) {
    size_t end = path.rfind('/');
    // A slash at 0 has no folder before it, and end - 1 below would wrap around.
    if (end == path.npos || end == 0) return nullptr;
    size_t start = path.rfind('/', end - 1) + 1;
    // "spriteatlas/uicommon/uicommon" has end 20 and start 12, which gives "uicommon". The last
    // part of the path plays no role in the search.
    return content.FindAtlas(std::string_view(path).substr(start, end - start));
}

// Defines the single Kind of a type. A lambda given here must not capture anything, since it has
// to turn into a plain function pointer.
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

// Gives an untyped asset its type back. Nothing is tested here: the asset must have been found
// through KindOf<T>, which is why cached objects carry their Kind.
template <class T>
static AssetPtr<T> As(const std::shared_ptr<const void>& asset) {
    return std::static_pointer_cast<typename AssetPtr<T>::element_type>(std::const_pointer_cast<void>(asset));
}

template <class T>
AssetPtr<T> ResourcesManager::LoadResource(std::string_view name, bool addToCache, std::string_view assetDeepPath) {
    return As<T>(Load(KindOf<T>, name, addToCache, assetDeepPath));
}

template <class T>
void ResourcesManager::LoadResourceAsync(std::string_view name, Delegate<void(AssetPtr<T>)> onFinished,
                                         bool addToCache) {
    LoadAsync(KindOf<T>, name, [onFinished](AnyAsset asset) { onFinished(As<T>(asset)); }, addToCache);
}

// The templates are defined in this source file, so other files can link only against the types
// instantiated here. A new type needs a KIND line and a LOADS line.
#define LOADS(T)                                                                                      \
    template AssetPtr<T> ResourcesManager::LoadResource<T>(std::string_view, bool, std::string_view); \
    template void ResourcesManager::LoadResourceAsync<T>(std::string_view, Delegate<void(AssetPtr<T>)>, bool)
LOADS(TextAsset);
LOADS(Sprite);
LOADS(Atlas);
LOADS(Template);
LOADS(Texture);
LOADS(AudioClip);
LOADS(ClipSet);
LOADS(FigureData);
#undef LOADS

// --- The cache ------------------------------------------------------------------------------------------------------

static char Plain(char c) { return c == '\\' ? '/' : c >= 'A' && c <= 'Z' ? char(c + ('a' - 'A')) : c; }

// Changes only backslashes and the letters A to Z, so the length stays the same: "UI\Home" becomes
// "ui/home".
static std::string KeyOf(std::string_view path) {
    std::string key(path);
    for (char& c : key) c = Plain(c);
    return key;
}

// Hashes the folded characters, so that paths which PathEqual takes for equal get the same hash.
// Both must go on using the same folding, or lookups would miss entries.
size_t ResourcesManager::PathHash::operator()(std::string_view path) const {
    uint64_t hash = 0xcbf29ce484222325;
    for (char c : path) hash = (hash ^ uint8_t(Plain(c))) * 0x100000001b3;
    return hash;
}

bool ResourcesManager::PathEqual::operator()(std::string_view a, std::string_view b) const {
    // The sizes are compared first because std::equal reads as many characters from b as a has.
    return a.size() == b.size() &&
           std::equal(a.begin(), a.end(), b.begin(), [](char x, char y) { return x == y || Plain(x) == Plain(y); });
}

// The bundle of the folder that a path is in, or of the folder above the deeper part of the path.
static std::string BundleOf(std::string_view key, std::string_view deepPath = {}) {
    // "ui/home/cell" gives "ui/home.ab"; "ui/home/icons/gem" with the deeper part "icons/gem"
    // gives "ui/home.ab" too, as 8 - 1 is the slash before "icons". The deeper part must occur in
    // the key; its first occurrence counts.
    size_t end = deepPath.empty() ? key.rfind('/') : key.find(deepPath) - 1;
    std::string folder;
    for (char c : key.substr(0, end == key.npos ? 0 : end)) {
        // Runs of slashes shrink to one, since a bundle is looked up by its exact name:
        // "ui//home/cell" still leads to "ui/home.ab".
        if (c != '/' || !folder.ends_with('/')) folder += c;
    }
    if (folder.ends_with('/')) folder.pop_back();
    return folder + ".ab";
}

ResourcesManager::AnyAsset ResourcesManager::Load(const Kind& kind, std::string_view name, bool addToCache,
                                                  std::string_view assetDeepPath) {
    auto cached = _dicCacheObject.find(name);
    // An entry holding no object is not a hit, so a failed load is tried again. A hit doesn't
    // renew the entry's time, and leaves the bundle's count alone.
    if (cached != _dicCacheObject.end() && cached->second.Obj && cached->second.Type == &kind) {
        return cached->second.Obj;
    }
    std::string key = KeyOf(name), deepPath = KeyOf(assetDeepPath);
    // BundleOf relies on this. An empty deeper part is found at 0 and passes.
    if (key.find(deepPath) == key.npos) return nullptr;
    // Comes after the lookup, so an entry past its time is still handed out if nothing has trimmed
    // the cache before.
    TrimCache();
    std::vector<std::string> opened;
    ArchivePtr bundle = LoadBundle(BundleOf(key, deepPath), opened);
    AnyAsset asset = Find(kind, key, addToCache);
    // Silent when the bundle is open but lacks the asset; the caller then just gets none.
    if (!asset && !bundle) DebugUtil::LogWarning("Asset not found at path:{0}", key);
    // Only bundles that this call opened get a timer; those open already were counted up instead.
    if (!opened.empty() && !_alwaysCache) StartRoutine(ReleaseLater(std::move(opened)));
    return asset;
}

ResourcesManager::AnyAsset ResourcesManager::Find(const Kind& kind, const std::string& key, bool addToCache) {
    AnyAsset asset;
    Guarded(key.c_str(), [&] { asset = kind.Find(Content::Instance(), key); });
    // Stored even when nothing was found. There is one entry per path, so an object of another
    // kind under the same path is replaced.
    if (addToCache) _dicCacheObject[key] = {asset, &kind, Clock::Instance().Time()};
    return asset;
}

void ResourcesManager::TrimCache() {
    if (_alwaysCache) return;
    float now = Clock::Instance().Time();
    // Measured from the loading, not from the last use: with 120 seconds, an entry loaded at 10
    // goes at the first trim after 130.
    std::erase_if(_dicCacheObject, [&](auto& entry) { return now - entry.second.Time > float(_objectCacheDuration); });
}

void ResourcesManager::ReleaseRes(std::string_view path, bool free) {
    auto cached = _dicCacheObject.find(path);
    // A path that isn't cached ends here, so releasing the same path twice doesn't count its
    // bundle down twice.
    if (cached == _dicCacheObject.end()) return;
    // Has to be read before the entry is erased.
    bool isAtlas = cached->second.Type == &KindOf<Atlas>;
    _dicCacheObject.erase(cached);
    // The entry is gone by now, so this cache no longer counts as a user of the asset.
    if (free) Content::Instance().Forget(isAtlas ? FilePathTools::GetDirectoryName(path) : path);
    _assetBundleCache.Unload(BundleOf(KeyOf(path)));
}

void ResourcesManager::RemoveCacheByPath(std::string_view name) {
    // Looked up first because a C++20 unordered_map can find by string_view but not erase by one.
    // The bundle's count is left as it is.
    auto cached = _dicCacheObject.find(name);
    if (cached != _dicCacheObject.end()) _dicCacheObject.erase(cached);
}

void ResourcesManager::UnLoadAllCache() { Content::Instance().Forget(); }

// _checkedBundles stays, so reopened bundles aren't tested again. Loaders under way also go on,
// and add their bundle when they are through.
void ResourcesManager::Clear() {
    _dicCacheObject.clear();
    _loadedAtlasDict.clear();
    _assetBundleCache.Clear();
    Content::Instance().ForgetBundle();
}

// --- Bundles --------------------------------------------------------------------------------------------------------

ArchivePtr ResourcesManager::OpenBundle(const std::string& name) {
    bool isDamaged = false;
    ArchivePtr bundle = Archive::Open(FilePathTools::GetBundleLoadPath(name), &isDamaged);
    // The full test runs once per name, at the first successful opening. A file that can't be
    // opened is not marked, so a later one of that name is still tested.
    if (bundle && _checkedBundles.insert(name).second) isDamaged = !bundle->IsIntact();
    return isDamaged ? ReplaceBundle(name) : bundle;
}

void ResourcesManager::CheckBundles(const std::vector<std::string>& names) {
    for (const std::string& name : names) {
        // Opened only for the test and the replacement that may follow; the bundle isn't put among
        // the open ones.
        if (!_checkedBundles.contains(name)) OpenBundle(name);
    }
}

// Takes the one that came with the game, if that is the same and intact; else the server's, which is there later.
ArchivePtr ResourcesManager::ReplaceBundle(const std::string& name) {
    DebugUtil::LogError("{0} is damaged: it is to be downloaded again.", name);
    for (const std::string& file : Files::List(Folder::Downloads, std::string(FilePathTools::GetDirectoryName(name)))) {
        // Matching by the start of the name takes the bundle and every file whose name only adds
        // something to it.
        if (file.starts_with(name)) Files::Remove(Folder::Downloads, file);  // also what says which version it was
    }
    const VersionManager& versions = VersionManager::Instance();
    Files::Link(Folder::Content, Content::PackedBundle(name), Folder::Downloads, name);
    // The packed file is put in place first and then compared with the checksum expected for this
    // name; only a match is opened.
    if (AssetUtils::HasMd5(name, versions.GetAssetBundleInfo(name).Md5)) {
        return Archive::Open(FilePathTools::GetBundleLoadPath(name));
    }
    // Otherwise the packed file would be found under this name at the next opening.
    Files::Remove(Folder::Downloads, name);
    const VersionPtr& remote = versions.GetRemoteVersion();
    // No download is started without a remote version, when cut off, or when the remote list lacks
    // the bundle. In each case the caller goes without it for now.
    const AssetBundleInfo* info = remote && !versions.IsCutOff() ? remote->Find(name) : nullptr;
    if (info) BundleDownloads({{name, info->Md5}});
    return nullptr;
}

// Opens it with what it needs, the nearest first and each once: bundles may need each other. Those that weren't open
// yet are added to the list.
ArchivePtr ResourcesManager::LoadBundle(const std::string& name, std::vector<std::string>& opened) {
    struct Wanted {
        std::string Name;
        int Depth;
    };
    std::vector<Wanted> wanted{{name, 0}};
    // The list serves as a queue that grows while it is read, which puts nearer bundles before
    // deeper ones.
    for (size_t next = 0; next < wanted.size(); ++next) {
        // Copied, because push_back below may move the list's elements.
        auto [one, depth] = wanted[next];
        if (depth > MAX_DEPENDENCY_DEEP) {
            DebugUtil::LogWarning(
                "{0}.LoadBundle, path = {1}, dependency stack reach max count({2}, check if its a bad bundle strategy "
                "or a "
                "dead code cycle!)",
                "ResourcesManager", one, MAX_DEPENDENCY_DEEP);
            // Depths never fall along the queue, so whatever is left is at least as deep and can
            // be dropped as well.
            break;
        }
        // Counts up a bundle that is already open; a newly opened one starts at 0 and goes on the
        // list instead.
        if (!_assetBundleCache.GetAssetBundle(one)) {
            ArchivePtr bundle = OpenBundle(one);
            // The needs of a bundle that can't be opened are not followed, but the rest of the
            // queue still is.
            if (!bundle) continue;
            opened.push_back(one);
            _assetBundleCache.AddAssetBundle(one, bundle);
        }
        const AssetBundleInfo info = VersionManager::Instance().GetAssetBundleInfo(one);
        for (const std::string& needed : info.DependenciesBundleNames) {
            // Searching the whole list ends rings: if a needs b and b needs a, the list stays at a
            // and b.
            if (std::ranges::find(wanted, needed, &Wanted::Name) == wanted.end()) wanted.push_back({needed, depth + 1});
        }
    }
    // Looks without counting. Null means that this bundle failed; a missing need doesn't show in
    // the result.
    return _assetBundleCache.Look(name);
}

// What templates and others mention comes from here too: without a count, but open for a while.
ArchivePtr ResourcesManager::FindBundle(const std::string& name) {
    ArchivePtr bundle = _assetBundleCache.Look(name);
    // Returns the open bundle, or null when opening fails; only a newly opened one goes on to the
    // lines below.
    if (bundle || !(bundle = OpenBundle(name))) return bundle;
    _assetBundleCache.AddAssetBundle(name, bundle);
    if (!_alwaysCache) StartRoutine(ReleaseLater({name}));
    return bundle;
}

// The names are taken by value because the routine outlives the call that started it. A bundle
// opened at 0 and not asked for since goes to -1 and closes; one asked for twice goes from 2 to 1
// and stays. Turning on _alwaysCache later doesn't stop a wait under way.
Routine ResourcesManager::ReleaseLater(std::vector<std::string> opened) {
    co_await Seconds(float(_bundleCacheDuration));
    for (const std::string& name : opened) _assetBundleCache.Unload(name);
}

// The next one who asks for something of this bundle gets what is in the new file.
void ResourcesManager::OnDownload(const SDKEvents::DownloadFileEvent& event) {
    if (event.Stage != "finish") return;
    // Lets OpenBundle test the new file in full.
    _checkedBundles.erase(event.Name);
    // Forced, since counts for the older file must not keep it open. Assets already handed out
    // stay with their holders.
    _assetBundleCache.Unload(event.Name, true);
    Content::Instance().ForgetBundle(event.Name);
    // "ui/home.ab" becomes "ui/home/", which covers "ui/home/cell" and deeper paths. The slash
    // keeps "ui/homepage/cell" out.
    std::string folder = event.Name.substr(0, event.Name.rfind('.')) + '/';
    // Folded here because _loadedAtlasDict keeps its paths as they were written.
    auto isOfIt = [&](auto& entry) { return KeyOf(entry.first).starts_with(folder); };
    std::erase_if(_dicCacheObject, isOfIt);
    std::erase_if(_loadedAtlasDict, isOfIt);
}

// --- Over several frames --------------------------------------------------------------------------------------------

// A bundle on its way, for all who want it.
struct ResourcesManager::AssetBundleAsyncLoader {
    std::string Name;
    std::vector<std::string> Needs;  // bundles that have to be there first
    std::vector<LoaderCompleteHandler> OnComplete;
};

void ResourcesManager::LoadAssetBundleAsync(const std::string& path, LoaderCompleteHandler handler) {
    std::string name = KeyOf(path);
    // LoadOverFrames uses the local entry without testing for null, so a bundle that isn't listed
    // must not get a loader.
    if (VersionManager::Instance().GetLocalVersion()->Find(name)) {
        // The loader is still there to take the handler, as each way through LoadOverFrames waits
        // a frame before it ends.
        StartLoader(name).OnComplete.push_back(std::move(handler));
    } else {
        DebugUtil::LogError("### abInfo Error: ###{0}", name);
        handler(nullptr);
    }
}

ResourcesManager::AssetBundleAsyncLoader& ResourcesManager::StartLoader(const std::string& name) {
    // Entered before the routine starts, so later requests join it. The reference stays valid when
    // other loaders are added, since an unordered_map doesn't move its elements.
    auto& loader = _loaders[name];
    if (!loader) {
        loader = std::make_shared<AssetBundleAsyncLoader>(AssetBundleAsyncLoader{name});
        StartRoutine(LoadOverFrames(loader));
    }
    return *loader;
}

// Holding the loader by shared_ptr keeps it alive after it is taken out of _loaders below.
Routine ResourcesManager::LoadOverFrames(std::shared_ptr<AssetBundleAsyncLoader> loader) {
    if (_assetBundleCache.Look(loader->Name)) {
        co_await NextFrame();
    } else {
        const VersionInfo& local = *VersionManager::Instance().GetLocalVersion();
        for (const std::string& needed : local.Find(loader->Name)->DependenciesBundleNames) {
            // Needs that are open are only counted up, and those missing from the local version
            // are passed over.
            if (_assetBundleCache.GetAssetBundle(needed) || !local.Find(needed)) continue;
            // Without this, two bundles that need each other would wait forever: a waits for b, so
            // b must not wait for a.
            if (IsWaitingFor(needed, loader->Name)) continue;
            // Noted before the needed loader starts, so that its own search for rings can see this
            // wait.
            loader->Needs.push_back(needed);
            StartLoader(needed);
        }
        co_await Until([&] {
            // A loader leaves _loaders whether it succeeded or not, so a need that failed doesn't
            // hold this one up.
            return std::ranges::none_of(loader->Needs, [&](auto& needed) { return _loaders.contains(needed); });
        });
        co_await Until([this] { return _openingBundles < MAX_REQUEST; });
        // No co_await may come between the wait above and this line, or several routines could
        // take the same last place.
        ++_openingBundles;
        Hold place([this] { --_openingBundles; });
        co_await NextFrame();
        // If the bundle was opened by another way meanwhile, that one stays; a null adds nothing.
        // No timer is started here, unlike in Load.
        _assetBundleCache.AddAssetBundle(loader->Name, OpenBundle(loader->Name));
    }
    // Removed before the handlers run: a handler that asks for the same bundle gets a new loader
    // instead of growing the list that is being walked.
    _loaders.erase(loader->Name);
    ArchivePtr bundle = _assetBundleCache.Look(loader->Name);
    for (auto& handler : loader->OnComplete) Guarded(loader->Name.c_str(), [&] { handler(bundle); });
}

// Follows the needs of loaders under way. This ends because LoadOverFrames never notes a need that
// would close a ring.
bool ResourcesManager::IsWaitingFor(const std::string& name, const std::string& other) const {
    if (name == other) return true;
    auto loader = _loaders.find(name);
    return loader != _loaders.end() &&
           std::ranges::any_of(loader->second->Needs, [&](auto& needed) { return IsWaitingFor(needed, other); });
}

void ResourcesManager::LoadAsync(const Kind& kind, std::string_view name, Delegate<void(AnyAsset)> onFinished,
                                 bool addToCache) {
    auto cached = _dicCacheObject.find(name);
    if (cached != _dicCacheObject.end() && cached->second.Obj) {
        // The callback runs inside the call here, so a caller must be ready for it before
        // LoadResourceAsync returns.
        return onFinished(cached->second.Type == &kind ? cached->second.Obj : nullptr);
    }
    TrimCache();
    std::string key = KeyOf(name), bundle = BundleOf(key);
    // Key and callback are copied, as this may run many frames later; the Kind is a static object
    // and can be held by reference.
    auto load = [this, &kind, key, onFinished, addToCache] {
        StartRoutine(FinishLater(kind, key, onFinished, addToCache));
    };
    bool isOpen = _assetBundleCache.GetAssetBundle(bundle) != nullptr;
    if (isOpen || !VersionManager::Instance().GetLocalVersion()->Find(bundle)) return load();
    // The bundle passed in is ignored: even if it failed, the search runs and onFinished is
    // called, if need be with none.
    LoadAssetBundleAsync(bundle, [load](ArchivePtr) { load(); });
}

Routine ResourcesManager::FinishLater(const Kind& kind, std::string key, Delegate<void(AnyAsset)> onFinished,
                                      bool addToCache) {
    // Keeps the callback out of the call that asked for the asset, even when the bundle is open
    // already.
    co_await NextFrame();
    onFinished(Find(kind, key, addToCache));
}

// --- Atlases --------------------------------------------------------------------------------------------------------

AssetPtr<Atlas> ResourcesManager::LoadAtlasAt(const std::string& path) {
    // Unlike _dicCacheObject, this map compares paths exactly, so another spelling is another
    // entry.
    auto known = _loadedAtlasDict.find(path);
    if (known != _loadedAtlasDict.end()) return known->second;
    AssetPtr<Atlas> atlas = LoadResource<Atlas>(path);
    // A failure isn't noted, so the next request tries again. TrimCache doesn't touch these
    // entries.
    if (atlas) _loadedAtlasDict[path] = atlas;
    return atlas;
}

void ResourcesManager::AddAtlasPrefix(const std::string& folder) {
    // The slash at the end lets a prefix and a name be joined directly.
    _atlasPrefixList.push_back(FilePathTools::NormalizeDirectory(folder));
}

AssetPtr<Atlas> ResourcesManager::LoadSpriteAtlas(const std::string& name) {
    for (const std::string& prefix : _atlasPrefixList) {
        // The first folder that has the atlas wins. "SpriteAtlas/" with "UICommon/UICommon" asks
        // for the bundle "spriteatlas/uicommon.ab".
        if (AssetPtr<Atlas> atlas = LoadAtlasAt(prefix + name)) return atlas;
    }
    DebugUtil::LogError("morvaine =====> 没有从现有的 atlas list 里找到图集:{0}", name);
    return nullptr;
}

void ResourcesManager::LoadSpriteAtlasAsync(const std::string& name, Delegate<void(AssetPtr<Atlas>)> onFinished) {
    StartRoutine(SearchAtlas(name, std::move(onFinished)));
}

Routine ResourcesManager::SearchAtlas(std::string name, Delegate<void(AssetPtr<Atlas>)> onFinished) {
    // Goes by index because AddAtlasPrefix may grow the list while this routine waits, which would
    // spoil iterators.
    for (size_t i = 0; i < _atlasPrefixList.size(); ++i) {
        std::string path = _atlasPrefixList[i] + name;
        if (_loadedAtlasDict.contains(path)) co_return onFinished(LoadAtlasAt(path));
        // The optional tells "not called back yet" from "called back with none". It is shared, so
        // that the callback owns the place it writes to.
        auto loaded = std::make_shared<std::optional<AssetPtr<Atlas>>>();
        LoadResourceAsync<Atlas>(path, [loaded](AssetPtr<Atlas> atlas) { *loaded = atlas; });
        co_await Until([&] { return loaded->has_value(); });
        if (loaded->value()) co_return onFinished(_loadedAtlasDict[path] = loaded->value());
    }
    onFinished(nullptr);
}

void ResourcesManager::UnloadSpriteAtlas(const std::string& name) {
    for (const std::string& prefix : _atlasPrefixList) _loadedAtlasDict.erase(prefix + name);
}

void ResourcesManager::UnloadSpriteAtlasImmediate(const std::string& name) {
    for (const std::string& prefix : _atlasPrefixList) {
        // Dropped from the map first, so that this hold doesn't keep the atlas in memory. An atlas
        // that wasn't held is not released, which leaves its bundle's count alone.
        if (_loadedAtlasDict.erase(prefix + name) > 0) ReleaseRes(prefix + name, true);
    }
}

std::vector<std::string> ResourcesManager::GetAllCachedAtlasName() const {
    std::vector<std::string> names;
    // Only the last part of each path, in no fixed order; atlases of the same name in different
    // folders each appear.
    for (auto& [path, atlas] : _loadedAtlasDict) names.emplace_back(FilePathTools::GetFileName(path));
    return names;
}

AssetPtr<Sprite> ResourcesManager::GetSprite(const std::string& atlasPath, std::string_view spriteName) {
    AssetPtr<Atlas> atlas = LoadSpriteAtlas(atlasPath);
    // A sprite missing from an atlas that was found is not logged here.
    if (atlas) return atlas->Find(spriteName);
    DebugUtil::LogError("sprite load error:{0}:{1}", atlasPath, spriteName);
    return nullptr;
}

std::string ResourcesManager::GetExistingSpriteAtlasPath(const std::string& atlasName) const {
    auto node = AtlasConfigController::Instance().GetAtlasPath(atlasName);
    if (!node) {
        DebugUtil::LogWarning("SpriteAtlas Path Error:{0}", atlasName);
        return "";
    }
    // The fine variant is chosen only if its bundle's file exists and coarse ones aren't
    // preferred; otherwise the coarse path is returned without a test.
    bool hasFine = FilePathTools::IsFileExists(BundleOf(KeyOf(node->HdPath)));
    return hasFine && !_useSdAtlas ? node->HdPath : node->SdPath;
}

std::string ResourcesManager::GetNormalSpriteAtlasPath(const std::string& atlasName) const {
    auto node = AtlasConfigController::Instance().GetAtlasPath(atlasName);
    // Goes by the preference alone, whether the file exists or not, and gives a bundle name:
    // "Atlas/Hd/Common" becomes "atlas/hd.ab".
    return node ? BundleOf(KeyOf(_useSdAtlas ? node->SdPath : node->HdPath)) : "";
}

AssetPtr<Atlas> ResourcesManager::LoadSpriteAtlasVariant(const std::string& atlasName) {
    std::string path = GetExistingSpriteAtlasPath(atlasName);
    if (path.empty()) {
        DebugUtil::LogError("tessaly =====> 没有从现有的 AtlasConfigController 里找到图集: {0}", atlasName);
        return nullptr;
    }
    // The path is complete, so the prefixes play no part, but the atlas is held in the same map as
    // those found by prefix.
    AssetPtr<Atlas> atlas = LoadAtlasAt(path);
    if (!atlas) DebugUtil::LogError("morvaine =====> 没有从现有的 atlas list 里找到图集:{0}", path);
    return atlas;
}

AssetPtr<Sprite> ResourcesManager::GetSpriteVariant(const std::string& atlasName, std::string_view spriteName,
                                                    bool ignoreErrorLog) {
    AssetPtr<Atlas> atlas = LoadSpriteAtlasVariant(atlasName);
    AssetPtr<Sprite> sprite = atlas ? atlas->Find(spriteName) : nullptr;
    // The flag silences only the message below; those from loading the atlas still appear.
    if (sprite || ignoreErrorLog) return sprite;
    DebugUtil::LogError(atlas ? "sprite load error, atlas : {0}, sprite name : {1}" : "sprite load error:{0}:{1}",
                        atlasName, spriteName);
    return sprite;
}

void ResourcesManager::UnloadSpriteAtlasByName(const std::string& atlasName) {
    // Worked out anew, so this means the variant that would be loaded now. An empty path only
    // warns, and the erase then finds nothing.
    std::string path = GetExistingSpriteAtlasPath(atlasName);
    if (path.empty())
        DebugUtil::LogWarning("tessaly =====> 没有从现有的 AtlasConfigController 里找到图集: {0}", atlasName);
    _loadedAtlasDict.erase(path);
}

void ResourcesManager::UnloadSpriteAtlasImmediateVariant(const std::string& atlasName) {
    std::string path = GetExistingSpriteAtlasPath(atlasName);
    if (path.empty())
        DebugUtil::LogWarning("tessaly =====> 没有从现有的 AtlasConfigController 里找到图集: {0}", atlasName);
    // As above, only an atlas held under this path is released, and it leaves the map before its
    // memory is freed.
    if (_loadedAtlasDict.erase(path) > 0) ReleaseRes(path, true);
}

}  // namespace Ferrunkit::Asset
