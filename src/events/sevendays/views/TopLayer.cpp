/*
 * Runs the controls and popups that lie over the scrolling fairground: the buttons and arrows, the
 * detail panel of a mission and the bubble of a locked building. The window makes the three parts,
 * calls Init on them once and tells them what to show; they call back to it to leave or to scroll.
 * Both popups use the active flag of their host as their whole open state, which IsPopup reads.
 * The panel also remembers its building, so ShowMissionDetail must have run before the go button
 * can work.
 */
#include "events/sevendays/views/TopLayer.h"

#include <algorithm>

#include "engine/data/Format.h"
#include "engine/ui/Graphic.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/Missions.h"
#include "events/sevendays/views/BuildingItem.h"
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

namespace SevenDaysCarnival {

// --- Buttons and arrows ---------------------------------------------------------------------------------------------

void SubUITopLayerGroup::Init(UICarnivalMain& window) {
    _window = window;
    _leftArrow = Host().Find("LeftButtonFrame");
    _rightArrow = Host().Find("RightButtonFrame");
    window.BindClick("ReturnButton", {this, &SubUITopLayerGroup::OnReturn}, &Host());
    window.BindClick("HelpButton", {this, &SubUITopLayerGroup::OnHelp}, &Host());
    // Both arrows share one handler: it looks up the nearest complete building itself, so the side
    // doesn't have to be passed on.
    for (const char* arrow : {"LeftButtonFrame/LeftButton", "RightButtonFrame/RightButton"}) {
        window.BindClick(arrow, {&window, &UICarnivalMain::AimNearestCompleteBuilding}, &Host());
    }
    HideOutViewArrow();
}

void SubUITopLayerGroup::OnReturn() {
    // Ignored while fuel flies, the car drives or the closing show runs.
    if (_window->IsIdle()) _window->CloseWithoutRestartCheck();
}

void SubUITopLayerGroup::OnHelp() {
    if (_window->IsIdle()) UIManager::Instance().OpenWindow(UIHelp::Path);
}

void SubUITopLayerGroup::SetOutViewArrow(Vec2 viewPosition) {
    // X counts from the middle of the view, so -200 lights the left arrow and 200 the right.
    // Exactly 0 goes to the left, so one of the two is on after each call.
    _leftArrow->SetActive(viewPosition.X <= 0);
    _rightArrow->SetActive(viewPosition.X > 0);
}

void SubUITopLayerGroup::HideOutViewArrow() {
    _leftArrow->SetActive(false);
    _rightArrow->SetActive(false);
}

void SubUITopLayerGroup::HideForEnd() { Host().SetActive(false); }

// --- A mission ------------------------------------------------------------------------------------------------------

void SubUIMissionDetailInfo::Init(UICarnivalMain& window) {
    _window = window;
    window.BindClick(Host(), {this, &SubUIMissionDetailInfo::OnClickClose});
    window.BindClick("BG/CloseButton", {this, &SubUIMissionDetailInfo::OnClickClose}, &Host());
    window.BindClick("BG/GoButton", {this, &SubUIMissionDetailInfo::OnGo}, &Host());
    Host().SetActive(false);
}

void SubUIMissionDetailInfo::ShowMissionDetail(BuildingItem& building) {
    _building = building;
    // The building must have a mission bound to it, as the result is dereferenced right here.
    const auto& mission = *building.BindRuntimeMission();
    int progress = mission.ProgressValue(), goal = mission.MaxProgressValue();
    Node& panel = *Host().Find("BG");
    panel.Get<Image>("Building")->SetSprite(building.IconSprite());
    // A goal of 0 would divide by zero, so it counts as 1. Progress 3 of 4 gives 0.75.
    panel.Get<Slider>("Slider")->SetValue(float(progress) / float(std::max(goal, 1)));
    panel.Get<Label>("Slider/Count")->SetText(Format("{0}/{1}", progress, goal));
    Host().SetActive(true);
    CommonUtils::TweenOpen(panel);

    const SevenDaysCarnivalMissionAddition* addition = AdditionOf(mission);
    if (!addition) return;
    panel.Get<Label>("Text1")->SetText(Localized(building.BuildingCfg().Desc));
    panel.Get<Label>("Text2")->SetText(Format(Localized(addition->DescKey), goal));
    panel.Get<Label>("Prize/Count")->SetText(Format("+{0}", addition->Score));
}

void SubUIMissionDetailInfo::OnClickClose() { Host().SetActive(false); }
bool SubUIMissionDetailInfo::IsPopup() const { return Host().IsOn(); }
Ref<Node> SubUIMissionDetailInfo::MissionDescribeTransform() const { return Host().Find("BG/Text2"); }

// The window goes first: it brings home's buttons back, and the next one sends them out of its way.
void SubUIMissionDetailInfo::OnGo() {
    BiUtils::SendGotoMission(_building->BuildingCfg().BuildingNodeName);
    const SevenDaysCarnivalMissionAddition* addition = AdditionOf(*_building->BindRuntimeMission());
    // Copied into a local string before the window closes, so the jump reads nothing from the
    // window or its building afterwards. A mission without an addition jumps with an empty flag.
    std::string jumpFlag = addition ? addition->JumpFlag : "";
    _window->CloseWithoutRestartCheck();
    JumpTo(jumpFlag);
}

// --- A locked building ----------------------------------------------------------------------------------------------

void SubUIBuildingTip::Init(UICarnivalMain& window) {
    window.BindClick(Host(), {this, &SubUIBuildingTip::CloseTip});
    CloseTip();
}

// The quadrant picks the bubble by its node name, TipContentItem_1 to TipContentItem_4; a number
// without such a node has no bubble to show.
void SubUIBuildingTip::OpenTip(BuildingItem& building, int quadrant) {
    Node& anchor = *Host().Find("TipContent");
    Node& bubble = *anchor.Find(Format("TipContentItem_{0}", quadrant));
    // Switches off the variant left from an earlier call, so one bubble is visible.
    for (const Ref<Node>& variant : anchor.Children()) variant->SetActive(variant == &bubble);
    Host().SetActive(true);
    anchor.SetPosition(building.Host().Position());
    bubble.Get<Label>("Text")->SetText(Localized(building.BuildingCfg().Desc));
    // Widened before the multiplication: 3,000,000 times 1000 is 3,000,000,000, which doesn't fit
    // into 32 signed bits.
    auto timeLeft = [&building] { return int64_t(building.GetUnLockCountdownStamp()) * 1000; };
    // When the countdown ends the bubble closes itself, as its text about a locked building no
    // longer holds.
    Countdown::Start(*bubble.Get<Label>("Timer"), {&building, timeLeft},
                     {.OnEnd = {this, &SubUIBuildingTip::CloseTip}});
}

void SubUIBuildingTip::CloseTip() { Host().SetActive(false); }
bool SubUIBuildingTip::IsPopup() const { return Host().IsOn(); }

}  // namespace SevenDaysCarnival
