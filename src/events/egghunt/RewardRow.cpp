/*
 * Shows the record's found items as cells, and flies new ones into them. Receive opens a gap for
 * each item and waits for the flights; the caller then calls Refresh, which fills in the counts.
 * Both share _cells, where each count is the one last drawn, not a second record of what the
 * player has found.
 */
#include "events/egghunt/RewardRow.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Layout.h"
#include "events/egghunt/ItemCell.h"
#include "events/egghunt/Model.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"

namespace Easter2022 {

constexpr float FindFlightSeconds = 0.6f;

// Not as a reward, which would look for its counter: the player doesn't have it yet.
static void FlyFind(int itemId, Vec2 from, Vec2 to) {
    auto trail =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelEffects/vfx_FlyTrail_Star");
    // Landing only plays a sound; no count changes here.
    Action land = [] { CommonEvent::DispatchEvent(EventEnum::OnFlyStarOverAudio); };
    CommonEvent::DispatchEvent(EventEnum::OnFlyStarAudio);
    EffectManager::Instance().FlyObject(trail, HotelItemModel::GetItemSprite(itemId), from, to, FindFlightSeconds, land,
                                        {.Scale = 0.3f, .DelayDestroy = 1});
}

Node& RewardRow::CellOf(int itemId) {
    Ref<Node>& view = _cells[itemId].View;
    if (!view) view = MakeCell("RewardItem", Host());
    return *view;
}

void RewardRow::Refresh() {
    const StorageEaster2022& record = Model::Instance().GetData();
    // The count goes with the cell, so an item found again later starts from 0 and appears anew.
    std::erase_if(_cells, [&](auto& entry) {
        bool isGone = !record.CumulativeRewards.Has(entry.first);
        if (isGone) entry.second.View->Destroy();
        return isGone;
    });
    Host().SetActive(!record.CumulativeRewards.empty());
    for (auto [id, count] : record.CumulativeRewards) {
        Node& content = *CellOf(id).Find("Root");
        content.SetActive(true);
        // Set before the count is compared, since failing or reviving can change it while the
        // count stays the same.
        content.Find("No")->SetActive(Model::Instance().HasFailed());
        // Stores the new count and compares the old one: with 3 drawn and 5 in the record, this
        // draws 5 now and skips the cell next time.
        if (std::exchange(_cells[id].Count, count) == count) continue;
        ShowItem(content, {id, count});
        content.Get<Animator>()->Play("appear");
    }
}

Routine RewardRow::Receive(Rewards::Items items, Vec2 from) {
    constexpr float landingSeconds = 0.1f;
    Host().SetActive(true);
    // All cells have to exist before the layout is rebuilt, or a later one could shift the places
    // that earlier flights aim at.
    for (const ItemData& item : items) CellOf(item.Id);
    Layout::Rebuild(Host());
    for (const ItemData& item : items) FlyFind(item.Id, from, CellOf(item.Id).Position().Flat());
    co_await Seconds(FindFlightSeconds + landingSeconds);
}

}  // namespace Easter2022
