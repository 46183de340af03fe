#include "meta/rooms/DecoStatus.h"

#include "app/core/DebugUtil.h"

void NotedDecoStatus::Set(DecoStatus status, std::string_view who) {
    static const char* const names[] = {"Unknown",        "NeedClean", "Waiting",      "Decorating",
                                        "ItemAniPlaying", "Preview",   "EffectFlying", "OnDialogue"};
    if (status == _status) return;
    Ferrunkit::DebugUtil::Log("decoration: {0} > {1} by {2}", names[int(_status)], names[int(status)], who);
    _status = status;
}
