#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "app/core/Manager.h"
#include "player/analytics/ItemChangeReason.h"

// What it costs to play a level: it comes back with time, up to a maximum that events may raise, and for a while it can
// be unlimited. Times are milliseconds of the device.
// CHANGE_ENERGY carries whether it is unlimited and the number to show; ENERGY_CHANGED the change as well.
class HotelEnergyModel : public Manager<HotelEnergyModel> {
public:
    static constexpr const char* TypeName = "HotelEnergyModel";

    void Init() { UpperLimitUpdate(false); }

    // --- Balance ----------------------------------------------------------------------------------------------------
    int EnergyNumber() const;
    int MaxEnergy() const;
    int MaxEnergyConfig() const;  // without any bonus
    bool IsEnergyFull() const { return EnergyNumber() >= MaxEnergy(); }
    bool IsEnergyNotFull() const { return !IsEnergyFull() && !IsEnergyUnlimited(); }
    bool IsEnergyEmpty() const { return EnergyNumber() < 1 && !IsEnergyUnlimited(); }

    // While it is unlimited both answer true and change nothing. A gain may go beyond the maximum, and is shown after
    // so many seconds.
    bool AddEnergy(int count, const ItemChangeReasonArgs& reason, float delayDisplay = 0);
    bool CostEnergy(int count, const ItemChangeReasonArgs& reason);
    bool SetEnergy(int count);
    void SetEnergyFull();
    bool BuyEnergyWithDiamond();

    // --- Unlimited --------------------------------------------------------------------------------------------------
    bool IsEnergyUnlimited() const { return EnergyUnlimitedLeftTime() > 0; }
    int64_t EnergyUnlimitedLeftTime() const;
    void SetEnergyUnlimitedTime(int64_t more, const ItemChangeReasonArgs& reason, float delayDisplay = 0);  // or less
    void SetEnergyUnlimitedTimeDirectly(int64_t left);  // for the debug tools

    // --- What counters show: a gain is held back while it flies to them ----------------------------------------------
    int DisplayEnergyNumber() const { return EnergyNumber() + int(_heldEnergy.Offset); }
    int64_t DisplayEnergyUnlimitedLeftTime() const { return EnergyUnlimitedLeftTime() + _heldTime.Offset; }
    void ClearDisplayEnergyOffset(bool disEvent = true) { Release(_heldEnergy, disEvent); }
    void ClearDisplayEnergyUnlimitedOffset(bool disEvent = true) { Release(_heldTime, disEvent); }

    // --- Refill -----------------------------------------------------------------------------------------------------
    int64_t LeftAutoAddEnergyTime() const;  // until the next one
    int64_t MilisecondsBeforeEnergyFull() const;
    bool IsTimeToAutoAddEnergy() const;
    void StorageAutoAddEnergyTime(int64_t timeStamp);

    // --- Bonuses to the maximum: each counts while its source is active ----------------------------------------------
    enum class eUpperLimit { Default, BPXmas2021, BPValentine2022, BPMarch2022, BPEaster2022, BPCommon };
    static bool UpperLimitIsActive(eUpperLimit source);
    static bool BPCommonLimitIsActive() { return UpperLimitIsActive(eUpperLimit::BPCommon); }
    int UpperLimitCount() const;
    void UpperLimitAdd(int source, int count, bool addCurrent = false);
    void UpperLimitClear(int source);
    void UpperLimitUpdate(bool sendEvent = true, bool addCurrent = false);

    // Bonuses that aren't saved. They hold in place of the others until those are next updated.
    void SetExtraEnergy(const std::string& key, int count, bool addCurrent = false);
    int ExtraMaxEnergy() const { return _extraMaxEnergy; }
    void SetExtraMaxEnergy(int bonus);

    // --- Windows ----------------------------------------------------------------------------------------------------
    void ShowRefillEnergyUI() const;  // unless there is nothing to refill
    bool ShowEnergyEmptyUI() const;   // false when there is some left

private:
    struct HeldBack {
        int64_t Offset = 0;
        float Seconds = -1;  // below 0: nothing is
    };

    void OnFrame() override;
    void AutoAddEnergy();
    void CountDown(HeldBack& held);
    void Release(HeldBack& held, bool disEvent);
    void Announce(int detail) const;

    HeldBack _heldEnergy, _heldTime;
    int _extraMaxEnergy = 0;
    std::map<std::string, int> _extraEnergy;
    bool _wasUnlimited = false;
};

// An event that raises the maximum says when it runs; several may share a source:
//   static const Registered<EnergyBonusSource> NAMELESS{{HotelEnergyModel::eUpperLimit::BPCommon, &IsRunning}};
struct EnergyBonusSource {
    HotelEnergyModel::eUpperLimit Source;
    bool (*IsActive)();
};
