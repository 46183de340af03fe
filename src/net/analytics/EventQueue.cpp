#include "net/analytics/EventQueue.h"

#include "app/core/DebugUtil.h"
#include "app/platform/DeviceHelper.h"
#include "bi.pb.h"
#include "engine/data/Codec.h"
#include "engine/data/Preferences.h"
#include "net/APIManager.h"
#include "save/StorageManager.h"

namespace Ferrunkit::Network::BI {

using API::APIManager;
using Protocol::CSendEvents;
using Protocol::SSendEvents;

void EventQueue::Add(std::string payloadType, std::string payload) {
    std::lock_guard hold(_lock);
    for (; _waiting.size() >= MAX_QUEUE_SIZE; _waiting.pop_front()) {
        DebugUtil::LogWarning("local bi queue full, removing old events");
    }
    _waiting.push_back({std::move(payloadType), std::move(payload)});
    _isDirty = true;
}

void EventQueue::Update(float seconds) {
    constexpr float BackupInterval = 2, SendInterval = 16;
    _backupTimer += seconds;
    if (_backupTimer > BackupInterval && _isDirty) SaveToLocal();

    _sendTimer += seconds;
    if (_sendTimer <= SendInterval) return;
    const APIManager& server = APIManager::Instance();
    if (!server.HasNetwork() || !server.Inited() || !StorageManager::Instance().Inited()) return;
    Batch batch = TakeBatch();
    if (!batch) return;
    _sendTimer = 0;
    Routines::Start(Upload(batch), nullptr, this);
}

// --- Uploads --------------------------------------------------------------------------------------------------------

EventQueue::Batch EventQueue::TakeBatch() {
    std::unique_lock hold(_lock);
    if (_waiting.empty()) return nullptr;
    auto batch = std::make_shared<CSendEvents>();
    for (size_t taken = 0; taken < BATCH_SIZE && !_waiting.empty(); ++taken, _waiting.pop_front()) {
        Protocol::BiEvent& event = *batch->add_bi_events();
        event.set_payload_type(std::move(_waiting.front().PayloadType));
        event.set_payload(std::move(_waiting.front().Payload));
    }
    _isDirty = true;
    hold.unlock();
    for (Protocol::BiEvent& event : *batch->mutable_bi_events()) Header.PutOn(event);
    return batch;
}

// After each failure it waits twice as long. The time without a network doesn't count as one.
Routine EventQueue::Upload(Batch batch) {
    constexpr int MostRetries = 5;
    for (int retry = 0; retry <= MostRetries; ++retry) {
        if (retry > 0) co_await Seconds(float(1 << retry));
        while (!APIManager::Instance().HasNetwork()) co_await Seconds(float(1 << std::max(retry, 1)));

        batch->set_sent_at(uint64_t(DeviceHelper::CurrentTimeMillis()));
        auto isTaken = std::make_shared<std::optional<bool>>();
        APIManager::Instance().Send<CSendEvents, SSendEvents>(
            *batch, [=](auto&) { *isTaken = true; }, [=](auto, auto&, auto*) { *isTaken = false; });
        co_await Until([&] { return isTaken->has_value(); });
        if (**isTaken) co_return SaveToLocal();
    }
}

// --- Between two runs -----------------------------------------------------------------------------------------------

void EventQueue::SaveToLocal() {
    _backupTimer = 0;
    _isDirty = false;
    CSendEvents backup;
    {
        std::lock_guard hold(_lock);
        for (const Waiting& waiting : _waiting) {
            Protocol::BiEvent& event = *backup.add_bi_events();
            event.set_payload_type(waiting.PayloadType);
            event.set_payload(waiting.Payload);
        }
    }
    if (backup.bi_events().empty()) return Preferences::Instance().Delete(LOCAL_BI_LOG_KEY);
    Preferences::Instance().SetText(LOCAL_BI_LOG_KEY, Codec::Base64(backup.SerializeAsString()));
}

// The backup stays until the next one replaces it: a game that ends at once has lost nothing.
void EventQueue::LoadFromLocal() {
    if (!Preferences::Instance().Has(LOCAL_BI_LOG_KEY)) return;
    auto bytes = Codec::FromBase64(Preferences::Instance().GetText(LOCAL_BI_LOG_KEY));
    CSendEvents backup;
    if (!bytes || !backup.ParseFromString(*bytes)) {
        Log::Warning("The analytics events of the last run can't be read, and are dropped.");
        return Preferences::Instance().Delete(LOCAL_BI_LOG_KEY);
    }
    std::deque<Waiting> newer;
    {
        std::lock_guard hold(_lock);
        newer.swap(_waiting);
    }
    for (const Protocol::BiEvent& event : backup.bi_events()) Add(event.payload_type(), event.payload());
    for (Waiting& event : newer) Add(std::move(event.PayloadType), std::move(event.Payload));
}

}  // namespace Ferrunkit::Network::BI
