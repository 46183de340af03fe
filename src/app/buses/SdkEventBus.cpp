#include "app/buses/SdkEventBus.h"

#include <deque>
#include <mutex>

namespace Ferrunkit {

struct EventSpawner::Waiting {
    std::mutex Lock;
    std::deque<std::shared_ptr<ISubject>> Queue;

    std::shared_ptr<ISubject> Take() {
        std::lock_guard hold(Lock);
        if (Queue.empty()) return nullptr;
        auto first = std::move(Queue.front());
        Queue.pop_front();
        return first;
    }
};

EventSpawner::EventSpawner() : _waiting(std::make_shared<Waiting>()) {}

void EventSpawner::TriggerInMainThread(std::shared_ptr<ISubject> subject) {
    std::lock_guard hold(_waiting->Lock);
    if (subject) _waiting->Queue.push_back(std::move(subject));
}

void EventSpawner::OnFrame() {
    while (auto subject = _waiting->Take()) subject->Trigger();
}

}  // namespace Ferrunkit
