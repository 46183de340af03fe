#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "config/events/PassConfigs.h"
#include "engine/core/Math.h"
#include "engine/draw/Sprite.h"
#include "player/analytics/ItemChangeReason.h"
#include "player/wallet/ItemData.h"

// What the engine of a pass, its event and its windows tell each other. Tables and saves hold the numbers.
namespace BattlePass {

using Tamberlo::Config::BP::BPBase;
using Tamberlo::Config::BP::BPBundle;
using Tamberlo::Config::BP::BPChest;
using Tamberlo::Config::BP::BPConfigManager;
using Tamberlo::Config::BP::BPItemPreset;
using Tamberlo::Config::BP::BPRoute;

enum class RouteType { Head = 1, Level, Chest };
enum class BpStatus { Normal, Golden };  // of the pass; also the track of a reward
enum class RouteStatus {
    Locked = 1,  // needs the golden pass
    Unlock,      // isn't reached
    Available,
    AvailableAd,  // claimed; an advert gives it once more
    Claimed,
};
enum class BpItemType { Item = 1, Chest, Fashion, Pet, Portrait };

// The rows of the table "bi" that the engines ask for.
enum class BpBIType {
    ShowWinBuyBundle,
    TaskCreate,
    TaskRefresh,
    TaskFinish,
    TaskExpire,
    TaskAdUnlock,
    BuyBundle,
    ItemChangeBP,
    ItemChangeBPAD,
    ItemChangeLV,
    ItemChangeTask,
};
const char* ToString(BpBIType action);

enum class BundleType { BP = 1, SpecialOffer };
enum class SpecialOfferStatus { Available, OutOfDate, Purchased };
enum class SpecialOfferTriggerType { LevelRange = 1, LeftTime };
enum class SpecialOfferConditionType { IsGolden = 1, TokenLessThan };

struct ActivityInfo {
    std::string activityType;  // for analytics; may be empty
    std::string guid;          // the name of the pass
    bool opened = false;
    bool inReward = false;
    int64_t leftTime = 0;  // milliseconds of play
    bool canBuyLevel = true;
    int tokenItemId = 0;
};

struct BundleInfo {
    int GroupId = 0;  // the bundle
    int ShopItemId = 0;
};

// What one claim grants.
struct RewardInfo {
    Row<BPRoute> cfg;
    BpStatus bpType{};
    BpItemType itemType{};
    Row<BPChest> chestCfg;
    List<int> items, itemsCount;
};

// How a reward looks on its track.
struct RouteItemInfo {
    BpItemType t{};
    SpritePtr sprite;
    int itemId = 0;  // below 0: a chest
    int itemCount = 0;
};

// A reward's place: the position of its route, and its track.
struct RoutePlace {
    int Index = 1;
    BpStatus Track = BpStatus::Normal;
    bool operator==(const RoutePlace&) const = default;
};

// What only the event knows.
class Owner {
public:
    virtual std::optional<BundleInfo> GetBundleInfo(int id, bool isShopId) const = 0;
    virtual ActivityInfo GetActivityInfo() = 0;
    virtual std::string GetBIInfo(BpBIType action) const = 0;                     // "": it has no name for that
    virtual Vec2 GetFlyPos(eBoosterType) { return {}; }                           // (0, 0): the usual counter
    virtual int GetRewardCount(int /*oldLevel*/, int /*newLevel*/) { return 0; }  // shown at a new level
    virtual void OnAddToken(int /*count*/, ItemChangeReason) {}
    virtual bool WantsTokens() const { return true; }  // there is something left to buy for them

protected:
    ~Owner() = default;
};

}  // namespace BattlePass
