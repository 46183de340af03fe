#include "events/common/offers/OnceADay.h"

#include "app/util/TimeUtils.h"
#include "events/common/frame/Utils.h"

namespace Activity {

int64_t OnceADay::Now() const {
    return _clock == Server ? int64_t(Utils::GetServerTime()) : Ferrunkit::Utils::GetTimeStamp();
}

bool OnceADay::IsDue() const { return !_store || _last / (Days / _unit) != Now() / Days; }

void OnceADay::Mark() {
    _last = Now() / _unit;
    if (_store) _store(_last);
}

bool OnceADay::Take() {
    if (!IsDue()) return false;
    Mark();
    return true;
}

}  // namespace Activity
