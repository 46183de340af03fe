/*
 * Shows a popup that closes on a tap on its shade. It follows the model's task status between
 * opening and closing, so that a pause takes it down at once.
 */
#include "events/activemission/UIHelp.h"

#include "events/activemission/Model.h"
#include "ui/window/UIManager.h"

namespace ActiveMission {

WINDOW_CLASS_AT(UIHelp, UIHelp::Path)

Ref<UIHelp> UIHelp::Open() { return UIManager::Instance().OpenWindow<UIHelp>(Path, UIWindowType::PopupTip); }

void UIHelp::PrivateAwake() {
    OnClick("Shade", {this, [this] { Dismiss(); }});
}

void UIHelp::OnOpenWindow(const Args&) {
    Appear();
    Model::Instance().OnTaskStatusEvent.Add({this, &UIHelp::OnStatus});
}

// The same object and method as in Add, so that the event keeps no call to a closed window.
void UIHelp::OnCloseWindow(bool) { Model::Instance().OnTaskStatusEvent.Remove({this, &UIHelp::OnStatus}); }

void UIHelp::OnStatus(Status, Status status) {
    if (status == Status::Pause) DismissNow();
}

}  // namespace ActiveMission
