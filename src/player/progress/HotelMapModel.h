#pragma once
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Singleton.h"
#include "player/LevelEnums.h"
#include "save/records/StorageMaps.h"

// Who keeps something else of maps.
struct MapKeeper {
    bool (*Fetch)(int mapId) = nullptr;  // what the map still lacks; true: that has begun
    void (*ForgetGuides)(int mapId) = nullptr;
};

// Where the player stands on each map. All of it is in the save; asking about a map gives it a record, which is locked.
// A map that the tables don't know gets none, and neutral answers.
class HotelMapModel : public Singleton<HotelMapModel> {
public:
    Shared<StorageMap> GetStorageByMapID(int mapId);
    std::vector<Shared<StorageMap>> GetAllUnlockMap() const;  // the highest first

    bool IsUnlock(int mapId);
    void UnlockMap(int mapId);
    void LockMap(int mapId);
    bool IsAlreadyShowDialog(int mapId);  // that of the first visit

    // --- Levels -----------------------------------------------------------------------------------------------------
    int GetLatestLevelId();              // of the highest map of the main line that is unlocked
    int GetLatestLevelByMap(int mapId);  // the one to play next
    void StorageLevelId(int mapId, int levelId);
    bool IsArrivedLevel(int levelId);       // its map is unlocked, and it is the next one there or an earlier one
    bool IsCompleteNormalLevel(int mapId);  // all that have rows of their own are passed
    bool IsMapInLoopLevel(int mapId);
    static int GetMapLimitLevelId(int mapId);

    // Once its last level is passed a map stays there, and counts the passes.
    bool IsCleanLevel(int mapId);
    void CleanMapLevel(int mapId);
    int GetOverLevelCount(int mapId);
    void SetOverLevelCount(int mapId);  // one more

    // The stars that were earned on a map.
    int GetGotStartNumber(int mapId);
    void SetGotStartNumber(int mapId, int count);
    void AddGotStartNumber(int mapId, int count);

    // The ticket of a finished map opens the next one.
    bool IsPlayTicket(int mapId) const;
    void SavePlayTicket(int mapId);
    void FixOldData();  // sets MarkShowTicket when one is due

    // --- What the tables say of a map -------------------------------------------------------------------------------
    static bool IsActivityMap(int mapId);
    static eMapMode GetActivityMapType(int mapId);
    static Vec3 GetMapInViewOffset(int mapId);  // these four for the shape of this screen
    static Vec3 GetMapOutViewOffset(int mapId);
    static float GetMapInViewScale(int mapId);
    static float GetMapOutViewScale(int mapId);
    static float GetCanvasScalerMatch(int mapId);
    static float GetRoleScale(int mapId);
    static float GetMoveSpeedFactor(int mapId);      // of the staff
    static float GetCustomerSpeedFactor(int mapId);  // of guests and pets

    // --- Fetching a map before it is needed; true when that has begun ------------------------------------------------
    bool TryDownloadCurrentMap();
    bool TryDownloadLastestMap();
    bool TryDownloadLastestNextMap();

    // --- For the debug tools ----------------------------------------------------------------------------------------
    void DEBUG_printTicketState() const;
    bool DEBUG_clearTicketState(int mapId);
    void DEBUG_SetCleanMapLevelState(int mapId, bool isClean);
    void DEBUG_SetOverLevelCount(int mapId, int count);
    void DEBUG_CleanMapGameGuide(int mapId);
    void DEBUG_CleanMapUpgardeData(int mapId);

    // What home has yet to show.
    bool MarkShowMapUnlock = false;
    bool MarkShowWorldUnlock = false;
    bool MarkShowTicket = false;
    bool MarkPassAllNomalLevel = false;

    int MaxMapID = 0;  // the map that GetLatestLevelId last answered from
};
