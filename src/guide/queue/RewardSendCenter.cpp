#include "guide/queue/RewardSendCenter.h"

#include <algorithm>

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "app/util/StringExtension.h"
#include "meta/present/GiftBagOpenController.h"
#include "meta/present/Rewards.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace RewardSendCenter {

using Ferrunkit::DebugUtil;

static const Registered<StartStep> NAMELESS{{Model::TypeName, [] { Model::Instance().Init(); }}};
static auto& Owed() { return Save::Hotel().RewardSendCenter; }

static bool IsDue(const StorageRewardSendCenter& record) {
    auto now = int64_t(Ferrunkit::Network::API::APIManager::Instance().GetServerTime());
    return now >= StringExtension::ToLong(std::string(record.SendTime));
}

static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {Model::TaskName, [] { return Model::Instance().AutoPop(); }, &TaskSystem::AlreadyShown}};

static std::string ValueAt(const StorageList<std::string>& values, size_t index) {
    return index < values.size() ? values[index] : "";
}

static size_t RewardCount(const StorageRewardSendCenter& record) {
    return std::min(record.RewardIds.size(), record.RewardCounts.size());
}

static std::string ListRewards(const StorageRewardSendCenter& record) {
    std::string lines;
    for (size_t i = 0; i < RewardCount(record); ++i) {
        lines += Format("Reward Id : {0} Reward Count: {1} \n", record.RewardIds[i], record.RewardCounts[i]);
    }
    return lines;
}

static ItemChangeReasonArgs ReasonOf(const StorageRewardSendCenter& record) {
    const auto& values = record.BiReasonParams;
    ItemChangeReason reason = ZovuzAD::ParseItemChangeReason(record.BiReason.Get());
    return {reason, ValueAt(values, 0), ValueAt(values, 1), ValueAt(values, 2)};
}

static void ReportFinish(const StorageRewardSendCenter& record) {
    using Ferrunkit::Network::BI::BIManager;
    constexpr auto Finish = BIManager::OpsEventAction(4);
    BIManager::Instance().SendCommonOpsEvent(record.EventType.Get(), record.EventId.Get(), Finish,
                                             {ValueAt(record.BiReasonParams, 2)});
}

static std::string MessageOf(const StorageRewardSendCenter& record) {
    const std::string key = record.Content;
    if (key.empty()) return "";
    Args values;
    for (const std::string value : record.ContentParams) {
        values.Add(value.starts_with("&key.") ? Localized(value) : value);
    }
    return Format(Localized(key), values);
}

void Model::Init() {
    Dispose();  // the game may load more than once
    _listening.Add(EventEnum::RESIGTER_SENDCENTER_REWARD, {this, &Model::OnRegister});
    _listening.Add(EventEnum::LOGOUT_SENDCENTER_REWARD, {this, &Model::OnLogout});
}

void Model::OnRegister(const BaseEvent& event) {
    if (Record record = event.Get<Record>()) Resigter(record->EventId, record);
}

void Model::OnLogout(const BaseEvent& event) {
    if (!event.Datas.Empty()) Logout(event.Datas[0].ToText());
}

void Model::Resigter(const std::string& type, Record record) {
    Logout(type);
    Owed().Add(type, std::move(record));
}

void Model::Logout(const std::string& type) { Owed().Remove(type); }

Model::Record Model::PeekData() const {
    auto all = AllData();
    return all.empty() ? Record() : all.front();
}

std::vector<Model::Record> Model::AllData() const {
    std::vector<Record> all;
    for (auto [type, record] : Owed()) all.push_back(record);
    return all;
}

bool Model::AutoPop() {
    for (const std::string& type : Owed().Keys()) {
        Record record = Owed()[type];
        if (!IsDue(*record)) continue;
        Deliver(type, [] { TaskSystem::Model::Instance().CompleteTaskNode(TaskName); });
        if (Registered<ReportsFinish>::Find(std::string(record->EventType))) ReportFinish(*record);
        return true;
    }
    return false;
}

// All that may fail comes before the grant, and the record goes with it: nothing is paid twice.
void Model::Deliver(const std::string& type, Action onSeen) {
    Record record = Owed()[type];
    List<int> owedIds, owedCounts;
    for (size_t i = 0; i < RewardCount(*record); ++i) {
        owedIds.push_back(record->RewardIds[i]);
        owedCounts.push_back(record->RewardCounts[i]);
    }
    std::vector<int> ids, counts;  // with others in place of outfits that the player has already
    for (auto [id, count] : HotelItemModel::Instance().PreviewItemsWithExchangeable(owedIds, owedCounts)) {
        ids.push_back(id);
        counts.push_back(count);
    }
    std::string message = MessageOf(*record);
    if (const std::string event = record->BiEvent; !event.empty()) {
        const auto& values = record->BiEventParams;
        ZovuzAD::SendGameEvent(event, ValueAt(values, 0), ValueAt(values, 1), ValueAt(values, 2));
    }
    ItemChangeReasonArgs reason = ReasonOf(*record);
    DebugUtil::LogWarning("派奖中心发送bi：{0} {1} {2} {3}", int(reason.Reason), reason.Data1, reason.Data2,
                          reason.Data3);

    Logout(type);
    HotelItemModel::Instance().AddItems(List<int>(ids), List<int>(counts), reason, false, [] {});
    DebugUtil::LogWarning("派奖中心发送道具：Activity : {0} \n{1}", type, ListRewards(*record));
    auto chest = ChestType(std::clamp<int>(record->BoxType, 0, int(ChestType::Purple)));
    GiftBagOpenController::Open(chest, ids, counts, [ids, onSeen] { Rewards::ShowOutfits(ids, onSeen); }, message);
}

// --- For the debug panel --------------------------------------------------------------------------------------------

static const Registered<CheatTab> NAMELESS{{8, "派奖中心", "Owed rewards", &Model::GetDebugCfg}};

std::vector<DebugCfg> Model::GetDebugCfg() {
    return {{"打印暂存奖励", "Log what is owed", [](auto&) { Instance().DebugPrint(); }, CheatPanel::Closes},
            {"强制派奖", "Pay the first now", [](auto&) { Instance().DebugForcePop(); }, CheatPanel::Closes}};
}

void Model::DebugPrint() const {
    std::string text;
    for (const Record& record : AllData()) {
        text += Format("====>>> Activity : {0} RewardCount : {1} BIEvent : {2} BIReason : {3} \n{4}",
                       std::string(record->EventId), RewardCount(*record), std::string(record->BiEvent),
                       std::string(record->BiReason), ListRewards(*record));
    }
    DebugUtil::LogWarning("{0}", text);
}

bool Model::DebugForcePop() {
    if (!PeekData()) return false;
    Deliver(Owed().Keys().front(), nullptr);
    return true;
}

}  // namespace RewardSendCenter
