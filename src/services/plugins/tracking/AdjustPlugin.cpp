/*
 * Feeds game events, purchases and advert income to the attribution side of Measurement, and keeps
 * what that service says about the install. Initialize has to run first, since it registers the
 * listener and starts the service. Reports then become JSON records that go out through
 * TellAttribution, under a name that tells the kinds apart. In the other direction,
 * OnAttributionChanged stores the latest attribution and perhaps an invite code, which the getters
 * hand out later.
 */
#include "services/plugins/tracking/AdjustPlugin.h"

#include "app/core/DebugUtil.h"
#include "bi.pb.h"
#include "net/BIManager.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "services/plugins/PluginsInfoManager.h"

namespace Tivlet {

using Ferrunkit::DebugUtil;

// The result is dereferenced unchecked, so the Adjust settings must be in PluginsInfoManager
// before Initialize or a token lookup runs.
static const AdjustConfigInfo& AttributionSettings() {
    return *PluginsInfoManager::Instance().GetPluginConfig<AdjustConfigInfo>(Constants::Adjust);
}

static void TellAttribution(const char* what, Json values) {
    Measurement::Instance().Send({Measurement::Attribution, what, std::move(values)});
}

void AdjustPlugin::Initialize() {
    // Filled before the start below, which reads the app token back out of this definition.
    m_PluginDefine = {AttributionSettings().appToken, Constants::Adjust, "1.0"};
    Measurement& service = Measurement::Instance();
    // Set before the service starts, so that an attribution which arrives during the start already
    // finds its listener.
    service.OnAttributionChanged = {this, &AdjustPlugin::OnAttributionChanged};
    service.StartAttribution(m_PluginDefine.m_PluginParam, Json::Object({{"environment", "production"},
                                                                         {"logLevel", "info"},
                                                                         {"sendInBackground", false},
                                                                         {"eventBuffering", true},
                                                                         {"openDeferredDeepLinks", true},
                                                                         {"delayStartSeconds", 10}}));
    DebugUtil::Log("AdjustPlugin.Initialize ----> {0}", m_PluginDefine.m_PluginName);
}

// The plugin settings win over the tracking table, so a token given there overrides the row for
// the same event. The table is asked only when the settings give an empty token.
std::string AdjustPlugin::GetTrackerToken(const std::string& event) const {
    if (std::string token = AttributionSettings().GetValue(event); !token.empty()) return token;
    const ThirdPartyTrackingConfig* row = GetThirdPartyTrackingConfig(event);
    return row ? row->AdjustEventToken() : "";
}

// An event without a token yields the bare link base, not an empty string.
std::string AdjustPlugin::GetTrackerUrl(const std::string& event) {
    return Measurement::Instance().GetLinkBase() + GetTrackerToken(event);
}

// The time is ignored. The token is looked up before the info is parsed, so an unknown event costs
// no parsing and its info is not checked.
void AdjustPlugin::TrackEvent(const std::string& name, int64_t, const std::string& info) {
    std::string token = GetTrackerToken(name), error;
    if (token.empty()) return DebugUtil::LogWarning("config not contain the event : {0}", name);
    const Json given = Json::Parse(info, &error);
    // Valid JSON that isn't an object, such as a list, is turned away here too.
    if (!given.IsObject()) return DebugUtil::LogWarning("adjust send event invalid json. Error is {0}", error);

    Json partner = Json::Object();
    // Partner values are all sent as text. A text goes as it stands, without added quotes, and
    // anything else is written out as JSON: {"shop": "main", "level": 7} becomes "main" and "7".
    for (auto& [key, value] : given.Members()) partner.Set(key, value.IsText() ? value.Text() : value.Write());
    Json event = Json::Object({{"token", token}, {"partner", partner}});
    // A test purchase is still reported as an event, but without revenue, currency or transaction,
    // so that it doesn't count as income.
    if (name == "purchase" && !given["isTest"].Bool()) {
        event.Set("revenue", given["price"].Double());
        event.Set("currency", given["currency"].Text());
        event.Set("transactionId", given["transactionId"].Text());
    }
    TellAttribution("event", std::move(event));
}

void AdjustPlugin::TrackEventWithToken(const std::string& token) {
    TellAttribution("event", Json::Object({{"token", token}}));
}

void AdjustPlugin::TrackAdRevenue(double dollars, const std::string& network, const std::string& adUnit,
                                  const std::string& placement) {
    // A negative amount is dropped whole. Zero still goes out, as an impression that brought in
    // nothing.
    if (dollars < 0) return;
    Json record =
        Json::Object({{"source", "mediation"}, {"revenue", dollars}, {"currency", "USD"}, {"impressions", 1}});
    // Empty names are left out of the record instead of being sent as empty values.
    if (!network.empty()) record.Set("network", network);
    if (!adUnit.empty()) record.Set("unit", adUnit);
    if (!placement.empty()) record.Set("placement", placement);
    TellAttribution("ad revenue", std::move(record));
}

void AdjustPlugin::SetPartnerParameter(const std::string& name, const std::string& value) {
    TellAttribution("partner parameter", Json::Object({{name, value}}));
}

void AdjustPlugin::SetSessionParameter(const std::string& name, const std::string& value) {
    TellAttribution("session parameter", Json::Object({{name, value}}));
}

void AdjustPlugin::SetPushToken(const std::string& token) {
    // An empty token is ignored, so this can't be used to clear one sent earlier.
    if (!token.empty()) TellAttribution("push token", Json::Object({{"token", token}}));
}

// Gives nothing until the service has reported for the first time. The copy leaves out the Adid
// and the tracker token, and its values are matched by position, so their order must follow the
// fields of Attribution.
std::optional<InstallSource::Attribution> AdjustPlugin::GetAttribution() {
    if (!attributionData) return std::nullopt;
    const AdjustAttribution& data = *attributionData;
    return Attribution{data.TrackerName, data.Network, data.Campaign, data.AdGroup, data.Creative, data.ClickLabel};
}

void AdjustPlugin::OnAttributionChanged(const AdjustAttribution& attribution) {
    using Ferrunkit::Network::API::Protocol::BiEventCommon;
    DebugUtil::Log("Attribution changed!");
    // The pairs refer to the strings of the attribution without copying them, which is enough
    // because they are used only within this call.
    const std::pair<const char*, const std::string&> fields[] = {{"Tracker name: {0}", attribution.TrackerName},
                                                                 {"Network: {0}", attribution.Network},
                                                                 {"Campaign: {0}", attribution.Campaign},
                                                                 {"Adgroup: {0}", attribution.AdGroup},
                                                                 {"Creative: {0}", attribution.Creative},
                                                                 {"Click label: {0}", attribution.ClickLabel},
                                                                 {"ADID: {0}", attribution.Adid}};
    for (auto& [text, value] : fields) {
        if (!value.empty()) DebugUtil::Log(text, value);
    }
    attributionData = attribution;
    // The click label counts as an invite code only under the tracker "Invite". A later
    // attribution from another tracker replaces the stored data but leaves the code as it was.
    if (attribution.TrackerName == "Invite" && !attribution.ClickLabel.empty()) inviteCode = attribution.ClickLabel;
    Ferrunkit::Network::BI::BIManager::Instance().SendCommonGameEvent(
        BiEventCommon::COMMON_GAME_EVENT_TYPE_ADJUST_ID_UPDATED, {attribution.Adid});
}

}  // namespace Tivlet
