/*
 * Fetches the player's configuration from the server, hands its parts to the control centre, the
 * adverts and the levels, and keeps the predicted class of payer in the save. GetRemoteConfig
 * sends the request, and a reply goes to TakeRemoteConfig, which applies the parts and then passes
 * the current prediction to Init. A reply and an error both end in Announce, which fires its event
 * once until Dispose resets the flag.
 */
#include "services/groups/UserGroupModel.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/platform/RijndaelManager.h"
#include "assets/personas/PlayerPropertiesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "error_code.pb.h"
#include "level/ClientMgr.h"
#include "net/APIManager.h"
#include "others.pb.h"
#include "save/Save.h"
#include "services/plugins/ads/AdConfig.h"
#include "ui/tasks/TaskEntity.h"

using namespace Ferrunkit::Network::API::Protocol;
using namespace Ferrunkit::Network::PlayerProperties;
using Ferrunkit::DebugUtil;

// No prediction is asked for at this point, so UNKNOWN is passed; a player with revenue is still
// marked as PAID by this call.
static const Registered<StartStep> NAMELESS{
    {UserGroupModel::TypeName, [] { UserGroupModel::Init(int(PlayerPurchaseType::UNKNOWN)); }}};

// Answers true as soon as the request is sent; USER_GROUP_INIT_FINISHED tells when the first
// answer is there.
static bool AskForUserGroup() {
    UserGroupModel::Instance().GetRemoteConfig();
    return true;
}
static const Registered<TaskSystem::TaskEntity> NAMELESS{{"UserGroupRequest", &AskForUserGroup}};

// --- The group ------------------------------------------------------------------------------------------------------

// Who has paid is a payer. Otherwise a group only ever becomes less promising, and a player who has none gets none.
void UserGroupModel::InitUserGroup(int purchaseType) {
    StorageCommon& common = Save::Common();
    if (common.RevenueUSDCents != 0) {
        common.AdsPredictUserGroup = int(PlayerPurchaseType::PAID);
        return;
    }
    int group = common.AdsPredictUserGroup;
    // Groups compare as numbers, the larger the less promising: with 2 stored, a prediction of 3
    // gets through, and one of 1 or 2 doesn't.
    if (group == int(PlayerPurchaseType::UNKNOWN) || group >= purchaseType) return;
    if (!PlayerPropertiesManager::PlayerPurchaseTypeMarketingOverride()) common.AdsPredictUserGroup = purchaseType;
}

int UserGroupModel::GetAdsPredictUserGroup() { return Save::Common().AdsPredictUserGroup; }

// --- The server's configuration -------------------------------------------------------------------------------------

static void TakeControlCenter(const Json& config) {
    constexpr const char* key = "controlcenter";
    if (!config.Has(key)) return;
    // The server may send the part as a text or as a nested object; an object is written out, so
    // that a text is stored either way.
    std::string text = config[key].IsText() ? config[key].Text() : config[key].Write();
    // Stored before the event goes out, so that a listener who reads it finds the new text.
    Ferrunkit::Utils::SaveToLocal(key, text);
    DebugUtil::Log("Got remote control center config : {0}", text);
    CommonEvent::DispatchEvent(EventEnum::OnControlCenterUpdate);
}

static void TakeAdvertWeights(const Json& config) {
    using Tivlet::AdConfig;
    // Read into a local first: if the key is missing or the fields can't be read, the weights in
    // use stay.
    if (AdConfig::Weights videos;
        config.Has(AdConfig::AdGlobalKey) && ReadFields(config[AdConfig::AdGlobalKey], videos)) {
        AdConfig::Instance().UpdateAdConfig(videos);
        DebugUtil::Log("Getted remote ad global : {0}", WriteFields(videos));
    }
    if (AdConfig::Weights others;
        config.Has(AdConfig::InterstitialKey) && ReadFields(config[AdConfig::InterstitialKey], others)) {
        AdConfig::Instance().UpdateInterstitialConfig(others);
        DebugUtil::Log("Getted remote ad inters : {0}", WriteFields(others));
    }
}

// Servers send switches as they are, or as texts.
static bool SwitchOf(const Json& value, bool otherwise) {
    // The texts "true" and "false" decide in upper or lower case, whatever the fallback is; for
    // other values Bool decides, with the fallback at hand.
    std::string text = LowerCase(value.Text());
    return text == "true" || (text != "false" && value.Bool(otherwise));
}

static void TakeSwitches(const Json& config) {
    auto global = HotelConfigManager::Instance().HotelGlobalConfig;
    ClientMgr& client = ClientMgr::Instance();
    // If the global table isn't there, the fallback is false.
    client.IsDynamicDifficultyEnabled =
        SwitchOf(config["isDynamicDifficultyEnabled"], global && global->EnableDynamicDifficulty);
    client.IsLevelOrderAccelerate = SwitchOf(config["isLevelOrderAccelerate"], false);
}

void UserGroupModel::GetRemoteConfig() {
    auto onReply = [this](const SGetConfig& reply) { TakeRemoteConfig(reply.config().json()); };
    auto onError = [this](ErrorCode code, const std::string& text, const SGetConfig*) {
        DebugUtil::Log("CGetConfig Error {0}  {1}", Messages::EnumName(code), text);
        // Nothing has been applied, but whoever waits for the event must be able to go on.
        Announce();
    };
    Ferrunkit::Network::API::APIManager::Instance().Send<CGetConfig, SGetConfig>({}, {this, onReply}, {this, onError});
}

void UserGroupModel::TakeRemoteConfig(const std::string& json) {
    const Json config = Json::Parse(json);
    if (config.IsObject()) {
        TakeControlCenter(config);
        TakeAdvertWeights(config);
        TakeSwitches(config);
        int predicted = int(PlayerPropertiesManager::Instance().PurchaseType());
        DebugUtil::Log("支付预测 firebaseUserGroup : {0}", predicted);
        // The prediction comes from PlayerPropertiesManager, not from the reply, and InitUserGroup
        // decides whether it replaces the stored group.
        Init(predicted);
    } else {
        DebugUtil::LogWarning("the server's configuration can't be read");
    }
    Announce();
}

void UserGroupModel::Announce() {
    // The flag is set before the event is sent, so a listener that leads back here doesn't fire it
    // a second time.
    if (!std::exchange(_hasAnnounced, true)) CommonEvent::DispatchEventImmediately(EventEnum::USER_GROUP_INIT_FINISHED);
}
