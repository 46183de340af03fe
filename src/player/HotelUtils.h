#pragma once
#include <algorithm>
#include <map>

#include "app/core/Registered.h"
#include "engine/core/Random.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"
#include "player/LevelEnums.h"

class TemplatePtr;
enum class eAdReward;
enum class eBoosterType;

// How the map of a world is to be entered.
struct EnterWorldParm {
    int WorldId = -1;
    bool RecommendLevel = false;
    int AutoOpenLevelId = -1;
    bool Navigate = false;
    std::map<int, int> ShowRewards;  // counts by item
    int LastLevelIdx = -1;
};

// The window that offers to go on with a lost level.
struct LevelChanceOffer {
    void (*Open)();
};

// Small things that all of the game needs around levels. A picture of a world or map that isn't there is none.
class HotelUtils {
public:
    // --- Levels -----------------------------------------------------------------------------------------------------
    static constexpr int GetMapIdByLevelId(int levelId) { return levelId / 1000; }
    static constexpr int GetLevelCntByLevelId(int levelId) { return levelId % 1000; }
    static bool IsArrivedLevel(int levelId);
    static bool IsPassLevel(int levelId);
    static int ArrivedLevelOffset(int levelId);  // how far it lies ahead of the player; 0 on a locked map
    static bool CanPlayLevel(int levelId);       // loop levels wait for the next map once all stars are earned
    static int ConvertWorldId(int worldId);      // an event's world counts as that of the player's latest level

    // --- Pictures ---------------------------------------------------------------------------------------------------
    static SpritePtr GetSprite(std::string_view atlas, std::string_view name);
    static SpritePtr GetCommonSprite(std::string_view name);              // of those that all of the game shares
    static SpritePtr GetMapSprite(std::string_view name, int mapId = 0);  // 0: the current map
    static TemplatePtr GetCommonText();
    static SpritePtr GetMainObjectiveSprite(eConditionType condition);
    static SpritePtr GetCurGameCoinSprite();
    static SpritePtr GetCurGameCoinDoubleSprite();
    static SpritePtr GetCurCheckoutCoin();
    static SpritePtr GetCurLevelVectoryCoin();
    static SpritePtr GetCurLevelVectoryCoinDouble();
    static SpritePtr GetDailyBonusCoinSpriteByWorldID(int worldId);
    static SpritePtr GetDailyBonusCoinSprite();  // of the highest world
    static SpritePtr GetCurDailyBonusCoinSprite();
    static SpritePtr GetWorldCoinSprite(int worldId);
    static SpritePtr GetCurCoinSprite();
    static std::string GetWorldCoinEffByWorldID(int worldId);  // the effect in which its coins fly
    static std::string GetCurWorldCoinEff();

    // Windows look festive on the map of an event: shows the background's child Activity there, else Normal.
    static void SetUIBgTheme(const Ref<Node>& background);

    // --- Times, items, offers ---------------------------------------------------------------------------------------
    static int GetDiamondByTime(int64_t seconds);  // the price of not waiting
    static std::string GetFormatTimeString(int64_t seconds);
    static bool IsInstallOverDays(int days);
    static int DaysBetweenQuestions();  // for a rating, a like, an invitation: more as the installation ages
    static bool IsLocalConfigValid(std::string_view stamp);  // what the server said at that second still holds
    static bool IsCurrencyType(eBoosterType type);
    static eAdReward GetReviveAdType(LevelChanceType reviveType);
    static void OpenLevelChanceUI();  // offers to go on with the lost level, for an advert or for diamonds

    // A reward has landed where its balance is shown: that is to be read anew.
    static void SendItemChangeEventOnFlyEnd(int itemId);

    // --- Chance -----------------------------------------------------------------------------------------------------
    template <class T>
    static T GetARandomItemAndDelFromList(std::vector<T>& list) {
        if (list.empty()) return T();
        auto drawn = list.begin() + Random::Instance().Range(0, int(list.size()));
        T item = std::move(*drawn);
        list.erase(drawn);
        return item;
    }

    // Never the place of a weight of 0, but 0 when all are.
    template <class Items, class Weigh = std::identity>
    static int RandomOneIndexByWeight(const Items& items, Weigh weight = {}) {
        return std::max(0, Random::Instance().PlaceByWeight(items, weight));
    }

    template <class Items>
    static auto RandomSortList(const Items& items) {
        std::vector shuffled(items.begin(), items.end());
        Random::Instance().Shuffle(shuffled);
        return shuffled;
    }
};
