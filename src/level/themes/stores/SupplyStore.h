#pragma once
#include "level/facilities/HotelBaseComponent.h"

// Holds units for the facilities that rely on it: one work fills it, and each work of theirs takes one unit. A bar
// among its marks shows what is left.
class SupplyStore : public HotelBaseComponent {
public:
    bool IsInService() const override { return _units > 0; }
    void OnRelierComponentWorkStart(HotelBaseComponent& relier) override;
    void Reset() override;

protected:
    SupplyStore(eHotelComponentType type, const char* barName, float HotelUpgradeConfig::* volume)
        : HotelBaseComponent(type), _barName(barName), _volume(volume) {}

    void OnInitData() override;
    bool IsBrimful() const { return IsUnlock() && _capacity != 0 && _units == _capacity; }
    void Fill() { _units = _capacity; }
    void AnnounceFilled();
    virtual void ShowContents() = 0;  // in its look

    int _capacity = 0, _units = 0;

private:
    void RefreshDisplay();

    const char* _barName;
    float HotelUpgradeConfig::* _volume;
    Ref<Node> _bar;
};

// Is filled from a bucket.
class WaterVatComponent : public SupplyStore {
public:
    WaterVatComponent()
        : SupplyStore(eHotelComponentType::WaterVat, "WaterDropBar", &HotelUpgradeConfig::WaterVolume) {}

    int MaxWaterCount() const { return _capacity; }
    int CurWaterCount() const { return _units; }
    eCanWorkReason CanWork(Ref<Employee> worker) override;

private:
    void WorkDone() override;
    void PlayWorkSound(bool) override { SupplyStore::PlayWorkSound(false); }
    void ShowContents() override;
};

// The fruit of a machine. It takes no taps: it fills by itself when what it relies on lets it.
class FeedPortComponent : public SupplyStore {
public:
    FeedPortComponent()
        : SupplyStore(eHotelComponentType::FeedPort, "FruitNumber", &HotelUpgradeConfig::FeedPortVolume) {}

    int MaxMaterialCount() const { return _capacity; }
    int CurMaterialCount() const { return _units; }
    bool IsFull() const override { return _units >= _capacity; }
    eCanWorkReason CanWork(Ref<Employee> worker) override;

private:
    void WorkDone() override;
    void ShowContents() override;
};
