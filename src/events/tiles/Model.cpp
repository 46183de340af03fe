/*
 * Runs a timed event in which tokens from levels, videos and purchases open tiles, each with a
 * reward. MeetGame registers its entrance, orders, guides and bundles; ReadTables checks the
 * configuration and fills _config, on which most other methods rely. Token changes go through the
 * item system and come back to TokenAdd and TokenCost, which keep the balance and the totals in
 * the saved record of the run. The player has a clock of their own, which starts when the run is
 * first found open and limits it together with the schedule.
 */
#include "events/tiles/Model.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "events/common/frame/Utils.h"
#include "events/common/offers/SoldBundles.h"
#include "events/tiles/UIMain.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "meta/present/Rewards.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/store/StoreModel.h"
#include "services/store/catalogue/Catalogue.h"
#include "ui/cheats/Cheat.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

using Ferrunkit::DebugUtil;

namespace Thanksgiving {

constexpr int64_t Second = Activity::Utils::Second, Hour = Activity::Utils::Hour, Day = Activity::Utils::Day;

// Signed, so that differences between times can fall below zero.
static int64_t Now() { return int64_t(Activity::Utils::GetServerTime()); }
static bool IsOldLoop(int levelId) { return HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId); }

// Registered below as the keeper of the token, so an AddItem with the token's id ends in TokenAdd
// with its reason intact. That reason decides whether the level cap applies.
static void GrantTokens(const ItemChange& change) { Model::Instance().TokenAdd(change.Count, change.Reason); }
static void SpendTokens(const ItemChange& change) { Model::Instance().TokenCost(change.Count, change.Reason); }
static void GrantBundle(const HotelShopConfig& product, ItemChangeReason reason) {
    Model::Instance().OnPurchase(product, reason);
}

static SpritePtr TokenOnPlayButton() {
    // Null leaves the play button without a token.
    return Model::Instance().CanShowLevelStartTip() ? Model::Instance().TokenSprite() : nullptr;
}

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<ItemKeeper> NAMELESS{{eBoosterType::ThanksgivingToken, &GrantTokens, &SpendTokens}};
static const Registered<ProductGrant> NAMELESS{{StoreModel::eProductType::ThanksGiving, &GrantBundle}};
static const Registered<PlayButtonIcon> NAMELESS{{.Order = 20, .ForThisLevel = &TokenOnPlayButton}};

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    Offer(Entrance{.Id = "Thanskgiving", .Template = "EventThanksGiving_Entrance", .Opens = &UIMain::Open});
    Offer(Popup{.Task = "ThanksgivingPop",
                .Opens = &UIMain::Open,
                .Daily = [this] { return OnceADay(GetData().LastAutoOpenTime); },
                .During = Phase::Both,
                .On = Popup::Maps::All});
    OfferInLevels();
    OfferGuides();
    OfferBundles();
}

void Model::OfferInLevels() {
    // A callback and not a sprite, since TokenSprite reads _config, which is empty until
    // ReadTables has run.
    auto tokenSprite = [this] { return TokenSprite(); };
    Offer(MarkedOrders{.Mark = OrderAttrType::Thanksgiving,
                       .Count = {this, &Model::TokenOrdersOf},
                       .Icon = tokenSprite,
                       .Pays = [this](int count, int) { PayOrders(count); },
                       .Badge = Activity::OrderBadge::Thanksgiving,
                       .GoesOnInReward = true});
    Offer(QuitWarning{.OnQuit = 1,
                      .OnDecline = 4,
                      .Window = "EventThanksGiving/ThanksGivingWarning",
                      .Count = [this] { return OrdersServed(); },
                      .Icon = tokenSprite,
                      .During = Phase::Both});
    Offer(LevelWidget{.Kind = eSchedule::Thanksgiving,
                      .Template = "EventThanksGiving/ThanksGivingSchedule",
                      .When = [this](const LevelVisit& visit) { return HasWidget(visit); },
                      .Shows = [this](const LevelVisit&) { return WidgetShows(); },
                      .Icon = tokenSprite,
                      .IsLit = [this] { return OrdersServed() > 0; },
                      .Tip = "UI_ThanksGiving_Tutorial9",
                      .Wait = 0.5f,
                      .Seconds = 1,
                      .During = Phase::Both});
    // Notes the level tokens at the start, against which HasWidget and WidgetShows measure.
    AddEvent(EventEnum::HotelLevelStart, {this, &Model::OnLevelStart});
    AddEvent(EventEnum::HotelLevelQuit, {this, &Model::ForgetRun});
}

