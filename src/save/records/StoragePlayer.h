#pragma once
#include "save/StorageContainers.h"

// What the player has done so far.
struct StorageUserBehaviour : StorageBase {
    StorageDictionary<int, int> BehaviourMap{this, "behaviourMap"};  // totals by kind of behaviour
};

// The player as others see them.
struct StorageGameProfile : StorageBase {
    Saved<std::string> NickName{this, "nickName"};
    Saved<bool> PortraitUnlock{this, "portraitUnlock"};
    StorageDictionary<int, bool> UnlockIconMap{this, "unlockIconMap"};    // by portrait
    Saved<int> CurIconId{this, "curIconId"};                              // 0: none yet
    StorageDictionary<int, bool> UnlockFrameMap{this, "unlockFrameMap"};  // by frame
    Saved<int> CurFrameId{this, "curFrameId"};                            // 0: none yet
    Saved<StorageUserBehaviour> BehaviourData{this, "behaviourData"};
    Saved<bool> SetNickSuccess{this, "setNickSuccess"};
};

// Unused.
struct StorageUserGroup : StorageBase {
    StorageList<int> BundleXmas{this, "bundleXmas", SaveNow};
    StorageDictionary<std::string, std::string> CacheConfig{this, "cacheConfig", SaveNow};
};

struct StorageUserTag : StorageBase {
    Saved<int> UserTag{this, "userTag"};  // 0 not decided yet, 1 old user, 2 new user
};

// The prompt to like the game.
struct StorageLikeUs : StorageBase {
    Saved<bool> IsLiked{this, "isLiked"};
    Saved<int64_t> Dt{this, "dt", DeviceSince};  // ms when it last showed
};

// The prompt to rate the game.
struct StorageRateUs : StorageBase {
    Saved<bool> Finished{this, "finished"};
    Saved<int64_t> LastPopUpTime{this, "lastPopUpTime", DeviceSince};    // ms; 0: never
    Saved<int> PopTimesiOS{this, "popTimesiOS"};                         // unused
    Saved<int64_t> LastPopiOSTime{this, "lastPopiOSTime", DeviceSince};  // unused
};

// One outfit.
struct StorageFashionItem : StorageBase {
    Saved<int> Id{this, "id"};
    Saved<int64_t> Timestamp{this, "timestamp",
                             DeviceUntil};  // s when ownership or the trial ends; -1: owned for good; 0: neither
    Saved<bool> IsNew{this, "isNew"};
    Saved<bool> IsTrying{this, "isTrying"};
    Saved<bool> HasTried{this, "hasTried"};
};

// The outfits of the staff.
struct StorageFashion : StorageBase {
    Saved<int> Avatar0{this, "avatar0"};  // of the waiter; 0: none
    Saved<int> Avatar1{this, "avatar1"};  // of the receptionist
    StorageList<StorageFashionItem> Fashions{this, "fashions", SaveNow};
};

// The hint at boosters before a level that was lost twice.
struct StorageBoosterTip : StorageBase {
    Saved<int> Level{this, "level"};
    StorageDictionary<int, int> Boosters{this, "boosters"};  // those that the hint leaves out
};

// One guest that the player owns.
struct StorageCustomGuestItem : StorageBase {
    Saved<int> OwnFlag{this, "ownFlag"};                    // 1: owned
    Saved<uint64_t> GotTime{this, "gotTime", ServerSince};  // ms
    Saved<bool> BeEquip{this, "beEquip"};
};

// The custom guests.
struct StorageCustomGuestSystem : StorageBase {
    Saved<int> UnlockFlag{this, "unlockFlag"};                                  // above 0: unlocked
    StorageDictionary<int, bool> ViewedGguest{this, "viewedGguest"};            // by guest
    StorageDictionary<int, StorageCustomGuestItem> OwnGuest{this, "ownGuest"};  // by guest
};

// A board beside the daily sign-in.
struct StorageSignBonusSubModule : StorageBase {
    Saved<std::string> SubModuleType{this, "subModuleType"};
    Saved<int> CurSignTally{this, "curSignTally"};
    Saved<uint64_t> LastSignedTimeStamp{this, "lastSignedTimeStamp", ServerSince};  // ms
    StorageList<int> ClaimedRewards{this, "claimedRewards"};
};
