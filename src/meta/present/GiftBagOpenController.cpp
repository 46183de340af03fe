/*
 * Plays a chest that opens, lays out its rewards and, at a tap, lets them fly to their places on
 * the screen. OnOpenWindow resets the window and prepares _details; an event in the chest's clip
 * then calls OpenBox, which makes the cells and later allows the tap. _cells and _details run in
 * parallel by index, while _rewards holds the sums that an advert pays a second time. The window
 * can be opened anew while an earlier closing still runs, so each opening has a number. The
 * rewards are taken to be in the wallet already; this code adds to it only for an advert.
 */
#include "meta/present/GiftBagOpenController.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/DebtsModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(GiftGroupController)
WINDOW_CLASS_AT(GiftBagOpenController, UINameConst::GiftBagWindow)

static constexpr const char* s_chestNames[] = {"Green", "Blue", "Red", "Purple"};

static UIChestItemType CellOf(int itemId) {
    eBoosterType kind = HotelItemModel::GetItemTypeById(itemId);
    // Portraits and frames get cells of their own; all other kinds, fragments included, are
    // Normal.
    return kind == eBoosterType::Portrait        ? UIChestItemType::Portrait
           : kind == eBoosterType::PortraitFrame ? UIChestItemType::PortraitFrame
                                                 : UIChestItemType::Normal;
}

static bool IsFragment(int itemId) { return HotelItemModel::GetItemTypeById(itemId) == eBoosterType::ItemFragments; }

// --- Opening --------------------------------------------------------------------------------------------------------

void GiftBagOpenController::Open(ChestType chest, const std::vector<int>& items, const std::vector<int>& itemsCount,
                                 Action onClose, const std::string& tipContent) {
    Items rewards;
    // Repeated ids are added up and the longer list is cut: items 5, 5, 7 with counts 1, 2 give
    // three of item 5 and nothing of 7.
    for (size_t i = 0; i < std::min(items.size(), itemsCount.size()); ++i) rewards[items[i]] += itemsCount[i];
    auto window = UIManager::Instance().OpenWindow<GiftBagOpenController>(
        UINameConst::GiftBagWindow, UIWindowType::PopupTip, {rewards, chest, std::move(onClose)});
    // Comes after the opening, because OnOpenWindow hides the tip.
    if (window) window->ShowTip(tipContent);
}

SpritePtr GiftBagOpenController::GetChestSprite(ChestType chest) {
    // The sprites count from 1, so the chest with value 0 uses common_reward_box_1.
    return HotelUtils::GetCommonSprite("common_reward_box_" + std::to_string(int(chest) + 1));
}

void GiftBagOpenController::PrivateAwake() {
    _animator = Host().Get<Animator>();
    _rewardGroup = FindObj("RewardGroup");
    _headTitle = FindObj("TitleGroup");
    _titleText = GetItem<Label>("TitleGroup/TapToOpen");
    _tip = FindObj("Tip");
    _tapToOpen = FindObj("TapToOpen");
    _tapToOpenBg = FindObj("TapToOpenBG");
    _adButton = BindClick("AdButton", {this, [this](Node&) { ClickOnRv(); }});
    // Closing fades this tint to zero; the value kept here restores it at the next opening.
    _shade = Host().Get<Graphic>()->Tint.A;
    PaneloClickListener::Get(Host()).onClick = {this, [this](Node&) { OnClickClose(false); }};
}

