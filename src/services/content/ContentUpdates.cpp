/*
 * Brings the game's lists of files and the files themselves up to date, on top of VersionManager
 * and DownloadManager. BringUpToDate starts Fetch and returns a progress that Fetch keeps writing:
 * it loads the lists, works out what the scene lacks, leaves out what is already here and
 * downloads the rest. TryLoadVersionFile serves those who only need the lists, and spares them the
 * wait while the last fetched list is recent. Both share the time and id kept in Preferences,
 * which tell how far that list can be relied on.
 */
#include "services/content/ContentUpdates.h"

#include <optional>

#include "assets/download/AssetEvents.h"
#include "assets/download/BundleDownloads.h"
#include "assets/download/ContentServer.h"
#include "assets/download/DownloadManager.h"
#include "assets/resources/ResourcesManager.h"
#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "engine/core/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "meta/rooms/RoomManager.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "services/content/LevelResVisiter.h"

using namespace Ferrunkit::Asset;
using Gameplay::SubSystems::LevelResVisiter;

constexpr double LongestConfigWait = 5;  // seconds
constexpr float ForcedUpdateWait = 5;    // seconds that the server has to say that this game is still too old
constexpr int64_t ListTrustedFor = 6 * 60 * 60, LeastBetweenLooks = 600;  // seconds

// When the server's list was last fetched, and which it was.
static constexpr const char *ListTimeKey = "RequestRemoteVersionTime", *ListIdKey = "VersionUniqueID";

namespace {
struct Current : Singleton<Current> {
    // Use replaces this object and so destroys the former one: a reference taken from Instance()
    // before that must not be used afterwards.
    std::unique_ptr<ContentUpdates> Updates = std::make_unique<ContentUpdates>();
};
}  // namespace

ContentUpdates& ContentUpdates::Instance() { return *Current::Instance().Updates; }
void ContentUpdates::Use(std::unique_ptr<ContentUpdates> other) { Current::Instance().Updates = std::move(other); }

void ContentUpdates::StartOfflineMode() { VersionManager::Instance().StartOfflineMode(); }

void ContentUpdates::Reload(Delegate<void(bool)> onDone) {
    VersionManager::Instance().LoadRemoteVersionFile(std::move(onDone));
}

bool ContentUpdates::NeedsPatch() { return Files::HasFolder(Folder::Downloads); }

Routine ContentUpdates::Patch() {
    VersionManager& versions = VersionManager::Instance();
    // With no patch due, a check of the content that came with the game is all there is to do.
    if (!versions.IsNeedPatchVersionAfterOverLayInstall()) {
        co_await versions.CheckInInitialPacketExport(false);
        co_return;
    }
    if (versions.IsFirstInstall()) versions.StartProtect();
    // The newest values from outside are to hold from the first tables on, unless that takes too long.
    ChangeableConfig& config = ChangeableConfig::Instance();
    // The limit is set before patching, so the time that patching takes counts too. After a patch
    // of 3 seconds at most 2 are left to wait, after one of 6 none.
    double latest = Clock::Instance().SinceStart() + LongestConfigWait;
    // Asked before the patch so that the answer can travel while the files are put in place.
    config.FetchDataAsync(true);
    co_await versions.PatchVersionAfterOverLayInstall();
    config.FetchDataAsync(true);
    co_await Until([&] { return config.HasNewRemoteData || Clock::Instance().SinceStart() >= latest; });
}

void ContentUpdates::CheckAppVersion(Delegate<void(AppVersion)> onChecked) {
    VersionManager::Instance().CheckAppVersion(
        [onChecked](AppUpdateResult result) { onChecked(AppVersion(int(result))); }, ForcedUpdateWait);
}

std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::BringUpToDate(SceneType scene) {
    auto progress = std::make_shared<Progress>();
    // Fetch is static and shares ownership of the progress, so it can go on when the caller drops
    // its pointer or Use puts another object in place.
    Routines::Start(Fetch(scene, progress));
    return progress;
}

void ContentUpdates::Abort() { DownloadManager::Instance().AbortAllDownloadTask(); }

// What the lists say that the scene lacks, with the MD5 of each.
static OrderedMap<std::string, std::string> FindOutdated(SceneType scene) {
    OrderedMap<std::string, std::string> files;
    // Without its tables the game would take a player's things for unknown.
    ResourcesManager::Instance().CheckBundles(VersionManager::Instance().GetFilesInGroup(GroupEnum::Config));
    for (const char* group : {GroupEnum::Common, GroupEnum::Config, GroupEnum::Fish}) {
        // Files are kept by name, so one that several groups name is downloaded once.
        for (auto& [name, md5] : VersionManager::Instance().GetUpdateFilesDict(group)) files.Set(name, md5);
    }
    if (scene != SceneType::Home) return files;
    // Home alone needs the files of a room as well, and just those of the room the player starts
    // in.
    int room = Gameplay::RoomManager::RoomToStartIn();
    for (auto& file : LevelResVisiter::Instance().GetHomeNeedDownloadRes(room)) files.Set(file.Key, file.Md5);
    return files;
}

