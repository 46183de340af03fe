/*
 * Finds the picture of an item and puts it, with the item's effect, on an icon. GetItemSprite
 * first settles which item lends its picture, then loads the sprite and, when it was given an
 * image, fills it and calls ShowItemEffect on the image's node.
 */
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/ItemIds.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "player/HotelUtils.h"
#include "player/Whereabouts.h"
#include "player/wallet/HotelItemModel.h"

using Ferrunkit::DebugUtil;

// The item whose pictures are shown for this one.
static Row<HotelItemConfig> PicturedItem(int itemId) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    if (!item) DebugUtil::LogError("GetItemSprite null itemID {0}", itemId);
    // The highest world's coin has no fixed picture: it borrows that of the coin of the furthest
    // world the player has reached.
    if (!item || itemId != ItemId::HighestWorldCoin) return item;

    int worldId = Whereabouts::Instance().MaxWorldID();
    auto world = WorldConfigModel::GetConfigWorld(worldId);
    if (!world) {
        DebugUtil::LogError("WorldCfg null {0}", worldId);
        return nullptr;
    }
    auto coin = HotelItemModel::GetItemConfigByID(world->CoinId);
    if (!coin) DebugUtil::LogError("ItemConfig null {0}", world->CoinId);
    return coin;
}

SpritePtr HotelItemModel::GetItemSprite(int itemId, bool useSmall, Image* image) {
    auto item = PicturedItem(itemId);
    if (!item) return nullptr;
    SpritePtr sprite = HotelUtils::GetCommonSprite(useSmall ? item->ImageSmall : item->Image);
    if (image) {
        image->SetSprite(sprite);
        // The effect goes by the id that was asked for, not by the item whose picture is borrowed.
        ShowItemEffect(image->Host(), itemId);
    }
    return sprite;
}

void HotelItemModel::ShowItemEffect(const Ref<Node>& icon, int itemId) {
    constexpr const char* holderName = "Items_Effect";
    constexpr float drawnForWidth = 138;
    if (!icon) return;
    // The holder is found again by its name, so an icon that is filled repeatedly keeps a single
    // one.
    Ref<Node> holder = icon->Find(holderName);
    if (!holder) holder = icon->AddChild(holderName);
    // Effects are drawn for an icon 138 wide; on one that is 69 wide they are shown at half size.
    holder->SetLocalScale(icon->Size().X / drawnForWidth);
    holder->SetLocalPosition(icon->Area().Center());
    // Clearing comes before the checks below, so an icon that now shows an item without an effect
    // loses the old one.
    holder->DestroyChildren();

    auto item = GetItemConfigByID(itemId);
    if (!item || item->Effect.empty()) return;
    auto effect =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/ItemsEffect/" + item->Effect);
    if (effect) effect->MakeIn(*holder).SetLocalPosition({});
}
