/*
 * Runs the main window of the event: the tree and its upgrades, the guest, the token counter and
 * the ways to the exchange, the bundles and the next level. Bind finds the nodes, Show fills them
 * and takes over the currency bar, the flight targets and the music, and OnCloseWindow gives these
 * back. An upgrade is paid in full by Model::UpgradeTree before anything moves; PresentUpgrade
 * then only plays it out, behind a mask. The Refresh methods read the model anew, so they can be
 * called at any point, in whatever order suits the show.
 */
#include "events/giftdrop/UIMain.h"

#include <algorithm>

#include "config/world/WorldConfigModel.h"
#include "events/common/views/CommonWindows.h"
#include "events/giftdrop/CurrencyTag.h"
#include "events/giftdrop/ItemCells.h"
#include "events/giftdrop/Model.h"
#include "events/giftdrop/UIExchange.h"
#include "events/giftdrop/UIGiftBag.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/customguests/UIGuestReward.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/levelend/ListGiftBagController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/OssaController.h"
#include "ui/figures/RandomPoses.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace ChristmasCarnival {

WINDOW_CLASS_AT(UIMain, UIMain::Path)

static Tween PopUp(Node& bubble) {
    constexpr float popSeconds = 0.1f, staySeconds = 3;
    // Without this, a second tap would leave two sequences pulling at the same scale.
    Tween::KillAll(bubble);
    Tween show = Tween::Sequence().SetOwner(bubble);
    return show.Append(Tween::Scale(bubble, 1, popSeconds))
        .Wait(staySeconds)
        .Append(Tween::Scale(bubble, 0, popSeconds));
}

// Switching off first matters: an effect that is already active would not start again from being
// set active.
static void Replay(Node& effect) {
    effect.SetActive(false);
    effect.SetActive(true);
}

// Takes the items by value, because the routine outlives the call and a reference could dangle
// after the first wait.
static Routine ShowTreeRewards(Rewards::Items items) {
    using Module::CustomGuest::UIGuestReward;
    if (items.empty()) co_return;
    std::vector<int> ids, counts;
    for (auto [id, count] : items) {
        ids.push_back(id);
        counts.push_back(count);
    }
    auto chest = ListGiftBagController::Open(ids, counts, ChestType(1));
    // The captured reference turns null once the chest is gone, and that ends the wait.
    co_await Until([chest] { return !chest; });

    // Compares the type of each id, not the id itself, and presents only the first guest found.
    auto guest = std::ranges::find(ids, eBoosterType::CustomGuest, &HotelItemModel::GetItemTypeById);
    if (guest == ids.end()) co_return;
    UIGuestReward::ShowGuestReward(HotelItemModel::GetItemConfigByID(*guest)->SubId);
    co_await Until([] { return !UIGuestReward::Instance(); });
}

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open(bool pop) {
    Model& model = Model::Instance();
    // Keeps a second copy of the window from opening, and opens none when the activity is not
    // active.
    if (Get() || !model.IsActivityActive()) return;
    model.Open<UIMain>(Path, UIWindowType::Fixed);
    // Only an opening by itself marks the day; one by the player's hand does not.
    if (pop) Activity::OnceADay(model.GetData().LastAutoOpenTime).Mark();
    model.Report(Activity::OpsAction::Play);
    Model::SendUIShowBI("main");
}

Ref<UIMain> UIMain::Get() { return UIManager::Instance().GetUIWindow<UIMain>(Path); }
Ref<Node> UIMain::ActivityCurrencyIconRect() const { return _tokens->GetImageRectTransform(); }
void UIMain::UpdateCurrencyTagNumber() { _tokens->UpdateNumber(); }

// --- Its life -------------------------------------------------------------------------------------------------------

void UIMain::Bind() {
    _tree = FindObj("Root/MidGpurp/Tree");
    _guest = FindObj("Root/MidGpurp/Player");
    _buttons = FindObj("Root/ButtonGroup");
    // The level-up button is looked up under the tree and the token tag under the buttons, so
    // those two nodes have to be found first.
    _levelUp = _tree->Find("ButtonGroup/LevelUpButton");
    _tokens = _buttons->Find("UICurrencyGroup/Root/ActivityTokenButton")->Add<CurrencyTag>();
    _buttons->Get<Label>("StartButton/LevelText")->SetText(std::to_string(ClientMgr::Instance().CurLevel()));

    OnClick("Root/ButtonGroup/CloseButton", {this, &UIMain::OnClose});
    OnClick("Root/ButtonGroup/StartButton", {this, &UIMain::OnStartBtnClick});
    OnButton("Root/ButtonGroup/HelpButton", [this] { Activity::HelpWindow::Open(_model, "EventXmas2022/UIHelp"); });
    OnButton("Root/ButtonGroup/BundleButton", &UIGiftBag::Open);
    OnButton("Root/MidGpurp/Tree/Button", {this, &UIMain::ShowTreeTip});
    OnButton("Root/MidGpurp/Tree/ButtonGroup/LevelUpButton", {this, &UIMain::OnLevelUp});
    OnButton("Root/MidGpurp/Tree/ButtonGroup/ExchangeButton", &UIExchange::Open);
    OnButton("Root/MidGpurp/Player/Button", {this, &UIMain::ShowGuestTip});
}

