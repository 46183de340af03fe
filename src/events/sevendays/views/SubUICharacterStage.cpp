/*
 * Shows a figure in the carnival's outfit and lets it speak in a bubble. One routine at a time
 * drives the bubble: the round of random tips, or the answer to a tap, which then goes over into a
 * new round. Both BeginTips and a tap stop what runs before they start their own, so two routines
 * don't switch the same bubble. Init must come first, as it finds the bubble.
 */
#include "events/sevendays/views/SubUICharacterStage.h"

#include "engine/core/AnyOf.h"
#include "engine/ui/Graphic.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/figures/RandomPoses.h"
#include "ui/texts/LocalizationManager.h"

namespace SevenDaysCarnival {

using StageOutfit = Row<HotelFashionModel::FashionConfig>;

// One round takes at least 3 + 17 = 20 seconds.
static constexpr float SpeechSeconds = 3, SilenceSeconds = 17;

// --- The figure -----------------------------------------------------------------------------------------------------

static void PutOnStage(Node& anchor, const Ref<OssaController>& figure, const StageOutfit& outfit) {
    if (!figure) return;
    CommonUtils::AddChild(anchor, *figure->RootTransform());
    KeepPosing(*figure, outfit->AnimationName);
}

void ShowStageOutfit(Node& anchor) {
    // Clears the place first, so that a repeated call doesn't leave two figures there.
    anchor.DestroyChildren();
    auto item = Carnival().Core() ? HotelItemModel::GetItemConfigByID(Carnival().Core()->StageFashionId) : nullptr;
    StageOutfit outfit = item ? HotelFashionModel::Instance().GetConfig(item->SubId) : nullptr;
    if (!outfit) return;
    // The row is captured by value, since the callback needs it after this function may have
    // returned.
    auto onMade = [&anchor, outfit](Ref<OssaController> figure) { PutOnStage(anchor, figure, outfit); };
    FashionOssaManager::Instance().CreateTask(outfit->Ossa, {&anchor, onMade});
}

// --- What it says ---------------------------------------------------------------------------------------------------

void SubUICharacterStage::Init(UICarnivalMain& window) {
    _window = window;
    _tip = Host().Find("RightPlayerRoot/Tip");
    ShowStageOutfit(*Host().Find("RightPlayerRoot/Character"));
    window.BindClick("StageBtn", {this, &SubUICharacterStage::OnClickStageBtn}, &Host());
}

void SubUICharacterStage::BeginTips() {
    StopRoutines();
    StartRoutine(TipRound());
}

void SubUICharacterStage::OnClickStageBtn() {
    _window->HideAllRewardTips();
    StopRoutines();
    StartRoutine(ShowSpecialTip());
}

void SubUICharacterStage::Say(const std::string& textKey) {
    _tip->Get<Label>("Text")->SetText(Localized(textKey));
    _tip->SetActive(true);
}

Routine SubUICharacterStage::TipRound() {
    Row<Table::Core> core = Carnival().Core();
    // Takes down a bubble that a stopped routine may have left open, and also the one of
    // ShowSpecialTip.
    _tip->SetActive(false);
    // Ends at once without a row or tips. An open popup delays the next line, but one that opens
    // later doesn't cut a line short.
    while (core && !core->StageTips.empty()) {
        while (_window->AnyPopup()) co_await NextFrame();
        Say(AnyOf(core->StageTips));
        co_await Seconds(SpeechSeconds);
        _tip->SetActive(false);
        co_await Seconds(SilenceSeconds);
    }
}

Routine SubUICharacterStage::ShowSpecialTip() {
    Say("UI_carnival_desc_24");
    co_await Seconds(SpeechSeconds);
    co_await TipRound();
}

}  // namespace SevenDaysCarnival
