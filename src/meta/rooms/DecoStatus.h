#pragma once

// What the decoration window is busy with. Only while it waits does the room take taps.
enum class DecoStatus { Unknown, NeedClean, Waiting, Decorating, ItemAniPlaying, Preview, EffectFlying, OnDialogue };

const char* NameOf(DecoStatus status);
