#include "events/activemission/UINotice.h"

#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "meta/home/UIMainGroupController.h"
#include "ui/window/UIManager.h"

namespace ActiveMission {

WINDOW_CLASS_AT(UINotice, UINotice::Path)

Ref<UINotice> UINotice::Open() { return UIManager::Instance().OpenWindow<UINotice>(Path, UIWindowType::PopupTip); }
std::vector<std::string> UINotice::TaskCheckNameList() const { return {Model::CheckFilterNotice}; }

void UINotice::PrivateAwake() {
    OnClick("Root/ConfirmButton", {this, &UINotice::OnClickOk});
    OnClick("Root/CloseButton", {this, &UINotice::OnClickClose});
}

void UINotice::OnOpenWindow(const Args&) {
    Model::Data().IsPop = false;
    EnableMask(true);
    Appear({this, [this] { EnableMask(false); }});
}

void UINotice::OnCloseWindow(bool) { UIMainGroupController::TryAnimShow(this); }

void UINotice::OnClickOk() {
    PlayClickSound();
    DismissNow();
    UIMain::Open();
}

void UINotice::OnClickClose() {
    PlayCancelSound();
    Dismiss();
}

}  // namespace ActiveMission
