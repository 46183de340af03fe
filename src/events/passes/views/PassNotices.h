#pragma once
#include "events/common/views/EventWindow.h"
#include "events/passes/PassEvent.h"

// The windows of a pass that only tell.
namespace Passes {

std::string TitleOf(const PassEvent& pass);

// Announces the pass. Its ConfirmButton closes it and leads on.
class UINotice : public Activity::EventWindow {
public:
    static Ref<UINotice> Open(PassEvent& pass, Action onConfirm);

private:
    void Bind() override { OnButton("Root/ConfirmButton", {this, &UINotice::OnClickOk}); }
    void Show(const Args& args) override;
    std::vector<std::string> TaskCheckNameList() const override { return {PassEvent::PopBPNotice}; }
    void OnCloseWindow(bool) override;
    void OnClickOk();

    Action _onConfirm;  // none once it is confirmed
};

// Explains the pass, or with another template its board, until a tap anywhere.
class UIHelp : public Activity::EventWindow {
public:
    static void Open(PassEvent& pass, const char* name = "UIHelp");

private:
    void Bind() override { OnClick("Shade", {this, &UIHelp::OnClose}); }
    void Show(const Args&) override;
    void OnClose() override { Dismiss(); }
    void Disappear(Action onDone) override;
    std::vector<std::string> TaskCheckNameList() const override { return {}; }
};

}  // namespace Passes
