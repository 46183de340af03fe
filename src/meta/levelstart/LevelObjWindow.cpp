#include "meta/levelstart/LevelObjWindow.h"

#include "config/core/HotelConfigManager.h"
#include "config/core/ItemIds.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "level/facts/GameBIManager.h"
#include "level/facts/GameHelper.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/cup/Model.h"
#include "meta/home/GameStaticMemberManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelstart/HotelLevelObjectiveItemController.h"
#include "meta/levelui/CupTerms.h"
#include "meta/levelui/UIScheduleGroup.h"
#include "meta/present/tips/TipBox.h"
#include "meta/present/tips/UIPropsDescriptionController.h"
#include "meta/progress/window/LevelRewardProgressComponent.h"
#include "meta/upgrades/window/ResourcesNotEnoughUIController.h"
#include "net/APIManager.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/EmployeeType.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/FlyPlaces.h"
#include "player/progress/HotelMapUtils.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

WINDOW_CLASS_AT(LevelObjWindow, UINameConst::LevelObjUI)

static constexpr int LastLevelWithoutWindow = 11003, FirstLevelWithBoosterHelp = 11029, FailuresBeforeHint = 2;

static constexpr struct {
    int ItemId;
    const char *Node, *Sound;
} s_boosterSlots[] = {
    {ItemId::FlyShoes, "Root/LevelGroup/BoostersGroup/Booster1", "sfx_boost_shoes"},
    {ItemId::Sandglass, "Root/LevelGroup/BoostersGroup/Booster2", "sfx_boost_hourglass"},
    {ItemId::DoubleCoins, "Root/LevelGroup/BoostersGroup/Booster3", "sfx_ui_boosts_doublecoin"},
};

// How far new players get is told at these levels. The last but one lacks its G, and 21 is called 22: so they are known
// where the reports are read.
static constexpr std::pair<int, const char*> s_firstSteps[] = {
    {11001, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_1"},  {11003, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_3"},
    {11004, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_4"},  {11005, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_5"},
    {11006, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_6"},  {11007, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_7"},
    {11008, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_8"},  {11009, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_9"},
    {11010, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_10"}, {11011, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_11"},
    {11013, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_13"}, {11016, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_16"},
    {11018, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_18"}, {11021, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_22"},
    {11024, "AME_EVENT_FTE_HIGHLIGHT_ENTRY_1_24"},  {11028, "GAME_EVENT_FTE_HIGHLIGHT_ENTRY_1_28"},
};

template <int itemId>
static std::optional<Vec2> SlotPlace() {
    auto window = LevelObjWindow::Get();
    if (!window) return std::nullopt;
    return window->RectBooster(itemId)->Position().Flat();
}
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::LevelBooster1, &SlotPlace<ItemId::FlyShoes>}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::LevelBooster2, &SlotPlace<ItemId::Sandglass>}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::LevelBooster3, &SlotPlace<ItemId::DoubleCoins>}};

static void BeginAttempt(bool isRetry) {
    int levelId = ClientMgr::Instance().CurLevelId();
    GameStaticMemberManager::Instance().IsRetryUINow = false;  // home needn't lead here any more
    GameBIManager::Instance().EnterLevel(levelId, isRetry);
    ZovuzAD::SendGameEvent("GAME_EVENT_LEVEL_ENTRY_PLAY", std::to_string(levelId));
}

static void GoIntoHotel(const std::vector<int>& boosters) {
    ClientMgr::Instance().IsStartPlay = true;
    SceneFsm::Instance().ChangeSceneWithEffect(SceneType::HotelGame, {.Type = SceneCover::Black}, {boosters});
}

// --- Opening --------------------------------------------------------------------------------------------------------

Ref<LevelObjWindow> LevelObjWindow::TryOpen(UIWindowType type, bool isRetry) {
    int levelId = ClientMgr::Instance().CurLevelId();
    if (!HotelUtils::CanPlayLevel(levelId)) {
        CommonUtils::OpenCommonConfirmWindow({.DescString = Localized("UI_LevelLocked_desc")});
        return nullptr;
    }
    if (levelId < ClientMgr::FirstLevelId || levelId > LastLevelWithoutWindow) return Open(type, {true, isRetry});
    if (auto map = ClientMgr::Instance().MapBaseController) map->ReSetEmployees(false);
    StartAtOnce(isRetry);
    return nullptr;
}

void LevelObjWindow::StartAtOnce(bool isRetry) {
    BeginAttempt(isRetry);
    GoIntoHotel({});
}

