#pragma once
#include <cstdint>
#include <functional>

namespace Activity {

// Something that is done once a day (of UTC), by a field of the save that tells when it was done last.
//   if (OnceADay(record.LastNotice).Take()) ...
class OnceADay {
public:
    enum Unit { Milliseconds = 1, Seconds = 1000, Days = 86'400'000 };  // since 1970: what the field holds
    enum Clock { Server, Device };

    OnceADay() = default;  // always due
    template <class Field>
    explicit OnceADay(Field& stamp, Unit unit = Milliseconds, Clock clock = Server)
        : _last(int64_t(stamp.Get())), _store([&stamp](int64_t now) { stamp = now; }), _unit(unit), _clock(clock) {}

    bool IsDue() const;
    void Mark();  // it has been done now
    bool Take();  // true, and marked, when it was due

private:
    int64_t Now() const;  // milliseconds

    int64_t _last = 0;
    std::function<void(int64_t)> _store;
    Unit _unit = Milliseconds;
    Clock _clock = Server;
};

}  // namespace Activity
