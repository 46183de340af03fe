/*
 * Keeps a player's place on a path of nodes and turns level results into steps along it.
 * ReadTables builds the path from the server's config; SetCurNode moves the player when a level
 * ends or is left, and RefreshMaxNodeAndCurRound has to follow such a move. The furthest node
 * reached and the last node paid decide together which chests are owed. MeetGame offers the game
 * an entrance, popups, a quit warning, a widget and guides, whose callbacks work on the same saved
 * record.
 */
#include "events/garden/GardenModel.h"

#include <algorithm>
#include <map>

#include "events/common/frame/Utils.h"
#include "events/common/views/CommonWindows.h"
#include "events/garden/GardenBI.h"
#include "events/garden/UIMain.h"
#include "events/garden/UIWarning.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/progress/HotelMapUtils.h"

namespace EventGarden {

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{
    {.OnEnd = [](int levelId, bool won) { Model::Instance().OnLevelEnd(levelId, won); }}};

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    OfferEntrance();
    Offer(Popup{.Task = "CheckGradenTaskNotice",
                .Opens = {this, &Model::OpenNotice},
                .Daily = [this] { return OnceADay(GetData().LastAutoOpenTime); },
                .On = Popup::Maps::All});
    Offer(Popup{.Task = "CheckGradenTaskMain", .Opens = &UIMain::Open, .When = [this] { return HasRewardCanClaim(); }});
    Offer(QuitWarning{.OnQuit = 10,
                      .OnDecline = 10,
                      .When = [this] { return NeedWarning(ClientMgr::Instance().CurLevelId()); },
                      .Opens = &UIWarning::Open});
    OfferWidget();
    OfferGuides();
    // A level's end is counted through OnLevelEnd, so the quit that follows must not count again.
    // Without this flag a win would be undone at once by a fall back to the round's first node.
    AddEvent(EventEnum::HotelLevelEnd, {this, [this](const BaseEvent&) { _ignoreLevelQuit = true; }});
    AddEvent(EventEnum::HotelLevelQuit, {this, &Model::OnLevelQuit});
}

void Model::OfferEntrance() {
    auto reportShown = [this](Node&) {
        // The flag lives in the model and not in the save, so the icon is reported once per model,
        // however often an entrance is added.
        if (!std::exchange(_hasShownEntrance, true)) SendIconShowBI();
    };
    Offer(Entrance{.Id = "EventGarden",
                   .Template = "EventGarden_UIEntrance",
                   .Opens = {this, &Model::OnEntranceClick},
                   .When = {this, &Model::IsActivityOpened},
                   .IsLit = [this] { return IsShowEntranceRedPoint(); },
                   .Adds = reportShown,
                   .ReportsShown = false});
}

void Model::OnEntranceClick() {
    if (RedPoint().Take()) RefreshEntrances();
    SendIconClickBI();
    UIMain::Open();
}

void Model::OpenNotice() {
    SendPopShowBI();
    Activity::NoticeWindow::Open(*this, NoticePath, [] {
        SendPopClickBI();
        UIMain::Open();
    });
}

// A ring around something on the path, which scrolls there first. Where the path ends too soon, the words come alone.
static MakeStep ShowOnPath(int tutorialId, float radius, std::function<Ref<Node>(const UIMain&)> find) {
    // The node is looked up when the step is made, not when the guide is offered, because it
    // depends on the node seen last by then. Without an open window there is no step.
    return [=]() -> std::optional<HotelWorldGuideData> {
        Ref<UIMain> window = UIMain::Get();
        if (!window) return std::nullopt;
        Ref<Node> target = find(*window);
        if (!target) return Tip(tutorialId)();
        window->ScrollTo(*target, UIMain::StepScrollSeconds);
        return Highlight(tutorialId, [target] { return target; }).Radius(radius)();
    };
}

void Model::OfferGuides() {
    GuideStep confirm =
        Press(840301, In(NoticePath, "ConfirmButton")).SpeaksOf(In(NoticePath, "Desc")).HandShifted({0, 0.5f});
    Offer(Guide{.Id = Guide1, .Window = NoticePath, .Steps = {confirm}});
    // Waits until the portrait stands still. The offsets 1 and 5 count from the node seen last: at
    // node 1 they ring nodes 2 and 6.
    Offer(Guide{.Id = Guide2,
                .Window = UIMain::Path,
                .When = [] { return UIMain::Get() && !UIMain::Get()->IsWalking(); },
                .Steps = {ShowOnPath(840302, 3, [](auto& path) { return path.GetGuideNodeRect(1); }),
                          ShowOnPath(840303, 3, [](auto& path) { return path.GetGuideNodeRect(5); }),
                          ShowOnPath(840304, 2, [](auto& path) { return path.GetGuideRewardRect(); }),
                          Highlight(840305, In(UIMain::Path, "PlayBtn"))}});
}

