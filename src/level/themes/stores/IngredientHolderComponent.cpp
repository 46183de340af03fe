/*
 * Counts pieces and shows one image for each. The changes made here go through Hold, which keeps
 * the number and the pictures in step.
 */
#include "level/themes/stores/IngredientHolderComponent.h"

#include "engine/ui/Graphic.h"
#include "level/facilities/FacilityKind.h"

static const Registered<FacilityKind> NAMELESS{
    FacilityKind::Of<IngredientHolderComponent>(eHotelComponentType::IngredientHolder)};

void IngredientHolderComponent::OnInitData() {
    if (IsNeedMaterial()) CurNeedItem = ItemNeed().front();
    Ref<Node> items = CurLevelTrans ? CurLevelTrans->Find("Items") : nullptr;
    _items.clear();
    if (items) _items = items->GetAll<Image>();
    Hold(0);
}

eCanWorkReason IngredientHolderComponent::CanWork(Ref<Employee> worker) {
    // A full holder still accepts work, past the base's own check; WorkDone then cuts the surplus,
    // so with 3 slots a count of 4 goes back to 3.
    return IsUnlock() && Count() >= Slots() ? eCanWorkReason::OK : HotelBaseComponent::CanWork(worker);
}

void IngredientHolderComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    Hold(std::min(Count(), Slots()));  // the work has added one
    WorkRelierComponentsTryDowork();
}

void IngredientHolderComponent::OnRelierComponentWorkStart(HotelBaseComponent&) { Hold(std::max(Count() - 1, 0)); }

void IngredientHolderComponent::Hold(int count) {
    SetCount(count);
    for (const Ref<Image>& item : _items) {
        // At a count of 2, the images with index 0 and 1 show.
        bool isThere = int(item->Host().Index()) < Count();
        if (isThere && CurNeedItem) item->SetSprite(CurNeedItem->GetSprite());
        item->Host().SetActive(isThere);
    }
}
