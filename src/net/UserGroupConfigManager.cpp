#include "net/UserGroupConfigManager.h"

#include "app/core/DebugUtil.h"
#include "bi.pb.h"
#include "error_code.pb.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "remote_config.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit::Network::API::Protocol;

namespace Ferrunkit::Network::RemoteConfig {

using BI::BIManager;

static void NoteGroups(const SGetSegmentationConfig& reply, bool isForPresent) {
    StorageCommon* save = StorageManager::Instance().GetStorage<StorageCommon>();
    if (save && isForPresent) save->CampaignTypeCode = reply.campaign_type_code();
    for (auto& [module, group] : reply.group_id_data()) {
        if (save) save->RemoteGroupIdDatas.Set(module, group);
        BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_USER_GROUP_CONFIG_SUCCESS,
                                                  {module, std::to_string(group)});
    }
}

// No fault of the game: anybody may be without a network.
static void NoteFailure(const std::string& text) {
    BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_USER_GROUP_CONFIG_FAILURE, {text});
    DebugUtil::LogWarning("### SGetSegmentationConfig response Error ###{0}", text);
}

static void Send(const CGetSegmentationConfig& request, UserGroupConfigManager::Callback onDone, bool isForPresent) {
    auto onReply = [=](const SGetSegmentationConfig& reply) {
        onDone(&reply);
        NoteGroups(reply, isForPresent);
    };
    auto onError = [=](ErrorCode, const std::string& text, const SGetSegmentationConfig*) {
        NoteFailure(text);
        onDone(nullptr);
    };
    API::APIManager::Instance().Send<CGetSegmentationConfig, SGetSegmentationConfig>(request, onReply, onError);
}

void UserGroupConfigManager::Request(const std::vector<std::string>& modules, Callback onDone, bool onlyGroupConfig) {
    CGetSegmentationConfig request;
    for (const std::string& module : modules) request.add_config_key(module);
    request.set_only_group_config(onlyGroupConfig);
    Send(request, std::move(onDone), true);
}

void UserGroupConfigManager::Request(const OrderedMap<std::string, uint32_t>& groups, Callback onDone,
                                     bool onlyGroupConfig) {
    if (groups.empty()) return;
    CGetSegmentationConfig request;
    for (auto& [module, group] : groups) {
        request.add_config_key(module);
        (*request.mutable_config_group_id())[module] = group;
    }
    request.set_only_group_config(onlyGroupConfig);
    Send(request, std::move(onDone), false);
}

}  // namespace Ferrunkit::Network::RemoteConfig
