/*
 * Joins the game's advert interface to whichever mediation is current. Calls for banners and
 * rectangles go straight through with the unit of their type, while rewarded videos and
 * interstitials also pass through the loading and reporting steps of the class. Initialize must
 * come first, as it fills the unit ids that the other calls look up.
 */
#pragma once
#include <map>
#include <string>

#include "services/plugins/Providers.h"
#include "services/plugins/ads/AdsEventDispatcher.h"
#include "services/plugins/ads/Mediation.h"

namespace Tivlet {

// The provider of all adverts: keeps one of each type loaded at the mediation, and hands its reports on.
class MaxPlugin : public IAdsProvider {
public:
    void Initialize() override;
    void HandleLoad(AD_Type type) override;  // interstitials alone wait for this
    bool IsAdsReady(AD_Type type) override;
    bool PlayAds(const AdsUnitDefine& unit, const std::string& placement) override;

    void ShowBanner() override { Service().SetViewShown(Unit(AD_Type::Banner), true); }
    void HideBanner() override { Service().SetViewShown(Unit(AD_Type::Banner), false); }
    void ShowMRec() override { Service().SetViewShown(Unit(AD_Type::Mrec), true); }
    void HideMRec() override { Service().SetViewShown(Unit(AD_Type::Mrec), false); }
    void UpdateBannerPosition(float x, float y) override { Service().MoveView(Unit(AD_Type::Banner), {x, y}); }
    void UpdateMRECPosition(float x, float y) override { Service().MoveView(Unit(AD_Type::Mrec), {x, y}); }
    void SetBannerWidth(float width) override { Service().SetViewWidth(Unit(AD_Type::Banner), width); }

    // The mute is kept in the mediation itself, not here. HouseAds reads it when a film begins, so
    // a change during a film waits for the next one.
    void SetMuted(bool muted) override { Service().IsMuted = muted; }
    bool IsMuted() override { return Service().IsMuted; }
    void SetTestDeviceAdvertisingIdentifiers(const std::string& advertisingId) override;

private:
    using Advert = Mediation::Advert;
    // Asked anew for each call and not stored, since Mediation::Use can put another one in place.
    static Mediation& Service() { return Mediation::Current(); }
    // A type without a unit gets an empty id, and the lookup adds it to the map; that is why this
    // can't be const.
    Advert Unit(AD_Type type, const std::string& placement = "") { return {type, _unitIds[type], placement}; }

    void OnInitialized();
    void TellUserId(float);
    void RequestLoad(AD_Type type);
    void OnReport(Mediation::Report report, const Advert& advert);
    void OnLoadFailed(AD_Type type);
    void EndPlay(AD_Type type, const SDKError* error);
    void OnAdRevenuePaidEvent(const Advert& advert);
    AdsUnit NewUnit(AD_Type type) const;

    std::map<AD_Type, std::string> _unitIds;
    bool userIdSet = false;
    bool m_Need_Reward = false;  // of the video that is being shown
    // Counts up so that each revenue report has a key of its own.
    int _revenueReports = 0;
};

}  // namespace Tivlet
