/*
 * Fills the two windows of a pass that only inform, with texts looked up by the pass's name.
 * UINotice carries an action that runs on confirmation, and whether that action is still held when
 * the window closes decides if the pass's resources are released.
 */
#include "events/passes/views/PassNotices.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "ui/texts/LocalizationManager.h"

namespace Passes {

static std::string ThemeText(const PassEvent& pass, const char* what) {
    // A pass named Foo gets its title from the key UI_Foo_title.
    return Localized(std::string("UI_") + pass.Descriptor.Name + '_' + what);
}

std::string TitleOf(const PassEvent& pass) { return ThemeText(pass, "title"); }

Ref<UINotice> UINotice::Open(PassEvent& pass, Action onConfirm) {
    return pass.Open<UINotice>(pass.Descriptor.Path("UINotice"), UIWindowType::PopupTip, onConfirm);
}

void UINotice::Show(const Args& args) {
    auto& pass = static_cast<PassEvent&>(Event());
    // Index 1, since Open passes the window type ahead of the action.
    _onConfirm = args.Get<Action>(1);
    GetItem<Label>("Root/Title/Text")->SetText(TitleOf(pass));
    GetItem<Label>("Root/Desc")->SetText(ThemeText(pass, "notice"));
    FindObj("Root/Timer")->SetActive(pass.Descriptor.Windows.NoticeHasCountdown);
}

// The window that it leads to needs the same pictures.
void UINotice::OnCloseWindow(bool) {
    if (_onConfirm) static_cast<PassEvent&>(Event()).ReleaseRes();
}

void UINotice::OnClickOk() {
    // Emptied before the window closes, because OnCloseWindow takes a remaining action as a sign
    // that nobody confirmed and releases the resources.
    Action onConfirm = std::exchange(_onConfirm, {});
    DismissNow();
    onConfirm();
}

void UIHelp::Open(PassEvent& pass, const char* name) { pass.Open<UIHelp>(pass.Descriptor.Path(name)); }

void UIHelp::Show(const Args&) {
    GetItem<Label>("Root/Title/Text")->SetText(TitleOf(static_cast<PassEvent&>(Event())));
}

void UIHelp::Disappear(Action onDone) {
    // Both ways have to lead to onDone: at once here, or through the animation below.
    if (static_cast<PassEvent&>(Event()).Descriptor.Windows.HelpClosesAtOnce) return onDone();
    GetComponent<Animator>()->Play("BattlePassMainHelp_disappear", std::move(onDone));
}

}  // namespace Passes