Ref<LevelObjWindow> LevelObjWindow::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<LevelObjWindow>(UINameConst::LevelObjUI, type, args);
}

Ref<LevelObjWindow> LevelObjWindow::Get() {
    return HotelMapUtils::GetThemeWindow<LevelObjWindow>(UINameConst::LevelObjUI);
}

void LevelObjWindow::PrivateAwake() {
    _goals = GoalRows(FindObj("Root/LevelGroup/ObjectivesGroup/Objectives"));
    PlayBtnTrans = OnClick("Root/LevelGroup/PlayButtonGroup", {this, &LevelObjWindow::OnClickPlay});
    NormalPlayBtnTrans = FindObj("Root/LevelGroup/PlayButtonGroup/PlayButton");
    CloseTrans = OnClick("Root/BGGroup/CloseButton", {this, &LevelObjWindow::OnClickClose});
    OnClick("Root/HardBGGroup/CloseButton", {this, &LevelObjWindow::OnClickClose});
    OnClick("Root/TopSpeedBGGroup/CloseButton", {this, &LevelObjWindow::OnClickClose});
    OnClick("Root/LevelGroup/UpgradeButton", {this, &LevelObjWindow::OnClickUpgrade});
    HelpBtn = OnClick("Root/LevelGroup/BoostersGroup/TitleText02/HelpButton", [] {
        PlayClickSound();
        UIPropsDescriptionController::Open("level");
    });
    for (size_t i = 0; i < _slots.size(); ++i) {
        auto& slot = s_boosterSlots[i];
        _slots[i] = FindObj(slot.Node)->Add<HotelLevelObjectiveItemController>(slot.ItemId, slot.Sound);
    }
    PlayerMask = FindObj("Root/LevelCharacter/PlayerMask");
    HotelFashionModel::Instance().CreateCurCharacter(EmployeeType::WAITER, PlayerMask, "idle");
    ShowEntryFee();
}

void LevelObjWindow::AddEventListener() { AddEvent(EventEnum::CHANGE_ITEM, {this, &LevelObjWindow::OnItemChanged}); }

void LevelObjWindow::OnOpenWindow(const Args& args) {
    auto& client = ClientMgr::Instance();
    if (std::exchange(_shownLevelId, client.CurLevelId()) == client.CurLevelId()) return;
    _showsHomeOnClose = args.Get<bool>(0, true);
    _isRetry = args.Get<bool>(1);
    UIMainGroupController::HideOtherUIForPopPanel(false);

    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(_shownLevelId);
    bool isTopSpeed = level->LevelType == LevelType::TopSpeed || client.Debug_AllLevelIsTopspeed();
    ShowLook(level->LevelType == LevelType::Challenge && client.IsMapMain() && !isTopSpeed, isTopSpeed);
    ShowGoals(*level);
    for (auto& slot : _slots) slot->Refresh();
    if (client.MapBaseController) client.MapBaseController->ReSetEmployees(false);
    ShowRewardTrack();
    if (!CupTerms::IsCupMap()) UIScheduleGroup::Init(*FindObj("EventGroup"), UIScheduleSource::LevelStart);
    FindObj("Root/LevelGroup/BoxMark")->SetActive(client.AnyUpgradeToDisplay);
    Appear({this, [this, isTopSpeed] { CheckGuide(!isTopSpeed); }});
}

// Home comes back however it goes, unless that is on to the level or the upgrades: another window may take its place.
void LevelObjWindow::OnCloseWindow(bool destroy) {
    GameStaticMemberManager::Instance().IsRetryUINow = false;
    if (destroy && _showsHomeOnClose) UIMainGroupController::TryAnimShow(this);
}

// --- What it shows --------------------------------------------------------------------------------------------------

void LevelObjWindow::ShowEntryFee() {
    CupTerms cup = CupTerms::Now();
    auto tag = FindObj("Root/LevelGroup/PlayButtonGroup/ExpenditureTag");
    tag->SetActive(cup.IsEnabled);
    if (!cup.IsEnabled) return;
    tag->Get<Label>("Count")->SetText(cup.EntryFee > 0 ? Format("x{0}", cup.EntryFee) : Localized("UI_common_free"));
    ShowSprite(tag->Get<Image>("Icon"), HotelUtils::GetWorldCoinSprite(ClientMgr::Instance().CurWorldId()));
}