// --- Beside a level -------------------------------------------------------------------------------------------------

void Model::OfferWidget() {
    auto shows = [this](const LevelVisit& visit) {
        // The icon and tap callbacks aren't told which visit they serve, so it is kept here for
        // them.
        _isWidgetOfResult = visit.IsResult;
        return WayToChest(visit.IsResult);
    };
    auto icon = [this] {
        Row<NodeConfig> chest = WidgetChest(_isWidgetOfResult);
        return chest ? GiftBagOpenController::GetChestSprite(ChestType(chest->ChestShow)) : nullptr;
    };
    auto showChest = [this](Node& button) {
        if (auto chest = WidgetChest(_isWidgetOfResult))
            Activity::ShowChestTipBeside(GetBundleInfoTips(*chest), button);
    };
    Offer(LevelWidget{.Kind = eSchedule::EventGarden,
                      .Template = "EventGarden/UISchedule",
                      .When = [this](const LevelVisit& visit) { return IsLevelMatch(visit.LevelId); },
                      .Shows = shows,
                      .Icon = icon,
                      .OnTap = showChest,
                      .Wait = 1,
                      .SecondsEach = 1.4f});
}

// A result aims at the chest of the round in which its level was won.
Row<NodeConfig> Model::WidgetChest(bool isResult) const {
    // If node 5 ends round 1 and has just been won, CurNode is 6 and CurRound is 2; the row of
    // node 5 leads back to round 1 and its chest.
    Row<NodeConfig> chest = CurRoundReward(), won = GetConfigByNode(CurNode() - 1);
    return chest && won && isResult ? GetRoundReward(won->Round) : chest;
}

Activity::WidgetProgress Model::WayToChest(bool isResult) const {
    constexpr int goalWithoutChest = 5;
    Row<NodeConfig> chest = WidgetChest(isResult);
    if (!chest) return {.Goal = goalWithoutChest};
    // CurNode is the next one to win, so at node 4 with the chest on 5 the widget shows 3 of 5,
    // with 1 gained.
    int won = CurNode() - 1;
    if (GetConfigByNode(won)) return {.Now = won, .Goal = chest->NodeIndex, .Gained = 1};
    // The node before has no row. At node 1 that means nothing is won yet and the bar is empty;
    // further than one past the end, it is full.
    return {.Now = won > 0 ? chest->NodeIndex : 0, .Goal = chest->NodeIndex};
}

bool Model::IsLevelMatch(int levelId) const { return HotelMapUtils::CheckThemeActivityValid(ActivityType(), levelId); }

// A warning needs something to lose. In a round that starts at 4, quitting at 6 leads back to 4,
// but quitting at 4 changes nothing. Past the last node there is no row, and so no warning.
bool Model::NeedWarning(int levelId) {
    return IsActivityOpenedWithRes() && IsLevelMatch(levelId) && GetConfigByNode(CurNode()) &&
           CurNode() != GetFirstNodeByRound(CurRound());
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    ReadTables(record.ConfigJson);
}

void Model::ReadTables(const std::string& configJson) {
    auto& tables = Tamberlo::Config::EventGarden::EventGardenConfigManager::Instance();
    tables.InitConfig(configJson);
    std::map<int, Row<NodeConfig>> byNode;  // of two rows for one node, the later counts
    for (const Row<NodeConfig>& row : tables.RewardsList) byNode[row->NodeIndex] = row;

    _nodes.clear();
    Require(!byNode.empty(), "there are no nodes");
    for (const auto& [index, row] : byNode) {
        int roundBefore = _nodes.empty() ? 0 : _nodes.back()->Round;
        // The map yields nodes in rising order, so this demands 1, 2, 3 and so on. GetConfigByNode
        // relies on it when it reads node n at index n - 1.
        Require(index == int(_nodes.size()) + 1, "a node is missing");
        // Rounds start at 1 and then stay or rise by one: 1, 1, 2 passes, while 1, 3 doesn't.
        // GetFirstNodeByRound therefore finds the first node of each round that the path has
        // reached.
        Require(row->Round >= std::max(roundBefore, 1) && row->Round <= roundBefore + 1, "a round is out of turn");
        Require(row->ItemCount.size() >= row->ItemId.size(), "an item has no count");
        _nodes.push_back(row);
    }
}

StorageEventGarden& Model::GetData() const {
    StorageEventGarden& record = *Activity::Configure::GetData().ActivityGarden.GetOrAdd(StorageKey());
    // Rounds count from 1, so a 0 marks a record that hasn't been started. It is filled in here on
    // first use, which means that even this const getter can write to the save.
    if (record.CurRound != 0) return record;
    for (Saved<int>* field : {&record.CurRound, &record.CurNode, &record.MaxNode, &record.NodeViewed}) *field = 1;
    return record;
}

