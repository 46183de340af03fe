/*
 * Runs the window of custom guests: its two lists, the stage beside them and the show after a
 * purchase. The current tab decides which list and which cells the other methods work on, so
 * SwitchTab sets it before RefreshContent fills the cells and selects a guest. Select passes the
 * choice on to the stage, the buttons and the cells. After a purchase, ShowPurchase plays the
 * payment, the reward popup and the move to the player's own tab in turn, as one routine.
 */
#include "meta/customguests/UIMain.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/customguests/GuestCells.h"
#include "meta/customguests/UIGuestReward.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/BlockInput.h"
#include "ui/figures/OssaController.h"
#include "ui/figures/RandomPoses.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace Module::CustomGuest {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

static constexpr auto WindowGuide = HotelWorldGuideStepEnum::WorldGuide_CustomGuest_2;

static TemplatePtr LoadTemplate(const std::string& path) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
}

Ref<UIMain> UIMain::Get() { return UIManager::Instance().GetUIWindow<UIMain>(Path); }
Ref<UIMain> UIMain::Open() { return Get() ? Get() : UIManager::Instance().OpenWindow<UIMain>(Path); }

void UIMain::PrivateAwake() {
    // These nodes are looked up first, because the bindings below and the later methods reach
    // their children through them.
    _left = FindObj("Root/Content/LeftShow");
    _switch = _left->Find("GuestSwitch");
    _stage = FindObj("Root/Content/RightShow/ShowCustom");
    _material = FindObj("Root/TopGroup/UICurrencyGroup/Root/CoinButton/Root/Image");

    // Just the unselected face of a tab is bound, since the selected one has nowhere to lead.
    BindClick(_switch->Find("SpecialCustom/UnSelected"), [this](Node&) { SwitchTab(TabClass::VerticalDrawingTab); });
    BindClick(_switch->Find("MyCustom/UnSelected"), [this](Node&) { SwitchTab(TabClass::PwnIconTab); });
    for (auto path : {"Base/ShowBtn", "Base/CancelBtn"}) BindClick(_stage->Find(path), {this, &UIMain::ToggleEquipped});
    BindClick(_left->Find("HelpButton"), [](Node&) { UIManager::Instance().OpenWindow(UIHelp::Path); });
    BindClick("Root/TopGroup/CloseButton", [this](Node&) { CloseWindowWithinUIMgr(true); });
    BindClick("Root/TopGroup/UICurrencyGroup/Root/CoinButton",
              [this](Node&) { TipBoxController::ShowTipTop(Localized("UI_desc_guest_1"), _material, 0, -25); });
}

void UIMain::OnOpenWindow(const Args&) {
    auto& guides = HotelWorldGuideManager::Instance();
    // Being here is what the guide at home asked for, so its step is saved however the window was
    // opened.
    guides.SaveStep(HotelWorldGuideStepEnum::WorldGuide_CustomGuest_1);
    _material->Get<Image>()->SetSprite(HotelItemModel::GetItemSprite(Model::CustomGuestMaterialId()));
    UpdateCurrency(0);
    // A guide still to be done forces the offers even when there are none, because RefreshContent
    // starts it on that tab alone.
    bool showsOffers = guides.CanDoGuide(WindowGuide, 0) || !Model::GuestsOnOffer().empty();
    SwitchTab(showsOffers ? TabClass::VerticalDrawingTab : TabClass::PwnIconTab);
}

// Counts the label from the number last shown to what the wallet holds now. If it shows 30 and 20
// have been spent, it runs from 30 to 10; with 0 seconds it jumps there.
void UIMain::UpdateCurrency(float seconds) {
    auto show = [this](float count) {
        _shownCount = int(count);
        _material->Parent()->Get<Label>("CountText")->SetText(std::to_string(_shownCount));
    };
    auto owned = float(HotelItemModel::Instance().ItemNumber(Model::CustomGuestMaterialId()));
    // An older count must end first, or it would go on writing its own numbers over the new ones.
    // _shownCount follows each tick, so the new count starts from what the player sees.
    _counting.Kill();
    if (seconds <= 0) return show(owned);
    _counting = Tween::Change(*this, float(_shownCount), owned, seconds, show);
}