void LevelObjWindow::ShowLook(bool isHard, bool isTopSpeed) {
    FindObj("Root/LevelGroup/BoostersGroup")->SetActive(!isTopSpeed);
    FindObj("Root/LevelGroup/TopSpeed")->SetActive(isTopSpeed);
    FindObj("HardPlayButton", PlayBtnTrans.Get())->SetActive(isHard);
    NormalPlayBtnTrans->SetActive(!isHard);

    auto& client = ClientMgr::Instance();
    auto normal = FindObj("Root/BGGroup"), hard = FindObj("Root/HardBGGroup"), fast = FindObj("Root/TopSpeedBGGroup");
    auto chosen = normal;
    if (isHard && !client.IsInActivityMap()) chosen = hard;
    if (isTopSpeed && !client.IsInActivityMap()) chosen = fast;
    for (auto& frame : {normal, hard, fast}) frame->SetActive(frame == chosen);
    ApplyTheme();
    chosen->Get<Label>("Title")->SetText(Localized("UI_level_level", client.CurLevel()));
}

void LevelObjWindow::ShowGoals(const HotelLevelConfig& level) {
    _objective = HotelLevelCollection::ConvertToCondition(level.ObjectiveType);
    if (auto cell = _goals.ShowObjective(_objective)) {
        cell->Get<Label>("Count")->SetText(std::to_string(level.ObjectiveValue));
        ExplainOnClick(cell, ObjectiveKind::Of(_objective)->Description);
    }
    std::vector<eFaildConditionType> rules;
    for (int type : level.FailType) rules.push_back(HotelLevelCollection::ConvertToFaildCondition(type));
    _goals.ShowRules(rules);
    for (auto& kind : FailKind::WithCell()) ExplainOnClick(_goals.Rule(kind.Type), kind.Description);
}

Ref<Node> LevelObjWindow::GetFailConditionTrans(eFaildConditionType type) const {
    Ref<Node> cell = _goals.Rule(type);
    if (cell) Ferrunkit::DebugUtil::Log("Fail Target:{0}", cell->Name);
    return cell;
}

void LevelObjWindow::ExplainOnClick(Ref<Node> cell, const char* key) {
    auto explain = [key](Node& clicked) {
        PlayClickSound();
        TipBoxController::ShowTip(Localized(key), clicked, 0, int(clicked.Size().Y / 3));
    };
    BindClick(cell, explain, false);
}

void LevelObjWindow::ShowRewardTrack() {
    auto track = FindObj("Root/LevelProgress");
    track->SetActive(ClientMgr::Instance().CurActivityMapType() == eMapMode::Main);
    if (!track->IsOn()) return;
    auto& progress = track->GetOrAdd<LevelRewardProgressComponent>();
    progress.RefreshAll();
    progress.PlayAppearAnima();
}

Ref<HotelLevelObjectiveItemController> LevelObjWindow::Slot(int itemId) const {
    auto slot = std::ranges::find(_slots, itemId, [](auto& one) { return one->ItemId; });
    return slot == _slots.end() ? nullptr : *slot;
}

Ref<Node> LevelObjWindow::RectBooster(int itemId) const {
    auto slot = Slot(itemId);
    return slot ? Ref<Node>(slot->Host()) : nullptr;
}

void LevelObjWindow::OnItemChanged(const BaseEvent& event) {
    if (auto slot = Slot(event.Get<int>())) slot->RefreshCount();
}

// --- Advice ---------------------------------------------------------------------------------------------------------

void LevelObjWindow::CheckGuide(bool showBoostTip) {
    using enum HotelWorldGuideStepEnum;
    auto& guides = HotelWorldGuideManager::Instance();
    guides.CheckContinue();
    for (auto step : {DropFoodCondition, MissGuestCondition, MissOrderCondition, UseBooster602, UseBooster603}) {
        guides.CheckGuide(step, _shownLevelId);
    }
    if (showBoostTip) HintAtBooster();
    SuggestUpgrade();
    if (ClientMgr::Instance().IsInActivityMap()) return;  // its ids say nothing of how far the player is
    if (_shownLevelId >= FirstLevelWithBoosterHelp) guides.CheckGuide(WorldGuide_PropsDescription, _shownLevelId);
}

void LevelObjWindow::HintAtBooster() {
    if (GameHelper::GetLevelFailureCount(_shownLevelId) < FailuresBeforeHint) return;
    auto lastSlot = RectBooster(ItemId::DoubleCoins);
    TipBoxController::ShowTipLeft(Localized("UI_fail_left_help_tips_1"), lastSlot, int(lastSlot->Size().X / 2));
    StorageBoosterTip& hinted = Save::Hotel().StorageBoosterTip;
    if (hinted.Level != _shownLevelId) {
        hinted.Level = _shownLevelId;
        hinted.Boosters.Clear();
    }
    if (auto slot = Slot(BoosterToHint())) slot->PlayHint();
}

