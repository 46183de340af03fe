/*
 * Lets a group of providers be used like a single one, of adverts or of statistics. Launches,
 * logins and purchases are turned into events, so TrackEvent is the one way by which records reach
 * the members.
 */
#pragma once
#include "services/plugins/Providers.h"

namespace Tivlet {

class GroupAdsProvider : public GroupServiceProvider<IAdsProvider> {
public:
    bool PlayAds(const AdsUnitDefine& unit);  // by the first that can
    bool IsAdsReady(AD_Type type);
    void PreloadAds();
};

class GroupDataStatProvider : public GroupServiceProvider<IDataStatProvider> {
public:
    void TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info);
    void TrackLaunch(int64_t secondsInUTC) { TrackEvent(Constants::kEventTypeLaunch, secondsInUTC, ""); }
    void TrackLogin(const std::string& userId, int64_t secondsInUTC);
    void TrackPurchase(const DataStatPurchase& purchase, int64_t secondsInUTC);
    std::string GetTrackeeID();  // the first that there is
};

}  // namespace Tivlet
