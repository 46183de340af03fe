/*
 * Ties the colouring event to the rest of the game: it offers entrances, popups, level widgets and
 * pigment for orders, and runs the event's time, tables and downloads. Server data arrives first
 * and fills the tables, on which nearly everything else here depends. After that the current group
 * of pictures decides how much pigment an order pays, how long the run lasts and which files are
 * needed. Progress lives in a saved record per storage key, while pigment itself is an ordinary
 * item in the player's wallet.
 */
#include "events/coloring/Model.h"

#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/core/Random.h"
#include "events/coloring/ActivityColorModel.h"
#include "events/coloring/PigmentAds.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/views/Popups.h"
#include "events/coloring/views/Studio.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"

namespace EventColor {

static SpritePtr PigmentOnPlayButton() {
    return Model::Instance().CanShowLevelStartTip() ? Model::PigmentSprite() : nullptr;
}

static const Activity::LiveEvent<Model> NAMELESS;
static const Registered<PlayButtonIcon> NAMELESS{{.Order = 60, .ForThisLevel = &PigmentOnPlayButton}};

Model::Model() = default;
Model::~Model() = default;

void Model::InitImmediately() {
    EventBase::InitImmediately();
    // Added to the model's own host, so the picture downloads run beside the event's and share its
    // lifetime.
    ColorModel = Host().Add<ActivityColorModel>();
}

// --- How it meets the game ------------------------------------------------------------------------------------------

static bool IsWithoutPigment(eMapMode mode) { return mode == eMapMode::Extreme || mode == eMapMode::Halloween; }

// Hands the game's systems callbacks instead of values: they ask for the count, text or condition
// when they need it, so the answers follow the event's state.
void Model::MeetGame() {
    auto countOrders = [this](int levelId) {
        // Checked here and not in GetLevelCoinCnt, so the modes without pigment mark no orders,
        // whatever the draw would give.
        return IsWithoutPigment(ClientMgr::Instance().CurMapMode) ? 0 : GetLevelCoinCnt(levelId);
    };
    auto pay = [this](int count, int) {
        AddPigment(count, BIType::ItemChangeCorePlay);
        // Keeps the latest payment for the entrance, which takes it with an exchange for 0 and so
        // can't show the same gain twice.
        LastAddCurrencyCount = count;
    };
    Offer(Entrance{.Id = GUID,
                   .Template = "EventColor_UIEntrance",
                   .Opens = [] { Studio::BehindCover(&UIMainSelectLevel::Open); },
                   .TakeGain = [this] { return std::exchange(LastAddCurrencyCount, 0); },
                   .Adds = [this](Node&) { ReportFirst(BIType::ShowEntry); }});
    auto eachDay = [this] { return OnceADay(GetData().LastAutoOpenTime); };
    Offer(Popup{.Task = TaskTriggerName, .Opens = {this, &Model::AutoPop}, .Daily = eachDay});
    Offer(MarkedOrders{.Mark = OrderAttrType::EventColor, .Count = countOrders, .Icon = &PigmentSprite, .Pays = pay});
    Offer(QuitWarning{.OnQuit = 9,
                      .Window = "EventColor/UIWarning",
                      .Count = [this] { return OrdersServed(); },
                      .When = [this] { return NeedWarning(ClientMgr::Instance().CurLevelId(), OrdersServed()); },
                      .Icon = &PigmentSprite});
    Offer(LevelWidget{.Kind = eSchedule::EventColor,
                      .Template = "EventColor/UISchedule",
                      .When = [this](const LevelVisit& visit) { return ShowsWidget(visit); },
                      .Shows = [this](const LevelVisit&) { return WidgetProgress{Pigment()}; },
                      .Text = [](int count) { return Format("x{0}", count); },
                      .Icon = &PigmentSprite,
                      .Tip = "&key.ui_color_tip_pigment"});
    OfferGuides();
    // Closes the studio along with the event, so that none of its windows outlives the model it
    // reads.
    AtDispose(&Studio::Leave);
}

// With each day's notice the first hint is at its lowest price again.
void Model::AutoPop() {
    GetData().CoinCost = 0;
    UINotice::Open();
}

bool Model::ShowsWidget(const LevelVisit& visit) const {
    // HasUseForPigment comes first: once nothing is left to spend it on, the widget is gone in
    // every mode.
    if (!HasUseForPigment() || IsWithoutPigment(ClientMgr::Instance().CurMapMode)) return false;
    if (HotelConfigManager::Instance().IsLoopLevelNotLastMap(visit.LevelId)) return false;
    return !HasJustOpened(visit, ConfigBase()->OpenType, ConfigBase()->OpenTypeParam);
}

// --- A run ----------------------------------------------------------------------------------------------------------

void Model::InitFromServerData(const Activity::Record& record) {
    EventBase::InitFromServerData(record);
    // The tables must be filled before CheckTables and every ConfigBase call below.
    ConfigMgr().InitConfig(record.ConfigJson);
    CheckTables();
    // No record means that this run is new to the player, and pigment left from an earlier one is
    // wiped unless the table allows keeping it. This has to stand before the calls that use
    // GetData, which creates the record and would make the run look known.
    if (!HasData() && ConfigBase()->CanSavePaint == 0) {
        HotelItemModel::Instance().SetItemNumber(ConfigBase()->CurrencyTypeId, 0);
    }
    GetCurrentGroup();
    SyncChain();
    MakePaintModule();
    PigmentAds::ResetAd();
}

void Model::CheckTables() {
    // The base row is checked first, because the next checks read through it.
    Require(bool(ConfigBase()), "there is no base row");
    Require(ConfigBase()->ResPath == RESOURCE_PATH, "the game hasn't got its windows");
    Require(bool(HotelItemModel::GetItemConfigByID(ConfigBase()->CurrencyTypeId)), "its pigment is no item");
    Require(!ConfigMgr().GroupList.empty(), "there is no group of pictures");
    for (const Row<Level>& level : ConfigMgr().LevelList) {
        // Ids and counts are paired by position. Three ids with two counts are refused; spare
        // counts do no harm.
        Require(level->RewardCounts.size() >= level->RewardIds.size(), "a reward has no count");
        Require(level->BoxType >= 0 && level->BoxType <= 3, "a chest has no look");
    }
}

// The groups that have been played tell a chain how far it is.
void Model::SyncChain() {
    auto& registry = Activity::Model::Instance();
    Activity::ProxyCustom* chains = registry.CustomProxy();
    // Applies only to an event that runs in custom mode, has a group and finds a chain to report
    // to.
    if (Mode() != Activity::ActivityMode::CustomMode || CurrentGroupId < 1 || !chains) return;
    const StorageEventColor& record = GetData();
    if (chains->SyncActivityCustom(CurrentGroupId, ActivityType(), ActivityId(),
                                   uint64_t(record.CurrentActivityStartTime.Get()),
                                   uint64_t(record.CurrentActivityEndTime.Get()))) {
        // Only when the chain reports a change worth fetching is the server asked for the
        // activities again.
        registry.RequestActivityInfosFromServer();
    }
}

void Model::OnActivityStateUpdate(Activity::State, Activity::State newState) {
    if (newState != Activity::State::Open) return;
    // Must come before _group is read, so that the time set below belongs to the group now in
    // play.
    GetCurrentGroup();
    // The table gives hours, the event wants seconds: 48 becomes 172800.
    if (_group) SetAliveTime(_group->AliveTime * 3600);
    // Called for its side effect, which is to record the group's start time.
    IsActivityOpened();
}

// The group's hours count from the start of the run in which it is first open.
bool Model::IsActivityOpened() {
    if (!EventBase::IsActivityOpened() || !ConfigBase()) return false;
    Saved<int64_t>& start = GetData().CurrentActivityStartTime;
    // A question that also writes: the first time the event is found open, the start is saved.
    // Later calls see a value of at least 1 and leave it alone, so a restart of the game doesn't
    // extend the group's time.
    if (start < 1) start = int64_t(StartTime());
    return true;
}

void Model::ForgetRun() {
    // Clears only what is held in memory; the saved record stays.
    LastAddCurrencyCount = 0;
    IsSubActivityOpen = false;
    _regionCounts.clear();
}

std::string Model::TimeLeftText() {
    // After the run has closed, the time left for collecting rewards is shown instead; when that
    // is used up too, the text for the end appears.
    int64_t left = IsActivityOpened() ? GetLeftTime() : GetActivityRewardLeftTime();
    return left > 0 ? CommonUtils::FormatLongToTimeStr(left) : Localized("UI_event_valentine_end");
}

// Asks without creating, unlike GetData, which adds an empty record if there is none.
bool Model::HasData() const { return Activity::Configure::GetData().ActivityEventColor.Has(StorageKey()); }

StorageEventColor& Model::GetData() const {
    return *Activity::Configure::GetData().ActivityEventColor.GetOrAdd(StorageKey());
}

// --- Its tables -----------------------------------------------------------------------------------------------------

Row<Base> Model::ConfigBase() { return ConfigMgr().BaseList.empty() ? nullptr : ConfigMgr().BaseList.front(); }

int Model::GetTutorialId(TutorialType type) {
    // Indexed by the enum's value, so the names must stand in the order of TutorialType, and a new
    // type needs its name at the same place.
    static constexpr const char* names[] = {"T1_1", "T2_1", "T2_2", "T3_1", "T4_1", "T4_2", "T4_3"};
    return Tamberlo::Config::Events::FindTutorial(ConfigMgr().TutorialList, names[size_t(type)]);
}

std::string Model::GetBIInfo(BIType type) {
    // As with the tutorials, the order has to follow BIType. A slip would send events under
    // another's name without any error.
    static constexpr const char* names[] = {
        "ShowEntry",         "ClaimReward", "PopMain", "Share", "ItemChangeExchangeDiamond", "ItemChangeExchangeAD",
        "ItemChangeCorePlay"};
    return Tamberlo::Config::Events::FindBi(ConfigMgr().BIList, names[size_t(type)]);
}

void Model::SendBI(BIType type, const std::string& data1, const std::string& data2) {
    // A type without a name in the table sends nothing.
    if (std::string name = GetBIInfo(type); !name.empty()) ZovuzAD::SendGameEvent(name, data1, data2);
}

void Model::ReportFirst(BIType type) {
    // insert yields true only for a type that isn't in the set yet, so repeated showings of the
    // entrance don't send it again.
    if (_reported.insert(type).second) SendBI(type, ActivityType());
}

// --- Pigment --------------------------------------------------------------------------------------------------------

int Model::Pigment() const { return HotelItemModel::Instance().ItemNumber(ConfigBase()->CurrencyTypeId); }

SpritePtr Model::PigmentSprite() { return HotelItemModel::GetItemSprite(ConfigBase()->CurrencyTypeId); }

void Model::AddPigment(int count, BIType reason) {
    HotelItemModel::Instance().AddItem(ConfigBase()->CurrencyTypeId, count,
                                       ZovuzAD::ParseItemChangeReason(GetBIInfo(reason)));
}

int Model::GetWorldCoinId() {
    auto world = WorldConfigModel::GetConfigWorld(ClientMgr::Instance().CurWorldId());
    // 0 stands for no coin when the world has no config.
    return world ? world->CoinId : 0;
}

int Model::GetLevelCoinCnt(int levelId) {
    if (!IsActivityOpened() || !_group || !HasUseForPigment()) return 0;
    if (HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId)) return 0;
    // A group with 2 to 4 calls Range(2, 5), the + 1 bringing 4 within reach. Each call draws
    // anew, so two calls for the same level may differ; keep the result where it must stay the
    // same.
    return Random::Instance().Range(_group->OrderCountMin, _group->OrderCountMax + 1);
}

