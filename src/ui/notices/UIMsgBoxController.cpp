#include "ui/notices/UIMsgBoxController.h"

#include "app/core/BackKeyGuard.h"
#include "engine/core/Log.h"
#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS(UIMsgBoxWithTextureController)

static const Registered<BackKeyGuard> NAMELESS{{"a message waits", &UIMsgBoxWithTextureController::LocksBackKey}};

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

// --- With a picture -------------------------------------------------------------------------------------------------

Ref<UIMsgBoxWithTextureController> UIMsgBoxWithTextureController::Popup(const UIMsgBoxController::PopupInfo& info) {
    auto window = UIManager::Instance().OpenWindow<UIMsgBoxWithTextureController>(UINameConst::UIMsgBoxWithTexture,
                                                                                  UIWindowType::PopupTip);
    if (window) window->Show(info);
    return window;
}

bool UIMsgBoxWithTextureController::LocksBackKey() {
    auto window =
        UIManager::Instance().GetOpenedWindowByPath<UIMsgBoxWithTextureController>(UINameConst::UIMsgBoxWithTexture);
    return window && !window->_info.canBackClose;
}

void UIMsgBoxWithTextureController::PrivateAwake() {
    _img = GetItem<Image>("BaseBoard/Icons/Golds");
    _txtTitle = GetItem<Label>("BaseBoard/TitleText");
    _txtContent = GetItem<Label>("BaseBoard/DescriptionText");
    _txtOk = GetItem<Label>("BaseBoard/ButtonGroup/GoLevelButton/Text");
    BindClick("BaseBoard/ButtonGroup/GoLevelButton", {this, [this](Node&) { Answer(_info.onButtonOk); }});
    _goClose = BindClick("BaseBoard/CloseButton", {this, [this](Node&) { Answer(_info.onButtonCancel); }});
}

void UIMsgBoxWithTextureController::Show(const UIMsgBoxController::PopupInfo& info) {
    _info = info;
    _txtTitle->SetText(info.title);
    _txtContent->SetText(info.content);
    _txtOk->SetText(info.txtOk);
    _goClose->SetActive(info.showClose);
    if (!info.imgPath.empty()) UIUtils::SetImage(_img, info.imgPath);
    if (!info.atlasName.empty() && !info.imgName.empty()) UIUtils::SetAtlasImage(_img, info.atlasName, info.imgName);
    FindObj("BaseBoard/Icons")->SetActive(bool(_img->Picture()));
}

void UIMsgBoxWithTextureController::Answer(const Action& callback) {
    CloseWindowWithinUIMgr(true);
    callback();
}

void UIMsgBoxWithTextureController::OnOpenWindow(const Args&) {
    CommonUtils::TweenOpen(FindObj("BaseBoard"));
    CommonEvent::DispatchEvent(OpenedEvent);
}

void UIMsgBoxWithTextureController::OnCloseWindow(bool) { CommonEvent::DispatchEvent(ClosedEvent); }
