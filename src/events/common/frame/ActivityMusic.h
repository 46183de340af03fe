#pragma once
#include <string>

#include "app/core/Manager.h"
#include "services/content/DownloadUtils.h"

namespace ActivityBGMDownLoad {

enum class DownloadState { NeedDownload, Downloading, Downloaded };

// The music of all events, which is downloaded as one.
class Model : public Manager<Model>, DownloadingListener {
public:
    static constexpr const char* TypeName = "ActivityBGMDownLoad.Model";

    bool Init();
    static bool HasMusic(const std::string& activityType);
    static void PlayMusic(const std::string& activityType);  // if it has any

    static DownloadUtils::FileList GetResAll();  // that are missing
    static bool IsResReady() { return GetResAll().empty(); }
    DownloadState MyDownloadState() const { return _downloadState; }
    bool TryDownload();  // false when nothing is missing
    void UpdateDownload();

private:
    Routine WatchTimeOut();
    void End(DownloadState state);
    void OnDownloadVersionFileFailed() override;
    void OnDownloadResFailed() override;
    void OnDownloadFinished() override;
    void OnDownloading(float) override {}

    DownloadState _downloadState = DownloadState::NeedDownload;
    bool _inited = false;
};

}  // namespace ActivityBGMDownLoad
