/*
 * Lays the rewards out as a row of cells and lets the player claim them. Cell 0 is the start and
 * cell i stands for reward i - 1, a mapping on which drawing, preview, scrolling and clicks all
 * rely. The cells are made once on waking, and opening the window or claiming a reward redraws
 * them. A claim goes through FishPoolRewardManager first and is then presented by a routine, which
 * sends a start and an end event. Between the two this window hides its content and the main
 * window shows itself.
 */
#include "meta/aquarium/window/UIFishPoolCollectReward.h"

#include <cmath>

#include "app/core/DebugUtil.h"
#include "engine/ui/Layout.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/tank/TankUtils.h"
#include "meta/aquarium/window/FishPoolMainWindow.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/texts/LocalizationManager.h"

namespace FishAndDeco {

WINDOW_CLASS_AT(UIFishPoolCollectReward, UIFishPoolCollectReward::Path)

std::vector<TipBoxItemInfo> ItemsOf(const Tables::FishPoolReward& reward) {
    // RewardList and CountList run in parallel, so CountList must be at least as long as
    // RewardList.
    std::vector<TipBoxItemInfo> items;
    for (size_t i = 0; i < reward.RewardList.size(); ++i)
        items.push_back({nullptr, reward.RewardList[i], reward.CountList[i]});
    return items;
}

// None for the start cell, and beyond the last one.
static RewardRow RewardOfCell(size_t index) {
    // With 3 rewards, indexes 1 to 3 give a row, while 0 and 4 give null. PrivateAwake uses that
    // null to stop adding cells, and RefreshCell uses it to spot the last one.
    const auto& rewards = FishConfigManager::Instance().GetPoolAllRewardConfigs();
    return index == 0 || index > rewards.size() ? nullptr : rewards[index - 1];
}

// Looks at the first item only, so RewardList must not be empty.
static bool BeginsWithOutfit(const Tables::FishPoolReward& reward) {
    return HotelItemModel::GetItemTypeById(reward.RewardList[0]) == eBoosterType::Fashion;
}

// Which child of a reward's widget shows it.
static std::string_view PictureOf(const Tables::FishPoolReward& reward) {
    // Several items are a box whatever their types; the type matters only for a single item.
    if (reward.RewardList.size() > 1) return "Box";
    switch (HotelItemModel::GetItemTypeById(reward.RewardList[0])) {
        case eBoosterType::Fashion: return "DressMask/Dress";
        case eBoosterType::Portrait:
        case eBoosterType::PortraitFrame: return "Portrait";
        case eBoosterType::FishPool: return "Bowl";
        default: return "Item";
    }
}

static void SetReward(Node& widget, const Tables::FishPoolReward& reward) {
    widget.Get<Label>("LevelText")->SetText(std::to_string(reward.CollectCount));
    widget.Find("vfx_BG")->SetActive(FishPoolRewardManager::Instance().IsRewardCanGain(reward.Id));
    // The name returned must match an entry of the list below exactly, since that comparison
    // switches one child on and the others off. A new picture has to be added in both places.
    std::string_view picture = PictureOf(reward);
    for (const char* path : {"Box", "DressMask/Dress", "Portrait", "Bowl", "Item"})
        widget.Find(path)->SetActive(path == picture);

    int itemId = reward.RewardList[0];
    // For a bowl the item's SubId is the id of the pool whose icon is drawn. Without such a pool
    // the image stays as it was.
    if (picture == "Bowl") {
        PoolRow pool = FishConfigManager::Instance().GetPoolConfig(HotelItemModel::GetItemConfigByID(itemId)->SubId);
        if (pool) widget.Get<Image>("Bowl/IconImage/Image")->SetSprite(PoolIcon(pool->ChoiceIcon));
    } else if (picture != "Box") {
        widget.Get<Image>(picture)->SetSprite(HotelItemModel::GetItemSprite(itemId, true));
        // The label is a child of "Item", so the count is seen only when that picture is the
        // active one.
        widget.Get<Label>("Item/CountText")->SetText(Format("x{0}", reward.CountList[0]));
    }
}

static void RefreshCell(Node& cell, size_t index) {
    const auto& rewards = FishPoolRewardManager::Instance();
    RewardRow reward = RewardOfCell(index), next = RewardOfCell(index + 1);
    cell.Name = reward ? std::to_string(reward->Id) : "null";
    cell.Find("Info/Start")->SetActive(!reward);
    cell.Find("Info/Special")->SetActive(reward && reward->IsSpecial);
    cell.Find("Info/Normal")->SetActive(reward && !reward->IsSpecial);
    cell.Find("Info/Check")->SetActive(reward && rewards.IsRewardGained(reward->Id));

    // The bar covers the stretch from this cell to the next, so the last cell has none.
    cell.Find("Progressbar")->SetActive(bool(next));
    if (next) {
        // With 10 collected for this cell, 15 for the next and a progress of 12, the bar stands at
        // 2 / 5 = 0.4. The start cell counts from 0. The minimum of 1 avoids a division by zero
        // when two rewards need the same count, and the clamp handles progress outside the
        // stretch.
        int from = reward ? reward->CollectCount : 0, span = std::max(next->CollectCount - from, 1);
        cell.Get<Slider>("Progressbar")->SetValue(Clamp01(float(rewards.GetCurrentProgress() - from) / float(span)));
    }
    if (!reward) return;

    // Only the variant switched on above is filled in.
    Node& look = *cell.Find(reward->IsSpecial ? "Info/Special" : "Info/Normal");
    look.Find("TitleGroup")->SetActive(rewards.IsRewardCanGain(reward->Id));
    look.Find("BGGroup/BG2")->SetActive(BeginsWithOutfit(*reward));
    SetReward(*look.Find("UIFishPoolReward"), *reward);
}

void UIFishPoolCollectReward::PrivateAwake() {
    _scroll = GetItem<ScrollRect>("Shop/MainGroup/ScrollView");
    _scroll->Changed.Add({this, &UIFishPoolCollectReward::ShowPreview});
    BindClick("Shop/CloseButton", {this, &UIFishPoolCollectReward::Close});

    // The cell already in the layout becomes the start cell and the template for the copies.
    _cells = {_scroll->Content->Find("UIFishPoolCell")};
    while (RewardOfCell(_cells.size())) _cells.push_back(_cells[0]->CopyTo(*_scroll->Content));
    // The start cell gets no click handler, so OnCellClick can count on a reward being there.
    for (size_t i = 1; i < _cells.size(); ++i) BindClick(_cells[i], {this, [this, i](Node&) { OnCellClick(i); }});
}

void UIFishPoolCollectReward::AddEventListener() {
    AddEvent(EventEnum::FISH_POOL_REWARD_START, {this, [this](const BaseEvent&) { StepAside(true); }});
    AddEvent(EventEnum::FISH_POOL_REWARD_END, {this, [this](const BaseEvent&) { StepAside(false); }});
}

void UIFishPoolCollectReward::OnOpenWindow(const Args&) {
    RefreshTrack();
    FocusToNextReward();
    FishPoolMainWindow::AnimHide();
}

void UIFishPoolCollectReward::OnCloseWindow(bool destroy) {
    FishPoolMainWindow::AnimShow();
    FishPoolUIWindow::OnCloseWindow(destroy);
}

void UIFishPoolCollectReward::RefreshTrack() {
    // Order matters: the layout is rebuilt before ShowPreview measures where the cells lie.
    for (size_t i = 0; i < _cells.size(); ++i) RefreshCell(*_cells[i], i);
    Layout::Rebuild(*_scroll->Content);
    ShowPreview();
}

// The nearest special reward that is still beyond the right edge; failing that, the last one.
void UIFishPoolCollectReward::ShowPreview() {
    const Node& view = _scroll->Window();
    size_t shown = _cells.size() - 1;
    // Walks from the right end towards the view and stops at the first cell whose left edge is
    // inside it. With 9 rewards, specials at 4 and 8 and cell 3 the last in view, shown goes 9, 8,
    // 4. Cell 0 is left out because it has no reward to ask.
    for (size_t i = shown; i > 0; --i) {
        if (view.ToLocal(_cells[i]->Position()).X - _cells[i]->Size().X / 2 < view.Area().Right()) break;
        if (RewardOfCell(i)->IsSpecial) shown = i;
    }
    if (RewardRow reward = RewardOfCell(shown)) SetReward(*FindObj("Shop/LeftContent/UIFishPoolReward"), *reward);
}

void UIFishPoolCollectReward::FocusToNextReward() {
    RewardRow next = FishPoolRewardManager::Instance().GetNextRewardConfig();
    // The id serves as the cell index, which fits while ids count from 1 in list order.
    FocusToReward(next ? next->Id : -1);
}

void UIFishPoolCollectReward::FocusToReward(int index) {
    constexpr float Seconds = 0.5f;
    // A negative index turns into a huge unsigned number, so the minimum picks the last cell.
    const Node& cell = *_cells[std::min(size_t(index), _cells.size() - 1)];
    float x = _scroll->Window().Size().X / 2 - cell.LocalPosition().X;
    // The leftmost card is seen whole.
    const float width = cell.Size().X, edge = width / 2 - _cells[0]->LocalPosition().X;
    // Centres the cell, then snaps to whole cards. With width 200, edge 0 and x = -650, the
    // quotient -3.25 rounds to -3 and x becomes -600. The clamp keeps the content from scrolling
    // past either end, and the inner maximum keeps its lower bound from rising above 0.
    x = std::clamp(std::round((x - edge) / width) * width + edge, -std::max(_scroll->Hidden().X, 0.f), 0.f);
    _focusing.Kill();
    _focusing = Tween::MoveAnchored(*_scroll->Content, {x, 0}, Seconds, {1, 0});
}

// --- Claiming -------------------------------------------------------------------------------------------------------

void UIFishPoolCollectReward::OnCellClick(size_t index) {
    Ferrunkit::DebugUtil::Log("OnClick cell {0}", index);
    auto& rewards = FishPoolRewardManager::Instance();
    RewardRow reward = RewardOfCell(index);
    // GetReward is called only for a reward that can be gained. If it refuses, the tap falls
    // through to the tip below.
    if (rewards.IsRewardCanGain(reward->Id) && rewards.GetReward(reward->Id)) {
        RefreshTrack();
        // The position is taken now, before the cells are hidden for the flight.
        StartRoutine(Present(reward, _cells[index]->Position().Flat()));
        return;
    }
    std::string text = rewards.IsRewardGained(reward->Id)
                           ? Localized("UI_Fishaward_Title3")
                           : Localized("UI_Fishaward_Title4", reward->CollectCount - rewards.GetCurrentProgress());
    bool isBox = reward->RewardList.size() > 1;
    TipBoxWithRewardController::ShowTip(text, isBox ? ItemsOf(*reward) : std::vector<TipBoxItemInfo>(), _cells[index]);
}

Routine UIFishPoolCollectReward::Present(RewardRow reward, Vec2 from) {
    constexpr float MakingRoom = 0.3f, FlightSeconds = 0.7f;
    const std::vector<int> items(reward->RewardList.begin(), reward->RewardList.end());
    const std::vector<int> counts(reward->CountList.begin(), reward->CountList.end());
    if (items.size() == 1 && BeginsWithOutfit(*reward)) co_return;  // the wallet shows it

    // From here on each path must lead to the end event, or the shop stays hidden. Where a window
    // or a flight can't start, end is called directly.
    CommonEvent::DispatchEvent(EventEnum::FISH_POOL_REWARD_START);
    co_await TaskUtil::DelaySecond(MakingRoom);
    const Action end = [] { CommonEvent::DispatchEvent(EventEnum::FISH_POOL_REWARD_END); };
    if (items.size() > 1) {
        if (!ListGiftBagController::Open(items, counts, ChestType::Blue, end)) end();
        co_return;
    }
    // Looked up after the wait, since the main window may be gone by then.
    auto main = FishPoolMainWindow::Get();
    if (!main || !EffectManager::Instance().FlyRewards(items[0], counts[0], from, main->GetFlyPos(items[0]),
                                                       FlightSeconds, end)) {
        end();
    }
}

// While a reward is shown, the main window's buttons are there for it to fly to.
void UIFishPoolCollectReward::StepAside(bool aside) {
    GetItem<Mask>("Mask")->ShowsGraphic = !aside;
    FindObj("Shop")->SetActive(!aside);
    if (aside) return FishPoolMainWindow::AnimShow();
    FishPoolMainWindow::AnimHide();
}

}  // namespace FishAndDeco