static bool IsWorthAHint(int itemId) {
    return HotelItemModel::IsUnlock(itemId) && HotelItemModel::Instance().ItemNumber(itemId) > 0 &&
           !Save::Hotel().StorageBoosterTip.Boosters.Has(itemId);
}

int LevelObjWindow::BoosterToHint() const {
    if (_objective == eConditionType::Money) return IsWorthAHint(ItemId::DoubleCoins) ? ItemId::DoubleCoins : 0;
    bool shoes = IsWorthAHint(ItemId::FlyShoes), sandglass = IsWorthAHint(ItemId::Sandglass);
    if (shoes && sandglass) shoes = Ferrunkit::Network::API::APIManager::Instance().GetServerTime() % 2 == 0;
    if (shoes) return ItemId::FlyShoes;
    return sandglass ? ItemId::Sandglass : 0;
}

void LevelObjWindow::SuggestUpgrade() {
    auto& client = ClientMgr::Instance();
    bool wouldHelp = client.LastLevelFail && client.UpgradeModel && client.UpgradeModel->GetRecommendID() != -1;
    FindObj("Root/LevelCharacter")->SetActive(wouldHelp);
}

// --- Ways out -------------------------------------------------------------------------------------------------------

void LevelObjWindow::OnClickPlay() {
    if (IsClosing()) return Ferrunkit::DebugUtil::Log("游戏已经开始，重复点击无效");
    PlayClickSound();
    UIManager::Instance().CloseWindow(UINameConst::UpgradeUI, true);
    auto& client = ClientMgr::Instance();
    auto& energy = HotelEnergyModel::Instance();
    if (HotelMapUtils::IsMapUseEnergy(client.CurMapId()) && energy.IsEnergyEmpty()) return energy.ShowRefillEnergyUI();
    if (!PayEntryFee()) return;

    _showsHomeOnClose = false;
    EnterLevel();
    for (auto [levelId, event] : s_firstSteps) {
        if (levelId == _shownLevelId) ZovuzAD::SendGameEvent(event);
    }
    PlayCancelSound();
    Dismiss();
    ClickOnPlayAction();
    client.CheckLevelCahce();
}

bool LevelObjWindow::PayEntryFee() {
    CupTerms cup = CupTerms::Now();
    if (!cup.IsEnabled || cup.EntryFee <= 0) return true;
    auto& wallet = HotelItemModel::Instance();
    if (wallet.AffordItem(ItemId::Coin, cup.EntryFee)) {
        return wallet.CostItem(ItemId::Coin, cup.EntryFee, ItemChangeReason::Debug);
    }
    Ferrunkit::DebugUtil::Log("金币不足");
    ResourcesNotEnoughUIController::OpenWindow(cup.EntryFee, 0);
    return false;
}

void LevelObjWindow::EnterLevel() {
    BeginAttempt(_isRetry);
    std::vector<int> boosters;
    for (auto& slot : _slots) {
        if (slot->IsSelected()) boosters.push_back(slot->ItemId);
    }
    if (_isRetry && SceneFsm::Instance().GetCurrSceneType() == SceneType::HotelGame) {
        auto& client = ClientMgr::Instance();
        client.IsInTheGame = false;
        client.ClearLevel();
        return client.LevelCollection->Start(boosters);
    }
    CommonEvent::DispatchEvent(EventEnum::OnStartLevelBeforeTransScene);
    ChallengeCup::Model::Instance().AlreadyChecked = false;
    GoIntoHotel(boosters);
}

void LevelObjWindow::OnClickClose() {
    if (IsClosing()) return;
    PlayCancelSound();
    if (_showsHomeOnClose) return Dismiss();
    Dismiss([] { CommonEvent::DispatchEvent(EventEnum::OnActivityLevelObjClose); });
}

void LevelObjWindow::OnClickUpgrade() {
    constexpr int recommended = -1;
    constexpr bool inSpeedUpGuide = false, comesBackHere = true;
    if (ClickOnUpgradeTabAction) return ClickOnUpgradeTabAction();
    _showsHomeOnClose = false;
    DismissNow();
    UIManager::Instance().OpenWindow(UINameConst::UpgradeUI, UIWindowType::Fixed,
                                     {recommended, inSpeedUpGuide, comesBackHere});
}
