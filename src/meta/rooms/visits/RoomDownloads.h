#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Component.h"
#include "services/content/DownloadUtils.h"

// The download of rooms, and who hears of it.
class RoomDownload final : public DownloadingListener {
public:
    using OnProgress = Delegate<void(float rate)>;
    using OnFinish = Delegate<void(bool success)>;

    ~RoomDownload() { _routine.Stop(); }
    void TellTo(OnProgress onDownloading, OnFinish onFinish);
    void Start(Routine routine);  // in place of one that runs
    bool IsRunning() const { return _isRunning; }
    void Stop();

    void OnDownloading(float rate) override;
    void OnDownloadResFailed() override { End(false); }
    void OnDownloadFinished() override { End(true); }
    void End(bool success);

private:
    OnProgress _onDownloading;
    OnFinish _onFinish;
    RoutineHandle _routine;
    bool _isRunning = false;
};

// Fetches single rooms. A download goes on while windows come and go, and reports to the one that has asked last.
class RoomResDownloadUtil : public Singleton<RoomResDownloadUtil> {
public:
    static RoomResDownloadUtil& I() { return Instance(); }

    void StartDownload(int roomId, RoomDownload::OnProgress onDownloading, RoomDownload::OnFinish onFinish);
    bool IsRoomDownloading(int roomId, RoomDownload::OnProgress onDownloading, RoomDownload::OnFinish onFinish);
    static bool IsRoomResReady(int roomId);
    void RemoveDownloadTask(int roomId);

private:
    std::map<int, RoomDownload> _downloads;
};

// Fetches the rooms of a post card or an event together, for as long as it lives.
class ActivityRoomModel : public Component {
public:
    void Init(std::vector<int> roomIds, RoomDownload::OnProgress onDownloading, RoomDownload::OnFinish onFinish);
    void ResetAction();
    void Reset() { _isRoomResReady = false; }
    bool IsRoomResReady() const { return _isRoomResReady; }
    void TryDownloadRoomRes();  // unless they are known to be ready, its end is told: never within this call
    static DownloadUtils::FileList GetResAll(const std::vector<int>& roomIds);

private:
    Routine Fetch();
    void OnFinished(bool success);

    std::vector<int> _roomList;
    RoomDownload _download;
    RoomDownload::OnFinish _onFinish;
    bool _isInited = false, _isRoomResReady = false;
};
