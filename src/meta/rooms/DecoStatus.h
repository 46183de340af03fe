#pragma once
#include <string_view>

// What the decoration window is busy with. Only while it waits does the room take taps.
enum class DecoStatus { Unknown, NeedClean, Waiting, Decorating, ItemAniPlaying, Preview, EffectFlying, OnDialogue };

// A status that many write. Each change is logged with who made it: one that nobody takes back locks the player out.
class NotedDecoStatus {
public:
    operator DecoStatus() const { return _status; }
    void Set(DecoStatus status, std::string_view who);

private:
    DecoStatus _status = DecoStatus::Unknown;
};
