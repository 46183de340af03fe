/*
 * Builds the window of the growth fund once from the reward config and repaints it from the Model.
 * Awaking makes the rows and the line segments, and each opening then sets what is bought, what is
 * claimable and how far the player's level reaches. A purchase event repaints the offer while the
 * window stands. The tick closes the window as soon as the Model says that the fund can't be
 * shown, and closing has the red point and the button at home looked at again.
 */
#include "services/growth/UIController.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "guide/HotelWorldGuideManager.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "services/growth/UIOpenButtonController.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

namespace Growth {

constexpr auto WindowGuide = HotelWorldGuideStepEnum::WorldGuide_Growth;

WINDOW_CLASS_AT(UIController, UIController::Path)

static Ref<Node> MakePart(const char* path, Node& parent) {
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    return source ? &source->MakeIn(parent) : nullptr;
}

// The countdown begins before the window is made, as the window's timer reads RemainTime while it
// awakes. FirstOpen is read before it is set, so the tap event goes out only while the save has no
// opening noted.
Ref<UIController> UIController::Open() {
    Model::Instance().StartCountdown();
    auto window = UIManager::Instance().OpenWindow<UIController>(Path, UIWindowType::Normal);
    if (window) HotelWorldGuideManager::Instance().CheckGuide(WindowGuide, 0, window->Host());
    if (!Model::GetData().FirstOpen) ZovuzAD::SendGameEvent("GAME_EVENT_GROWTH_TAP_ICON");
    Model::GetData().FirstOpen = true;
    return window;
}

Ref<UIController> UIController::Get() {
    Ref<UIWindow> window = UIManager::Instance().GetOpenedWindowByPath(Path);
    return window ? window->Host().Get<UIController>() : nullptr;
}

// Past the last row made it gives none. That may come sooner than the end of the config, since
// MakeRows stops when its template can't be loaded.
Ref<Node> UIController::GetNode(size_t index) const { return index < _rows.size() ? &_rows[index]->Host() : nullptr; }

void UIController::GetReward() {
    if (!_rows.empty()) _rows.front()->Claim();
}

// --- Building -------------------------------------------------------------------------------------------------------

void UIController::PrivateAwake() {
    _content = FindObj("Root/Scroll View/Viewport/Content");
    OnClick("Root/closeBtn", {this, &UIController::OnClickClose});
    OnClick("Root/RightGroup/buyBtn", {this, &UIController::OnClickBuy});
    DebugUtil::Log("添加购买按钮事件");
    std::string price = Model::Instance().GetPrice();
    DebugUtil::Log("赋值价格：{0}", price);
    GetItem<Label>("Root/RightGroup/buyBtn/unpurchased/Text")->SetText(price);
    DebugUtil::Log("赋值完成");
    // RemainTime counts seconds and the countdown is fed a thousand times that: 90 seconds left
    // give 90000.
    Countdown::Start(*GetItem<Label>("Root/TimerGroup/TimerText"),
                     [] { return Model::Instance().RemainTime() * 1000; });
    MakeRows();
    MakeLines();
}

void UIController::AddEventListener() {
    AddEvent(EventEnum::HOTEL_PurchaseSuccess_Growth, {this, &UIController::ShowOffer});
}

void UIController::MakeRows() {
    for (const Row<Reward>& reward : Model::GetRewardConfig()) {
        // The rows already made decide the side: with 0 made the next goes to the top, with 1 to
        // the bottom, with 2 to the top again.
        bool isBelow = _rows.size() % 2 == 1;
        Ref<Node> row =
            MakePart("UI/TarvikUI/Growth/UIGrowthItem", *_content->Find(isBelow ? "BottomGroup" : "TopGroup"));
        if (!row) return;
        row->Name = Format("Reward{0}", reward->Id);
        row->Find("Stem")->SetAngle(isBelow ? 180 : 0);
        _rows.push_back(row->Add<UIItemNode>());
        _rows.back()->SetConfig(reward);
    }
}

// Segments come in pairs.
void UIController::MakeLines() {
    size_t rowCount = Model::GetRewardConfig().size();
    while (_segments.size() < rowCount) {
        Ref<Node> pair = MakePart("UI/TarvikUI/Growth/UIGrowthItemLine", *_content->Find("MiddleGroup"));
        if (!pair) return;
        for (const char* name : {"LineGroup1", "LineGroup2"}) _segments.push_back(pair->Find(name));
    }
    // Four rows take two pairs, thus four segments, but only three gaps lie between the rows. The
    // last segment would lead nowhere and is hidden.
    if (rowCount > 0 && rowCount % 2 == 0) _segments.back()->SetActive(false);
}

// --- Showing --------------------------------------------------------------------------------------------------------

void UIController::OnOpenWindow(const Args&) {
    if (_rows.size() != Model::GetRewardConfig().size()) DebugUtil::LogError("奖励数和UI节点数数量不一致");
    ShowOffer();
    ShowLines();
    // Scrolling to the player's level could move the first row out of view, so it is left out
    // while the guide can run.
    bool isGuided = HotelWorldGuideManager::Instance().CanDoGuide(WindowGuide, 0);  // that needs the first row
    if (!isGuided) StartRoutine(ScrollTo(Model::Instance().FindLevelIndex(Model::CurrentLevel())));
    // This must follow ShowOffer: the rows compare their status at the old ShowLevel with the
    // present one to find what was unlocked since the last opening.
    Model::GetData().ShowLevel = Model::CurrentLevel();
    Appear();
}

// Runs on opening and again on the purchase event. The rows are repainted too, because buying
// changes the status of those that were reached but not paid for.
void UIController::ShowOffer() {
    bool isBought = Model::Instance().IsBuy();
    Node& button = *FindObj("Root/RightGroup/buyBtn");
    button.Find("purchased")->SetActive(isBought);
    button.Find("unpurchased")->SetActive(!isBought);
    button.Get<Button>()->SetInteractable(!isBought);
    FindObj("Root/TimerGroup")->SetActive(!isBought);
    for (const Ref<UIItemNode>& row : _rows) row->SetNode();
}

// With the third row reached the index is 2, so segments 0 and 1 show as grown and the others as
// locked. Below the first row the index is -1 and all stay locked.
void UIController::ShowLines() {
    int reached = Model::Instance().FindLevelIndex(Model::CurrentLevel());
    for (int i = 0; i < int(_segments.size()); ++i) {
        _segments[i]->Find("Line")->SetActive(i < reached);
        _segments[i]->Find("LockLine")->SetActive(i >= reached);
    }
}

Routine UIController::ScrollTo(int index) {
    constexpr float placeInView = 0.4f;
    co_await EndOfFrame();  // for the layout
    if (index < 0 || index >= int(_rows.size())) co_return;
    float view = FindObj("Root/Scroll View/Viewport")->Size().X;
    // The row is to stand at 40% of the view's width. With a view of 1000 and a row at 1400, 1000
    // is scrolled. The clamp keeps that between 0 and the content's width less the view, and gives
    // 0 when the content is narrower than the view.
    float wanted = _rows[index]->Host().AnchoredPosition().X - placeInView * view;
    float scrolled = std::max(0.f, std::min(wanted, _content->Size().X - view));
    _content->SetAnchoredPosition({-scrolled, _content->AnchoredPosition().Y});
}

// IsClosing keeps Dismiss from being called again in each frame of the closing.
void UIController::Tick(float) {
    if (!IsClosing() && !Model::Instance().CanShow()) Dismiss();
}

void UIController::OnCloseWindow(bool) {
    Model::Instance().RedCheck();
    UIOpenButtonController::Refresh();
}

void UIController::OnClickBuy() {
    DebugUtil::Log("点击购买成长基金");
    PlayClickSound();
    if (!Model::Instance().CanShow() || Model::Instance().IsBuy()) return;
    DebugUtil::Log("点击购买成长基金1");
    Model::Instance().Purchase();
}

void UIController::OnClickClose() {
    PlayCancelSound();
    Dismiss();
}

}  // namespace Growth
