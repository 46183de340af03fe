/*
 * Downloads single decoration files from the content server, turns them into assets and shares
 * these among the objects that show them. DownPathFile has to come first, since it fills the table
 * that leads from a key to a path. Load then takes the asset from memory, or gets the file through
 * DownloadFile and builds the asset with LoadAsset. A routine started in Init drops assets that
 * nobody refers to.
 */
#include "services/unused/NewDecoAssetManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/download/CustomDownloadSubsystem.h"
#include "assets/download/DownloadManager.h"
#include "assets/objects/TextureFactories.h"
#include "assets/resources/FilePathTools.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/AssetUtils.h"
#include "engine/content/Template.h"
#include "engine/data/Archive.h"
#include "engine/data/Files.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "engine/net/HttpClient.h"

using namespace Ferrunkit::Asset;
using Ferrunkit::DebugUtil;

static constexpr const char *ServerFolder = PathManager::dynSubPath, *PathFile = PathManager::dynPathFile;
static constexpr float CleanInterval = 3;  // seconds
static constexpr size_t SavedAssetOnClean = 3;

void NewDecoAssetManager::Init() {
    // DownloadFile takes a file that is already there without comparing its MD5, so files left in
    // these folders by an earlier run would be used even if the server has newer ones.
    ClearDownloadDir();
    Routines::Start(CleanNowAndThen(), nullptr, *this);
    DownloadManager::Instance().SetMaxDownloadsCount(4);
}

void NewDecoAssetManager::ClearDownloadDir() {
    for (const char* folder : {"ui/remotedyn", "scene/remotedyn"}) Files::Remove(Folder::Downloads, folder);
    _allRes.clear();
}

// --- Files ----------------------------------------------------------------------------------------------------------

// Beside each file the server has a text with its MD5.
static void AskForMd5(const std::string& path, Delegate<void(bool, const std::string&)> onDone) {
    // The ending is replaced: "ui/sofa.ab" asks for "ui/sofa.txt".
    std::string text = path.substr(0, path.rfind('.')) + ".txt";
    CustomDownloadSubsystem::Instance().Download(
        FilePathTools::AssetBundleDownloadPath() + '/' + ServerFolder + '/' + text,
        [=](bool isThere, const HttpReply& reply) { onDone(isThere, std::string(Trim(reply.Body))); });
}

static void Fetch(const std::string& path, const std::string& md5, Delegate<void(bool)> onDone) {
    DownloadManager::Instance().DownloadInSeconds(
        ServerFolder, path, md5, [=](const DownloadInfo& info) { onDone(info.Result == DownloadResult::Success); },
        nullptr);
}

// A file that already has the server's MD5 is read as it is; otherwise it is fetched first. onDone
// gets true only after the table has been read. Without an MD5 from the server it gets false, even
// if an older file is there.
void NewDecoAssetManager::DownPathFile(Delegate<void(bool)> onDone) {
    auto onMd5 = [this, onDone](bool isThere, const std::string& md5) {
        if (!isThere) return onDone(false);
        if (AssetUtils::HasMd5(PathFile, md5)) return onDone(LocalLoadPathFile());
        Fetch(PathFile, md5, {this, [this, onDone](bool isNew) { onDone(isNew && LocalLoadPathFile()); }});
    };
    AskForMd5(PathFile, {this, onMd5});
}

bool NewDecoAssetManager::LocalLoadPathFile() {
    std::string text;
    if (Files::Read(Folder::Downloads, PathFile, text) != FileResult::Done) return false;
    const Json files = Json::Parse(text);
    for (auto& [key, file] : files.Members()) {
        // Keys are stored in lower case, as GetFilePath looks them up, so "Sofa" and "sofa" find
        // the same path. Entries join those already in the table; nothing is taken out.
        if (!file.IsNull()) _paths.Set(LowerCase(key), file["path"].Text());
    }
    DebugUtil::Log("end load pathfile");
    return files.IsObject();
}

std::string NewDecoAssetManager::GetFilePath(const std::string& resKey) const {
    std::string path = _paths.Get(LowerCase(resKey));
    if (path.empty()) DebugUtil::LogWarning("缺少资源: {0}", resKey);
    return path;
}

