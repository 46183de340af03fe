/*
 * Keeps the energy balance in the save, refills it with time and tells counters what to show.
 * OnFrame drives it: it adds what the refill clock has earned, announces when unlimited time
 * starts or ends, and counts down gains held back from display. Changes to the balance pass
 * through SetEnergy, which starts the clock when a full balance drops below the maximum. That
 * maximum is the configured one plus _extraMaxEnergy, which the saved bonuses and the unsaved ones
 * both overwrite.
 */
#include "player/wallet/HotelEnergyModel.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/core/HotelConfigManager.h"
#include "config/core/ItemIds.h"
#include "engine/scene/Clock.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/ItemData.h"
#include "save/Save.h"
#include "ui/window/UIManager.h"

static const Registered<StartStep> NAMELESS{{HotelEnergyModel::TypeName, [] { HotelEnergyModel::Instance().Init(); }}};

static int64_t DeviceNow() { return Clock::Instance().UtcMilliseconds(); }
static const Row<HotelGlobalConfig>& EnergyRules() { return HotelConfigManager::Instance().HotelGlobalConfig; }
static int64_t RefillPeriod() { return EnergyRules() ? int64_t(EnergyRules()->EnergyRefillTime) * 1000 : 0; }

void HotelEnergyModel::OnFrame() {
    if (!EnergyRules()) return;
    if (!IsEnergyFull() && IsTimeToAutoAddEnergy()) AutoAddEnergy();
    // The flag starts as false, so unlimited time left from an earlier session is announced on the
    // first frame that has rules.
    if (IsEnergyUnlimited() != _wasUnlimited) {
        _wasUnlimited = !_wasUnlimited;
        Announce(0);
    }
    CountDown(_heldEnergy);
    CountDown(_heldTime);
}

void HotelEnergyModel::Announce(int detail) const {
    CommonEvent::DispatchEvent(EventEnum::CHANGE_ENERGY, IsEnergyUnlimited(), DisplayEnergyNumber(), detail);
}

// --- Balance --------------------------------------------------------------------------------------------------------

int HotelEnergyModel::EnergyNumber() const { return Save::Hotel().EnergyData.GetValue(); }
int HotelEnergyModel::MaxEnergyConfig() const { return EnergyRules() ? EnergyRules()->MaxUserEnergy : 0; }
// At least 1, even without rules or with a negative bonus, so that an empty balance is not taken
// for a full one.
int HotelEnergyModel::MaxEnergy() const { return std::max(1, MaxEnergyConfig() + _extraMaxEnergy); }

bool HotelEnergyModel::SetEnergy(int count) {
    if (count < 0) return false;
    bool wasFull = IsEnergyFull();
    int change = count - EnergyNumber();
    Save::Hotel().EnergyData.SetValue(count);
    // The clock starts when the balance leaves full. A further cost below the maximum doesn't
    // restart it, so the wait already passed isn't lost.
    if (wasFull && !IsEnergyFull()) StorageAutoAddEnergyTime(DeviceNow());
    // AddEnergy sets Seconds to 0 or more first, so its gains skip ENERGY_CHANGED; CHANGE_ENERGY
    // below still goes out.
    if (_heldEnergy.Seconds < 0) {
        CommonEvent::DispatchEvent(EventEnum::ENERGY_CHANGED, IsEnergyUnlimited(), DisplayEnergyNumber(), change);
    }
    Announce(count);
    return true;
}

bool HotelEnergyModel::AddEnergy(int count, const ItemChangeReasonArgs& reason, float delayDisplay) {
    if (count < 1) return false;
    if (IsEnergyUnlimited()) return true;
    // Set before the balance, so that the event already shows the old number: 3 energy plus 2
    // stands at 5 but shows 3 until CountDown releases it.
    if (delayDisplay > 0) _heldEnergy.Offset = -count;
    _heldEnergy.Seconds = std::max(delayDisplay, 0.f);
    SetEnergy(AddCapped(EnergyNumber(), count));
    ZovuzAD::SendItemChangeEvent("Energy", count, EnergyNumber(), reason);
    return true;
}

