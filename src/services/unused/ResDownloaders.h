#pragma once
#include <deque>
#include <set>

#include "assets/download/DownloadInfo.h"
#include "engine/scene/Routine.h"
#include "services/content/LevelResVisiter.h"

namespace Gameplay::SubSystems {

// Downloads bundles one after the other while the player does something else. One that fails is tried three times more,
// after the others. The game downloads by DownloadUtils.
class SingleResDownloader : public Object {
public:
    using FileInfo = LevelResVisiter::FileInfo;
    using Callback = Ferrunkit::Asset::DownloadInfo::Callback;

    void StartWork(Callback onComplete = nullptr);  // which hears of each file once
    void EndWork();                                 // forgets what waits; a running download still counts
    void AddDownloadRes(FileInfo file) { _waitingQueue.push_back({std::move(file)}); }
    float GetProcess() const;  // of all since the start, 0 to 1

private:
    struct Info {
        FileInfo File;
        int TryTimes = 3;
    };
    Routine Work();
    void OnDownloadComplete(const FileInfo& file, const Ferrunkit::Asset::DownloadInfo& info);

    std::deque<Info> _waitingQueue;  // the running one first
    Ferrunkit::Asset::DownloadPtr _downloadInfo;
    Callback _onComplete;
    int _finishedCount = 0;
    RoutineHandle _worker;
};

// Downloads what the room lacks that the player is in. The game doesn't have it among its subsystems: whoever puts it
// there starts it too.
class AutoResDownloader : public Framework::GlobalSystem<AutoResDownloader> {
public:
    static constexpr const char* TypeName = "Gameplay.SubSystems.AutoResDownloader";

    bool StopAutoDownload = false;
    void StartWork();
    void EndWork();

private:
    void Release() override { EndWork(); }
    Routine UpdateQueue();

    SingleResDownloader _downloader;
    std::set<int> _rooms;  // those seen to since the start
    RoutineHandle _worker;
};

}  // namespace Gameplay::SubSystems
