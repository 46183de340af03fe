/*
 * Looks items up in the config by id and changes the player's balances of them in the save.
 * Type2Booster turns a row's type into a kind, and the kind decides where ItemNumber reads and
 * Change writes: one value for diamonds, one per world for coins, ItemData by id for boosters and
 * fragments. AddItem and CostItem check the count, let Change write the save and report to
 * analytics, and then dispatch events, so listeners find the new balance in place.
 */
#include "meta/wallet/HotelItemModel.h"

#include "app/core/DebugUtil.h"
#include "app/core/EventDispatcher.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "level/ClientMgr.h"
#include "level/HotelUtils.h"
#include "save/Save.h"
#include "services/analytics/ZovuzAD.h"

using Ferrunkit::DebugUtil;

// --- Items and their kinds ------------------------------------------------------------------------------------------

Row<HotelItemConfig> HotelItemModel::GetItemConfigByID(int itemId) {
    return HotelConfigManager::Instance().GetData_ItemsConfig(itemId);
}

eBoosterType HotelItemModel::GetItemTypeById(int itemId) {
    auto item = GetItemConfigByID(itemId);
    return item ? Type2Booster(item->Type) : eBoosterType::None;
}

eBoosterType HotelItemModel::Type2Booster(int type) {
    using enum eBoosterType;
    // The keys are the config's own numbers, not positions in the enum: type 5 is AutoConvertCoin,
    // while the fifth enumerator after None is MoveSpeedAddition. A cast can't replace the table.
    static const std::map<int, eBoosterType> kinds = {
        {1, Diamond},
        {2, Coin},
        {3, Energy},
        {4, EnergyInfinite},
        {5, AutoConvertCoin},
        {6, ActivityToken},
        {7, EnergyUpperLimit},
        {10, MoveSpeedAddition},
        {11, WorkTimeAddition},
        {12, CoinAddition},
        {13, ResetPatient},
        {14, FinishNow},
        {15, InfinityFlyShoes},
        {16, InfinitySandglass},
        {17, InfinityDoublecoins},
        {20, Fashion},
        {99, Star},
        {102, Furniture},
        {103, DecoEffect},
        {104, Portrait},
        {105, StarAutumn},
        {106, StarWinter},
        {107, ThanksgivingToken},
        {108, TokenBPXmas2021},
        {109, XmasCanivalToken},
        {110, ChallengeCupToken},
        {111, TokenBPValentine2022},
        {112, TokenBPMarch2022},
        {113, TokenBPEaster2022},
        {114, TokenColor},
        {116, Easter2022Tickets},
        {117, TokenBP},
        {118, PortraitFrame},
        {119, Shell},
        {201, ItemFragments},
        {300, ExhibitionFurniture},
        {400, CustomGuest},
        {401, CustomGuestMaterial},
        {500, FishPoolItem},
        {501, FishPool},
    };
    // A type without an entry, such as 8, becomes None, the same answer GetItemTypeById gives for
    // an id without a row.
    auto kind = kinds.find(type);
    return kind == kinds.end() ? None : kind->second;
}

SpritePtr HotelItemModel::GetItemSprite(int itemId, bool useSmall) {
    constexpr int coinOfHighestWorld = 200;
    // This id is swapped for the CoinId of the highest world reached. Without a row for that world
    // it becomes 0, and the log below then names 0 rather than the id asked for.
    if (itemId == coinOfHighestWorld) {
        auto world = WorldConfigModel::GetConfigWorld(ClientMgr::Instance().MaxWorldID());
        itemId = world ? world->CoinId : 0;
    }
    auto item = GetItemConfigByID(itemId);
    if (!item) {
        DebugUtil::LogError("there is no item {0} to show", itemId);
        return nullptr;
    }
    return HotelUtils::GetCommonSprite(useSmall ? item->ImageSmall : item->Image);
}

// --- Balances -------------------------------------------------------------------------------------------------------

int HotelItemModel::ItemNumber(int itemId) const {
    switch (GetItemTypeById(itemId)) {
        case eBoosterType::Diamond: return Save::Hotel().DiamondData.GetValue();
        case eBoosterType::Coin: {
            // Coins are kept per world, so the id only tells that coins are meant and the current
            // world picks the purse. A world without a record yet counts as 0, and reading doesn't
            // create one.
            auto coins = Save::Hotel().CoinData.Get(ClientMgr::Instance().CurWorldId());
            return coins ? coins->GetValue() : 0;
        }
        default: return Save::Hotel().ItemData.Get(itemId);
    }
}

// A negative change spends. It doesn't look whether the balance covers that; CostItem has to do so
// first.
bool HotelItemModel::Change(int itemId, int by, std::string_view reason) {
    int balance = ItemNumber(itemId) + by;
    std::string_view item = "BOOST";
    switch (GetItemTypeById(itemId)) {
        case eBoosterType::Diamond:
            Save::Hotel().DiamondData.SetValue(balance);
            item = "DIAMOND";
            break;
        case eBoosterType::Coin:
            Save::Hotel().CoinData.GetOrAdd(ClientMgr::Instance().CurWorldId())->SetValue(balance);
            item = "COIN";
            break;
        case eBoosterType::None:
        case eBoosterType::MoveSpeedAddition:
        case eBoosterType::WorkTimeAddition:
        case eBoosterType::CoinAddition:
        case eBoosterType::ResetPatient:
        case eBoosterType::FinishNow:
        case eBoosterType::ItemFragments:
            Save::Hotel().ItemData.Set(itemId, balance);
            // The total counts gains only: from 5, adding 3 and spending 2 leaves a balance of 6
            // but raises the total by 3.
            if (by > 0) Save::Hotel().ItemDataTotal.Set(itemId, Save::Hotel().ItemDataTotal.Get(itemId) + by);
            break;
        default: NOT_BUILT("items that other parts of the game keep, in the wallet"); return false;
    }
    if (!reason.empty()) ZovuzAD::SendItemChangeEvent(item, by, balance, reason);
    return true;
}

bool HotelItemModel::AddItem(int itemId, int count, std::string_view reason, bool disEvent) {
    // The count is tested before anything is written, as a negative one would turn the gain into a
    // loss.
    if (count < 1 || !Change(itemId, count, reason)) return false;
    if (disEvent) CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, itemId, ItemNumber(itemId), count);
    return true;
}

bool HotelItemModel::CostItem(int itemId, int count, std::string_view reason, bool disEvent) {
    // The order matters: a cost of 5 against a balance of 3 stops at the second test, before
    // Change can write -2.
    if (count < 1 || ItemNumber(itemId) < count || !Change(itemId, -count, reason)) return false;
    if (disEvent) CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, itemId, ItemNumber(itemId), -count);
    // Sent even when disEvent is false, which silences CHANGE_ITEM alone.
    CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM_USE, itemId);
    return true;
}

void HotelItemModel::ProcessFragmentsComposite(int itemId) {
    auto item = GetItemConfigByID(itemId);
    // Whole division drops the rest: 23 fragments at 10 a set make 2 sets, so 20 are spent and 3
    // stay. A missing row or an amount of 0 gives no sets instead of a division by zero.
    int amount = item ? item->CompositeAmount : 0, sets = amount > 0 ? ItemNumber(itemId) / amount : 0;
    if (sets < 1) return;
    constexpr const char* reason = "FRAGMENT_COMPOSITE";
    if (CostItem(itemId, sets * amount, reason)) AddItem(item->SubId, sets, reason);
}
