/*
 * Runs the shell event: it loads the tables, offers the button, popup, marked orders and level
 * widget to the game, and keeps the box number and the seen count in the save. Shells come in
 * through PayShells and lie in the player's item store; GetBoxRewards spends them on a draw from a
 * box and moves the save up the ladder. InitFromServerData has to come first, since without its
 * tables there is no currency and no rung, and so nothing to claim.
 */
#include "events/shells/CollectFishModel.h"

#include <algorithm>
#include <optional>

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "engine/ui/Graphic.h"
#include "events/common/frame/Utils.h"
#include "events/common/views/CommonWindows.h"
#include "events/shells/UIGetReward.h"
#include "events/shells/UIMain.h"
#include "level/ClientMgr.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapUtils.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/texts/LocalizationManager.h"

namespace EventCollectFish {

static const Activity::LiveEvent<Model> NAMELESS;

constexpr const char* AnalyticsName = "fish_collcet";
constexpr ItemChangeReason ShellReason = ItemChangeReason::FishcollcetReward;

// --- How it meets the game ------------------------------------------------------------------------------------------

static void ShowWidgetTip(Node& button) {
    TipBoxController::ShowTipTop(Localized("UI_Fishactivity_Shellcard"), button);
}

static void SilenceBesideResult(Node& widget, const Activity::LevelVisit& visit) {
    widget.Get<Graphic>("Root/ScheduleButton")->TakesHits = !visit.IsResult;
}

void Model::MeetGame() {
    // The shells of a level reach the button in two steps. PayShells notes the count, then Adds
    // moves it to _announcedCount and zeroes the note, so a button made later without new shells
    // has 0 to tell. TakeGain only reads, so asking twice gives the same count.
    Offer(Entrance{.Id = "EventCollectFish",
                   .Template = "EventCollectFish_UIEntrance",
                   .Opens = {this, &Model::OnEntranceClick},
                   .When = {this, &Model::IsActivityOpened},
                   .TakeGain = [this] { return _announcedCount; },
                   .Adds = [this](Node&) { _announcedCount = std::exchange(_lastAddCurrencyCount, 0); },
                   .ReportsShown = false});
    Offer(Popup{
        .Task = "CheckCollectFishTaskMain", .Opens = {this, &Model::AutoPop}, .When = {this, &Model::CheckAutoPop}});
    Offer(MarkedOrders{.Mark = OrderAttrType::CollectFish,
                       .Count = {this, &Model::CreateOrderNumber},
                       .Icon = [this] { return HotelItemModel::GetItemSprite(CurrencyId()); },
                       .Pays = {this, &Model::PayShells},
                       .PaysWhenLost = true});
    Offer(QuitWarning{.OnQuit = 11,
                      .OnDecline = 11,
                      .When = [this] { return NeedWarning(ClientMgr::Instance().CurLevelId()); },
                      .Opens = {this, &Model::OpenWarning}});
    Offer(LevelWidget{.Kind = eSchedule::EventCollectFish,
                      .Template = "EventCollectFish/UISchedule",
                      .When = [this](const LevelVisit& visit) { return NeedSchedule(visit.LevelId); },
                      .Shows = [this](const LevelVisit&) { return ShownBeside(); },
                      .OnTap = &ShowWidgetTip,
                      .Adds = &SilenceBesideResult,
                      .Wait = 1,
                      .SecondsEach = 0.5f});
}

void Model::OnEntranceClick() {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_ICON_CLICK", AnalyticsName);
    UIMain::Open();
}

Activity::OnceADay Model::DailyPop() const { return OnceADay(GetData().LastAutoOpenTime); }

// A full box brings the popup even when today's turn has been used.
bool Model::CheckAutoPop() { return HasRewardCanClaim() || DailyPop().IsDue(); }

void Model::AutoPop() {
    // Taken also when a full box caused the popup, so that one uses up the day's turn as well.
    DailyPop().Take();
    UIMain::Open();
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_POP_SHOW", AnalyticsName);
}

bool Model::NeedSchedule(int levelId) {
    return IsIn(Phase::Play) && HotelMapUtils::CheckActivityValid(ActivityType(), eMapMode::Main, levelId);
}

// With a box full already there is nothing to count up to.
Activity::WidgetProgress Model::ShownBeside() const {
    // owned - gained is the count without this visit's orders. With 12 owned and 10 needed, a gain
    // of 5 gives 7 < 10 and is passed on, while a gain of 2 gives 10 and is passed as 0.
    int owned = CurHasItemCount(), need = CurBoxNeedItemCount(), gained = OrdersServed();
    return {.Now = owned, .Goal = need, .Gained = owned - gained < need ? gained : 0};
}

void Model::OpenWarning(Action giveUp, Action goOn) {
    QuitWarning warning{.Count = [this] { return OrdersServed(); },
                        .OnGiveUp = [this] { Report(OpsAction::Progress, {"quit"}); }};
    if (!Open<Activity::WarningWindow>("EventCollectFish/UIFishPoolResurgence", UIWindowType::PopupTip, warning, giveUp,
                                       goOn)) {
        // Without a window there is no button to call either action, so play goes on.
        goOn();
    }
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    auto& tables = Tables::EventCollectFishConfigManager::Instance();
    tables.InitConfig(record.ConfigJson);
    Require(!tables.BaseList.empty(), "there is no base row");
    // Only the first base row is used.
    _base = tables.BaseList[0];
    _ladder = tables.RewardsList;
    _boxes = tables.BoxList;
    // CurrencyId reads _base, so this check has to follow its assignment.
    Require(bool(HotelItemModel::GetItemConfigByID(CurrencyId())), "the shell is no item");
    Require(!_ladder.empty(), "there are no boxes");
    // Round is the price of a rung. At 0, HasRewardCanClaim would hold with no shells at all, and
    // a last box like that could be opened again and again.
    for (const Row<Tables::Rewards>& rung : _ladder) Require(rung->Round > 0, "a box costs nothing");
}

// For reading: the cheat panel asks also while there is no run, and must not change the save by that.
static StorageEventCollectFish& Stored() { return Activity::Configure::GetData().ActivityCollectFish; }

StorageEventCollectFish& Model::GetData() const {
    StorageEventCollectFish& data = Stored();
    // An untouched save holds 0 while the ladder is counted from 1. Writing the 1 here lets the ++
    // in AfterGetBoxRewards step from box 1 to box 2.
    if (data.CurBoxIndex == 0) data.CurBoxIndex = 1;
    return data;
}

// --- Shells ---------------------------------------------------------------------------------------------------------

int Model::CurHasItemCount() const {
    return CurrencyId() > 0 ? HotelItemModel::Instance().ItemNumber(CurrencyId()) : 0;
}
int Model::ItemCountViewed() const { return Stored().ConutNodeViewed; }
void Model::SetItemCountViewed(int count) { GetData().ConutNodeViewed = count; }

int Model::CreateOrderNumber(int levelId) {
    // The base row is tested as well because the range below is read from it.
    if (!IsActivityOpened() || !_base || ClientMgr::Instance().CurMapMode == eMapMode::Halloween) return 0;
    if (HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId)) return 0;
    // The upper end is passed as exclusive, hence the + 1: a table with 1 and 3 asks for Range(1,
    // 4).
    return Random::Instance().Range(_base->OrderCountMin, _base->OrderCountMax + 1);
}

