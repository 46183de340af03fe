/*
 * Decides which buttons of the home screen are shown, and with which dots, sizes and tips. Refresh
 * is the main path: it settles the currencies, switches between the room's and the map's buttons,
 * brings the single buttons up to date, fits the bottom row to what is left on, and then tells the
 * listeners. Feature buttons combine three sources: the place table here, the registered
 * HomeButton and its own IsOpen. Scene and map mode are asked anew each time instead of being
 * kept, so a change of either shows after the next refresh.
 */
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/ui/Layout.h"
#include "level/ClientMgr.h"
#include "meta/home/HomePaths.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/currency/UICurrencyGroupController.h"
#include "meta/home/parts/CupSigns.h"
#include "meta/home/parts/DeliveryColumn.h"
#include "meta/home/parts/PlayButton.h"
#include "meta/home/parts/ReputationButton.h"
#include "meta/home/parts/TakingsButton.h"
#include "meta/present/tips/TipBox.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "player/HotelUtils.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/progress/HotelMapModel.h"
#include "player/scene/SceneFsm.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/sound/AudioManager.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "user_complain.pb.h"

using Tamberlo::RedPointCenter;

static bool IsAtHome() { return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; }
// Looks at the mode alone, which says nothing about the scene; the two room checks below therefore
// ask for both.
static bool IsInCup() { return ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup; }
static bool IsInOwnRoom() { return IsAtHome() && !IsInCup(); }
static bool IsInCupRoom() { return IsAtHome() && IsInCup(); }
static bool IsAnywhere() { return true; }

// Where a slot's button hangs in the template, and in which places it may appear. Whether the
// feature is open to the player is a separate question, answered by HomeButton::IsOpen.
struct SlotPlace {
    const char* Path;
    bool (*IsShownHere)();
};
// In the order of HomeSlot.
static constexpr SlotPlace SlotPlaces[] = {
    {"Root/Bottom/MsgUI/BtnPostcards", IsInOwnRoom},
    {"Root/Bottom/MsgUI/BtnExhibition", IsInOwnRoom},
    {"Root/Bottom/MsgUI/BtnChallengeCup", IsInOwnRoom},
    {"Root/Bottom/MsgUI/BtnChallengeCupShow", IsInCupRoom},
    {"Root/Bottom/MsgUI/BtnCustomGuest", IsInOwnRoom},
    {"Root/Bottom/MsgUI/BtnFishPool", IsInOwnRoom},
    {"Root/Bottom/MsgUI/BtnLeaderboard", IsInOwnRoom},
    {"Root/Bottom/MsgUI/BtnSaveDog", IsInOwnRoom},
    {"Root/HeadRoot", IsAnywhere},
    {"Root/IntegrationButton/IntegrationUI/DailyBonus", IsAnywhere},
    {"Root/IntegrationButton/IntegrationUI/LetterButton", IsAnywhere},
    {"Root/IntegrationButton/IntegrationUI/InviteButton", IsAnywhere},
    {"Root/IntegrationButton/IntegrationUI/FacebookButton", IsAnywhere},
};
// Catches a slot added without a row, such as 14 slots against 13 rows, but not two rows in the
// wrong order, which would give features each other's buttons.
static_assert(std::size(SlotPlaces) == size_t(HomeSlot::Count));

Ref<Node> UIMainGroupController::ButtonOf(HomeSlot slot) const { return FindObj(SlotPlaces[int(slot)].Path); }

// --- All of it ------------------------------------------------------------------------------------------------------

void UIMainGroupController::RefreshUI() {
    // Can be called from anywhere at any time; without a home screen it does nothing.
    if (auto screen = Instance()) screen->Refresh(true);
}

void UIMainGroupController::RefreshUpdateItem() {
    if (auto screen = Instance()) screen->_play->RefreshUpdateItem();
}

void UIMainGroupController::ShowCurrencies(bool animate, bool update) {
    using enum TopCurrencyType;
    // In a mode that is neither the main game nor the cup, the currencies stay as they are.
    if (ClientMgr::Instance().IsMapMain()) CurrencyUtils::Show(AllExceptWand, animate, update);
    if (IsInCup()) CurrencyUtils::Show(Energy | Coin | Diamond | DecoCoin, animate, update);
}

void UIMainGroupController::Refresh(bool withCurrency) {
    if (withCurrency) ShowCurrencies(false, true);
    bool inMap = SceneFsm::Instance().GetCurrSceneType() == SceneType::Chapter;
    // In any other scene the split between room and map is left as it was, while the steps below
    // still run.
    if (inMap || IsAtHome()) UpdateBtn4Map(inMap);
    RefreshUpgradeRedPoint();
    RefreshReputationBtnState();
    RefreshFashionBtnState();
    _deliveries->Refresh();
    // Has to follow the steps above, since it counts the buttons that they have switched on or
    // off. The listeners come last and find the row finished.
    FitBottomBar();
    HomeListener::Tell(&HomeListener::OnRefresh, *this);
}

