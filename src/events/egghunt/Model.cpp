/*
 * Runs the hunt: won levels earn tickets, tickets or diamonds pay for rounds, and rounds move the
 * player along a track with chests. BeginRound draws and stores the outcome, whichever egg is
 * picked, and SettleRound applies it once. What is found gathers in CumulativeRewards until Claim
 * grants it or GiveUp drops it after a failure. State lies in the run's record, which GetData
 * creates when it is missing, so HasData has to be asked first where that matters. Progress is how
 * far the player has come, ProgressViewed how far the window has shown it.
 */
#include "events/egghunt/Model.h"

#include <algorithm>

#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "events/common/frame/Utils.h"
#include "events/egghunt/UIMain.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/levelend/LevelResultController.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/Currencies.h"
#include "player/wallet/HotelItemModel.h"
#include "save/records/StorageHotelActivity.h"
#include "ui/texts/LocalizationManager.h"

namespace Easter2022 {

constexpr float TicketFlightSeconds = 1.2f;

// The counter of the main window, else the button at home.
static std::optional<Vec2> PlaceOfTickets() {
    Ref<UIMain> window = UIMain::Get();
    Ref<Node> place = window ? window->TicketIcon() : Model::Instance().EntranceNode();
    return place ? std::optional(place->Position().Flat()) : std::nullopt;
}

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{{.OnEnd = [](int, bool won) { Model::Instance().OnLevelEnd(won); }}};
static const Registered<LevelResultExtra> NAMELESS{
    {.OnPrizeFlies = [](Vec2 from) { Model::Instance().FlyTicket(from); }}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::EggHunt, &PlaceOfTickets}};

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    Offer(Entrance{.Id = "Easter2022",
                   .Template = "EventEaster2022_UIEntrance",
                   .Opens = &UIMain::OpenBehindCover,
                   .When = {this, &Model::IsActivityOpened},
                   .Adds = [this](Node&) { ReportEntry("1"); },
                   .ReportsShown = false});
    // On the result screen the level comes from _levelId, kept at the level's start, as in
    // OnLevelEnd and FlyTicket.
    Offer(
        LevelWidget{.Kind = eSchedule::Easter2022,
                    .Template = "EventEaster2022/UISchedule",
                    .When = [this](const LevelVisit& at) { return EarnsTickets(at.IsResult ? _levelId : at.LevelId); },
                    .Shows = [this](const LevelVisit&) { return WidgetProgress{TicketCount(TicketType::Egg), 0, 1}; },
                    .Text = [](int tickets) { return Localized("UI_Easter_2022_tickets", tickets); },
                    .IsLit = [] { return bool(LevelResultController::Get()); },
                    .Wait = TicketFlightSeconds});
    OfferGuides();
    AddEvent(EventEnum::HotelLevelStart, {this, &Model::OnLevelStart});
}

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    // Read throws on unusable tables, before a record for the run is made below.
    _tables = HuntTables::Read(record.ConfigJson);
    if (HasData()) return;
    // Called for its effect: it adds the record, so the guides and the tickets are reset once for
    // a run.
    GetData();
    RepeatGuides();
    for (int item : TicketItems) HotelItemModel::Instance().SetItemNumber(item, 0);
}

// HasData comes first because IsAllRewardClaimed would create the record, and InitFromServerData
// would then skip its resets.
bool Model::IsActivityOpened() { return EventBase::IsActivityOpened() && !(HasData() && IsAllRewardClaimed()); }

StorageEaster2022& RecordOfRun(const std::string& storageKey) {
    return *Activity::Configure::GetData().ActivityEaster2022.GetOrAdd(storageKey);
}

StorageEaster2022& Model::GetData() const { return RecordOfRun(StorageKey()); }
bool Model::HasData() const { return Activity::Configure::GetData().ActivityEaster2022.Has(StorageKey()); }

void Model::ReportEntry(const std::string& place) {
    if (_reportedPlaces.insert(place).second) Report(OpsAction::ShowEntry, {place});
}

// Asks without marking, so it can be repeated; AutoPop uses up the day.
bool Model::CheckAutoPop() { return IsIn(Phase::Play) && OnceADay(GetData().LastAutoOpenTime).IsDue(); }

void Model::AutoPop() {
    if (IsIn(Phase::Play)) OnceADay(GetData().LastAutoOpenTime).Mark();
}

// --- Tickets --------------------------------------------------------------------------------------------------------

bool Model::EarnsTickets(int levelId) {
    return IsActivityOpened() && ClientMgr::Instance().IsMapMain() &&
           !HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId);
}

