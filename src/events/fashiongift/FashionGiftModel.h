#pragma once
#include "config/events/GiftConfigs.h"
#include "config/hub/OfferModules.h"
#include "events/common/offers/Event.h"
#include "meta/present/Rewards.h"

struct HotelShopConfig;
struct StorageEventFashionGift;

namespace EventFashionGift {

using Tamberlo::Config::EventFashionGift::Gift;
using Tamberlo::Config::EventFashionGift::Group;
using Tamberlo::ConfigHub::BundleFashionGift::Bundle;

// What a pack brings this player, as items. Portraits and a frame that they have already are left out.
struct Contents {
    std::vector<int> Outfits, Portraits, Frames;
    Rewards::Items Others;

    Rewards::Items All() const;
};

// Sells one set of outfits that the player has nothing of, in several packs. Buying any of them ends it.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "EventFashionGift.Model";
    static constexpr const char* CheckFashionGiftTaskMain = "CheckFashionGiftTaskMain";

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_FASHION_GIFT"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsActivityOpened() override;  // the first time, it draws the set

    StorageEventFashionGift& GetData() const;
    const Rows<Gift>& GetGiftList() const { return _gifts; }
    Row<Bundle> GetBundle(const Gift& gift) const;
    Contents ContentsOf(const Gift& gift) const;

    void OpenMainUI();
    static void ReleaseRes();  // its pictures, when its window has closed
    void Purchase(const Gift& gift);
    void OnPurchase(const HotelShopConfig& product);  // throws when it can't tell what has been bought

private:
    void MeetGame() override;
    void AssignGift();
    bool IsGroupValid(int groupId) const;
    void OnLevelEnd(const BaseEvent& event);
    void OnIconClick();
    const Gift& GiftSoldAs(int shopId) const;
    void Present(const Rewards::Items& items);

    Rows<Group> _groups;
    Rows<Gift> _gifts;
    Rows<Bundle> _bundles;
    bool _shouldPopMainUI = false;  // the last level was won
};

}  // namespace EventFashionGift