void Model::OfferGuides() {
    // These tips point at the board, so they need its window to be open.
    auto onBoard = [](int tip) { return Tip(tip).Needs([] { return bool(UIMain::Get()); }); };
    auto log = [] { DebugUtil::Log("Thanskgving Guide1 call inside log"); };
    auto logHead = [] { DebugUtil::Log("Thanskgving Guide1 call inside log for Head"); };
    Offer(Guide{.Id = Guide1,
                .Steps = {onBoard(930101), Highlight(930102, In(UIMain::Path, "0")).Radius(0.45f).Then(logHead),
                          onBoard(930103), Press(930104, In(UIMain::Path, "BeginButton")).Radius(0.25f).Then(log)}});
    Offer(Guide{.Id = Guide2,
                .Steps = {onBoard(930105), onBoard(930106),
                          Highlight(930107, In(UIMain::Path, "GiftGroup")).Radius(0.5f).Then(log), onBoard(930108),
                          onBoard(930109)}});
}

void Model::OfferBundles() {
    Store::Model::Instance().ThanksGiving = {{this, &Model::IsActivityActive},
                                             [this] { return BundleCanBuy(); },
                                             {this, &Model::GetBundleStore},
                                             {this, &Model::GetActivityLeftTimeStringReal}};
    // The callbacks hold this model, so the shop must let go of them when it is disposed of.
    AtDispose([] { Store::Model::Instance().ThanksGiving = {}; });
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    ReadTables(record.ConfigJson);
}

void Model::ReadTables(const std::string& configJson) {
    auto& tables = Tamberlo::Config::Thanksgiving::ThanksgivingConfigManager::Instance();
    tables.InitConfig(configJson);
    Require(!tables.BaseList.empty(), "there is no base row");
    Row<Base> base = tables.BaseList.front();
    // The keeper is registered for this type alone, so a token id of another type would not reach
    // TokenAdd.
    Require(HotelItemModel::GetItemTypeById(base->TokenID) == eBoosterType::ThanksgivingToken, "there is no token");
    // TokenOrdersOf falls back to index 0 of TokenFromLevel, which an empty list doesn't have.
    Require(base->TokenCost > 0 && !base->TokenFromLevel.empty(), "tiles are free, or levels bring no tokens");
    // RewardUnlock walks through Order one by one, so a gap would stop it before the board is
    // full. ShowOrder must cover the same places.
    for (int place = 1; place <= CELL_COUNT; ++place) {
        Require(tables.RewardList.First(&Reward::Order, place) && tables.RewardList.First(&Reward::ShowOrder, place),
                "a tile has no reward");
    }
    // Assigned last, after all the checks on the new tables.
    _config = base;
    _rewards = tables.RewardList;
}

StorageActivityThanksgiving& Model::GetData() const {
    // GetOrAdd creates the record at the first access, so even a const reader can add one to the
    // save. The key keeps runs apart.
    return *Activity::Configure::GetData().ActivityThanksgiving.GetOrAdd(StorageKey());
}

bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened() || !_config) return false;
    // This query also writes: the first call stores OpenTime and so starts the player's clock.
    // IsFirstOpen is worked out anew each time, so the next call turns it false.
    IsFirstOpen = GetData().OpenTime == 0;
    if (IsFirstOpen) GetData().OpenTime = Now();
    return GetActivityLeftTimeReal() >= 0;
}

// The player's own time limits the reward phase too, not just the run.
bool Model::IsActivityInReward() { return EventBase::IsActivityInReward() && GetActivityLeftTimeReal() >= 0; }

int64_t Model::SinceOpenTime() const { return Now() - GetData().OpenTime; }

int64_t Model::GetActivityLeftTimeReal() const {
    if (!Entity() || !_config) return -1;
    // With an OpenDuration of 72, ten hours since opening and one debug day, 72 - 10 - 24 leaves
    // 38 hours. Time that has run out is negative, as is the -1 for a missing run, so the callers'
    // test for >= 0 covers both.
    return _config->OpenDuration * Hour - SinceOpenTime() - GetData().DebugDayPast * Day;
}

// Who comes late has no more than what is left of the run.
std::string Model::GetActivityLeftTimeStringReal() {
    // The longer of the two phases is what the schedule still allows. With 38 hours of the
    // player's own and 5 of the schedule, 5 are shown, and a negative rest becomes 0.
    int64_t ofRun = std::max(GetActivityLeftTime(), GetActivityRewardLeftTime());
    return CommonUtils::FormatLongToTimeStr(std::max<int64_t>(std::min(GetActivityLeftTimeReal(), ofRun), 0));
}

