/*
 * Looks a status up by its number, so the names must stay in the enum's order.
 */
#include "meta/rooms/DecoStatus.h"

const char* NameOf(DecoStatus status) {
    static const char* const names[] = {"Unknown",        "NeedClean", "Waiting",      "Decorating",
                                        "ItemAniPlaying", "Preview",   "EffectFlying", "OnDialogue"};
    return names[int(status)];
}
