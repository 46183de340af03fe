/*
 * Builds the cells that show rewards and plays how they come out. A full cell has four faces:
 * plain items stay on the last, while fragments turn from the first to the second, fill a bar
 * there and end on the third if a set is complete. UpdateItemNum fixes the counts and starts
 * Appear, which calls Fill once or twice. The numbers come from the wallet at that moment, so the
 * reward must be in it and its fragments not yet combined.
 */
#include "meta/present/ChestItemController.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Format.h"
#include "player/HotelUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/widgets/CountTo.h"

// --- Making ---------------------------------------------------------------------------------------------------------

static ChestItemController& Make(const char* templet, int itemId, Node& parent) {
    Node& cell = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(templet)->MakeIn(parent);
    cell.SetActive(true);
    auto& item = cell.Add<ChestItemController>();
    item.ItemId = itemId;
    return item;
}

ChestItemController& ChestItemController::Create(int itemId, int count, Node& parent) {
    auto& item = Make("UI/TarvikUI/Common/UIPropPieceItem", itemId, parent);
    // Bind finds the parts that UpdateItemNum writes to, so it has to run first.
    item.Bind();
    item.UpdateItemNum(itemId, count);
    return item;
}

ChestItemController& ChestItemController::CreatePortrait(int itemId, Node& parent) {
    // This cell isn't bound to the parts of a full one, so UpdateItemNum must not be called on it.
    // The same holds for a stamp.
    auto& item = Make("UI/TarvikUI/ClaimReward/ClaimRewardItemHead", itemId, parent);
    item.Host().Get<Image>("Root/ItemImage")->SetSprite(HotelItemModel::GetItemSprite(itemId));
    return item;
}

ChestItemController& ChestItemController::CreateStamp(int itemId, int count, Node& parent, int status) {
    auto& item = Make("UI/TarvikUI/Growth/UIStampItem", itemId, parent);
    item.Host().Get<Image>("Root/ItemImage")->SetSprite(HotelItemModel::GetItemSprite(itemId));
    // Status 1 shows the first mark and 2 the second; with another value neither is shown. Both
    // get the count.
    for (int state : {1, 2}) {
        auto mark = item.Host().Find(state == 1 ? "Root/can" : "Root/cant");
        mark->Get<Label>("CountText")->SetText(std::to_string(count));
        mark->SetActive(state == status);
    }
    return item;
}

void ChestItemController::Bind() {
    const Node& host = Host();
    _animator = host.Get<Animator>();
    _sparkle = host.Find("Root/vfx_Reward_001");
    for (int i = 0; i < 4; ++i) _faces[i] = host.Find("Root/State" + std::to_string(i + 1));
    _icon = _faces[0]->Get<Image>("BG");
    _fragmentIcon = _faces[1]->Get<Image>("ItemImage");
    for (int i = 0; i < 2; ++i) _compositeIcons[i] = _faces[i + 2]->Get<Image>("ItemImage");
    for (int i = 0; i < 4; ++i)
        _countTexts[i] = _faces[i]->Get<Label>(i < 2 ? "ItemBase/CountText" : "ItemBaseNone/CountText");
    _first = {_faces[1]->Get<Slider>("Slider"), _faces[1]->Get<Label>("Slider/BarText")};
    _second = {_faces[2]->Get<Slider>("Slider"), _faces[2]->Get<Label>("Slider/BarText")};
}

// --- Counts ---------------------------------------------------------------------------------------------------------

int ChestItemController::GetFragmentsCompositeCount() const {
    if (!IsFragment()) return _itemCountAdded;
    // Earlier fragments count too. With 10 to a set, 7 owned before and 15 added, the total is 22
    // and gives 2 sets; GetFragmentConsumeCount then gives 20. An amount of zero gives no sets
    // instead of a division by zero.
    return Amount() > 0 ? Total() / Amount() : 0;
}

int ChestItemController::GetFragmentConsumeCount() const { return Amount() > 0 ? Total() / Amount() * Amount() : 0; }

int ChestItemController::GetItemCountComposited() const {
    int sets = GetFragmentsCompositeCount();
    // Fragments that don't make up a set are shown with the count that was added, as other items
    // are.
    return IsFragment() && sets > 0 ? sets : _itemCountAdded;
}

int ChestItemController::GetItemIdComposited() const {
    return IsFragment() && GetFragmentsCompositeCount() > 0 ? _itemConfig->SubId : ItemId;
}

// --- Looks ----------------------------------------------------------------------------------------------------------

