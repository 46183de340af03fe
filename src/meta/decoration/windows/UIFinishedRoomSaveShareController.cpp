/*
 * Shows a finished room as a photo with its name, and offers to share it. Open passes on what
 * should follow; OnOpenWindow hides the other interface and starts TakePhoto, which fills the
 * print at the end of the frame. Both closing buttons lead to BtnClose_Click, which carries on
 * with the callback.
 */
#include "meta/decoration/windows/UIFinishedRoomSaveShareController.h"

#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/RoomPhoto.h"
#include "player/flights/CurrencyUtils.h"
#include "services/share/ShareUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UIFinishedRoomSaveShareController)

void UIFinishedRoomSaveShareController::Open(Action then) {
    // If the window can't be opened, the continuation runs at once, so the flow behind it doesn't
    // stall.
    if (!UIManager::Instance().OpenWindow(UINameConst::UIFinishedRoomSaveShare, {then})) then();
}

void UIFinishedRoomSaveShareController::PrivateAwake() {
    isPlayDefaultOpenAudio = false;
    BindClick("Top/CloseButton", {this, &UIFinishedRoomSaveShareController::BtnClose_Click});
    BindClick("ButtonGroup/ContinueButton", {this, &UIFinishedRoomSaveShareController::BtnClose_Click});
    BindClick("ButtonGroup/ShareButtonGroup", {this, &UIFinishedRoomSaveShareController::BtnShare_Click});
}

void UIFinishedRoomSaveShareController::OnOpenWindow(const Args& args) {
    _callBack = args.Get<Action>(0, _callBack);
    UIMainGroupController::HideOtherUIForPopPanel(false);
    CurrencyUtils::Show(TopCurrencyType::None);
    if (auto room = Gameplay::RoomManager::Instance().CurrentInRoom()) {
        SetTerm(*GetItem<Label>("MidImage/Caption"), room->Data().RoomName());
    }
    StartRoutine(TakePhoto());
}

Routine UIFinishedRoomSaveShareController::TakePhoto() {
    constexpr int Fineness = 2;
    // The print's size is read and the camera used only after this wait, not while the window is
    // still opening.
    co_await EndOfFrame();
    RawImage& print = *GetItem<RawImage>("MidImage/RoomImage");
    Vec2 size = print.Host().Size();
    // On a screen of another shape the camera sees more or less of the room than the print has room for.
    Camera& camera = *Camera::Main();
    // The old height is kept and put back below. No co_await stands in between, so the routine
    // can't pause with the camera changed.
    float halfHeight = std::exchange(camera.HalfHeight, Room::DESIGN_HEIGHT / 200);
    // Two pixels for each unit of the print: 600 by 400 gives a photo of 1200 by 800.
    print.Picture = _photo = ::TakePhoto(camera, int(size.X) * Fineness, int(size.Y) * Fineness);
    camera.HalfHeight = halfHeight;
}

void UIFinishedRoomSaveShareController::BtnClose_Click() {
    // Taken out before the window closes, so the call below uses a local copy and no longer
    // depends on the window's field.
    Action then = std::exchange(_callBack, nullptr);
    CloseWindowWithinUIMgr(true);
    then();
}

void UIFinishedRoomSaveShareController::OnCloseWindow(bool) { UIMainGroupController::TryAnimShow(this); }

void UIFinishedRoomSaveShareController::BtnShare_Click() {
    ShareUtils::ShareImg(_photo, Localized("&key.NAME"), Localized("&key.UI_social_invite_share_msg"));
}
