#include "events/fashiongift/UIMain.h"

#include <algorithm>
#include <cmath>

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "events/fashiongift/UIGiftCell.h"
#include "player/flights/CurrencyUtils.h"
#include "services/store/StoreModel.h"

namespace EventFashionGift {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

static float ScaleAt(float distance) {
    constexpr float near = 200, far = 500, smallest = 0.7f;
    return std::lerp(1.f, smallest, std::clamp((distance - near) / (far - near), 0.f, 1.f));
}

UIMain::UIMain() : EventWindow(Model::Instance()) {}

void UIMain::Bind() {
    _scroll = GetItem<ScrollRect>("Root/Scroll View");
    _scroll->Changed.Add({this, [this](Vec2) { OnScrollChanged(); }});
    OnButton("Root/Button", {this, &UIMain::OnClickButton});
    OnButton("Root/Navagation/Left", [this] { Step(-1); });
    OnButton("Root/Navagation/Right", [this] { Step(1); });
}

void UIMain::AddEventListener() {
    AddEvent(EventEnum::FashionGiftPurchaseSuccess, {this, [this](const BaseEvent&) { DismissNow(); }});
}

void UIMain::Show(const Args&) {
    if (_giftCells.empty() && Event().IsActivityOpened()) MakeCells();
    OnScrollChanged();
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::Diamond,
                         .LayoutSortingOrder = GetComponent<Canvas>()->Order() + 1,
                         .LayoutSpacing = 5,
                         .CurrencyPadding = LayoutGroup::Edges{.Left = 100, .Top = 10},
                         .CurrencyChildAlignment = Vec2{0, 1},
                         .Owner = this});
}

void UIMain::OnCloseWindow(bool destroy) {
    CurrencyUtils::TakeBack(this);
    if (destroy) Model::ReleaseRes();
}

void UIMain::MakeCells() {
    Node& content = *_scroll->Content;
    for (const auto& gift : Model::Instance().GetGiftList()) {
        Node& cell = FindObj(gift->Fashion1 && gift->Fashion2 ? "Gift_2" : "Gift_1", &content)->CopyTo(content);
        cell.Name = Format("Pack{0}", gift->Id);
        cell.SetActive(true);
        _giftCells.push_back(cell.Add<UIGiftCell>());
        _giftCells.back()->Init(gift);
    }
    Layout::Rebuild(content);
    content.SetLocalPosition(content.LocalPosition() - Vec3{OffCentre(0), 0, 0});
}

// --- The carousel ---------------------------------------------------------------------------------------------------

float UIMain::OffCentre(int index) const {
    return _giftCells[size_t(index)]->Host().PlacementIn(_scroll->Host()).Origin.X;
}

void UIMain::OnScrollChanged() {
    int nearest = -1;
    for (int i = 0; HasCell(i); ++i) {
        float distance = std::abs(OffCentre(i));
        _giftCells[size_t(i)]->Host().SetLocalScale(ScaleAt(distance));
        if (nearest < 0 || distance <= std::abs(OffCentre(nearest))) nearest = i;
    }
    if (std::exchange(_focusedCellIdx, nearest) != nearest) OnCellFocusChanged();
}

void UIMain::OnCellFocusChanged() {
    FindObj("Root/Navagation/Left")->SetActive(HasCell(_focusedCellIdx - 1));
    FindObj("Root/Navagation/Right")->SetActive(HasCell(_focusedCellIdx + 1));
    int shopId = Model::Instance().GetBundle(_giftCells[size_t(_focusedCellIdx)]->GetGift())->ShopItemId;
    GetItem<Label>("Root/Button/Text")->SetText(StoreModel::Instance().GetPriceString(shopId));
}

void UIMain::OnLateFrame() {
    constexpr float slack = 5, speed = 1600;
    bool isMoving = _scroll->Velocity().X != 0 || Input::Instance().PrimaryHeld() || _autoScroll.Running();
    if (isMoving || !HasCell(_focusedCellIdx)) return;
    float distance = std::abs(OffCentre(_focusedCellIdx));
    if (distance > slack) ScrollToCellIndex(_focusedCellIdx, distance / speed);
}

void UIMain::Step(int cells) {
    constexpr float seconds = 0.5f;
    if (!_autoScroll.Running() && HasCell(_focusedCellIdx + cells)) ScrollToCellIndex(_focusedCellIdx + cells, seconds);
}

void UIMain::ScrollToCellIndex(int index, float seconds) {
    Node& content = *_scroll->Content;
    _scroll->Stop();
    _autoScroll = Tween::MoveLocal(content, content.LocalPosition() - Vec3{OffCentre(index), 0, 0}, seconds);
}

void UIMain::OnClickButton() {
    Ferrunkit::DebugUtil::Log("OnClickButton");
    if (HasCell(_focusedCellIdx)) Model::Instance().Purchase(_giftCells[size_t(_focusedCellIdx)]->GetGift());
}

}  // namespace EventFashionGift
