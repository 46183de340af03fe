/*
 * Shows what a won level has paid, in a fixed chain in which each step starts the next. The prize
 * flies to its counter, the results appear and the coins count up, the coins fly to their counter,
 * and then the buttons come. The pay is in the wallet before the window opens, so the counters
 * start below the balance and catch up. A video pays once more and replays part of the chain.
 * _isCup switches between stars and cup tokens throughout, and OnCloseWindow quits the level.
 */
#include "meta/levelend/LevelResultController.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "level/ClientMgr.h"
#include "level/run/HotelLevelCollection.h"
#include "meta/levelui/CupTerms.h"
#include "meta/levelui/GoalRows.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/levelui/UIScheduleGroup.h"
#include "player/HotelUtils.h"
#include "player/fashion/EmployeeType.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/EffectManager.h"
#include "player/progress/HotelMapUtils.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelCoinModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/ads/AdLogicManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/PointerListeners.h"

using Result = LevelResultController;

// The steps of the show, in seconds.
static constexpr float WaitWithoutPrize = 1, PrizeFlight = 1.3f, CountUp = 1.5f, DoubleCountUp = 1, TrailFlight = 0.5f,
                       FirstTrail = 1 / 6.f, NextTrail = 0.12f, CoinFlight = 1, CounterCountUp = 0.5f;

static constexpr const char* CoinCounterIcon = "Root/UICurrencyGroup/CoinButton/Icon";
static constexpr const char* PrizeCounterIcon = "Root/UICurrencyGroup/StarButton/Icon";
static constexpr const char* TrophyBehindPrize = "Root/Stage/Level/Trophy";

static eAdReward VideoPlacement(bool isCup) { return isCup ? eAdReward::ChallengeCupAd : eAdReward::LevelResult; }

static Original LevelEffect(const std::string& name) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(PathManager::HotelEffects(name));
}

// --- Opening --------------------------------------------------------------------------------------------------------

Ref<Result> Result::Open(UIWindowType type, const Args& args) {
    return HotelMapUtils::OpenThemeWindow<Result>(UINameConst::LevelResult, type, args);
}

Ref<Result> Result::Get() { return HotelMapUtils::GetThemeWindow<Result>(UINameConst::LevelResult); }

void Result::PrivateAwake() {
    isPlayDefaultOpenAudio = false;
    // Fixed once for the window's life; the video placement bound below and the later payment both
    // follow it.
    _isCup = CupTerms::IsCupMap();
    _results = FindObj("Root/ResultGroup");
    _prize = FindObj("Root/StarGroup/Star");
    _buttons = _results->Find("ButtonGroup");
    _coinPanel = TransNeedMoney = _results->Find("CoinsGained");
    TransNeedLike = _results->Find("GuestsNeeds/Likes");
    TransNeedSatisfaction = _results->Find("GuestsNeeds/Happy");
    TransNeedMatchRoom = _results->Find("GuestsNeeds/Room");
    _total.emplace(*_coinPanel, "Count");
    _coinCounter.emplace(Host(), "Root/UICurrencyGroup/CoinButton/Count");
    _prizeCounter.emplace(Host(), "Root/UICurrencyGroup/StarButton/Count");

    _continueButton = BindClick("ContinueButton", {this, &Result::OnClickContinue}, _buttons.Get(), false);
    _videoButton = BindClick("DoubleButton", {this, &Result::OnClickRV}, _buttons.Get(), false);
    AdRewardedVideoPlacementMonitor::Bind(_videoButton, VideoPlacement(_isCup));
    // A tap on the background works like the continue button, but not before that button can be
    // seen.
    PaneloClickListener::Get(Host()).onClick = {this, &Result::OnTapBackground};

    auto& outfits = HotelFashionModel::Instance();
    outfits.CreateCurCharacter(EmployeeType::WAITER, FindObj("Root/Stage/Waiter"), "bravo");
    outfits.CreateCurCharacter(EmployeeType::RECEPTIONIST, FindObj("Root/Stage/Receptionist"), "bravo");
}

void Result::OnOpenWindow(const Args& args) {
    ClientMgr::Instance().CanShowAd = true;
    // The arguments are the stars at 0, the level's text at 2 and the coins at 3, where a missing
    // value counts as 0.
    _stars = args.Get<int>(0);
    _money = args.Get<int>(3, 0);
    GetItem<Label>("Root/Stage/Level/Text")->SetText(Localized("UI_level_level", args[2].ToText()));
    ShowPrize();
    ShowCoinPanel();
    ShowNeeds();
    ShowVideoButton();
    AudioManager::PlaySound("sfx_ui_Account");
    AudioManager::PlaySound(Random::Instance().Range(0, 2) == 0 ? "vo_Waiter_Welldone" : "vo_Manager_Welldone");

    // With a prize, the clip's event starts the flight and its landing starts the coins. Without
    // one nothing would land, so a delay starts them.
    if (!HasPrize()) StartRoutine(CommonUtils::DelayWork(WaitWithoutPrize, {this, &Result::StartCoinShow}));
    UIScheduleGroup::Init(*FindObj("EventGroup"), UIScheduleSource::LevelResult);
    GetComponent<Animator>()->Play("LevelResult_appear");
}