void GiftBagOpenController::OnOpenWindow(const Args& args) {
    // Whoever opened it before gets what was promised, even if the player never saw it closed; and may open it again.
    Hold promised([earlier = std::exchange(_endAction, nullptr)] { Guarded("the end of a reward", earlier); });
    // Finish remembers the number it was started with. Raising it here keeps the end of an earlier
    // closing from shutting the chest that opens now.
    ++_opening;
    StopRoutines();
    _canClose = _isClosing = _hasFragment = _isLevelProgress = false;
    _cells.clear();
    _rewardGroup->DestroyChildren();
    for (auto& hidden : {_headTitle, _adButton, _tip}) hidden->SetActive(false);
    for (auto& shown : {_tapToOpen, _tapToOpenBg}) shown->SetActive(true);
    // A fade from the last closing may still run and would take the restored shade away again.
    Tween::KillAll(*Host().Get<Graphic>());
    Host().Get<Graphic>()->SetAlpha(_shade);

    // The first argument comes in one of two forms, a list of details or a map of counts. The
    // details are tried first; when there are none, they are made from the map.
    std::vector<UIChestItemDetail> details = args.Get<std::vector<UIChestItemDetail>>(0);
    _rewards = args.Get<Items>(0);
    if (details.empty()) {
        for (auto& [id, count] : _rewards) details.push_back({id, count, CellOf(id)});
    } else {
        for (auto& detail : details) {
            if (detail.Type == UIChestItemType::Growth) continue;  // only shown: an advert mustn't pay it
            // The type follows from the item, whatever the caller put there. Growth is the
            // exception and was passed over above.
            detail.Type = CellOf(detail.ItemId);
            _rewards[detail.ItemId] += detail.ItemCount;
        }
    }
    Vec2* targets[] = {&_coinTarget, &_diamondTarget, &_energyTarget, &_itemTarget};
    // Arguments 3 to 6 are the places for coins, diamonds, energy and all else, in the order of
    // the list above.
    for (size_t i = 0; i < 4; ++i) *targets[i] = args.Get<Vec3>(3 + i).Flat();
    _endAction = args.Get<Action>(2);
    // The end action is already stored, so closing an empty chest still tells it, through
    // OnCloseWindow.
    if (details.empty()) return CloseWindowWithinUIMgr(true);

    InitItemDetails(details);
    AudioManager::PlaySound("sfx_ui_Common_Open_Box");
    PlayBox(args.Get<ChestType>(1, ChestType::Red));
}

// Other windows may sweep the chest away before its tap. Its end is told in the next frame: it may open a chest again.
void GiftBagOpenController::OnCloseWindow(bool) {
    // After a tap OnClickClose has already taken the action, so it isn't told a second time here.
    if (_endAction) Tween::Call(0, std::exchange(_endAction, nullptr));
}

// Fragments of one kind come together, behind all else.
void GiftBagOpenController::InitItemDetails(const std::vector<UIChestItemDetail>& details) {
    _details.clear();
    for (auto& detail : details) {
        if (!IsFragment(detail.ItemId)) _details.push_back(detail);
    }
    // Must be read before the fragments are appended: at this point the list is shorter than the
    // input just when some were left out.
    _hasFragment = _details.size() < details.size();
    auto firstFragment = ptrdiff_t(_details.size());
    for (auto& detail : details) {
        if (!IsFragment(detail.ItemId)) continue;
        // The search starts behind the other items. A list of 3 fragments, 10 coins and 2 more of
        // the same fragment becomes 10 coins and 5 fragments.
        auto same = std::find_if(_details.begin() + firstFragment, _details.end(),
                                 [&](auto& one) { return one.ItemId == detail.ItemId; });
        if (same == _details.end()) {
            _details.push_back(detail);
        } else {
            same->ItemCount += detail.ItemCount;
        }
    }
}

void GiftBagOpenController::PlayBox(ChestType chest) {
    // The cast turns a negative value into a very large one, so this one test catches both ends of
    // the range.
    if (size_t(chest) >= std::size(s_chestNames)) chest = ChestType::Red;
    for (const char* name : s_chestNames) {
        FindObj(std::string("BoxGroup/Box") + name)->SetActive(name == s_chestNames[size_t(chest)]);
    }
    _animator->Play(std::string("ClaimReward_") + s_chestNames[size_t(chest)] + "_appear");
}

void GiftBagOpenController::OnClipEvent(const std::string& function, const std::string&) {
    // The clip decides when the rewards come out; its other events are ignored.
    if (function != "BoxBlueFinish" && function != "BoxPurpleFinish") return;
    OpenBox();
    StartRoutine(CheckGuide());
}

// --- The rewards are seen -------------------------------------------------------------------------------------------

