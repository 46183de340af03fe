#include "meta/present/numbers/UIPublicTextFlyController.h"

#include "ui/common/CommonUtils.h"
#include "ui/common/UIInterface.h"
#include "ui/texts/LocalizationManager.h"

WINDOW_CLASS(UIPublicTextFlyController)

void Global::ShowHint(const std::string& text) { UIPublicTextFlyController::Popup(text); }

void UIPublicTextFlyController::PrivateAwake() {
    _template = FindObj("Animator");
    _template->SetActive(false);
}

void UIPublicTextFlyController::ShowText(const std::string& msg) {
    constexpr int most = 10;
    constexpr float closeAfter = 5;
    if (_count >= most) return;
    ++_count;
    Node& text = _template->CopyTo(*_template->Parent());
    text.FindDeep("TxtType")->Get<Label>()->SetText(Localized(msg));
    text.SetActive(true);
    _lateClose.Stop();
    _lateClose = StartRoutine(CommonUtils::DelayWork(closeAfter, {this, [this] { CloseWindowWithinUIMgr(true); }}));
}
