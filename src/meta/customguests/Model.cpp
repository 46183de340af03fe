/*
 * Decides which custom guests are on offer, owned and equipped, by joining the config tables with
 * the player's save. A purchase does not write ownership itself: PurchaseGuest puts the guest's
 * items into the wallet, and the keeper registered here turns such an item into an owned guest
 * through TryAddOwnGuest. The equipped flag then feeds GetCustomGuestAvatar, which Init hands to
 * GuestManager as the source of extra avatars. Running events are held in memory, apart from the
 * save.
 */
#include "meta/customguests/Model.h"

#include <algorithm>

#include "app/core/StartStep.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/hub/EventModules.h"
#include "level/orders/GuestManager.h"
#include "meta/customguests/BiUtils.h"
#include "net/APIManager.h"
#include "player/HotelUtils.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"
#include "ui/texts/LocalizationManager.h"

namespace Module::CustomGuest {

using GuestTables = Tamberlo::Config::CustomGuest::CustomGuestConfigManager;

static const Registered<StartStep> NAMELESS{{Model::TypeName, &Model::Init}};

// The item's SubId is the guest's id. A second copy is still counted, though TryAddOwnGuest then
// changes nothing.
static void GrantGuest(const ItemChange& change) {
    ItemKeeper::CountGuestItem(change);
    Model::TryAddOwnGuest(change.Item->SubId);
}
static const Registered<ItemKeeper> NAMELESS{{eBoosterType::CustomGuest, &GrantGuest}};

static uint64_t GetTime() { return Ferrunkit::Network::API::APIManager::Instance().GetServerTime(); }

// Only the first row counts. Callers must expect null when the table is empty.
static Row<Tamberlo::Config::CustomGuest::Core> GetCoreConfig() {
    const auto& rows = GuestTables::Instance().CoreList;
    return rows.empty() ? nullptr : rows.front();
}

void Model::Init() {
    GuestTables::Instance().InitConfig();
    // The function is handed over, not a list, so it reads the equipped flags whenever it is
    // called.
    GuestManager::Instance().CustomAvatars.Set(&GetCustomGuestAvatar);
}

StorageCustomGuestSystem& Model::GetStorage() { return Save::Hotel().CustomGuest; }

// A question that may write: the first time the level and the time suffice, the flag is saved, and
// later calls stop at the first line.
bool Model::IsUnlock() {
    if (GetStorage().UnlockFlag > 0) return true;
    auto core = GetCoreConfig();
    if (!core || !HotelUtils::IsPassLevel(core->UnlockLevel)) return false;
    // Server time and InstalledAt are in milliseconds, the offset in seconds. With an offset of
    // 3600, 3,600,999 ms gives 3600 and stays locked; 3,601,000 ms gives 3601 and unlocks.
    uint64_t secondsSinceInstall = (GetTime() - Save::Common().InstalledAt) / 1000;
    if (secondsSinceInstall <= uint64_t(core->UnlockTimeOffset)) return false;
    ForceUnlock();
    return true;
}

void Model::ForceUnlock() { GetStorage().UnlockFlag = 1; }

int Model::CustomGuestMaterialId() { return GetCoreConfig() ? GetCoreConfig()->CustomGuestMaterialId : 0; }

// --- Who there is ---------------------------------------------------------------------------------------------------

const Rows<GuestCfg>& Model::GetGuestConfigs() { return GuestTables::Instance().GuestCfgList; }
Row<GuestCfg> Model::GetGuestConfig(int guestId) { return GetGuestConfigs().First(&GuestCfg::Id, guestId); }

SpritePtr Model::PortraitOf(const GuestCfg& guest) {
    return Ferrunkit::Asset::ResourcesManager::Instance().GetSprite("CustomGuestPlot/CustomGuestPlot",
                                                                    guest.VerticalDrawing);
}

// Empty when the guest has no items or the first one is not configured.
std::string Model::NameOf(const GuestCfg& guest) {
    auto item = guest.ItemIds.empty() ? nullptr : HotelItemModel::GetItemConfigByID(guest.ItemIds[0]);
    return item ? Localized(item->Name) : "";
}

bool Model::CheckGuestApplied(const GuestCfg& guest) {
    using namespace Tamberlo::ConfigHub::CustomGuestAcceptApply;
    auto releases = CustomGuestAcceptApplyConfigManager::Instance().GetConfig<GuestAcceptApply>();
    // A guest without a release row is never offered, whatever its IsApplied says.
    auto release = releases.First(&GuestAcceptApply::GuestId, guest.Id);
    return guest.IsApplied && release && int64_t(GetTime() / 1000) > release->AcceptApplyTimeSec;
}

std::vector<Row<GuestCfg>> Model::GuestsOnOffer() {
    std::vector<Row<GuestCfg>> guests(GetGuestConfigs().begin(), GetGuestConfigs().end());
    std::erase_if(guests, [](auto& guest) { return !CheckGuestApplied(*guest) || CheckOwnGuest(guest->Id); });
    // Stable, so guests with an equal Order keep the order of the table.
    std::ranges::stable_sort(guests, {}, [](auto& guest) { return guest->Order; });
    return guests;
}

std::vector<Row<GuestCfg>> Model::OwnGuests() {
    std::vector<Row<GuestCfg>> guests(GetGuestConfigs().begin(), GetGuestConfigs().end());
    // The release time is not asked here, so a guest won ahead of it is listed all the same.
    std::erase_if(guests, [](auto& guest) { return !guest->IsApplied || !CheckOwnGuest(guest->Id); });
    // Descending by equipped, then by id; GotTime plays no part. With 3 equipped and 5 and 7 not,
    // the list is 3, 7, 5.
    std::ranges::sort(guests, std::greater(),
                      [](auto& guest) { return std::pair(CheckEquipGuest(guest->Id), guest->Id); });
    return guests;
}

// --- The player's own -----------------------------------------------------------------------------------------------

bool Model::TryAddOwnGuest(int guestId) {
    // Leaves before anything is written, so a duplicate keeps its first GotTime.
    if (GetStorage().OwnGuest.Has(guestId)) return false;
    auto guest = GetStorage().OwnGuest.GetOrAdd(guestId);
    guest->OwnFlag = 1;
    guest->GotTime = GetTime();
    // Owning a guest opens the feature even below the level or before the time that IsUnlock
    // demands.
    ForceUnlock();
    return true;
}

bool Model::CheckOwnGuest(int guestId) {
    auto guest = GetStorage().OwnGuest.Get(guestId);
    return guest && guest->OwnFlag > 0;
}

bool Model::CheckEquipGuest(int guestId) {
    auto guest = GetStorage().OwnGuest.Get(guestId);
    return guest && guest->BeEquip;
}

// False means not owned or already in that state; UIMain::ToggleEquipped relies on this to choose
// between the two directions.
bool Model::SetEquipped(int guestId, bool isEquipped) {
    auto guest = GetStorage().OwnGuest.Get(guestId);
    if (!guest || guest->BeEquip == isEquipped) return false;
    guest->BeEquip = isEquipped;
    return true;
}

// The save holds the guests already viewed, so one without an entry is new.
bool Model::CheckNewGuest(int guestId) { return !GetStorage().ViewedGguest.Get(guestId); }
void Model::ClearGuestNewFlag(int guestId) { GetStorage().ViewedGguest.Set(guestId, true); }

std::optional<ItemData> Model::PurchaseGuest(int guestId) {
    HotelItemModel& wallet = HotelItemModel::Instance();
    auto guest = GetGuestConfig(guestId);
    // A price item of 0 or less marks a guest that cannot be bought.
    if (!guest || !guest->IsApplied || guest->PriceItemID <= 0) return std::nullopt;
    if (!wallet.AffordItem(guest->PriceItemID, guest->PriceCount)) return std::nullopt;
    // All checks come before this line, so a refused purchase costs nothing. The payment is
    // returned for UIMain to animate.
    wallet.CostItem(guest->PriceItemID, guest->PriceCount, BiUtils::BiBuyGuest(guestId));
    wallet.AddItems(guest->ItemIds, guest->ItemCounts, BiUtils::BiBuyGuest(guestId));
    return ItemData{guest->PriceItemID, guest->PriceCount};
}

// --- In the hotels --------------------------------------------------------------------------------------------------

std::vector<std::string> Model::GetCustomGuestAvatar(int mapId, int groupId) {
    std::vector<std::string> avatars;
    for (const Row<GuestCfg>& guest : GetGuestConfigs()) {
        if (CheckEquipGuest(guest->Id) && CustomGuestAvatarFilter(guest->Id, mapId, groupId)) {
            avatars.push_back(guest->Avatar);
        }
    }
    return avatars;
}

bool Model::CustomGuestAvatarFilter(int guestId, int mapId, int groupId) {
    using std::ranges::count;
    // The first rule naming the map, the group and the guest decides. If it lists maps 1 and 2,
    // group 3 and guest 7 with Addressable false, guest 7 stays away from group 3 on map 2 but may
    // come on map 4. An empty list in a rule matches nothing.
    for (const auto& rule : GuestTables::Instance().GuestAclList) {
        if (count(rule->MapId, mapId) && count(rule->GroupId, groupId) && count(rule->GuestId, guestId)) {
            return rule->Addressable;
        }
    }
    return true;
}

// The pointer leads into the map, so it must not be kept beyond UnRegisterPutInEvent.
const EventPutInGuest* Model::GetEventFromPutInGuest(const std::string& activityType) const {
    auto event = _putInEvents.find(activityType);
    return event == _putInEvents.end() ? nullptr : &event->second;
}

}  // namespace Module::CustomGuest
