/*
 * Turns the configuration of three offers into the common GiftTables and describes each offer by a
 * GiftChain constant. A chain's Read function loads the JSON into its config manager first, then
 * picks the rows and builds packs through PackOf. Two of the readers share ReadGroups, which links
 * packs by group; the third links neighbours in a bundle. Tables that don't fit end in an
 * exception from Demand, whereas a player outside the offer's groups gets a result without packs.
 */
#include "events/giftchains/GiftChain.h"

#include <algorithm>
#include <stdexcept>

#include "app/core/DebugUtil.h"
#include "config/events/GiftConfigs.h"
#include "config/hub/OfferModules.h"
#include "meta/present/GiftBagOpenController.h"
#include "services/store/StoreModel.h"

namespace Activity {

namespace Hub = Tamberlo::ConfigHub;
using Hub::StageGift::Control, Hub::StageGift::Reward;

// The first is an upper limit in ReadGroups and the exact number of groups in ReadCorsairGift; the
// second is the exact size of a bundle.
constexpr size_t GroupedPacks = 3, BundledPacks = 4;

// Code after a call may rely on the condition, such as a row being there to dereference. The
// message is built even when the condition holds.
static void Demand(bool holds, const std::string& otherwise) {
    if (!holds) throw std::runtime_error(otherwise);
}

template <class Reward>
static GiftPack PackOf(const Reward& row, int shopId) {
    // A negative shopId means a free pack and skips the product lookup. Below, ChestLook is
    // clamped into the enum, so -1 becomes 0 and a value past the end becomes Purple.
    Demand(shopId < 0 || StoreModel::GetShopConfigById(shopId), Format("商品配置错误 {0}", shopId));
    return {.Id = row.Id,
            .ShopId = shopId,
            .Chest = ChestType(std::clamp(row.ChestLook, 0, int(ChestType::Purple))),
            .Items = Rewards::Of(row.Items, row.ItemsCount)};
}

// Of chains whose rows name the group before them. The save keeps the highest id, so the ids must rise.
static GiftTables ReadGroups(const Rows<Control>& controls, const Rows<Reward>& rewards,
                             const Rows<Hub::StageGift::Base>& bases) {
    Demand(!bases.empty(), "配置表错误 Base == null");
    Demand(!controls.empty(), "配置表错误 Control == null");
    Demand(controls.size() <= GroupedPacks, "the chain is too long");
    GiftTables tables{{}, bases[0]->OpenType, bases[0]->OpenTypeParam};
    for (const auto& control : controls) {
        auto reward = rewards.First(&Reward::Id, control->Id);
        Demand(bool(reward), "配置表错误 Reward == null");
        // The first id is compared with 0, so it must be positive. Ids 101, 102, 103 pass; 101,
        // 101 don't.
        Demand(control->Id > (tables.Packs.empty() ? 0 : tables.Packs.back().Id), "the ids of the chain don't rise");
        // This reference holds until the next emplace_back, so it mustn't be kept beyond this
        // round of the loop.
        GiftPack& pack = tables.Packs.emplace_back(PackOf(*reward, control->ShopItemId));
        if (control->PreGiftGroupId == -1) continue;
        auto before = std::ranges::find(controls, control->PreGiftGroupId, [](auto& row) { return row->GiftGroupId; });
        Demand(before != controls.end(), "a pack waits for a group that isn't there");
        // Each control row adds one pack, so a row's index is also its pack's place. With groups
        // 1, 2, 3 in order, waiting for group 2 gives place 1.
        pack.Needs = size_t(before - controls.begin());
    }
    return tables;
}

static GiftTables ReadStageGift(const std::string& configJson) {
    auto& module = Hub::StageGift::StageGiftConfigManager::Instance();
    module.InitConfig(nullptr, configJson);
    auto controls = module.GetConfig<Control>(Hub::CacheOperate::UseCache);
    return ReadGroups(controls, module.GetConfig<Reward>(), module.GetConfig<Hub::StageGift::Base>());
}

static GiftTables ReadCorsairGift(const std::string& configJson) {
    auto& tables = Tamberlo::Config::EventCorsairGift::EventCorsairGiftConfigManager::Instance();
    tables.InitConfig(configJson);
    auto controls =
        Hub::CorsairGift::CorsairGiftConfigManager::Instance().GetConfig<Control>(Hub::CacheOperate::UseCache);
    // One row is chosen for each group from 1 to 3, in that order, so group 2 always ends up at
    // place 1 however the table is sorted.
    Rows<Control> firsts;
    for (int group = 1; group <= int(GroupedPacks); ++group) {
        firsts.push_back(controls.First(&Control::GiftGroupId, group));
        Demand(bool(firsts.back()), "配置表错误 Control == null");
    }
    return ReadGroups(firsts, tables.RewardList, tables.BaseList);
}

static GiftTables ReadIndependenceDay(const std::string& configJson) {
    using namespace Tamberlo::Config::EventIndependenceDay;
    using namespace Hub::BundleIndependenceDay;
    auto& event = EventIndependenceDayConfigManager::Instance();
    event.InitConfig(configJson);
    Demand(!event.BaseList.empty(), "独立日活动配置表错误 Base == null");
    const Base& base = *event.BaseList[0];
    auto bundles = BundleIndependenceDayConfigManager::Instance().GetConfig<Bundle>();
    // Only the first bundle counts. If its user group isn't among the valid ones, the empty result
    // keeps the run closed through GiftEvent::CheckOpenCondition.
    if (bundles.empty() || std::ranges::count(base.ValidUserGroup, bundles[0]->UserGroup) == 0) return {};

    const Bundle& bundle = *bundles[0];
    Demand(bundle.GiftList.size() == BundledPacks,
           Format("独立日礼包UserGroup【{0}】配置的礼包数量不为4！", bundle.UserGroup));
    GiftTables tables{{}, base.OpenType, base.OpenTypeParam};
    for (size_t place = 0; place < BundledPacks; ++place) {
        int id = bundle.GiftList[place];
        auto gift = event.GiftList.First(&Gift::Id, id);
        Demand(bool(gift),
               Format("独立日礼包UserGroup【{0}】配置的礼包ID{1}不存在于Gift配置表！", bundle.UserGroup, id));
        GiftPack& pack = tables.Packs.emplace_back(PackOf(*gift, gift->ShopID));
        // The pack at place 2 waits for place 1. At place 0 the flag has no effect, as nothing
        // comes before it.
        if (gift->NeedGetPreGift && place > 0) pack.Needs = place - 1;
    }
    return tables;
}

// Keeps the default ledger of the highest id, which leaves ReceivedGiftIdMax free for
// GiftEvent::OnChestClosed to note what has been seen.
const GiftChain StageGiftChain{
    .ActivityType = "OPS_EVENT_TYPE_STAGE_GIFT",
    .EntranceId = "StageGift",
    .Folder = "StageGift",
    .Read = &ReadStageGift,
    .Free = GiftChain::FreePack::ByItself,
    .FreeReason = ItemChangeReason::BundlerushFree,
    .Pops = GiftChain::Popping::Daily,
    .PopupTask = "CheckStageGift",
    .GuardsClose = true,
    .Tells = {"GAME_EVENT_ICON_SHOW", "GAME_EVENT_ICON_CLICK", "GAME_EVENT_POP_SHOW", "bundlerush_icon",
              "bundlerush_pop"},
};

// Has no popup task, so its window isn't offered as a popup. The last value of Tells makes it
// report the icon each time it comes into view.
const GiftChain CorsairGiftChain{
    .ActivityType = "OPS_EVENT_TYPE_CORSAIR_GIFT",
    .EntranceId = "CorsairGift",
    .Folder = "EventCorsairGift",
    .Read = &ReadCorsairGift,
    .Free = GiftChain::FreePack::AtOpening,
    .FreeReason = ItemChangeReason::OceangiftFree,
    .UnlocksAfterChest = true,
    .Tells = {"GAME_EVENT_ICON_SHOW", "GAME_EVENT_ICON_CLICK", "GAME_EVENT_POP_SHOW", "ocean_gift", "ocean_gift", true},
};

// Records packs one by one as bits and leaves free packs to a tap. Its reward task also lets
// CanPay hold during the reward phase.
const GiftChain IndependenceDayChain{
    .ActivityType = "OPS_EVENT_TYPE_INDEPENDENCEDAY",
    .EntranceId = "EventIndependenceDay",
    .Folder = "EventIndependenceDay",
    .Read = &ReadIndependenceDay,
    .Keeps = GiftChain::Ledger::BitForEach,
    .FreeReason = ItemChangeReason::IndependencedayFree,
    .Pops = GiftChain::Popping::DailyOrWhileItWaits,
    .PopupTask = "CheckEventIndependenceDayPop",
    .RewardTask = "CheckEventIndependenceDayReward",
    .RedPoint = "IndependenceDayActivity",
    .LeadsOuterPacks = true,
    .TagsFreePacks = true,
    .TakenText = "UI_independenceday_desc_6",
    .BoughtText = "UI_independenceday_desc_8",
    .Tells = {"GAME_EVENT_ACTIVITY_ICON_SHOW", "GAME_EVENT_ACTIVITY_ICON_CLICK", "GAME_EVENT_ACTIVITY_POP_SHOW",
              "independenceDay_icon", "independenceDay_pop"},
};

}  // namespace Activity
