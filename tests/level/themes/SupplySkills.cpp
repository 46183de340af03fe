// With time to spare, the player fills what has run dry and sows what has been harvested.
#include "level/Player.h"
#include "level/themes/plants/PlantZoneComponent.h"
#include "level/themes/plants/SowingStation.h"
#include "level/themes/stations/OperatorStation.h"
#include "level/themes/stores/SupplyStore.h"

static void LookAtSupplies(Sight& sight) {
    for (const Ref<WaterVatComponent>& vat : sight.All<WaterVatComponent>()) {
        if (!vat->IsInService()) sight.Want({vat, vat->CurNeedItem->ItemId, Chore::Idle});
    }
    for (const Ref<ToolControllerComponent>& station : sight.All<ToolControllerComponent>()) {
        Ref<HotelBaseComponent> store = station->ControlObject;
        bool isEmpty = store && store->As<SupplyStore>() && !store->IsInService();
        if (isEmpty && !station->IsInService()) sight.Want({station, 0, Chore::Idle});
    }
    for (const Ref<SowingStation>& station : sight.All<SowingStation>()) {
        Ref<PlantZoneComponent> bed = station->ThePlantZone;
        if (bed && !bed->IsCanPickNow() && !bed->IsGrowingNow()) sight.Want({station, 0, Chore::Idle});
    }
}

static const Registered<PlayerSkill> NAMELESS{{"supplies", &LookAtSupplies}};
