/*
 * Keeps the number of units in a store and mirrors it in a bar of cells and in the store's own
 * look. A finished work sets the number to the capacity, and AnnounceFilled then redraws, prompts
 * the relying facilities and sends the guide event. When one of them starts work, a unit goes.
 * RefreshDisplay draws the bar and leaves the rest to the subclass's ShowContents.
 */
#include "level/themes/stores/SupplyStore.h"

#include "config/core/HotelConfigManager.h"
#include "engine/motion/Tween.h"
#include "level/facilities/FacilityKind.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/staff/Employee.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<WaterVatComponent>(eHotelComponentType::WaterVat)};
static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<FeedPortComponent>(eHotelComponentType::FeedPort)};

static std::vector<Ref<Node>> ChildrenNamed(const Ref<Node>& parent, std::string_view prefix) {
    std::vector<Ref<Node>> found;
    if (!parent) return found;
    for (const Ref<Node>& child : parent->Children()) {
        if (child->Name.starts_with(prefix)) found.push_back(child);
    }
    return found;
}

void SupplyStore::OnInitData() {
    auto config = HotelConfigManager::Instance().GetUpgradeConfigByIDAndLevel(ToolId(), GetDisplayLevel());
    // Fractions are cut off, so a volume of 3.9 holds 3. Without a config the capacity is 0, and
    // IsBrimful stays false.
    _capacity = config ? int((*config).*_volume) : 0;
    _units = 0;
    if (IsNeedMaterial()) CurNeedItem = ItemNeed().front();
    _bar = UILayer ? UILayer->Find(_barName) : nullptr;
    Show(_bar, IsUnlock());
    RefreshDisplay();
}

void SupplyStore::Reset() {
    HotelBaseComponent::Reset();
    RefreshDisplay();
}

void SupplyStore::AnnounceFilled() {
    // Drawn before the others are prompted, because one that starts at once already takes a unit.
    RefreshDisplay();
    WorkRelierComponentsTryDowork();
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::WaterVatFull);
}

// The display follows a moment later, so that a store is seen full before its first unit goes.
void SupplyStore::OnRelierComponentWorkStart(HotelBaseComponent&) {
    constexpr float DisplayDelay = 0.2f;
    // The number drops at once, so IsInService is right for the next caller; only the picture
    // waits.
    --_units;
    Tween::Call(DisplayDelay, {this, &SupplyStore::RefreshDisplay}, true);
}

void SupplyStore::RefreshDisplay() {
    int index = 0;
    for (const Ref<Node>& cell : ChildrenNamed(_bar, "Cell")) {
        // With a capacity of 3 and 2 units left, cells 0 and 1 are full, cell 2 is empty and cell
        // 3 is hidden.
        cell->SetActive(index < _capacity);
        Show(cell->Find("Full"), index < _units);
        Show(cell->Find("Empty"), index >= _units);
        ++index;
    }
    ShowContents();
}

// --- The vat --------------------------------------------------------------------------------------------------------

eCanWorkReason WaterVatComponent::CanWork(Ref<Employee> worker) {
    bool bringsWater = worker && CurNeedItem && worker->HaveItem(CurNeedItem->ItemId);
    // One who carries the needed item may work even at a full vat, where the base isn't asked.
    return IsBrimful() && bringsWater ? eCanWorkReason::OK : SupplyStore::CanWork(worker);
}

void WaterVatComponent::WorkDone() {
    SupplyStore::WorkDone();
    Fill();
    AnnounceFilled();
}

void WaterVatComponent::ShowContents() {
    if (CurLevelTrans) Show(CurLevelTrans->Find("Water"), IsInService());
}

// --- The feed port --------------------------------------------------------------------------------------------------

eCanWorkReason FeedPortComponent::CanWork(Ref<Employee> worker) {
    return IsBrimful() ? eCanWorkReason::OK : SupplyStore::CanWork(worker);
}

void FeedPortComponent::WorkDone() {
    Fill();  // first: the station that has set it going looks whether it is full
    SupplyStore::WorkDone();
    AnnounceFilled();
}

// Each item is the picture of a whole pile.
void FeedPortComponent::ShowContents() {
    int fruits = 0;
    // The piles count from 1: 2 units show the second pile alone, and 0 units show none.
    for (const Ref<Node>& pile : ChildrenNamed(CurLevelTrans, "Item")) pile->SetActive(++fruits == _units);
}
