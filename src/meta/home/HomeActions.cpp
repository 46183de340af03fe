/*
 * Connects the buttons of the home screen with what they do, and holds those actions. BindButtons
 * ties node paths to handlers; most of these play a sound and open a window, while feature slots
 * are passed on to whatever HomeButton has registered for them. A second group takes the room into
 * and out of the preview of its places, and remembers the day of the last preview for the red dot.
 * The last group changes scenes between the room and the world map, preparing rooms, marks and
 * cover before SceneFsm is asked for the change.
 */
#include "app/util/LocalDay.h"
#include "config/world/WorldConfigModel.h"
#include "engine/data/Preferences.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/decoration/windows/UIDecorationExpBarController.h"
#include "meta/home/HomePaths.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/parts/CupSigns.h"
#include "meta/home/parts/HomeMenu.h"
#include "meta/home/parts/PlayButton.h"
#include "meta/home/parts/ReputationButton.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/rooms/RoomManager.h"
#include "meta/upgrades/window/UpgradeWindow.h"
#include "player/flights/CurrencyUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/Currencies.h"
#include "ui/window/UIManager.h"

void UIMainGroupController::BindButtons() {
    using Self = UIMainGroupController;
    BindClick(GoTinyGame(), {this, &Self::ClickOnGotoGame}, false);
    // The lambda leaves freeSpeedUp at its default, which a bare member pointer could not supply.
    BindClick(HomePaths::Upgrade, {this, [this](Node&) { ClickOnUpgrade(); }});
    BindClick(HomePaths::MapList, {this, &Self::ClickGoToMainList});
    BindClick(HomePaths::RoomReturn, {this, &Self::CloseMapClicked});
    BindClick(HomePaths::Fashion, {this, &Self::ClickOnFashion});
    BindClick(HomePaths::DisplayAll, {this, &Self::OnClickDisplayAll});
    BindClick("Root/BtnDisplayReturn/BtnDisplayReturn", {this, &Self::OnDisplayReturn});
    BindClick(HomePaths::Menu, {this, &Self::ClickOnIntegrationButton});
    BindClick(HomePaths::Settings, {this, &Self::OnClickSetting});
    BindClick(HomePaths::PreviousPage, {this, [this](Node&) { TurnPage(-1); }});
    BindClick(HomePaths::NextPage, {this, [this](Node&) { TurnPage(1); }});
    // The click goes to _reputation first; ClickOnReputation is handed to it as OpenJournal and is
    // not bound to the button itself.
    BindClick(ReputationTrans(), {_reputation.Get(), &ReputationButton::OnClick});
    _reputation->OpenJournal = {this, &Self::ClickOnReputation};
    // slot is captured by value, so each button keeps its own number after the loop has moved on.
    // The feature is looked up at the click, not here, so binding works for slots without one too.
    for (int slot = 0; slot < int(HomeSlot::Count); ++slot) {
        BindClick(ButtonOf(HomeSlot(slot)), {this, [this, slot](Node&) { ClickOn(HomeSlot(slot)); }});
    }
}

// --- Windows --------------------------------------------------------------------------------------------------------

void UIMainGroupController::ClickOnGotoGame() { _play->OnClick(); }

void UIMainGroupController::ClickOnUpgrade(bool freeSpeedUp) {
    // Stands in the field where HomeDoorController passes the result of GetRecommendID().
    constexpr int recommended = -1;
    PlayClickSound();
    UpgradeWindow::Open({recommended, freeSpeedUp});
}

void UIMainGroupController::ClickOnReputation() {
    PlayClickSound();
    UIManager::Instance().OpenWindow(UINameConst::JournalUI);
}

void UIMainGroupController::ClickOnFashion() {
    UIManager::Instance().OpenWindow(UINameConst::UIFashion, UIWindowType::Normal);
}

void UIMainGroupController::OnClickSetting() {
    PlayClickSound();
    UIManager::Instance().OpenWindow(UINameConst::Settings, UIWindowType::Fixed);
}

// A slot without a registered feature does nothing; RefreshFeatureButtons hides its button anyway.
void UIMainGroupController::ClickOn(HomeSlot slot) {
    if (const HomeButton* feature = HomeButton::Find(slot)) feature->OnClick();
}

// Works as a toggle. The deliveries are told to go when the menu unfolds, but folding it does not
// call them back from here.
void UIMainGroupController::ClickOnIntegrationButton() {
    PlayCancelSound();
    if (_menu->IsOpen()) return _menu->Fold();
    _menu->Unfold();
    DeliveryAnimShow(false);
}

// --- All places of the room at once ---------------------------------------------------------------------------------

