#pragma once
#include "engine/scene/Routine.h"
#include "services/content/LevelResVisiter.h"

// Hears how a download goes: its progress in each frame, then one of the three ends.
class DownloadingListener {
public:
    virtual void Prepare2Download(bool /*isDownloadingStarter*/) {}  // for whoever starts one to call
    virtual void OnDownloadVersionFileFailed() { OnDownloadResFailed(); }
    virtual void OnDownloadResFailed() = 0;  // also when somebody has aborted it
    virtual void OnDownloadFinished() = 0;   // also when nothing was missing
    virtual void OnDownloading(float rate) = 0;

protected:
    ~DownloadingListener() = default;
};

// Fetches content when the player wants it. Start the routine on its listener, so that it ends with that one; without
// a listener it only downloads.
//   StartRoutine(DownloadUtils::DownloadRes(this, mapId));
namespace DownloadUtils {

using FileList = Gameplay::SubSystems::LevelResVisiter::FileList;

Routine DownloadRes(DownloadingListener* listener, FileList files);
Routine DownloadResUntilStopped(DownloadingListener* listener, FileList files);  // the others' files still come then
Routine DownloadRes(DownloadingListener* listener, int mapId);                   // what the hotel and its rooms lack
Routine DownloadRoomRes(DownloadingListener* listener, int roomId);

}  // namespace DownloadUtils
