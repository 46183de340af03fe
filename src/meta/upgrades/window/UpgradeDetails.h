#pragma once
#include <vector>

#include "engine/scene/Node.h"

class HotelUpgradeItem;
class UIUpgradeAttrItem;
struct HotelUpgradeConfig;

// The right side of the upgrade window: what a facility is, what its next level brings, and what that costs or how
// long it will still take. It only shows; the window has the buttons.
class UpgradeDetails : public Component {
public:
    void Show(int facilityId);
    void RefrshDeliveryTime(const HotelUpgradeItem& item);
    void ShowAdvertButton(bool withAnalytics = true);

    bool IsSpeedUpFree = false;
    int SpeedUpPrice(const HotelUpgradeItem& item) const;  // diamonds

private:
    void OnCreate() override;
    void ShowLooks(const HotelUpgradeConfig& row, bool isLocked, bool isMax);
    void ShowAttributes(int facilityId, bool isMax);
    void ShowPrice(const HotelUpgradeConfig& row);
    void ShowDeliveryNote(const HotelUpgradeConfig& row);
    void ShowVehicle(const std::string& holder);
    void Switch(std::string_view path, bool on) { Host().Find(path)->SetActive(on); }
    void Write(std::string_view path, std::string text);

    std::vector<Ref<UIUpgradeAttrItem>> _workTimeRows, _otherRows;
};