// In a cup the stars play no part: there is a prize whenever the cup is enabled.
bool Result::HasPrize() const { return _isCup ? CupTerms::Now().IsEnabled : _stars > 0; }

int Result::PrizeBalance() const {
    return _isCup ? HotelItemModel::Instance().ItemNumber(CupTerms::Now().TokenId) : StarModel::Instance().StarNumber();
}

// The counters begin at what the player had before the level paid.
void Result::ShowPrize() {
    FindObj("Root/StarGroup")->SetActive(HasPrize());
    // Behind a prize the trophy starts at scale 0, so that FlyPrize can let it grow once the place
    // is free.
    FindObj(TrophyBehindPrize)->SetLocalScale(HasPrize() ? 0 : 1);
    FindObj("Root/UICurrencyGroup/StarButton")->SetActive(HasPrize());
    // With 3 stars won and 120 owned, the counter starts at 117 and reaches 120 when the prize
    // lands.
    _prizeCounter->SetCurrent(PrizeBalance() - (_isCup ? CupTerms::Now().TokensWon : _stars));
    if (!_isCup) return;
    SpritePtr token = HotelItemModel::GetItemSprite(CupTerms::Now().TokenId);
    ShowSprite(_prize->Get<Image>("Image"), token);
    ShowSprite(GetItem<Image>(PrizeCounterIcon), token);
}

void Result::ShowCoinPanel() {
    const auto& level = HotelLevelCollection::Instance().HotelLevelConfig;  // the one that was played
    bool isDouble = level && level->LevelType == LevelType::Challenge;
    SpritePtr coins = isDouble ? HotelUtils::GetCurLevelVectoryCoinDouble() : HotelUtils::GetCurLevelVectoryCoin();
    ShowSprite(_coinPanel->Get<Image>("Image"), coins);
    for (auto& coin : _coinPanel->Find("Heap")->GetAll<Image>()) ShowSprite(coin, HotelUtils::GetCurCoinSprite());
    ShowSprite(GetItem<Image>(CoinCounterIcon), HotelUtils::GetCurCoinSprite());
    _coinPanel->Find("DoubleMark")->SetActive(isDouble);
    _total->SetCurrent(0);
    // Same as for the prize: 1500 owned after a pay of 200 starts at 1300, and OnCoinsLanded
    // counts up to the rest.
    _coinCounter->SetCurrent(HotelCoinModel::Instance().CoinNumber() - _money);
}

void Result::ShowNeeds() {
    constexpr float coinsAlone = 1.35f;
    auto& level = HotelLevelCollection::Instance();
    auto map = WorldConfigModel::GetConfigMap(ClientMgr::Instance().CurMapId());
    // Both are needed: at least one such order in this level, and the reputation feature unlocked.
    bool hadVips = level.MoreCoinOrderCount > 0 && HotelReputationModel::Instance().IsUnlockReputation();
    const struct {
        const char* Card;
        bool Counts;
        int Count, CoinsEach;
    } needs[] = {
        {"Likes", level.IsEnableLike, level.LikeCount, map->LikeMultiplier},
        {"Happy", level.IsEnableSmile, level.SatisfactionCount, map->SmileMultiplier},
        {"Room", level.IsEnableMatchRoom, level.MathRoomCount, map->RoomMultiplier},
        {"VIP", hadVips, level.MoreCoinOrderCount, map->VIPMultiplier},
    };
    Node& cards = *_results->Find("GuestsNeeds");
    // Holds the starting points for GatherCoins, in the order of the cards.
    _needCoins.clear();
    for (auto& need : needs) {
        Node& card = *cards.Find(need.Card);
        card.SetActive(need.Counts);
        // Leaving here also keeps the card out of _needCoins, so no light flies from a hidden one.
        if (!need.Counts) continue;
        card.Get<Label>("Count")->SetText(std::to_string(need.Count));
        // Four likes at 5 coins each show as 20.
        card.Get<Label>("Coins/Count")->SetText(std::to_string(need.Count * need.CoinsEach));
        ShowSprite(card.Get<Image>("Coins/Icon"), HotelUtils::GetCurCoinSprite());
        _needCoins.push_back(card.Find("Coins/Count"));
    }
    cards.SetActive(!_needCoins.empty());
    // Without any card the coin panel stands alone and is shown larger, at 1.35.
    _coinPanel->SetLocalScale(_needCoins.empty() ? coinsAlone : 1);
}

