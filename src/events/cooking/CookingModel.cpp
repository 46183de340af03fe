/*
 * Runs a player's cooking event from the first meeting to the payment. InitFromServerData reads
 * the tables and then builds the board from them, while MeetGame ties the model to the entrance,
 * to level starts and to gifts of bags. Won levels add bags, OpenBags turns bags into ingredients,
 * and Cook turns ingredients into points, then works out the final rank and notes the prize in the
 * save. Most state lives in that save, reached through GetData, which creates the record on first
 * use; whoever needs to know whether there is one must ask HasData first.
 */
#include "events/cooking/CookingModel.h"

#include "app/util/RandomUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/data/Text.h"
#include "engine/motion/Animator.h"
#include "events/common/frame/Utils.h"
#include "events/cooking/views/UIMain.h"
#include "guide/queue/RewardSendCenter.h"
#include "level/LevelListener.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapUtils.h"
#include "save/records/StorageHotelActivity.h"
#include "save/records/StorageLeaderboards.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

namespace MarchCooking2022 {

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{
    {.OnEnd = [](int levelId, bool won) { Model::Instance().OnLevelEnd(levelId, won); }}};
static const Registered<RewardSendCenter::ReportsFinish> NAMELESS{{"OPS_EVENT_TYPE_MARCHCOOKING2022"}};

static int64_t ServerNow() { return int64_t(Activity::Utils::GetServerTime()); }

static std::string GetBIInfo(std::string_view kind) {
    return Tamberlo::Config::Events::FindBi(Model::ConfigMgr().BIList, kind);
}

static void ShowBagsAtHome(int count) {
    Tamberlo::RedPointCenter::Instance().Set(Tamberlo::RedPointKeys::MarchCooking2022Activity, count);
}

// --- How it meets the game ------------------------------------------------------------------------------------------

static void EnterKitchen() {
    // Only the number shown at home goes to 0 here. The saved FoodBag stays as it is, so the bags
    // can still be opened.
    ShowBagsAtHome(0);
    UIMain::Open();
}

void Model::MeetGame() {
    Offer(Entrance{.Id = "MarchCooking2022",
                   .Template = "EventMarchCooking2022_UIEntrance",
                   .Opens = &EnterKitchen,
                   .When = {this, &Model::IsActivityOpened},
                   .TakeGain = {this, &Model::ShowNewBags},
                   .Adds = [this](Node&) { OnEntranceMade(); }});
    OfferGuides();
    AddEvent(EventEnum::HotelLevelStart, {this, [this](const BaseEvent&) { _isStartlevel = true; }});
    AddEvent(EventEnum::ADD_FOODBAG_COUNT, {this, [this](const BaseEvent& event) { AddFoodBags(event.Get<int>(0)); }});
}

void Model::OnEntranceMade() {
    // Rank() throws until InitFromServerRank has built a board, so no entrance may be made before
    // that. On a board that already runs, StartAI does nothing.
    Rank().StartAI();
    ShowBagsAtHome(GetData().FoodBag);
}

// Those of a level wait until the player is at home.
int Model::ShowNewBags() {
    Ref<Node> button = EntranceNode();
    // Leaving early keeps _newBags, so bags won while the entrance is away are added up and shown
    // by a later call.
    if (_newBags == 0 || !button || !button->IsActive()) return 0;
    button->Get<Animator>()->SetTrigger("Show");
    // Returning the count and zeroing it in one step shows each gain once: after two new bags this
    // gives 2, and the next call gives 0.
    return std::exchange(_newBags, 0);
}

void Model::OnLevelEnd(int levelId, bool won) {
    // The exchange uses up the start of the level, so a second end reported without a new start
    // brings no bags.
    if (!IsActivityOpened() || !std::exchange(_isStartlevel, false)) return;
    if (won && HotelMapUtils::CheckMainMapActivityValid(levelId)) AddFoodBags(ConfigBase().FoodBagOutput);
}

void Model::AddFoodBags(int count) {
    if (!Entity()) return;
    // A negative count lowers the saved bags but not _newBags: from 5 bags and 2 new ones, a count
    // of -1 leaves 4 and still 2.
    ShowBagsAtHome(GetData().FoodBag += count);
    _newBags += std::max(count, 0);
    ShowNewBags();
}

void Model::OnFrame() {
    EventBase::OnFrame();
    if (_rank && IsActivityOpened()) _rank->UpdateAIWhenDue();
}

void Model::OnFocus(bool) {
    // Catches up at once on either change of focus, without waiting for the refresh interval.
    // UpdateAI itself returns if the board isn't running.
    if (_rank) _rank->UpdateAI();
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    // Must come before the first GetData, which would create the record and make every player look
    // like one who has already played.
    if (!HasData()) RepeatGuides();
    ReadTables(record.ConfigJson);
    InitFromServerRank();
    int64_t left = GetLeftOpenTime();
    GetData().RankData.CompleteTime = left > 0 ? left : int64_t(record.EndTime);
}

void Model::ReadTables(const std::string& configJson) {
    Tables& tables = ConfigMgr();
    tables.InitConfig(configJson);
    // Both indexes are rebuilt because this runs again with each InitFromServerData; without
    // clearing, the groups would hold their recipes twice.
    _cookbookGroupDic.clear();
    _cookbookDic.clear();
    for (const Row<CookBook>& recipe : tables.CookBookList) {
        _cookbookGroupDic[recipe->Group].push_back(recipe);
        _cookbookDic[recipe->Id] = recipe;
        Require(!recipe->FoodMaterialIds.empty(), "a recipe has no ingredients");
        // Cook and HasEnoughFoodForCookBook walk both lists with one index, so their lengths must
        // agree.
        Require(recipe->FoodMaterialIds.size() == recipe->FoodMaterialCount.size(), "an ingredient has no count");
    }
    // Has to precede the checks below that use ConfigBase, which dereferences the first base row.
    Require(!tables.BaseList.empty(), "there is no base row");
    Require(_cookbookDic.contains(FirstRecipe), "there is no first recipe");
    // Groups must be numbered from 1 without gaps, because GroupCount is used as the highest
    // number. Groups 1, 2 and 4 give a count of 3, and the check fails at group 3.
    for (int group = 1; group <= GroupCount(); ++group) Require(_cookbookGroupDic.contains(group), "a group is empty");
    Require(int(ConfigBase().LevelIcon.size()) >= GroupCount(), "a group has no icon");
    Require(int(ConfigBase().UpgradeGoals.size()) >= GroupCount(), "a level has no goal");
    const char* fault = ::Rank::Model::FindFault(tables.RankConfig);
    Require(!fault, fault);
}

void Model::ForgetRun() {
    // The board is stopped but kept, so Rank() still works until InitFromServerRank replaces it.
    if (_rank) _rank->StopAI();
    _newBags = 0;
}

bool Model::HasData() const { return Activity::Configure::GetData().ActivityMarchCooking2022.Has(StorageKey()); }

StorageMarchCooking2022& Model::GetData() const {
    // Although const, this adds an empty record to the save when there is none.
    return *Activity::Configure::GetData().ActivityMarchCooking2022.GetOrAdd(StorageKey());
}

StorageDictionary<int, StorageCookingRank>& Model::GetLastRankData() {
    return Activity::Configure::GetData().ActivityCookingRankData;
}

SpritePtr Model::GetSprite(const std::string& name) {
    return Ferrunkit::Asset::ResourcesManager::Instance().GetSprite(ConfigBase().Atlas, name);
}

// Who has joined plays on in the time of rewards, as long as their own time lasts.
bool Model::IsActivityOpened() {
    if (ConfigMgr().BaseList.empty()) return false;
    // Who never joined has a start time of 0, which puts their own end just AliveTime hours after
    // zero; GetLeftOpenTime then gives 0, and the time of rewards doesn't let them in.
    if (!EventBase::IsActivityOpened()) return IsActivityInReward() && GetLeftOpenTime() > 0;
    // Asking has an effect: the first call while the event is open starts the player's own clock,
    // and later calls leave it alone.
    if (GetData().ActivityStartTime == 0) GetData().ActivityStartTime = ServerNow();
    return GetLeftOpenTime() > 0;
}

int64_t Model::OwnEndTime() const {
    // The factor is widened to 64 bits because the product outgrows an int: 720 hours are
    // 2,592,000,000 milliseconds, above the limit of 2,147,483,647.
    return GetData().ActivityStartTime + ConfigBase().AliveTime * int64_t(Activity::Utils::Hour);
}

int64_t Model::GetLeftOpenTime() const {
    return ConfigMgr().BaseList.empty() ? 0 : std::max<int64_t>(OwnEndTime() - ServerNow(), 0);
}

int64_t Model::TimeLeft() { return IsActivityOpened() ? GetLeftOpenTime() : GetActivityRewardLeftTime(); }

std::string Model::TimeLeftText() {
    return IsActivityOpened() ? CommonUtils::FormatLongToTimeStr(GetLeftOpenTime())
                              : Localized("UI_event_valentine_end");
}

std::string Model::Debug_Clear() {
    // Clearing comes first, so that IsActivityActive finds no start time and, while the event is
    // open, starts a new one. The new board then finds no saved bots.
    GetData().Clear();
    if (!IsActivityActive()) return "not open";
    RepeatGuides();
    InitFromServerRank();
    return "ok";
}

// --- Ingredients ----------------------------------------------------------------------------------------------------

void Model::AddFood(int id, int count) {
    // Takes away as well as adds, and doesn't stop at zero itself; Cook asks CanCook before it
    // passes negative counts.
    GetData().FoodList.Set(id, GetFoodCount(id) + count);
    ZovuzAD::SendItemChangeEvent("GameEventCookingRaceFood", 0, 0,
                                 {ItemChangeReason::None, std::to_string(id), std::to_string(count)});
}

std::vector<int> Model::GetAllCookBookByLevel(int group) {
    std::vector<int> foods;
    for (const Row<CookBook>& recipe : ConfigMgr().CookBookList) {
        for (int id : recipe->FoodMaterialIds) {
            // Keeps the order of first appearance and drops repeats: recipes needing {1, 2} and
            // {2, 3} give 1, 2, 3.
            if (recipe->Group == group && std::ranges::count(foods, id) == 0) foods.push_back(id);
        }
    }
    return foods;
}

bool Model::IsUnlockFood(int id) const {
    // Ends at the first locked group. Levels count from 0 and groups from 1, so at level 1 it
    // looks through groups 1 and 2.
    for (int group = 1; IsUnlockCookBookGroup(group); ++group) {
        if (std::ranges::count(GetAllCookBookByLevel(group), id) > 0) return true;
    }
    return false;
}

static void ReportFood(int id, int count, const std::string& recipeId = "") {
    std::string event = GetBIInfo("RaceFood");
    if (!event.empty()) ZovuzAD::SendGameEvent(event, std::to_string(id), std::to_string(count), recipeId);
}

static void PutIn(std::vector<FoodAmount>& heap, int id, int count) {
    auto same = std::ranges::find(heap, id, &FoodAmount::Id);
    if (same == heap.end()) return heap.push_back({id, count});
    same->Count += count;
}

// A bag holds no ingredient twice.
static void DrawBag(std::vector<FoodAmount>& heap) {
    // The pool is local, so each bag draws from the full table again; two bags may bring the same
    // ingredient, and PutIn then adds up the counts.
    RandomUtil pool;
    for (const Row<FoodMaterial>& food : Model::ConfigMgr().FoodMaterialList) {
        pool.AddRandomConfig({food->Id, food->Rate});
    }
    for (int i = 0; i < Model::ConfigBase().FoodOutPut; ++i) {
        const auto* drawn = pool.GetRandomValue();
        // When nothing more can be drawn, the bag ends with what it has so far.
        if (!drawn) return;
        PutIn(heap, drawn->Id, 1);
        // Taking the drawn ingredient out of the pool is what keeps it from coming twice in this
        // bag. It has to follow the last other use of drawn, which may point into the pool.
        pool.RemoveRandomConfig(drawn->Id);
    }
}

// Who hasn't cooked yet finds what the first recipe needs in the first bag, and gets that bag without having won it.
std::vector<FoodAmount> Model::OpenBags() {
    std::vector<FoodAmount> found;
    int bags = GetData().FoodBag;
    if (NeedsFirstBag()) {
        const CookBook& first = *FindRecipe(FirstRecipe);
        for (size_t i = 0; i < first.FoodMaterialIds.size(); ++i) {
            // Only the gap is filled: with 3 needed and 1 at hand, 2 are added.
            int missing = first.FoodMaterialCount[i] - GetFoodCount(first.FoodMaterialIds[i]);
            if (missing > 0) PutIn(found, first.FoodMaterialIds[i], missing);
        }
        // This bag replaces one of the player's own, so 3 bags mean this one and two drawn ones.
        // With none it goes to -1, and the loop below draws nothing.
        --bags;
    }
    for (; bags > 0; --bags) DrawBag(found);

    for (auto [id, count] : found) {
        AddFood(id, count);
        if (FindFood(id)) ReportFood(id, count);
    }
    // The bags are used up only if they yielded something, so an empty draw doesn't cost the
    // player any.
    if (!found.empty()) GetData().FoodBag = 0;
    return found;
}

// --- Recipes --------------------------------------------------------------------------------------------------------

Row<CookBook> Model::FindRecipe(int id) const {
    auto recipe = _cookbookDic.find(id);
    return recipe == _cookbookDic.end() ? nullptr : recipe->second;
}

Rows<CookBook> Model::RecipesOf(int group) const {
    // Sorting a copy leaves the group in table order for other readers. An unknown group makes
    // at() throw, so callers should stay within 1 and GroupCount.
    Rows<CookBook> recipes = _cookbookGroupDic.at(group).Copy();
    std::ranges::stable_sort(recipes, {}, [](const Row<CookBook>& recipe) { return recipe->Points; });
    return recipes;
}

bool Model::IsUnlockCookBook(int id) const {
    Row<CookBook> recipe = FindRecipe(id);
    // Level() starts at 0 and UnlockLevel is compared with one more, so a recipe with UnlockLevel
    // 1 is open from the start.
    return recipe && Level() + 1 >= recipe->UnlockLevel;
}

bool Model::HasEnoughFoodForCookBook(int id) const {
    Row<CookBook> recipe = FindRecipe(id);
    if (!recipe) return false;
    std::vector<FoodAmount> needed;
    for (size_t i = 0; i < recipe->FoodMaterialIds.size(); ++i) {
        // Amounts are added up by ingredient first. A recipe listing one ingredient with 2 and
        // again with 1 needs 3, while separate checks would be content with 2.
        PutIn(needed, recipe->FoodMaterialIds[i], recipe->FoodMaterialCount[i]);
    }
    return std::ranges::all_of(needed, [this](FoodAmount food) { return GetFoodCount(food.Id) >= food.Count; });
}

bool Model::CanCook(int id) { return IsActivityOpened() && IsUnlockCookBook(id) && HasEnoughFoodForCookBook(id); }

bool Model::Cook(int id) {
    if (!CanCook(id)) return false;
    const CookBook& recipe = *FindRecipe(id);
    for (size_t i = 0; i < recipe.FoodMaterialIds.size(); ++i) {
        AddFood(recipe.FoodMaterialIds[i], -recipe.FoodMaterialCount[i]);
        ReportFood(recipe.FoodMaterialIds[i], -recipe.FoodMaterialCount[i], std::to_string(id));
    }
    // The points have to be added before the rank is saved, since both the projection and the
    // history entry read the player's score.
    Rank().AddScore(recipe.Points);
    SaveRankOnActivityEnd();
    return true;
}

int Model::GetLevelGoal(int level) const {
    const List<int>& goals = ConfigBase().UpgradeGoals;
    // With goals {0, 100, 300} and three groups, level 0 is asked for goal 1 and gets 100. At the
    // highest level the last goal, 300, is given whatever was asked.
    return IsMaxlevel() ? goals.back() : goals[size_t(std::clamp(level, 0, int(goals.size()) - 1))];
}

// Doesn't look at the score; that is what HasReachedNextLevel is for. With three groups the level
// stops at 2.
void Model::AddLevel() { GetData().CurrentLevel = std::min(Level() + 1, GroupCount() - 1); }

// --- The board ------------------------------------------------------------------------------------------------------

::Rank::Model& Model::Rank() const {
    if (!_rank) throw MissingObject();
    return *_rank;
}

void Model::InitFromServerRank() {
    // The constructor already calls both callbacks through StartAI, before _rank is assigned. They
    // must therefore not use Rank(), which would still throw or give the previous board.
    _rank = std::make_unique<::Rank::Model>(
        ConfigMgr().RankConfig, [this]() -> StorageRank& { return GetData().RankData; }, Mode(),
        [this] { return GetActivityInfoRank(); });
}

std::string Model::RunId() const { return Mode() == Activity::ActivityMode::CustomMode ? UserData() : ActivityId(); }

::Rank::Model::ActivityInfo Model::GetActivityInfoRank() {
    if (!IsActivityActive()) return {.leftTime = TimeLeft(), .LastRankData = &GetLastRankData()};
    return {.activityId = RunId(),
            .opened = IsActivityOpened(),
            .inReward = IsActivityInReward(),
            .leftTime = TimeLeft(),
            .openTime = GetData().ActivityStartTime,
            .aliveTime = int64_t(EndTime() - StartTime()),
            .LastRankData = &GetLastRankData()};
}

void Model::SaveRankOnActivityEnd() {
    RewardSendCenter::Model::Instance().Logout(ActivityId());  // where earlier versions have left the prize
    // Looks ahead to the player's own end, so the prize is already noted if the player doesn't
    // come back before then.
    int rank = Rank().ProjectRank(OwnEndTime());
    Activity::Utils::L("the cook stands at {0}, and will end at {1}", GetData().RankData.PlayerRank.Get(), rank);
    SaveLastActivityData(rank);
    // Only the latest projection counts: after a dish that lifts the player from place 3 to 2, the
    // list holds "2" alone, or nothing if that place pays nothing.
    GetData().CanClaimRewards.Clear();
    if (Rank().FinalReward(rank)) GetData().CanClaimRewards.Add(std::to_string(rank));
}

// The prize, which only home hands over, and the goals whose chests are still shut.
std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    // Both tests protect what follows: GetData would create a record for someone who never played,
    // and Rank() would throw without a board.
    if (!HasData() || !_rank) return owed;
    for (const std::string place : GetData().CanClaimRewards) {
        Row<::Rank::RankReward> prize = Rank().FinalReward(ToNumber<int>(place).value_or(0));
        if (!prize) continue;
        ItemChangeReason reason = ZovuzAD::ParseItemChangeReason(GetBIInfo("RewardCenter"));
        owed.push_back({.Id = "prize",
                        .Items = Rewards::Of(prize->RewardIds, prize->RewardCounts),
                        .Reason = {reason, ActivityId(), "2", place},
                        .Chest = ::Rank::ChestOf(*prize),
                        .Settle = [this] { GetData().CanClaimRewards.Clear(); },
                        .Text = "Cook_reward",
                        .TextValues = {place},
                        .Report = "GAME_EVENT_REWARD_CENTER_EVENT_RESULT",
                        .ReportValues = {ActivityId(), place, std::to_string(Score())}});
    }
    const Rows<::Rank::RankReward> goals = Rank().GetRewardsByType(::Rank::RewardKind::ForPoints);
    for (size_t next = size_t(GetData().RankData.GetRewardPoints.Get()); next < goals.size(); ++next) {
        // Goals are sorted by the points they ask for, so the first one out of reach ends the
        // search. With goals 100, 300 and 600, one already paid and a score of 350, only the 300
        // is owed.
        if (Score() < goals[next]->RewardRange.front()) break;
        owed.push_back({.Id = "goal" + std::to_string(next),
                        .Items = Rewards::Of(goals[next]->RewardIds, goals[next]->RewardCounts),
                        .Reason = {ItemChangeReason::CookingRace, "1"},
                        .Chest = ::Rank::ChestOf(*goals[next]),
                        .Settle = [this] { ++GetData().RankData.GetRewardPoints; }});
    }
    return owed;
}

void Model::SaveLastActivityData(int rank) {
    auto& history = GetLastRankData();
    int number = int(history.size());
    // Entries are numbered from 1 and the newest has the number size(). If it belongs to this run
    // it is overwritten; otherwise a history of 2 gets entry 3. Saving after every dish thus keeps
    // one entry a run.
    if (auto latest = history.Get(number); !latest || latest->ActivityId.Get() != RunId()) ++number;
    StorageCookingRank& run = *history.GetOrAdd(number);
    run.Id = number;
    run.ActivityId = RunId();
    run.Rank = rank;
    run.Score = Score();
}

Rewards::Items Model::ClaimGoal() {
    auto goal = Rank().ReachedGoal();
    if (!goal) return {};
    Rewards::Items items = Rewards::Of(goal->RewardIds, goal->RewardCounts);
    // The goal is marked as paid before its items are granted, so anything that looks during the
    // grant sees the next one.
    ++GetData().RankData.GetRewardPoints;
    Rewards::Grant(items, {ItemChangeReason::CookingRace, "1"});
    return items;
}

void Model::OnRankChanged() {
    DOGuide(Guide3);
    Report(OpsAction::Progress, {std::to_string(GetData().RankData.PlayerRank)});
}

}  // namespace MarchCooking2022