void UIMain::Show(const Args&) {
    HotelWorldGuideManager::Instance().SaveStep(Model::NoticeGuide);
    // The owner is the key by which OnCloseWindow takes this entry back.
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::None, .Owner = this});
    RefreshButtons();
    RefreshTree();
    RefreshGuest();
    RefreshTokens();
    ScheduleGuestTip();
    KeepPosing(_guest->Find("Base/Man11/Root")->GetOrAdd<OssaController>(),
               List<std::string>{"talk", "idle", "happy", "signal", "photo_pose"});
    // While the window is open, flying rewards ask it where to land. The captured reference is
    // tested, so a late question gets no position instead of reaching a dead window.
    EffectManager::Instance().SetInjectFlyDestFunc(
        [window = Ref(this)](int itemId) { return window ? std::optional(window->GetFlyPos(itemId)) : std::nullopt; });
    AudioManager::PlayMusic("bg_Xmas/bg_Christmas");
}

void UIMain::Tick(float seconds) {
    EventWindow::Tick(seconds);
    Node& bundles = *_buttons->Find("BundleButton");
    bundles.SetActive(_model.GetActivityLeftTime() > 0);
    // Copies the window's own timer text, so the two cannot disagree.
    bundles.Get<Label>("TimeGroup/Text")->SetText(_buttons->Get<Label>("Timer/TimerText")->Text());
}

void UIMain::OnClose() {
    PlayCancelSound();
    DismissNow();
}

void UIMain::OnCloseWindow(bool) {
    CurrencyUtils::TakeBack(this);
    EffectManager::Instance().ClearInjectFlyDestFunc();
    // Without a map there is no home music to return to, and the music is left as it is.
    if (auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId())) {
        AudioManager::PlayMusic(map->HomeMusic);
    }
    Model::ReleaseRes();
}

void UIMain::OnStartBtnClick() {
    PlayClickSound();
    DismissNow();
    LevelObjWindow::TryOpen(UIWindowType::Fixed);
}

// Later tests override earlier ones: the close button is the default, boosters go to the start
// button, and diamonds, coins and tokens go to their counters.
Vec2 UIMain::GetFlyPos(int itemId) const {
    using enum eBoosterType;
    eBoosterType type = HotelItemModel::GetItemTypeById(itemId);
    auto counters = _buttons->Get<UICurrencyController>("UICurrencyGroup");
    bool isBooster =
        (type >= MoveSpeedAddition && type <= FinishNow) || (type >= InfinityFlyShoes && type <= InfinityDoublecoins);
    Ref<Node> place = _buttons->Find(isBooster ? "StartButton" : "CloseButton");
    if (type == Diamond) place = counters->GetIconTransform(TopCurrencyType::Diamond);
    if (type == Coin || type == AutoConvertCoin) place = counters->GetIconTransform(TopCurrencyType::Coin);
    if (type == XmasCanivalToken) place = ActivityCurrencyIconRect();
    return place->Position().Flat();
}

// --- What it shows --------------------------------------------------------------------------------------------------

bool UIMain::HasGuest() const { return _model.GetTreeLevel() >= Model::GetConfig()->GetCharacterTreeLevel; }

void UIMain::RefreshButtons() {
    _tree->Find("ButtonGroup/ExchangeButton")
        ->SetActive(_model.GetTreeLevel() >= Model::GetConfig()->OpenExchangeTreeLevel);
    auto next = _model.NextTreeLevel();
    _levelUp->SetActive(bool(next));
    // At the top there is no next row, so the button is hidden and its texts are left alone.
    if (!next) return;
    // The label names the level the tree has now, while the price and icon below it belong to the
    // next one.
    _levelUp->Get<Label>("Text")->SetText(Format("Lv.{0}", _model.GetTreeLevel()));
    _levelUp->Get<Label>("Icon/CountText")->SetText(Format("x{0}", next->UnlockCostCount));
    _levelUp->Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(next->UnlockCostItem));
}

// A table with more levels than there are pictures stays at the last one.
void UIMain::RefreshTree() {
    Node& stages = *_tree->Find("Stages");
    // With five pictures, level 3 shows the third and level 7 the fifth.
    size_t shown = std::min(size_t(_model.GetTreeLevel()), stages.ChildCount());
    for (size_t i = 0; i < stages.ChildCount(); ++i) stages.Child(i).SetActive(i + 1 == shown);
}

