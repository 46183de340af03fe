/*
 * Fills a shop card and keeps it up to date. Init ties it to a config row, writes the parts that
 * don't change and ends with the virtual UpdateStatus, which settles buttons, price and gift.
 * Purchase and claim events run UpdateStatus again, while OnFrame calls EachSecond for countdowns.
 * The derived cards replace some of these steps, mostly calling the base first, and AddTo picks
 * the class for an item's kind. A product id below 1 shows neither the buy nor the sold-out
 * button.
 */
#include "services/store/window/UIStoreItem.h"

#include "app/buses/EventDispatcher.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/facts/GameBIManager.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/Rewards.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace Store {

// A card refreshes on any of these, whichever card or product caused them.
static constexpr const char* CardEvents[] = {EventEnum::HOTEL_PURCHASE_SUCCESS, EventEnum::HOTEL_CLAIM_FREE_SUCCESS,
                                             EventEnum::HOTEL_SHOP_FREEITEM_CLAIM};

void UIStoreItem::OnCreate() {
    for (auto* name : CardEvents)
        EventDispatcher::Instance().AddEventListener(name, {this, &UIStoreItem::UpdateStatus});
}

void UIStoreItem::OnFrame() {
    // The counter starts at 1, so the first frame refreshes at once. Later the excess is dropped:
    // frames of 0.4 seconds reach 1.2 before the next refresh.
    if ((_sinceRefresh += Clock::Instance().Delta()) < 1) return;
    _sinceRefresh = 0;
    EachSecond();
}

void UIStoreItem::Write(std::string_view path, std::string text) const {
    Part(path).Get<Label>()->SetText(std::move(text));
}

void UIStoreItem::OnClick(std::string_view path, Action action) {
    auto& clicked = Part(path).Get<Button>()->Clicked;
    clicked.Add(&PlayClickSound);
    // Without an action the button still makes its sound, as the sold-out one does.
    if (action) clicked.Add(std::move(action));
}

// --- What it is -----------------------------------------------------------------------------------------------------

void UIStoreItem::Init(Row<StoreItem> config) {
    _config = config;
    _kind = Model::Instance().GetProxy(config->ItemType);
    _productId = _kind->GetIapId(*config);
    // For an item that isn't sold the sale stays null, which hides both the discount and the gift.
    if (_productId > 0) _sale = Model::Instance().GetSaleConfigByShopId(_productId);

    Ref<Image> icon = Part("BG/Icon").Get<Image>();
    icon->SetSprite(Ferrunkit::Asset::ResourcesManager::Instance().GetSprite("UIStore/UIStore", config->Icon));
    icon->SetNativeSize();
    Write("Name/Text", Localized(config->Name));
    Show("Tag/Like", config->Tag == int(eStoreItemTag::Like));
    Show("Tag/Hot", config->Tag == int(eStoreItemTag::Hot));
    int diamonds = _kind->GetDiamonds(*config);
    Show("Content/Diamond", diamonds > 0);
    Write("Content/Diamond/Text", std::to_string(diamonds));
    OnClick("Button/Buy", {this, &UIStoreItem::OnClickBuy});
    OnClick("Button/Get", {this, &UIStoreItem::OnClickGet});
    OnClick("Button/SoldOut", nullptr);
    // Comes last, since the overrides in the derived cards already use the config, the kind and
    // the product id.
    UpdateStatus();
}

void UIStoreItem::ListItems(bool withDiamonds) {
    Node& pattern = Part("Content/Items/Item");
    for (auto [id, count] : Rewards::Of(_kind->GetItems(*_config), _kind->GetItemsCount(*_config))) {
        // Cards that show diamonds in a part of their own leave them out of the list.
        if (id == Gameplay::UserData::Diamond && !withDiamonds) continue;
        // Each reward gets an active copy beside the pattern, which itself stays as it is.
        Node& row = pattern.CopyTo(*pattern.Parent());
        row.SetActive(true);
        row.Get<Image>("Image")->SetSprite(HotelItemModel::GetItemSprite(id, true));
        row.Get<Label>("Text")->SetText(CommonUtils::GetItemText(id, count));
    }
}

// --- What it costs --------------------------------------------------------------------------------------------------

void UIStoreItem::UpdateStatus() {
    UpdateButton();
    UpdatePrice();
    UpdateGift();
}

bool UIStoreItem::CanBuy() const {
    // A BuyCount of 0 sets no limit. With 3, the card can be bought while today's count is 0, 1 or
    // 2, and is sold out at 3.
    return _config->BuyCount == 0 || Model::Instance().GetTodayBuyCount(_productId) < _config->BuyCount;
}

void UIStoreItem::UpdateButton() {
    Show("Button/Buy", _productId > 0 && CanBuy());
    Show("Button/SoldOut", _productId > 0 && !CanBuy());
}

bool UIStoreItem::IsDiscounted() const { return _sale && _sale->StoreSaleType() == StoreSaleGemType::SecondDiscount; }

