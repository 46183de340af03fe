/*
 * Unlocks a numbered facility only once its upgrade's ToolCount reaches the number in its node's
 * name.
 */
#include "level/facilities/BaseGroupComponent.h"

#include "level/ClientMgr.h"
#include "player/upgrades/HotelUpgradeModel.h"

void BaseGroupComponent::Init(HotelComponentData data) {
    const std::string& name = Host().Name;
    // "Slot_2" gives 2; a name without an underscore gives 0. MayUnlock below needs the number
    // already set.
    size_t mark = name.find('_');
    NodeLevel = mark == name.npos ? 0 : std::atoi(name.c_str() + mark + 1);
    data.IsUnlock = data.IsUnlock && MayUnlock(*data.UpgradeCfg);
    HotelBaseComponent::Init(std::move(data));
}

void BaseGroupComponent::OnUnlock(const BaseEvent& event) {
    if (!IsMyUnlock(event)) return;
    Row<HotelUpgradeConfig> config = ClientMgr::Instance().UpgradeModel->GetConfigByID(ToolId());
    if (config && MayUnlock(*config)) _data.IsUnlock = true;
    HotelBaseComponent::OnUnlock(event);
}
