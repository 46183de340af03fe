/*
 * Presents the upgrades waiting in LstUpgradeOK as cells, with an arrival by road or by air.
 * PrivateAwake fills the cells and picks the clip, whose event sends a light towards the GoToGame
 * place; the continue button then takes the shown ids off the waiting list. Until that click the
 * list keeps them, though each shown upgrade is already marked as played.
 */
#include "meta/upgrades/window/HotelDeliveryController.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/upgrades/window/UpgradeCells.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/HotelUtils.h"
#include "player/flights/EffectManager.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(HotelDeliveryController, UINameConst::DeliveryUI)

static bool IsHomeFree() {
    using namespace UINameConst;
    const auto& guides = HotelWorldGuideManager::Instance();
    // A running guide keeps the delivery away, except at its two upgrade steps.
    bool isTaught = guides.CurrentStep() == HotelWorldGuideStepEnum::Upgrade1 ||
                    guides.CurrentStep() == HotelWorldGuideStepEnum::Upgrade2;
    return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home && (isTaught || !guides.IsRunning()) &&
           UIManager::Instance().OnlyThisUIOpen({UIMainGroup, UIDecorationMain, UICurrencyGroup, UpgradeUI});
}
static const Registered<ArrivalPlace> NAMELESS{{&IsHomeFree}};

void HotelDeliveryController::PrivateAwake() {
    BtnContinue = OnClick("Root/OKButton", {this, &HotelDeliveryController::OnClickContinue});
    HotelUpgradeModel& model = *ClientMgr::Instance().UpgradeModel;
    for (int id : model.LstUpgradeOK) {
        // An id that waits twice gets one cell.
        if (std::ranges::count(_shownIds, id)) continue;
        _shownIds.push_back(id);
        model.GetUpgradeItemByID(id)->SetPlayedAnim(true);
        AddCell(id);
    }
    constexpr float roomForCells = 4;  // at full size
    // Up to four cells keep full size, five shrink to 4 / 5 = 0.8, and seven would need 0.57 but
    // stop at 0.6. Counting at least one cell avoids a division by zero.
    float scale = std::clamp(roomForCells / float(std::max<size_t>(_shownIds.size(), 1)), 0.6f, 1.f);
    FindObj("Root/MainUI/RightGroup/ScrollView/Viewport/Content")->SetLocalScale(scale);
    _byAir = model.IsUnLockUpgradeAcceleratePack();
    GetComponent<Animator>()->Play(_byAir ? "DeliverUI_appear_air" : "DeliverUI_appear");
}

void HotelDeliveryController::AddCell(int facilityId) {
    const HotelUpgradeModel& model = *ClientMgr::Instance().UpgradeModel;
    auto row = model.GetConfigByID(facilityId);
    // An id without a config row gets no cell, yet it is in _shownIds and so leaves the waiting
    // list with the others.
    if (!row) return;
    Node& pattern = *FindObj("Root/MainUI/RightGroup/ScrollView/Viewport/Content/GoodsCell");
    Node& cell = pattern.CopyTo(*pattern.Parent());
    cell.SetActive(true);
    cell.Get<Image>("IconImage")->SetSprite(HotelUtils::GetMapSprite(row->Demonstration));
    SetTerm(*cell.Get<Label>("TitleText"), row->Name);
    ShowLevelPips(cell, row->Level, model.GetMaxConfig(facilityId)->Level);
}

void HotelDeliveryController::OnOpenWindow(const Args&) {
    if (ClientMgr::Instance().UpgradeModel->LstUpgradeOK.empty()) return DismissNow();
    AudioManager::PlaySound(_byAir ? "sfx_ui_Upgrade_DeliveryPlane" : "sfx_ui_Upgrade_Delivery");
}

void HotelDeliveryController::OnClipEvent(const std::string& function, const std::string&) {
    if (function == "OnShowFlyObj") OnShowFlyObj();
}

void HotelDeliveryController::OnShowFlyObj() {
    constexpr float seconds = 0.6f;
    auto light =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelEffects/vfx_FlyTrail_Light");
    AudioManager::PlaySound("sfx_ui_Upgrade_Deliveryfly");
    // Without a known GoToGame place the light ends where it starts, so the effect still runs.
    Vec2 from = FindObj("Root/MainUI")->Position().Flat(), to = FlyPlaces::Find(FlyPlaces::GoToGame).value_or(from);
    EffectManager::Instance().FlyObject(light, nullptr, from, to, seconds, &UIMainGroupController::RefreshUpdateItem,
                                        {.DelayDestroy = 0.5f});
}

void HotelDeliveryController::Tick(float) {
    // The flag is touched only once the button is active, so the guide is told a single time, and
    // not before the player can go on.
    if (BtnContinue->IsActive() && !std::exchange(_hasToldGuide, true))
        HotelWorldGuideManager::Instance().CheckContinue();
}

void HotelDeliveryController::OnClickContinue() {
    if (IsClosing()) return;
    PlayClickSound();
    DismissNow();
    std::vector<int>& waiting = ClientMgr::Instance().UpgradeModel->LstUpgradeOK;
    // Only what was shown is removed; other ids that joined the list while the window stood open
    // stay in it.
    for (int id : _shownIds) {
        if (auto first = std::ranges::find(waiting, id); first != waiting.end()) waiting.erase(first);
    }
    if (auto upgrades = UpgradeWindow::Get()) upgrades->CheckPopupAcceleratePack();
}