std::string Model::TimeLeftText() {
    return GetActivityLeftTimeReal() > 0 ? GetActivityLeftTimeStringReal() : Localized("UI_event_valentine_end");
}

// --- Tokens ---------------------------------------------------------------------------------------------------------

int Model::TokensCount() const { return GetData().TokenCount; }
int Model::TokenByLevel() const { return GetData().TokenByLevel; }
SpritePtr Model::TokenSprite() const { return HotelItemModel::GetItemSprite(_config->TokenID); }

void Model::TokenAdd(int token, ItemChangeReasonArgs args) {
    if (!IsActivityActive()) return;
    // Tokens from levels alone are capped. Those from videos, purchases and cheats pass in full.
    if (args.Reason == ItemChangeReason::ThanksGivingFeatherLevel) token = CountFromLevel(token);
    StorageActivityThanksgiving& record = GetData();
    // AddTokenAmount grows with every gain and isn't lowered by spending, while TokenCount is the
    // balance.
    record.AddTokenAmount += token;
    record.TokenCount += token;
    args.Data1 = std::to_string(record.AddTokenAmount.Get());
    ZovuzAD::SendItemChangeEvent(std::to_string(_config->TokenID), token, TokensCount(), args);
}

// Answers how many of them the cap lets through.
int Model::CountFromLevel(int token) {
    // With a cap of 100 and 95 earned, 8 tokens become 5. At the cap the answer is 0, and the
    // outer max keeps it there if the earned count is already above the cap.
    token = std::max(std::min(token, _config->MaxTokenFromLevel - TokenByLevel()), 0);
    // Counts what was let through, not what was asked for, so TokenByLevel can't pass the cap
    // here.
    GetData().TokenByLevel += token;
    if (token > 0) {
        ZovuzAD::SendItemChangeEvent(
            std::to_string(_config->TokenID), token, TokensCount(),
            {ItemChangeReason::PassLevel, std::to_string(ClientMgr::Instance().CurLevelId() - 1)});
    }
    return token;
}

void Model::TokenCost(int token, ItemChangeReasonArgs args) {
    if (!IsActivityActive()) return;
    // A cost above the balance takes what there is: 10 from 7 takes 7 and leaves 0. The total
    // below grows by the same 7.
    token = std::min(token, TokensCount());
    StorageActivityThanksgiving& record = GetData();
    record.TokenCount -= token;
    record.CostTokenAmount += token;
    args.Data3 = std::to_string(record.CostTokenAmount.Get());
    ZovuzAD::SendItemChangeEvent(std::to_string(_config->TokenID), token, TokensCount(), args);
}

// --- Levels ---------------------------------------------------------------------------------------------------------

bool Model::CanShowLevelStartTip() {
    return IsActivityActive() && !IsOldLoop(ClientMgr::Instance().CurLevelId()) && !IsTokenLevelReachMax() &&
           WantsTokens();
}

void Model::OnLevelStart() {
    // On other maps the old mark stays, as no token orders are given there.
    if (ClientMgr::Instance().IsMapMain() && IsActivityActive()) _tokenByLevelWhenLevelStart = TokenByLevel();
}

int Model::TokenOrdersOf(int levelId) {
    // 0 means that the level gets no marked orders.
    if (!ClientMgr::Instance().IsMapMain() || IsOldLoop(levelId) || IsTokenLevelReachMax() || !WantsTokens()) return 0;
    Saved<int>& turn = GetData().LevelLoopIndex;
    // The turn grows without a limit in PayOrders and is wrapped here: with three entries, turn 3
    // goes back to 0. This also catches a list that has become shorter.
    if (size_t(turn.Get()) >= _config->TokenFromLevel.size()) turn = 0;
    return _config->TokenFromLevel[turn];
}

void Model::PayOrders(int count) {
    HotelItemModel::Instance().AddItem(_config->TokenID, count, ItemChangeReason::ThanksGivingFeatherLevel);
    // The turn moves on when orders are paid, so a level that pays nothing offers the same number
    // again. It moves even if the cap let no token through.
    ++GetData().LevelLoopIndex;
}

bool Model::HasWidget(const LevelVisit& visit) const {
    // At the result TokenByLevel already includes this level, so the count from the start is used.
    // With a cap of 100, a level that went from 95 to 100 still shows its widget.
    int earned = visit.IsResult ? _tokenByLevelWhenLevelStart : TokenByLevel();
    return earned < _config->MaxTokenFromLevel && !IsOldLoop(visit.LevelId) && WantsTokens();
}