void GiftBagOpenController::OpenBox() {
    // Makes one cell for each detail, in the same order. OnGetRvReward and OnClickClose find the
    // detail of a cell by its index, so neither list may be sorted or shortened on its own
    // afterwards.
    for (auto& detail : _details) {
        switch (detail.Type) {
            case UIChestItemType::Portrait:
            case UIChestItemType::PortraitFrame:
                _cells.push_back(ChestItemController::CreatePortrait(detail.ItemId, *_rewardGroup));
                break;
            case UIChestItemType::Growth:
                _cells.push_back(
                    ChestItemController::CreateStamp(detail.ItemId, detail.ItemCount, *_rewardGroup, detail.Status));
                break;
            default: _cells.push_back(ChestItemController::Create(detail.ItemId, detail.ItemCount, *_rewardGroup));
        }
        // The cell has read the balance already.
        if (IsFragment(detail.ItemId)) HotelItemModel::Instance().ProcessFragmentsComposite(detail.ItemId);
    }
    ShowTitle();
    // Fragments need time to turn and fill, so the tap waits for their animation. The delay is a
    // second way out: after six seconds the chest can be closed even if a cell still reports that
    // it appears. Without fragments the tap is allowed at once.
    if (_hasFragment) {
        constexpr float longest = 6;
        StartRoutine(CheckChestAnimation());
        StartRoutine(CommonUtils::DelayWork(longest, {this, &GiftBagOpenController::Unlock}));
    } else {
        Unlock();
    }
}

void GiftBagOpenController::ShowTitle() {
    for (auto [type, term] : {std::pair(UIChestItemType::Portrait, "UI_portrait_new_desc"),
                              std::pair(UIChestItemType::PortraitFrame, "UI_bp_rank_3")}) {
        // The title belongs to a chest that holds nothing but portraits, or nothing but frames; a
        // mixed one goes without.
        if (!std::ranges::all_of(_details, [&](auto& detail) { return detail.Type == type; })) continue;
        SetTerm(*_titleText, term);
        _headTitle->SetActive(true);
    }
}

void GiftBagOpenController::ShowTip(const std::string& text) {
    _tip->SetActive(!text.empty());
    if (text.empty()) return;
    HotelFashionModel::Instance().CreateCurCharacter(EmployeeType::WAITER, _tip->Find("PlayerMask"), "idle");
    _tip->Get<Label>("Content/Text")->SetText(text);
}

void GiftBagOpenController::Unlock() {
    // Both the animation check and the six seconds' delay end here, and the later one may come
    // after the tap. It must not allow a second closing.
    if (!_isClosing) _canClose = true;
}

Routine GiftBagOpenController::CheckChestAnimation() {
    auto appears = [](auto& cell) { return cell && cell->AnimationIn(); };
    while (std::ranges::any_of(_cells, appears)) co_await NextFrame();
    co_await EndOfFrame();
    Unlock();
}

void GiftBagOpenController::OfferBoosterGuides(Node& chest) {
    using enum HotelWorldGuideStepEnum;
    for (auto step : {Booster601, Booster602, Booster603, Booster604, Booster605}) {
        HotelWorldGuideManager::Instance().CheckGuide(step, ClientMgr::Instance().CurLevelId(), chest);
    }
}

Routine GiftBagOpenController::CheckGuide() {
    co_await EndOfFrame();
    OfferBoosterGuides(Host());
    co_await EndOfFrame();
    co_await EndOfFrame();
    // Asked after the guides had their chance to start, because a running guide suppresses the
    // offer. The tap may have come during these frames too, hence the test for closing below.
    bool isOffered = AdLogicManager::Instance().ShouldShowRV(eAdReward::LevelProgressReward, true) &&
                     !HotelWorldGuideManager::Instance().IsRunning() && _isLevelProgress;
    _adButton->SetActive(isOffered && !_isClosing);
}

Ref<Node> GiftBagOpenController::GetRectByItemID(int itemId) const {
    auto cell = std::ranges::find_if(_cells, [&](auto& one) { return one && one->ItemId == itemId; });
    return cell == _cells.end() ? nullptr : Ref<Node>((*cell)->Host());
}

// --- An advert doubles them -----------------------------------------------------------------------------------------

void GiftBagOpenController::SetIsLevelProgress(bool isLevelProgress, int debtsOrigin, int debtsTotal) {
    // Call this after the window has opened, since OnOpenWindow clears the flag, and before
    // CheckGuide decides about the button.
    _isLevelProgress = isLevelProgress;
    _debtsOrigin = debtsOrigin;
    _debtsTotal = debtsTotal;
}

