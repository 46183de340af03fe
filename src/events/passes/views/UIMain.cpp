#include "events/passes/views/UIMain.h"

#include "app/buses/EventEnum.h"
#include "engine/ui/Canvas.h"
#include "events/passes/BiUtils.h"
#include "events/passes/rank/PassBoard.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/EffectManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace Passes {

Ref<UIMain> UIMain::Open(TaskPass& pass) {
    auto window = pass.Open<UIMain>(pass.Descriptor.Path("UIMain"), UIWindowType::Normal);
    if (!window) return nullptr;
    pass.Join();
    pass.ReportMainShown();
    return window;
}

Ref<UIMain> UIMain::Get(const TaskPass& pass) {
    return UIManager::Instance().GetOpenedWindowByPath<UIMain>(pass.Descriptor.Path("UIMain"));
}

void UIMain::Bind() {
    PassWindow::Bind();
    OnButton("Root/Content/TabGroup/Button1", [this] { ChangeTab(Tab::BattlePass); });
    OnButton("Root/Content/TabGroup/Button2", [this] { ChangeTab(Tab::BattleTask); });
    OnClick("Root/Content/Rank/Icon", {this, &UIMain::OnClickRank});
}

void UIMain::AddEventListener() {
    PassWindow::AddEventListener();
    AddEvent(EventEnum::BattleTaskOnViewed, {this, &UIMain::OnTasksViewed});
    AddEvent(EventEnum::BattlePassOnPurchaseSuccess, {this, &UIMain::OnPurchaseSuccess});
}

void UIMain::Show(const Args& args) {
    PassWindow::Show(args);
    TaskPass& pass = Pass();
    Part("Rank").SetActive(pass.Descriptor.HasBoard());
    bool isGuideDue =
        pass.IsActivityOpened() && HotelWorldGuideManager::Instance().CanDoGuide(pass.Descriptor.Guide(2), 0);
    ChangeTab(pass.BT.IsAnyTaskFinished() || isGuideDue ? Tab::BattleTask : Tab::BattlePass);
}

void UIMain::OnAppeared() {
    TaskPass& pass = Pass();
    if (!pass.Descriptor.Windows.IsPlain) {
        EffectManager::Instance().SetInjectFlyDestFunc([close = Ref(Part("BGGroup/CloseButton"))](int) {
            return close ? std::optional(close->Position().Flat()) : std::nullopt;
        });
    }
    if (!pass.Descriptor.HasBoard()) return;
    BiUtils::SendRankIconShow(pass.Descriptor);
    _rankTip.Stop();
    bool chestWaits = pass.Board().CanGainRankRewards() && !pass.Board().IsGainRankReward();
    if (chestWaits) _rankTip = StartRoutine(ShowRankRewardTip());
}

void UIMain::OnCloseWindow(bool destroy) {
    if (!Pass().Descriptor.Windows.IsPlain) EffectManager::Instance().ClearInjectFlyDestFunc();
    _tab = Tab::None;
    PassWindow::OnCloseWindow(destroy);
}

// --- Tabs -----------------------------------------------------------------------------------------------------------

void UIMain::ChangeTab(Tab tab) {
    Tab before = std::exchange(_tab, tab);
    if (before == tab) return;
    bool showsTrack = tab == Tab::BattlePass;
    if (!Pass().Descriptor.Windows.IsPlain) {
        ShowCounters(showsTrack, before == Tab::None);
        Part("BPComExp").SetActive(!showsTrack);
    }
    Part("TabGroup/Button1").SetActive(!showsTrack);
    Part("TabGroup/Button2").SetActive(showsTrack);
    Part("TabGroup/Label1H").SetActive(showsTrack);
    Part("TabGroup/Label2H").SetActive(!showsTrack);
    Part("BPComMain").SetActive(showsTrack);
    Part("BTComMain").SetActive(!showsTrack);
    if (showsTrack) return Track().UpdateState();
    if (!_tasks) _tasks = Part("BTComMain").Add<BattleTask::BTComMain>(Pass().BT);
    _tasks->UpdateState(true);
}

// Those of home go at once as the window opens: while they slide out, the others can't take their places.
void UIMain::ShowCounters(bool hasCurrencies, bool atOnce) {
    constexpr float spacing = 36;
    constexpr LayoutGroup::Edges margins{.Left = 70, .Top = 30};
    PushCounters(
        {.CurrencyType = hasCurrencies ? TopCurrencyType::Coin | TopCurrencyType::Diamond : TopCurrencyType::None,
         .LayoutSortingOrder = GetComponent<Canvas>()->Order() + 1,
         .LayoutSpacing = spacing,
         .CurrencyPadding = margins},
        atOnce);
}

Ref<Node> UIMain::GetTabRT(Tab tab) const {
    std::string number = tab == Tab::BattlePass ? "1" : "2";
    return Part(tab == _tab ? "TabGroup/Label" + number + "H" : "TabGroup/Button" + number);
}

Ref<BattleTask::BTCellTask> UIMain::GetTaskCell(BattleTask::TaskType type, size_t index) const {
    return _tasks ? _tasks->GetTaskCell(type, index) : nullptr;
}

Ref<Node> UIMain::DoGuide(BattlePass::GuideShowType what) {
    if (what == BattlePass::GuideShowType::RankButton) return Part("Rank/Icon");
    ChangeTab(Tab::BattlePass);
    return PassWindow::DoGuide(what);
}

void UIMain::OnTasksViewed() {
    if (IsOpen() && !IsClosing() && Pass().BP.IsLevelChanged()) ChangeTab(Tab::BattlePass);
}

void UIMain::OnPurchaseSuccess(const BaseEvent& event) {
    if (IsOpen() && !IsClosing() && Pass().BP.HasRaised(event)) ChangeTab(Tab::BattlePass);
}

void UIMain::OnClickBuy() {
    PlayClickSound();
    Pass().BP.SetStatus(BattlePass::BpStatus::Golden, true);
}

// --- The board ------------------------------------------------------------------------------------------------------

void UIMain::OnClickRank() {
    PlayCancelSound();
    BiUtils::SendRankIconClick(Pass().Descriptor);
    _rankTip.Stop();
    Pass().Board().OpenWindow();
}

static bool IsOnTop(const UIWindow& window) {
    using namespace UINameConst;
    return UIManager::Instance().OnlyThisUIOpen({window.WindowName, UIMainGroup, UIDecorationMain, UICurrencyGroup});
}

Routine UIMain::ShowRankRewardTip() {
    constexpr float shownSeconds = 5, everySeconds = 8;
    constexpr int below = -20;
    while (true) {
        if (IsOnTop(*this)) {
            TipBoxController::ShowTipTop(Localized("UI_battlepass_notice_rank"), Part("Rank/Icon"), 0, below,
                                         shownSeconds);
        }
        co_await Seconds(everySeconds);
    }
}

}  // namespace Passes