void NewDecoAssetManager::DownloadFile(const std::string& path, Delegate<void(bool)> onDone) {
    if (Files::Has(Folder::Downloads, path)) return onDone(true);
    AskForMd5(path, [=](bool isThere, const std::string& md5) {
        if (!isThere) return onDone(false);
        Fetch(path, md5, onDone);
    });
}

void NewDecoAssetManager::Download(const std::string& resKey, Delegate<void(bool)> onDone) {
    std::string path = GetFilePath(resKey);
    if (path.empty()) return onDone(false);
    DownloadFile(path, std::move(onDone));
}

// --- Assets ---------------------------------------------------------------------------------------------------------

NewDecoAssetManager::ResObjectPtr NewDecoAssetManager::Load(const std::string& resKey,
                                                            Delegate<void(ResObject*)> onReady) {
    auto known = _allRes.find(resKey);
    std::string path = known == _allRes.end() ? GetFilePath(resKey) : "";
    if (known == _allRes.end() && path.empty()) {
        onReady(nullptr);
        return nullptr;
    }
    auto object = std::make_shared<ResObject>([onReady](ResObject& ready) { onReady(&ready); });
    if (known != _allRes.end()) {
        object->Load(known->second);
        return object;
    }
    // A weak pointer is kept, so that a download doesn't hold an object the caller has let go of.
    // The file then stays for a later Load, but no asset is made from it now. After a failed
    // download the object is left without an asset.
    auto onFile = [=, this, wanted = std::weak_ptr(object)](bool isThere) {
        ResObjectPtr waiting = wanted.lock();
        if (isThere && waiting && !waiting->Disposed()) waiting->Load(LoadAsset(resKey, path));
    };
    // If the file is there already, onFile runs within this call, before the caller has the
    // returned object.
    DownloadFile(path, {this, onFile});
    return object;
}

// A picture, or a bundle with a template or a picture of its own name.
NewDecoAssetManager::AssetPtr NewDecoAssetManager::LoadAsset(const std::string& resKey, const std::string& path) {
    std::string file(FilePathTools::GetFileName(path)), name = file.substr(0, file.rfind('.')), bytes;
    // Two loads of one key may wait at the same time. The one that finishes second takes up the
    // AssetData of the first, so both objects share one record and its RefCount.
    AssetPtr asset = _allRes.contains(resKey) ? _allRes[resKey] : std::make_shared<AssetData>();
    asset->ResKey = resKey;
    if (path.ends_with(".ab")) {
        ArchivePtr bundle = Archive::Open(Files::Path(Folder::Downloads, path));
        // For "sofa.ab" the bundle is searched for "sofa.xml" and, if that gives no template, for
        // "sofa.png".
        if (bundle && bundle->Read(name + ".xml", bytes)) asset->Templet = Template::Parse(bytes, path);
        if (bundle && !asset->Templet) bundle->Read(name + ".png", bytes);
    } else {
        Files::Read(Folder::Downloads, path, bytes);
    }
    if (!asset->Templet) asset->Picture = Framework::Texture2DFactory::CreateSprite(resKey, bytes);
    if (!asset->Templet && !asset->Picture) {
        DebugUtil::LogError("{0}._LoadAsset error : bundle file name = {1}", "NewDecoAssetManager", path);
        return nullptr;
    }
    return _allRes[resKey] = asset;
}

// After sorting, those unused for longest stand in front, and cutting off the end of the list
// spares the newest: of 5 unused ones with a saveCount of 3, the 2 oldest go. The early return
// also keeps the unsigned subtraction from going below zero.
void NewDecoAssetManager::CleanUnusedAsset(size_t saveCount) {
    std::vector<AssetPtr> unused;
    for (auto& [key, asset] : _allRes) {
        if (asset->RefCount < 1) unused.push_back(asset);
    }
    if (unused.size() <= saveCount) return;
    std::ranges::stable_sort(unused, {}, &AssetData::LastUsingTime);
    unused.resize(unused.size() - saveCount);
    for (auto& asset : unused) _allRes.erase(asset->ResKey);
    ResourcesManager::Instance().UnLoadAllCache();
}

Routine NewDecoAssetManager::CleanNowAndThen() {
    for (;;) {
        co_await Seconds(CleanInterval);
        CleanUnusedAsset(SavedAssetOnClean);
    }
}