// The room and the map share one screen: the nodes in the list belong to the room, RoomReturn and
// MaskBG to the map, and inMap swaps them.
void UIMainGroupController::UpdateBtn4Map(bool inMap) {
    for (const char* path :
         {HomePaths::Play, HomePaths::Deliveries, HomePaths::Upgrade, HomePaths::MapList, "Root/Bottom/Desk"}) {
        FindObj(path)->SetActive(!inMap);
    }
    FindObj(HomePaths::RoomReturn)->SetActive(inMap);
    FindObj("MaskBG")->SetActive(inMap);
    // Only the room's case is settled here. On the map it depends on the page which arrows are
    // needed, so they are left alone.
    if (!inMap) ShowPageArrows(false, false);
    _play->Refresh();
    _takings->Refresh();
    RefreshFeatureButtons();
    _cup->Refresh();
    auto bar = UICurrencyGroupController::Instance();
    if (bar && !inMap) bar->ChangeWorldCoin(ClientMgr::Instance().CurWorldId());
}

void UIMainGroupController::ShowPageArrows(bool hasPrevious, bool hasNext) {
    FindObj(HomePaths::PreviousPage)->SetActive(hasPrevious);
    FindObj(HomePaths::NextPage)->SetActive(hasNext);
}

void UIMainGroupController::UpdateButtons() {
    HomeListener::Tell(&HomeListener::OnEntrances, *this);
    _play->UpdateActivityTip();
}

// When the buttons of the row are too many for the screen they move together, and then shrink.
void UIMainGroupController::FitBottomBar() {
    constexpr float buttonWidth = 104, widestGap = 14, margin = 22;
    Ref<Node> bar = FindObj(HomePaths::Buttons);
    // This button is in the row itself, so its state must be settled before the children are
    // counted.
    FindObj(HomePaths::DisplayAll)->SetActive(IsInOwnRoom());
    std::vector<Ref<Node>> buttons = bar->Children();
    // Filters the local list, not the bar. Buttons that are off take no room, and those with a
    // LayoutElement are left out of the sharing.
    std::erase_if(buttons, [](const Ref<Node>& button) { return !button->IsOn() || button->Get<LayoutElement>(); });
    RowLayout& row = *bar->Get<RowLayout>();
    // Width for each button with its gap. With 800 left after margin and padding, 5 buttons get
    // 160 each: the gap is capped at 14 and the scale stays 1. With 8 it is 100: the gap becomes
    // -4, the left padding 22 - 2 = 20, and the scale 100 / 104, about 0.96. The lower bound of 1
    // avoids a division by zero in an empty row.
    float share = (bar->Size().X - margin - row.Padding.Right) / float(std::max<size_t>(buttons.size(), 1));
    row.Spacing.X = std::min(widestGap, share - buttonWidth);
    row.Padding.Left = margin + std::min(0.0f, row.Spacing.X / 2);  // they shrink towards their middles
    buttons.push_back(FindObj(HomePaths::Upgrade));                 // stands apart, and looks like them
    for (const Ref<Node>& button : buttons) button->SetLocalScale(std::min(1.0f, share / buttonWidth));
}

// --- Single buttons -------------------------------------------------------------------------------------------------

void UIMainGroupController::RefreshFeatureButtons() {
    for (int slot = 0; slot < int(HomeSlot::Count); ++slot) {
        const HomeButton* feature = HomeButton::Find(HomeSlot(slot));
        Node& button = *ButtonOf(HomeSlot(slot));
        // The order matters: the feature is tested before its IsOpen is called, and IsOpen is not
        // asked in places where the button would be hidden anyway.
        button.SetActive(feature && SlotPlaces[slot].IsShownHere() && feature->IsOpen());
        // A button that is on has a feature, by the line above, so no second null check is needed.
        if (button.IsOn() && feature->Dress) feature->Dress(button);
    }
    bool isBound = Ferrunkit::Account::AccountManager::Instance().HasBindFacebook();
    Ferrunkit::DebugUtil::Log("[InitFBButtonUI] HasBindFacebook? {0}", isBound);
    // Reads the state that the loop has just given the SocialLogin button, so it has to stay below
    // it. A hidden button leaves no dot on the menu.
    RedPointCenter::Instance().Set("menu.fbbind", !isBound && ButtonOf(HomeSlot::SocialLogin)->IsOn());
}

