#pragma once
#include <string>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

class OssaController;

// What is seen and heard around a pet, as a row of its effects says. Each effect has an id until it is destroyed.
class PetEffectManager {
public:
    static constexpr int NoEffect = -1;

    static int CreateVfx(Node& root, const std::string& effectId);
    // The figure plays the row's animation too, and the end of that is told.
    static int Create(Node& root, OssaController& figure, const std::string& effectId, float startTime = 0,
                      bool init = false, Action onComplete = nullptr);
    static void Destroy(int id);
};
