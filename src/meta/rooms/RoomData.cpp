/*
 * Applies the rules of progress to one room's saved record, using the rows of the tables. Nodes
 * climb from locked through unlocked to owned, and a node with a selected style counts as
 * installed, which opens the nodes that follow it. Records of nodes and styles are made on first
 * use, so some questions write to the save. UpdateCurrentSuggestNode must run again after
 * progress, because the suggestions are a stored result and not worked out on demand.
 */
#include "meta/rooms/RoomData.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "config/home_tables/DataVisiter.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomNode.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"

namespace Gameplay {

// The record is found through _roomConfig, so that member must be declared, and thereby
// initialised, before _storage. The room needs a row in the table, as it is used unchecked.
RoomData::RoomData(int roomId)
    : _roomConfig(DataVisiter::Instance().GetRoomCfg(roomId)),
      _nodeConfigs(DataVisiter::Instance().GetRoomNodeCfg(roomId)),
      _storage(Save::Home().Rooms.GetOrAdd(_roomConfig->id)) {
    Open();
}

// Can be repeated on a filled record: UnlockNode raises a locked node and never lowers one that is
// further on.
void RoomData::Open() {
    _storage->Id = _roomConfig->id;
    if (IsExhibitionRoom()) {
        for (const auto& row : _nodeConfigs) {
            if (row->isExhibitionItem) UnlockNode(row->id);
        }
    } else if (!IsToBeContinuedRoomLevel()) {
        UnlockNode(_roomConfig->Start_Node);
    }
    UpdateCurrentSuggestNode();
}

void RoomData::Clear() { _storage->Clear(); }

// --- Nodes ----------------------------------------------------------------------------------------------------------

StorageNode* RoomData::FindNode(int64_t nodeId) const {
    Shared<StorageNode> node = _storage->Nodes.Get(nodeId);
    // Points into the record, so it must not be kept beyond a Clear.
    return node ? &*node : nullptr;
}

Row<TableRoom_Node> RoomData::FindRow(int64_t nodeId) const {
    return _nodeConfigs.First(&TableRoom_Node::id, int(nodeId));
}

StorageNode& RoomData::GetNodeStorage(int64_t nodeId) {
    StorageNode& node = *_storage->Nodes.GetOrAdd(nodeId);
    node.Id = nodeId;
    return node;
}

int RoomData::GetNodeStatus(int64_t nodeId) const {
    const StorageNode* node = FindNode(nodeId);
    // A node without a record counts as locked, and asking doesn't make one.
    return node ? int(node->Status) : RoomNode::Lock;
}

void RoomData::SetNodeStatus(int64_t nodeId, int status) { GetNodeStorage(nodeId).Status = status; }

std::string RoomData::GetNodeSelectedItemId(int64_t nodeId) const {
    const StorageNode* node = FindNode(nodeId);
    return node ? std::string(node->SelectedItemId) : "";
}

// Relies on the order of RoomNode's statuses: whatever comes after Own is owned too.
bool RoomData::IsNodeOwned(int64_t nodeId) const { return GetNodeStatus(nodeId) >= RoomNode::Own; }

void RoomData::UnlockNode(int64_t nodeId) {
    if (GetNodeStatus(nodeId) == RoomNode::Lock) SetNodeStatus(nodeId, RoomNode::Unlock);
    // Runs for nodes that were unlocked earlier as well, so one whose price has since become zero
    // is granted at the next call.
    TryFreeBuy(nodeId);
}

void RoomData::TryFreeBuy(int64_t nodeId) {
    Row<TableRoom_Node> row = FindRow(nodeId);
    bool isFree = row && ItemData::Parse(row->Unlock_Cost).Count < 1;
    // Only the status changes; the purchase counter and the order are left to BuyNodeSuccess.
    if (isFree && !IsNodeOwned(nodeId)) SetNodeStatus(nodeId, RoomNode::Own);
}

void RoomData::BuyNodeSuccess(int64_t nodeId) {
    StorageNode& node = GetNodeStorage(nodeId);
    node.Status = int(RoomNode::Own);
    // The order is taken before the counter rises, so the first purchase gets 0 and the third gets
    // 2. Each call counts, so make it once for a node.
    node.PurchasedOrder = _storage->PurchasedNodeCount;
    ++_storage->PurchasedNodeCount;
}

static RoomData::NodeRows ById(const Rows<TableRoom_Node>& rows) {
    RoomData::NodeRows byId;
    for (const auto& row : rows) byId.Set(row->id, row);
    return byId;
}

RoomData::NodeRows RoomData::GetAllNode() const { return ById(_nodeConfigs); }

RoomData::NodeRows RoomData::GetAllPreviewNode() const {
    return ById(_nodeConfigs.Where([](const TableRoom_Node& row) { return !row.Node_Count; }));
}

std::vector<StorageNode*> RoomData::GetAllFinishedNodeItems() const {
    std::vector<StorageNode*> finished;
    for (const auto& row : _nodeConfigs) {
        if (IsNodeInstalled(row->id)) finished.push_back(FindNode(row->id));
    }
    return finished;
}

int RoomData::CurrentOwnNodeCount() const {
    return int(
        std::ranges::count_if(_nodeConfigs, [&](auto& row) { return !row->Node_Count && IsNodeOwned(row->id); }));
}

bool RoomData::IsRoomComplete() const {
    auto isGift = [](const Row<TableRoom_Node>& row) { return row->is_Specail == 1; };
    // The numbers must match exactly: with 12 rows, 2 of them gifts, the room is complete at 10
    // purchases.
    return _storage->PurchasedNodeCount == int(_nodeConfigs.size()) - int(std::ranges::count_if(_nodeConfigs, isGift));
}

// --- Styles ---------------------------------------------------------------------------------------------------------

StorageItem& RoomData::GetItemStorage(int64_t nodeId, const std::string& itemId) {
    auto& items = GetNodeStorage(nodeId).Items;
    for (Shared<StorageItem> item : items) {
        if (std::string(item->Id) != itemId) continue;
        // The lock is tried again at each request, so an outside item gained later takes effect
        // the next time that the style is asked for.
        if (item->Locked) UnlockIfOwned(*item);
        return *item;
    }
    Row<TableRoom_Item> row = DataVisiter::Instance().GetItemConfig(itemId);
    auto item = Shared<StorageItem>::New();
    item->Id = itemId;
    // A style without a row in the table starts unlocked.
    item->Locked = row && (row->Unlock_lv > 0 || row->unlockType == unlockByExternal);
    items.Add(item);
    if (item->Locked) UnlockIfOwned(*item);
    return *item;
}

void RoomData::UnlockIfOwned(StorageItem& item) {
    Row<TableRoom_Item> row = DataVisiter::Instance().GetItemConfig(std::string(item.Id));
    // A lock by level isn't lifted here; only an outside item opens a style this way.
    if (!row || row->unlockType != unlockByExternal) return;
    if (HotelItemModel::Instance().ItemNumber(row->unlockItemID) < 1) return;
    item.Locked = false;
    item.Status = int(RoomItem::RedPoint);
}

int RoomData::GetItemStatus(int64_t nodeId, const std::string& itemId) {
    const StorageItem& item = GetItemStorage(nodeId, itemId);
    // The lock comes before the stored status, which means nothing until the style is open.
    return item.Locked ? RoomItem::Lock : int(item.Status);
}

RoomData::ItemCount RoomData::GetPurchasedItemCount() const {
    ItemCount count;
    for (auto [id, node] : _storage->Nodes) {
        // Only Received counts; a style that is open but still at RedPoint isn't purchased.
        for (Shared<StorageItem> item : node->Items) count.Purchased += int(item->Status) == RoomItem::Received;
    }
    for (const auto& row : DataVisiter::Instance().GetRoomItemConfig()) {
        count.Total += row->RoomRes_id == _roomConfig->RoomRes_id;
    }
    return count;
}

// --- Suggestions ----------------------------------------------------------------------------------------------------

static Ref<RoomNode> ShownNode(int64_t nodeId) {
    // Asks for the room now on the screen, which need not be the one whose record is being read.
    Ref<Room> room = RoomManager::Instance().CurrentInRoom();
    return room ? room->FindNode(nodeId) : nullptr;
}

void RoomData::UpdateCurrentSuggestNode() {
    // One pass is enough: unlocking a node selects no style, so it can't make further nodes count
    // as installed.
    for (const auto& row : _nodeConfigs) {
        if (!IsNodeInstalled(row->id)) continue;
        for (int next : row->Node_Next) UnlockNode(next);
    }
    _suggestNodeDic = ById(_nodeConfigs.Where([&](const TableRoom_Node& row) { return SuggestTest(row.id); }));
    for (const auto& row : _nodeConfigs) {
        // A node with a new style is offered whatever its status. Set is keyed by id, so one that
        // was suggested already isn't listed twice.
        if (NewTest(row->id)) _suggestNodeDic.Set(row->id, row);
    }
    if (!_nodeConfigs.empty()) CommonEvent::DispatchEvent(EventEnum::OnUpdateSuggestNode);
}

bool RoomData::SuggestTest(int64_t nodeId) const {
    int status = GetNodeStatus(nodeId);
    return (status == RoomNode::Unlock || status == RoomNode::Own) && ShownNode(nodeId);
}

bool RoomData::NewTest(int64_t nodeId) {
    // The record is checked first, because GetItemStorage below would otherwise make one for a
    // node that the player hasn't reached.
    Ref<RoomNode> node = FindNode(nodeId) ? ShownNode(nodeId) : nullptr;
    auto isNew = [&](auto& item) { return bool(GetItemStorage(nodeId, item->GraphicId()).NewStatus); };
    return node && std::ranges::any_of(node->ItemListWithOutOld(), isNew);
}

}  // namespace Gameplay
