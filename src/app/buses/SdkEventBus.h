#pragma once
#include <algorithm>
#include <map>
#include <memory>
#include <typeindex>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

// The bus of what happens outside of the game: accounts, downloads, adverts, links. An event is found by its class,
// which brings its own fields.
//   EventManager::Instance().Subscribe<DeepLinkEvent>({this, &Links::OnLink});
//   EventManager::Instance().Trigger<DeepLinkEvent>().Data(query).Trigger();
namespace Ferrunkit {

class ISubject {
public:
    virtual ~ISubject() = default;
    virtual void Trigger() = 0;
};

// Delivers, at its next frame, what any thread has handed over.
class EventSpawner : public Manager<EventSpawner> {
public:
    static constexpr const char* TypeName = "Ferrunkit.EventSpawner";

    EventSpawner();
    void TriggerInMainThread(std::shared_ptr<ISubject> subject);

private:
    FrameOrder FramePlace() const override { return FrameOrder::SdkEvents; }
    void OnFrame() override;

    struct Waiting;
    std::shared_ptr<Waiting> _waiting;
};

// An event of class T with those it goes to: the subscribers of the moment it was taken from the bus.
template <class T>
class Subject : public ISubject {
public:
    using Handler = Delegate<void(const T&)>;

    void Trigger() override {
        for (const Handler& handler : _handlers) handler(static_cast<const T&>(*this));
    }
    void TriggerInMainThread() const {
        EventSpawner::Instance().TriggerInMainThread(std::make_shared<T>(static_cast<const T&>(*this)));
    }

    void Subscribe(Handler handler) {  // each only once
        if (std::ranges::find(_handlers, handler) == _handlers.end()) _handlers.push_back(std::move(handler));
    }
    void Unsubscribe(const Handler& handler) { std::erase(_handlers, handler); }

private:
    std::vector<Handler> _handlers;
};

// Who listens to which class of events.
class SubjectAggregation {
public:
    template <class T>
    void Subscribe(Delegate<void(const T&)> handler) {
        auto& subject = _subjects[typeid(T)];
        if (!subject) subject = std::make_unique<T>();
        static_cast<T&>(*subject).Subscribe(std::move(handler));
    }
    template <class T>
    void Unsubscribe(const Delegate<void(const T&)>& handler) {
        auto subject = _subjects.find(typeid(T));
        if (subject != _subjects.end()) static_cast<T&>(*subject->second).Unsubscribe(handler);
    }
    // A fresh event to fill and trigger.
    template <class T>
    T Trigger() const {
        auto subject = _subjects.find(typeid(T));
        return subject == _subjects.end() ? T() : static_cast<const T&>(*subject->second);
    }

private:
    std::map<std::type_index, std::unique_ptr<ISubject>> _subjects;
};

class EventManager : public SubjectAggregation, public Singleton<EventManager> {};

// A bus of its own for one object.
class KestleSubject : public Component, public SubjectAggregation {};

}  // namespace Ferrunkit
