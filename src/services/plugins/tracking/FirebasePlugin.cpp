/*
 * Passes events to analytics once the service is ready and turns advert income into campaign
 * milestones. TrackAdRevenue feeds two running sums kept in Preferences, one of income not yet
 * reported and one for the current day, and then logs the impression itself. Both sums can fire a
 * milestone, which goes to analytics and also to the data provider of SDK.
 */
#include "services/plugins/tracking/FirebasePlugin.h"

#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "services/plugins/SDK.h"
#include "services/plugins/tracking/Measurement.h"

namespace Tivlet {

static bool IsAnalyticsReady() { return FirebaseState::Instance().Initialized; }

void FirebasePlugin::Initialize() {
    m_PluginDefine.m_PluginName = Constants::FireBase;
    // Cleared before the start because the service may report ready within that call, as the base
    // Measurement does. Clearing it afterwards would undo that.
    FirebaseState::Instance().Initialized = false;
    Measurement::Instance().StartAnalytics([] { FirebaseState::Instance().Initialized = true; });
}

void FirebasePlugin::TrackEvent(const std::string& eventId, int64_t, const std::string& info) {
    // The info isn't parsed here: its whole text becomes the one parameter "param".
    LogEvent(eventId, Json::Object({{"param", info}}));
}

void FirebasePlugin::LogEvent(const std::string& name, const Json& parameters) {
    if (!IsAnalyticsReady()) return;
    Measurement::Call call{Measurement::Analytics, name};
    if (parameters.IsObject()) {
        for (auto& [key, value] : parameters.Members()) {
            // Truth values, nulls, lists and nested objects are left out, and the event still goes
            // without them.
            if (value.IsText() || value.IsNumber()) call.Values.Set(key, value);
        }
    }
    Measurement::Instance().Send(std::move(call));
}

void FirebasePlugin::ReportCrash(const std::exception& error) {
    if (!IsAnalyticsReady()) return;
    Measurement::Instance().Send({Measurement::Crashes, "exception", Json::Object({{"message", error.what()}})});
}

void FirebasePlugin::TrackAdRevenue(double dollars, const std::string& network, const std::string& adUnit,
                                    const std::string& format) {
    if (dollars < 0) return;  // the mediation doesn't know
    TrackEachCent(dollars);
    TrackDayMilestones(dollars);
    LogEvent("ad_impression", Json::Object({{"ad_platform", "mediation"},
                                            {"ad_source", network},
                                            {"ad_unit_name", adUnit},
                                            {"ad_format", format},
                                            {"value", dollars},
                                            {"currency", "USD"}}));
}

// Small amounts add up across calls until they reach a cent, then the whole sum is reported and
// the count starts again at zero. Three adverts of 0.004 give 0.004, 0.008 and 0.012, so the third
// fires with 0.012. While analytics isn't ready, the sum keeps growing and is saved.
void FirebasePlugin::TrackEachCent(double dollars) {
    constexpr const char* UnreportedKey = "taichi_ac_30_ad_revenue";
    constexpr float Cent = 0.01f;
    double total = Preferences::Instance().GetFloat(UnreportedKey) + dollars;
    Ferrunkit::DebugUtil::Log("taichi 3.0 current value: {0}", total);
    if (total >= Cent && IsAnalyticsReady()) FireMilestone("Total_Ads_Revenue_001", "3.0", std::exchange(total, 0));
    Preferences::Instance().SetFloat(UnreportedKey, float(total));
}

// What puts a player among the best 10, 20, ... 50 of a hundred on one day of the device's zone.
void FirebasePlugin::TrackDayMilestones(double dollars) {
    constexpr const char *TodayKey = "taichi_ac_25_ad_revenue_per_day", *DateKey = "taichi_ac_25_ad_revenue_date";
    constexpr size_t Milestones = 5;
    Preferences& preferences = Preferences::Instance();
    std::string today = Ferrunkit::Utils::GetTimeStampDateString(double(Ferrunkit::Utils::GetTimeStamp()), "yyyyMMdd");
    // A sum saved under another date counts as zero, so the date must be compared before it is
    // overwritten below.
    double before = preferences.GetText(DateKey) == today ? preferences.GetFloat(TodayKey) : 0;
    preferences.SetText(DateKey, today);

    const auto& thresholds = Ferrunkit::Asset::ChangeableConfig::Instance().GetTaichiAC25Config().thresholds;
    for (size_t i = 0; IsAnalyticsReady() && i < std::min(size_t(thresholds.size()), Milestones); ++i) {
        // Fires only when this advert carries the sum over the threshold, so those passed earlier
        // in the day stay quiet. One advert can cross several: from 0.05, an advert of 0.20 passes
        // both 0.10 and 0.20.
        bool isCrossed = before < thresholds[i] && before + dollars >= thresholds[i];
        // The value sent is the threshold, not the sum. Index 0 gives the name
        // AdLTV_OneDay_Top10Percent.
        if (isCrossed) FireMilestone(Format("AdLTV_OneDay_Top{0}0Percent", i + 1), "2.5", thresholds[i]);
    }
    Ferrunkit::DebugUtil::Log("taichi 2.5 current value: {0}", before + dollars);
    preferences.SetFloat(TodayKey, float(before + dollars));
}

void FirebasePlugin::FireMilestone(const std::string& event, const char* scheme, double dollars) {
    LogEvent(event, Json::Object({{"currency", "USD"}, {"value", dollars}}));
    Ferrunkit::DebugUtil::Log("taichi {0} event fired: {1}", scheme, event);
    IDataStatProvider* attribution = SDK::Instance().dataProvider;
    // Without a data provider the milestone goes to analytics alone.
    if (!attribution) return;
    Json parameters = Json::Object({{"fb_content_type", "ad_revenue"},
                                    {"fb_content_id", std::string("taichi_") + scheme},
                                    {"_valueToSum", dollars},
                                    {"fb_currency", "USD"}});
    attribution->TrackEvent(event, 0, parameters.Write());
}

}  // namespace Tivlet
