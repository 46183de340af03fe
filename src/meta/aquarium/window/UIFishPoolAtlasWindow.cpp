/*
 * Shows the album: tabs for the groups of items, and a scrolling table with a cell for each item.
 * A tab change goes through OnTabChanged to Reload, which fetches the entries and has the table
 * rebuild; the table calls Init on the cells it shows and ReleaseSlot on those it takes back. A
 * cell puts its item into the tank or picks it out through FishPoolAtlasManager and redraws itself
 * on success, while the fill at the top follows the item change event. The main window's groups
 * are slid away as long as the album is open.
 */
#include "meta/aquarium/window/UIFishPoolAtlasWindow.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "meta/aquarium/FishPoolAtlasManager.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/FishPoolUIFishManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "meta/aquarium/window/FishPoolMainWindow.h"
#include "meta/present/tips/TipBox.h"
#include "ui/lists/TableView.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace FishAndDeco {
namespace {

using FishPoolAtlasManager::ActionCode;
using VariVovir::TableViewCell;

// One kind of fish or decoration.
class FishPoolAtlasCell : public TableViewCell {
public:
    // The model is switched off, so a copy of it has to be turned on here. The handlers read _item
    // at the click, so they fit whichever item Init gave the cell last.
    void OnCreated() override {
        Host().SetActive(true);
        Host().Get<Button>()->Clicked.Add({this, &FishPoolAtlasCell::OnCellClick});
        Host().Get<Button>(PutButton)->Clicked.Add({this, &FishPoolAtlasCell::OnPutClick});
        Host().Get<Button>(PickButton)->Clicked.Add({this, &FishPoolAtlasCell::OnPickClick});
        Host().Get<Button>(GetButton)->Clicked.Add({this, &FishPoolAtlasCell::OnGetClick});
    }

    void Init(ItemRow item) {
        _item = std::move(item);
        ShowPicture();
        Refresh();
        FishPoolManager::BindRedPoint(Host().Find("RedPoint"), FishPoolManager::GetItemRedPointKey(*_item));
    }

    void ReleaseSlot() {
        // _preview is emptied in the same step, so a slot goes back once even if both ShowPicture
        // and the table ask for it.
        if (auto preview = std::exchange(_preview, {})) preview->ReleaseSlot();
    }

private:
    static constexpr const char* PutButton = "ButtonGroup/PutButton";
    static constexpr const char* PickButton = "ButtonGroup/PickButton";
    static constexpr const char* GetButton = "ButtonGroup/GetButton";

    int CountIn(int poolId) const { return StorageFishMainManager::Instance().GetCount(*_item, poolId); }
    PoolRow BoundPool() const { return FishConfigManager::Instance().GetPoolConfig(_item->Pool); }
    static int SelectedPoolId() { return StorageFishMainManager::Instance().GetUserSelectFishPoolID(); }
    // An item with no tank of its own fits all of them and never belongs elsewhere.
    bool BelongsElsewhere() const { return BoundPool() && _item->Pool != SelectedPoolId(); }
    void Show(const std::string& path, bool shown) { Host().Find(path)->SetActive(shown); }

    // What has not been found yet is a pale shape in the water.
    void ShowPicture() {
        auto& previews = FishPoolUIFishManager::Instance();
        Node& stand = *Host().Find(IsFish(*_item) ? "Fish" : "Ornament");
        // The old slot goes back before a new one is taken. Only a fish holds one; for a
        // decoration nothing is kept.
        ReleaseSlot();
        if (IsFish(*_item)) _preview = previews.SpawnFish(*_item, stand);
        if (IsDeco(*_item)) previews.SpawnDeco(*_item, stand, false);
        Show("Fish", _preview.has_value());
        Show("Ornament", IsDeco(*_item));
        if (CountIn(AnyPool) > 0) return;
        // This comes after the spawning, for it greys the graphics that stand in the cell by then.
        for (const Ref<Graphic>& part : stand.GetAll<Graphic>()) {
            part->Grey = true;
            part->SetAlpha(0.45f);
        }
    }

