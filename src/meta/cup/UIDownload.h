/*
 * Shows the download state that Model keeps in the shared room download window and passes its
 * actions back to Model. It stores nothing itself, so what it shows is as fresh as Model's fields.
 */
#pragma once
#include "meta/cup/Model.h"
#include "meta/rooms/visits/RoomDownloadWindow.h"
#include "ui/window/UIManager.h"

namespace ChallengeCup {

// Follows the download of the cup's room and of the hotel of the day.
class UIDownload : public RoomDownloadWindow {
public:
    UIDownload() : RoomDownloadWindow(State::Downloaded) {}
    static void Open() { UIManager::Instance().OpenWindow<UIDownload>(Path, UIWindowType::PopupTip); }

private:
    State CurrentState() const override {
        DownloadStatus status = Model::Instance().DownloadStatus;
        // Default stands for nothing missing, so it has to show as finished and not as a download
        // yet to begin.
        if (status == DownloadStatus::Default) return State::Downloaded;
        return status == DownloadStatus::Downloading ? State::Downloading : State::NeedDownload;
    }
    float Progress() const override { return Model::Instance().DownloadProgress; }
    void TryDownload() override { Model::Instance().TryDownload(Model::CurrentRoom, true); }
    void EnterRoom() override { Model::Instance().EnterRoom(); }
};

}  // namespace ChallengeCup