// Of a piece of furniture there is only one, too.
static bool CanDouble(int itemId) {
    return CellOf(itemId) == UIChestItemType::Normal &&
           HotelItemModel::GetItemTypeById(itemId) != eBoosterType::Furniture;
}

static void GrantOnceMore(const GiftBagOpenController::Items& rewards, int debtsOrigin, int debtsTotal,
                          bool withEvent) {
    HotelItemModel& wallet = HotelItemModel::Instance();
    for (auto& [id, count] : rewards) {
        if (!CanDouble(id)) continue;
        // Diamonds that came with debts are entered as debts once more, with the same origin and
        // total, before they reach the wallet.
        bool isPaidFor = HotelItemModel::GetItemTypeById(id) == eBoosterType::Diamond && debtsTotal > 0;
        if (isPaidFor) Debts::Model::Instance().AddDebts(debtsOrigin, debtsTotal);
        // The caller asks for the event when the chest is no longer on show. While it is, the
        // change is announced when the rewards land.
        wallet.AddItem(id, count, ItemChangeReason::LevelpackRv, withEvent);
        if (IsFragment(id)) wallet.ProcessFragmentsComposite(id);
    }
}

// What was watched is paid, also when the chest has gone meanwhile.
void GiftBagOpenController::ClickOnRv() {
    auto& adverts = AdLogicManager::Instance();
    if (!_isLevelProgress || !_adButton->IsOn()) return;
    if (!adverts.ShouldShowRV(eAdReward::LevelProgressReward, true)) return;
    // The rewards and debts are copied, so the answer pays what was on offer at the tap even if
    // the window has been closed and destroyed by then.
    auto answer = [chest = Ref(this), rewards = _rewards, origin = _debtsOrigin, total = _debtsTotal](bool watched,
                                                                                                      auto&) {
        bool isShown = chest && chest->IsOpen() && !chest->_isClosing;
        if (watched) GrantOnceMore(rewards, origin, total, !isShown);
        if (watched && isShown) chest->OnGetRvReward();
    };
    adverts.TryShowRewardedVideo(eAdReward::LevelProgressReward, answer);
}

void GiftBagOpenController::OnGetRvReward() {
    _adButton->SetActive(false);
    for (auto& [id, count] : _rewards) {
        if (!CanDouble(id)) continue;
        auto detail = std::ranges::find(_details, id, &UIChestItemDetail::ItemId);
        // The sum for an id goes to its first detail. With coins listed as 10 and 20, _rewards
        // holds 30 and the first becomes 40, so 60 are shown, twice the original. _rewards itself
        // stays as it was.
        if (detail != _details.end() && detail->Type == UIChestItemType::Normal) detail->ItemCount += count;
    }
    for (size_t i = 0; i < _cells.size(); ++i) {
        // Portraits and stamps have no bound parts to update, so they are passed over.
        if (_details[i].Type == UIChestItemType::Normal) {
            _cells[i]->UpdateItemNum(_details[i].ItemId, _details[i].ItemCount);
        }
    }
}

// --- Closing --------------------------------------------------------------------------------------------------------

void GiftBagOpenController::OnClickClose(bool withGuideCheck) {
    // Taking the permission away in the same step makes a second tap do nothing. Before Unlock the
    // tap is refused as well.
    if (!std::exchange(_canClose, false)) return;
    _isClosing = true;
    _adButton->SetActive(false);
    std::vector<int> fragments;
    for (size_t i = 0; i < _cells.size(); ++i) {
        if (!_cells[i]) continue;
        if (IsFragment(_details[i].ItemId)) fragments.push_back(_details[i].ItemId);
        // The place is read while the cell is still on; the flight then starts where the cell was
        // seen.
        Vec2 from = _cells[i]->Host().Position().Flat();
        _cells[i]->Host().SetActive(false);
        if (_details[i].Type == UIChestItemType::Growth) {
            FlyStamp(_details[i], from);
        } else {
            FlyReward(_details[i], *_cells[i], from);
        }
    }
    _tapToOpen->SetActive(false);
    _tapToOpenBg->SetActive(false);
    _tip->SetActive(false);
    _animator->Play("close");
    Tween::Fade(*Host().Get<Graphic>(), 0, 0.2f);
    // Started apart from the window, so the end is told even if the window goes within the second
    // that Finish waits. The action is moved out here, which keeps OnCloseWindow from telling it
    // too.
    Routines::Start(Finish(this, _opening, std::exchange(_endAction, nullptr), fragments, withGuideCheck));
}

