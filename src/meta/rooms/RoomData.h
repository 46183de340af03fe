#pragma once
#include <string>
#include <vector>

#include "config/home_tables/HomeTables.h"
#include "engine/data/OrderedMap.h"
#include "save/records/StorageHome.h"

namespace Gameplay {

// How far the player has got in a room: the rules that read and change its record in the save. Knows no picture.
class RoomData {
public:
    enum unlockTypes { defaultUnlocked, unlockByDecoCoin, unlockByExternal };
    using NodeRows = OrderedMap<int, Row<TableRoom_Node>>;
    struct ItemCount {
        int Purchased = 0, Total = 0;
    };

    explicit RoomData(int roomId);  // makes its record, and opens it
    void Open();                    // offers the nodes that it begins with
    void Clear();

    const TableRoom& RoomConfig() const { return *_roomConfig; }
    int MapId() const { return _roomConfig->mapId; }
    int SoundID() const { return _roomConfig->Sound_Id; }
    const std::string& RoomName() const { return _roomConfig->Room_Name; }
    int UnlockNeedOwnNodeCount() const { return _roomConfig->UnlockNodeCount; }  // of the room before
    bool IsExhibitionRoom() const { return _roomConfig->IsExhibitionRoom; }
    bool IsToBeContinuedRoomLevel() const { return _roomConfig->Start_Node <= 0; }  // only announced

    // Its flags and counters: Unlocked, AlreadyClean, AlreadyComplete, AlreadyShare, AlreadyUnlockDialogue, EnterTime.
    StorageRoom& GetStorageRoom() const { return *_storage; }

    // --- Nodes; a status is a RoomNode::Status ----------------------------------------------------------------------
    StorageNode& GetNodeStorage(int64_t nodeId);  // made when there is none
    int GetNodeStatus(int64_t nodeId) const;
    void SetNodeStatus(int64_t nodeId, int status);
    std::string GetNodeSelectedItemId(int64_t nodeId) const;
    bool IsNodeOwned(int64_t nodeId) const;
    bool IsNodeInstalled(int64_t nodeId) const { return !GetNodeSelectedItemId(nodeId).empty(); }
    void UnlockNode(int64_t nodeId);
    void TryFreeBuy(int64_t nodeId);
    void BuyNodeSuccess(int64_t nodeId);

    NodeRows GetAllNode() const;
    NodeRows GetAllPreviewNode() const;  // those that count
    std::vector<StorageNode*> GetAllFinishedNodeItems() const;
    int CurrentOwnNodeCount() const;
    bool IsRoomComplete() const;  // every node has been paid for; gifts don't count

    // --- Styles; a status is a RoomItem::Status ---------------------------------------------------------------------
    StorageItem& GetItemStorage(int64_t nodeId, const std::string& itemId);  // made, or unlocked, when it is due
    int GetItemStatus(int64_t nodeId, const std::string& itemId);
    ItemCount GetPurchasedItemCount() const;

    // --- What the player is offered next; nothing while the room isn't shown ----------------------------------------
    const NodeRows& SuggestNodesDic() const { return _suggestNodeDic; }
    void UpdateCurrentSuggestNode();  // opens the nodes that follow furnished ones first
    bool SuggestTest(int64_t nodeId) const;
    bool NewTest(int64_t nodeId);

private:
    StorageNode* FindNode(int64_t nodeId) const;
    Row<TableRoom_Node> FindRow(int64_t nodeId) const;
    static void UnlockIfOwned(StorageItem& item);

    Row<TableRoom> _roomConfig;
    Rows<TableRoom_Node> _nodeConfigs;
    Shared<StorageRoom> _storage;
    NodeRows _suggestNodeDic;
};

}  // namespace Gameplay
