/*
 * Handles one upgradable item, from paying for a level through its timed delivery to gaining it.
 * StartUpgrade takes the price and stores the start time, from which the remaining time is worked
 * out on demand, so no timer runs here. Speeding up moves that start into the past. SetLevel ends
 * the delivery and keeps the stored level and _config in step.
 */
#include "player/upgrades/HotelUpgradeItem.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/util/TimeUtils.h"
#include "config/hub/AdModule.h"
#include "player/Whereabouts.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Utils::TotalSeconds;

HotelUpgradeItem::HotelUpgradeItem(HotelUpgradeModel& model, Shared<StorageMapUpgradeItem> storage)
    : _model(model), _storage(std::move(storage)) {
    auto highest = model.GetMaxConfig(Id());
    _maxLevel = highest ? highest->Level : Level();  // what the table doesn't know stays as the player has it
    if (Level() > _maxLevel) {
        DebugUtil::LogError("数据异常，修复数据{0}", Id());
        _storage->Level = _maxLevel;
    }
    _config = model.ConfigAt(Id(), Level());
}

bool HotelUpgradeItem::IsCoinEnough() const {
    return _config && HotelCoinModel::Instance().CoinNumber() >= _config->Coins;
}

static bool Refuse(const char* reason) {
    DebugUtil::Log(reason);
    return false;
}

bool HotelUpgradeItem::CanUpgrade() const {
    if (IsMax()) return Refuse("满级");
    if (IsUpgrading()) return false;
    // This also refuses when there is no config row, so the next line can read _config.
    if (!IsCoinEnough()) return Refuse("金币不足");
    return HotelDiamondModel::Instance().DiamondNumber() >= _config->Diamond || Refuse("钻石不足");
}

void HotelUpgradeItem::StartUpgrade() {
    if (!CanUpgrade()) return;
    const ItemChangeReasonArgs reason(ItemChangeReason::Upgrade, std::to_string(Whereabouts::Instance().CurMapId()),
                                      std::to_string(Id()), " ");
    HotelCoinModel::Instance().CostCoin(_config->Coins, reason);
    HotelDiamondModel::Instance().CostDiamond(_config->Diamond, reason);
    _storage->Lasttime = TotalSeconds();
    _storage->IsPlayAnim = false;
    // Has to follow the setting of Lasttime, which Hasten shifts: a delivery of 600 seconds then
    // has 300 left.
    if (_model.IsUnLockUpgradeAcceleratePack()) Hasten(DeliverySeconds() / 2);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_UPGRADE_START, Id());
}

void HotelUpgradeItem::UpgradeNow(int newLevel) {
    Whereabouts::Instance().AnyUpgradeToDisplay = true;
    // A newLevel below 1 means one level up. At level 3 of 5, 0 gives 4 and 9 gives 5; at the
    // highest level the same one is set again, which still sends the event.
    SetLevel(IsMax() ? Level() : std::min(newLevel < 1 ? Level() + 1 : newLevel, _maxLevel), true);
}

void HotelUpgradeItem::SetLevel(int level, bool isGain) {
    _storage->Lasttime = 0;
    _storage->Level = level;
    // The row is changed before the event goes out, so listeners that ask the item already find
    // the new level's values.
    _config = _model.ConfigAt(Id(), level);
    CommonEvent::DispatchEvent(EventEnum::HOTELCOMPONENT_UPGRADE, Id(), isGain);
    _model.UpdateRecommend();
}

// --- The delivery ---------------------------------------------------------------------------------------------------

int64_t HotelUpgradeItem::DeliverySeconds() const { return _config ? int64_t(_config->DeliveryTime) : 0; }

int64_t HotelUpgradeItem::RemainingTime() const {
    return IsUpgrading() ? std::max<int64_t>(0, Lasttime() + DeliverySeconds() - TotalSeconds()) : 0;
}

// Without a config row nothing falls due, although RemainingTime may be 0 by then.
bool HotelUpgradeItem::IsDue() const {
    return IsUpgrading() && _config && _config->DeliveryTime <= float(TotalSeconds() - Lasttime());
}

void HotelUpgradeItem::Hasten(int64_t seconds) {
    if (IsUpgrading()) _storage->Lasttime = Lasttime() - seconds;
}

void HotelUpgradeItem::AfterWatchVideo() {
    if (!IsUpgrading()) return;
    auto rules = Tamberlo::ConfigHub::Ad::AdConfigManager::Instance().GetConfig<Tamberlo::ConfigHub::Ad::AdBase>();
    bool isNearlyThere = RemainingTime() <= (rules.empty() ? 0 : rules[0]->AdDeliveryTime);
    // Within the configured limit the rest is dropped entirely, otherwise half of it: with a limit
    // of 60, 400 seconds left become 200, while 50 become 0.
    Hasten(isNearlyThere ? DeliverySeconds() : RemainingTime() / 2);
    _storage->WatchRvTimes = WatchRvTimes() + 1;
    DebugUtil::Log("看完广告，升级加速一半{0}", Id());
}

void HotelUpgradeItem::OnUnlockAcceleratePack(int64_t paidAt) {
    // Halves what was left at the time of payment, not now. Started at 1000 with 600 to go and
    // paid at 1200, 400 were left, so 200 are taken off.
    Hasten(std::max<int64_t>(0, Lasttime() + DeliverySeconds() - paidAt) / 2);
}

void HotelUpgradeItem::SetPlayedAnim(bool isShown) { _storage->IsPlayAnim = isShown && !IsUpgrading(); }

void HotelUpgradeItem::DEBUG_timeover() {
    constexpr int secondsLeft = 10;
    // With less than ten seconds left the difference is negative and moves the start forward: 4
    // left become 10.
    Hasten(RemainingTime() - secondsLeft);
}

void HotelUpgradeItem::DEBUG_CleanLevel() { SetLevel(0, false); }
