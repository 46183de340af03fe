#pragma once
#include <deque>

#include "ui/notices/NoticeUIData.h"
#include "ui/window/UIWindow.h"

// The common dialog: a title, a text, and up to two answers. Open it through CommonUtils::OpenCommonConfirmWindow.
class NoticeController : public UIWindow {
public:
    static constexpr const char* Path = "TarvikUI/Common/Notice";

    // Takes the place of what it shows; but behind a message that must be answered, it waits for its turn.
    void SetData(const NoticeUIData& data);
    static bool IsLockSystemBack();  // one is open that locks the back key

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void ShowPicture();
    void Answer(Action callback, const char* sound);

    NoticeUIData _data;
    std::deque<NoticeUIData> _waiting;
    std::string _ownTitle;  // the template's
    bool _isAnswered = false;
    Ref<Node> _root, _closeButton, _cancelButton;
    float _height = 0;
    RectLayout _textPlace;
    Ref<Label> _title, _description, _okText, _cancelText;
};

// The same with more room, beside a common dialog that is open: a feature's own notices, and those of downloads.
struct UINotice {
    static constexpr const char* Path = "TarvikUI/Common/UINotice";
    static Ref<NoticeController> Open(const NoticeUIData& data, UIWindowType type = UIWindowType::Normal);
};
struct UINoticeDownload {
    static constexpr const char* Path = "TarvikUI/Common/UINoticeDownload";
    static Ref<NoticeController> Open(const NoticeUIData& data, UIWindowType type = UIWindowType::Normal);
};
