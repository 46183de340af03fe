#include "services/content/ContentUpdates.h"

#include <optional>

#include "assets/download/AssetEvents.h"
#include "assets/download/DownloadManager.h"
#include "assets/remoteconfig/ChangeableConfig.h"
#include "assets/versions/ResourceGroups.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Files.h"
#include "engine/scene/Clock.h"
#include "net/APIManager.h"
#include "save/Save.h"
#include "services/content/LevelResVisiter.h"

using namespace Ferrunkit::Asset;
using Ferrunkit::Network::API::DeviceNetwork;
using Gameplay::SubSystems::LevelResVisiter;

constexpr double LongestConfigWait = 5;  // seconds
constexpr float ForcedUpdateWait = 5;    // seconds that the server has to say that this game is still too old

namespace {
struct Current : Singleton<Current> {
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
    if (!versions.IsNeedPatchVersionAfterOverLayInstall()) {
        co_await versions.CheckInInitialPacketExport(false);
        co_return;
    }
    if (versions.IsFirstInstall()) versions.StartProtect();
    // The newest values from outside are to hold from the first tables on, unless that takes too long.
    ChangeableConfig& config = ChangeableConfig::Instance();
    double latest = Clock::Instance().SinceStart() + LongestConfigWait;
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
    return Fetch([scene] {
        OrderedMap<std::string, std::string> files;
        for (const char* group : {Groups::Common, Groups::Config, Groups::Fish}) {
            for (auto& [name, md5] : VersionManager::Instance().GetUpdateFilesDict(group)) files.Set(name, md5);
        }
        if (scene != SceneType::Home) return files;
        int room = Save::Home().CurrentRoom;
        for (auto& file : LevelResVisiter::Instance().GetHomeNeedDownloadRes(room)) files.Set(file.Key, file.Md5);
        return files;
    });
}

static OrderedMap<std::string, std::string> Md5s(const std::optional<LevelResVisiter::FileList>& list) {
    OrderedMap<std::string, std::string> files;
    for (auto& file : list.value_or(LevelResVisiter::FileList())) files.Set(file.Key, file.Md5);
    return files;
}

std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::LoadWorld(int worldId) {
    return FetchMore([worldId] { return Md5s(LevelResVisiter::Instance().GetWorldNeedDownloadRes(worldId)); });
}
std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::LoadMap(int mapId) {
    return FetchMore([mapId] { return Md5s(LevelResVisiter::Instance().GetMapNeedDownloadRes(mapId)); });
}

// For a new player's first time beyond what came with the game, the server is asked after all.
std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::FetchMore(Finder find) {
    VersionManager& versions = VersionManager::Instance();
    if (versions.ProtectMode()) versions.EndProtect();
    return Fetch(std::move(find));
}

void ContentUpdates::Abort() { DownloadManager::Instance().AbortAllDownloadTask(); }

std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::Fetch(Finder find) {
    auto progress = std::make_shared<Progress>();
    Routines::Start(FetchAll(std::move(find), progress));
    return progress;
}

Routine ContentUpdates::FetchAll(Finder find, std::shared_ptr<Progress> progress) {
    VersionManager& versions = VersionManager::Instance();
    auto loaded = std::make_shared<std::optional<bool>>();
    versions.LoadVersionFile([=](bool isLoaded) { *loaded = isLoaded; });
    co_await Until([&] { return loaded->has_value(); });
    // Without a network the game goes on with what it has.
    if (versions.OfflineMode() || DeviceNetwork::Instance().Status == DeviceNetwork::None) {
        progress->State = Progress::Ready;
        co_return;
    }
    if (!**loaded) {
        progress->State = Progress::Failed;
        co_return;
    }

    const auto files = DownloadManager::FiterUpdateFiles(find());
    std::vector<DownloadPtr> downloads;
    std::vector<std::string> names;
    for (auto& [name, md5] : files) {
        downloads.push_back(DownloadManager::Instance().DownloadInSeconds(name, md5, nullptr));
        names.push_back(name);
    }
    if (!names.empty()) progress->State = Progress::Loading;
    for (bool isRunning = !names.empty(); isRunning;) {
        co_await EndOfFrame();
        isRunning = false;
        int64_t total = 0, done = 0;  // of those under way
        for (const DownloadPtr& one : downloads) {
            isRunning |= !one->IsFinished;
            if (one->Result == DownloadResult::ForceAbort) co_return;  // nobody waits any more
            if (one->IsFinished && one->Result != DownloadResult::Success) {
                progress->State = Progress::Failed;
                co_return;
            }
            if (one->DownloadedSize >= one->DownloadSize) continue;
            total += one->DownloadSize;
            done += one->DownloadedSize;
        }
        if (total > 0) progress->Part = float(double(done) / double(total));
    }
    if (!names.empty()) versions.RefreshRemoteToLocal(names);
    progress->State = Progress::Ready;
}
