#pragma once
#include "engine/motion/Animator.h"
#include "meta/levelui/LevelDialog.h"

// At home, a van or a plane brings the upgrades that have arrived. The player has them already: this only shows them.
class HotelDeliveryController : public LevelDialog, public ClipEvents {
public:
    void OnShowFlyObj();
    void OnClickContinue();

    Ref<Node> BtnContinue;  // comes up at the end of the arrival

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float) override;
    void OnClipEvent(const std::string& function, const std::string&) override;
    std::vector<std::string> TaskCheckNameList() const override { return {"CheckUpgradeReward"}; }
    void AddCell(int facilityId);

    std::vector<int> _shownIds;
    bool _byAir = false, _hasToldGuide = false;
};
