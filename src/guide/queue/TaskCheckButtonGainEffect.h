#pragma once
#include <vector>

#include "engine/core/Singleton.h"

namespace TaskSystem {

// The entrance of an event, which shows at home what the latest level has brought in for it.
class ICheckButtonGainEffect {
public:
    virtual ~ICheckButtonGainEffect();
    virtual bool CheckDoGainEffect() = 0;  // false: there is nothing to show
};

// Has all of them show it at the same time, as one task of home's queue.
class TaskCheckButtonGainEffect : public Singleton<TaskCheckButtonGainEffect> {
public:
    void Register(ICheckButtonGainEffect& button);    // twice is once
    void Unregister(ICheckButtonGainEffect& button);  // one that is destroyed does so by itself
    bool PlayAll();                                   // true when any has something to show

private:
    std::vector<ICheckButtonGainEffect*> _buttons;
};

}  // namespace TaskSystem
