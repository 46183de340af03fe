/*
 * Sells goods from shelf slots to a line of guests, and lets a linked machine restock them.
 * OnInitData builds the slots sold out, ReceivedSupply fills them all, and WorkDone sells one item
 * to the first guest in line who is calling for service. Adding, removing or clearing guests ends
 * in TurnToHead, which keeps the current guest and his wanted item up to date for CanWork.
 * SupplyMachineComponent has work only while its target needs supply, and ends that work by
 * calling ReceivedSupply on it.
 */
#include "level/themes/vending/VendingMachineComponent.h"

#include "app/core/DebugUtil.h"
#include "engine/core/AnyOf.h"
#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "player/upgrades/HotelUpgradeModel.h"

using Ferrunkit::DebugUtil;

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<VendingMachineComponent>(eHotelComponentType::VendingMachine)};
static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<SupplyMachineComponent>(eHotelComponentType::SupplyMachine)};

void VendingMachineComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    TheSupplyMachine = MapBaseController().GetComponentByAreaID(DependOnArea());
}

void VendingMachineComponent::Reset() {
    HotelBaseComponent::Reset();
    _guests.Clear();
    // The line is empty by now, so this clears the current guest and the item he wanted.
    TurnToHead();
}

// --- The shelves ----------------------------------------------------------------------------------------------------

static void EmptyShelves(const Node& items) {
    items.Visit([&](Node& node) {
        if (node.Name.starts_with("Level")) node.SetActive(true);
        // The root is itself named "Items" and would match the prefix; hiding it would hide all
        // the shelves.
        if (node.Name.starts_with("Item") && &node != &items) node.SetActive(false);
        return true;
    });
}

void VendingMachineComponent::OnInitData() {
    // Has to be read before the old slots are cleared, as IsStocked looks at them. A single sold
    // slot makes it false, and OnUpgrade then leaves the new shelves empty.
    _wasStocked = IsStocked();
    VendingGoodsItemDatas.clear();
    Ref<Node> items = CurLevelTrans ? CurLevelTrans->Find("Items") : nullptr;
    if (items) EmptyShelves(*items);

    const List<int>& goods = VendingGoods();
    // A list shorter than the slots would be read past its end below. Without slots
    // IsAllItemSellOut is true and IsNeedSupply false, so neither the machine nor its supplier has
    // work.
    if (goods.empty() || std::ssize(goods) < Slots() || goods.front() == 0) return;
    int level = ClientMgr::Instance().UpgradeModel->GetItemLevelByID(goods.front());
    for (int slot = 0; slot < Slots(); ++slot) {
        // Nodes count from 1: at level 2, slot 0 is "Level2/Item1".
        Ref<Node> picture = items ? items->Find(Format("Level{0}/Item{1}", level, slot + 1)) : nullptr;
        VendingGoodsItemDatas.push_back({goods[size_t(slot)], level, true, picture});
    }
}

void VendingMachineComponent::OnUpgrade() {
    HotelBaseComponent::OnUpgrade();
    if (_wasStocked) ReceivedSupply();
}

void VendingMachineComponent::ReceivedSupply() {
    for (VendingGoodsData& slot : VendingGoodsItemDatas) {
        slot.IsSell = false;
        Show(slot.ItemTransform, true);
    }
}

static auto FindInStock(auto& slots, int itemId) {
    // Several slots may hold the same item. With item 5 sold in the first slot and in stock in the
    // second, the second is found.
    return std::ranges::find_if(slots, [=](const auto& slot) { return slot.ItemId == itemId && !slot.IsSell; });
}

bool VendingMachineComponent::IsItemSellOut(int itemId) const {
    // Item 0 stands for no wish and counts as sold out, so SellItem refuses it.
    return itemId == 0 || FindInStock(VendingGoodsItemDatas, itemId) == VendingGoodsItemDatas.end();
}

