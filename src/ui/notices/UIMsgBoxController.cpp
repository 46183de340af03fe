/*
 * Shows messages described by a PopupInfo, either in a box of its own or, through the plain Popup,
 * in the common dialog. In a box, PrivateAwake finds the parts and binds the buttons, Show stores
 * the info and fills the parts, and a tap leads to Answer, which closes the box and runs the
 * chosen callback. The box with a picture reuses Show and BindAnswer but finds its parts by paths
 * of its own.
 */
#include "ui/notices/UIMsgBoxController.h"

#include "app/core/BackKeyGuard.h"
#include "engine/core/Log.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS(UIMsgBoxController)
WINDOW_CLASS(UIMsgBoxWithTextureController)

static const Registered<BackKeyGuard> NAMELESS{{"a message waits", &UIMsgBoxController::LocksBackKey}};

// Without a close button the back key is locked too, so the player has to pick an answer. Those
// two settings together also make NoticeController::SetData queue later questions behind this one.
void UIMsgBoxController::Popup(const PopupInfo& info) {
    CommonUtils::OpenCommonConfirmWindow({.TitleString = info.title,
                                          .DescString = info.content,
                                          .OKCallback = info.onButtonOk,
                                          .OKButtonText = info.txtOk,
                                          .HasCancelButton = info.showCancel,
                                          .CancelCallback = info.onButtonCancel,
                                          .CancelButtonText = info.txtCancel,
                                          .HasCloseButton = info.showClose,
                                          .IsLockSystemBack = !info.showClose,
                                          .IsHighSortingOrder = true});
}

// Both boxes can be asked through the base type, as the one with a picture derives from it. One
// open box with canBackClose off is enough to lock the key.
bool UIMsgBoxController::LocksBackKey() {
    for (const char* path : {UINameConst::UIMsgBox, UINameConst::UIMsgBoxWithTexture}) {
        auto box = UIManager::Instance().GetOpenedWindowByPath<UIMsgBoxController>(path);
        if (box && !box->_info.canBackClose) return true;
    }
    return false;
}

void UIMsgBoxController::PrivateAwake() {
    _txtContent = GetItem<Label>("GeneralPopupContent/Text");
    _txtOk = GetItem<Label>("GeneralPopupContent/ButtonGroup/ButtonOK/Text");
    _txtCancel = GetItem<Label>("GeneralPopupContent/ButtonGroup/ButtonCancel/Text");
    BindAnswer("GeneralPopupContent/ButtonGroup/ButtonOK", &PopupInfo::onButtonOk);
    _goCancel = BindAnswer("GeneralPopupContent/ButtonGroup/ButtonCancel", &PopupInfo::onButtonCancel);
    _goClose = BindAnswer("GeneralPopupContent/Top/Btnclose", &PopupInfo::onButtonCancel);
}

// Binds a member of PopupInfo, not a callback: _info is read at the tap. So the buttons can be
// bound once, before any Show, and a later Show changes what they do.
Ref<Node> UIMsgBoxController::BindAnswer(std::string_view path, Action PopupInfo::* callback) {
    return BindClick(path, {this, [this, callback](Node&) { Answer(_info.*callback); }});
}

void UIMsgBoxController::Show(const PopupInfo& info) {
    _info = info;
    _txtContent->SetText(info.content);
    _txtOk->SetText(info.txtOk);
    _goClose->SetActive(info.showClose);
    // The box with a picture binds no cancel button, so _goCancel and _txtCancel are null there
    // and the rest is skipped.
    if (!_goCancel) return;
    _txtCancel->SetText(info.txtCancel);
    _goCancel->SetActive(info.showCancel);
}

// The callback is a copy, so it stays valid even if closing takes the box and its _info away.
// Closing comes first, so a window that the callback opens comes after it.
void UIMsgBoxController::Answer(Action callback) {
    CloseWindowWithinUIMgr(true);
    callback();
}

// --- With a picture -------------------------------------------------------------------------------------------------

Ref<UIMsgBoxWithTextureController> UIMsgBoxWithTextureController::Popup(const PopupInfo& info) {
    auto window = UIManager::Instance().OpenWindow<UIMsgBoxWithTextureController>(UINameConst::UIMsgBoxWithTexture,
                                                                                  UIWindowType::PopupTip);
    if (window) window->Show(info);
    return window;
}

void UIMsgBoxWithTextureController::PrivateAwake() {
    _img = GetItem<Image>("BaseBoard/Icons/Golds");
    _txtTitle = GetItem<Label>("BaseBoard/TitleText");
    _txtContent = GetItem<Label>("BaseBoard/DescriptionText");
    _txtOk = GetItem<Label>("BaseBoard/ButtonGroup/GoLevelButton/Text");
    BindAnswer("BaseBoard/ButtonGroup/GoLevelButton", &PopupInfo::onButtonOk);
    _goClose = BindAnswer("BaseBoard/CloseButton", &PopupInfo::onButtonCancel);
}

void UIMsgBoxWithTextureController::Show(const PopupInfo& info) {
    UIMsgBoxController::Show(info);
    _txtTitle->SetText(info.title);
    if (!info.imgPath.empty()) UIUtils::SetImage(_img, info.imgPath);
    // When both a path and an atlas picture are given, the atlas one is set last. It needs both of
    // its names.
    if (!info.atlasName.empty() && !info.imgName.empty()) UIUtils::SetAtlasImage(_img, info.atlasName, info.imgName);
    // The icons are hidden when the image has no picture after this; one it already held keeps
    // them shown.
    FindObj("BaseBoard/Icons")->SetActive(bool(_img->Picture()));
}

void UIMsgBoxWithTextureController::OnOpenWindow(const Args&) {
    CommonUtils::TweenOpen(FindObj("BaseBoard"));
    CommonEvent::DispatchEvent(OpenedEvent);
}

// Sent from the closing hook and not from a button, so it doesn't depend on an answer having been
// given.
void UIMsgBoxWithTextureController::OnCloseWindow(bool) { CommonEvent::DispatchEvent(ClosedEvent); }