void Model::OnLevelStart(const BaseEvent& event) {
    if (IsActivityOpened() && ClientMgr::Instance().IsMapMain()) _levelId = event.Get<int>(0);
}

void Model::OnLevelEnd(bool won) {
    if (!won || !EarnsTickets(_levelId)) return;
    HotelItemModel::Instance().AddItem(_tables.GetTicketsByType(TicketType::Egg).ItemId, 1,
                                       Reason(ItemChangeReason::Easter2022GetTicket));
}

void Model::FlyTicket(Vec2 from) {
    if (!WidgetNode() || !EarnsTickets(_levelId)) return;
    Vec2 to = WidgetNode()->Find("Root/vfx_BG")->Position().Flat();
    EffectManager::Instance().FlyRewards(_tables.GetTicketsByType(TicketType::Egg).ItemId, 1, from, to,
                                         TicketFlightSeconds);
}

int Model::TicketCount(TicketType type) const {
    return HotelItemModel::Instance().ItemNumber(_tables.GetTicketsByType(type).ItemId);
}

// Compared with the cost, not with 1: at a cost of 2 a single ticket isn't enough.
bool Model::HasTicket(TicketType type) const { return TicketCount(type) >= _tables.GetTicketsByType(type).Cost; }

ItemChangeReasonArgs Model::CostReason(TicketType type) const {
    return Reason(type == TicketType::Egg ? ItemChangeReason::Easter2022OpenEgg : ItemChangeReason::Easter2022Revive);
}

bool Model::CostTicket(TicketType type) {
    if (!HasTicket(type)) return false;
    const Tickets& ticket = _tables.GetTicketsByType(type);
    HotelItemModel::Instance().CostItem(ticket.ItemId, ticket.Cost, CostReason(type));
    return true;
}

bool Model::CostDiamond(TicketType type) {
    int price = _tables.GetTicketsByType(type).Price;
    if (HotelDiamondModel::Instance().DiamondNumber() < price) return false;
    HotelDiamondModel::Instance().CostDiamond(price, CostReason(type));
    return true;
}

// --- A round --------------------------------------------------------------------------------------------------------

Saved<int>& Model::Rounds(TicketType type) const {
    return type == TicketType::Egg ? GetData().Tickets1Times : GetData().Tickets2Times;
}

// The free round counts before its draw and the others after theirs: a novice has one more safe round than the table
// says.
void Model::BeginRound(TicketType paidWith) {
    bool countsFirst = paidWith == TicketType::Egg && IsNextFree(paidWith);
    if (countsFirst) ++Rounds(paidWith);
    // IsBreakOff marks a round that is drawn but not settled. Coming back to one keeps its stored
    // eggs and outcome, so leaving can't bring a new draw.
    if (!GetData().IsBreakOff) GetRandomRewards();
    GetData().IsBreakOff = true;
    if (!countsFirst) ++Rounds(paidWith);
}

// With a NoviceWinCount of 3 and a free first round, the draws see the counts 1, 1, 2 and 3 and
// can't fail: four rounds. The fifth sees 4.
bool Model::IsNovice() const { return Rounds(TicketType::Egg) <= _tables.GetConfigBase().NoviceWinCount; }

bool Model::GetIsfaild() const {
    const Base& odds = _tables.GetConfigBase();
    // A signed streak: failures count up from 0, wins count down.
    int failures = GetData().FaildCount;
    // What rules out a failure comes before what forces one. With a FaildCount of 2 and a WinCount
    // of 3 in the table, a streak of 2 must win, -3 must fail, and those between go by
    // FaildWeight.
    if (IsNovice() || GetData().IsFaildView || failures >= odds.FaildCount) return false;
    return -failures >= odds.WinCount || Random::Instance().Range(0, 100) < odds.FaildWeight;
}

// A revive keeps the eggs of the round that has failed.
void Model::GetRandomRewards() {
    StorageEaster2022& record = GetData();
    // Needs the streak as it was before this round, and has to be set before DrawEggs reads it.
    record.IsFaild = GetIsfaild();
    if (!record.IsFaildView) {
        int streak = record.FaildCount;
        // A change of outcome restarts the streak: -2 and a failure give 1, 2 and a win give -1.
        // Novice rounds leave it alone.
        if (!IsNovice()) record.FaildCount = record.IsFaild ? std::max(streak, 0) + 1 : std::min(streak, 0) - 1;
        DrawEggs();
    }
    // The revive is asked for first, since its IsFaild is false like that of a win.
    const char* outcome = record.IsFaildView ? "3" : record.IsFaild ? "2" : "1";
    Report(OpsAction::Progress, {outcome, std::to_string(Progress())});
}