Ref<Node> UIMain::GuideGetCurrencyTransform() const { return _material->Parent(); }
Ref<Node> UIMain::GuideGetMyGuestTab() const { return _switch->Find("MyCustom"); }

Ref<Node> UIMain::GuideGetAppliedFirstGuest() const {
    // Cells outlive their guests, so the first card may exist and yet be hidden without one; the
    // guide then points at the tab.
    if (_cards.empty() || !_cards.front()->Cfg()) return _switch->Find("SpecialCustom");
    return _cards.front()->Host();
}

// --- The lists ------------------------------------------------------------------------------------------------------

std::vector<Row<GuestCfg>> UIMain::ListedGuests() const {
    return ShowsOffers() ? Model::GuestsOnOffer() : Model::OwnGuests();
}

void UIMain::SwitchTab(TabClass tab, int hopedGuestId) {
    // Does nothing if the tab is already open. The new value must be in place before the calls
    // below, which read it through ShowsOffers.
    if (std::exchange(_tab, tab) == tab) return;
    RefreshContent(hopedGuestId);
    BiUtils::SendMainUIIShow(tab, ListedGuests().size());
}

void UIMain::RefreshContent(int hopedGuestId) {
    bool offers = ShowsOffers();
    Node &cards = *_left->Find("VerticalDrawingScrollView"), &heads = *_left->Find("OwnIconScrollView");
    cards.SetActive(offers);
    heads.SetActive(!offers);
    for (auto path : {"SpecialCustom/Selected", "MyCustom/UnSelected"}) _switch->Find(path)->SetActive(offers);
    for (auto path : {"SpecialCustom/UnSelected", "MyCustom/Selected"}) _switch->Find(path)->SetActive(!offers);

    Node& view = offers ? cards : heads;
    std::vector<Row<GuestCfg>> guests = ListedGuests();
    while (Cells().size() < guests.size()) AddCell(*view.Find("Viewport/Content"));
    // With 5 cells and 3 guests, the last two cells get null and wait hidden for reuse.
    for (size_t i = 0; i < Cells().size(); ++i) Cells()[i]->Refresh(i < guests.size() ? guests[i] : nullptr);
    view.Find(offers ? "UpdateDescription" : "NOGuestDescription")->SetActive(guests.empty());

    auto hoped = std::ranges::find(guests, hopedGuestId, [](auto& guest) { return guest->Id; });
    // An id of 0, or one that is not listed, falls back to the first guest. In an empty list this
    // is still the end, hence the check below.
    if (hoped == guests.end()) hoped = guests.begin();
    Select(guests.empty() ? nullptr : *hoped);
    // Comes last, when the cells and the selection the guide may point at are in place.
    if (offers) HotelWorldGuideManager::Instance().CheckGuide(WindowGuide, 0);
}

void UIMain::AddCell(Node& list) {
    Node& node =
        LoadTemplate(ShowsOffers() ? "UI/CustomGuest/PersonCell" : "UI/CustomGuest/HeadPortrait")->MakeIn(list);
    // Named before it is added, so the numbers start at 0 and match the index in Cells().
    node.Name = Format("Cell_{0}", Cells().size());
    if (ShowsOffers()) {
        _cards.emplace_back(node.Add<UIVerticalDrawingCell>());
    } else {
        _heads.emplace_back(node.Add<UIOwnGuestIconCell>());
    }
    Cells().back()->InitWindow(*this);
}

void UIMain::Select(const Row<GuestCfg>& guest) {
    // The figure is rebuilt for a different guest only, so selecting the same one again does not
    // restart it. The buttons are refreshed regardless, as ownership may have changed meanwhile.
    if (std::exchange(_selected, guest) != guest) RefreshPreviewStage();
    RefreshPreviewBtn();
    for (const Ref<GuestCell>& cell : Cells()) cell->OnSelect(guest ? guest->Id : -1);
}

// --- The stage ------------------------------------------------------------------------------------------------------

