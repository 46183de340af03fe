#pragma once
#include <string>

#include "engine/core/Delegate.h"

class Animator;

namespace ExtendMethods {

// Shows an animator and plays one of its states, from a part of its length on. False when it isn't there or has no such
// state: then nothing happens, and nothing will be called.
bool Play(const Ref<Animator>& animator, const std::string& state, Action onDone = nullptr, float from = 0);

}  // namespace ExtendMethods
