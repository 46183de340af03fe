/*
 * Owns the boards and drives them from start to payment. Init builds one for each table row with a
 * known category, and the first fetch follows as soon as there is a login, from Init or from the
 * opening of the home. After that the task system asks through SettleBoards whether finished
 * boards have to be left or a reward shown. The window does the paying by calling Reward, whose
 * tag in the save is what later lets a board be left.
 */
#include "services/leaderboard/Model.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/ContentCheck.h"
#include "engine/data/Text.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "meta/progress/OpenConditions.h"
#include "net/APIManager.h"
#include "player/wallet/HotelItemModel.h"
#include "services/leaderboard/Utils.h"
#include "services/leaderboard/window/UIEntrance.h"
#include "services/leaderboard/window/UIMain.h"
#include "ui/tasks/TaskSystem.h"

namespace Leaderboard {

using Ferrunkit::DebugUtil;
using Tables::LeaderboardConfigManager;

static bool IsRewardGroup(const std::string& id) {
    const auto& rewards = LeaderboardConfigManager::Instance().RewardList;
    return std::ranges::any_of(rewards, [&](auto& reward) { return std::to_string(reward->RewardGroup) == id; });
}

static void CheckBoardTables(ContentCheck& check) {
    LeaderboardConfigManager::Instance().InitConfig();
    // The predicates give the names that the column rules below refer to, so they have to be
    // declared under exactly those names.
    check.Exists("kind of score", [](const std::string& name) { return ScoreCategory::Find(name) != nullptr; });
    check.Exists("group of rank rewards", &IsRewardGroup);
    check.In(LeaderboardConfigManager::Path)
        .Lead("kind of score", "leaderboard.Category")
        .Ids("rank reward", "reward.Id")
        .Lead("group of rank rewards", "leaderboard.RewardTypePara seasonreward.RewardGroupId")
        .Lead("map", "seasonbase.UnlockMap seasonbase.RandomMaps")
        .Lead("item", "reward.RewardIds")
        .Paired("reward.RewardIds reward.RewardCounts");
}

static const Registered<ContentCheck::Feature> NAMELESS{&CheckBoardTables};
static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};
static const Registered<HomeListener> NAMELESS{{.OnOpen = [](auto&) { Model::Instance().FetchAtStart(); }}};

void Model::Init() {
    // Makes a repeated Init start afresh, or each board would be there twice and count its events
    // twice.
    Dispose();
    LeaderboardConfigManager::Instance().InitConfig();
    for (const auto& row : LeaderboardConfigManager::Instance().LeaderboardList) {
        const ScoreCategory* category = ScoreCategory::Find(row->Category);
        if (!category) {
            DebugUtil::LogError("Not supported category {0} of the leaderboard {1}", row->Category, row->Type);
            // One bad row costs only its own board; the others still load.
            continue;
        }
        // No fetch for each board: FetchAtStart below asks for all available ones in one request.
        Register(std::make_unique<LeaderboardEntity>(row, *category), false);
    }
    TaskSystem::Model::Instance().RegiterTaskNode(*this);
    _inited = true;
    _isStartFetchDue = ActsUnasked;
    // Does nothing without a login; the flag then stays set, and the home's listener tries again.
    FetchAtStart();
}

// Goes through Unregister so that every board stops listening before it is destroyed.
void Model::Dispose() {
    while (!_entities.empty()) Unregister(*_entities.front());
    _inited = false;
}

void Model::Register(std::unique_ptr<LeaderboardEntity> entity, bool updateData) {
    // The vector holds pointers, so this reference stays good when it grows.
    LeaderboardEntity& board = *_entities.emplace_back(std::move(entity));
    board.RegisterEvent();
    board.LoadStorage();
    // While Init is still running _inited is false, so nothing is requested from here even if
    // asked.
    if (_inited && updateData) RequestData({board}, true);
}

void Model::Unregister(LeaderboardEntity& board) {
    board.UnregisterEvent();
    // Destroys the board, so the reference passed in is dead after this line.
    std::erase_if(_entities, [gone = &board](const auto& one) { return one.get() == gone; });
}

// At a first start the login comes after Init, and may bring a save with it.
void Model::FetchAtStart() {
    if (!_isStartFetchDue || !Ferrunkit::Network::API::APIManager::Instance().HasLogin()) return;
    _isStartFetchDue = false;
    // Comes before the filter: IsAvailable reads the record of the current round, which may have
    // changed with the login.
    for (const auto& board : _entities) board->LoadStorage();
    RequestData(Where(&LeaderboardEntity::IsAvailable), true);
}

