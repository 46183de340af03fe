/*
 * Runs the popup that announces the missions. Opening clears the model's IsPop mark and blocks
 * input with a mask until the window has appeared; only then does its guide start, if due.
 * Confirming leads to the main window, closing leads nowhere.
 */
#include "events/activemission/UINotice.h"

#include "events/activemission/Guides.h"
#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "ui/window/UIManager.h"

namespace ActiveMission {

WINDOW_CLASS_AT(UINotice, UINotice::Path)

Ref<UINotice> UINotice::Open() { return UIManager::Instance().OpenWindow<UINotice>(Path, UIWindowType::PopupTip); }
Ref<UINotice> UINotice::Get() { return UIManager::Instance().GetOpenedWindowByPath<UINotice>(Path); }
std::vector<std::string> UINotice::TaskCheckNameList() const { return {Model::CheckFilterNotice}; }

void UINotice::PrivateAwake() {
    BtOk = OnClick("Root/ConfirmButton", {this, &UINotice::OnClickOk});
    OnClick("Root/CloseButton", {this, &UINotice::OnClickClose});
}

void UINotice::OnOpenWindow(const Args&) {
    Model::Data().IsPop = false;
    // Must be matched by the EnableMask(false) in OnAppeared, or the buttons would stay out of
    // reach.
    EnableMask(true);
    Appear({this, &UINotice::OnAppeared});
}

void UINotice::OnAppeared() {
    EnableMask(false);
    if (IsGuideDue(NoticeGuide)) StartRoutine(PlayGuide(NoticeGuide, Host()));
}

void UINotice::OnClickOk() {
    PlayClickSound();
    // Unlike the close button, this removes the notice immediately, before the main window opens.
    DismissNow();
    UIMain::Open();
}

void UINotice::OnClickClose() {
    PlayCancelSound();
    Dismiss();
}

}  // namespace ActiveMission