void UIMainGroupController::RefreshReputationBtnState() {
    _reputation->Host().SetActive(IsInOwnRoom());
    _reputation->Refresh();
}

void UIMainGroupController::RefreshFashionBtnState() {
    HotelFashionModel& fashion = HotelFashionModel::Instance();
    // Asks for home alone, so unlike the reputation button this one also shows in the cup's room.
    FashionTrans()->SetActive(fashion.IsUnlock() && IsAtHome());
    // The flag is not cleared here. Several refreshes may each start a routine, and
    // TellOfTrialsEnd sorts out which of them speaks.
    if (FashionTrans()->IsActive() && fashion.HasAnyFashionTryTimeEnd) StartRoutine(TellOfTrialsEnd());
}

// Once all has come up that comes by itself.
Routine UIMainGroupController::TellOfTrialsEnd() {
    constexpr float seconds = 5;
    co_await Seconds(0.5f);  // the button is at its place
    // Much can change during the wait. Leaving here keeps the flag set, so a later refresh can try
    // again.
    if (_isOut || !TaskSystem::Model::Instance().IsHomeQuiet()) co_return;
    // Reads and clears in one step. Of two routines started by two quick refreshes, the first
    // finds true and shows the tip, the second finds false and ends.
    if (!std::exchange(HotelFashionModel::Instance().HasAnyFashionTryTimeEnd, false)) co_return;
    TipBoxController::ShowTipWithDuration(Localized("UI_fashion_desc0"), FashionTrans(), seconds, 10, 50);
}

void UIMainGroupController::RefreshUpgradeRedPoint() {
    const auto& upgrades = ClientMgr::Instance().UpgradeModel;
    // Without an upgrade model the dot is put out, not left as it was.
    RedPointCenter::Instance().Set("upgrade", upgrades && upgrades->ShowUpgradeBtnRedPoint());
    HotelFashionModel::Instance().UpdateTryFashionRedPoint();
}

void UIMainGroupController::RefreshContactUsRedPoint() {
    using namespace Ferrunkit::Network::API;
    using namespace Protocol;
    APIManager::Instance().Send<CCheckUserComplainMessage, SCheckUserComplainMessage>(
        {}, [](const SCheckUserComplainMessage& reply) {
            // The reply can light the dot but not put it out. The lambda captures nothing, so it
            // does not matter whether the screen still exists when the answer comes.
            if (reply.result()) RedPointCenter::Instance().Set("menu.set.contact_us");
        });
}

void UIMainGroupController::PlayCurMapBgm() const {
    if (auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId()))
        AudioManager::PlayMusic(map->HomeMusic);
}

// The player is in an older hotel, while the latest one has been begun and has a room to furnish.
static bool IsLatestHotelWaiting() {
    const ClientMgr& client = ClientMgr::Instance();
    int latest = HotelMapModel::Instance().GetLatestLevelId();
    // Outside the main game, or in the hotel that holds the latest level, there is nothing to
    // point to.
    if (!client.IsMapMain() || HotelUtils::GetMapIdByLevelId(latest) == client.CurMapId()) return false;
    auto& rooms = Gameplay::RoomManager::Instance();
    Ref<Room> room = rooms.GetRoom(rooms.CurrentMaxUnlockRoom());
    // A count of 1 does not yet pass as begun, 2 does.
    return room && !room->IsComplete() && HotelUtils::GetLevelCntByLevelId(latest) > 1;
}

void UIMainGroupController::CheckDecotip() {
    // The old bubble goes first in every case, so a repeated call replaces it, or just removes it
    // once the reason for it is gone.
    if (_decorateTip) _decorateTip->DestroyNow();
    if (!ChapterViewBtn()->IsOn() || !IsLatestHotelWaiting()) return;
    int latest = HotelMapModel::Instance().GetLatestLevelId();
    Ferrunkit::DebugUtil::Log("Map引导优化v3.0：当前在Map{0}，提醒挑战最新Map{1}的关卡{2}",
                              ClientMgr::Instance().CurMapId(), HotelUtils::GetMapIdByLevelId(latest), latest);
    auto bubble = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/Home/DecorateTip_3");
    // Made as a child of the button, so it moves and hides together with it.
    _decorateTip = bubble->MakeIn(*ChapterViewBtn());
    _decorateTip->SetAnchoredPosition({20, 20});
    _decorateTip->Find("Words")->SetAnchoredPosition({172, 128});  // clear of the column
    SetTerm(*_decorateTip->FindDeep("TipText")->Get<Label>(), "Tutorial_mapstart_text05");
}
