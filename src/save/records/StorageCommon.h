#pragma once
#include "save/StorageContainers.h"

// The campaign that the install came from; each text is stored once.
struct StorageMarketing : StorageBase {
    Saved<std::string> Tracker{this, "tracker"};
    Saved<std::string> Network{this, "network"};
    Saved<std::string> Campaign{this, "campaign"};
    Saved<std::string> AdGroup{this, "adGroup"};
    Saved<std::string> Creative{this, "creative"};
    Saved<std::string> ClickLabel{this, "clickLabel"};
};

// On which days the game was played.
struct StorageActiveData : StorageBase {
    Saved<uint64_t> LastActiveTime{this, "lastActiveTime", DeviceSince};  // s, the first activity of that day
    Saved<uint32_t> TotalActiveDays{this, "totalActiveDays"};
    Saved<uint32_t> ContinuousActiveDays{this, "continuousActiveDays"};
    Saved<uint64_t> ActiveRevenueUSDCents{this, "activeRevenueUSDCents", NoMoment};
};

// The configuration that was chosen for the player, of one module.
struct StorageConfigHub : StorageBase {
    Saved<std::string> Module{this, "module"};
    Saved<int> VersionIOS{this, "versionIOS"};
    Saved<int> VersionAndroid{this, "versionAndroid"};
    Saved<int> UserGroup{this, "userGroup"};
    Saved<int64_t> CreateTime{this, "createTime", DeviceSince};  // ms
    Saved<int64_t> Duration{this, "duration", NoMoment};         // ms; below 1: for ever
};

// Who the player is, on what device, and what has been paid: the root that outlives games.
struct StorageCommon : StorageBase {
    static constexpr const char* TypeName = "StorageCommon";

    Saved<uint64_t> PlayerId{this, "playerId", NoMoment, SaveNow};  // the server's; 0 before the first login
    Saved<std::string> DeviceId{this, "deviceId", SaveNow};
    Saved<std::string> Email{this, "email", SaveNow};
    Saved<std::string> FacebookId{this, "facebookId", SaveNow};
    Saved<std::string> FacebookName{this, "facebookName"};
    Saved<std::string> FacebookEmail{this, "facebookEmail"};
    Saved<std::string> Name{this, "name"};
    Saved<uint32_t> RevenueCount{this, "revenueCount", SaveNow};
    Saved<uint64_t> RevenueUSDCents{this, "revenueUSDCents", NoMoment, SaveNow};
    Saved<uint64_t> LastRevenueTime{this, "lastRevenueTime", DeviceSince, SaveNow};  // ms
    Saved<uint64_t> InstalledAt{this, "installedAt", ServerSince};                   // ms of the first login
    Saved<uint64_t> UpdatedAt{this, "updatedAt", DeviceSince};  // ms of the last save, which is no change itself
    Saved<std::string> AdjustId{this, "adjustId", SaveNow};
    Saved<std::string> Adid{this, "adid"};
    Saved<std::string> Idfa{this, "idfa"};
    Saved<std::string> Idfv{this, "idfv"};  // unused
    Saved<std::string> Gaid{this, "gaid"};  // unused
    Saved<int> Platform{this, "platform"};
    Saved<std::string> Locale{this, "locale"};
    Saved<std::string> OrigLocale{this, "origLocale"};  // the language chosen first
    Saved<std::string> Country{this, "country"};
    Saved<std::string> Region{this, "region"};
    Saved<std::string> TimeZone{this, "timeZone"};
    Saved<std::string> ResVersion{this, "resVersion"};
    Saved<std::string> NaviveVersion{this, "naviveVersion"};
    Saved<std::string> DeviceModel{this, "deviceModel"};
    Saved<std::string> DeviceType{this, "deviceType"};
    Saved<std::string> DeviceMemory{this, "deviceMemory"};
    Saved<std::string> InviteCode{this, "inviteCode"};
    StorageDictionary<std::string, std::string> Abtests{this, "abtests"};  // unused
    Saved<std::string> FirebaseInstanceId{this, "firebaseInstanceId"};
    Saved<std::string> AppleAccountId{this, "appleAccountId"};
    Saved<int> AdsPredictUserGroup{this, "adsPredictUserGroup"};
    Saved<StorageMarketing> Marketing{this, "marketing"};
    Saved<bool> AdsUserGroupMarketingOverride{this, "adsUserGroupMarketingOverride"};
    Saved<StorageActiveData> ActiveData{this, "activeData"};
    Saved<int64_t> AdCountResetTime{this, "adCountResetTime", DeviceUntil};  // s
    Saved<int> AdCountStageState{
        this, "adCountStageState"};  // a bit for each daily milestone that was reported: 0x1, 0x10, 0x100, 0x1000
    Saved<int> AdRewardWatchedCount{this, "adRewardWatchedCount"};
    StorageDictionary<std::string, uint32_t> RemoteGroupIdDatas{this, "remoteGroupIdDatas"};  // by segmentation key
    StorageDictionary<std::string, StorageConfigHub> ConfigHub{this, "configHub"};            // by module
    Saved<int> CampaignTypeCode{this, "campaignTypeCode"};
    StorageDictionary<std::string, std::string> Extensions{this, "extensions",
                                                           SaveAndSendNow};  // emptied when another player logs in
    Saved<uint64_t> LastServerTime{this, "lastServerTime", ServerSince};     // ms, as the server told it last
};
