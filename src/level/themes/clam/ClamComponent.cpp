/*
 * Shows the stock of a facility as a row of shells, which SetItems redraws after the look changes,
 * after work is done and after a pick.
 */
#include "level/themes/clam/ClamComponent.h"

#include "engine/data/Format.h"
#include "level/facilities/FacilityKind.h"
#include "ui/figures/OssaController.h"

static const Registered<FacilityKind> NAMELESS{FacilityKind::Of<ClamComponent>(eHotelComponentType::Clam)};

void ClamComponent::OnInitData() {
    ItemOssaControllerList.clear();
    if (!IsUnlock() || !CurLevelTrans) return;
    for (const char* name : {"Item1", "Item2"}) {
        if (auto shell = FigureAt(CurLevelTrans->Find(name))) ItemOssaControllerList.push_back(shell);
    }
    SetItems();
}

void ClamComponent::WorkDone() {
    HotelBaseComponent::WorkDone();
    SetItems();
}

Row<HotelItemData> ClamComponent::Pick() {
    Row<HotelItemData> pearl = HotelBaseComponent::Pick();
    SetItems();
    return pearl;
}

void ClamComponent::SetItems() {
    for (int i = 0; i < std::ssize(ItemOssaControllerList); ++i) {
        OssaController& shell = *ItemOssaControllerList[size_t(i)];
        shell.Host().SetActive(i < Slots());
        // The animation carries the level from one and the state: at Level() 0 with one pearl, the
        // first shell plays "clam1_2_loop" and the second "clam1_1_loop".
        std::string animation = Format("clam{0}_{1}_loop", Level() + 1, i < Count() ? 2 : 1);
        // A shell that already plays the right loop is left alone, or each redraw would start it
        // over.
        if (i < Slots() && shell.CurrentAnimationName() != animation) shell.PlayLoop(animation);
    }
}
