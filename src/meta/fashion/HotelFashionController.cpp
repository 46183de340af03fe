/*
 * Builds a window with two dressed figures and a column of outfit cards for each, then keeps
 * figures and cards working together. The cards are made once at awake, in sorted order, and stay
 * in that order when ownership changes later. A click on a card comes back here as a dress event,
 * which is passed to the stand of the type it names. Guides and scrolling share one search over
 * the cards, so they see the same order as the player. Opening and closing are paired by
 * _holdsCurrencyBar, which keeps pushes and pops of the diamond bar in balance.
 */
#include "meta/fashion/HotelFashionController.h"

#include <algorithm>

#include "app/buses/GameEventDispatcher.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "meta/fashion/FittingStand.h"
#include "meta/fashion/HotelFashionItem.h"
#include "meta/levelui/LevelDialog.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/CurrencyUtils.h"
#include "player/progress/ControlCenterModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(HotelFashionController)

static constexpr const char* s_dressEvents[] = {FashionEventConst::TakeOn, FashionEventConst::TryOn};

// An odd id and the next one are a set. Sets that are nearest to complete come first, then those that cost less.
static int GetSortWeight(const HotelFashionModel::FashionConfig& outfit) {
    // Both ids of a set run through the same loop, so they get the same weight: 5 looks at 5 and
    // 6, and 6 looks at 6 and 5. If 5 is owned and 6 has a discount, both weigh 128.
    auto& wardrobe = HotelFashionModel::Instance();
    int owned = 0, discounted = 0, priced = 0;  // the last two of those that aren't owned
    for (int id : {outfit.Id, outfit.Id % 2 ? outfit.Id + 1 : outfit.Id - 1}) {
        auto one = wardrobe.GetConfig(id);
        // An id without a config counts for nothing. An owned outfit whose partner is missing
        // therefore ends at 32.
        if (!one) continue;
        bool isOwned = wardrobe.IsOwned(id);
        owned += isOwned;
        discounted += !isOwned && one->Discount >= 1;
        priced += !isOwned && one->Price >= 1;
    }
    if (owned == 2) return 256;
    // With one owned, the counters can only speak of the other one: discounted beats priced, and
    // priced beats one that has no price.
    if (owned == 1) return discounted ? 128 : priced ? 64 : 32;
    // With none owned, one discount gives 8 and two give 16, while prices alone give 2 or 4. So
    // any discount here outranks full prices, and a set with neither gets 0.
    return discounted ? 8 * discounted : 2 * priced;
}

// Sets of equal weight go by their ids, so that the two of a set stand side by side.
static Rows<HotelFashionModel::FashionConfig> SortedOutfits(EmployeeType type) {
    auto outfits = HotelFashionModel::Instance().GetConfigs(type);
    // The weight is negated to sort downwards while ids still sort upwards. With 5 and 6 at 128
    // and 9 and 10 at 256, the order is 9, 10, 5, 6.
    std::ranges::sort(outfits, {}, [](auto& outfit) { return std::pair(-GetSortWeight(*outfit), outfit->Id); });
    return outfits;
}

// --- Life -----------------------------------------------------------------------------------------------------------

void HotelFashionController::PrivateAwake() {
    _list = GetItem<ScrollRect>("SafeArea/RightGroup/BG03/Scroll View");
    // StandOf uses the number of the type as index into this array, so the order here must follow
    // the enum. _list has to be set before, since MakeColumn looks for the card groups in its
    // content.
    _columns = {MakeColumn(EmployeeType::WAITER, "MaleGroup"), MakeColumn(EmployeeType::RECEPTIONIST, "FemaleGroup")};
    BindClick("Root/TopGroup/CloseButton", {this, &HotelFashionController::OnClickClose}, nullptr, false);
    HotelFashionModel::Instance().RedClear();
    for (const auto& offer : ControlCenterModel::GetEntranceInfo("EventFashionGift")) {
        if (offer.funcIsShow()) offer.funcCreate(*FindObj("Root/EventButtons"));
    }
}

HotelFashionController::Column HotelFashionController::MakeColumn(EmployeeType type, const char* group) const {
    // Node names carry the number of the type: type 1 stands at Fashion1 and has its effect at
    // VFX1 below that.
    Node& anchor = *FindObj(Format("Root/LeftGroup/Fashion{0}", int(type)));
    Column column{anchor.Add<FittingStand>(), {}};
    column.Stand->Init(type, FindObj(Format("VFX{0}", int(type)), &anchor));

    Node& cards = *FindObj(group, _list->Content.Get());
    // Cards are stored in the order in which they are added to the group, so the first hit of a
    // search is also the highest fitting card of its column.
    for (auto& outfit : SortedOutfits(type)) {
        auto& card = UIRoot::LoadTemplet("TarvikUI/Fashion/HotelFashionItem")->MakeIn(cards).Add<HotelFashionItem>();
        card.Init(outfit);
        column.Cards.push_back(card);
    }
    size_t rowsInView = CommonUtils::IsLE_16_10() ? 4 : 3;
    // Short columns are filled up with empty cards: two outfits where four rows fit get two of
    // them. These aren't put into column.Cards, so searches don't meet them.
    while (cards.ChildCount() < rowsInView)
        UIRoot::LoadTemplet("TarvikUI/Fashion/HotelFashionItemEmpty")->MakeIn(cards);
    return column;
}

void HotelFashionController::AddEventListener() {
    // OnDress reads the type at place 0 and the outfit id at place 1, so both events must carry
    // these two.
    for (const char* name : s_dressEvents) {
        GameEventDispatcher::Instance().AddListener(name, {this, &HotelFashionController::OnDress});
    }
}

