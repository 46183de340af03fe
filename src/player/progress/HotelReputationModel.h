#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/features/HotelConfigs.h"
#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"
#include "save/records/StorageMaps.h"

// A style of furniture in a room of the home, as far as reputation goes by it.
struct ReputationStyle {
    int MapId = 0;
    int RoomId = 0;
    int64_t NodeId = 0;
    int Exp = 0;
};

// What is thought of each hotel. It grows as its rooms are furnished; each level pays once, and brings more important
// guests.
class HotelReputationModel : public Singleton<HotelReputationModel> {
public:
    using Reputation = Tamberlo::Config::Reputation::Reputation;
    using Comment = Tamberlo::Config::Reputation::Comment;

    HotelReputationModel();
    ~HotelReputationModel();
    void Init();
    bool IsUnlockReputation() const;
    bool OnUnlockReputationCheck();  // unlocks it, with the first level of the current map; false when it was before

    // --- Records, which are made when there are none, and rows ------------------------------------------------------
    Shared<StorageReputation> GetHotelReputation(int mapId);
    Shared<StorageRoomReputation> GetRoomReputation(int mapId, int roomId);
    Row<Reputation> GetReputationConfig(int mapId, int level) const;
    Row<Reputation> GetMapCurReputationConfig(int mapId) const { return GetReputationConfig(mapId, GetCurLv(mapId)); }

    OrderedMap<int, Rows<Reputation>> HotelReputationMap;  // by map
    OrderedMap<int, Row<Comment>> HotelCommentConfigMap;

    // --- Levels and experience --------------------------------------------------------------------------------------
    int GetCurLv(int mapId) const;
    int GetMaxLevel(int mapId) const;  // -1 for a map without any
    int GetMapTotalExp(int mapId) const;
    int GetCurLvExp(int mapId) const;          // within its level,
    int GetToNextLvExp(int mapId) const;       // of so much
    int GetTotalExpToNextLv(int mapId) const;  // counted from the very beginning

    // A place for furniture counts with the best style that was bought for it.
    int GetNodeExp(int mapId, int roomId, int64_t nodeId) const;
    bool CanAddExp(int mapId, int roomId, int64_t nodeId, int exp) const;
    bool SetMapRoomNodeExp(int mapId, int roomId, int64_t nodeId, int exp);
    bool ShouldAddItemExp(const ReputationStyle& style) const;
    bool OnUnlockRoomItem(const ReputationStyle& style);  // true when that brings a next level nearer
    void SetOtherReputationExp(int mapId, int roomId, const std::string& source, int exp);  // counts once

    // Gains the next level when it is earned: pays it, shows it, and then goes on.
    void RefreshReputationUIAndReward(int mapId, const Action& onShown = nullptr);
    bool TryUpdateLv(int mapId);  // the gain alone, of one level at most

    // --- What it does for levels ------------------------------------------------------------------------------------
    float GetVipGuestPercent(int levelId) const;
    int GetCurTotalVipNum() const;  // both over all hotels of the main line that are open
    int GetCurTotalStar() const;
    int GetMoreCoinOrderCnt(int /*levelId*/) const { return 0; }

    // --- Each room is once brought in line with what its furniture is worth now --------------------------------------
    bool NeedFixForUpdateVersion(int roomId);
    void ReputationFixTest(int roomId);
    void FixRoomRepExpForVersionUpdate();

    // Answered by the home: the room that the player is in, and the styles that were bought for it.
    Hook<int()> CurRoomId{[] { return 0; }};
    Hook<std::vector<ReputationStyle>()> PurchasedStyles{[] { return std::vector<ReputationStyle>(); }};

    // For the debug tools.
    void ClearReputation();
    void DebugAndExp(int exp);

private:
    void OnEnterRoom() { ReputationFixTest(CurRoomId()); }
    int ExpBelow(int mapId, int level) const;
    Rows<Reputation> CurrentRows() const;
    static void PayLevel(const Reputation& level);

    OrderedMap<int, Row<Tamberlo::Config::Reputation::ReputationMapParam>> _vipParams;  // by map
};