Activity::WidgetProgress Model::WidgetShows() const {
    // The cap may let through fewer than were served: 8 orders with room for 5 show a gain of 5.
    return {.Now = TokensCount(), .Gained = std::min(OrdersServed(), TokenByLevel() - _tokenByLevelWhenLevelStart)};
}

// --- Tiles ----------------------------------------------------------------------------------------------------------

bool Model::TileIsUnlock(int index) const { return GetData().RewardUnlocked.Has(index); }

Row<Model::Reward> Model::GetItemOnTile(int index) const {
    // The save maps a tile to the order of its reward, not to the reward itself, so the row is
    // looked up in the current table.
    return TileIsUnlock(index) ? GetItemByOrder(GetData().RewardUnlocked[index]) : nullptr;
}

Row<Model::Reward> Model::RewardUnlock(int index) {
    if (!TokenEnough(_config->TokenCost) || TileIsUnlock(index)) return nullptr;
    StorageActivityThanksgiving& record = GetData();
    // The player chooses the tile but not the reward: the first tile opened gives order 1,
    // wherever it lies. Null means that the rewards have run out, and nothing has been charged
    // yet.
    Row<Reward> reward = GetItemByOrder(record.LastUnlockedOrder + 1);
    if (!reward) return nullptr;

    constexpr auto reason = ItemChangeReason::ThanksGivingFeatherUse;
    // Paid before the grant, so the total spent that goes into the grant's reason already includes
    // this tile.
    TokenCost(_config->TokenCost, reason);
    record.LastUnlockedOrder = reward->Order;
    DebugUtil::Log("order:{0}", reward->Order);
    // Tile and order are stored before the reward is handed out, so whatever the grant sets off
    // sees the tile as open.
    record.RewardUnlocked.Set(index, reward->Order);
    Rewards::Grant({{reward->Items, reward->ItemsCount}}, {reason, std::to_string(record.CostTokenAmount.Get())});
    Report(OpsAction::Reward,
           {std::to_string(reward->Order), std::to_string(reward->Items), std::to_string(reward->ItemsCount)});
    return reward;
}

// --- Videos ---------------------------------------------------------------------------------------------------------

bool Model::HasAdvertsLeft() const {
    // The allowance grows by day and unused videos carry over: at 3 a day, the first day allows 3
    // in all and the third 9. Days count from the player's own opening, not from midnight.
    int64_t days = GetData().DebugDayPast + SinceOpenTime() / Day + 1;
    return GetData().AdPlayedTimes < _config->MaxAdTimesIncrease * days;
}

bool Model::CanWatchAdvert() {
    return IsActivityActive() && WantsTokens() && HasAdvertsLeft() &&
           AdLogicManager::Instance().ShouldShowRV(eAdReward::ThanksgivingAdReward, true);
}

// Thirty hours after opening, 6 hours of the second day have passed, so 18 hours or 64800 seconds
// remain.
int Model::SecondsUntilMoreAdverts() const { return int((Day - SinceOpenTime() % Day) / Second); }

bool Model::WatchAdvert(Delegate<void(bool)> onEnd) {
    auto answer = [this, onEnd](bool isWatched, const std::string&) {
        // The run may end while the video plays, so it is checked again. onEnd hears true only if
        // tokens were paid.
        bool isPaid = isWatched && IsActivityActive();
        if (isPaid) PayAdvert();
        onEnd(isPaid);
    };
    // If no video may be watched, this returns false at once and onEnd isn't called.
    return CanWatchAdvert() &&
           AdLogicManager::Instance().TryShowRewardedVideo(eAdReward::ThanksgivingAdReward, {this, answer});
}

void Model::PayAdvert() {
    ++GetData().AdPlayedTimes;
    Rewards::Grant({{_config->TokenID, _config->TokenFromAdOnce}}, ItemChangeReason::ThanksGivingFeatherAd);
}

// --- Bundles --------------------------------------------------------------------------------------------------------

Rows<Model::Bundle> Model::GetBundleStore() {
    using namespace Tamberlo::ConfigHub::BundleThanksGiving;
    // Once found, the bundles are kept. An empty result is not, so the next call searches again.
    if (!_bundles.empty()) return _bundles;
    auto& module = BundleThanksGivingConfigManager::Instance();
    Rows<UserGroupMap> groups = Activity::SoldBundles::Offered<UserGroupMap>(module);
    for (const Row<Bundle>& bundle : module.GetConfig<Bundle>()) {
        // Only the first group on offer counts; without a group the list stays empty.
        if (!groups.empty() && bundle->GroupId == groups.front()->BundleGroup) _bundles.push_back(bundle);
    }
    return _bundles;
}

