/*
 * Lets the player page through the tanks and pick one. Opening finds the page of the current tank;
 * ShowPage gives the old cards back to the pool, builds the new ones and has Choose mark one of
 * them. A click on a card changes only _chosen and the look; Confirm then acts on that index, and
 * either saves the choice and switches the tank or tells why it can't. _items holds the shown page
 * alone, so _chosen counts from the page's start.
 */
#include "meta/aquarium/window/FishPoolChoiceWindow.h"

#include "app/util/PoolManager.h"
#include "assets/resources/ResourcesManager.h"
#include "meta/aquarium/FishPoolBI.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/FishPoolRewardManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "meta/present/tips/TipBox.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace FishAndDeco {

using Ferrunkit::Asset::ResourcesManager;

WINDOW_CLASS_AT(FishPoolChoiceWindow, FishPoolChoiceWindow::Path)

static constexpr const char* CardTemplate = "UI/Fish/FishPoolChoiceItem";
static constexpr int PageSize = 3;

static const Rows<Tables::FishPool>& AllPools() { return FishConfigManager::Instance().FishPoolConfigList(); }
// There is one place more than there are tanks: 5 tanks fill 5 / 3 + 1 = 2 pages, while 6 need a
// third for the last place.
static int PageCount() { return int(AllPools().size()) / PageSize + 1; }
// The empty row counts as not owned, and is tested first because it has no Id to ask for.
static bool IsOwned(const PoolRow& pool) { return pool && StorageFishMainManager::Instance().IsUnlocked(pool->Id); }

static bool IsCurrent(const PoolRow& pool) {
    Ref<FishPool> tank = FishPoolManager::Instance().ShownPool();
    return tank && tank->Config() == pool;
}

static void DressCard(Node& card, const PoolRow& pool) {
    bool isOwned = IsOwned(pool);
    // Cards are reused, so each part is set both ways and nothing is left over from the last tank.
    card.Find("Icon")->SetActive(bool(pool));
    card.Find("IconComing")->SetActive(!pool);
    for (const char* path : {"lock", "Icon/NotunlockedIcon", "Bg/NotunlockedBg"}) card.Find(path)->SetActive(!isOwned);
    for (const char* path : {"Progress", "Icon/FishTankicon", "Bg/FishTankBg"}) card.Find(path)->SetActive(isOwned);
    SetTerm(*card.Get<Label>("NameText"), pool ? pool->Name : "UI_Fishmap0");
    if (!pool) return;
    if (!isOwned)
        return card.Get<Image>("Icon/NotunlockedIcon")->SetSprite(PoolIcon(pool->ChoiceIcon + "_Notunlocked"));

    auto& save = StorageFishMainManager::Instance();
    save.MarkFishPoolRedMark(pool->Id);
    card.Get<Image>("Icon/FishTankicon")->SetSprite(PoolIcon(pool->ChoiceIcon));
    UIProgress(*card.Find("Progress"), "Progressbar", "Text")
        .SetData(save.GetFishPoolFishCount(pool->Id), pool->Capacity, "{0}/{1}");
}

// With Unlocklevel 12 and progress 9 the tip names 3 missing; once the level is reached but the
// tank isn't unlocked, another text is shown.
static std::string WhyNotOwned(const PoolRow& pool) {
    if (!pool) return Localized("UI_Fishmap_Tips2");
    int missing = pool->Unlocklevel - FishPoolRewardManager::Instance().GetCurrentProgress();
    return missing > 0 ? Localized("UI_Fishmap_Tips1", missing) : Localized("UI_Fishmap_unlocked");
}

void FishPoolChoiceWindow::PrivateAwake() {
    BindClick("Root/CloseButton", {this, &FishPoolChoiceWindow::OnCloseClick}, nullptr, false);
    BindClick("Root/Continue", {this, &FishPoolChoiceWindow::Confirm}, nullptr, false);
    BindClick("Root/NextButton", {this, [this](Node&) { TurnPage(1); }}, nullptr, false);
    BindClick("Root/PreviousButton", {this, [this](Node&) { TurnPage(-1); }}, nullptr, false);

    Node& marks = *FindObj("Root/PageGroup");
    // The first child is the model: each page gets a copy of it, and what is kept is the copy's
    // own first child, which ShowPage turns on for the open page. A single page gets no marks.
    for (int page = 0; page < PageCount() && PageCount() > 1; ++page) {
        _pageMarks.push_back(marks.Child(0).CopyTo(marks).Child(0));
    }
    marks.Child(0).SetActive(false);
}

