/*
 * Passes calls for adverts and statistics on to the members of a group. Playing, the question of
 * readiness and the trackee's id stop at the first member with a usable answer, so the order of
 * m_AllService is the order of preference. Preloading and events go to all members.
 */
#include "services/unused/ProviderGroups.h"

#include "engine/data/Json.h"

namespace Tivlet {

// any_of ends at the first true, so the members after it aren't asked; an empty group gives false.
bool GroupAdsProvider::PlayAds(const AdsUnitDefine& unit) {
    return std::ranges::any_of(m_AllService, [&](auto& member) { return member->PlayAds(unit, ""); });
}

bool GroupAdsProvider::IsAdsReady(AD_Type type) {
    return std::ranges::any_of(m_AllService, [&](auto& member) { return member->IsAdsReady(type); });
}

void GroupAdsProvider::PreloadAds() {
    for (auto& member : m_AllService) member->PreloadAds();
}

void GroupDataStatProvider::TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info) {
    for (auto& member : m_AllService) member->TrackEvent(eventId, secondsInUTC, info);
}

void GroupDataStatProvider::TrackLogin(const std::string& userId, int64_t secondsInUTC) {
    TrackEvent(Constants::kEventTypeLogin, secondsInUTC, Json::Object({{"userId", userId}}).Write());
}

// A purchase reaches the members as an event with this JSON as its info, so a changed field name
// changes what they receive.
void GroupDataStatProvider::TrackPurchase(const DataStatPurchase& purchase, int64_t secondsInUTC) {
    Json fields = Json::Object({{"productId", purchase.productId},
                                {"payload", purchase.payload},
                                {"desc", purchase.desc},
                                {"paymentId", purchase.paymentId},
                                {"count", purchase.count},
                                {"productType", purchase.productType},
                                {"userId", purchase.userId},
                                {"revenue", purchase.revenue}});
    TrackEvent(Constants::kEventTypePurchase, secondsInUTC, fields.Write());
}

std::string GroupDataStatProvider::GetTrackeeID() {
    for (auto& member : m_AllService) {
        if (std::string id = member->GetTrackeeID(); !id.empty()) return id;
    }
    return "";
}

}  // namespace Tivlet
