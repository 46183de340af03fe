/*
 * Opens one of two help layouts, chosen by the kind of help asked for; both paths are registered
 * to the same class, so they open and close alike.
 */
#include "services/leaderboard/window/UIHelp.h"

#include "ui/common/CommonUtils.h"

namespace Leaderboard {

WINDOW_CLASS_AT(UIHelp, UIHelp::NormalPath)
WINDOW_CLASS_AT(UIHelp, UIHelp::SeasonPath)

Ref<UIHelp> UIHelp::Open(HelpType type) {
    const char* path = type == HelpType::Season ? SeasonPath : NormalPath;
    return UIManager::Instance().OpenWindow<UIHelp>(path, UIWindowType::PopupTip);
}

void UIHelp::PrivateAwake() {
    BindClick(Host(), {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
}

void UIHelp::OnOpenWindow(const Args&) { CommonUtils::TweenOpen(FindObj("Root")); }

}  // namespace Leaderboard
