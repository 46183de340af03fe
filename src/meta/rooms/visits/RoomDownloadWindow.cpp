/*
 * Polls the download state that a derived window supplies and redraws text, button and bar from
 * it. Once the state changes to Downloaded, the window enters the room and closes itself. A close
 * by the player runs a tween first, and _isClosing stops the polling for that time, so no room is
 * entered behind a window that is going away.
 */
#include "meta/rooms/visits/RoomDownloadWindow.h"

#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/RoomSurroundings.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

void RoomDownloadWindow::PrivateAwake() {
    BindClick("Root/BGGroup/CloseButton", {this, &RoomDownloadWindow::OnClickClose}, nullptr, false);
    BindClick("Root/Button", [this](Node&) { TryDownload(); });
}

void RoomDownloadWindow::OnOpenWindow(const Args&) {
    Show(CurrentState());
    CommonUtils::TweenOpen(FindObj("Root"));
}

void RoomDownloadWindow::Tick(float) {
    if (_isClosing) return;
    // Entry needs the step between two frames: Downloading before and Downloaded now goes in,
    // while Downloaded in both only redraws.
    State before = std::exchange(_status, CurrentState());
    if (_status != State::Downloaded || before == State::Downloaded) return Show(_status);
    EnterRoom();
    CloseWindowWithinUIMgr(true);
}

void RoomDownloadWindow::Show(State state) {
    // Indexed by the number of the State, so the order has to follow the enum: Downloading is 1
    // and picks "UI_common_downloading".
    static constexpr const char* Lines[] = {"UI_Postcard_activity_PoorNetwork", "UI_common_downloading",
                                            "UI_map_finished"};
    GetItem<Label>("Root/Desc")->SetText(Localized(Lines[int(state)]));
    FindObj("Root/Button")->SetActive(state == State::NeedDownload);
    FindObj("Root/Progress")->SetActive(state == State::Downloading);
    GetItem<Slider>("Root/Progress")->SetValue(Progress());
    GetItem<Label>("Root/Progress/Text")->SetText(Format("{0:0.00}%", Progress() * 100));
}

void RoomDownloadWindow::OnClickClose() {
    // Further clicks during the tween end here, so it closes once.
    if (std::exchange(_isClosing, true)) return;
    AudioManager::PlaySound("sfx_ui_Common_Cancel");
    CommonUtils::TweenClose(FindObj("Root"), {this, [this] { CloseWindowWithinUIMgr(true); }});
    if (!RoomSurroundings::IsInCup()) return;
    RoomSurroundings::CloseDialogue();
    if (auto home = UIMainGroupController::Instance()) home->ClickGoToMainList();
}