void ChestItemController::UpdateItemNum(int itemId, int countAdded) {
    // Ends an appearance still under way, which would otherwise go on switching faces and writing
    // old counts.
    StopRoutines();
    // Fragments that have come together since are gone from the wallet.
    if (!_itemConfig || itemId != ItemId) _itemCount = HotelItemModel::Instance().ItemNumber(itemId) - countAdded;
    ItemId = itemId;
    _itemCountAdded = countAdded;
    _itemType = HotelItemModel::GetItemTypeById(itemId);
    _itemConfig = HotelItemModel::GetItemConfigByID(itemId);

    SpritePtr sprite = HotelItemModel::GetItemSprite(itemId);
    _icon->SetSprite(IsFragment() ? HotelUtils::GetCommonSprite("UIPropItemBG") : sprite);
    _fragmentIcon->SetSprite(sprite);
    _fragmentIcon->Host().SetActive(false);
    // Different ids mean that at least one set is complete, so the last faces show the whole item
    // instead of the fragment.
    bool isWhole = GetItemIdComposited() != itemId;
    for (auto& icon : _compositeIcons) {
        icon->SetSprite(isWhole ? HotelItemModel::GetItemSprite(GetItemIdComposited()) : sprite);
    }

    _countTexts[0]->SetText(Format("x{0}", countAdded));
    _countTexts[1]->SetText(Format("+{0}", countAdded));
    _countTexts[1]->Host().SetActive(false);
    _countTexts[2]->SetText(Format("x{0}", GetItemCountComposited()));
    _countTexts[3]->SetText(CommonUtils::GetItemText(itemId, GetItemCountComposited()));

    _faces[0]->SetActive(IsFragment());
    _faces[1]->SetActive(false);
    _faces[2]->SetActive(false);
    _faces[3]->SetActive(!IsFragment());
    // The background is added once; a second update finds it there and leaves it.
    if (_itemType == eBoosterType::ExhibitionFurniture && !_faces[3]->Get<Image>()) {
        Image& ground = _faces[3]->Add<Image>();
        ground.SetSprite(HotelUtils::GetCommonSprite("common_colect_bg"));
        ground.SetNativeSize();
        ground.TakesHits = false;
    }
    _sparkle->SetActive(!IsFragment());
    StartRoutine(Appear());
}

void ChestItemController::SetProgress(const Progress& progress, double count) {
    int amount = Amount();
    progress.Bar->SetValue(amount > 0 ? float(count) / float(amount) : 0);
    // The text stops at a full bar: 22 of 10 reads 10/10.
    progress.Text->SetText(Format("{0}/{1}", std::min(int(count), amount), amount));
}

Routine ChestItemController::Appear() {
    _animationIn = true;
    Hold appears([this] { _animationIn = false; });  // also when the cell goes before its time
    _animator->Play("appear");
    co_await Seconds(1);
    // Everything but fragments is done after the first clip.
    if (!IsFragment()) co_return;

    _faces[0]->SetActive(false);
    _faces[1]->SetActive(true);
    _first.Bar->Host().SetActive(false);
    SetProgress(_first, _itemCount);
    _animator->Play("turn");
    co_await Seconds(0.27f);
    _fragmentIcon->Host().SetActive(true);
    _countTexts[1]->Host().SetActive(true);
    _first.Bar->Host().SetActive(true);
    co_await Seconds(0.41f);
    co_await Fill(_itemCount, _itemCountAdded);
    co_await Seconds(0.2f);
    if (GetFragmentsCompositeCount() < 1) co_return;

    // What is left when the complete sets are taken out, 22 - 20 = 2. The bar then fills a second
    // time, from 0 to 2.
    int rest = Total() - GetFragmentConsumeCount();
    co_await Fill(0, rest);
    _sparkle->SetActive(true);
    co_await Seconds(0.2f);
    _faces[1]->SetActive(false);
    _faces[2]->SetActive(true);
    SetProgress(_second, rest);
}

// Half a second for all of them, and less when the bar is full before.
Routine ChestItemController::Fill(int from, int added) {
    // The bar stops at the amount for a set: from 7 with 15 added and 10 needed it runs to 10,
    // while the text falls from +15 to +12. If it was full before, the end equals the start and
    // nothing is counted.
    int to = std::min(from + added, std::max(from, Amount()));
    Delegate<void(double)> show = [=, this](double count) {
        SetProgress(_first, count);
        _countTexts[1]->SetText(Format("+{0}", std::max(1, from + added - int(count))));
    };
    _countTexts[1]->Host().SetActive(added > 0);
    // The time is shared out by what is counted: 3 of 15 takes 0.1 seconds. When the end lies
    // above the start, added is above zero, so the division holds.
    if (to > from) co_await CountTo(from, to, 0.5f * float(to - from) / float(added), show);
    _countTexts[1]->Host().SetActive(false);
    SetProgress(_first, from + added);
}
