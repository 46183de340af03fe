#include "events/common/frame/ActivityMusic.h"

#include <utility>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "assets/versions/GroupEnum.h"
#include "assets/versions/VersionManager.h"
#include "config/features/ScheduleConfigs.h"
#include "net/APIManager.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::VersionManager;

namespace ActivityBGMDownLoad {

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};

bool Model::Init() {
    if (!std::exchange(_inited, true)) DebugUtil::Log("ActivityBGM : init success");
    return true;
}

static auto DefineOf(const std::string& activityType) {
    using namespace Tamberlo::Config::Activity;
    return ActivityConfigManager::Instance().DefineList.First(&Define::Id, activityType);
}

bool Model::HasMusic(const std::string& activityType) {
    auto define = DefineOf(activityType);
    return define && define->HaveBGM;
}

void Model::PlayMusic(const std::string& activityType) {
    if (HasMusic(activityType)) AudioManager::PlayActivityMusic(DefineOf(activityType)->PathOfBGM);
}

DownloadUtils::FileList Model::GetResAll() {
    if (!VersionManager::Instance().GetRemoteVersion()) return {};
    return Gameplay::SubSystems::LevelResVisiter::Instance().CheckNeedUpdateFile(
        {{"Audios/BGMActivity", Ferrunkit::Asset::GroupEnum::Map}});
}

bool Model::TryDownload() {
    DebugUtil::Log("ActivityBGM: TryDownload1 ");
    if (_downloadState == DownloadState::Downloading) return true;
    DownloadUtils::FileList files = GetResAll();
    if (files.empty()) {
        _downloadState = DownloadState::Downloaded;
        return false;
    }
    DebugUtil::Log("ActivityBGM: start download, files:{0}", files.size());
    DebugUtil::Log("ActivityBGM Model Prepare2Download");
    _downloadState = DownloadState::Downloading;
    StartRoutine(WatchTimeOut());
    StartRoutine(DownloadUtils::DownloadRes(this, std::move(files)));
    return true;
}

void Model::UpdateDownload() {
    bool isOffline =
        !Ferrunkit::Network::API::APIManager::Instance().HasNetwork() || VersionManager::Instance().OfflineMode();
    if (isOffline) return;
    if (_downloadState == DownloadState::Downloaded || IsResReady()) return End(DownloadState::Downloaded);
    TryDownload();
}

Routine Model::WatchTimeOut() {
    constexpr float Patience = 600;
    co_await Seconds(Patience);
    End(DownloadState::NeedDownload);
}

void Model::End(DownloadState state) {
    _downloadState = state;
    StopRoutines();
}

void Model::OnDownloadVersionFileFailed() {
    DebugUtil::Log("ActivityBGM Model OnDownloadVersionFileFailed");
    End(DownloadState::NeedDownload);
}

void Model::OnDownloadResFailed() {
    DebugUtil::Log("ActivityBGM Model OnDownloadResFailed");
    End(DownloadState::NeedDownload);
}

void Model::OnDownloadFinished() {
    DebugUtil::Log("ActivityBGM Model OnDownloadFinished");
    End(DownloadState::Downloaded);
}

}  // namespace ActivityBGMDownLoad