void Model::PayShells(int count, int levelId) {
    HotelItemModel::Instance().AddItem(CurrencyId(), count, {ShellReason, "shell", std::to_string(levelId)});
    // This replaces the note and doesn't add to it: levels with 3 and then 2 shells, with no
    // button made between them, leave 2 to announce, though both amounts were added to the items.
    _lastAddCurrencyCount = count;
}

// --- Boxes ----------------------------------------------------------------------------------------------------------

int Model::CurBoxIndex() const { return std::max(Stored().CurBoxIndex.Get(), 1); }
// Takes the number of the last row, so the table has to list its rungs in rising order. CurRung
// caps the saved index with it.
int Model::LastBoxIndex() const { return _ladder.empty() ? 0 : _ladder[_ladder.size() - 1]->BoxIndex; }
// 0 means that there is no rung, as before the tables are loaded; whoever divides by it has to
// test for that.
int Model::CurBoxNeedItemCount() const { return CurRung() ? CurRung()->Round : 0; }
int Model::CurBoxId() const { return CurRung() ? CurRung()->BoxId : 0; }
Row<Tables::Rewards> Model::GetRewardsByBoxIndex(int index) const {
    return _ladder.First(&Tables::Rewards::BoxIndex, index);
}
Row<Tables::Box> Model::GetBoxByBoxId(int boxId) const { return _boxes.First(&Tables::Box::BoxId, boxId); }