void UIStoreItem::UpdatePrice() {
    bool isDiscounted = IsDiscounted();
    Show("Sale/Discount", isDiscounted);
    // The discount tag above is set even for an item that isn't sold, so that it gets hidden; the
    // price parts below need a product.
    if (_productId < 1) return;
    const StoreModel& store = StoreModel::Instance();
    Show("Button/Buy/PriceGroup/Original", isDiscounted);
    Write("Button/Buy/PriceGroup/Original", isDiscounted ? store.GetPriceString(_productId) : "");
    // A discounted item is sold as a product of its own, whose id is in StoreSaleData3. The card's
    // usual product then supplies just the original price.
    Write("Button/Buy/PriceGroup/Now", store.GetPriceString(isDiscounted ? _sale->StoreSaleData3 : _productId));
    Write("Sale/Discount/Text", isDiscounted ? Localized("UI_shop_tag_discount", _sale->StoreSaleData2) : "");
}

void UIStoreItem::UpdateGift() {
    const Model& shop = Model::Instance();
    bool hasGift = _sale && shop.GiftHas(_productId);
    Show("Sale/Gift", hasGift);
    // The gift's progress is shown from the start, the button only once the gift can be claimed.
    Show("Button/Get", hasGift && shop.GiftCanClaim(_productId));
    if (!hasGift) return;
    Write("Sale/Gift/Text0", Localized("UI_shop_tag_buy", _sale->StoreSaleData1));
    Write("Sale/Gift/Text1", Localized("UI_shop_tag_get", _sale->StoreSaleData2));
    // One purchase out of three needed reads "1/3".
    Write("Sale/Gift/Text3", Format("{0}/{1}", shop.GetBuyCount(_productId), _sale->StoreSaleData1));
}

void UIStoreItem::OnClickBuy() {
    // The same choice as in UpdatePrice, so the product ordered is the one whose price is shown.
    StoreModel::Instance().Purchase(IsDiscounted() ? _sale->StoreSaleData3 : _productId);
    GameBIManager::Instance().SendOneTimeBI("GAME_EVENT_FIRST_RECHARGE",
                                            std::to_string(ClientMgr::Instance().MaxLevel()));
}

void UIStoreItem::OnClickGet() {
    // Asked again at the click, because the button shows the state of the last refresh.
    if (Model::Instance().GiftCanClaim(_productId)) Model::Instance().ClaimFree(_productId);
}

// --- The other cards ------------------------------------------------------------------------------------------------

namespace {

// Lists what it holds besides diamonds.
class UIStoreItemBundle : public UIStoreItem {
    void Init(Row<StoreItem> config) override {
        UIStoreItem::Init(config);
        // Needs the kind and the config that the base Init has just set.
        ListItems(false);
    }
};

// A bundle of the thanksgiving event, which says how long it lasts and whether another can be had.
class UIStoreItemThanksGiving : public UIStoreItem {
    void Init(Row<StoreItem> config) override {
        ZovuzAD::SendGameEvent("GAME_EVENT_THANKS_GIVING_GIFT_SHOW");
        UIStoreItem::Init(config);
        // Has to follow the base Init, which shows this part when there are diamonds; here they
        // appear in the item list instead.
        Show("Content/Diamond", false);
        ListItems(true);
    }

    void UpdateStatus() override {
        UIStoreItem::UpdateStatus();
        EachSecond();
    }

    // Replaces the daily limit of the base card altogether.
    bool CanBuy() const override { return Model::Instance().ThanksGiving.BundleCanBuy(); }

    void UpdatePrice() override {
        // The base writes its own discount and original price first; the lines below override them
        // with the kind's discount. A value of 30 reads "30%" above "OFF", and 0 hides the tag.
        UIStoreItem::UpdatePrice();
        int discount = _kind->GetDiscount(*_config);
        Show("Button/Buy/PriceGroup/Original", false);
        Show("Sale/Discount", discount > 0);
        Write("Sale/Discount/Text", discount > 0 ? Format("{0}%\nOFF", discount) : "");
    }

    void EachSecond() override {
        Write("Content/TimerGroup/TimerText", Model::Instance().ThanksGiving.GetActivityLeftTimeStringReal());
        // Asked each second, so the button follows when the bundle becomes available or runs out
        // without any purchase event.
        UpdateButton();
    }
};

// The free gift, or the time until the next.
class UIStoreItemDailyGift : public UIStoreItem {
    void Init(Row<StoreItem> config) override {
        UIStoreItem::Init(config);
        OnClick("Button/Claim", {this, &UIStoreItemDailyGift::OnClickClaim});
    }

    void UpdateStatus() override {
        UIStoreItem::UpdateStatus();
        // Fills the timer at once, already during Init, instead of leaving the layout's text until
        // the next second.
        EachSecond();
    }

    void EachSecond() override {
        const Model& shop = Model::Instance();
        Show("Button/Claim", shop.CanClaimFree());
        Show("Button/Timer", !shop.CanClaimFree());
        Write("Button/Timer/Text", HotelUtils::GetFormatTimeString(shop.FreeTimeRemain()));
    }

    void OnClickClaim() {
        if (Model::Instance().CanClaimFree()) Model::Instance().Claim();
        // Swaps the claim button for the timer right after the click, without waiting for the next
        // second.
        EachSecond();
    }
};

}  // namespace

UIStoreItem& UIStoreItem::AddTo(Node& card, const ItemType& kind) {
    switch (kind.ShownBy) {
        case ItemType::Cell::Bundle: return card.Add<UIStoreItemBundle>();
        case ItemType::Cell::ThanksGiving: return card.Add<UIStoreItemThanksGiving>();
        case ItemType::Cell::DailyGift: return card.Add<UIStoreItemDailyGift>();
        default: return card.Add<UIStoreItem>();
    }
}

}  // namespace Store
