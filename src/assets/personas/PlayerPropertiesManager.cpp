/*
 * Exchanges player data with the game server and decides what kind of payer the player is. Init
 * loads the last stored answer, then asks for a new one and uploads the device's data; OnFrame
 * repeats this by two timers. The kind of payer comes from several sources in a fixed order:
 * recorded revenue, then a campaign's override that was saved, then the flags of the remote
 * config. Sync, Keep and Load share _personas, while the saved override in StorageCommon links
 * TakeMarketingOverride with later calls of FetchPlayerPurchaseType.
 */
#include "assets/personas/PlayerPropertiesManager.h"

#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "engine/data/Codec.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "net/APIManager.h"
#include "net/FailureLog.h"
#include "net/account/AccountManager.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "net/remoteconfig/RemoteConfigService.h"
#include "others.pb.h"
#include "personas_api.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit::Network::API::Protocol;
using Ferrunkit::Asset::ChangeableConfig;
using Ferrunkit::Asset::RemoteConfigService;
using Ferrunkit::Network::API::APIManager;

namespace Ferrunkit::Network::PlayerProperties {

static constexpr float SyncInterval = 120, UploadInterval = 300;  // seconds
static constexpr const char* StoredKey = "PlayerPropertiesPb";

static StorageCommon* Common() { return StorageManager::Instance().GetStorage<StorageCommon>(); }

// Constructor and destructor stand here because the header only declares Personas, and the
// unique_ptr needs the whole type to create and delete it.
PlayerPropertiesManager::PlayerPropertiesManager() : _personas(std::make_unique<Personas>()) {}
PlayerPropertiesManager::~PlayerPropertiesManager() = default;

void PlayerPropertiesManager::Init(Delegate<void(bool)> onSynced) {
    // Loading comes first, so that the properties of the last stored answer can be read until the
    // server replies, or if it fails to.
    Load();
    Sync(std::move(onSynced));
    Upload();
    FetchPlayerPurchaseType();
}

void PlayerPropertiesManager::OnFrame() {
    float seconds = Clock::Instance().Delta();
    _syncTimer += seconds;
    _uploadTimer += seconds;
    if (_syncTimer >= SyncInterval) {
        _syncTimer = 0;
        Sync();
        FetchPlayerPurchaseType();
        // This also skips the upload check below, but only for this frame: _uploadTimer keeps its
        // value, so an upload that is due goes out on the next one.
        if (_playerType == PlayerPurchaseType::PAID) return;
        // Init doesn't ask for the campaigns, so the first request goes out when the sync timer
        // first reaches 120 seconds.
        FetchMarketingOverrides();
    }
    if (_uploadTimer >= UploadInterval) ManualUpload();
}

// --- What the server knows ------------------------------------------------------------------------------------------

int64_t PlayerPropertiesManager::LastLoginDate() const { return int64_t(_personas->last_login_date()); }

void PlayerPropertiesManager::Load() {
    if (!Preferences::Instance().Has(StoredKey)) return;
    // Parsed into an object of its own, so that damaged data leaves _personas as it was.
    auto stored = std::make_unique<Personas>();
    auto bytes = Codec::FromBase64(Preferences::Instance().GetText(StoredKey));
    if (!bytes || !stored->ParseFromString(*bytes)) return DebugUtil::LogError("{0} is damaged.", StoredKey);
    _personas = std::move(stored);
}

void PlayerPropertiesManager::Sync(Delegate<void(bool)> onDone) {
    // Sets the flag and looks at its old value in one step. A call during another sync isn't
    // queued: it hears false at once.
    if (std::exchange(_isSyncing, true)) return onDone(false);
    ChangeableConfig::Instance().FetchDataAsync();
    auto onReply = [this, onDone](const SGetPersonas& reply) {
        // Cleared before onDone, so that the callback may start the next sync itself.
        _isSyncing = false;
        onDone(Keep(reply));
    };
    auto onError = [this, onDone](ErrorCode code, const std::string& text, const SGetPersonas*) {
        LogFailure("get personas", code, text);
        _isSyncing = false;
        onDone(false);
    };
    APIManager::Instance().Send<CGetPersonas, SGetPersonas>({}, {this, onReply}, {this, onError});
}

bool PlayerPropertiesManager::Keep(const SGetPersonas& reply) {
    if (!reply.has_personas()) {
        DebugUtil::LogError("The server knows nothing of the player.");
        return false;
    }
    *_personas = reply.personas();
    // The message is binary and the preferences hold text, hence Base64. Load undoes it.
    Preferences::Instance().SetText(StoredKey, Codec::Base64(_personas->SerializeAsString()));
    _isInitialized = true;
    return true;
}

void PlayerPropertiesManager::ManualUpload() {
    _uploadTimer = 0;
    Upload();
}

void PlayerPropertiesManager::Upload() {
    StorageCommon* common = Common();
    if (!common) return;
    static const char* const networks[] = {"Unknown", "NoNetwork", "Cellular", "Wifi"};
    // As size_t a negative status becomes a huge number, so the range check below turns it into
    // "Unknown" as well.
    size_t network = size_t(DeviceHelper::GetNetworkStatus());
    CUpdatePersonas request;
    Personas& own = *request.mutable_personas();
    own.set_player_id(common->PlayerId);
    own.set_player_type(Account::AccountManager::Instance().HasBindFacebook());
    own.set_platform("android");
    own.set_installed_at(common->InstalledAt);
    own.set_device_memory(std::to_string(DeviceHelper::GetTotalMemory()));
    own.set_device_model(DeviceHelper::GetDeviceModel());
    own.set_device_type(DeviceHelper::GetDeviceType());
    own.set_device_os_version(DeviceHelper::GetOSVersion());
    own.set_device_language(DeviceHelper::GetLanguage());
    own.set_network_type(networks[network < std::size(networks) ? network : 0]);
    own.set_client_version(common->NaviveVersion);
    own.set_country(common->Country);
    own.set_res_version(common->ResVersion);
    own.set_device_id(common->DeviceId);
    own.set_email(common->Email);
    own.set_facebook_email(common->FacebookEmail);
    own.set_facebook_name(common->FacebookName);
    own.set_facebook_id(common->FacebookId);
    APIManager::Instance().Send<CUpdatePersonas, SUpdatePersonas>(
        request, nullptr,
        [](ErrorCode code, const std::string& text, auto*) { LogFailure("update personas", code, text); });
}

// --- Who will pay ---------------------------------------------------------------------------------------------------

void PlayerPropertiesManager::FetchPlayerPurchaseType() {
    if (StorageCommon* common = Common()) {
        auto saved = PlayerPurchaseType(common->AdsPredictUserGroup.Get());
        bool hasPaid = common->RevenueUSDCents != 0;
        // Certain means that the flags further down are not asked. With no revenue, the override
        // set and a saved 3, the type is LOW_POSSIBILITY_TO_PAY and the method ends here. An
        // uncertain saved type only fills in while the type is still UNKNOWN.
        bool isCertain = hasPaid || (common->AdsUserGroupMarketingOverride && saved > PlayerPurchaseType::UNKNOWN);
        if (isCertain || _playerType == PlayerPurchaseType::UNKNOWN) {
            _playerType = hasPaid ? PlayerPurchaseType::PAID : saved;
        }
        if (isCertain) return;
    }
    RemoteConfigService& service = RemoteConfigService::Instance();
    if (!service.IsReady()) return;
    ChangeableConfig::Instance().FetchDataAsync();
    // Tried from the most likely down, and the first flag that is set wins. If none is, the type
    // stays as it was.
    for (auto& [flag, type] : {std::pair("most_likely", PlayerPurchaseType::HIGH_POSSIBILITY_TO_PAY),
                               std::pair("middle", PlayerPurchaseType::LOW_POSSIBILITY_TO_PAY),
                               std::pair("least_likely", PlayerPurchaseType::NO_POSSIBILITY_TO_PAY)}) {
        if (!service.GetFlag(std::string("purchase_probability_") + flag)) continue;
        _playerType = type;
        return;
    }
}

bool PlayerPropertiesManager::PlayerPurchaseTypeMarketingOverride() {
    StorageCommon* common = Common();
    return common && common->AdsUserGroupMarketingOverride;
}

// The server has a table of campaigns, by parts of their names, and what kind of players they bring.
void PlayerPropertiesManager::FetchMarketingOverrides() {
    StorageCommon* common = Common();
    std::string campaign = common ? common->Marketing.Campaign.Get() : "";
    if (campaign.empty()) return;
    CGetConfig request;
    request.set_route("campaigns_group");
    // The campaign is captured by value, so the reply is compared with the one that was current
    // when the request went out.
    APIManager::Instance().Send<CGetConfig, SGetConfig>(
        request, {this, [=, this](const SGetConfig& reply) { TakeMarketingOverride(campaign, reply.config().json()); }},
        [](ErrorCode code, const std::string& text, auto*) { LogFailure("get campaigns", code, text); });
}

// In small letters and without blanks.
static std::string Plain(std::string_view text) {
    std::string plain = LowerCase(text);
    // The cast matters: isspace is undefined for negative values, which the bytes of letters
    // beyond ASCII can be where char is signed.
    std::erase_if(plain, [](char letter) { return std::isspace(uint8_t(letter)); });
    return plain;
}

static int ReadType(const Json& value) {
    // The table may hold its numbers as text or as plain numbers. What can't be read as one
    // becomes 0, which the caller skips.
    std::string written = value.IsText() ? value.Text() : value.Write();
    return ToNumber<int>(Trim(written)).value_or(0);
}

void PlayerPropertiesManager::TakeMarketingOverride(const std::string& campaign, const std::string& table) {
    // Asked again here, because the player may have become PAID while the request was under way.
    if (_playerType == PlayerPurchaseType::PAID) return;
    const Json campaigns = Json::Parse(table);
    for (auto& [name, value] : campaigns.Members()) {
        int type = ReadType(value);
        // The row's name need only be a part of the campaign's: "Summer Sale" becomes "summersale"
        // and is found in "summersaleus". The first row that fits ends the search.
        if (type < 1 || Plain(campaign).find(Plain(name)) == std::string::npos) continue;
        _playerType = PlayerPurchaseType(type);
        if (StorageCommon* common = Common()) {
            // Both are saved together: with the override set, FetchPlayerPurchaseType takes this
            // type as certain and no longer lets the flags replace it.
            common->AdsPredictUserGroup = type;
            common->AdsUserGroupMarketingOverride = true;
        }
        return;
    }
}

}  // namespace Ferrunkit::Network::PlayerProperties
