/*
 * Fills the cells of the facility list and the rows that compare attributes. A cell gets its id,
 * toggle group and callback once, and Refresh then redraws it from the upgrade model. Dispose
 * strips the cell and hands its node back to the pool it came from.
 */
#include "meta/upgrades/window/UpgradeCells.h"

#include "app/core/DebugUtil.h"
#include "level/ClientMgr.h"
#include "meta/upgrades/window/UpgradeAttributes.h"
#include "player/HotelUtils.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

// With level 2 of 4, pips 1 to 4 are shown, 1 and 2 are lit, and 5 and 6 are hidden.
void ShowLevelPips(const Node& holder, int level, int maxLevel) {
    constexpr int pipCount = 6;
    for (int number = 1; number <= pipCount; ++number) {
        auto pip = holder.FindDeep(Format("Level{0}", number));
        pip->SetActive(number <= maxLevel);
        pip->Find("On")->SetActive(number <= level);
    }
}

void UIUpgradeItem::SetID(int id) {
    _id = id;
    Host().Name = std::to_string(id);
}

void UIUpgradeItem::SetGroup(Node& list) { Choice().SetGroup(list.GetOrAdd<ToggleGroup>()); }

void UIUpgradeItem::AddEvent(Delegate<void(int)> onSelected) {
    // The id is read when the toggle changes, not when the callback is added. The toggle that goes
    // off is ignored, so a switch of choice reports just the new facility.
    auto onChanged = [this, onSelected](bool isOn) {
        if (isOn) onSelected(_id);
    };
    Choice().Changed.Clear();
    Choice().Changed.Add(onChanged);
}

void UIUpgradeItem::Refresh() {
    const HotelUpgradeModel& model = *ClientMgr::Instance().UpgradeModel;
    auto row = model.GetConfigByID(_id);
    if (!row) return Ferrunkit::DebugUtil::LogError("facility {0} has no row for its level", _id);
    // No item means that the facility is still locked: grey picture, and the name in the lock
    // group instead.
    auto item = model.GetUpgradeItemByID(_id);
    bool isDelivering = item && item->IsUpgrading(), byAir = model.IsUnLockUpgradeAcceleratePack();

    Node& cell = Host();
    ShowLevelPips(cell, row->Level, model.GetMaxConfig(_id)->Level);
    cell.Get<Image>("Picture")->SetSprite(HotelUtils::GetMapSprite(row->Demonstration));
    cell.Get<Image>("Picture")->Grey = !item;
    cell.Find("LockGroup")->SetActive(!item);
    cell.Find("Name")->SetActive(bool(item));
    SetTerm(*cell.Get<Label>(item ? "Name" : "LockGroup/NameLock"), row->Name);
    cell.Find("Driving")->SetActive(isDelivering && !byAir);
    cell.Find("AccelerateDriving")->SetActive(isDelivering && byAir);
    cell.Find("Finished")->SetActive(item && item->IsMax());
    cell.Find("RecommendGroup")->SetActive(model.GetRecommendID() == _id);
}

// The callback goes first, so that leaving the group and switching off tell nobody. The node must
// carry no group or choice over to its next user.
void UIUpgradeItem::Dispose() {
    Choice().Changed.Clear();
    Choice().SetGroup(nullptr);
    Choice().SetOnQuietly(false);
    ClientMgr::ScenodePool().Release(Host());
}

void UIUpgradeAttrItem::Refresh(const UpgradeAttribute& attribute, bool isMax) {
    Node& row = Host();
    row.SetActive(true);
    row.Get<Image>("ItemImage")->SetSprite(HotelUtils::GetCommonSprite(attribute.Icon));
    SetTerm(*row.Get<Label>("ItemName"), attribute.NameKey);
    row.Get<Slider>("ProgressBarCurrent")->SetValue(attribute.ShortBar);
    row.Get<Slider>("ProgressBarNext")->SetValue(attribute.LongBar);
    row.Get<Label>("ValueGroup/Value1")->SetText(attribute.CurText);
    row.Get<Label>("ValueGroup/Value2")->SetText(attribute.NextText);
    row.Find("ValueGroup/Value2")->SetActive(!isMax);
    if (auto arrow = row.Find("ValueGroup/ArrowIcon")) arrow->SetActive(!isMax);
}