void GiftBagOpenController::FlyStamp(const UIChestItemDetail& detail, Vec2 from) {
    auto stamp = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/Growth/StampEff");
    // When no place for growth is registered, the stamp flies to the zero point.
    Vec2 to = FlyPlaces::Find(FlyPlaces::Growth).value_or(Vec2());
    auto flight = EffectManager::Instance().FlyObject(stamp, HotelItemModel::GetItemSprite(detail.ItemId), from, to,
                                                      1.2f, nullptr, {.Scale = 0.4f});
    if (!flight) return;
    Node& flying = flight->Host();
    flying.SetLocalScale(0.4f);
    flying.Find("can")->SetActive(detail.Status == 1);
    flying.Find("cant")->SetActive(detail.Status == 2);
}

void GiftBagOpenController::FlyReward(const UIChestItemDetail& detail, const ChestItemController& cell, Vec2 from) {
    int id = detail.ItemId, flown = id, count = detail.ItemCount;
    Action land = [=] {
        // The balance is read when the flight lands, not when it starts, so listeners get the
        // number of that moment.
        CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, id, HotelItemModel::Instance().ItemNumber(id), 0);
    };
    Vec2 to = _itemTarget;
    switch (HotelItemModel::GetItemTypeById(id)) {
        case eBoosterType::Diamond: to = _diamondTarget; break;
        case eBoosterType::Coin:
        case eBoosterType::AutoConvertCoin: to = _coinTarget; break;
        case eBoosterType::Energy:
        case eBoosterType::EnergyInfinite:
        case eBoosterType::EnergyUpperLimit: to = _energyTarget; break;
        case eBoosterType::ItemFragments:
            // Fragments fly as what they have become: 22 with 10 to a set fly as 2 whole items,
            // while fewer than a set fly as themselves. The landing still announces the fragment's
            // own id.
            flown = cell.GetItemIdComposited();
            count = cell.GetItemCountComposited();
            [[fallthrough]];
        default: return void(EffectManager::Instance().FlyRewards(flown, count, from, to, 0.6f, land));
    }
    // The currencies and energy announce their change through HotelUtils instead of the event
    // prepared above.
    land = [=] { HotelUtils::SendItemChangeEventOnFlyEnd(id); };
    EffectManager::Instance().FlyRewards(flown, count, from, to, 0.6f, land);
}

// The arguments are taken by value because the routine outlives the call, and perhaps the window.
Routine GiftBagOpenController::Finish(Ref<GiftBagOpenController> window, int opening, Action onClose,
                                      std::vector<int> fragments, bool withGuideCheck) {
    co_await Seconds(1);
    Guarded("the end of a reward", onClose);
    for (int id : fragments) HotelItemModel::Instance().ProcessFragmentsComposite(id);
    // The end action may have opened the chest again with new rewards. Its number is higher then,
    // and the window is left to them.
    if (window && window->_opening == opening) window->CloseWindowWithinUIMgr(true);
    if (withGuideCheck) HotelWorldGuideManager::Instance().CheckContinue();
}

// --- The small one --------------------------------------------------------------------------------------------------

static Routine CloseSoon(Ref<GiftGroupController> window, Action onClosed) {
    UIRoot::Instance().EnableTouch(false);
    // Gives touch back even if the routine is dropped before the wait is over; otherwise the whole
    // screen would stay dead.
    Hold silence([] { UIRoot::Instance().EnableTouch(true); });
    co_await Seconds(1.3f);
    silence.Release();
    // The window may have gone during the wait; whoever asked is told all the same.
    if (window) window->CloseWindowWithinUIMgr(true);
    onClosed();
}

void GiftGroupController::Init(Action onClosed) { Routines::Start(CloseSoon(this, std::move(onClosed))); }