// Those that lie here already are entered in this machine's list, which has merely lost sight of them.
static OrderedMap<std::string, std::string> LeaveOutPresent(const OrderedMap<std::string, std::string>& files) {
    // Of files a, b and c with only b missing, a and c are entered in the local list and b is
    // returned for download.
    auto missing = DownloadManager::FiterUpdateFiles(files);
    std::vector<std::string> present;
    for (auto& [name, md5] : files) {
        if (!missing.Has(name)) present.push_back(name);
    }
    if (!present.empty()) VersionManager::Instance().RefreshRemoteToLocal(present);
    return missing;
}

static void NoteFetchedList(const VersionInfo& list) {
    Preferences::Instance().SetInt(ListTimeKey, int(Clock::Instance().UtcSeconds()));
    Preferences::Instance().SetText(ListIdKey, list.UniqueID);
}

Routine ContentUpdates::Fetch(SceneType scene, std::shared_ptr<Progress> progress) {
    VersionManager& versions = VersionManager::Instance();
    // Must be asked before LoadVersionFile, which may make the lists valid. Afterwards a fetched
    // list couldn't be told from one that was there before.
    bool isFetchedNow = !versions.IsVersionInfoValid();
    // Shared with the callback, which can then still write its answer if this routine has ended.
    auto loaded = std::make_shared<std::optional<bool>>();
    versions.LoadVersionFile([=](bool isLoaded) { *loaded = isLoaded; });
    co_await Until([&] { return loaded->has_value(); });
    // Stands before the check for a failed load, so a game that is cut off counts as ready and not
    // as failed.
    if (versions.IsCutOff()) {  // the game goes on with what it has
        progress->State = Progress::Ready;
        co_return;
    }
    if (!**loaded) {
        progress->State = Progress::Failed;
        co_return;
    }

    BundleDownloads downloads(LeaveOutPresent(FindOutdated(scene)));
    // Each frame overwrites the whole progress, which also puts Fault back to its usual text. A
    // special fault can therefore be set only after the loop.
    while (downloads.IsRunning()) {
        *progress = {Progress::Loading, downloads.Rate()};
        co_await EndOfFrame();
    }
    // A wrong MD5 is put down to a damaged game only when the content server is the game's own.
    // Otherwise the usual text stays.
    bool isGameDamaged = ContentServer::IsOwn() && downloads.HasFailed(DownloadResult::Md5Error);
    if (isGameDamaged) progress->Fault = "UI_damaged_game_text";
    progress->State = downloads.HasFailed() ? Progress::Failed : Progress::Ready;
    // After a failed download the list isn't noted, so its time of trust doesn't start with files
    // still lacking.
    if (isFetchedNow && !downloads.HasFailed()) NoteFetchedList(*versions.GetRemoteVersion());
}

static void TakeLookAtList(VersionPtr list) {
    // No answer leaves time and id as they were.
    if (!list) return;
    bool isAnother = Preferences::Instance().GetText(ListIdKey) != std::string(list->UniqueID);
    // With the time at 0 the list no longer counts as trusted. The new list itself isn't put to
    // use here, as files may be in use by the old one.
    if (isAnother) return Preferences::Instance().SetInt(ListTimeKey, 0);  // the next time it is waited for
    NoteFetchedList(*list);
    VersionManager::Instance().SetRemoteVersion(std::move(list));
}

// There are three ways: valid lists answer at once, an old list is fetched while the caller waits,
// and a recent one answers at once and is looked at afterwards. In the first and last onDone runs
// before this method returns.
void ContentUpdates::TryLoadVersionFile(Delegate<void(bool)> onDone) {
    VersionManager& versions = VersionManager::Instance();
    if (versions.IsVersionInfoValid()) return onDone(true);
    int64_t now = Clock::Instance().UtcSeconds();
    // _requestTime starts at 0, so the first call never counts as just looked. Within 600 seconds
    // of a look nobody waits for the server, even if the list is no longer trusted.
    bool hasJustLooked = now - _requestTime < LeastBetweenLooks;
    // A list fetched 5 hours ago is 18000 seconds old, less than 21600, and is trusted. After 7
    // hours, at 25200, it isn't.
    bool isTrusted = now - Preferences::Instance().GetInt(ListTimeKey) < ListTrustedFor;
    versions.LoadLocalVersionFile();
    if (!hasJustLooked && !isTrusted) return versions.LoadRemoteVersionFile(std::move(onDone));

    // The local list stands in for the server's, as a copy, so that a change to one doesn't alter
    // the other.
    if (!versions.GetRemoteVersion()) versions.SetRemoteVersion(versions.GetLocalVersion()->Copy());
    onDone(true);
    if (hasJustLooked) return;
    // Set when the request goes out, so one that brings no answer also holds off the next for ten
    // minutes.
    _requestTime = now;
    VersionManager::FetchRemoteVersion(&TakeLookAtList);
}