static constexpr const char* PreviewDayKey = "UIMainGroupController_DisplayAllShowedDay";

// The dot is lit at most until the first preview of a day. If the preview was last opened on day
// 20000, the dot stays off for the rest of that day whatever the wands could buy; on day 20001 the
// numbers differ and the wands decide again. Without a stored day the 0 counts as another day.
void UIMainGroupController::InitDisplayAllEntry() {
    bool isNewDay = Preferences::Instance().GetInt(PreviewDayKey, 0) != Ferrunkit::Utils::GetLocalDayNumber();
    bool isLit = isNewDay && (Gameplay::RoomManager::Instance().HasItemAffordByWand() ||
                              MagicWandModel::Instance().MagicWandIncreased());
    FindObj(HomePaths::DisplayAll)->Find("RedPoint")->SetActive(isLit);
}

// From the purchase of a place until its furniture stands. Home's buttons are still within reach as it begins.
static bool IsRoomBeingFurnished() {
    using enum DecoStatus;
    // With no decoration controller open there is nothing being furnished, so the answer is false.
    auto room = UIDecorationMainController::Opened();
    return room && (room->Status() == EffectFlying || room->Status() == Decorating || room->Status() == ItemAniPlaying);
}

void UIMainGroupController::OnClickDisplayAll() {
    // Comes before everything else, so a press during furnishing makes no sound, hides nothing and
    // does not use up the dot of the day.
    if (IsRoomBeingFurnished()) return;
    PlayClickSound();
    if (auto decoration = UIDecorationMainController::Opened()) decoration->EnterPreviewMode();
    PlayMainUIAnimation(AnimateType::previewRoom);
    if (auto bar = UIDecorationExpBarController::GetInstance()) bar->PlayDisapearAnimation();
    CurrencyUtils::Show(TopCurrencyType::None, true);
    CommonEvent::DispatchEvent(EventEnum::HideBubbleStarBoard);
    // InitDisplayAllEntry compares this number with the current day, so both must come from
    // GetLocalDayNumber.
    Preferences::Instance().SetInt(PreviewDayKey, Ferrunkit::Utils::GetLocalDayNumber());
}

void UIMainGroupController::OnDisplayReturn() {
    PlayCancelSound();
    if (auto decoration = UIDecorationMainController::Opened()) decoration->ExitPreviewMode();
    TryAnimShow(this);
}

// --- Between the room and the map of the world ----------------------------------------------------------------------

void UIMainGroupController::ClickGoToMainList() {
    // Has to come first: in the cup it sets the mode back to Main and enters the map again, and
    // the world id below should be read after that.
    CupAtHome::ReturnToMainGame();
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Chapter, {}, {ClientMgr::Instance().CurWorldId()});
}

void UIMainGroupController::CloseMapClicked() {
    auto& rooms = Gameplay::RoomManager::Instance();
    // Set before the change of scene, so that the room is already chosen when Home starts to load.
    rooms.SetEnterRoomId(rooms.RoomToReturnTo());
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Home, {});
}

// On the map of the current world; one in the next world is flown to from there.
static void ShowUnlockOf(int mapId, bool withItsPhotos) {
    auto opened = WorldConfigModel::GetConfigMap(mapId);
    // An id without a config ends here, before a mark is set that would announce an unlock with
    // nothing to show.
    if (!opened) return;
    const ClientMgr& client = ClientMgr::Instance();
    HotelMapModel& progress = HotelMapModel::Instance();
    // For a player in world 1 and a map of world 2, both marks are set, the cover keeps the
    // current map, and the scene still opens on world 1 with the new map's id as its second
    // argument. For a map of world 1 the world mark is not touched, and the cover may show the new
    // map.
    bool isInThisWorld = opened->WorldId == client.CurWorldId();
    progress.MarkShowMapUnlock = true;
    if (!isInThisWorld) progress.MarkShowWorldUnlock = true;
    SceneCover cover{.BgMapId = withItsPhotos && isInThisWorld ? mapId : client.CurMapId()};
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::Chapter, cover, {client.CurWorldId(), mapId});
}

void UIMainGroupController::OnUnlockMap() {
    auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId());
    // OpenMap names the map that the current one unlocks. It can point to a map without a config,
    // as after the last one, and then no scene is changed.
    if (map && WorldConfigModel::IsConfigExistMap(map->OpenMap)) ShowUnlockOf(map->OpenMap, false);
}

// The event must carry the map id as an int; unlike OnUnlockMap, it may name a map that the
// current one does not open.
void UIMainGroupController::OnDebugUnlockMap(const BaseEvent& event) { ShowUnlockOf(event.Get<int>(), true); }