// The figure alone, without what a level hangs on a guest.
static Ref<OssaController> CreateOssa(const std::string& avatar, Node& place) {
    // Without an avatar, its template or a Root in it, the answer is null and nothing is posed.
    auto look = avatar.empty() ? nullptr : LoadTemplate("Character/" + avatar);
    if (!look) return nullptr;
    Node& guest = look->MakeIn(place);
    for (auto& part : guest.Children()) part->SetActive(part->Name == "Root" || part->Name == "vfx_effects");
    Ref<Node> figure = guest.Find("Root");
    return figure ? &figure->GetOrAdd<OssaController>() : nullptr;
}

void UIMain::RefreshPreviewStage() {
    Node& place = *_stage->Find("Custom");
    for (auto& before : place.Children()) before->Destroy();
    _stage->Get<Label>("Name")->SetText(_selected ? Model::NameOf(*_selected) : "");
    if (!_selected) return;
    if (auto figure = CreateOssa(_selected->Avatar, place)) KeepPosing(*figure, _selected->AvatarAnim);
}

// At most one of the two buttons shows, and neither for a guest not yet owned.
void UIMain::RefreshPreviewBtn() {
    bool isOwn = _selected && Model::CheckOwnGuest(_selected->Id);
    bool isEquipped = isOwn && Model::CheckEquipGuest(_selected->Id);
    _stage->Find("Base/ShowBtn")->SetActive(isOwn && !isEquipped);
    _stage->Find("Base/CancelBtn")->SetActive(isEquipped);
}

void UIMain::ToggleEquipped() {
    if (!_selected) return;
    // UnloadGuest answers false if the guest was not equipped, and then it is equipped. For a
    // guest not owned both calls change nothing.
    if (!Model::UnloadGuest(_selected->Id)) Model::EquipGuest(_selected->Id);
    RefreshPreviewBtn();
    // Each cell redraws the guest it has. The list is not sorted again here, so heads stay where
    // they are until the next RefreshContent.
    for (const Ref<GuestCell>& cell : Cells()) cell->Refresh(cell->Cfg());
}

// --- A purchase -----------------------------------------------------------------------------------------------------

void UIMain::OnBuyGuestSuccess(int guestId, ItemData paid, Vec3 button) {
    // A second purchase cuts off the show of the first, so two never run at once.
    _purchase.Stop();
    _purchase = StartRoutine(ShowPurchase(guestId, paid, button.Flat()));
}

Routine UIMain::ShowPurchase(int guestId, ItemData paid, Vec2 button) {
    constexpr float flight = 0.5f, counting = 0.3f;
    EffectManager& effects = EffectManager::Instance();
    // Other currencies have no icon here to fly from, so their flight is skipped.
    if (paid.Id == Model::CustomGuestMaterialId() && paid.Count > 0) {
        // Input is held to the end of this block, that is until the flight lands.
        Hold block = BlockInput();
        effects.FlyObject(_material, nullptr, _material->Position().Flat(), button, flight);
        UpdateCurrency(counting);
        co_await Seconds(flight);
    }
    // The purchase is already in the save, so the bought guest drops out of the offers here.
    RefreshContent(0);

    // Stands in as the start of the light if the popup never opens.
    Vec2 picture = button;
    UIGuestReward::ShowGuestReward(guestId);
    // Waits for the popup to close, keeping its last known place for the flight that follows.
    while (auto reward = UIGuestReward::Instance()) {
        picture = reward->RewardDismissPos();
        co_await Frames(1);
    }

    Hold block = BlockInput();
    Vec2 tab = GuideGetMyGuestTab()->Position().Flat();
    effects.FlyObject(LoadTemplate("UI/HotelEffects/vfx_FlyTrail_Light"), nullptr, picture, tab, flight);
    co_await Seconds(flight);
    // Released by hand, as the hold would otherwise last through the sparks to the end of the
    // routine.
    block.Release();

    Ref<Node> sparks = _switch->Find("MyCustom/vfx_Feedback_001");
    sparks->SetActive(true);
    SwitchTab(TabClass::PwnIconTab, guestId);
    co_await Seconds(flight);
    sparks->SetActive(false);
}

}  // namespace Module::CustomGuest
