/*
 * Runs the event's state: it ties the event to the game's entrances, popups and levels, checks the
 * config of a run and keeps tickets and progress. MeetGame registers the callbacks, and
 * InitFromServerData sets _base and gives a new player the first ticket. From then on, starting a
 * level of the trail costs a ticket, winning it moves the trail on, and wins on the main map fill
 * the bar that earns new tickets. The popups at the end ask the same record whether they have been
 * shown today.
 */
#include "events/nodemap/Model.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "events/common/frame/Utils.h"
#include "events/common/views/CommonWindows.h"
#include "events/nodemap/Popups.h"
#include "guide/queue/WorldCheckModel.h"
#include "level/ClientMgr.h"
#include "level/LevelListener.h"
#include "meta/customguests/Model.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelMapUtils.h"
#include "save/records/StorageHotelActivity.h"
#include "ui/texts/LocalizationManager.h"

namespace EventHalloween2022 {

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<LevelListener> NAMELESS{
    {.OnEnd = [](int levelId, bool won) { Model::Instance().OnLevelEnd(levelId, won); }}};

// --- How it meets the game ------------------------------------------------------------------------------------------

void Model::MeetGame() {
    OfferEntrance();
    OfferWidget();
    OfferGuides();
    OfferGuest();
    Offer(Popup{.Task = "PopHalloween2022Event",
                .Opens = {this, &Model::PopTip},
                .When = {this, &Model::IsTipDue},
                .On = Popup::Maps::All});
    // The warning belongs to levels of the trail, where the ticket was already spent at the start.
    Offer(QuitWarning{.OnDecline = 1,
                      .Window = "EventHalloween2022/UIWarning",
                      .When = {this, &Model::NeedWarning},
                      .OnGiveUp = [this] { Report(OpsAction::Progress, {"quit"}); }});
    // Starts of levels come as an event, while their ends come through the LevelListener
    // registered above.
    AddEvent(EventEnum::HotelLevelStart, {this, &Model::OnLevelStart});
}

void Model::OfferEntrance() {
    auto enter = [this] {
        SendGameEvent("GAME_EVENT_ACTIVITY_ICON_CLICK");
        Enter();
    };
    auto reportShown = [this](Node&) {
        // The exchange returns the old value, so the icon is reported the first time it is added
        // and not again while this model lives.
        if (!std::exchange(_hasShownEntrance, true)) SendGameEvent("GAME_EVENT_ACTIVITY_ICON_SHOW");
    };
    Offer(Entrance{.Id = "Halloween2022",
                   .Template = "EventHalloween2022_UIEntrance",
                   .Opens = enter,
                   .Adds = reportShown,
                   .ReportsShown = false});
}

// A win that has filled the bar shows it filling up, and its ticket only then.
void Model::OfferWidget() {
    auto isShown = [this](const LevelVisit& visit) {
        return NeedSchedule(visit.LevelId) && !HasJustOpened(visit, _base->OpenType, _base->OpenTypeParam);
    };
    auto progress = [this](const LevelVisit& visit) {
        int now = GetData().TicketProgress, goal = _base->TicketInterval;
        // AddTicketProgress has already wrapped the count: with an interval of 5, the fifth win
        // leaves 0, and the widget shows 5 of 5 instead.
        _widgetEarnsTicket = visit.IsResult && now == 0;
        return WidgetProgress{_widgetEarnsTicket ? goal : now, goal, 1};
    };
    auto text = [this](int wins) {
        // Relies on the flag that the progress function sets, so that one has to run first. While
        // the bar is still below its goal, the text holds back the new ticket: with 3 in the
        // record it says 2, and 3 once the bar is full.
        bool isToCome = _widgetEarnsTicket && wins < _base->TicketInterval;
        return Localized("UI_Halloween_Tag", GetData().TicketCount - int(isToCome));
    };
    Offer(LevelWidget{.Kind = eSchedule::Halloween2022,
                      .Template = "EventHalloween2022/UISchedule",
                      .When = isShown,
                      .Shows = progress,
                      .Text = text,
                      .Tip = "UI_Halloween_Rule1",
                      .Wait = 1});
}

// The book of custom guests leads here for the one that is among the golden rewards.
void Model::OfferGuest() {
    using Guests = Module::CustomGuest::Model;
    Guests::Instance().RegisterPutInEvent(ActivityType(),
                                          {.GetEventActiveWithRes = [this] { return IsActivityActiveWithRes(); },
                                           .GetActivityLeftTimeString = [this] { return TimeLeftText(); },
                                           .OpenEventMainUI = {this, &Model::Enter}});
    // Takes the callbacks back, since they hold this model. The type is copied, so the call needs
    // nothing from the model at that point.
    AtDispose([type = ActivityType()] { Guests::Instance().UnRegisterPutInEvent(type); });
}

void Model::SendGameEvent(const char* name) const { ZovuzAD::SendGameEvent(name, ActivityType()); }

// --- A run ----------------------------------------------------------------------------------------------------------

Config::EventHalloween2022ConfigManager& Model::ConfigMgr() {
    return Config::EventHalloween2022ConfigManager::Instance();
}

static bool IsSoundBox(const Row<Config::AdReward>& box) {
    // Weights matter only to a box that draws: they must match the items one to one, and at least
    // one must be above 0, or no place could be drawn. The counts have to match in both cases, and
    // RewardTime needs the entry that RowForTurn reads.
    bool canDraw = box->ItemWeight.size() == box->Item.size() &&
                   std::ranges::any_of(box->ItemWeight, [](int weight) { return weight > 0; });
    return !box->RewardTime.empty() && box->ItemCount.size() == box->Item.size() && (box->ItemTime <= 0 || canDraw);
}

void Model::InitFromServerData(const Activity::Record& record) {
    auto& tables = ConfigMgr();
    tables.InitConfig(record.ConfigJson);
    if (!tables.BaseList.empty()) _base = tables.BaseList[0];  // before the base asks for the files of its hotel
    EventBase::InitFromServerData(record);

    // AddTicketProgress divides by the interval, so it must not be 0.
    Require(!tables.BaseList.empty() && _base->TicketInterval > 0, "no wins make a ticket");
    Require(!tables.NodeList.empty(), "there are no nodes");
    auto hotel = WorldConfigModel::GetConfigMap(_base->MapId);
    Require(hotel && hotel->ActivityMapType == int(eMapMode::Halloween), "its map is no hotel of this event");
    for (int index = 0; const auto& node : tables.NodeList) {
        // The id holds the map: on map 12, level 12007 is number 7, which must lie between 1 and
        // the hotel's LevelCount.
        int number = node->LevelId - hotel->MapId * 1000;
        // An unbroken count from 1 is what the rest builds on: GetNextLevelId searches for Level +
        // 1, and HasPassedAllLevel compares Level with the length of the list.
        Require(node->Index == ++index, "the nodes don't count from 1");
        Require(number >= 1 && number <= hotel->LevelCount, "a node's level isn't in its hotel");
    }
    Require(std::ranges::all_of(tables.AdRewardList, IsSoundBox), "a box can't be filled");
    Require(!tables.BuyTicketList.First([](auto& price) { return price.BuyTime.empty(); }), "a price has no turn");

    // Runs once for each run, when the player has no record of it yet: guides start afresh, one
    // ticket is free, and the hotel goes back to the first node's level.
    if (!HasData()) {
        RepeatGuides();
        AddTicket(1, "free");
        RewindHotel(GetNextLevelId());
    }
}

DownloadUtils::FileList Model::GetOtherResFiles() {
    DownloadUtils::FileList files = EventBase::GetOtherResFiles();
    // Can be asked before a config has given a base; the hotel is unknown then, and only the
    // base's own files are returned.
    if (!_base) return files;
    auto hotel = Gameplay::SubSystems::LevelResVisiter::Instance().GetMapNeedDownloadRes(_base->MapId);
    if (hotel) files.insert(files.end(), hotel->begin(), hotel->end());
    return files;
}

StorageEventHalloween2022& Model::RecordOfRun(const std::string& storageKey) {
    // Creates the record when there is none, so use HasData to ask whether a run has begun.
    return *Activity::Configure::GetData().ActivityHalloween2022.GetOrAdd(storageKey);
}

bool Model::HasData() const { return Activity::Configure::GetData().ActivityHalloween2022.Has(StorageKey()); }

// --- Tickets and levels ---------------------------------------------------------------------------------------------

void Model::AddTicket(int count, const std::string& reason) {
    StorageEventHalloween2022& record = GetData();
    record.TicketCount += count;
    // Spending more than there is ends at 0 and is logged as an error. The event sent below still
    // carries the change that was asked for.
    if (record.TicketCount < 0) {
        Ferrunkit::DebugUtil::LogError("Error! ticket count less than 0");
        record.TicketCount = 0;
    }

    ItemChangeReasonArgs why(ItemChangeReason::Hallowmas, reason);
    // Spent tickets also report the node they are spent on, which is the one after the last
    // passed, and its map.
    if (count < 0) {
        why.Data2 = std::to_string(record.Level + 1);
        why.Data3 = std::to_string(_base->MapId);
    }
    ZovuzAD::SendItemChangeEvent("ACTIVITY_TOKEN", count, record.TicketCount.Get(), why);
}

void Model::AddTicketProgress(int progress, const std::string& reason) {
    Saved<int>& wins = GetData().TicketProgress;
    wins += progress;
    // Whole intervals become tickets and the rest stays: with an interval of 5 and 4 wins, one
    // more gives 1 ticket and leaves 0; 7 more make 11, which gives 2 and leaves 1.
    int tickets = wins / _base->TicketInterval;
    if (tickets > 0) AddTicket(tickets, reason);
    wins = wins % _base->TicketInterval;
}

bool Model::IsActivityLevel(int levelId) const {
    return bool(ConfigMgr().NodeList.First(&Config::Node::LevelId, levelId));
}

int Model::GetNextLevelId() const {
    auto node = ConfigMgr().NodeList.First(&Config::Node::Index, GetData().Level + 1);
    // 0 means that no node is left to play.
    return node ? node->LevelId : 0;
}

bool Model::HasPassedAllLevel() const { return GetData().Level >= int(ConfigMgr().NodeList.size()); }

bool Model::NeedWarning() { return IsIn(Phase::Play) && IsActivityLevel(ClientMgr::Instance().CurLevelId()); }

bool Model::NeedSchedule(int levelId) {
    return IsIn(Phase::Play) && HotelMapUtils::CheckActivityValid(ActivityType(), eMapMode::Main, levelId);
}

bool Model::CountsLevels() {
    // Wider than NeedSchedule, which asks for the play phase and the main map: here levels of all
    // maps pass, and the callers sort them.
    return IsActivityOpened() && HotelMapUtils::CheckActivityValid(ActivityType(), eMapMode::All);
}

void Model::OnLevelStart(const BaseEvent& event) {
    if (!CountsLevels()) return;
    Report(OpsAction::Play);
    // The ticket is taken at the start and not given back in OnLevelEnd, so a lost try costs one
    // as well.
    if (IsActivityLevel(event.Get<int>(0))) AddTicket(-1, "level");
}

void Model::OnLevelEnd(int levelId, bool won) {
    if (!won || !CountsLevels()) return;
    // Levels of the trail are sorted out first, as a win there moves the trail and earns nothing
    // towards a ticket. Of the rest, only valid main map levels count.
    if (IsActivityLevel(levelId)) return AddLevel(1);
    if (!HotelMapUtils::CheckMainMapActivityValid(levelId)) return;
    AddTicketProgress(1, "level");
    ++_todayFinishLevelCount;
}

// --- What comes by itself -------------------------------------------------------------------------------------------

bool Model::CheckAutoPopEveryDay() {
    // Only asks whether the day's popup is due; PopTip marks it. So it can be called repeatedly
    // without using the day up.
    return IsIn(Phase::Play) && !IsInScene() && OnceADay(GetData().LastAutoOpenTime).IsDue();
}

bool Model::CheckAutoPopPassLevel() {
    // This popup has a daily stamp of its own and also needs enough wins and the means to join a
    // level.
    return IsIn(Phase::Play) && !IsInScene() && _todayFinishLevelCount >= _base->AutoPopLevelCount &&
           ResEnoughToJoinLevel() && OnceADay(GetData().LastPassLevelPopTime).IsDue();
}

void Model::PopTip() {
    // The daily popup goes first and marks just its own stamp, so the one for passed levels can
    // still come on the same day. Call it only when a tip is due, since otherwise the second stamp
    // is marked without cause.
    OnceADay(CheckAutoPopEveryDay() ? GetData().LastAutoOpenTime : GetData().LastPassLevelPopTime).Mark();
    UIEnterTip::Open();
}

void Model::Check() {
    auto& chain = WorldCheckModel::Instance();
    // When nothing is shown, the chain has to be told to go on, or the checks behind this one
    // would not get their turn.
    if (ClientMgr::Instance().IsInTheGame || !IsTipDue()) return chain.ContinueCheck();
    PopTip();
    chain.IsChecking = false;
}

void Model::TryAutoPopPurchase() {
    constexpr int nodesBeforeOffer = 3;
    if (!IsIn(Phase::Play) || GetStatus(false) > 0 || GetData().Level < nodesBeforeOffer) return;
    // Asked last, because Take also uses up the day: a player with 2 passed nodes returns above
    // and can still get the offer today after the third.
    if (OnceADay(GetData().LastPurchasePopTime).Take()) UIPurchase::Open();
}

}  // namespace EventHalloween2022