bool Model::CanShowLevelStartTip() {
    const ClientMgr& client = ClientMgr::Instance();
    if (client.CurMapMode == eMapMode::Extreme || client.CurMapMode == eMapMode::ChallengeCup) return false;
    // Only whether the draw is above 0 matters here; the amount is thrown away and says nothing
    // about what the orders will pay.
    return IsActivityOpenedWithRes() && GetLevelCoinCnt(client.CurLevelId()) > 0;
}

bool Model::NeedWarning(int levelId, int itemCnt) {
    // With nothing earned there is nothing to lose, so quitting needs no warning.
    return itemCnt > 0 && IsActivityOpenedWithRes() && !HotelConfigManager::Instance().IsLoopLevelNotLastMap(levelId);
}

// --- Files ----------------------------------------------------------------------------------------------------------

DownloadUtils::FileList Model::GetOtherResFiles() {
    DownloadUtils::FileList files = EventBase::GetOtherResFiles();
    // The pictures depend on the group, so before the event opens or without a group only the base
    // files are listed.
    if (!IsActivityOpened() || CurrentGroupId < 1) return files;
    std::vector<std::string> pictures;
    for (const Row<Level>& level : GetGroupLevel(CurrentGroupId)) pictures.push_back(level->LevelName);
    // Only files that are still lacking are added, so a group already complete adds nothing to the
    // download.
    std::ranges::move(ActivityColorModel::GetResAll(pictures), std::back_inserter(files));
    return files;
}

void Model::StartDownColorRes(int groupId) {
    // The id merely decides whether to pull. Which pictures come is settled in GetOtherResFiles,
    // by CurrentGroupId.
    if (groupId > 0) TryPullActivityRes();
}

void Model::OnDownloading(float rate) {
    // The base class handles the event's own state first, then the listening window hears of it;
    // the two methods below keep the same order.
    EventBase::OnDownloading(rate);
    OnProgress(rate);
}

void Model::OnDownloadFinished() {
    EventBase::OnDownloadFinished();
    Delegate<void(bool)> tell = OnDownFinish;  // the window takes itself out as it closes
    tell(true);
}

void Model::OnDownloadResFailed() {
    EventBase::OnDownloadResFailed();
    OnDownFinish(false);
}

}  // namespace EventColor
