#pragma once
#include "ui/window/UIWindow.h"

// A message in the common dialog.
class UIMsgBoxController {
public:
    // Keys of texts.
    static constexpr const char* COMMON_TITLE_MSG = "UI_POPUP_MESSAGE_Title";
    static constexpr const char* COMMON_TITLE_FAILED = "UI_POPUP_FAILED_Title";
    static constexpr const char* COMMON_BUTTON_CONTINUE = "UI_button_continue";
    static constexpr const char* COMMON_BUTTON_RETRY = "UI_BUTTON_Retry";
    static constexpr const char* COMMON_BUTTON_CANCEL = "UI_button_cancel";
    static constexpr const char* COMMON_BUTTON_OK = "UI_button_ok";

    struct PopupInfo {  // all texts are finished
        std::string title, content, txtOk, txtCancel;
        bool showCancel = false, showClose = true;
        bool canBackClose = true;  // else the back key does nothing as long as the picture is open
        Action onButtonOk, onButtonCancel;
        std::string atlasName, imgName, imgPath;  // a picture of an atlas, or by its path
    };
    static void Popup(const PopupInfo& info);
};

// A message with a picture and one answer. To close it is to cancel.
class UIMsgBoxWithTextureController : public UIPopWindowController {
public:
    // On the main bus: home's buttons make way for it.
    static constexpr const char *OpenedEvent = "MsgBoxWithTextureOpened", *ClosedEvent = "MsgBoxWithTextureClosed";

    static Ref<UIMsgBoxWithTextureController> Popup(const UIMsgBoxController::PopupInfo& info);
    static bool LocksBackKey();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void Show(const UIMsgBoxController::PopupInfo& info);
    void Answer(const Action& callback);

    UIMsgBoxController::PopupInfo _info;
    Ref<Image> _img;
    Ref<Label> _txtTitle, _txtContent, _txtOk;
    Ref<Node> _goClose;
};
