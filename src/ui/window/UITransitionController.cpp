#include "ui/window/UITransitionController.h"

#include "engine/motion/Figure.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(UITransitionController)

void UITransitionController::Show() {
    auto window =
        UIManager::Instance().OpenWindow<UITransitionController>(UINameConst::UITransition, UIWindowType::PopupTip);
    if (window) window->StartRoutine(window->OpenLater());
}

void UITransitionController::OnOpenWindow(const Args&) {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    UIRoot::Instance().EnableTouch(false);
    AudioManager::StopAllMusic();
    GetItem<FigureGraphic>("icon")->SetTime(0);
}

Routine UITransitionController::OpenLater() {
    co_await Seconds(3.5f);
    CommonUtils::TweenClose(Host(), {this, [this] { CloseWindowWithinUIMgr(); }});
}

void UITransitionController::OnCloseWindow(bool) { UIRoot::Instance().EnableTouch(true); }