void HotelFashionController::OnOpenWindow(const Args&) {
    ClientMgr::Instance().IsStartPlay = true;
    HotelWorldGuideManager::Instance().CheckGuide(HotelWorldGuideStepEnum::FirstIntoFashion, 0);
    // If the window is opened again before it was closed, it stops here, since a second push would
    // leave one bar behind after the single pop on closing.
    if (std::exchange(_holdsCurrencyBar, true)) return;
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::Diamond,
                         .LayoutSortingOrder = GetComponent<Canvas>()->Order() + 1,
                         .CurrencyPadding = LayoutGroup::Edges{.Left = 120, .Top = 15},
                         .CurrencyChildAlignment = Vec2(0, 1)},
                        false, true, -1);
}

// Set anew on each tick, so the bar follows changes in the length of the list.
void HotelFashionController::Tick(float) { _list->VerticalBar->Host().SetActive(_list->Hidden().Y > 0); }

void HotelFashionController::OnCloseWindow(bool destroy) {
    // A close without an open before it, or a second close, finds the flag false and neither pops
    // a bar nor touches IsStartPlay.
    if (std::exchange(_holdsCurrencyBar, false)) {
        CurrencyUtils::Pop(-1);
        // The wardrobe may refuse this, and then IsStartPlay stays true after the window has gone.
        if (HotelFashionModel::Instance().CanCloseStartPlay()) ClientMgr::Instance().IsStartPlay = false;
    }
    if (destroy) Ferrunkit::Asset::ResourcesManager::Instance().ReleaseRes("UI/" + WindowName, true);
}

void HotelFashionController::OnClickClose() {
    PlayCancelSound();
    CloseWindowWithinUIMgr(true);
    // The employees on the map are reset after the window has been told to close. Without a map
    // there is nothing to reset.
    if (auto map = ClientMgr::Instance().MapBaseController) map->ReSetEmployees(false);
}

void HotelFashionController::OnDestroy() {
    UIWindow::OnDestroy();
    // The check keeps the teardown from creating the manager just to release it.
    if (FashionOssaManager::HasInstance()) FashionOssaManager::Instance().Release();
}

// --- Figures --------------------------------------------------------------------------------------------------------

Ref<FittingStand> HotelFashionController::StandOf(EmployeeType type) const {
    // A negative type becomes a huge number in the cast, so the one comparison rejects values on
    // both sides of the range. Callers must be ready for null.
    return size_t(type) < _columns.size() ? _columns[size_t(type)].Stand : nullptr;
}

void HotelFashionController::OnDress(const BaseEvent& event) {
    if (auto stand = StandOf(event.Get<EmployeeType>(0))) stand->Dress(event.Get<int>(1));
}

// --- For guides -----------------------------------------------------------------------------------------------------

Ref<Node> HotelFashionController::GetFashion(EmployeeType type) const {
    auto stand = StandOf(type);
    return stand ? Ref<Node>(stand->Host()) : nullptr;
}

Ref<HotelFashionItem> HotelFashionController::FindCard(const Delegate<bool(int id)>& fits) const {
    for (const Column& column : _columns) {
        for (auto& card : column.Cards) {
            if (fits(card->GetCfg()->Id)) return card;
        }
    }
    return nullptr;
}

Ref<Node> HotelFashionController::GetFashionListRectTransform(int& id) const {
    auto& wardrobe = HotelFashionModel::Instance();
    // Two passes make the preference: the first accepts lacking outfits with a price, the second
    // any lacking one. If 7 has no price, 9 costs 50 and both are lacking, 9 wins even when 7 is
    // shown above it.
    auto isLacking = [&](int outfit) { return !wardrobe.IsOwned(outfit) && !wardrobe.CanTry(outfit); };
    auto card = FindCard([&](int outfit) { return isLacking(outfit) && wardrobe.GetConfig(outfit)->Price > 0; });
    if (!card) card = FindCard(isLacking);
    id = card ? card->GetCfg()->Id : 0;
    return card ? Ref<Node>(card->Host()) : _list->Viewport;
}

Ref<Node> HotelFashionController::GetFashionItemRectTransform(int id) const {
    auto card = FindCard([id](int outfit) { return outfit == id; });
    // The fallback writes the id of its substitute into this method's own copy, so the caller
    // doesn't learn that another card was chosen.
    return card ? Ref<Node>(card->Host()) : GetFashionListRectTransform(id);
}

Ref<HotelFashionItem> HotelFashionController::GetFirstFashionCanTry() const {
    return FindCard([](int outfit) { return HotelFashionModel::Instance().CanTry(outfit); });
}

void HotelFashionController::ListRollToItem(int id) {
    constexpr float rowHeight = 283;
    constexpr int rowsInView = 3;
    auto card = FindCard([id](int outfit) { return outfit == id; });
    if (!card) return;
    int row = int(card->Host().Index());
    // Rows beyond the first three are held back so that the view doesn't run past the end. With a
    // maximum count of 10, row 8 becomes 7, and the content moves by 7 * 283 = 1981 times its
    // scale.
    if (row >= rowsInView) row = std::min(row, HotelFashionModel::Instance().GetMaxCount() - rowsInView);
    // Movement still under way is stopped first, or it could carry the list away from the new
    // position.
    _list->Stop();
    _list->Content->SetAnchoredPosition({0, rowHeight * float(row) * _list->Content->LocalScale().Y});
}

void HotelFashionController::ListRollToTop() {
    // Goes by the first card of the first column that has any; with no cards at all the list stays
    // where it is.
    if (auto first = FindCard([](int) { return true; })) ListRollToItem(first->GetCfg()->Id);
}
