#include "meta/levelstart/LevelDeliveryController.h"

#include "level/ClientMgr.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(LevelDeliveryController, UINameConst::LevelDeliveryUI)

Ref<LevelDeliveryController> LevelDeliveryController::Open(Opened onOpened) {
    return UIManager::Instance().OpenWindow<LevelDeliveryController>(UINameConst::LevelDeliveryUI,
                                                                     UIWindowType::PopupTip, {std::move(onOpened)});
}

void LevelDeliveryController::PrivateAwake() {
    auto& upgrades = ClientMgr::Instance().UpgradeModel;
    _byAir = upgrades && upgrades->IsUnLockUpgradeAcceleratePack();
    FindObj("Root/MainUI/BoxGroup")->SetActive(!_byAir);
    FindObj("Root/MainUI/AirBoxGroup")->SetActive(_byAir);
    _box = FindObj(_byAir ? "Root/MainUI/AirBoxGroup/BoxImage" : "Root/MainUI/BoxGroup/Box02");
}

void LevelDeliveryController::OnOpenWindow(const Args& args) {
    AudioManager::PlaySound("sfx_ui_Upgrade_Open_Box");
    _onOpened = args.Get<Opened>(0);
    Action close{this, [this] { CloseWindowWithinUIMgr(true); }};
    GetComponent<Animator>()->Play(_byAir ? "DeliverUI_appear_air" : "DeliverUI_appear", close);
}

void LevelDeliveryController::OnClipEvent(const std::string& function, const std::string&) {
    if (function == "OnShowFlyObj") OnShowFlyObj();
}

void LevelDeliveryController::OnShowFlyObj() { std::exchange(_onOpened, nullptr)(*_box); }
