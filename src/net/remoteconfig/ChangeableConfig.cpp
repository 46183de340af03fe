#include "net/remoteconfig/ChangeableConfig.h"

#include "account.pb.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "net/APIManager.h"
#include "net/FailureLog.h"
#include "net/analytics/ThirdPartyTracking.h"
#include "net/remoteconfig/RemoteConfigService.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Network::API::APIManager;

namespace Ferrunkit::Asset {

static constexpr const char *GroupKey = "group", *AllGroupsKey = "groupAll", *ThresholdsKey = "taichi_configs",
                            *LikelyPayerKey = "marketing_purchase_probability_most_likely";
static constexpr const char *Platform = "android", *OtherCountries = "OTHERS";
static constexpr double LongestAge = 12 * 60 * 60;  // seconds

static std::string RemoteText(const std::string& key) {
    RemoteConfigService& service = RemoteConfigService::Instance();
    return service.IsReady() ? service.GetText(key) : "";
}

// --- Values ---------------------------------------------------------------------------------------------------------

std::string ChangeableConfig::AddChangeableConfig(const std::string& key, const std::string& shipped) {
    if (key.empty() || shipped.empty()) return "";
    _defaults.Set(key, shipped);
    return GetRemoteStringValue(key);
}

std::string ChangeableConfig::GetRemoteStringValue(const std::string& key) const {
    if (key.empty()) {
        DebugUtil::LogWarning("ChangeableConfig: key must not be null or empty");
        return "";
    }
    std::string remote = RemoteText(key);
    return remote.empty() ? _defaults.Get(key) : remote;
}

void ChangeableConfig::FetchDataAsync(bool fetchImmediately) {
    RemoteConfigService& service = RemoteConfigService::Instance();
    if (!service.IsReady()) return DebugUtil::Log("The remote config isn't ready yet.");
#ifdef CHECKED
    fetchImmediately = true;
#endif
    service.Fetch(fetchImmediately ? 0 : LongestAge, {this, &ChangeableConfig::OnFetched});
}

void ChangeableConfig::OnFetched(const std::string& failure) {
    if (!failure.empty()) return DebugUtil::LogError("Fetch failed for other reason : {0}", failure);
    RemoteConfigService& service = RemoteConfigService::Instance();
    service.Activate();
    HasNewRemoteData = true;
    DebugUtil::Log("Remote data loaded and ready (last fetch time {0}).", Utils::GetTimeStampSeconds());
    _groupId = GetGroups();
    if (service.GetFlag(LikelyPayerKey)) OutsideTrackers::Instance().Analytics("prediction_payer", Json::Object());
    if (!_groupId.empty()) AskForTestGroups();

    std::string text = service.GetText(ThresholdsKey), error;
    decltype(_taichiAC25Configs) countries;
    if (text.empty()) return;
    DebugUtil::Log("taichi config fetched {0}", text);
    if (!ReadFields(text, countries, {.Error = &error})) return DebugUtil::LogError("{0}: {1}", ThresholdsKey, error);
    for (auto& [country, platforms] : countries) _taichiAC25Configs.Set(country, platforms);
}

const TaichiAC25Config& ChangeableConfig::GetTaichiAC25Config() const {
    static const TaichiAC25Config standard{nullptr, Platform, OtherCountries, {0.97f, 0.64f, 0.46f, 0.35f, 0.26f}};
    std::string country;
    if (auto* common = StorageManager::Instance().GetStorage<StorageCommon>()) country = common->Country;
    auto* platforms = _taichiAC25Configs.Find(UpperCase(country));
    if (!platforms) platforms = _taichiAC25Configs.Find(OtherCountries);
    const TaichiAC25Config* config = platforms ? platforms->Find(Platform) : nullptr;
    return config ? *config : standard;
}

// --- Groups ---------------------------------------------------------------------------------------------------------

std::string ChangeableConfig::GetGroups() const { return _groupId.empty() ? RemoteText(GroupKey) : _groupId; }

bool ChangeableConfig::IsTargetPlayer() const {
    return _isTarget || !Preferences::Instance().GetText(GroupKey).empty();
}

std::string ChangeableConfig::GetGroupsAll() const { return Preferences::Instance().GetText(AllGroupsKey); }

// The server may know better than the remote service which group it is.
void ChangeableConfig::AskForTestGroups() const {
    CGetTestGroups request;
    request.set_group_id(_groupId);
    APIManager::Instance().Send<CGetTestGroups, SGetTestGroups>(
        request,
        [](const SGetTestGroups& reply) {
            if (reply.group_ids_size() > 0) Instance().SetGroupId(reply.group_ids(0));
        },
        [](ErrorCode code, const std::string& text, auto*) { LogFailure("get test groups", code, text); });
}

void ChangeableConfig::SetGroupId(const std::string& group) {
    _groupId = group;
    _isTarget = !group.empty();
    Preferences& preferences = Preferences::Instance();
    if (_isTarget) {
        preferences.SetText(GroupKey, group);
        OutsideTrackers::Instance().PartnerParameter("abtests", group);
        UpdateGroupsAll(group);
    } else {
        preferences.Delete(GroupKey);
    }
    preferences.FlushInBackground();
}

void ChangeableConfig::UpdateGroupsAll(const std::string& group) {
    std::string all = Preferences::Instance().GetText(AllGroupsKey);
    if (all.find(group) != all.npos) return;  // a part of another name counts too
    all += all.empty() ? group : "," + group;
    DebugUtil::Log("ABTest: Add new group:{0}, all group:{1}", group, all);
    Preferences::Instance().SetText(AllGroupsKey, all);
}

}  // namespace Ferrunkit::Asset
