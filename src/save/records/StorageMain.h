#pragma once
#include "save/records/StorageHome.h"

// Common flags, and when popups come next, as the texts of dates.
struct StorageCommonData : StorageBase {
    Saved<int> Id{this, "id", SaveNow};
    StorageDictionary<std::string, int> Items{this, "items", SaveNow};
    Saved<int> HasFirstLead{this, "hasFirstLead", SaveNow};
    Saved<bool> LikeUs{this, "likeUs", SaveNow};
    Saved<bool> RateUs{this, "rateUs", SaveNow};
    Saved<bool> ConnectFacebook{this, "connectFacebook", SaveNow};
    Saved<std::optional<std::string>> LastPopupLikeUs{this, "lastPopupLikeUs", SaveNow};
    Saved<std::optional<std::string>> LastPopupRateUs{this, "lastPopupRateUs", SaveNow};
    Saved<std::optional<std::string>> LastPopupConnectFacebook{this, "lastPopupConnectFacebook", SaveNow};
    Saved<bool> AcceptPrivacy{this, "acceptPrivacy", SaveNow};
    Saved<std::optional<std::string>> InterstialLastShowDay{this, "interstialLastShowDay", SaveNow};
    Saved<int> InterstitialTodayCounter{this, "interstitialTodayCounter", SaveNow};
    Saved<std::optional<std::string>> RewardLastShowDay{this, "rewardLastShowDay", SaveNow};
    Saved<int> RewardTodayCounter{this, "rewardTodayCounter", SaveNow};
    Saved<std::optional<std::string>> StarterPackShowTime{this, "starterPackShowTime", SaveNow};
    Saved<int> ShouldShowStarterPack{this, "shouldShowStarterPack", SaveNow};
    Saved<bool> NotifitionOn{this, "notifitionOn", SaveNow};
    Saved<bool> MusicOn{this, "musicOn", SaveNow};
    Saved<bool> SoundOn{this, "soundOn", SaveNow};
    Saved<bool> PlayCG{this, "playCG", SaveNow};
    Saved<bool> GotFacebookAward{this, "gotFacebookAward", SaveNow};
    Saved<bool> GotAppleAward{this, "gotAppleAward", SaveNow};
};

struct StorageMailData : StorageBase {
    StorageDictionary<std::string, int> MailState{this, "mailState", SaveNow};  // by mail; 0: unread
};

struct StorageGuide : StorageBase {
    StorageDictionary<std::string, std::string> GuideFinished{this, "guideFinished", SaveNow};  // each guide by itself
};

struct StorageBI : StorageBase {
    StorageDictionary<std::string, int> FinishedBI{this, "finishedBI", SaveNow};
    StorageDictionary<std::string, int> EnterRoomCountAfterFinished{this, "enterRoomCountAfterFinished", SaveNow};
    StorageDictionary<std::string, int> ChangeNodeCountAfterFinished{this, "changeNodeCountAfterFinished", SaveNow};
};

struct StorageVadsCount : StorageBase {
    Saved<int> VAdsRating{this, "vAdsRating", SaveNow};
    Saved<int> VAdsPurchase{this, "vAdsPurchase", SaveNow};
    Saved<int> VAdsDaily{this, "vAdsDaily", SaveNow};
};

struct StorageDialog : StorageBase {
    StorageList<int> FinishedDialog{this, "finishedDialog", SaveNow};
};

struct StorageSpin : StorageBase {
    Saved<int> Count{this, "count"};
    Saved<uint64_t> NextFreeTime{this, "nextFreeTime", DeviceUntil};
};

struct StorageAdData : StorageBase {
    Saved<std::optional<std::string>> LastResetTime{this, "lastResetTime", SaveNow};
    StorageDictionary<int, std::string> AdPlayTimeDic{this, "adPlayTimeDic"};
    StorageDictionary<int, int> AdPlayCountDic{this, "adPlayCountDic"};
};

struct StorageShopPack : StorageBase {
    Saved<uint64_t> PackStartTimestamp{this, "packStartTimestamp", DeviceSince, SaveNow};
    Saved<uint64_t> PackPurchaseTimestamp{this, "packPurchaseTimestamp", DeviceSince, SaveNow};
    Saved<uint64_t> DailyPackBuyTimestamp{this, "dailyPackBuyTimestamp", DeviceSince, SaveNow};
    Saved<uint64_t> StoreSaleEveryDayPopTimestamp{this, "storeSaleEveryDayPopTimestamp", DeviceSince, SaveNow};
};

// The root of an older game. It is never registered: whoever asks for it gets none.
struct StorageMain : StorageBase {
    static constexpr const char* TypeName = "StorageMain";

    Saved<StorageMailData> MailData{this, "mailData"};
    Saved<StorageGuide> Guide{this, "guide"};
    Saved<StorageBI> Bi{this, "bi"};
    Saved<StorageVadsCount> VadsCount{this, "vadsCount"};
    Saved<StorageCommonData> CommonData{this, "commonData"};
    Saved<bool> NotFirstPlay{this, "notFirstPlay", SaveNow};
    Saved<StorageHome> HomeData{this, "homeData"};
    Saved<StorageDialog> DialogData{this, "dialogData"};
    Saved<bool> RemoveAd{this, "removeAd"};
    Saved<StorageSpin> Spin{this, "spin"};
    Saved<StorageAdData> AdData{this, "adData"};
    Saved<StorageShopPack> ShopPack{this, "shopPack"};
};

// Part of the format, though no record holds it.
struct StorageCatData : StorageBase {
    Saved<std::optional<std::string>> LastVideoShowDay{this, "lastVideoShowDay", SaveNow};
    Saved<std::optional<std::string>> LastVideoShowTick{this, "lastVideoShowTick", SaveNow};
    Saved<std::optional<std::string>> LastFreeDay{this, "lastFreeDay", SaveNow};
    Saved<int> TodayVideoCount{this, "todayVideoCount", SaveNow};
    Saved<int> TodayFreeCount{this, "todayFreeCount", SaveNow};
    Saved<int> CurrentStage{this, "currentStage", SaveNow};
    Saved<bool> AutoAddChance{this, "autoAddChance", SaveNow};
};
