#pragma once
#include "ui/window/UIWindow.h"

// A plain box with a message and up to two answers. To close it is to cancel.
class UIMsgBoxController : public UIPopWindowController {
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
        bool canBackClose = true;  // else the back key does nothing as long as the box is open
        Action onButtonOk, onButtonCancel;
        std::string atlasName, imgName, imgPath;  // a picture of an atlas, or by its path
    };
    static void Popup(const PopupInfo& info);  // not in this box: in the common dialog, above all others
    virtual void Show(const PopupInfo& info);
    static bool LocksBackKey();

protected:
    Ref<Node> BindAnswer(std::string_view path, Action PopupInfo::* callback);

    Ref<Label> _txtContent, _txtOk;
    Ref<Node> _goClose;

private:
    void PrivateAwake() override;
    void Answer(Action callback);

    PopupInfo _info;
    Ref<Label> _txtCancel;
    Ref<Node> _goCancel;
};

// The same with a title, a picture and one answer.
class UIMsgBoxWithTextureController : public UIMsgBoxController {
public:
    // On the main bus: home's buttons make way for it.
    static constexpr const char *OpenedEvent = "MsgBoxWithTextureOpened", *ClosedEvent = "MsgBoxWithTextureClosed";

    static Ref<UIMsgBoxWithTextureController> Popup(const PopupInfo& info);
    void Show(const PopupInfo& info) override;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;

    Ref<Image> _img;
    Ref<Label> _txtTitle;
};