int Model::BundleBuyCount() const {
    // This is how many purchases are left, not how many were made: a limit of 3 with 1 bought
    // gives 2. Without a run it is 0.
    return Entity() && _config ? _config->PurchaseBundleLimit - GetData().BundlePurchased : 0;
}

void Model::OnPurchase(const HotelShopConfig& shopConfig, ItemChangeReason reason) {
    const Store::ItemType* wares = Store::Model::Instance().GetProxy("ThanksGiving");
    // Thrown before anything is sent or counted.
    if (!wares) throw std::runtime_error("the shop has no wares of thanksgiving");
    wares->SendBundle(shopConfig, reason);
    Report(OpsAction::Purchase, {std::to_string(shopConfig.Id)});
    // Outside an active run TokenAdd drops the tokens, so the purchase is noted by its shop id and
    // OnPaid settles it later.
    if (IsActivityActive()) {
        ++GetData().BundlePurchased;
    } else {
        PayToNextRun({.Mark = shopConfig.Id});  // no run has taken the tokens
    }
}

void Model::OnPaid(const Activity::NotedOrder& paid) {
    using Tables = Tamberlo::ConfigHub::BundleThanksGiving::BundleThanksGivingConfigManager;
    Row<Bundle> bundle = Activity::SoldBundles::Paid(Tables::Instance(), &Bundle::IapId, paid.Mark);
    for (const ItemData& item : Rewards::Of(bundle->Items, bundle->ItemsCount)) {
        // Just the tokens are added, since SendBundle has already dealt with the other goods at
        // the purchase. With the reason Iap they escape the level cap.
        if (item.Id == _config->TokenID) TokenAdd(item.Count, ItemChangeReason::Iap);
    }
    // A purchase carried over counts against the limit of the run that pays it.
    ++GetData().BundlePurchased;
}

// --- Cheats ---------------------------------------------------------------------------------------------------------

std::string Model::Debug_AllClear() {
    IsFirstOpen = true;
    // OpenTime goes with the rest, so the next IsActivityOpened starts the player's clock again.
    GetData().Clear();
    RepeatGuides();
    RefreshEntrances();
    return "All Cleared";
}

std::string Model::Debug_AddToken(int tokenCount) {
    // Takes the same way as earned tokens, so nothing is added while the event is inactive.
    HotelItemModel::Instance().AddItem(_config->TokenID, tokenCount, ItemChangeReason::Debug);
    CommonEvent::DispatchEvent(EventEnum::ChangeThanksgivingCurrency);
    return "Add Thanksgiving Token";
}

std::string Model::Debug_SetToNextDay() {
    // One more day shortens the time left by 24 hours and adds a day's videos.
    // SecondsUntilMoreAdverts stays the same, since the clock itself isn't moved.
    ++GetData().DebugDayPast;
    RefreshEntrances();
    return "Set Thanksgiving to next day";
}

std::string Model::Debug_SetTokenLevelRate(int tokenRate) {
    // Checks the range from 1 to 100 and stores nothing.
    return tokenRate >= 1 && tokenRate <= 100 ? "ok" : Format("error arg:{0}", tokenRate);
}

static Model& RunningModel() {
    // The cheats that touch the record or _config go through here, so without a run they are
    // refused before they reach either.
    if (!Model::Instance().Entity()) throw CheatRefused("the tile board isn't running");
    return Model::Instance();
}

static std::vector<DebugCfg> GetThanksgivingCfgs() {
    constexpr auto closes = CheatPanel::Closes;
    return {{"重置进度", "Reset", [](auto&) { RunningModel().Debug_AllClear(); }, closes},
            {"获得指定数量羽毛", "Add tokens (1: count)", [](auto& in) { RunningModel().Debug_AddToken(in.Number()); },
             closes},
            {"跨天", "Next day", [](auto&) { RunningModel().Debug_SetToNextDay(); }, closes},
            {"通关羽毛倍率", "Check a rate of tokens (1: rate)",
             [](auto& in) { CheatMessage(Model::Debug_SetTokenLevelRate(in.Number())); }, closes}};
}

static const Registered<CheatTab> NAMELESS{{51, "感恩节活动", "Thanksgiving", &GetThanksgivingCfgs}};

}  // namespace Thanksgiving
