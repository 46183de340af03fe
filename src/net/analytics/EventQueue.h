#pragma once
#include <atomic>
#include <deque>
#include <memory>
#include <mutex>
#include <string>

#include "engine/core/Object.h"
#include "engine/scene/Routine.h"
#include "net/analytics/EventHeader.h"

namespace Ferrunkit::Network::API::Protocol {
class CSendEvents;
}

namespace Ferrunkit::Network::BI {

// Analytics events on their way to the server. What waits is kept among the preferences; a batch that has left isn't,
// or the server would count it twice.
class EventQueue : public Object {
public:
    static constexpr size_t MAX_QUEUE_SIZE = 4096, BATCH_SIZE = 128;
    static constexpr const char* LOCAL_BI_LOG_KEY = "local_bi";

    void Add(std::string payloadType, std::string payload);  // from any thread; beyond the limit the oldest goes
    void Update(float seconds);
    void SaveToLocal();
    void LoadFromLocal();

    EventHeader Header;

private:
    struct Waiting {
        std::string PayloadType, Payload;
    };
    using Batch = std::shared_ptr<API::Protocol::CSendEvents>;

    Batch TakeBatch();
    Routine Upload(Batch batch);

    std::mutex _lock;
    std::deque<Waiting> _waiting;
    std::atomic<bool> _isDirty = false;  // it has changed since it was kept
    float _backupTimer = 0, _sendTimer = 0;
};

}  // namespace Ferrunkit::Network::BI
