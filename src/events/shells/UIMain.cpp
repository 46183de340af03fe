/*
 * Shows the bar of shells for the current box, counts it up from what the player saw last and
 * leads a full bar on to the box window. Show sets the starting point, and OnAppeared starts
 * FillBar, which stores the new seen count and opens UIOpenBox when the box can be claimed. A tap
 * there plays the opening and then has the model draw and grant the prize.
 */
#include "events/shells/UIMain.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "events/common/views/CommonWindows.h"
#include "events/shells/CollectFishModel.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "ui/common/BlockInput.h"
#include "ui/sound/AudioManager.h"
#include "ui/widgets/CountTo.h"

namespace EventCollectFish {

namespace {

// The box, until the player opens it.
class UIOpenBox : public Activity::EventWindow {
public:
    static void Open() {
        Model::Instance().Open<UIOpenBox>("EventCollectFish/UIFishPoolOpenBox", UIWindowType::Normal);
    }

private:
    void Bind() override { OnClick("Root/ContentGroup/ContinueButton", {this, &UIOpenBox::OnContinue}); }

    void OnContinue() {
        // Lets the first tap through and turns away the others while the animation plays.
        if (std::exchange(_isOnOpening, true)) return;
        PlayClickSound();
        AudioManager::PlaySound("sfx_ui_Common_Open_Box");
        GetItem<Animator>("Root/ContentGroup/TreasureBox")->Play("open", {this, &UIOpenBox::OnOpened});
    }

    void OnOpened() {
        if (IsClosing()) return;
        Model& model = Model::Instance();
        // Sent before the claim, because GetCurBoxRewards can move CurBoxId on to the next box.
        model.SendRewardBoxOpenBI(model.CurBoxId());
        DismissNow();
        model.GetCurBoxRewards();
    }

    bool _isOnOpening = false;
};

// Held at the price of the box: 13 shells towards 10 count as 10, and the text reads 10/10.
int ShellsOnBar() { return std::min(Model::Instance().CurHasItemCount(), Model::Instance().CurBoxNeedItemCount()); }

}  // namespace

void UIMain::Open() { Model::Instance().Open<UIMain>(Path, UIWindowType::Normal); }

void UIMain::Bind() {
    OnButton("Root/HelpButton", [] { Activity::HelpWindow::Open(Model::Instance(), "EventCollectFish/UIHelp"); });
    OnButton("Root/Continue", {this, &UIMain::OnPlay});
}

void UIMain::Show(const Args&) {
    // Ends a FillBar left from an earlier showing before _shown changes under it.
    StopRoutines();
    // The shells can fall below what was seen, as when a cheat sets them to 0; the bar would then
    // start too high.
    _shown = std::min(Model::Instance().ItemCountViewed(), ShellsOnBar());
    Model::Instance().SetItemCountViewed(_shown);
    RefreshProgress(_shown);
}

void UIMain::OnAppeared() { StartRoutine(FillBar()); }

Routine UIMain::FillBar() {
    constexpr float waitSeconds = 0.3f, wholeBarSeconds = 1.5f;
    Model& model = Model::Instance();
    int target = ShellsOnBar(), need = model.CurBoxNeedItemCount();
    // Held by the routine itself, so input comes back whichever way it ends.
    Hold blocker = BlockInput();
    if (target > _shown) {
        co_await Seconds(waitSeconds);
        Delegate<void(double)> show{this, &UIMain::RefreshProgress};
        // The speed is the same for any distance: a whole bar takes 1.5 seconds, so 4 to 10 of 10
        // takes 0.9.
        co_await CountTo(_shown, target, wholeBarSeconds * (float(target) - float(_shown)) / float(need), show);
        RefreshProgress(target);
        // Stored after the count, so a bar that was cut short rises again next time.
        model.SetItemCountViewed(target);
    }
    // Asked even when the bar had nothing to add, so a full box that was left unopened leads on
    // again.
    if (!model.HasRewardCanClaim()) co_return;

    Ref<Animator> box = GetItem<Animator>("Root/Progress/TightBox");
    box->Play("shake");
    co_await Seconds(box->Length("shake"));
    Dismiss(&UIOpenBox::Open);
}

void UIMain::RefreshProgress(double shells) {
    int need = Model::Instance().CurBoxNeedItemCount();
    GetItem<Label>("Root/Progress/DescriptionText")->SetText(Format("{0}/{1}", int(shells), need));
    GetItem<Slider>("Root/Progress")->SetValue(need > 0 ? float(shells / need) : 0);
}

void UIMain::OnPlay() {
    Dismiss([] { LevelObjWindow::TryOpen(UIWindowType::Fixed); });
}

}  // namespace EventCollectFish
