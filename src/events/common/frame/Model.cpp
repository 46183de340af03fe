#include "events/common/frame/Model.h"

#include <algorithm>

#include "activity.pb.h"
#include "app/core/StartStep.h"
#include "app/util/StringExtension.h"
#include "app/util/TimeUtils.h"
#include "assets/versions/AssetConfigController.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "error_code.pb.h"
#include "events/common/frame/MainActivities.h"
#include "events/common/frame/OldRuns.h"
#include "events/common/frame/ProxyCustom.h"
#include "events/common/frame/Utils.h"
#include "level/LevelListener.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"

using Ferrunkit::Account::AccountManager;
using Ferrunkit::Account::LoginStatus;
using Ferrunkit::Network::API::APIManager;

namespace Activity {

Model::Model() : ResHotUpdate(static_cast<Component&>(*this)) {}
Model::~Model() = default;

// --- Models ---------------------------------------------------------------------------------------------------------

Ref<EventModel> Model::Find(const std::string& activityType) const {
    auto found = std::ranges::find_if(_activities, [&](auto& one) { return one->ActivityType() == activityType; });
    return found == _activities.end() ? nullptr : *found;
}

void Model::Register(EventModel& activity) {
    std::string type = activity.ActivityType();
    if (IsRegistered(type)) return Utils::E("register {0} to activity manager repeated.", type);
    _activities.push_back(&activity);
}

void Model::Unregister(EventModel& activity) {
    std::string type = activity.ActivityType();
    if (std::erase_if(_activities, [&](auto& one) { return one->ActivityType() == type; }) == 0) {
        Utils::E("unregister {0} from activity manager cannot be found.", type);
    }
}

std::vector<Debtor*> Model::Debtors() const {
    std::vector<Debtor*> debtors;
    for (auto& activity : _activities) debtors.push_back(&*activity);
    return debtors;
}

void Model::Init() {
    _proxy = std::make_unique<ProxyCustom>();
    _proxy->Init();
    for (auto& activity : std::vector(_activities)) Guarded("the start of an event", [&] { activity->Init(); });
    RequestActivityInfosFromServer();
}

void Model::Dispose() {
    for (auto& activity : std::vector(_activities)) {
        Guarded("the end of an event", [&] { activity->Dispose(); });
        Unregister(*activity);
    }
    _checkDatas.clear();
    if (_proxy) _proxy->Dispose();
    _proxy = nullptr;
}

void Model::RestartRuns() {
    for (auto& activity : _activities) activity->DropEntity();
    _checkDatas.clear();
    _proxy->Dispose();
    _proxy->Init();
    RequestActivityInfosFromServer();
}

void Model::InitImmediately() {
    EventDispatcher::Instance().AddEventListener(EventEnum::DOWNLOAD_FINISH,
                                                 {this, [this](const BaseEvent&) { CheckActivityResState(); }});
}

void Model::OnFrame() {
    if (!_proxy) return;
    _proxy->Update();
    if (_waitsForLogin && APIManager::Instance().HasLogin()) RequestActivityInfosFromServer();
    _sinceDebts += Clock::Instance().RealDelta();
    if (_sinceDebts < 1) return;
    _sinceDebts = 0;
    OwedRewards::SendDue();
}

std::string Model::DebugPrintAll() const {
    std::string text;
    for (auto& activity : _activities) text += activity->ToString();
    return text;
}

// --- Asking for the list --------------------------------------------------------------------------------------------

static Routine TakeStoredList() {
    co_await NextFrame();
    Model::Instance().RequestActivityInfosFromLocal();
}

// The first request is made while the game loads, which may be before any login: the server would answer nobody.
void Model::RequestActivityInfosFromServer() {
    if (!_proxy) return;
    _waitsForLogin = AccountManager::Instance().Status() == LoginStatus::LOGOUT;
    if (_waitsForLogin) return void(StartRoutine(TakeStoredList()));
    Utils::L("开始请求服务器活动配置");
    Protocol::CGetResActivities request;
    request.set_platform(Protocol::PLATFORM_GOOGLE);
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"
    request.set_version(StringExtension::ToULong(Ferrunkit::Asset::AssetConfigController::Instance().VersionCode));
#pragma GCC diagnostic pop
    request.set_advance_days(uint32_t(_proxy->GetAdvancedDays()));
    for (auto& [type, userData] : _proxy->GetActivityCustom()) (*request.mutable_activity_types())[type] = userData;
    APIManager::Instance().Send<Protocol::CGetResActivities, ServerList>(request, {this, &Model::OnList},
                                                                         {this, &Model::OnListError});
}

void Model::OnList(const ServerList& data) {
    Preferences::Instance().SetText(ListKey, Messages::ToJson(data));
    Preferences::Instance().SetText(ListTimeKey, std::to_string(Ferrunkit::Utils::TotalSeconds()));
    RequestActivityInfosFromLocal();
}

void Model::OnListError(Protocol::ErrorCode code, const std::string& text, const ServerList* reply) {
    RequestActivityInfosFromLocal();
    _waitsForLogin = !APIManager::Instance().HasLogin();
    Utils::W("活动: 获取服务器活动配置出错: {0}, string: {1}, message: {2}", Messages::EnumName(code), text,
             Messages::LogText(reply));
}

static bool ReadStoredList(int fetchCd, Model::ServerList& list) {
    std::string storedAt = Preferences::Instance().GetText(Model::ListTimeKey);
    Utils::L("上次服务器活动配置成功获取时间： {0}", storedAt);
    Utils::L("本地服务器活动配置CD时长： {0}", fetchCd);
    if (!Utils::IsLocalConfigValid(storedAt, fetchCd)) return false;

    std::string json = Preferences::Instance().GetText(Model::ListKey);
    constexpr size_t Logged = 300;  // it holds all tables of all events
    Utils::L("使用本地已缓存活动配置：{0}", json.substr(0, Logged));
    if (json.empty()) return false;
    if (Messages::FromJson(json, list)) return true;
    Utils::E("本地已缓存活动配置格式错误 : {0}", json.substr(0, Logged));
    return false;
}

void Model::RequestActivityInfosFromLocal() {
    ServerList list;
    if (!_proxy || !ReadStoredList(_proxy->GetFetchCd(), list)) return Utils::L("活动: 没有本地缓存活动配置");
    Utils::L("活动: 使用本地缓存活动配置");
    ParseActivityServerData(list);
}

// --- Applying it ----------------------------------------------------------------------------------------------------

static Record ToRecord(const Protocol::ResActivity& listed) {
    return {.ActivityId = listed.activity_id(),
            .ActivityType = listed.activity_type(),
            .StartTime = listed.start_time(),
            .EndTime = listed.end_time(),
            .RewardEndTime = listed.reward_end_time() ? listed.reward_end_time() : listed.end_time(),
            .ManualEnd = listed.manual_end(),
            .ConfigJson = listed.config(),
            .ActivitySubType = listed.activity_sub_type(),
            .Mode = listed.activity_mode() ? ActivityMode::CustomMode : ActivityMode::OperatingMode,
            .UserData = listed.user_data(),
            .ResourcePath = {listed.resource_path().begin(), listed.resource_path().end()},
            .IsTest = listed.is_test()};
}

void Model::ParseActivityServerData(const ServerList& data) {
    if (!_proxy) return;
    std::vector<Record> records;
    for (const auto& listed : data.activities()) records.push_back(ToRecord(listed));
    _testGuids.clear();
    MainActivities::ClearOutDateActivity(records);

    std::vector<const Record*> usable;
    for (Record& record : records) {
        if (Prepare(record)) usable.push_back(&record);
    }
    uint64_t now = Utils::GetServerTime();
    OwedRewards::SendDue();  // notes what is owed for runs that end here
    for (const Record* record : usable) Apply(*record, now);
    ForgetOldRuns(records);

    CheckActivityResState();
    TryPullActivityRes();
    CommonEvent::DispatchEvent(EventEnum::ACTIVITY_UPDATE);
}

static bool IsSound(const Record& record) {
    bool hasDates = record.StartTime < record.EndTime && record.EndTime <= record.RewardEndTime;
    return !record.ActivityId.empty() && (hasDates || record.IsCustom() || record.ManualEnd);
}

// Fills in when a chain's run has begun, and lets a test take its type from any other run. False for what can't run.
bool Model::Prepare(Record& record) {
    const std::string& type = record.ActivityType;
    if (!IsRegistered(type)) {
        Utils::W("activity:{0} not registered.", type);
        return false;
    }
    if (!IsSound(record)) {
        Utils::E("activity:{0} has no id or wrong dates.", type);
        return false;
    }
    auto entity = _proxy->GetEntity(record.Mode, type, record.ActivityId, record.UserData);
    if (!entity) {
        Utils::L("{0} entity is null", type);
        return false;
    }
    if (record.IsCustom() && record.StartTime == 0) record.StartTime = entity->StartTime();
    if (record.IsTest) {
        _testGuids[type] = record.Guid();
        uint64_t rewardEnd = record.IsCustom() ? entity->RewardEndTime() : record.RewardEndTime;
        MainActivities::SaveMainActivity(type, record.Mode, record.Guid(), rewardEnd, true);
    }
    return true;
}

void Model::Apply(const Record& record, uint64_t now) {
    const std::string& type = record.ActivityType;
    if (!record.IsCustom() && record.StartTime > now) return;
    auto entity = _proxy->GetEntity(record.Mode, type, record.ActivityId, record.UserData);
    if (!MainActivities::CheckActivityIsMain(type, record.Mode, record.Guid(),
                                             record.StartTime ? record.StartTime : now)) {
        return;
    }
    if (!NoteChange(record, entity->IsActivityOpened())) return;

    Ref<EventModel> activity = Find(type);
    if (!Guarded(type.c_str(), [&] { activity->InitFromServerData(record); })) {
        activity->DropEntity();
        _checkDatas.erase(type);
        return;
    }
    bool isOpen = _checkDatas[type].IsOpen = entity->IsActivityOpened();
    if (isOpen) {
        MainActivities::SaveMainActivity(type, record.Mode, record.Guid(), entity->RewardEndTime(),
                                         CheckActivityIsTest(type, record.Guid()));
    }
    Guarded("what is paid for an event", [&] { activity->TakePaid(); });
    if (record.ManualEnd) return RemoveDownloadRes(record.ActivityId);
    AddDownloadRes({record.ActivityId, record.ResourcePath, activity});
}

// False when the event has been given just that.
bool Model::NoteChange(const Record& record, bool isOpen) {
    CheckData data{record.ActivityId, record.UserData, record.StartTime, record.EndTime, record.RewardEndTime,
                   record.ManualEnd,  isOpen};
    auto [last, isFirst] = _checkDatas.try_emplace(record.ActivityType, data);
    if (!isFirst && last->second == data) {
        Utils::L("活动[{0}]: 完全一致,不执行活动初始化", record.ActivityType);
        return false;
    }
    Utils::L(isFirst ? "活动[{0}]: 执行活动初始化" : "活动[{0}]: 不一致,重新执行活动初始化", record.ActivityType);
    last->second = data;
    return true;
}

bool Model::CheckActivityIsTest(const std::string& activityType, const std::string& guid) const {
    auto test = _testGuids.find(activityType);
    return test != _testGuids.end() && test->second == guid;
}

// --- In the game ----------------------------------------------------------------------------------------------------

// Events start in the order in which the game's table defines them.
static void StartEvents() {
    auto& tables = Tamberlo::Config::Activity::ActivityConfigManager::Instance();
    tables.InitConfig();
    std::multimap<ptrdiff_t, EventModel*> byPlace;
    for (const EventRow& row : Registered<EventRow>::All()) {
        EventModel& model = row.Model();
        auto define =
            std::ranges::find_if(tables.DefineList, [&](auto& one) { return one->Id == model.ActivityType(); });
        byPlace.emplace(define - tables.DefineList.begin(), &model);
    }
    Model& registry = Model::Instance();
    registry.Dispose();
    for (auto [place, model] : byPlace) registry.Register(*model);
    registry.Init();
}

static const Registered<StartStep> NAMELESS{{"Activity.Model", &StartEvents}};
static const Registered<LevelListener> NAMELESS{{.OnQuit = [] { Model::Instance().RequestActivityInfosFromServer(); }}};

}  // namespace Activity
