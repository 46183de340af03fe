// The shop's gift of the day.
#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "assets/versions/VersionManager.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "net/ServerSeconds.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStore.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace Store {

// In seconds, as Claim stores it, unlike the BuyTime of a purchase, which is in milliseconds.
static int64_t ClaimedAt() { return int64_t(Save::Hotel().GotShopFreeTime); }

int Model::CurIdx() const {
    int index = Save::Hotel().CurFreeShopIdx;
    // A saved index that no longer fits the table starts again at the first gift.
    return index >= 0 && index < int(_gifts.size()) ? index : 0;
}

Row<DailyGift> Model::CfgFree() const { return _gifts.empty() ? nullptr : _gifts[CurIdx()]; }

bool Model::CanClaimFree() const {
    auto item = FreeItem();
    if (!item) return false;
    // A positive CoolTime makes the gift return after that many seconds; otherwise it comes once
    // per calendar day.
    if (item->CoolTime > 0) return FreeTimeRemain() == 0;
    return CfgFree() && !Ferrunkit::Utils::IsSameDay(ClaimedAt(), ServerSeconds());
}

int64_t Model::FreeTimeRemain() const {
    constexpr int64_t day = 86'400;
    auto item = FreeItem();
    // Without a cooldown this counts down to the next day boundary: at 90'000 s, 3'600 s of the
    // day are gone and 82'800 remain. The result is never 0, so CanClaimFree compares days instead
    // in that mode.
    if (!item || item->CoolTime <= 0) return day - ServerSeconds() % day;
    return std::max<int64_t>(ClaimedAt() + item->CoolTime - ServerSeconds(), 0);
}

static void OnGiftSeen() {
    CommonEvent::DispatchEvent(EventEnum::HOTEL_SHOP_FREEITEM_CLAIM);
    // The shop is looked up afresh, since it may have closed while the chest was open.
    if (auto shop = UIStore::Get()) shop->DelayShowAnim(UIStore::ReturnDelay);
}

void Model::Claim() {
    if (!StoreModel::CheckOnline()) return;
    if (Ferrunkit::Asset::VersionManager::Instance().OfflineMode()) {
        return CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("&key.UI_no_internet_tips")});
    }
    auto gift = CfgFree();
    if (!gift) return Ferrunkit::DebugUtil::LogError("领取失败，配置表为空");
    // The time and the next index are saved before the chest opens, so CanClaimFree already counts
    // this claim while it plays. The gift was read above, before the index moves on.
    Save::Hotel().GotShopFreeTime = uint64_t(ServerSeconds());
    // Wraps at the end: with three gifts, 2 is followed by 0. The size can't be 0 here, as CfgFree
    // would have returned null.
    Save::Hotel().CurFreeShopIdx = (CurIdx() + 1) % int(_gifts.size());
    ZovuzAD::SendGameEvent("GAME_EVENT_FREEPACK_PAY_NUM");
    if (auto shop = UIStore::Get()) shop->HideAnim();
    Rewards::GrantInChest(Rewards::Of(gift->ItemID, gift->ItemNum), ItemChangeReason::ShopFreegift, ChestType::Blue,
                          &OnGiftSeen);
}

void Model::DEBUG_PrintFree() const {
    Ferrunkit::DebugUtil::Log("idx = {0} , canClaim = {1}", CurIdx(), CanClaimFree());
}

void Model::DEBUG_ClearFree() {
    Save::Hotel().CurFreeShopIdx = 0;
    Save::Hotel().GotShopFreeTime = 0;
}

}  // namespace Store