bool VendingMachineComponent::SellItem(int itemId) {
    if (IsItemSellOut(itemId)) return false;
    // The check above has ruled out a miss, so the iterator can be dereferenced.
    VendingGoodsData& slot = *FindInStock(VendingGoodsItemDatas, itemId);
    slot.IsSell = true;
    Show(slot.ItemTransform, false);
    return true;
}

int VendingMachineComponent::GetRandomItem() const { return AnyOf(VendingGoodsItemDatas).ItemId; }

// --- The line -------------------------------------------------------------------------------------------------------

bool VendingMachineComponent::IsNeedServiceStatus(const Guest& guest) {
    return guest.Status == GuestServiceState::CallVendingService;
}

// Skiers lose their patience anywhere in the line, all others only at its head.
bool VendingMachineComponent::TryAddGuest(Ref<Guest> guest) {
    if (!guest) return false;
    _guests.Add(guest);
    if (guest->IsSkiingGuest()) {
        // The count includes the newcomer, so more than 1 means that someone is ahead of him.
        // TurnToHead takes the mini timer away once he leads.
        guest->SetUseMiniTimer(_guests.Count() > 1);
        guest->CallVendingService();
    }
    TurnToHead();
    return true;
}

bool VendingMachineComponent::RemoveGuest(Ref<Guest> guest) {
    if (!_guests.Remove(guest)) return false;
    TurnToHead();
    return true;
}

void VendingMachineComponent::TurnToHead() {
    Ref<Guest> head = _guests.First();
    // When someone joins behind, the head isn't made to call again, and an item id that WorkDone
    // has cleared stays cleared.
    if (head && head == CurServiceGuest) return;
    if (head && head->IsSkiingGuest()) {
        head->SetUseMiniTimer(false);
    } else if (head) {
        head->CallVendingService();
    }
    CurServiceGuest = head;
    CurVendingItemId = head ? head->CalledVendingItemId : 0;
    CurNeedItem = IsNeedMaterial() ? ItemNeed().front() : head ? head->NeedServiceItem : nullptr;
}

// --- Selling --------------------------------------------------------------------------------------------------------

eCanWorkReason VendingMachineComponent::CanWork(Ref<Employee>) {
    if (_guests.Empty()) return eCanWorkReason::NoGuest;
    // The second test concerns the head's item alone; it is false while CurVendingItemId is 0.
    if (IsAllItemSellOut() || IsNoGuestNeedItemNow()) return eCanWorkReason::NotEnoughMaterial;
    return _guests.First(IsNeedServiceStatus) ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

// The guest may have given up during the work; the next one gets nothing that isn't there.
void VendingMachineComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (_guests.Empty()) return DebugUtil::LogWarning("贩卖机服务工作完成，特色服务客人列表数为：0");
    // Not necessarily the head: skiers call from anywhere in the line.
    Ref<Guest> buyer = _guests.First(IsNeedServiceStatus);
    if (!buyer) {
        return DebugUtil::LogWarning(
            "贩卖机服务工作完成，贩卖机服务客人列表数为：{0},但没有找到状态为呼叫贩卖机服务的客人", _guests.Count());
    }
    if (!SellItem(buyer->CalledVendingItemId)) return;
    // If the head took the last of its kind, his old wish would make CanWork report missing
    // material and hold up those behind him.
    if (buyer == CurServiceGuest) CurVendingItemId = 0;
    buyer->DoService();
}

// --- The supply machine ---------------------------------------------------------------------------------------------

void SupplyMachineComponent::OnMapComponentsInited() {
    HotelBaseComponent::OnMapComponentsInited();
    SupplyTarget = MapBaseController().GetComponentByAreaID(DependOnArea());
}

eCanWorkReason SupplyMachineComponent::CheckCanWork(Ref<Employee>) {
    return SupplyTarget && SupplyTarget->IsNeedSupply() ? eCanWorkReason::OK : eCanWorkReason::NoWork;
}

void SupplyMachineComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    if (SupplyTarget) SupplyTarget->ReceivedSupply();
}
