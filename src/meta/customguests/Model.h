#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "config/features/HotelConfigs.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Texture.h"
#include "player/wallet/ItemData.h"

struct StorageCustomGuestSystem;

namespace Module::CustomGuest {

using GuestCfg = Tamberlo::Config::CustomGuest::GuestCfg;

// A live event in which a custom guest can be won.
struct EventPutInGuest {
    Delegate<bool()> GetEventActiveWithRes;
    Delegate<std::string()> GetActivityLeftTimeString;
    Action OpenEventMainUI;
};

// Special guests whom the player buys or wins. Those that are equipped come to the hotels among the usual ones.
class Model : public Manager<Model> {
public:
    static constexpr const char* TypeName = "Module.CustomGuest.Model";
    static constexpr const char* CheckCustomGuestGuide = "CheckCustomGuestGuide";  // its task in home's queue

    static void Init();
    static StorageCustomGuestSystem& GetStorage();
    static bool IsUnlock();  // once it is, it stays so
    static void ForceUnlock();
    static int CustomGuestMaterialId();

    static const Rows<GuestCfg>& GetGuestConfigs();
    static Row<GuestCfg> GetGuestConfig(int guestId);
    static SpritePtr PortraitOf(const GuestCfg& guest);
    static std::string NameOf(const GuestCfg& guest);      // that of its item
    static bool CheckGuestApplied(const GuestCfg& guest);  // it may be offered by now
    static std::vector<Row<GuestCfg>> GuestsOnOffer();
    static std::vector<Row<GuestCfg>> OwnGuests();  // the equipped ones first, then the newest

    // Those that change something answer false when there was nothing to change.
    static bool TryAddOwnGuest(int guestId);  // the wallet calls it for the guest's item
    static bool CheckOwnGuest(int guestId);
    static bool CheckEquipGuest(int guestId);
    static bool EquipGuest(int guestId) { return SetEquipped(guestId, true); }
    static bool UnloadGuest(int guestId) { return SetEquipped(guestId, false); }
    static bool CheckNewGuest(int guestId);
    static void ClearGuestNewFlag(int guestId);
    static std::optional<ItemData> PurchaseGuest(int guestId);  // what was paid

    static std::vector<std::string> GetCustomGuestAvatar(int mapId, int groupId);
    static bool CustomGuestAvatarFilter(int guestId, int mapId, int groupId);

    void RegisterPutInEvent(const std::string& activityType, EventPutInGuest event) {
        _putInEvents[activityType] = std::move(event);
    }
    void UnRegisterPutInEvent(const std::string& activityType) { _putInEvents.erase(activityType); }
    const EventPutInGuest* GetEventFromPutInGuest(const std::string& activityType) const;

private:
    static bool SetEquipped(int guestId, bool isEquipped);

    std::map<std::string, EventPutInGuest> _putInEvents;
};

}  // namespace Module::CustomGuest