bool HotelEnergyModel::CostEnergy(int count, const ItemChangeReasonArgs& reason) {
    if (count < 1) return false;
    if (IsEnergyUnlimited()) return true;
    // SetEnergy refuses a negative balance, which is how a cost that can't be paid fails.
    if (!SetEnergy(EnergyNumber() - count)) return false;
    ZovuzAD::SendItemChangeEvent("Energy", -count, EnergyNumber(), reason);
    return true;
}

void HotelEnergyModel::SetEnergyFull() {
    if (!IsEnergyFull()) SetEnergy(MaxEnergy());
}

bool HotelEnergyModel::BuyEnergyWithDiamond() {
    if (!IsEnergyNotFull()) return false;  // while it is unlimited the diamonds would buy nothing
    HotelDiamondModel& diamonds = HotelDiamondModel::Instance();
    int price = EnergyRules()->EnergyGemPrice;
    // The diamonds go first, so a failed payment gives no energy. A price of 0 or less makes the
    // refill free.
    if (price > 0 && !diamonds.CostDiamond(price, ItemChangeReason::BuyEnergy)) return false;
    return AddEnergy(MaxEnergy() - EnergyNumber(), ItemChangeReason::BuyEnergy);
}

// --- Unlimited ------------------------------------------------------------------------------------------------------

int64_t HotelEnergyModel::EnergyUnlimitedLeftTime() const {
    return std::max<int64_t>(0, Save::Hotel().UnlimitEnergyEndUTCTimeInSeconds * 1000 - DeviceNow());
}

void HotelEnergyModel::SetEnergyUnlimitedTime(int64_t more, const ItemChangeReasonArgs& reason, float delayDisplay) {
    // Time is added to what is left, or to now when nothing is: 10 minutes left plus 30 make 40.
    // The end is saved in whole seconds, so a fraction of a second is dropped.
    Save::Hotel().UnlimitEnergyEndUTCTimeInSeconds = (DeviceNow() + EnergyUnlimitedLeftTime() + more) / 1000;
    _heldTime = {-more, std::max(delayDisplay, 0.f)};
    ZovuzAD::SendItemChangeEvent("EnergyInfinite", more, EnergyUnlimitedLeftTime(), reason);
}

void HotelEnergyModel::SetEnergyUnlimitedTimeDirectly(int64_t left) {
    if (left >= 0) Save::Hotel().UnlimitEnergyEndUTCTimeInSeconds = (DeviceNow() + left) / 1000;
}

// --- What counters show ---------------------------------------------------------------------------------------------

void HotelEnergyModel::CountDown(HeldBack& held) {
    if (held.Seconds < 0) return;
    held.Seconds -= Clock::Instance().Delta();
    if (held.Seconds <= 0) Release(held, true);
}

void HotelEnergyModel::Release(HeldBack& held, bool disEvent) {
    // Cleared before the event, so that it carries the true number. Seconds goes back to -1, which
    // keeps CountDown from announcing again on the next frame.
    held = {};
    if (disEvent) Announce(1);
}

// --- Refill ---------------------------------------------------------------------------------------------------------

int64_t HotelEnergyModel::LeftAutoAddEnergyTime() const {
    if (!EnergyRules()) return 0;
    return std::max<int64_t>(0, Save::Hotel().LastAddEnergyTime + RefillPeriod() - DeviceNow());
}

int64_t HotelEnergyModel::MilisecondsBeforeEnergyFull() const {
    // Each missing energy counts as one period, of which the first is already running: at 2 of 5,
    // with 4 minutes left of a 10-minute period, 4 + 10 * 2 = 24 minutes.
    return IsEnergyFull() ? 0 : LeftAutoAddEnergyTime() + RefillPeriod() * (MaxEnergy() - EnergyNumber() - 1);
}

bool HotelEnergyModel::IsTimeToAutoAddEnergy() const {
    return Save::Hotel().LastAddEnergyTime > 0 && LeftAutoAddEnergyTime() == 0;
}

void HotelEnergyModel::StorageAutoAddEnergyTime(int64_t timeStamp) { Save::Hotel().LastAddEnergyTime = timeStamp; }

