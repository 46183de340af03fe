#include "events/fashiongift/FashionGiftModel.h"

#include "app/buses/EventEnum.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/core/Random.h"
#include "events/common/offers/NotedOrder.h"
#include "events/fashiongift/UIMain.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/analytics/ZovuzAD.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "save/records/StorageGifts.h"
#include "services/profile/UserProfileModel.h"
#include "services/store/StoreModel.h"
#include "ui/cheats/Cheat.h"
#include "ui/window/UINameConst.h"

namespace EventFashionGift {

using Activity::NotedOrder;

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<ProductGrant> NAMELESS{
    {StoreModel::eProductType::FashionGift,
     [](const HotelShopConfig& product, ItemChangeReason) { Model::Instance().OnPurchase(product); }}};

constexpr int NotDrawn = 0, NoneLeft = -1;  // in place of a set's id
constexpr const char* AnalyticsName = "fashion_gift";

static StorageEventFashionGift& RecordOf(const std::string& run) {
    return *Save::Hotel().HotelActivityData.ActivityFashionGift.GetOrAdd(run);
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::MeetGame() {
    Offer(Entrance{.Id = "EventFashionGift",
                   .Template = "EventFashionGift_UIEntrance",
                   .Opens = {this, &Model::OnIconClick},
                   .When = {this, &Model::IsActivityOpened},
                   .HidesDownload = true});
    Offer(Popup{.Task = CheckFashionGiftTaskMain,
                .Opens = {this, &Model::OpenMainUI},
                .When = [this] { return _shouldPopMainUI; },
                .Daily = [this] { return OnceADay(GetData().LastAutoOpenTime); }});
    AddEvent(EventEnum::HotelLevelEnd, {this, &Model::OnLevelEnd});
}

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    auto& tables = Tamberlo::Config::EventFashionGift::EventFashionGiftConfigManager::Instance();
    tables.InitConfig(record.ConfigJson);
    _groups = tables.GroupList;
    _gifts = tables.GiftList;
    _bundles = Tamberlo::ConfigHub::BundleFashionGift::BundleFashionGiftConfigManager::Instance().GetConfig<Bundle>();
    Require(!_groups.empty() && !_gifts.empty(), "there is nothing to sell");
    for (const auto& gift : _gifts) Require(bool(GetBundle(*gift)), "a pack has no product");
}

StorageEventFashionGift& Model::GetData() const { return RecordOf(StorageKey()); }

bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened()) return false;
    if (GetData().GroupId == NotDrawn) AssignGift();
    return !GetData().IsBuyed && IsGroupValid(GetData().GroupId);
}

void Model::AssignGift() {
    auto valid = _groups.Where([this](const Group& group) { return IsGroupValid(group.Id); });
    GetData().GroupId = valid.empty() ? NoneLeft : valid[size_t(Random::Instance().Range(0, int(valid.size())))]->Id;
}

static bool IsMissingOutfit(int itemId) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    return item && !HotelFashionModel::Instance().IsOwned(item->SubId);
}

bool Model::IsGroupValid(int groupId) const {
    auto group = _groups.First(&Group::Id, groupId);
    return group && IsMissingOutfit(group->Fashion1) && IsMissingOutfit(group->Fashion2);
}

void Model::OnLevelEnd(const BaseEvent& event) {
    if (IsActivityActiveWithRes()) _shouldPopMainUI = event.Get<bool>(1);
}

// The wardrobe has a button of its own.
void Model::OnIconClick() {
    bool isInWardrobe = UIManager::Instance().IsWindowOpen(UINameConst::UIFashion);
    ZovuzAD::SendGameEvent("GAME_EVENT_ICON_CLICK", AnalyticsName, isInWardrobe ? "fashion" : "main");
    OpenMainUI();
}

void Model::OpenMainUI() {
    Open<UIMain>(UIMain::Path);
    Report(OpsAction::Play);
    ZovuzAD::SendGameEvent("GAME_EVENT_POP_SHOW", AnalyticsName);
}

void Model::ReleaseRes() {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    resources.UnloadSpriteAtlasImmediateExist("UIFashionGiftAtlas");
    resources.UnLoadAllCache();
}

// --- The packs ------------------------------------------------------------------------------------------------------

Rewards::Items Contents::All() const {
    Rewards::Items items;
    for (const auto* ids : {&Outfits, &Portraits, &Frames}) {
        for (int id : *ids) items.push_back({id, 1});
    }
    items.insert(items.end(), Others.begin(), Others.end());
    return items;
}

