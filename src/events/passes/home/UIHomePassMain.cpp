#include "events/passes/home/UIHomePassMain.h"

#include "engine/ui/Graphic.h"
#include "events/passes/home/HomePass.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/HotelUtils.h"

namespace Passes {

static bool CanPlayCurrentLevel() { return HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId()); }

void UIHomePassMain::Open(HomePass& pass) {
    pass.Open<UIHomePassMain>(pass.Descriptor.Path("UIMain"));
    pass.ReportMainShown();
}

Ref<UIHomePassMain> UIHomePassMain::Get(const HomePass& pass) {
    return UIManager::Instance().GetOpenedWindowByPath<UIHomePassMain>(pass.Descriptor.Path("UIMain"));
}

void UIHomePassMain::Close(const HomePass& pass) {
    UIManager::Instance().CloseWindow(pass.Descriptor.Path("UIMain"), true);
}

void UIHomePassMain::Show(const Args& args) {
    PassWindow::Show(args);
    Part("BPComExp").SetActive(false);
    Part("BtnNextGo").SetActive(CanPlayCurrentLevel());
    Part("BtnNextGo/BtnNextGoToLevel")
        .Get<Label>("LevelText")
        ->SetText(std::to_string(ClientMgr::Instance().CurLevel()));
    ShowPlayTip();
    Track().UpdateState();
}

void UIHomePassMain::OnAppeared() {
    constexpr float secondsBeforeGuide = 0.5f;
    if (!static_cast<HomePass&>(Pass()).Traits.IsOlder) StartRoutine(Pass().DoGuide(3, secondsBeforeGuide));
}

void UIHomePassMain::Tick(float seconds) {
    PassWindow::Tick(seconds);
    ShowPlayTip();
}

void UIHomePassMain::ShowPlayTip() {
    Part("BtnNextGo/CollectionBubble").SetActive(static_cast<HomePass&>(Pass()).CanShowLevelStartTip());
}

void UIHomePassMain::OnClickPlay() {
    if (!CanPlayCurrentLevel()) return;
    Dismiss();
    LevelObjWindow::Open(UIWindowType::PopupTip, Args{Value(false)});
}

}  // namespace Passes
