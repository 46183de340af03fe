#pragma once
#include "events/diamondgift/DiamondGiftModel.h"
#include "meta/levelui/LevelDialog.h"

namespace DiamondGift {

// The pack that is on offer, and its price. It closes when the time is up.
class DiamondGiftController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/Common/DiamondGift";
    static constexpr const char* TaskName = "CheckDiamondGift";
    static void Open(bool isAuto);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override { return {TaskName}; }
    void ShowItems();
    void OnClickBuy();
    void OnClickClose();

    DiamondGiftModel::Pack _pack;
};

}  // namespace DiamondGift