Row<Bundle> Model::GetBundle(const Gift& gift) const { return _bundles.First(&Bundle::GroupId, gift.BundleGroup); }

static bool IsNewLook(int itemId, bool (UserProfileModel::*isUnlocked)(int) const) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    return item && item->SubId > 0 && !(UserProfileModel::Instance().*isUnlocked)(item->SubId);
}

Contents Model::ContentsOf(const Gift& gift) const {
    auto set = _groups.First(&Group::Id, GetData().GroupId.Get());
    if (!set) throw std::runtime_error("Purchase error!!! No gift group found.");
    constexpr auto portrait = &UserProfileModel::IsPortraitUnlocked, frame = &UserProfileModel::IsFrameUnlocked;
    Contents contents{.Others = Rewards::Of(gift.OtherRewards, gift.OtherRewardCounts)};
    if (gift.Fashion1) contents.Outfits.push_back(set->Fashion1);
    if (gift.Fashion2) contents.Outfits.push_back(set->Fashion2);
    if (gift.Portrait1 && IsNewLook(set->Portrait1, portrait)) contents.Portraits.push_back(set->Portrait1);
    if (gift.Portrait2 && IsNewLook(set->Portrait2, portrait)) contents.Portraits.push_back(set->Portrait2);
    if (gift.Frame && IsNewLook(set->Frame, frame)) contents.Frames.push_back(set->Frame);
    return contents;
}

// --- Buying ---------------------------------------------------------------------------------------------------------

void Model::Purchase(const Gift& gift) {
    if (!IsActivityOpened()) return;
    int shopId = GetBundle(gift)->ShopItemId;
    NotedOrder{.Run = StorageKey(), .Items = ContentsOf(gift).All()}.Keep(shopId);
    StoreModel::Instance().PurchaseOffer(shopId);
}

const Gift& Model::GiftSoldAs(int shopId) const {
    auto bundle = Entity() ? _bundles.First(&Bundle::ShopItemId, shopId) : nullptr;
    if (!bundle) throw std::runtime_error("Purchase error!!! No bundle found.");
    auto gift = _gifts.First(&Gift::BundleGroup, bundle->GroupId);
    if (!gift) throw std::runtime_error("Purchase error!!! No gift found.");
    return *gift;
}

void Model::OnPurchase(const HotelShopConfig& product) {
    std::optional<NotedOrder> order = NotedOrder::Take(product.Id);
    if (!order) order = NotedOrder{.Run = StorageKey(), .Items = ContentsOf(GiftSoldAs(product.Id)).All()};
    Rewards::Items gains = Rewards::Grant(order->Items, ItemChangeReason::Iap, false);
    RecordOf(order->Run).IsBuyed = true;
    if (order->Run == StorageKey()) CommonEvent::DispatchEvent(EventEnum::FashionGiftPurchaseSuccess, Ref<Model>(this));
    Present(gains);
    RefreshEntrances();
    Report(OpsAction::Purchase, {std::to_string(product.Id)});
}

// A chest for all else, then each outfit by itself.
void Model::Present(const Rewards::Items& items) {
    std::vector<int> outfits, ids, counts;
    for (auto [id, count] : items) {
        if (HotelItemModel::GetItemTypeById(id) == eBoosterType::Fashion) {
            outfits.push_back(id);
        } else {
            ids.push_back(id);
            counts.push_back(count);
        }
    }
    Action showOutfits = [outfits] { Rewards::ShowOutfits(outfits); };
    if (ids.empty()) return showOutfits();
    ListGiftBagController::Open(ids, counts, ChestType::Blue, showOutfits);
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

static DebugCfg RecordCheat(const char* title, const char* english, void (*change)(StorageEventFashionGift&)) {
    auto run = [change](const CheatInput&) {
        if (!Model::Instance().Entity()) throw CheatRefused("not open");
        change(Model::Instance().GetData());
        Model::Instance().RefreshEntrances();
    };
    return {title, english, run, CheatPanel::Closes};
}

static std::vector<DebugCfg> GetDebugCfg() {
    return {RecordCheat("清除数据", "Reset", [](auto& record) { record.Clear(); }),
            RecordCheat("重新分配时装组", "Draw the set again", [](auto& record) { record.GroupId = NotDrawn; }),
            RecordCheat("设置为已购买", "Mark as bought", [](auto& record) { record.IsBuyed = true; })};
}

static const Registered<CheatTab> NAMELESS{{22, "限时时装礼包", "Fashion gift", &GetDebugCfg}};

}  // namespace EventFashionGift
