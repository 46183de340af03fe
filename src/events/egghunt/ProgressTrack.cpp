/*
 * Draws the levels as a scrolling track and moves the view from the progress the player last saw
 * to what the model holds now. Build has to run first, since the rest works on the items and the
 * scroll view it sets up. CatchUp then empties the waiting chests one by one through OpenChest,
 * which changes the record before it shows the finds flying to the row. Between those openings
 * OnFrame picks the chest to show from the scroll position, and ShowChest remembers it for the
 * tip.
 */
#include "events/egghunt/ProgressTrack.h"

#include <algorithm>

#include "engine/ui/Layout.h"
#include "events/egghunt/ItemCell.h"
#include "events/egghunt/Model.h"
#include "events/egghunt/RewardRow.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/tips/TipBox.h"

namespace Easter2022 {

constexpr float StepSeconds = 0.6f, FirstGlideSeconds = 3, ShakeSeconds = 2;
constexpr const char* ChestNode = "Awards/BonusBox";

void ProgressTrack::Build() {
    const HuntTables& tables = Model::Instance().Tables();
    _scroll = Host().Get<ScrollRect>("LevelGroup/Scroll View");
    _box = Host().Find(ChestNode)->Add<Activity::ChestBox>();
    // Level 0, the start, has an item too, so a ProgressCount of 10 makes 11. They are made from
    // the top level down because the first child stands highest, while _items stays indexed by
    // level.
    _items.resize(tables.ProgressCount() + 1);
    for (int level = tables.ProgressCount(); level >= 0; --level) MakeLevelItem(tables.GetConfigByProgress(level));
    Layout::Rebuild(*_scroll->Content);
    UpdateLevelItems();
}

void ProgressTrack::MakeLevelItem(const Levels& level) {
    Node& item = MakeCell("UIMainLevelItem", *_scroll->Content);
    item.Get<Label>("Count")->SetText(std::to_string(level.Level));
    for (const Ref<Node>& look : item.Find("Looks")->Children()) {
        look->SetActive(look->Name == std::to_string(level.LevelBG));
    }
    item.Find("Chest")->SetActive(HasChest(level));
    // A ChestShow outside this range keeps the sprite the cell came with, and is never cast to
    // ChestType.
    if (HasChest(level) && level.ChestShow >= 0 && level.ChestShow <= int(ChestType::Purple)) {
        item.Get<Image>("Chest")->SetSprite(GiftBagOpenController::GetChestSprite(ChestType(level.ChestShow)));
    }
    _items[level.Level] = item;
}

void ProgressTrack::UpdateLevelItems() {
    static constexpr std::pair<LevelState, const char*> parts[] = {
        {LevelState::NotClaim, "NotClaim"}, {LevelState::CanClaim, "CanClaim"}, {LevelState::Claimed, "Claimed"}};
    for (int level = 0; level < int(_items.size()); ++level) {
        LevelState state = Model::Instance().GetLevelState(level);
        for (const Ref<Node>& look : _items[level]->Find("Looks")->Children()) {
            // LevelState::None matches no part, so such a level shows none of the three.
            for (auto [shownIn, name] : parts) look->Find(name)->SetActive(state == shownIn);
        }
    }
}

// --- Scrolling ------------------------------------------------------------------------------------------------------

float ProgressTrack::DepthOf(int level) const {
    // With 11 items 100 high and 10 apart, level 8 has two above it and a depth of 100 + 2 * 110 =
    // 320; level 0 comes to 1200.
    int above = std::clamp(int(_items.size()) - 1 - level, 0, int(_items.size()) - 1);
    float height = _items.front()->Size().Y, spacing = _scroll->Content->Get<RowLayout>()->Spacing.Y;
    return height + float(above) * (height + spacing);
}

// The level stands at the foot of the window, unless the track ends before.
float ProgressTrack::AimAt(int level) {
    constexpr float frame = 6;
    float depth = DepthOf(level), window = _scroll->Window().Size().Y;
    Node& arrow = *Host().Find("LevelGroup/Arrow");
    // In a window 800 high, a depth of 1200 puts the arrow at -806 and the content at 400. A depth
    // of 320 puts them at -326 and 0, as the track can't scroll above its top.
    arrow.SetAnchoredPosition({arrow.AnchoredPosition().X, -frame - std::min(depth, window)});
    return std::max(depth - window, 0.f);
}

Routine ProgressTrack::ScrollTo(int level, float seconds, Ease ease) {
    // Neither the scroll view's own motion nor an earlier glide may go on, or two would move the
    // content at once. The arrow jumps to its new place in AimAt, before the content glides there.
    _scroll->Stop();
    _glide.Kill();
    _glide = Tween::MoveAnchored(*_scroll->Content, {0, AimAt(level)}, seconds).SetEase(ease);
    co_await _glide.Ended();
}

Routine ProgressTrack::CatchUp(Ref<RewardRow> rewards) {
    Model& model = Model::Instance();
    // Before the first egg round there is nothing to catch up on: the view glides down to the
    // start, and the first guide waits until it has arrived.
    if (model.Progress() == 0 && model.IsNextFree(TicketType::Egg)) {
        model.ViewProgress();
        co_await ScrollTo(0, FirstGlideSeconds, Ease::InOutSine);
        co_return co_await model.DoCheckGuide(Model::Guide1);
    }
    _scroll->Stop();
    // Starts where the player last left off, without a glide. The loop below ends only because
    // OpenChest empties the chest that GetRewardFirst has just given.
    _scroll->Content->SetAnchoredPosition({0, AimAt(model.ProgressViewed())});
    while (Row<Levels> chest = model.GetRewardFirst()) co_await OpenChest(chest, rewards);
    if (model.ProgressViewed() == model.Progress()) co_return;
    model.ViewProgress();
    UpdateLevelItems();
    co_await ScrollTo(model.Progress(), StepSeconds, Ease::InSine);
}

// Of several chests that wait, only the last one takes its time.
Routine ProgressTrack::OpenChest(Row<Levels> chest, Ref<RewardRow> rewards) {
    Model& model = Model::Instance();
    ShowChest(chest);
    // Keeps OnFrame from putting another chest in the box while the content scrolls under it.
    _isOpening = true;
    _box->PlayAnim("shake");
    StartRoutine(ScrollTo(chest->Level, StepSeconds, Ease::InSine));
    if (chest->Level == model.GetSavePoint()) co_await Seconds(ShakeSeconds);

    _box->PlayAnim("open");
    // Set by hand so that ShowChest finds nothing changed once the record says Claimed, and
    // doesn't set the look again over the opening animation.
    _isShownOpen = true;
    model.EmptyChest(*chest);
    UpdateLevelItems();
    // The record already holds these items. The row gets their counts only from the Refresh after
    // the flight, so that numbers appear when the items land.
    co_await rewards->Receive(ItemsOf(*chest), _box->Host().Position().Flat());
    rewards->Refresh();
    _isOpening = false;
}

// --- The chest above it ---------------------------------------------------------------------------------------------

// At the top of the track the last one; else the lowest that is neither passed nor below the window.
Row<Levels> ProgressTrack::GetNextShowReward() const {
    const Model& model = Model::Instance();
    float scrolled = _scroll->Content->AnchoredPosition().Y - 1, height = _items.front()->Size().Y;
    for (const Row<Levels>& chest : model.Tables().Chests()) {
        // Compares the top edge of the item with the foot of the window. The loop takes the first
        // match, so Chests() has to run from the lowest level up.
        bool isInSight = DepthOf(chest->Level) - height < scrolled + _scroll->Window().Size().Y;
        if (scrolled >= height && isInSight && chest->Level >= model.ProgressViewed()) return chest;
    }
    return model.Tables().Chests().back();
}

void ProgressTrack::OnFrame() {
    if (_box && !_isOpening && Model::Instance().Entity()) ShowChest(GetNextShowReward());
}

void ProgressTrack::ShowChest(const Row<Levels>& chest) {
    bool isOpen = Model::Instance().GetBoxStatus(chest->Level) == BoxState::Claimed;
    // OnFrame comes here each frame, so the box is touched only when the chest or its state is
    // another.
    if (chest == _shownChest && isOpen == _isShownOpen) return;
    _shownChest = chest;
    _isShownOpen = isOpen;
    _box->SetLook(chest->ChestShow);
    _box->ShowOpen(isOpen);
    Host().Get<Label>("Awards/LevelItem/Count")->SetText(std::to_string(chest->Level));
}

void ProgressTrack::ShowChestTip() {
    if (!_shownChest) return;
    std::vector<TipBoxItemInfo> tips;
    for (const ItemData& item : ItemsOf(*_shownChest)) tips.push_back({.ItemId = item.Id, .ItemCount = item.Count});
    TipBoxItemsController::ShowTip("", tips, Host().Find("Awards/Node"), TipBoxItemsController::TipBoxItemDir::Right,
                                   {-55, -135});
}

}  // namespace Easter2022