void FishPoolChoiceWindow::OnOpenWindow(const Args&) {
    auto current = std::ranges::find_if(AllPools(), IsCurrent);
    // The tank at index 4 is on page 4 / 3 = 1; with no current tank the first page opens.
    ShowPage(current == AllPools().end() ? 0 : int(current - AllPools().begin()) / PageSize);
}

void FishPoolChoiceWindow::ReleaseResourceOnClose() {
    CommonEvent::DispatchEvent(EventEnum::FishPoolMain_RefreshRedMark);
    for (const std::string& path : _backgrounds) ResourcesManager::Instance().ReleaseRes(path);
    // The cards must be back in the pool before it is cleared.
    RecycleItems();
    PoolManager::Instance().ClearPool(CardTemplate);
    FishPoolUIWindow::ReleaseResourceOnClose();
}

void FishPoolChoiceWindow::ShowPage(int page) {
    _page = page;
    RecycleItems();
    const auto& pools = AllPools();
    // The index may reach pools.size(), which stands for the place still to come: with 7 tanks,
    // page 2 adds the tank at index 6 and then the empty row. Each page below PageCount() thus has
    // at least one card, which Choose relies on.
    for (size_t i = size_t(page * PageSize); i <= pools.size() && _items.size() < PageSize; ++i) {
        AddItem(i < pools.size() ? pools[i] : nullptr);
    }
    auto current = std::ranges::find_if(_items, IsCurrent, &Item::Pool);
    Choose(current == _items.end() ? 0 : size_t(current - _items.begin()));

    FindObj("Root/PreviousButton")->SetActive(page > 0);
    FindObj("Root/NextButton")->SetActive(page + 1 < PageCount());
    for (size_t i = 0; i < _pageMarks.size(); ++i) _pageMarks[i]->SetActive(int(i) == page);
}

void FishPoolChoiceWindow::AddItem(const PoolRow& pool) {
    Node& card = *PoolManager::Instance().Spawn(CardTemplate);
    CommonUtils::AddChild(*FindObj("Root/Scroll View/Viewport/Content"), card);
    card.Name = Format("Item_{0}", _items.size());
    DressCard(card, pool);
    // The index is taken before push_back, so it is the place this card is about to have in
    // _items.
    auto choose = [this, index = _items.size()](Node&) {
        AudioManager::PlaySound("sfx_ui_Common_ClickButton");
        Choose(index);
    };
    BindClick(card.Find("button"), {this, choose}, false);
    _items.push_back({pool, card});
}

void FishPoolChoiceWindow::RecycleItems() {
    for (const Item& item : std::exchange(_items, {})) PoolManager::Instance().Recycle(item.Card);
}

void FishPoolChoiceWindow::Choose(size_t index) {
    constexpr float OthersScale = 0.8f;
    _chosen = index;
    for (size_t i = 0; i < _items.size(); ++i) {
        _items[i].Card->Find("Select")->SetActive(i == index);
        _items[i].Card->SetLocalScale(i == index ? 1 : OthersScale);
    }
    const bool isLocked = !IsOwned(_items[index].Pool);  // then the button says what is missing
    // Grey is only a look here: Confirm still answers the click, with a tip.
    GetItem<Image>("Root/Continue")->Grey = GetItem<Label>("Root/Continue/Text")->Grey = isLocked;
    // The empty place has no picture of its own, so the last background stays.
    if (const PoolRow& pool = _items[index].Pool) {
        std::string path = Format("FishPool/Res/BgImage/FishPoolChoice/{0}/FishPoolChoice_bg", pool->Id);
        GetItem<RawImage>("Root/BG")->Picture = ResourcesManager::Instance().LoadResource<Texture>(path);
        _backgrounds.insert(path);
    }
}

void FishPoolChoiceWindow::TurnPage(int by) {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    if (_page + by >= 0 && _page + by < PageCount()) ShowPage(_page + by);
}

void FishPoolChoiceWindow::Confirm() {
    constexpr float TipSeconds = 1.5f;
    const auto [pool, card] = _items[_chosen];
    if (!IsOwned(pool)) return TipBoxController::ShowTipTop(WhyNotOwned(pool), card, 0, 0, TipSeconds);

    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    if (!IsCurrent(pool)) {
        StorageFishMainManager::Instance().SetUserSelectFishPool(pool->Id);
        // The choice is saved even when no tank is shown; only a shown one is switched.
        if (FishPoolManager::Instance().ShownPool()) FishPoolManager::Instance().SwitchFishPool(pool->Id);
        FishPoolBI::SendMainUIClickBI(FishPoolBI::BUTTON_NAME_CHANGE_POOL);
    }
    Close();
}

void FishPoolChoiceWindow::OnCloseClick() {
    AudioManager::PlaySound("sfx_ui_Common_Cancel");
    Close();
}

}  // namespace FishAndDeco
