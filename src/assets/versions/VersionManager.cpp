/*
 * Keeps two lists, _local for what this machine has and _remote for what the server offers, and
 * derives downloads from their differences. Loading takes _local from the folder for downloads or
 * the shipped content, then _remote from the server, or as a copy of _local when there is no
 * answer. GetUpdateFilesDict compares the two; once the files have arrived, RefreshRemoteToLocal
 * carries their entries over and saves _local. _remote must have been loaded before either is
 * called. Offline and protected mode keep the server out of this for a time.
 */
#include "assets/versions/VersionManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/FilePathTools.h"
#include "assets/versions/AssetConfigController.h"
#include "engine/content/Content.h"
#include "engine/data/Files.h"
#include "engine/data/Text.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/Clock.h"
#include "net/APIManager.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

namespace Ferrunkit::Asset {

static constexpr float ProtectedTime = 900;  // counts as a request made just now

// Parses the shipped text anew on each call, so callers may change the result, as pruning and
// merging do. An unreadable text gives an empty list, not null.
VersionPtr VersionManager::ShippedVersion() {
    VersionPtr shipped = VersionInfo::Parse(Content::Instance().Text("versionfile/version.txt"));
    return shipped ? shipped : std::make_shared<VersionInfo>();
}

VersionPtr VersionManager::LoadVersionFileInDownloadPath() {
    DebugUtil::Log("LoadVersionFileInDownloadPath: {0}", FileName);
    std::string text;
    return Files::Read(Folder::Downloads, FileName, text) == FileResult::Done ? VersionInfo::Parse(text) : nullptr;
}

// Gives _local a list early, since the methods below use it without a check for null.
void VersionManager::InitImmediately() { _local = ShippedVersion(); }

// --- The two lists --------------------------------------------------------------------------------------------------

void VersionManager::LoadVersionFile(Delegate<void(bool)> onComplete) {
    if (IsVersionInfoValid()) return onComplete(true);
    LoadLocalVersionFile();
    LoadRemoteVersionFile(std::move(onComplete));
}

// The test for a time above 0 is needed for the initial -1: at clock 5 the difference would be 6
// seconds, well within a day, though nothing was ever fetched.
bool VersionManager::IsVersionInfoValid() const {
    return _remote && _lastDownloadRemoteVersionTime > 0 &&
           Clock::Instance().Time() - _lastDownloadRemoteVersionTime < OnceADay;
}

void VersionManager::LoadLocalVersionFile() {
    _local = LoadVersionFileInDownloadPath();
    if (!_local) _local = ShippedVersion();
}

void VersionManager::LoadRemoteVersionFile(Delegate<void(bool)> onComplete) {
    if (_isOffline || !Files::HasFolder(Folder::Downloads)) {
        // A copy, not the same object, because refreshing changes _local's groups in place. The
        // time of the last answer isn't touched, as no server was asked.
        _remote = _local->Copy();
        return onComplete(true);
    }
    FetchRemoteVersion({this, [this, onComplete](VersionPtr remote) { TakeRemoteVersion(remote, onComplete); }});
}

// After a failure _remote mirrors _local, so that the lists show no differences in content. The
// time stays as it was, so a failure doesn't count as the day's answer.
void VersionManager::TakeRemoteVersion(const VersionPtr& remote, const Delegate<void(bool)>& onComplete) {
    _remote = remote ? remote : _local->Copy();
    if (!remote) return onComplete(false);
    _lastDownloadRemoteVersionTime = Clock::Instance().Time();
    if (auto* common = StorageManager::Instance().GetStorage<StorageCommon>()) common->ResVersion = remote->Version;
    onComplete(true);
}

static VersionPtr ReadRemoteVersion(const HttpReply& reply, const std::string& url) {
    // Integer division takes any status from 200 to 299. A body that is no version file still
    // gives null.
    if (reply.End == HttpEnd::Finished && reply.Status / 100 == 2) return VersionInfo::Parse(reply.Body);
    if (reply.End == HttpEnd::Finished) {
        DebugUtil::LogError("Unexpected response from server: {0}, StatusCode = {1}", url, reply.Status);
    } else {
        DebugUtil::LogError("Response null. Server unreachable? Try again later. {0}", url);
    }
    return nullptr;
}

void VersionManager::FetchRemoteVersion(Delegate<void(VersionPtr)> onFetched) {
    HttpRequest request{.Url = FilePathTools::AssetBundleDownloadPath() + "/" + RemoteVersionFileName()};
    request.ConnectTimeout = 5;
    request.Timeout = 10;
    // The address is copied into the callback for its log lines, because request itself is moved
    // away below.
    request.OnEnd = [onFetched, url = request.Url](const HttpReply& reply) {
        onFetched(ReadRemoteVersion(reply, url));
    };
    HttpClient::Instance().Send(std::move(request));
}

std::string VersionManager::RemoteVersionFileName() {
    return "Version." + AssetConfigController::Instance().VersionCode + ".txt";
}

// Gives 0 when the configured text isn't a number.
int VersionManager::GetVersionCode() {
    const std::string& text = AssetConfigController::Instance().VersionCode;
    if (auto code = ToNumber<int>(text)) return *code;
    DebugUtil::LogWarning("version is not in proper format. err = {0}", text);
    return 0;
}

// Turns "v1_0_0" into "v1.0.0"; before a remote list is there the result is "v0.0.0".
std::string VersionManager::GetResDesplayVersion() const {
    std::string version = GetResRootVersion();
    std::ranges::replace(version, '_', '.');
    return version;
}

// A failed write is only logged. The caller isn't told, and the list in memory remains in use.
void VersionManager::Store(const VersionInfo& version) {
    DebugUtil::Log("write version:{0}", FileName);
    if (Files::Write(Folder::Downloads, FileName, WriteFields(version) + '\n') != FileResult::Done) {
        DebugUtil::LogError("{0} can't be written.", FileName);
    }
}

// --- Without the content server -------------------------------------------------------------------------------------

bool VersionManager::IsCutOff() const { return _isOffline || !Network::API::APIManager::Instance().HasNetwork(); }

void VersionManager::StartOfflineMode() {
    _isOffline = true;
    // An earlier watch would otherwise go on running and could end the new offline time too soon.
    _offlineWatch.Stop();
    _offlineWatch = StartRoutine(ShouldQuitOffline());
}

// Looks for the network first after 10 + 1 = 11 seconds, then once a second, so offline mode lasts
// at least that long even if the network is there all along.
Routine VersionManager::ShouldQuitOffline() {
    co_await Seconds(10);
    do {
        co_await Seconds(1);
    } while (!Network::API::APIManager::Instance().HasNetwork());
    _isOffline = false;
}

void VersionManager::StartProtect() { StartProtectAndMergeDownloadedVersions(nullptr); }

// Entries that version already has win, even where other has a different hash. A group it lacks is
// copied as a new object, so the two lists don't share it.
static void AddWhatIsMissing(VersionInfo& version, const VersionInfo& other) {
    for (auto& [name, group] : other.ResGroups) {
        Row<VersionItemInfo>& own = version.ResGroups[name];
        if (!own) {
            own = Row(VersionItemInfo(*group));
            DebugUtil::Log("StartProtectAndMergeDownloadedVersions ResGroups {0}", name);
        }
        for (auto& [bundle, info] : group->AssetBundles) {
            if (own->AssetBundles.Has(bundle)) continue;
            own->AssetBundles.Set(bundle, info);
            DebugUtil::Log("StartProtectAndMergeDownloadedVersions AssetBundles {0}", bundle);
        }
    }
}

void VersionManager::StartProtectAndMergeDownloadedVersions(const VersionPtr& downloaded) {
    // With 900 as the time of the last answer, the list counts as valid until the game's clock
    // reaches 900 + 86400 = 87300 seconds, so LoadVersionFile answers without a request.
    _lastDownloadRemoteVersionTime = _lastCheckAppVersionTime = ProtectedTime;
    VersionPtr merged = ShippedVersion();
    if (downloaded) AddWhatIsMissing(*merged, *downloaded);
    _local = merged;
    // Equal lists differ in no hash, so only bundles whose files are missing are left to download.
    _remote = merged->Copy();
    SaveVersionFile();
    _isProtected = true;
}

// A time of -86400 is not above 0, so the next LoadVersionFile no longer takes the list as valid
// and loads both again.
void VersionManager::EndProtect() {
    _lastDownloadRemoteVersionTime = _lastCheckAppVersionTime = -OnceADay;
    _isOffline = _isProtected = false;
}

// --- Bundles --------------------------------------------------------------------------------------------------------

OrderedMap<std::string, std::string> VersionManager::GetUpdateFilesDict(const std::string& group,
                                                                        const std::string& bundle) {
    OrderedMap<std::string, std::string> files;
    if (!_remote) {
        DebugUtil::LogError("Version文件出错");
        return files;
    }
    auto local = _local->GetVersionItemInfo(group), remote = _remote->GetVersionItemInfo(group);
    if (!local && !remote) DebugUtil::LogError("远端和本地的version文件都不包含:{0}", group);
    if (!remote) return files;

    // Being listed isn't enough: the file must exist too, as it may be gone while its entry
    // remains. Space around the hashes is ignored.
    auto isUpToDate = [&](const std::string& name, const AssetBundleInfo& there) {
        const AssetBundleInfo* here = local ? local->AssetBundles.Find(name) : nullptr;
        return here && FilePathTools::IsFileExists(here->AssetBundleName) &&
               Trim(here->HashString) == Trim(there.HashString);
    };
    // The local group's flag decides where there is one, and the server's only for a group that is
    // new here.
    if ((local ? local : remote)->UpdateWholeGroup) {
        for (auto& [name, info] : remote->AssetBundles) {
            // The MD5 is the server's, since the file still to come is checked against it. A
            // bundle with hash "a1" here and "b2" there is put in with the MD5 listed beside "b2".
            if (!isUpToDate(name, info)) files.Set(name, info.Md5);
        }
    } else if (const AssetBundleInfo* info = remote->AssetBundles.Find(bundle)) {
        if (!isUpToDate(bundle, *info)) files.Set(info->AssetBundleName, info->Md5);
    }
    return files;
}

std::vector<std::string> VersionManager::GetUpdateFiles(const std::string& group, const std::string& bundle) {
    std::vector<std::string> names;
    for (auto& [name, md5] : GetUpdateFilesDict(group, bundle)) names.push_back(name);
    return names;
}

// The local group, made like the remote one where there is none.
static Row<VersionItemInfo> LocalGroup(VersionInfo& local, const std::string& name, const VersionItemInfo& remote) {
    Row<VersionItemInfo>& group = local.ResGroups[name];
    // Starts without bundles: each is entered only when it has been downloaded, and until then
    // counts as missing.
    if (!group) group = Row(VersionItemInfo{.Version = remote.Version, .UpdateWholeGroup = remote.UpdateWholeGroup});
    return group;
}

void VersionManager::RefreshRemoteToLocal(const std::vector<std::string>& bundles) {
    if (!_remote) return DebugUtil::LogError("The server's list isn't there yet.");
    for (auto& [name, group] : _remote->ResGroups) {
        for (auto& [bundle, info] : group->AssetBundles) {
            // A bundle listed in several groups is updated in each of them, and names that the
            // server doesn't list are passed over. The file is written once, after the loops.
            if (std::ranges::count(bundles, bundle)) LocalGroup(*_local, name, *group)->AssetBundles.Set(bundle, info);
        }
    }
    SaveVersionFile();
}

void VersionManager::RefreshRemoteToLocal(const std::string& group, const std::string& bundle) {
    if (!_remote) return DebugUtil::LogError("The server's list isn't there yet.");
    auto remote = _remote->GetVersionItemInfo(group);
    if (!remote) return DebugUtil::LogError("远端没有资源:{0}", bundle);
    auto local = LocalGroup(*_local, group, *remote);
    if (local->UpdateWholeGroup) {
        // Replaces all entries, so bundles that the server has dropped vanish from the local group
        // too. This presumes that the whole group was downloaded, not just the named bundle.
        local->AssetBundles = remote->AssetBundles;
    } else if (const AssetBundleInfo* info = remote->AssetBundles.Find(bundle)) {
        local->AssetBundles.Set(bundle, *info);
    } else {
        return DebugUtil::LogError("远端没有资源:{0}", bundle);
    }
    SaveVersionFile();
}

// Returns a copy. For an unknown bundle it is a default entry with an empty name and the state
// NotExist.
AssetBundleInfo VersionManager::GetAssetBundleInfo(std::string_view bundle) const {
    const AssetBundleInfo* info = _local->Find(bundle);
    return info ? *info : AssetBundleInfo();
}

std::string VersionManager::GetRemoteAssetBundleUrl(std::string_view bundle) const {
    const AssetBundleInfo* info = _remote ? _remote->Find(bundle) : nullptr;
    if (!info) return "";
    if (!info->FromOutside) {
        // The server's Version names the folder: "a.ab" in version "v1_0_0" ends in
        // "/v1_0_0/a.ab".
        return FilePathTools::AssetBundleDownloadPath() + '/' + _remote->Version + '/' + std::string(bundle);
    }
    // A bundle from a shared library names its commit by CustomName and has a path of its own
    // there. When no commit of that name is listed, the address is "".
    auto commit = _remote->ResPublicLibraryCommits.First(
        [&](const ResPublicLibraryCommit& one) { return one.CustomName == info->AssetBundleNameOutside; });
    return commit ? commit->GetResServerURL() + '/' + info->AssetBundlePathOutside : "";
}

// An unknown group is logged and gives an empty list.
std::vector<std::string> VersionManager::GetFilesInGroup(const std::string& group) const {
    if (!_local->GetVersionItemInfo(group)) DebugUtil::LogError("grounName {0}, Not Exsits!", group);
    return _local->GetAssetBundlesByKey(group);
}

}  // namespace Ferrunkit::Asset
