#pragma once
#include "app/platform/SettingsAsset.h"

enum class VersionStatus { RELEASE, DEBUG, LOCAL };

// Where the servers are and what the game may ask of them. Release builds take the release values, all others the beta
// ones.
struct ConfigurationController : SettingsAsset<ConfigurationController> {
    static constexpr const char* Path = "Settings/ConfigurationController";

    VersionStatus Version = VersionStatus::DEBUG;
    std::string ApiConfigClassName;  // one route table alone; "": all
    std::string ApiServerUrlRelease, ApiServerUrlBeta;
    std::string ApiServerSecretRelease, ApiServerSecretBeta = "zintek";
    int ApiServerTimeoutRelease = 15, ApiServerTimeoutBeta = 15;  // seconds that each request has at least
    std::string ResServerUrlRelease, ResServerUrlBeta;            // content
    bool SocketIoEnabled = false;
    bool UserPermissionLoginToken = true, UserPermissionBasicInfo = true;  // what a social login asks for
    bool UserPermissionPublish = false, UserPermissionFriendList = true;
    std::string UpdateUrl, PrivacyPolicyUrl, TermsOfServiceUrl;
    FIELDS(ConfigurationController, Version, ApiConfigClassName, ApiServerUrlRelease, ApiServerUrlBeta,
           ApiServerSecretRelease, ApiServerSecretBeta, ApiServerTimeoutRelease, ApiServerTimeoutBeta,
           ResServerUrlRelease, ResServerUrlBeta, SocketIoEnabled, UserPermissionLoginToken, UserPermissionBasicInfo,
           UserPermissionPublish, UserPermissionFriendList, UpdateUrl, PrivacyPolicyUrl, TermsOfServiceUrl)

    bool IsRelease() const { return Version == VersionStatus::RELEASE; }
    const std::string& ApiServerUrl() const { return IsRelease() ? ApiServerUrlRelease : ApiServerUrlBeta; }
    const std::string& ApiServerSecret() const { return IsRelease() ? ApiServerSecretRelease : ApiServerSecretBeta; }
    int ApiServerTimeout() const { return IsRelease() ? ApiServerTimeoutRelease : ApiServerTimeoutBeta; }
    const std::string& ResServerUrl() const { return IsRelease() ? ResServerUrlRelease : ResServerUrlBeta; }
};

// The keys of what lies on the player's machine. What was written with one set of keys can be read with it alone.
struct CipherSettings : SettingsAsset<CipherSettings> {
    static constexpr const char* Path = "Settings/CipherSettings";

    std::string SaveKey = "5c1e8a27d04b93f6e2a17c58b90d34e6f1a82b5c7d09e43a6b18c2f5d7e90a31";  // 32 bytes in hex
    std::string SaveVector = "9e2b7d41c60a58f3b1e4d27a09c86f35";                               // 16 bytes in hex
    std::string TextKey = "qapmrvntjokhwbce";  // of enciphered texts that come with the game
    FIELDS(CipherSettings, SaveKey, SaveVector, TextKey)
};

// The game as an application.
struct ApplicationSettings : SettingsAsset<ApplicationSettings> {
    static constexpr const char* Path = "Settings/ApplicationSettings";

    std::string ProductName = "Hotel", Identifier = "local.hotel";
    std::string VersionName = "1.0.0";
    int VersionCode = 1;
    FIELDS(ApplicationSettings, ProductName, Identifier, VersionName, VersionCode)
};

struct DebugConfigController : SettingsAsset<DebugConfigController> {
    static constexpr const char* Path = "Settings/DebugConfigController";

    int MaxEnergy = 5;
    FIELDS(DebugConfigController, MaxEnergy)
};