void HotelEnergyModel::AutoAddEnergy() {
    int64_t period = RefillPeriod(), last = Save::Hotel().LastAddEnergyTime;
    int64_t steps = period > 0 ? (DeviceNow() - last) / period : 0;
    if (steps < 1) return;
    int64_t earned = steps * EnergyRules()->EnergyRefillAmount, lacking = MaxEnergy() - EnergyNumber();
    // A period that has begun is kept: 35 minutes at a period of 10 make 3 steps, and the clock
    // moves on by 30. If the gain fills the balance, the clock is set to now. While energy is
    // unlimited the clock moves too, but AddEnergy adds nothing.
    StorageAutoAddEnergyTime(earned < lacking ? last + steps * period : DeviceNow());
    AddEnergy(int(std::min(earned, lacking)), ItemChangeReason::TimeEnergy);
}

// --- Bonuses to the maximum -----------------------------------------------------------------------------------------

bool HotelEnergyModel::UpperLimitIsActive(eUpperLimit source) {
    auto isActive = [&](const EnergyBonusSource& row) { return row.Source == source && row.IsActive(); };
    return source == eUpperLimit::Default || std::ranges::any_of(Registered<EnergyBonusSource>::All(), isActive);
}

int HotelEnergyModel::UpperLimitCount() const {
    int sum = 0;
    for (auto [source, bonus] : Save::Hotel().EnergyData.UpperLimit) {
        // The bonus of a source that isn't active stays in the save but doesn't count.
        if (UpperLimitIsActive(eUpperLimit(source))) sum += bonus;
    }
    return sum;
}

void HotelEnergyModel::UpperLimitAdd(int source, int count, bool addCurrent) {
    auto& bonuses = Save::Hotel().EnergyData.UpperLimit;
    bonuses.Set(source, std::max(0, bonuses.Get(source) + count));
    UpperLimitUpdate(true, addCurrent);
}

void HotelEnergyModel::UpperLimitClear(int source) {
    auto& bonuses = Save::Hotel().EnergyData.UpperLimit;
    if (!bonuses.Has(source)) return;
    bonuses.Set(source, 0);
    UpperLimitUpdate();
}

void HotelEnergyModel::UpperLimitUpdate(bool sendEvent, bool addCurrent) {
    int bonus = UpperLimitCount();
    // The exchange stores the new bonus and gives back the old one, so MaxEnergy below already
    // uses the new maximum.
    if (bonus == std::exchange(_extraMaxEnergy, bonus)) return;
    if (addCurrent && !IsEnergyFull()) SetEnergy(std::min(MaxEnergy(), EnergyNumber() + bonus));
    if (sendEvent) Announce(0);
}

void HotelEnergyModel::SetExtraEnergy(const std::string& key, int count, bool addCurrent) {
    _extraEnergy[key] = count;
    int bonus = 0;
    for (auto& [name, amount] : _extraEnergy) bonus += amount;
    int rise = bonus - std::exchange(_extraMaxEnergy, bonus);
    // The minimum also cuts the balance when a bonus shrinks: with 5 configured, a bonus going
    // from 2 to 0 turns 6 energy into 5.
    int energy = std::min(EnergyNumber() + (addCurrent ? std::max(rise, 0) : 0), MaxEnergy());
    if (energy != EnergyNumber()) SetEnergy(energy);
}

// Overrides the sum without touching _extraEnergy, so the next SetExtraEnergy puts the sum of its
// keys back in place.
void HotelEnergyModel::SetExtraMaxEnergy(int bonus) {
    if (bonus == std::exchange(_extraMaxEnergy, bonus)) return;
    Ferrunkit::DebugUtil::Log("HotelEnergyModel: ExtraMaxEnergy changed to {0}", bonus);
    Announce(0);
}

// --- Windows --------------------------------------------------------------------------------------------------------

void HotelEnergyModel::ShowRefillEnergyUI() const {
    if (!IsEnergyNotFull()) return;
    Ferrunkit::DebugUtil::Log("体力不满且非无限体力状态");
    UIManager::Instance().OpenWindow(UINameConst::PurchaseLifeUI);
}

bool HotelEnergyModel::ShowEnergyEmptyUI() const {
    if (!IsEnergyEmpty()) return false;
    Ferrunkit::DebugUtil::Log("体力不足");
    UIManager::Instance().OpenWindow(UINameConst::PurchaseItemUI, UIWindowType::PopupTip, {ItemId::EnergyOnSale});
    return true;
}
