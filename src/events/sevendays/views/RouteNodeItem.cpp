/*
 * Puts a reward box on those points of the car's route that still have one to give, and plays the
 * handing out of what it holds. A RouteNodeItem finds its table row by the name of its scene node,
 * and makes a RewardBoxItem if the row names a box and the car hasn't come that far. The box keeps
 * its score and its tip, and asks the window for the car's score whenever the tip opens. Init has
 * to succeed before the rest is used, as the other methods read the row it found.
 */
#include "events/sevendays/views/RouteNodeItem.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "engine/ui/Graphic.h"
#include "events/sevendays/views/Popups.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"

namespace SevenDaysCarnival {

// --- A box ----------------------------------------------------------------------------------------------------------

void RewardBoxItem::Init(UICarnivalMain& window, const Table::RoteNodeInfos& node, bool tipIsAbove) {
    _window = window;
    _needScore = node.Score;
    Ref<Node> looks = Host().Find("BoxBG");
    // The looks are siblings named like the table's boxes: with BoxName "Box1" the child "Box1"
    // stays on and the others go off.
    for (const Ref<Node>& look : looks->Children()) look->SetActive(look->Name == node.BoxName);
    _tips = looks->Find(tipIsAbove ? "Tips" : "Tips1");
    InitTips(node);
    window.BindClick(looks, {this, [this](Node&) { ShowTips(true); }});
}

void RewardBoxItem::InitTips(const Table::RoteNodeInfos& node) {
    constexpr size_t cells = 5;
    Rewards::Items items = Rewards::Of(node.RewardIds, node.RewardCounts);
    // With two items, cells 0 and 1 are filled and 2 to 4 are switched off.
    for (size_t i = 0; i < cells; ++i) {
        Node& cell = *_tips->Find("Content/RewardCell_" + std::to_string(i));
        cell.SetActive(i < items.size());
        if (i >= items.size()) continue;
        cell.Get<Image>("IconImage")->SetSprite(HotelItemModel::GetItemSprite(items[i].Id));
        cell.Get<Label>("CountText")->SetText(std::to_string(items[i].Count));
    }
}

void RewardBoxItem::ShowTips(bool autoHide) {
    constexpr float shownSeconds = 3;
    // Ends the hide timer of an earlier tap. Without this, a second tap after 2 seconds would see
    // its tip vanish 1 second later.
    StopRoutines();
    // This hides the tip of this box too, so it has to come before SetActive(true).
    _window->HideAllRewardTips();
    // A box at 120 with the car at 90 lacks 30; with the car at 150 the difference of -30 becomes
    // 0.
    int lacking = std::max(_needScore - _window->CarActorScore(), 0);
    _tips->Get<Label>("Content/Text")->SetText(Format(Localized("UI_carnival_desc_19"), lacking));
    _tips->SetActive(true);
    if (autoHide) StartRoutine(CommonUtils::DelayWork(shownSeconds, {this, &RewardBoxItem::HideTips}));
}

void RewardBoxItem::HideTips() { _tips->SetActive(false); }
bool RewardBoxItem::TpsIsShow() const { return _tips->IsActive(); }

// --- A node ---------------------------------------------------------------------------------------------------------

bool RouteNodeItem::Init(UICarnivalMain& window) {
    _row = Carnival().Tables().RoteNodeInfosList.First(&Table::RoteNodeInfos::RouteNodeName, Host().Name);
    if (!_row) return false;
    // A point without a box is still a valid part of the route, hence true. The car's own point
    // counts as passed, so its box isn't made again.
    if (_row->BoxName.empty() || Carnival().ArrivedRouteNodeId() >= Id()) return true;

    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    _box = resources.LoadResource<Template>("UI/EventBPCarnival2022/BPRewardBox")->MakeIn(Host()).Add<RewardBoxItem>();
    // A point below the middle of the view gets its tip above it, one in the upper half gets the
    // other.
    _box->Init(window, *_row, window.ViewPos(Host()).Y < 0);
    return true;
}

bool RouteNodeItem::IsRewardBoxShow() const { return _box && _box->Host().IsOn(); }

void RouteNodeItem::HideBox() {
    if (_box) _box->Host().SetActive(false);
}

static bool IsWorn(const ItemData& item) {
    eBoosterType kind = HotelItemModel::GetItemTypeById(item.Id);
    return kind == eBoosterType::Fashion || kind == eBoosterType::Portrait || kind == eBoosterType::PortraitFrame;
}

// A null window counts as closed, so the sequence goes on at once instead of hanging.
static Routine UntilClosed(Ref<UIWindow> window) {
    while (window && window->IsOpen()) co_await NextFrame();
}

// What is worn comes after the box, each in a window of its own.
Routine RouteNodeItem::ShowSendReward() {
    using BoxWindow = CarnivalSpecialGiftBagOpenController;
    const Rewards::Items items = Rewards::Of(_row->RewardIds, _row->RewardCounts);
    Rewards::Items boxed = items;
    // Filters the copy, as the loop below still needs the worn items from the full list.
    std::erase_if(boxed, IsWorn);
    if (!boxed.empty()) {
        int type = _row->BoxName == "Box1" ? BoxWindow::GreenType : BoxWindow::YellowType;
        co_await UntilClosed(BoxWindow::Open(type, boxed));
    }
    for (const ItemData& item : items) {
        if (!IsWorn(item)) continue;
        Ref<UIWindow> window = UIManager::Instance().OpenWindow(UINameConst::UIPurchaseFashion, {item.Id});
        co_await UntilClosed(window);
    }
    // Switches the box off but keeps the reference, so HasReward stays true while IsRewardBoxShow
    // turns false.
    HideBox();
}

}  // namespace SevenDaysCarnival