bool Model::IsFunctionOpen() {
    // Only the first row counts; with an empty table the feature is closed.
    const auto& base = LeaderboardConfigManager::Instance().BaseList;
    return !base.empty() && Activity::UtilsCustom::CheckOpenType(base[0]->OpenType, base[0]->OpenTypeParam);
}

// --- Finding boards -------------------------------------------------------------------------------------------------

Model::Boards Model::Where(const std::function<bool(const LeaderboardEntity&)>& holds) const {
    Boards found;
    for (const auto& board : _entities) {
        if (holds(*board)) found.push_back(board.get());
    }
    return found;
}

Model::Board Model::GetLeaderboard(std::string_view type) const {
    Boards found = Where([=](auto& board) { return board.Type == type; });
    // Of several boards with one type the last registered wins; the result is null if there is
    // none.
    return found.empty() ? nullptr : found.back();
}

Model::Boards Model::GetLeaderboard(CategoryType category) const {
    return Where([=](auto& board) { return board.Category.Type == category; });
}

Model::Boards Model::FilterLeaderboard(ShowType tab) const {
    return Where([=](auto& board) { return board.Tab() == tab && board.IsAvailable(); });
}

static bool HasFilter(std::string_view type, std::string_view filter) {
    size_t split = type.rfind(ConstDefine::FILTER_SPLIT_KEY);
    // A type without a separator belongs to the empty filter alone. "Level_NewPlayer" matches
    // "newplayer", as the part after the last separator is compared without regard to case.
    if (split == type.npos) return filter.empty();
    return !filter.empty() && LowerCase(type.substr(split + 1)) == LowerCase(filter);
}

Model::Boards Model::FilterLeaderboard(std::string_view filter) const {
    return Where([=](auto& board) { return HasFilter(board.Type, filter) && board.IsAvailable(); });
}

// --- At home --------------------------------------------------------------------------------------------------------

std::vector<TaskSystem::TaskEntity> Model::FillTasks() {
    auto startGuide = [] {
        HotelWorldGuideManager::Instance().CheckGuide(HotelWorldGuideStepEnum::WorldGuide_Leaderboard_1, 0);
    };
    // SettleBoards, the condition of this task, has by then opened the window itself, so the
    // action has only to complete the node.
    auto complete = [] { TaskSystem::Model::Instance().CompleteTaskNode(TaskCheckLeaderboardReward); };
    return {{TaskCheckLeaderboardGuide1, {this, &Model::IsGuideDue}, startGuide},
            {TaskCheckLeaderboardReward, {this, &Model::SettleBoards}, complete}};
}

bool Model::IsGuideDue() {
    return IsFunctionOpen() && UIEntrance::Instance() &&
           HotelWorldGuideManager::Instance().CanDoGuide(HotelWorldGuideStepEnum::WorldGuide_Leaderboard_1, 0);
}

bool Model::SettleBoards() {
    if (!ActsUnasked || !IsFunctionOpen()) return false;
    // Runs in the challenge cup as well; only the reward window is held back there. Boards that
    // still owe a reward aren't left here, so the check below can find them.
    CheckQuit();
    return ClientMgr::Instance().CurMapMode != eMapMode::ChallengeCup && CheckReward();
}

void Model::CheckQuit() {
    std::vector<std::string> types;
    // Boards without an answer in this run have no known end and are passed over.
    for (const Board& board : Where(&LeaderboardEntity::IsToBeLeft)) {
        DebugUtil::Log("[CheckQuit] Leaderboard Will Quit [{0}] and ID[{1}]", board->Type, board->Id);
        types.push_back(board->Type);
    }
    Quit(types);
}

// It is the window that pays: a board which that wouldn't show would bring it up at each arrival, for nothing.
bool Model::CheckReward() {
    Boards due = Where([](auto& board) { return board.IsRewardDue() && UIMain::CanShow(board); });
    // Opens for one board at a time; others that are due stay so, as their tag isn't set, and come
    // up at a later check.
    if (!due.empty()) UIMain::Open(due.front()->Type);
    return !due.empty();
}

void Model::Reward(const LeaderboardEntity& board, const Row<Tables::Reward>& reward) {
    auto record = board.GetStorage();
    // Set even if the rank earns nothing: otherwise the board would stay due and could never be
    // left. It also comes before the items, so a check made while they are being added no longer
    // finds the reward owed.
    record->RewardTag = true;
    if (!reward) return;
    record->GainedRewards.Add(reward->Id);
    HotelItemModel::Instance().AddItems(reward->RewardIds, reward->RewardCounts,
                                        Utils::GetRewardItemChangeReasonArgs(board));
}

}  // namespace Leaderboard
