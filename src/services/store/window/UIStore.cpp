/*
 * Runs the shop window: it makes cards from the catalogue's pages and reveals them one by one.
 * Opening starts InitHomePage, which shows the home page with its expand card and then prepares
 * the main page, still hidden. The expand card switches to that page through FlowingShowAll. Both
 * pages share two panels, one for big and one for small cards, and closing empties them. While a
 * reward is shown, the window stays open and just hides its content, until ShowAnim restores it.
 */
#include "services/store/window/UIStore.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectFly.h"
#include "services/store/catalogue/Catalogue.h"
#include "services/store/window/UIStoreItem.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

namespace Store {

WINDOW_CLASS_AT(UIStore, UIStore::Path)

static Ref<Node> MakeCard(const std::string& path, Node& panel) {
    auto templet = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    return templet ? Ref<Node>(panel.Adopt(templet->Make())) : nullptr;
}

void UIStore::Open(bool isContinueCheck) {
    UIManager::Instance().OpenWindow<UIStore>(Path, UIWindowType::PopupTip, {isContinueCheck});
}

Ref<UIStore> UIStore::Get() { return UIManager::Instance().GetUIWindow<UIStore>(Path); }

void UIStore::PrivateAwake() {
    _root = FindObj("SafeArea");
    _scroll = GetItem<ScrollRect>("SafeArea/Scroll View");
    _content = FindObj("SafeArea/Scroll View/Viewport/Content");
    _panelBig = _content->Find("PanelBig");
    _panelSmall = _content->Find("PanelSmall");
    // Kept before HideAnim can turn the background transparent, as ShowAnim needs the layout's own
    // tint.
    _shade = Host().Get<Graphic>()->Tint;
    BindClick("SafeArea/TopGroup/CloseButton", {this, &UIStore::OnClickClose}, nullptr, false);
    for (auto* other : {"Root/EnergyButton", "Root/CoinButton"})
        CurrencyController()->Host().Find(other)->SetActive(false);
    CurrencyController()->HideShopButton();
}

void UIStore::OnOpenWindow(const Args&) {
    // A delayed return that is still waiting would run ShowAnim a second time.
    _returning.Stop();
    ShowAnim();
    // Closing clears the list, so cards are built after a close but not when a window that still
    // has them is opened again.
    if (_itemHome.empty()) StartRoutine(InitHomePage());
    ZovuzAD::SendGameEvent("GAME_EVENT_BANK_NUM");
    Model::Instance().SendActivityBI();
}

void UIStore::OnClickClose() {
    PlayCancelSound();
    ClientMgr& client = ClientMgr::Instance();
    // A level paused behind the shop goes on, unless an item is being bought; then it stays
    // paused.
    if (client.LevelCollection && client.LevelCollection->IsPause && !client.IsBuyingItem) {
        client.LevelCollection->Resume();
    }
    CloseWindowWithinUIMgr(true);
}

void UIStore::OnCloseWindow(bool) {
    // The routines have to stop before the cards go, or they would go on making and activating
    // cards in panels that are being emptied.
    StopRoutines();
    EndFlights();
    // One that is only hidden begins on its first page again.
    _itemHome.clear();
    _itemMain.clear();
    for (auto& panel : {_panelBig, _panelSmall}) panel->DestroyChildren();
    CommonEvent::DispatchEvent(EventEnum::OnUIStoreWindowClose);
}

Ref<UICurrencyController> UIStore::CurrencyController() const {
    return GetItem<UICurrencyController>("SafeArea/TopGroup/Currency");
}

// --- Pages ----------------------------------------------------------------------------------------------------------

UIStore::Cells UIStore::CreateItems(eStorePage page) {
    const Model& shop = Model::Instance();
    Cells cells;
    for (auto& item : shop.GetItems(page)) {
        const ItemType& kind = *shop.GetProxy(item->ItemType);
        bool isSmall = shop.GetStoreItemTypeConfig(item->ItemType)->Style == int(eStoreItemStyle::Small);
        Ref<Node> cell = MakeCard(kind.GetResPath(*item), isSmall ? *_panelSmall : *_panelBig);
        // An item whose template can't be loaded is left out, and the others still appear.
        if (!cell) continue;
        UIStoreItem::AddTo(*cell, kind).Init(item);
        cell->Name = item->Name;
        // Cards start hidden; FlowingShowItems activates them when their page's turn comes.
        cell->SetActive(false);
        cells.push_back(cell);
    }
    return cells;
}

Ref<Node> UIStore::CreateExpandCard() {
    Ref<Node> card = MakeCard("UI/Store/UIStoreExpand", *_panelSmall);
    BindClick(card->Find("ExpandButton"), {this, [this](Node&) { StartRoutine(FlowingShowAll()); }}, false);
    card->Find("DiamondDiscount")->SetActive(Model::Instance().HasDiscount());
    card->SetActive(false);
    return card;
}

// The small cards stand in two rows: an odd number of them leaves a gap on the counter.
void UIStore::FillGap(Cells& cells) {
    auto isSmall = [this](auto& cell) { return cell->Parent() == _panelSmall; };
    // Only cards in the small panel are counted: five of them get a filler as the sixth, four get
    // none, and big ones change nothing.
    if (std::ranges::count_if(cells, isSmall) % 2 == 0) return;
    cells.push_back(MakeCard("UI/Store/UIStoreTill", *_panelSmall));
    cells.back()->SetActive(false);
}

Routine UIStore::InitHomePage() {
    // With the pivot in the middle, the few cards of this page spread to both sides;
    // FlowingShowAll moves it to the left edge for the long page.
    _content->SetPivot({0.5f, 1});
    _itemHome = CreateItems(eStorePage::Home);
    // Added before FillGap, because this card stands in the small panel and counts for its rows.
    _itemHome.push_back(CreateExpandCard());
    FillGap(_itemHome);
    _flowing = StartRoutine(FlowingShowItems(_itemHome));
    // The main page is built a frame later, so the first page can begin to appear without waiting
    // for it.
    co_await EndOfFrame();
    _itemMain = CreateItems(eStorePage::Main);
    FillGap(_itemMain);
}

// One after the other, each at the place that it has when all are there.
Routine UIStore::FlowingShowItems(Cells cells) {
    // The routine holds its own copy of the list, so it isn't affected when the member it came
    // from is cleared. Five cards take 5 * 0.06 = 0.3 seconds to appear, and the layout comes back
    // 0.03 seconds later.
    constexpr float gap = 0.06f, rest = 0.03f;
    // All cards have to be active for one layout pass, which gives each its final place. The
    // layout is then switched off before they are hidden, or the remaining ones would close up.
    for (auto& cell : cells) cell->SetActive(true);
    TriggerShopItemLayoutCtr(true);
    _scroll->SetPosition({0, 1});
    TriggerShopItemLayoutCtr(false);
    for (auto& cell : cells) cell->SetActive(false);
    for (auto& cell : cells) {
        co_await RealSeconds(gap);
        cell->SetActive(true);
    }
    co_await RealSeconds(rest);
    TriggerShopItemLayoutCtr(true);
}

Routine UIStore::FlowingShowAll() {
    constexpr float waitTimes = 0.3f, scrollTimes = 1.5f;
    PlayClickSound();
    _content->SetPivot({0, 1});
    // The home page may still be appearing; left running, its routine would activate cards that
    // are hidden just below.
    _flowing.Stop();
    for (auto& cell : _itemHome) cell->SetActive(false);
    _flowing = StartRoutine(FlowingShowItems(_itemMain));
    co_await Seconds(waitTimes);
    // Scrolling starts while cards are still appearing: at 0.06 seconds each, about five are out
    // after the wait.
    Tween::Change(this, _scroll->Position().X, 1, scrollTimes, [this](float x) {
        _scroll->SetPosition({x, 1});
    }).SetEase(Ease::InOutSine);
}

// Off, the cards keep their places whichever of them are shown.
void UIStore::TriggerShopItemLayoutCtr(bool isOn) {
    for (auto& panel : {_content, _panelBig, _panelSmall}) {
        panel->Get<LayoutGroup>()->SetEnabled(isOn);
        panel->Get<SizeFitter>()->SetEnabled(isOn);
    }
    // Rebuilt at once and not at the next layout pass, since the callers go on to set the scroll
    // position or freeze the places.
    if (isOn) Layout::Rebuild(*_content);
}

// --- Stepping aside -------------------------------------------------------------------------------------------------

void UIStore::HideAnim() {
    _returning.Stop();
    // Made transparent but left enabled, so that the background still catches clicks.
    Host().Get<Graphic>()->Tint = {0, 0, 0, 0};
    _root->SetActive(false);
}

void UIStore::ShowAnim() {
    EndFlights();  // what has landed would lie on the shop for a while
    Host().Get<Graphic>()->Tint = _shade;
    _root->SetActive(true);
}

void UIStore::EndFlights() {
    // The list is emptied before the icons are stopped, so the loop isn't disturbed if stopping
    // one changes EffectFlys. Entries can be null when an icon has gone by itself.
    for (auto& icon : std::exchange(EffectFlys, {})) {
        if (icon) icon->StopAndDestroy();
    }
}

void UIStore::DelayShowAnim(float delayTime) {
    _returning.Stop();
    // The earlier wait ends in any case, but a window that isn't active doesn't get a new one.
    if (IsActive()) _returning = StartRoutine(CommonUtils::DelayWork(delayTime, {this, &UIStore::ShowAnim}));
}

}  // namespace Store
