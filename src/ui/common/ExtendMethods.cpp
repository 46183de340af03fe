#include "ui/common/ExtendMethods.h"

#include "engine/motion/Animator.h"

bool ExtendMethods::Play(const Ref<Animator>& animator, const std::string& state, Action onDone, float from) {
    if (!animator || !animator->Has(state)) return false;
    animator->Host().SetActive(true);
    animator->SetEnabled(true);
    animator->Play(state, std::move(onDone), from);
    return true;
}