// The first one drawn is the prize: an empty egg's can still be won by a revive.
void Model::DrawEggs() {
    StorageEaster2022& record = GetData();
    std::vector<int> ids;
    // A win takes one normal reward as the prize and then two gold ones; a failure takes three
    // gold ones, so the prize a revive can still win is gold.
    if (!record.IsFaild) ids = _tables.GetRandomPoolRewards(Progress(), PoolType::Normal, 1);
    std::ranges::copy(_tables.GetRandomPoolRewards(Progress(), PoolType::Gold, RewardsInRound - int(ids.size())),
                      std::back_inserter(ids));
    record.NormalRewards.Clear();
    // NormalRewards holds the prize, whichever pool it came from, and RoundRewards puts it first.
    record.NormalRewards.Add(ids.front());
    record.GoldRewards.Clear();
    record.GoldRewards.AddRange({ids.begin() + 1, ids.end()});
}

// The tables may have changed since the round was drawn: then its eggs are filled anew.
std::array<ItemData, RewardsInRound> Model::RoundRewards() {
    std::vector<int> ids(GetData().NormalRewards.begin(), GetData().NormalRewards.end());
    ids.insert(ids.end(), GetData().GoldRewards.begin(), GetData().GoldRewards.end());
    auto isKnown = [this](int id) { return bool(_tables.GetPoolById(id)); };
    if (ids.size() != RewardsInRound || !std::ranges::all_of(ids, isKnown)) {
        DrawEggs();
        // Ends after one repeat: DrawEggs stores three ids taken from the current tables.
        return RoundRewards();
    }
    std::array<ItemData, RewardsInRound> rewards;
    std::ranges::transform(ids, rewards.begin(), [this](int id) {
        Row<RewardPool> row = _tables.GetPoolById(id);
        return ItemData{row->ItemId, row->ItemCount};
    });
    return rewards;
}

void Model::Find(const ItemData& item) {
    auto& found = GetData().CumulativeRewards;
    found.Set(item.Id, found.Get(item.Id) + item.Count);
}

void Model::SettleRound() {
    StorageEaster2022& record = GetData();
    // A second call finds the mark gone, so a prize is counted once.
    if (!record.IsBreakOff) return;
    record.IsBreakOff = false;
    record.IsFaildView = record.IsFaild.Get();
    if (record.IsFaild) return;
    // Done before Progress moves, because RoundRewards may draw anew and has to use the pools of
    // the level just played.
    Find(RoundRewards().front());
    record.Progress = std::min(Progress() + 1, _tables.ProgressCount());
    if (Progress() == _tables.ProgressCount()) Report(OpsAction::Finish);
}

void Model::GiveUp() {
    StorageEaster2022& record = GetData();
    if (!HasFailed()) return;
    record.IsFaildView = false;
    // With chests at 3 and 6, a player at 5 goes back to 3.
    record.Progress = GetSavePoint();
    record.CumulativeRewards.Clear();
}

// --- The track ------------------------------------------------------------------------------------------------------

int Model::GetSavePoint() const {
    // Until the first chest is reached, the start of the track is the save point. Later chests
    // replace earlier ones, which works because they ascend.
    int savePoint = 0;
    for (const Row<Levels>& chest : _tables.Chests()) {
        if (chest->Level <= Progress()) savePoint = chest->Level;
    }
    return savePoint;
}

UIMainState Model::GetUIMainState() const {
    using enum UIMainState;
    bool isAtSavePoint = Progress() == GetSavePoint(), hasFound = !GetData().CumulativeRewards.empty();
    // At a save point with nothing unclaimed a failure has nothing to take away, and so has a
    // state of its own.
    if (GetData().IsFaildView) return isAtSavePoint && !hasFound ? SavePointResurge : Resurge;
    if (IsAllRewardClaimed()) return Complete;
    if (!isAtSavePoint) return Normal;
    return hasFound ? SavePointGet : SavePointPlay;
}

LevelState Model::GetLevelState(int level) const {
    if (level < 0 || level > _tables.ProgressCount()) return LevelState::None;
    if (level == ProgressViewed()) return LevelState::CanClaim;
    return level < ProgressViewed() ? LevelState::Claimed : LevelState::NotClaim;
}

