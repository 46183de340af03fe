/*
 * Runs two full windows as tabs inside one frame, with one close button and one reward progress
 * for both. The tabs ask for each other through actions set in PrivateAwake, and ShowTab does the
 * switch. Opening hides the rest of the home interface; the close button brings it back once the
 * window has gone, while play leaves it hidden.
 */
#include "meta/upgrades/window/UpgradeAndLevelController.h"

#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/progress/window/LevelRewardProgressComponent.h"
#include "meta/upgrades/window/UpgradeWindow.h"

WINDOW_CLASS_AT(UpgradeAndLevelController, UpgradeAndLevelController::Path)

// The shade and the close button are this window's.
static void StripToTab(Node& window) {
    window.Visit([](Node& node) {
        if (node.Name == "Shade" || node.Name == "CloseButton") node.SetActive(false);
        return true;
    });
}

void UpgradeAndLevelController::PrivateAwake() {
    // This window's own Root/CloseButton lies outside both groups, so it stays on.
    StripToTab(*FindObj("Root/UpgradeGroup"));
    StripToTab(*FindObj("Root/LevelGroup"));
    // The members bear the names of their types, so the types need the leading colons here.
    UpgradeWindow = FindObj("Root/UpgradeGroup")->Add<::UpgradeWindow>();
    LevelObjWindow = FindObj("Root/LevelGroup")->Add<::LevelObjWindow>();
    _levelRewardProgress = FindObj("Root/LevelProgress")->Add<LevelRewardProgressComponent>();
    UpgradeWindow->ClickOnLevelTabAction = {this, &UpgradeAndLevelController::ClickOnLevelTab};
    LevelObjWindow->ClickOnUpgradeTabAction = {this, &UpgradeAndLevelController::ClickOnUpgradeTab};
    LevelObjWindow->ClickOnPlayAction = {this, &UpgradeAndLevelController::ClickOnPlay};
    OnClick("Root/LevelTab", UpgradeWindow->ClickOnLevelTabAction);
    CloseTrans = OnClick("Root/CloseButton", {this, &UpgradeAndLevelController::OnClickClose});
}

void UpgradeAndLevelController::OnOpenWindow(const Args& args) {
    UIMainGroupController::HideOtherUIForPopPanel(false);
    _isLevelRewardRefresh = false;
    if (args.Get<SubWindowType>(0) == SubWindowType::Upgrade) {
        ShowTab(SubWindowType::Upgrade);
        // The progress hasn't been shown in this opening yet, so it is hidden without the
        // animation that a switch between tabs plays.
        _levelRewardProgress->Hide();
    } else {
        ClickOnLevelTab();
    }
    Appear();
}

// Each tab looks for its guides itself, once it has come up.
void UpgradeAndLevelController::ShowTab(SubWindowType tab) {
    bool isUpgrade = tab == SubWindowType::Upgrade;
    LevelDialog *shown = UpgradeWindow.Get(), *hidden = LevelObjWindow.Get();
    if (!isUpgrade) std::swap(shown, hidden);
    // The outgoing tab closes before the other opens. This also runs at the first showing, when
    // there was no switch.
    hidden->CloseWindowOnlyCalledByUIManager();
    shown->OpenAsTab();
    FindObj("Root/LevelGroup/Root/LevelProgress")->SetActive(false);  // this window has its own
    FindObj("Root/LevelTab")->SetActive(isUpgrade);
    CloseTrans->SetAnchoredPosition(FindObj(isUpgrade ? "Root/UpgradeCorner" : "Root/LevelCorner")->AnchoredPosition());
}

void UpgradeAndLevelController::ClickOnUpgradeTab() {
    ShowTab(SubWindowType::Upgrade);
    _levelRewardProgress->PlayDisappearAnima();
}

void UpgradeAndLevelController::ClickOnLevelTab() {
    ShowTab(SubWindowType::LevelObj);
    ShowRewardProgress(true);
}

void UpgradeAndLevelController::ShowRewardProgress(bool withAnima) {
    _levelRewardProgress->Show();
    if (withAnima) _levelRewardProgress->PlayAppearAnima();
    // The first showing in an opening refreshes the progress; later switches reuse it, as only
    // OnOpenWindow clears the flag.
    if (!std::exchange(_isLevelRewardRefresh, true)) _levelRewardProgress->RefreshAll();
}

void UpgradeAndLevelController::ClickOnPlay() {
    PlayCancelSound();
    Dismiss();
}

void UpgradeAndLevelController::OnClickClose() {
    PlayCancelSound();
    Dismiss([] { UIMainGroupController::TryAnimShow(); });
}

void UpgradeAndLevelController::OnCloseWindow(bool destroy) {
    // Both tabs get the close, whichever is showing, with the same choice about destroying.
    UpgradeWindow->CloseWindowOnlyCalledByUIManager(destroy);
    LevelObjWindow->CloseWindowOnlyCalledByUIManager(destroy);
}
