#pragma once
#include <list>
#include <map>
#include <string>

#include "app/buses/EventDispatcher.h"
#include "app/core/Manager.h"
#include "events/specialoffers/SpecialOfferBundleTypeItem.h"

struct HotelShopConfig;

namespace SpecialOffer {

// The templates of a type of offer.
struct SpecialOfferButtonConfig {
    const char *UiPath, *BtnPath;
};

// Bundles that are offered when the moment suits them: after a certain level, after defeats, some days after the
// installation. It tells its types what has happened, pays what is bought, and has new offers pop up at home.
class Model : public Manager<Model> {
public:
    static constexpr const char* TypeName = "SpecialOffer.Model";

    void Init();
    void Dispose() { _listening.Clear(); }

    // As they were when the game started.
    const Rows<BundleType>& Types() const { return _types; }
    const Rows<BundleChain>& Chains() const { return _chains; }
    const Rows<BundleRow>& Bundles() const { return _bundles; }
    static int GetCurrentGroup();
    static const SpecialOfferButtonConfig* GetUIConfig(SpecialOfferType type);

    void CheckSpecialOfferState(const Condition& condition);
    int GetMapFailedCount(int mapId) { return _mapFailedList[mapId]; }
    static int GetFailedReason();  // 1: there is an upgrade for which the player lacks the coins; else 0

    std::list<SpecialOfferBundleTypeItem>& TypeItems() { return _bundleTypeItems; }
    SpecialOfferBundleTypeItem* FindTypeItem(SpecialOfferType type);
    std::vector<SharedChain> GetLiveChains() const;
    std::vector<SharedBundle> GetExistBundles() const;  // that are on sale
    SharedBundle GetSpecialOfferBundleTypeItem(int bundleId) const;
    bool PopUI();  // the first that the player hasn't seen; false: there is none

    static std::string GetCurrentPrice(const Row<BundleRow>& bundle);
    static void Purchase(const SharedBundle& specialOffer);
    void OnPurchaseSuccess(const HotelShopConfig& product);

    bool StartsChains = true;

private:
    Listening _listening;

    void InitConfig();
    void BuildTypeItems();
    void Tick(float seconds);
    bool PayLiveBundles(int shopItemId);
    static void ClaimRewardByCfg(const BundleRow& bundle);

    void OnProfileReplaced();
    void OnUserGroupInited(const BaseEvent&);
    void OnLevelStart(const BaseEvent&) { _isStartLevel = true; }
    void OnLevelEnd(const BaseEvent& event);
    void OnTriggerOfferBundleCall(const BaseEvent& event);
    void OnSpecialOfferBundleChangeCall(const BaseEvent&);

    Rows<BundleType> _types;
    Rows<BundleChain> _chains;
    Rows<BundleRow> _bundles;
    std::list<SpecialOfferBundleTypeItem> _bundleTypeItems;
    std::map<int, int> _mapFailedList;  // defeats by map, since the last win or purchase
    bool _init = false, _isStartLevel = false;
};

}  // namespace SpecialOffer