void Result::ShowVideoButton() {
    CupTerms cup = CupTerms::Now();
    if (_isCup) TextOf(*_videoButton).SetText(Localized("Challenge_cup_more_credits", int(cup.VideoTokens)));
    // In a cup an advert at hand is not enough; the cup has to be enabled as well, as it gives the
    // tokens.
    if (AdLogicManager::Instance().ShouldShowRV(VideoPlacement(_isCup), true) && (!_isCup || cup.IsEnabled)) return;
    HideVideoButton();
}

void Result::HideVideoButton() {
    constexpr float seconds = 0.25f;
    _videoButton->SetActive(false);
    // Moves the continue button to its anchor, now that it has no neighbour.
    Tween::MoveAnchored(*_continueButton, {}, seconds);
}

// --- The show -------------------------------------------------------------------------------------------------------

void Result::OnClipEvent(const std::string& function, const std::string&) {
    if (function == "FlyStarAnimaEvent") FlyStarAnimaEvent();
}

void Result::FlyStarAnimaEvent() {
    if (HasPrize()) FlyPrize();
}

// Runs once after the opening clip and, in a cup, again after a watched video. The second landing
// just updates the counter, because StartCoinShow does nothing once the results are shown.
void Result::FlyPrize() {
    constexpr float endScale = 0.3f, shrinkSeconds = 0.5f, turn = 360;
    Vec2 from = _prize->Position().Flat();
    Action land{this, &Result::OnPrizeLanded};
    auto icon = FindObj(PrizeCounterIcon);
    auto flight = EffectManager::Instance().FlyObject(_prize, nullptr, from, icon, PrizeFlight, land,
                                                      {.DelayDestroy = 0.3f, .EndTrans = icon, .PlayEndScale = false});
    // The flying object takes over from here, so the one on the stage has to vanish.
    _prize->SetActive(false);
    Tween::Scale(*FindObj(TrophyBehindPrize), 1, shrinkSeconds).SetEase(Ease::OutBack);
    Tween::Fade(*GetItem<Graphic>("Root/StarGroup/vfx_BG"), 0, shrinkSeconds);
    flight->SoundFlying = "sfx_ui_Common_Star";
    flight->SoundAttach = "sfx_ui_Common_Star_down";
    flight->Host().Find("Trail")->SetActive(true);
    Tween::Scale(flight->Host(), endScale, shrinkSeconds);
    Tween::RotateBy(flight->Host(), turn, PrizeFlight);
    for (auto& extra : Registered<LevelResultExtra>::All()) {
        // An extra may leave this hook empty, so it is tested before the call.
        if (extra.OnPrizeFlies) extra.OnPrizeFlies(from);
    }
}

void Result::OnPrizeLanded() {
    // Read afresh, so that it also holds tokens that a video has paid meanwhile.
    _prizeCounter->SetCurrent(PrizeBalance());
    StartCoinShow();
}

void Result::StartCoinShow() {
    // The visible results mark that the show has begun; a later prize must not start it again.
    if (_results->IsOn()) return;
    FindObj("Root/Stage/Level")->SetActive(false);
    _results->SetActive(true);
    // Runs beside the count. With four cards the last light sets off after about 0.53 seconds and
    // lands at about 1.03, well within the 1.5 seconds of counting.
    StartRoutine(GatherCoins());
    _total->AnimateTo(_money, CountUp, {this, &Result::FlyCoinToCurrency});
}

// A light flies from each card to the pile.
Routine Result::GatherCoins() {
    Ref<Node> pile = _coinPanel->Find("Image"), sparks = _coinPanel->Find("vfx_Coins_glow");
    // Switching it off and on restarts the effect, which may still be playing from the light
    // before.
    Action sparkle{this, [sparks] {
                       sparks->SetActive(false);
                       sparks->SetActive(true);
                   }};
    co_await Seconds(FirstTrail);
    for (auto& start : _needCoins) {
        EffectManager::Instance().FlyObject(LevelEffect("vfx_FlyTrail_Light"), nullptr, start->Position().Flat(), pile,
                                            TrailFlight, sparkle);
        co_await Seconds(NextTrail);
    }
    // Called 0.12 seconds after the last light has set off, so before it has landed, as a flight
    // takes 0.5.
    for (auto& extra : Registered<LevelResultExtra>::All()) {
        if (extra.OnCoinsGathered) extra.OnCoinsGathered();
    }
}