    void Refresh() {
        // Three cases follow from these. An item of another tank has no buttons, and names that
        // tank once it is owned; one not owned shows the lock, with the Get button if it is usable
        // here; one owned and usable shows its counts with Put and Pick. With 3 owned and 1 stored
        // Put is green; at 0 stored it stays, without the green.
        int owned = CountIn(AnyPool), stored = CountIn(InStorage);
        bool isUsable = !BelongsElsewhere();
        SetTerm(*Host().Get<Label>("Name"), _item->DefaultNameKey);
        // BoundPool() may be null, but not in the second branch: BelongsElsewhere has checked it.
        Host()
            .Get<Label>("TextContent/Text")
            ->SetText(isUsable ? Localized("UI_Fishgallery_own", owned)
                               : Localized("UI_Fishgallery_Location", Localized(BoundPool()->Name)));
        Host().Get<Label>("TextContent/Text1")->SetText(Localized("UI_Fishgallery_storage", stored));
        Show("TextContent/Text", owned > 0);
        Show("TextContent/Text1", owned > 0 && isUsable);
        Show("TextContent/Lock", owned == 0);
        Show("FishTank", bool(BoundPool()));
        if (BoundPool()) Host().Get<Image>("FishTank/Bowl")->SetSprite(PoolIcon(BoundPool()->ChoiceIcon));

        Show(PutButton, isUsable && owned > 0);
        Show(PickButton, isUsable && owned > 0);
        Show(GetButton, isUsable && owned == 0);
        Show(Format("{0}/BGGreen", PutButton), stored > 0);
        Show(Format("{0}/BGGreen", PickButton), CountIn(SelectedPoolId()) > 0);
    }

    void Tell(const std::string& text, const char* path) {
        TipBoxWithRewardController::ShowTip(text, std::vector<TipBoxItemInfo>(), Host().Find(path));
    }

    void OnPutClick() {
        Ferrunkit::DebugUtil::Log("OnPutClick {0}", _item->DefaultNameKey);
        switch (FishPoolAtlasManager::TryPutOne(_item)) {
            case ActionCode::OK: return Refresh();
            case ActionCode::ErrorFull: return Tell(Localized("UI_Fishgallery_aquarium_full"), PutButton);
            case ActionCode::ErrorNoItem: return Tell(Localized("UI_Fishgallery_lack"), PutButton);
            case ActionCode::ErrorPoolNotMatch: return Tell("Pool Not Match", PutButton);
            case ActionCode::ErrorUnknown: return;
        }
    }

    void OnPickClick() {
        Ferrunkit::DebugUtil::Log("OnPickClick {0}", _item->DefaultNameKey);
        ActionCode result = FishPoolAtlasManager::TryPickOne(_item);
        if (result == ActionCode::OK) Refresh();
        if (result == ActionCode::ErrorNoItem) Tell(Localized("UI_Fishgallery_recycle"), PickButton);
    }

    void OnGetClick() { Tell(Localized("UI_Fishgallery_notunlocked_decs"), GetButton); }

    void OnCellClick() {
        FishPoolManager::Instance().RemoveItemRedPoint(_item->Id);
        if (BelongsElsewhere()) Tell(Localized("UI_Fishgallery_Location_tips", Localized(BoundPool()->Name)), "");
    }

    ItemRow _item;
    std::optional<FishPoolUIFishManager::Spawn3DFishResult> _preview;
};

// The cast is unchecked; it holds because the table gets its cells from Reuse<FishPoolAtlasCell>
// alone.
FishPoolAtlasCell& AsAlbumCell(TableViewCell& cell) { return static_cast<FishPoolAtlasCell&>(cell); }

}  // namespace

WINDOW_CLASS_AT(UIFishPoolAtlasWindow, UIFishPoolAtlasWindow::Path)

void UIFishPoolAtlasWindow::PrivateAwake() {
    _poolFill = FindObj("Shop/TopGroup/ChoosePoolButton")->Add<PoolFill>();
    BindClick("Shop/CloseButton", {this, &UIFishPoolAtlasWindow::Close});
    // The table must exist before the tabs, since a tab's change leads to Reload, which uses it.
    MakeTable();
    for (const Ref<Node>& tab : FindObj("Shop/ToggleGroup")->Children()) MakeTab(*tab, int(tab->Index()));
}

void UIFishPoolAtlasWindow::MakeTable() {
    constexpr float Gap = 7, Margin = 10;
    Ref<Node> model = FindObj("Shop/ShopScrollView/Viewport/Content")->Child(0);
    model->SetActive(false);
    _table = FindObj("Shop/ShopScrollView")->Add<VariVovir2::TableView>();
    _table->Offset.Left = _table->Offset.Right = Margin;
    // A cell takes the model's width plus the gap: a model 200 wide gives 207. Recycling frees the
    // fish preview, so cells out of use hold no slot.
    _table->Init({
        .NumberOfCells = [this] { return int(_entries.size()); },
        .CellSize = model->Size().X + Gap,
        .TransformOfIndex = [this, model](int index) { return _table->Reuse<FishPoolAtlasCell>(index, *model); },
        .OnInitCell = [this](TableViewCell& cell, int index) { AsAlbumCell(cell).Init(_entries[size_t(index)]); },
        .OnCellRecycle = [](TableViewCell& cell) { AsAlbumCell(cell).ReleaseSlot(); },
    });
}