BoxState Model::GetBoxStatus(int level) const {
    if (level < 0 || level > _tables.ProgressCount()) return BoxState::None;
    // Between the two marks lie the chests reached but not emptied: with ProgressViewed 2 and
    // Progress 5, a chest at 3 is CanClaim.
    if (level <= ProgressViewed()) return BoxState::Claimed;
    return level <= Progress() ? BoxState::CanClaim : BoxState::NotClaim;
}

bool Model::IsSavePointNotClaim() const { return Progress() == GetSavePoint() && !GetData().CumulativeRewards.empty(); }

bool Model::IsAllRewardClaimed() const {
    // Seeing the end isn't enough: finds that haven't been claimed keep the event open.
    return ProgressViewed() >= Progress() && Progress() >= _tables.ProgressCount() &&
           GetData().CumulativeRewards.empty();
}

Row<Levels> Model::GetRewardFirst() const {
    for (const Row<Levels>& chest : _tables.Chests()) {
        // Gives the lowest such chest. EmptyChest then raises ProgressViewed to it, so repeated
        // calls walk through the chests in order.
        if (chest->Level > ProgressViewed() && chest->Level <= Progress()) return chest;
    }
    return nullptr;
}

void Model::EmptyChest(const Levels& chest) {
    if (chest.Level <= ProgressViewed()) return;
    for (const ItemData& item : ItemsOf(chest)) Find(item);
    GetData().ProgressViewed = chest.Level;
}

void Model::ViewProgress() {
    // Compared here because the next line makes both equal. Chests up to Progress count as emptied
    // from then on, so those GetRewardFirst still gives have to be emptied earlier.
    bool hasAdvanced = Progress() > ProgressViewed();
    GetData().ProgressViewed = Progress();
    if (hasAdvanced && IsAllRewardClaimed()) SetManualEnd(true);
}

Rewards::Items Model::Unclaimed() const {
    Rewards::Items items;
    for (auto [id, count] : GetData().CumulativeRewards) items.push_back({id, count});
    return items;
}

Rewards::Items Model::RewardsOf(RewardType type, int id) const {
    if (type == RewardType::RewardPool) return Unclaimed();
    if (type == RewardType::Tickets) {
        const Tickets& ticket = _tables.GetTicketsByType(TicketType(id));
        return {{ticket.ItemId, ticket.BuyQuantity}};
    }
    // An unknown id gives an empty list. Track rows are looked up by their row id, not by level.
    auto itemsOf = [](const auto& row) { return row ? ItemsOf(*row) : Rewards::Items(); };
    if (type == RewardType::EasterBundle) return itemsOf(_tables.GetEasterBundleById(id));
    return itemsOf(Config::Easter2022ConfigManager::Instance().LevelsList.First(&Levels::Id, id));
}

void Model::GetReward(RewardType type, int id) {
    Rewards::Grant(RewardsOf(type, id), Reason(ItemChangeReason::Easter2022Giveup));
}

void Model::Claim() {
    Rewards::Items items = Unclaimed();
    // Emptied before the grant, so what is handed out no longer counts as unclaimed; items is a
    // copy.
    GetData().CumulativeRewards.Clear();
    Rewards::GrantInChest(items, Reason(ItemChangeReason::Easter2022Giveup), ChestType::Purple);
    // The last claim can close the event through IsActivityOpened, and the entrance goes by that.
    RefreshEntrances();
}

// Only an empty egg costs what has been found, unless it is revived. A chest that is reached counts, also while the
// window hasn't emptied it yet.
std::vector<Activity::OwedReward> Model::Owes() {
    // HasData is asked first, so that the question doesn't create a record.
    if (!HasData() || HasFailed()) return {};
    Rewards::Items items = Unclaimed();
    for (const Row<Levels>& chest : _tables.Chests()) {
        if (GetBoxStatus(chest->Level) == BoxState::CanClaim)
            std::ranges::copy(ItemsOf(*chest), std::back_inserter(items));
    }
    if (items.empty()) return {};
    // Settles both sources of the items: the finds are cleared, and the chests count as emptied
    // once ProgressViewed reaches Progress.
    auto settle = [this] {
        GetData().CumulativeRewards.Clear();
        GetData().ProgressViewed = Progress();
    };
    // Progress 5 after 12 counted egg rounds gives 5-12, so a debt from a later round gets another
    // id.
    return {{.Id = Format("{0}-{1}", Progress(), GetData().Tickets1Times.Get()),
             .Items = items,
             .Reason = Reason(ItemChangeReason::Easter2022Giveup),
             .Chest = ChestType::Purple,
             .Settle = settle}};
}

}  // namespace Easter2022
