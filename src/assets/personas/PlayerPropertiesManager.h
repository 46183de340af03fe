#pragma once
#include <memory>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

namespace Ferrunkit::Network::API::Protocol {
class Personas;
class SGetPersonas;
}  // namespace Ferrunkit::Network::API::Protocol

namespace Ferrunkit::Network::PlayerProperties {

// How likely the player is to pay. A campaign may have numbers of its own.
enum class PlayerPurchaseType { UNKNOWN, PAID, HIGH_POSSIBILITY_TO_PAY, LOW_POSSIBILITY_TO_PAY, NO_POSSIBILITY_TO_PAY };

// Tells the game server of the player's device, keeps what the server knows of the player, and guesses who will pay.
class PlayerPropertiesManager : public Manager<PlayerPropertiesManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Network.PlayerProperties.PlayerPropertiesManager";
    using Personas = API::Protocol::Personas;

    PlayerPropertiesManager();
    ~PlayerPropertiesManager() override;

    void Init(Delegate<void(bool)> onSynced = nullptr);  // after each login
    void Sync(Delegate<void(bool)> onDone = nullptr);    // false while another one is under way
    void ManualUpload();

    const Personas& PlayerProperties() const { return *_personas; }  // of the server's last answer
    int64_t LastLoginDate() const;                                   // milliseconds, of the login before this one
    bool IsInitialized() const { return _isInitialized; }            // it has answered since the start

    void FetchPlayerPurchaseType();
    PlayerPurchaseType PurchaseType() const { return _playerType; }
    static bool PlayerPurchaseTypeMarketingOverride();  // the campaign that brought the player says it

private:
    void OnFrame() override;
    void Load();
    bool Keep(const API::Protocol::SGetPersonas& reply);
    void Upload();
    void FetchMarketingOverrides();
    void TakeMarketingOverride(const std::string& campaign, const std::string& table);

    std::unique_ptr<Personas> _personas;
    PlayerPurchaseType _playerType = PlayerPurchaseType::UNKNOWN;
    float _syncTimer = 0, _uploadTimer = 0;
    bool _isSyncing = false, _isInitialized = false;
};

}  // namespace Ferrunkit::Network::PlayerProperties
