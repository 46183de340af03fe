#pragma once
#include "meta/worldmap/MapParts.h"
#include "services/content/DownloadUtils.h"

// The button on a hotel that isn't on this machine yet. It turns into a bar while the hotel comes, and then goes.
class RestaurantDownloadButtonController : public Component, DownloadingListener {
public:
    enum class State { NeedDownload, Downloading, Downloaded };

    static Ref<RestaurantDownloadButtonController> Create(Node& parent);
    void SetData(int mapId) { _mapId = mapId; }
    void UpdateState(State state);
    State ResDownloadState() const { return _state; }
    bool IsDownloading() const { return _routine.Running(); }
    bool IsOffered() const { return IsActive() && _state == State::NeedDownload; }
    void DownloadBtnClicked();

    Delegate<void(int mapId)> DownloadAction;  // the player asks for it
    Action OnDownloadFinishedAction;

private:
    void OnCreate() override;
    void DownloadMap();

    void Prepare2Download(bool) override { OnDownloading(0); }
    void OnDownloading(float rate) override;
    void OnDownloadFinished() override;
    void OnDownloadResFailed() override;

    int _mapId = 0;
    State _state = State::NeedDownload;
    Ref<Node> _button, _bar;
    RoutineHandle _routine;
    MapParts::Hint _hint;
};
