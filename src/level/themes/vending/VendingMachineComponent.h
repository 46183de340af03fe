#pragma once
#include "level/facilities/CallerList.h"
#include "level/facilities/HotelBaseComponent.h"

// One place on the shelves of a vending machine.
struct VendingGoodsData {
    int ItemId = 0;
    int Level = 0;       // of the item: which picture it has
    bool IsSell = true;  // sold out
    Ref<Node> ItemTransform;
};

// Sells one thing to each guest who lines up at it. It begins each level empty; its supply machine fills all of it.
class VendingMachineComponent : public HotelBaseComponent {
public:
    VendingMachineComponent() : HotelBaseComponent(eHotelComponentType::VendingMachine) {}
    void OnMapComponentsInited() override;
    void Reset() override;
    eCanWorkReason CanWork(Ref<Employee> worker) override;
    bool IsNeedSupply() const override { return std::ranges::any_of(VendingGoodsItemDatas, &VendingGoodsData::IsSell); }
    void ReceivedSupply() override;

    bool IsStocked() const { return !VendingGoodsItemDatas.empty() && !IsNeedSupply(); }
    bool IsAllItemSellOut() const { return std::ranges::all_of(VendingGoodsItemDatas, &VendingGoodsData::IsSell); }
    bool IsItemSellOut(int itemId) const;
    bool IsNoGuestNeedItemNow() const { return CurVendingItemId != 0 && IsItemSellOut(CurVendingItemId); }
    bool SellItem(int itemId);
    int GetRandomItem() const;  // that of any place, stocked or not; 0 without places

    static bool IsNeedServiceStatus(const Guest& guest);
    bool TryAddGuest(Ref<Guest> guest);
    bool RemoveGuest(Ref<Guest> guest);

    Ref<HotelBaseComponent> TheSupplyMachine;
    std::vector<VendingGoodsData> VendingGoodsItemDatas;
    Ref<Guest> CurServiceGuest;  // the head of the line,
    int CurVendingItemId = 0;    // and what it wants

private:
    void OnInitData() override;
    void OnUpgrade() override;
    void WorkDone() override;
    void TurnToHead();

    CallerList _guests;
    bool _wasStocked = false;  // before its shelves were last built
};

// A work here fills the machine that it depends on.
class SupplyMachineComponent : public HotelBaseComponent {
public:
    SupplyMachineComponent() : HotelBaseComponent(eHotelComponentType::SupplyMachine) {}
    void OnMapComponentsInited() override;

    Ref<HotelBaseComponent> SupplyTarget;

private:
    eCanWorkReason CheckCanWork(Ref<Employee> worker) override;
    void WorkDone() override;
};
