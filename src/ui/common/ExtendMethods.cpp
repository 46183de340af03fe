/*
 * Plays an animator's state from a chosen point and reports its end, even when nothing is left to
 * play.
 */
#include "ui/common/ExtendMethods.h"

#include "engine/motion/Animator.h"

bool ExtendMethods::Play(const Ref<Animator>& animator, const std::string& state, Action onDone, float from) {
    if (!animator || !animator->Has(state)) return false;
    animator->Host().SetActive(true);
    animator->SetEnabled(true);
    // From 1 on, a state of 2 seconds leaves (1 - 1) * 2 = 0, so onDone is called here and
    // withheld from the animator, lest it come twice.
    bool isOver = (1 - from) * animator->Length(state) <= 0;
    animator->Play(state, isOver ? nullptr : onDone, from);
    if (isOver) onDone();
    return true;
}
