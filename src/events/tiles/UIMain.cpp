/*
 * Draws the board of tiles and turns taps into calls on the Model, which keeps the tokens, tiles
 * and videos. Bind makes the tiles once, then Show picks the face-up preview or the real board,
 * and _isPreview decides from there which buttons show and whether a tile reacts. Shuffle ends the
 * preview. After that Uncover buys a tile: a token flies to it, the model takes the price and
 * grants, and the reward flies out after the opening.
 */
#include "events/tiles/UIMain.h"

#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "events/common/views/CommonWindows.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/queue/WorldCheckModel.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "services/store/window/UIStore.h"
#include "ui/common/BlockInput.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/texts/LocalizationManager.h"

namespace Thanksgiving {

// The routines wait for these times and don't ask an animation whether it has ended, so a longer
// clip needs a longer number here. TokenFlightSeconds is both the length of the flight and the
// wait for its landing.
constexpr float SecondsBeforeGuide = 0.5f, ShuffleSeconds = 3, TokenFlightSeconds = 0.8f, UncoverSeconds = 2.5f;
constexpr const char *TileGroup = "Root/MiddleGroup/CellGroup", *ShuffleGroup = "Root/MiddleGroup/CellGroupAnimation";
constexpr const char *BeginButton = "Root/BottomGroup/BeginButton", *GoButton = "Root/BottomGroup/GoButton";
constexpr const char *VideoButton = "Root/BottomGroup/VideoButton", *BottomText = "Root/BottomGroup/Content";

static bool IsFirstGuideDue() { return HotelWorldGuideManager::Instance().CanDoGuide(Model::Guide1, 0); }

WINDOW_CLASS_AT(UIMain, UIMain::Path)

UIMain::UIMain() : EventWindow(Model::Instance()), _model(Model::Instance()) {}

void UIMain::Open() {
    Model::Instance().Open<UIMain>(Path, UIWindowType::Normal);
    Model::Instance().Report(Activity::OpsAction::Play);
}

Ref<UIWindow> UIMain::Get() { return UIManager::Instance().GetOpenedWindowByPath(Path); }

void UIMain::Bind() {
    OnButton(BeginButton, [this] { StartRoutine(Shuffle()); });
    OnButton(GoButton, {this, &UIMain::OnClickGo});
    OnButton(VideoButton, {this, &UIMain::OnClickAdvert});
    OnClick("Root/GiftGroup", {this, &UIMain::OnClickGift});
    OnButton("Root/HelpButton",
             [this] { Activity::HelpWindow::Open(_model, "EventThanksGiving/ThanksGivingMainHelp"); });
    // ShowTile indexes _tiles, so they have to exist before Show draws the board.
    MakeTiles();
}

void UIMain::MakeTiles() {
    Node &group = *FindObj(TileGroup), &pattern = *group.Find("Cell");
    for (int index = 0; index < Model::CELL_COUNT; ++index) {
        Node& tile = pattern.CopyTo(group);
        // The button below is looked up by this name, so the copy is renamed first. Tile 7 answers
        // at Root/MiddleGroup/CellGroup/7/Root.
        tile.Name = std::to_string(index);
        OnButton(Format("{0}/{1}/Root", TileGroup, index), [this, index] { OnClickCell(index); });
        _tiles.push_back(tile);
    }
    // Hidden once the copies are made, or it would show as one more tile.
    pattern.SetActive(false);
}

void UIMain::Show(const Args&) {
    const Model::Base& config = *_model.GetConfig();
    // The exchange stands on the left so that the flag is cleared even when the guide is due too.
    // A later visit then gets the preview only while the first guide is still due.
    if (std::exchange(_model.IsFirstOpen, false) || IsFirstGuideDue()) {
        ShowAllRewardsForGuide();
    } else {
        ShowRealRewards();
    }
    GetItem<Label>("Root/Price/Text")->SetText(Localized("UI_ThanksGiving_price", config.TokenCost));
    FindObj(VideoButton)->Get<Label>("Gain/Count")->SetText(Format("+{0}", config.TokenFromAdOnce));
    ShowGift();
    OnUpdateTime();
    AddEvent(EventEnum::ChangeThanksgivingCurrency, {this, &UIMain::UpdateTokens});
}

void UIMain::OnClose() {
    PlayClickSound();
    Dismiss();
}

void UIMain::OnCloseWindow(bool) {
    // _itemToFly is set only while Uncover waits between the grant and the flight. When the window
    // closes in that gap, the reward is already the player's, so the item is announced here.
    if (_itemToFly) Rewards::Announce(std::exchange(_itemToFly, 0));
    _model.RefreshEntrances();
    WorldCheckModel::Instance().ContinueCheck();
}

// --- What it shows --------------------------------------------------------------------------------------------------

void UIMain::ShowGift() {
    Rows<Model::Bundle> bundles = _model.GetBundleStore();
    // Both emptiness checks protect the reads of the first bundle and its first count below.
    bool hasGift = !bundles.empty() && !bundles.front()->ItemsCount.empty() && _model.WantsTokens();
    FindObj("Root/GiftGroup")->SetActive(hasGift);
    if (hasGift) GetItem<Label>("Root/GiftGroup/Count")->SetText(Format("+{0}", bundles.front()->ItemsCount[0]));
}

// The tile jumps to its final pose, so drawing the whole board plays no opening. For a covered
// tile the icon and number stay as they were.
void UIMain::ShowTile(int index, const Row<Model::Reward>& reward) {
    Node& tile = *_tiles[index];
    tile.Get<Animator>()->JumpToEnd(reward ? "uncovered" : "covered");
    tile.Find("Root/FG/vfx_BG_soft_clip")->SetActive(reward && reward->IsBigReward == 1);
    if (!reward) return;
    tile.Get<Image>("Root/FG/Icon")->SetSprite(HotelItemModel::GetItemSprite(reward->Items));
    tile.Get<Label>("Root/FG/Number")->SetText(Format("x{0}", reward->ItemsCount));
}

void UIMain::ShowAllRewardsForGuide() {
    _isPreview = true;
    // ShowOrder counts from 1 and tiles from 0, so tile 0 shows the reward with ShowOrder 1. This
    // is only the preview's layout; uncovering goes by Order.
    for (int index = 0; index < Model::CELL_COUNT; ++index) ShowTile(index, _model.GetItemByShowOrder(index + 1));
    ShowButtons();
}

// Serves a plain visit as well as the end of Shuffle, which has swapped the two groups; here they
// are swapped back.
void UIMain::ShowRealRewards() {
    _isPreview = false;
    FindObj(ShuffleGroup)->SetActive(false);
    FindObj(TileGroup)->SetActive(true);
    for (int index = 0; index < Model::CELL_COUNT; ++index) ShowTile(index, _model.GetItemOnTile(index));
    ShowButtons();
}

void UIMain::ShowButtons() {
    FindObj(BeginButton)->SetActive(_isPreview);
    UpdateTokens();
}

// With the last tile, all that tells of more tokens goes.
void UIMain::UpdateTokens() {
    // Three states follow. With 50 of 50 tokens earned from levels and a tile still covered, the
    // go button hides and the text is Tips4, but the video button stays. With no tile left, video
    // and go both hide and the text is Tips5.
    bool wantsMore = _model.WantsTokens(), hasMore = wantsMore && !_model.IsTokenLevelReachMax();
    ShowGift();
    FindObj(VideoButton)->SetActive(!_isPreview && wantsMore);
    FindObj(BottomText)->SetActive(!_isPreview);
    GetItem<Label>("Root/CurrencyGroup/Count")->SetText(std::to_string(_model.TokensCount()));
    const char* whereFrom = hasMore ? "UI_ThanksGiving_Tips2" : "UI_ThanksGiving_Tips4";
    GetItem<Label>(BottomText)->SetText(Localized(wantsMore ? whereFrom : "UI_ThanksGiving_Tips5"));
    Node& go = *FindObj(GoButton);
    go.SetActive(hasMore && !_isPreview);
    go.Get<Label>("Earned/Count")
        ->SetText(Format("{0}/{1}", _model.TokenByLevel(), _model.GetConfig()->MaxTokenFromLevel));
}

void UIMain::Tick(float seconds) {
    EventWindow::Tick(seconds);
    _sinceUpdate += seconds;
    // OnUpdateTime sets the sum back to 0 and drops the excess: two frames of 0.6 seconds refresh
    // at 1.2, then counting starts afresh.
    if (_sinceUpdate >= 1 && !IsClosing()) OnUpdateTime();
}

void UIMain::OnUpdateTime() {
    constexpr float gainAlone = 5, gainUnderTimer = -11.8f;
    _sinceUpdate = 0;
    FindObj("Root/Timer")->SetActive(_model.GetActivityLeftTimeReal() >= 0);

    Node& video = *FindObj(VideoButton);
    bool hasAdverts = _model.HasAdvertsLeft();
    video.Find("BGGreen")->SetActive(_model.CanWatchAdvert());
    video.Find("Gain")->SetAnchoredPosition({0, hasAdverts ? gainAlone : gainUnderTimer});
    video.Find("Timer")->SetActive(!hasAdverts);
    video.Get<Label>("Timer")->SetText(
        Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", _model.SecondsUntilMoreAdverts()));
}

// Tokens start here when a tile is bought and land here after a video.
Vec2 UIMain::TokenPlace() const { return FindObj("Root/CurrencyGroup/Icon")->Position().Flat(); }

// --- The first visit ------------------------------------------------------------------------------------------------

Routine UIMain::OfferFirstGuide() {
    // IsFirstOpen can bring the preview without the guide being due, so both are asked.
    if (!_isPreview || !IsFirstGuideDue()) co_return;
    {
        // The inner braces release the block before the guide begins.
        Hold block = BlockInput();
        co_await Seconds(SecondsBeforeGuide);
    }
    _model.BeginGuide(Model::Guide1);
}

Routine UIMain::Shuffle() {
    EnableMask(true);
    FindObj(BeginButton)->SetActive(false);
    FindObj(TileGroup)->SetActive(false);
    FindObj(ShuffleGroup)->SetActive(true);
    GetItem<Animator>(ShuffleGroup)->Play("CellGroupAnimation");
    co_await Seconds(ShuffleSeconds);
    // The window may have begun to close during the wait; then the board is left alone and no
    // guide begins.
    if (IsClosing()) co_return;
    EnableMask(false);
    ShowRealRewards();
    // This guide is about where tokens come from, and the video and go buttons stay hidden until
    // ShowRealRewards has ended the preview.
    _model.BeginGuide(Model::Guide2);
}

// --- Tiles ----------------------------------------------------------------------------------------------------------

void UIMain::OnClickCell(int index) {
    if (_isPreview || _model.TileIsUnlock(index)) return;
    // Asked before the tokens, because TokenEnough is false after the hours too, and the player
    // would get the window below and not a closed board.
    if (!_model.IsActivityActive()) return Dismiss();
    if (!_model.TokenEnough(_model.GetConfig()->TokenCost)) {
        CommonUtils::OpenCommonConfirmWindow({.DescString = "&key.UI_ThanksGiving_Tips1", .HasCloseButton = false});
        return;
    }
    StartRoutine(Uncover(index));
}

// Nothing is spent before the token has landed.
Routine UIMain::Uncover(int index) {
    // Held until the routine ends, so no second tile can be tapped during the flight or the
    // opening.
    Hold block = BlockInput();
    Ref<Node> tile = _tiles[index];
    auto token =
        Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventThanksGiving/vfx_Trail_Token");
    EffectManager::Instance().FlyObjects(token, TokenPlace(), tile->Position().Flat(), TokenFlightSeconds, 1);
    co_await Seconds(TokenFlightSeconds);

    // Closing is checked first, so that a window left during the flight spends nothing. The model
    // may also refuse, and then the tile stays covered.
    Row<Model::Reward> reward = IsClosing() ? nullptr : _model.RewardUnlock(index);
    if (!reward) co_return;
    _itemToFly = reward->Items;
    ShowTile(index, reward);
    // Played after ShowTile, whose jump to the final pose would otherwise cut the opening short.
    tile->Get<Animator>()->Play("open");
    UpdateTokens();
    co_await Seconds(UncoverSeconds);
    // Cleared before the flight, which now tells of the item in place of OnCloseWindow.
    _itemToFly = 0;
    Rewards::Fly({{reward->Items, reward->ItemsCount}}, {.From = tile->Position().Flat()});
}

// --- Where tokens come from -----------------------------------------------------------------------------------------

void UIMain::OnClickAdvert() {
    EnableMask(true);
    // When a video has begun, OnAdvertEnd lifts the mask; when none has, it is lifted here. The
    // mask goes on before the call, so that an end that came at once couldn't leave it on.
    if (!_model.WatchAdvert({this, &UIMain::OnAdvertEnd})) EnableMask(false);
}

void UIMain::OnAdvertEnd(bool isPaid) {
    if (IsClosing()) return;
    EnableMask(false);
    // The videos left and the countdown are redrawn even when the video brought nothing.
    OnUpdateTime();
    if (!isPaid) return;
    const Model::Base& config = *_model.GetConfig();
    Rewards::Fly({{config.TokenID, config.TokenFromAdOnce}},
                 {.To = TokenPlace(), .OnLanded = {this, &UIMain::UpdateTokens}});
}

void UIMain::OnClickGift() {
    DismissNow();
    Store::UIStore::Open(true);
    ZovuzAD::SendGameEvent("GAME_EVENT_THANKS_GIVING_GIFT_CLICK");
}

void UIMain::OnClickGo() {
    LevelObjWindow::TryOpen(UIWindowType::Fixed);
    DismissNow();
}

}  // namespace Thanksgiving
