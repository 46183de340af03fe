/*
 * Offers the pack for the current map and starts its purchase. Opening hides the upgrade window
 * handed in and fills the texts from the pack's row; closing brings that window back. Buying
 * doesn't close the dialog: that happens when the grant dispatches OnPayUpgradeAcceleratePack, or
 * when the player presses close. Parts without text are hidden by Write, which is how a missing
 * discount or reward disappears.
 */
#include "config/world/WorldConfigModel.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/speedup/SpeedUpModel.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

namespace {

using UpgradeSpeedUp::SpeedUpBundle;

// Offers the speed-up pack of the current map. Its argument is the upgrade window, which is hidden meanwhile.
class UpgradeAcceleratePackController : public LevelDialog {
    void PrivateAwake() override {
        _bundle = UpgradeSpeedUp::Model::Instance().GetBundle();
        OnClick("Root/close", {this, &UpgradeAcceleratePackController::OnClickClose});
        OnClick("Root/Button", {this, &UpgradeAcceleratePackController::OnClickBuy});
    }

    void AddEventListener() override {
        // Waiting for this event keeps the offer open while a purchase is under way, and after one
        // that comes to nothing.
        AddEvent(EventEnum::OnPayUpgradeAcceleratePack, {this, [this](const BaseEvent&) { Dismiss(); }});
    }

    void OnOpenWindow(const Args& args) override {
        _upgradeWindow = args.Get<Ref<UpgradeWindow>>(0);
        if (_upgradeWindow) _upgradeWindow->HideWindow();
        auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId());
        Write("DescribeText", Localized("UI_upgrade_speeduppack_desc4", map ? Localized(map->MapName) : ""));
        Write("discount", _bundle ? _bundle->Discount : "");
        Write("reward1", _bundle ? DiamondText(*_bundle) : "");
        // The price can be empty even with a row, when its shop config isn't found; the button is
        // then hidden.
        if (_bundle) Write("Button", UpgradeSpeedUp::Model::GetCurrentPrice(_bundle));
        Appear();
    }

    void OnCloseWindow(bool) override {
        // The reference is cleared as it is taken, so a repeated close doesn't show the upgrade
        // window twice.
        if (auto window = std::exchange(_upgradeWindow, nullptr)) window->ShowWindow();
    }

    static std::string DiamondText(const SpeedUpBundle& bundle) {
        if (bundle.RewardItemList.empty() || bundle.RewardItemCountList.empty()) return "";
        // Only the first reward counts here. Diamonds in first place with a count of 200 give
        // "x200"; any other item there gives an empty text, even if diamonds follow later in the
        // list.
        if (HotelItemModel::GetItemTypeById(bundle.RewardItemList[0]) != eBoosterType::Diamond) return "";
        return Format("x{0}", bundle.RewardItemCountList[0]);
    }

    // A part with nothing to say isn't shown.
    void Write(const std::string& part, const std::string& text) {
        GetItem<Label>("Root/" + part + "/Text")->SetText(text);
        FindObj("Root/" + part)->SetActive(!text.empty());
    }

    void OnClickBuy() {
        PlayClickSound();
        UpgradeSpeedUp::Model::Purchase(_bundle);
    }

    void OnClickClose() {
        PlayCancelSound();
        Dismiss();
    }

    Row<SpeedUpBundle> _bundle;
    Ref<UpgradeWindow> _upgradeWindow;
};

}  // namespace

WINDOW_CLASS_AT(UpgradeAcceleratePackController, UINameConst::UpgradeAcceleratePackUI)