void UIMain::RefreshGuest() {
    _guest->Get<Label>("Base/Text")
        ->SetText(Localized(HasGuest() ? "UI_Christmas_Guest_Unlock" : "UI_Christmas_Guest_Lock"));
}

void UIMain::RefreshTokens() {
    // The top level has no next row, so the tag keeps the item that the last upgrade cost.
    auto level = _model.IsTreeTopLevel() ? Model::GetTreeConfigByLevel(_model.GetTreeLevel()) : _model.NextTreeLevel();
    if (level) _tokens->SetItemID(level->UnlockCostItem);
}

void UIMain::ShowGuestTip() {
    Node& bubble = *_guest->Find("Tips");
    bubble.Get<Label>("Text")->SetText(
        Localized(HasGuest() ? "UI_Christmas_GuestNotice2" : "UI_Christmas_GuestNotice1"));
    // This tip and ScheduleGuestTip call each other in turn: the bubble takes 3.2 seconds, and the
    // next one comes 15 seconds after it.
    PopUp(bubble).OnComplete({this, &UIMain::ScheduleGuestTip});
}

void UIMain::ScheduleGuestTip() {
    constexpr float seconds = 15;
    // A tap on the guest also leads here while a tip may be pending, so the old timer goes first
    // and only one is left.
    _nextGuestTip.Kill();
    _nextGuestTip = Tween::Call(seconds, {this, &UIMain::ShowGuestTip}).SetOwner(this);
}

void UIMain::ShowTreeTip() {
    auto next = _model.NextTreeLevel();
    if (!next) return;
    ShowItems(*_tree->Find("Tips/Items"), Rewards::Of(next->RewardItems, next->RewardCounts));
    PopUp(*_tree->Find("Tips"));
}

// --- The tree grows -------------------------------------------------------------------------------------------------

void UIMain::OnLevelUp() {
    // The level is raised and the rewards are granted inside this call; the routine below changes
    // nothing but the view.
    auto rewards = _model.UpgradeTree();
    if (!rewards) return TellWhatIsMissing();
    StartRoutine(PresentUpgrade(*rewards));
}

void UIMain::TellWhatIsMissing() {
    // UpgradeTree gives no reason for its refusal, so the cases are told apart here, with the end
    // of the event before a lack of tokens.
    if (!_model.IsActivityOpened()) {
        return CommonUtils::OpenCommonConfirmWindow(
            {.TitleString = Localized("UI_event_valentine_end"), .DescString = "UI_Christmas_Showtime"});
    }
    if (_model.IsTreeTopLevel()) return;
    // With a price of 10, 7 owned and the tree at level 3, the text is given 3 and 4. The confirm
    // button leads to the next level to play.
    CommonUtils::OpenCommonConfirmWindow(
        {.TitleString = Localized("UI_Christmas_NoSocks_Title"),
         .DescString =
             Localized("UI_Christmas_NoSocks_Desc", _model.GetLeftCountLevelUpTree(), _model.GetTreeLevel() + 1),
         .OKCallback = {this, &UIMain::OnStartBtnClick},
         .OKButtonText = Localized("UI_Christmas_NoSocks_Enter")});
}

// All is paid by now.
Routine UIMain::PresentUpgrade(Rewards::Items rewards) {
    constexpr float flightSeconds = 1, growSeconds = 0.7f;
    // The tree has already been raised, so its current row is the one just paid for, and its price
    // is what flies.
    auto level = Model::GetTreeConfigByLevel(_model.GetTreeLevel());
    // The mask stays on until the last step, so no other upgrade can begin while this one is being
    // shown.
    EnableMask(true);
    EffectManager::Instance().FlyRewards(level->UnlockCostItem, level->UnlockCostCount,
                                         ActivityCurrencyIconRect()->Position().Flat(),
                                         _levelUp->Find("Icon")->Position().Flat(), flightSeconds);
    RefreshTokens();
    co_await Seconds(flightSeconds);

    Replay(*_tree->Find("vfx_Upgrade"));
    // The picture changes only after the tokens have landed and the effect has begun.
    RefreshTree();
    co_await Seconds(growSeconds);

    // Left until now so that the button keeps its old level and price while the tokens fly into
    // it.
    RefreshButtons();
    co_await ShowTreeRewards(std::move(rewards));
    // Tests for equality, unlike HasGuest, so the effect plays on the one upgrade that reaches the
    // guest's level and not on later ones.
    if (_model.GetTreeLevel() == Model::GetConfig()->GetCharacterTreeLevel) Replay(*_guest->Find("vfx_Unlock"));
    RefreshGuest();
    EnableMask(false);
}

}  // namespace ChristmasCarnival
