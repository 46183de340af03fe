#include "meta/aquarium/FishPoolBI.h"

#include "engine/data/Format.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "player/analytics/ZovuzAD.h"

namespace FishAndDeco::FishPoolBI {

static constexpr const char* Feature = "aquarium";

static const char* KindOf(const Tables::Item& item) { return IsFish(item) ? "fish" : "decoration"; }
static std::string SelectedPool() {
    return std::to_string(StorageFishMainManager::Instance().GetUserSelectFishPoolID());
}

void SendIconClickBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_ICON_CLICK", Feature); }
void SendMainUIShowBI() { ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI_SHOW", Feature); }

void SendMainUIClickBI(const char* buttonName) {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_MAINUI__CLICK", Feature, buttonName, SelectedPool());
}

void SendCollectProgressBI() {
    int progress = FishPoolRewardManager::Instance().GetCurrentProgress();
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_GRADE", Feature, std::to_string(progress), SelectedPool());
}

void SendActionEventBI(int itemId, const char* action) {
    ItemRow item = FishConfigManager::Instance().GetItemConfig(itemId);
    if (!item) return;
    ZovuzAD::SendGameEvent("GAME_EVENT_AQUARIUM_DECORATION", KindOf(*item), action,
                           Format("{0},1,{1}", itemId, SelectedPool()));
}

void SendAddItemBI(int itemId, int count, ItemChangeReasonArgs reason) {
    ItemRow item = FishConfigManager::Instance().GetItemConfig(itemId);
    if (!item || !reason) return;
    reason.Data1 = KindOf(*item);
    reason.Data2 = Format("item_{0}", itemId);
    reason.Data3 = Format("{0}_{1}", KindOf(*item), item->RawId);
    ZovuzAD::SendItemChangeEvent(KindOf(*item), count, 0, reason);
}

}  // namespace FishAndDeco::FishPoolBI