// An earlier run's ladder may have been longer.
Row<Tables::Rewards> Model::CurRung() const { return GetRewardsByBoxIndex(std::min(CurBoxIndex(), LastBoxIndex())); }

// By weight, of what the aquarium still takes.
static std::optional<ItemData> DrawFrom(const Tables::Box& box) {
    // The three lists run in parallel: index i gives an item, its weight and its count. Unequal
    // lengths would pair them wrongly or read past an end, so nothing is drawn.
    if (box.ItemsRate.size() != box.Items.size() || box.ItemsCount.size() != box.Items.size()) {
        Ferrunkit::DebugUtil::LogError("集鱼活动Box策划配置表不对,请核对配置表，BoxId={0}", box.BoxId);
        return std::nullopt;
    }
    std::vector<size_t> candidates;
    for (size_t i = 0; i < box.Items.size(); ++i) {
        bool isAtLimit = FishAndDeco::FishPoolManager::Instance().IsItemCountReachMax(box.Items[i]);
        // A weight of 0 keeps an item out of the draw. Items at their limit drop out too, and the
        // others share the odds: weights 50, 30 and 20 with the first at its limit leave 30 to 20.
        if (box.ItemsRate[i] > 0 && !isAtLimit) candidates.push_back(i);
    }
    if (candidates.empty()) return std::nullopt;
    // The draw gives a position among the candidates, which has to be turned back into an index of
    // the box: with candidates {1, 2}, position 1 means item 2.
    size_t drawn =
        candidates[HotelUtils::RandomOneIndexByWeight(candidates, [&](size_t i) { return box.ItemsRate[i]; })];
    return ItemData{box.Items[drawn], box.ItemsCount[drawn]};
}

bool Model::GetBoxRewards(int boxId) {
    Row<Tables::Box> box = GetBoxByBoxId(boxId);
    if (boxId <= 0 || !box || !HasRewardCanClaim()) return false;
    std::optional<ItemData> prize = DrawFrom(*box);
    // Nothing can be drawn when each item is at its limit or has no weight. Leaving here, before
    // the grant, keeps the shells unspent.
    if (!prize) return false;
    // The grant and the payment are both done before the window opens; it only shows the prize, so
    // closing it early can't change either.
    FishAndDeco::FishPoolManager::Instance().AddItem(prize->Id, prize->Count, ShellReason);
    AfterGetBoxRewards();
    UIGetReward::Open(prize->Id, {this, &Model::ReturnToMain});
    return true;
}

void Model::AfterGetBoxRewards() {
    StorageEventCollectFish& data = GetData();
    data.LastGetBoxIndex = CurBoxIndex();
    // The bar starts from empty for the next box, so shells left over are counted up afresh there.
    data.ConutNodeViewed = 0;
    // Has to come before the index moves, since CurBoxNeedItemCount would then give the next box's
    // price. Only the price is taken: 13 shells at a price of 10 leave 3.
    HotelItemModel::Instance().CostItem(CurrencyId(), CurBoxNeedItemCount(), ShellReason);
    // On a ladder of 6, box 4 finds rung 5 and moves on to it; box 6 finds no rung 7 and stays,
    // which makes the last box repeat.
    if (GetRewardsByBoxIndex(CurBoxIndex() + 1)) ++data.CurBoxIndex;
}

void Model::ReturnToMain() {
    // The run may have ended while the prize was on show; then the main window stays shut.
    if (IsIn(Phase::Play)) UIMain::Open();
}

void Model::SendRewardBoxOpenBI(int boxId) const {
    ZovuzAD::SendGameEvent("GAME_EVENT_ACTIVITY_REWARD", AnalyticsName, std::to_string(boxId));
}

}  // namespace EventCollectFish