void Model::ResetData() {
    GetData().Clear();
    RepeatGuides();
    RefreshEntrances();
}

// --- The path -------------------------------------------------------------------------------------------------------

Row<NodeConfig> Model::GetConfigByNode(int node) const {
    // Null stands for a place off the path, and callers take it as such: with 10 nodes, both 0 and
    // 11 give null.
    return node >= 1 && node <= int(_nodes.size()) ? _nodes[node - 1] : nullptr;
}

int Model::GetFirstNodeByRound(int round) const {
    auto first = std::ranges::find(_nodes, round, [](const Row<NodeConfig>& row) { return row->Round; });
    return first == _nodes.end() ? 0 : (*first)->NodeIndex;
}

void Model::OnLevelEnd(int levelId, bool won) {
    if (IsActivityOpened() && IsLevelMatch(levelId)) SetCurNode(!won);
}

void Model::OnLevelQuit() {
    // Asked before the other checks, so that this quit uses up the flag whatever level it was.
    // Left standing, the flag would swallow a later quit that should count.
    if (std::exchange(_ignoreLevelQuit, false)) return;
    if (IsActivityOpened() && IsLevelMatch(-1)) SetCurNode(true);
}

void Model::SetCurNode(bool isReset) {
    if (!GetConfigByNode(CurNode())) return;
    // In a round that starts at 4, a loss at 6 leads to 4 and a win to 7. CurRound still names the
    // round of the node being left, which is why the refresh comes afterwards.
    GetData().CurNode = isReset ? GetFirstNodeByRound(CurRound()) : CurNode() + 1;
    RefreshMaxNodeAndCurRound();
}

void Model::RefreshMaxNodeAndCurRound() {
    StorageEventGarden& record = GetData();
    // Falling back doesn't lower MaxNode, so a chest that was earned stays earned.
    record.MaxNode = std::max(record.MaxNode.Get(), CurNode());
    // After the last node there is no row, and the record keeps the final round, so CurRoundReward
    // still finds that round's chest.
    if (Row<NodeConfig> node = GetConfigByNode(CurNode())) record.CurRound = node->Round;
}

// --- Chests ---------------------------------------------------------------------------------------------------------

Row<NodeConfig> Model::GetRoundReward(int round) const {
    // Searches from the back: if a round has chests on 3 and 5, the one on 5 is its reward.
    auto last =
        std::find_if(_nodes.rbegin(), _nodes.rend(), [=](auto& row) { return row->Round == round && row->Chest == 1; });
    return last == _nodes.rend() ? nullptr : *last;
}

Row<NodeConfig> Model::FirstChestFrom(int node) const {
    auto first = std::ranges::find_if(_nodes, [=](auto& row) { return row->NodeIndex >= node && row->Chest == 1; });
    return first == _nodes.end() ? nullptr : *first;
}

// LastGetRewardNode is a high-water mark, and every node up to it counts as claimed. MaxNode has
// been reached but not yet won, hence the strict comparison: a chest on 5 can be claimed once
// MaxNode is 6.
RewardBoxState Model::GetRewardStatus(int node) const {
    if (node <= GetData().LastGetRewardNode) return RewardBoxState::Claimed;
    return node < GetData().MaxNode ? RewardBoxState::CanClaim : RewardBoxState::NotClaim;
}

bool Model::HasRewardCanClaim() const {
    Row<NodeConfig> chest = NextChest();
    return chest && GetRewardStatus(chest->NodeIndex) == RewardBoxState::CanClaim;
}

// The first test matters for a path without chests: it would otherwise look fully paid, and
// IsActivityOpened would close the event.
bool Model::IsAllRewardClaimed() const { return FirstChestFrom(1) && !NextChest(); }

Rewards::Items Model::GetBundleInfoTips(const NodeConfig& chest) { return Rewards::Of(chest.ItemId, chest.ItemCount); }

// Owed chests come in rising order and have to be settled in it, because Settle moves the
// high-water mark: settling 10 before 5 would mark 5 as claimed too. The id is the node's number,
// by which the main window asks for a chest.
std::vector<Activity::OwedReward> Model::Owes() {
    std::vector<Activity::OwedReward> owed;
    for (const Row<NodeConfig>& chest : _nodes) {
        const int node = chest->NodeIndex;
        if (chest->Chest != 1 || GetRewardStatus(node) != RewardBoxState::CanClaim) continue;
        std::string id = std::to_string(node);
        owed.push_back({.Id = id,
                        .Items = GetBundleInfoTips(*chest),
                        .Reason = {ItemChangeReason::GardenReward, id},
                        .Chest = ChestType(chest->ChestShow),
                        .Settle = [this, node] { GetData().LastGetRewardNode = node; }});
    }
    return owed;
}

}  // namespace EventGarden