void Result::FlyCoinToCurrency() {
    constexpr int swarm = 8;
    auto icon = FindObj(CoinCounterIcon);
    auto& effects = EffectManager::Instance();
    auto flights =
        effects.FlyObjects(LevelEffect(HotelUtils::GetCurWorldCoinEff()), _coinPanel->Find("Image")->Position().Flat(),
                           icon->Position().Flat(), CoinFlight, swarm, nullptr, {.DelayDestroy = 0});
    // Just one of the eight coins carries the sounds and the target, so the swarm is heard once.
    if (!flights.empty()) {
        flights.front()->SoundFlying = "sfx_ui_Common_Coins";
        flights.front()->SoundAttach = "sfx_ui_Common_Coins_down";
        flights.front()->How.EndTrans = icon;
    }
    // The callback is tied to the flight time and not to one of the flights, so the buttons do not
    // depend on the list above having any.
    effects.SetEndCallback(CoinFlight, {this, &Result::OnCoinsLanded});
}

void Result::OnCoinsLanded() {
    Ferrunkit::DebugUtil::Log("Stop sound end");
    _buttons->SetActive(true);
    // Counts to the present balance, so the same step serves the first pay and the one after a
    // video.
    _coinCounter->AnimateTo(HotelCoinModel::Instance().CoinNumber(), CounterCountUp, {this, &Result::OfferContinue});
}

void Result::OfferContinue() {
    // One second is taken off the configured time: 4 leaves a wait of 3, while 1 or less shows the
    // button at once.
    float wait = HotelConfigManager::Instance().HotelGlobalConfig->LevelResultContinueBtnTime - 1;
    if (wait <= 0) return ShowContinue();
    StartRoutine(CommonUtils::DelayWork(wait, {this, &Result::ShowContinue}));
}

void Result::ShowContinue() { _continueButton->SetActive(true); }

// --- A video doubles it ---------------------------------------------------------------------------------------------

// Also when the window has gone meanwhile.
static void PayForVideo(bool isCup, ItemData tokens, int coins) {
    ClientMgr::Instance().CanShowAd = false;
    if (isCup) {
        ItemChangeReasonArgs reason(ItemChangeReason::ChallengeCup);
        HotelItemModel::Instance().AddItem(tokens.Id, tokens.Count, reason.For(tokens.Id));
    } else {
        HotelCoinModel::Instance().AddCoin(coins, {ItemChangeReason::Ads, "LevelResult", "3"}, false);
    }
}

void Result::OnClickRV() {
    // The button is hidden after a paid video, so a second one cannot be started from here.
    if (_awaitsVideo || !_videoButton->IsOn()) return;
    PlayClickSound();
    auto& adverts = AdLogicManager::Instance();
    if (!adverts.ShouldShowRV(VideoPlacement(_isCup), true)) return;
    AudioManager::StopAllSound();
    // Read before the video, so that the terms in force at the click are the ones paid, even if
    // the cup changes meanwhile.
    ItemData tokens{CupTerms::Now().TokenId, int(CupTerms::Now().VideoTokens)};
    auto answer = [window = Ref(this), isCup = _isCup, tokens, coins = _money](bool watched, const std::string&) {
        // Paying comes first, because OnVideoEnded starts animations that end on the new balance.
        if (watched) PayForVideo(isCup, tokens, coins);
        if (window) window->OnVideoEnded(watched);
    };
    // Set before the call, for an answer may come while it is still running and has to find the
    // flag to clear.
    _awaitsVideo = true;
    if (!adverts.TryShowRewardedVideo(VideoPlacement(_isCup), answer)) _awaitsVideo = false;
}

void Result::OnVideoEnded(bool watched) {
    _awaitsVideo = false;
    if (!watched) return;
    HideVideoButton();
    // A cup pays tokens, so the prize flies again and the coins stay as they are.
    if (_isCup) return FlyPrize();
    // A pay of 200 now counts from 200 to 400. The coins set off at the same time, and both take
    // one second.
    _total->AnimateTo(2 * _money, DoubleCountUp);
    FlyCoinToCurrency();
}

// --- Leaving --------------------------------------------------------------------------------------------------------

void Result::OnTapBackground() {
    if (_continueButton->IsActive()) OnClickContinue();
}

void Result::OnClickContinue() {
    // Once the window has closed, a late tap must not send the continue event again.
    if (_hasLeft) return;
    CommonEvent::DispatchEvent(EventEnum::HOTEL_LEVEL_PASS_CONTINUE);
    PlayClickSound();
    CloseWindowWithinUIMgr(true);
}

void Result::OnCloseWindow(bool) {
    // The exchange lets the rest run once, so a repeated close cannot quit the level twice.
    if (std::exchange(_hasLeft, true)) return;
    Ferrunkit::DebugUtil::Log("Stop sound OnCloseWindow");
    // Stops pending delays such as the one for the continue button, which would otherwise act on a
    // closed window.
    StopRoutines();
    // Undoes the silence that OnClickRV made before its video.
    AudioManager::ResumeAllMusic();
    ClientMgr::Instance().QuitLevel();
    CommonEvent::DispatchEvent(EventEnum::CHANGE_GOLD);  // the level's pay came without one
}
