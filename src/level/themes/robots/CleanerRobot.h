#pragma once
#include "level/staff/FloorStaff.h"

class ChargingBaseComponent;

// Cleans rooms and chairs at the player's taps. Each cleaning costs it a unit of energy, which it gets back at its
// base.
class CleanerRobot : public FloorStaff {
public:
    static constexpr float NEED_ENERGY = 1;

    // These act on the map's robot, and do nothing on a map without one.
    static void ReSetEmployee(Node& parent, float roleScale, int spawnPoint, bool resetPoint);
    static void ReSetInfo(bool resetLocalPosition);
    static void SetAndUseSpeed(SpeedType type, SpeedType base, float rate);
    static bool SetEffectStatus(EffectType effect, bool show);
    static bool CleanWork();
    static void BackToChargingBase();

    void Init() override;
    void ReSetGameInfo(bool resetLocalPosition) override;

    Ref<ChargingBaseComponent> TheChargingBase;

    float Energy() const { return _energy; }
    float FullEnergyValue() const;
    float RemainEnergyRate() const;
    float LackEnergy() const { return FullEnergyValue() - _energy; }
    bool IsAllowCharging() const { return _energy < FullEnergyValue(); }
    bool IsNotEnoughEnergy() const { return _energy < NEED_ENERGY; }
    int PromisedEnergy() const;  // what its jobs will cost, the one at hand too

    void SetEnergy(float value);
    void AddEnergy(float amount) { SetEnergy(std::min(_energy + amount, FullEnergyValue())); }
    void ConsumeEnergy() { SetEnergy(_energy - NEED_ENERGY); }
    void FillEnergy() { SetEnergy(FullEnergyValue()); }

    std::string GetRunAniName() override { return IsNotEnoughEnergy() ? "run2" : "run"; }
    std::string GetIdleAniName() override;
    std::string GetWorkAniName() override;
    bool EnableChangeAnimation() override { return CAnimationName != GetWorkAniName(); }
    void ShowDoubt(Action callback = nullptr) override;

    bool HasEnergyToClean() const override { return !IsNotEnoughEnergy(); }
    float OwnCleanTime() const override;
    void OnCleaned() override { ConsumeEnergy(); }
    int ChargingAreaId() const override;
    void OnWorkListChange() override;
    void BeginExecutionNewWork(Work& work) override;

private:
    void AddEventListener() override;
    void OnEnergyChange();

    float _energy = 0;
};
