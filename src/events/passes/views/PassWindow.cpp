#include "events/passes/views/PassWindow.h"

#include "app/buses/EventEnum.h"
#include "events/passes/views/PassNotices.h"
#include "events/passes/views/shop/OfferWidgets.h"
#include "level/ClientMgr.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "player/HotelUtils.h"
#include "player/flights/CurrencyUtils.h"
#include "ui/common/BlockInput.h"

namespace Passes {

using BattlePass::GuideShowType;

void PassWindow::Bind() {
    OnClick("Root/Content/BGGroup/CloseButton", {this, &PassWindow::OnClose});
    OnButton("Root/Content/HelpButton", [this] { UIHelp::Open(Pass()); });
    OnButton("Root/Content/BtnNextGo/BtnNextGoToLevel", {this, &PassWindow::OnClickPlay});
}

void PassWindow::AddEventListener() {
    AddEvent(EventEnum::BattlePassGetRewardStart, {this, &PassWindow::OnRewardStart});
    AddEvent(EventEnum::BattlePassGetRewardEnd, {this, &PassWindow::OnRewardEnd});
    AddEvent(EventEnum::BattlePassOnViewed, {this, &PassWindow::OnTrackViewed});
}

void PassWindow::Show(const Args&) {
    if (!_track) AddWidgets();
    Part("Title").Get<Label>("Text")->SetText(TitleOf(Pass()));
    OnUpdateTime();
}

void PassWindow::AddWidgets() {
    BattlePass::BattlePassModel& model = Pass().BP;
    model.SpecialOfferTrigger();
    _track = Part("BPComMain").Add<BattlePass::BPComMain>(model);
    Part("BPComExp").Add<BattlePass::BPComExp>(model);
    Part("BPComBuyGolden").Add<BattlePass::BPComBuyGolden>(model);
    Part("BPComSpecialOffer").Add<BattlePass::BPComSpecialOffer>(model);
}

void PassWindow::Tick(float seconds) {
    _untilUpdate -= seconds;
    if (_untilUpdate <= 0) OnUpdateTime();
}

void PassWindow::OnUpdateTime() {
    constexpr float interval = 0.25f;  // so that no second is skipped
    _untilUpdate = interval;
    PassEvent& pass = Pass();
    bool isPlayed = pass.GetActivityLeftTime() > 0;
    Part("TimerGroup")
        .Get<Label>("TimerText")
        ->SetText(isPlayed ? pass.GetActivityLeftTimeString() : pass.GetActivityRewardLeftTimeString());
    Part("BPComBuyGolden").SetActive(!pass.BP.IsGolden());
}

void PassWindow::OnCloseWindow(bool) {
    PopCounters();
    _rewardBlocks.clear();
    Pass().ReleaseRes();
}

// New levels are celebrated first, not under a guide's dark cover. The tasks' show leads to that of the track.
void PassWindow::BeginGuides() { StartRoutine(BeginGuidesAfterShows()); }

Routine PassWindow::BeginGuidesAfterShows() {
    while (UIMask::MaskCount() > 0 || Pass().BP.IsLevelChanged()) co_await NextFrame();
    if (!IsClosing()) EventWindow::BeginGuides();
}

void PassWindow::PushCounters(UICurrencyLayoutInfo layout, bool atOnce) {
    layout.Owner = this;
    CurrencyUtils::Push(layout, false, true, atOnce ? std::optional(0.f) : std::nullopt);
}

void PassWindow::PopCounters() { CurrencyUtils::TakeBack(this); }

// Icons in flight hold the screen; a chest needs the player's taps.
void PassWindow::OnRewardStart(const BaseEvent& event) {
    if (!IsOpen() || !Pass().BP.HasRaised(event)) return;
    if (event.Get<bool>(1)) _rewardBlocks.push_back(BlockInput());
    if (HidesForRewards()) StepAside();
}

void PassWindow::OnRewardEnd(const BaseEvent& event) {
    if (!Pass().BP.HasRaised(event)) return;
    if (event.Get<bool>(1) && !_rewardBlocks.empty()) _rewardBlocks.pop_back();
    if (HidesForRewards()) ComeBack();
}

void PassWindow::OnTrackViewed() {
    if (IsOpen() && !IsClosing() && Pass().CheckAutoPopSpecialOffer()) Pass().AutoPopSpecialOffer();
}

void PassWindow::OnClickPlay() {
    if (!HotelUtils::CanPlayLevel(ClientMgr::Instance().CurLevelId())) return;
    PopCounters();
    Dismiss();
    LevelObjWindow::Open(UIWindowType::PopupTip, Args{Value(true)});
}

Ref<Node> PassWindow::DoGuide(GuideShowType what) {
    if (what == GuideShowType::HelpButton) return Part("HelpButton");
    if (what == GuideShowType::StartButton) return Part("BtnNextGo/BtnNextGoToLevel");
    Node& anchor = Part("Guide");
    Vec2 place = _track->DoGuide(what);
    anchor.SetPosition({place.X, place.Y, anchor.Position().Z});
    return anchor;
}

}  // namespace Passes