void UIFishPoolAtlasWindow::MakeTab(Node& tab, int index) {
    // The order must match that of the tabs in the window and of FishPoolAtlasManager::Tab, as the
    // same index serves all three. A fourth tab would read past the end.
    constexpr const char* Badges[] = {FishPoolManager::RedPointKey_FishPool_Atlas_NormalFish,
                                      FishPoolManager::RedPointKey_FishPool_Atlas_RareFish,
                                      FishPoolManager::RedPointKey_FishPool_Atlas_Deco};
    FishPoolManager::BindRedPoint(tab.Find("Red"), Badges[index]);
    Toggle& toggle = *tab.Get<Toggle>();
    toggle.SetGroup(tab.Parent()->GetOrAdd<ToggleGroup>());
    toggle.Changed.Add({this, [this, &tab, index](bool isOn) { OnTabChanged(tab, index, isOn); }});
}

void UIFishPoolAtlasWindow::AddEventListener() {
    // _poolFill must be set by now; PrivateAwake does that.
    AddEvent(EventEnum::FISH_POOL_ITEM_CHANGE, {_poolFill.Get(), &PoolFill::Animate});
}

void UIFishPoolAtlasWindow::OnOpenWindow(const Args&) {
    Node& first = FindObj("Shop/ToggleGroup")->Child(0);
    first.Get<Toggle>()->SetOn(true);
    // SetOn may have led to OnTabChanged already; then _tab is 0 and this call returns before a
    // second reload. If the toggle raised no change, this call sees to the first tab itself.
    OnTabChanged(first, 0, true);
    FishPoolMainWindow::AnimHide();
    _poolFill->Show();
    if (Ref<FishPool> tank = FishPoolManager::Instance().ShownPool()) {
        SetTerm(*GetItem<Label>("Shop/TopGroup/TitleText"), tank->Config()->Name);
    }
}

void UIFishPoolAtlasWindow::OnCloseWindow(bool destroy) {
    FishPoolUIFishManager::Instance().ReleaseAllSlot();
    FishPoolMainWindow::AnimShow();
    FishPoolUIWindow::OnCloseWindow(destroy);
}

void UIFishPoolAtlasWindow::OnTabChanged(Node& tab, int index, bool isOn) {
    tab.Find("UnSelected")->SetActive(!isOn);  // the toggle shows its twin
    // The order counts: a tab that goes off must not touch _tab. For one that goes on, exchange
    // stores its index and gives the old one, so choosing the same tab again loads nothing.
    if (!isOn || std::exchange(_tab, index) == index) return;
    Reload();
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
}

void UIFishPoolAtlasWindow::Reload() {
    using enum VariVovir::TableView::ReloadType;
    constexpr size_t FitInView = 4;
    _entries = FishPoolAtlasManager::EntriesOf(FishPoolAtlasManager::Tab(_tab));
    const auto& newItems = StorageFishMainManager::Instance().GetNewItemInfo();
    auto firstNew = std::ranges::find_if(_entries, [&](const ItemRow& item) { return newItems.Get(item->Id); });
    // A short tab before this one may have left scrolling off, so it is on for the reload and then
    // set by the new length.
    _table->Scroll().SetEnabled(true);
    size_t index = size_t(firstNew - _entries.begin());
    // The table jumps to the first new item only if it lies beyond the first four: index 6 is
    // scrolled to, while index 2 starts at the beginning. So does a tab with nothing new, where
    // the index equals the size.
    if (index == _entries.size() || index < FitInView) {
        _table->ReloadData(Start);
    } else {
        _table->ReloadData(ScrollTo, int(index));
    }
    _table->Scroll().SetEnabled(_entries.size() > FitInView);
}

Ref<Node> UIFishPoolAtlasWindow::GetFirstItem() const {
    const Node& view = _table->Scroll().Window();
    for (const Ref<TableViewCell>& cell : _table->GetVisibleCells()) {
        // The cell's middle is taken into the view's own space, so a cell whose middle is outside
        // is passed over.
        if (view.Area().Contains(view.ToLocal(cell->Host().ToWorld(cell->Host().Area().Center())).Flat()))
            return cell->Host();
    }
    return nullptr;
}

}  // namespace FishAndDeco
