#include "net/analytics/EventHeader.h"

#include <ctime>

#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "bi.pb.h"
#include "engine/data/Format.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

namespace Ferrunkit::Network::BI {

using Header = Protocol::BiEvent::Common;

static Protocol::PlayerType TypeOfPlayer() {
    const auto& account = Account::AccountManager::Instance();
    if (account.HasBindFacebook()) return Protocol::PLAYER_TYPE_FACEBOOK;
    return account.HasBindEmail() ? Protocol::PLAYER_TYPE_EMAIL : Protocol::PLAYER_TYPE_GUEST;
}

static void DescribePlayer(Header& header, const StorageCommon& save) {
    header.set_player_id(save.PlayerId);
    header.set_player_type(TypeOfPlayer());
    header.set_player_name(save.Name.Get());
    header.set_player_email(save.Email.Get());
    header.set_facebook_id(save.FacebookId.Get());
    header.set_facebook_email(save.FacebookEmail.Get());
    header.set_facebook_name(save.FacebookName.Get());
    header.set_installed_at(save.InstalledAt);
    header.set_revenue_usd_cents(save.RevenueUSDCents);
    header.set_adid(save.Adid.Get());
    header.set_idfa(save.Idfa.Get());
    header.set_adjust_id(save.AdjustId.Get());
    header.set_device_country(save.Country.Get());
    header.set_resource_version(save.ResVersion.Get());
    header.set_user_group_ad(uint32_t(save.AdsPredictUserGroup.Get()));
    header.set_campaign_type_code(save.CampaignTypeCode);
    const auto& trials = Asset::ChangeableConfig::Instance();
    if (trials.IsTargetPlayer()) header.set_abtests(trials.GetGroups());
}

// Hours ahead of UTC, in winter.
static double StandardZone() {
    tzset();
    return -timezone / 3600.;
}

static void DescribeDevice(Header& header) {
    constexpr const char* Networks[] = {"Unknown", "NoNetwork", "Cellular", "Wifi"};
    header.set_platform(Protocol::Platform(DeviceHelper::GetPlatform()));
    header.set_device_id(DeviceHelper::GetDeviceId());
    header.set_device_os_name(DeviceHelper::GetOSName());
    header.set_device_os_version(DeviceHelper::GetOSVersion());
    header.set_device_screen_resolution(DeviceHelper::GetResolution());
    header.set_device_language(DeviceHelper::GetLanguage());
    header.set_device_memory(std::to_string(DeviceHelper::GetTotalMemory()));
    header.set_device_model(DeviceHelper::GetDeviceModel());
    header.set_device_type(DeviceHelper::GetDeviceType());
    header.set_device_timezone(Format("{0:0.##}", StandardZone()));
    header.set_network_type(Networks[size_t(DeviceHelper::GetNetworkStatus())]);
    header.set_ip(DeviceHelper::GetLocalIp());
}

static void DescribeRun(Header& header) {
    const auto& server = API::APIManager::Instance();
    const auto& storage = StorageManager::Instance();
    header.set_environment("prod");
    header.set_client_version(std::to_string(PlatformBridge::Instance().GetVersionCode()));
    header.set_client_version_name(PlatformBridge::Instance().GetVersionName());
    header.set_created_at(server.GetServerTime());
    header.set_local_version(storage.LocalVersion());
    header.set_remote_version_ack(storage.RemoteVersionACK());
    header.set_remote_version_local(storage.RemoteVersionSYN());
    header.set_has_login(Account::AccountManager::Instance().HasLogin());
    header.set_has_network(server.HasNetwork());
}

void EventHeader::PutOn(Protocol::BiEvent& event) {
    auto* save = StorageManager::Instance().GetStorage<StorageCommon>();
    if (!save) return;
    Header& header = *event.mutable_common();
    DescribePlayer(header, *save);
    DescribeDevice(header);
    DescribeRun(header);

    TextMap extras, groups = UserGroups ? *UserGroups : UserGroupSource();
    FillExtras(extras);
    header.mutable_common_extras()->insert(extras.begin(), extras.end());
    header.mutable_user_groups()->insert(groups.begin(), groups.end());
    header.set_sequence(_sequence++);
}

}  // namespace Ferrunkit::Network::BI
