/*
 * Lets home's queue play the gain effects of the registered buttons as one task. The work happens
 * in the task's condition: it calls PlayAll, which has the buttons show their effects and tells
 * whether any had one, so the effects have begun before ExecuteCall is reached.
 */
#include "guide/queue/TaskCheckButtonGainEffect.h"

#include <algorithm>

#include "app/core/Registered.h"
#include "ui/tasks/TaskEntity.h"

namespace TaskSystem {

constexpr float SecondsOfGainEffect = 3;

static const Registered<TaskEntity> NAMELESS{
    {.EntityName = "CheckButtonsGainEffect",
     .TaskCondition = [] { return TaskCheckButtonGainEffect::Instance().PlayAll(); },
     .ExecuteCall = &AlreadyShown,
     .Patience = SecondsOfGainEffect}};

ICheckButtonGainEffect::~ICheckButtonGainEffect() {
    if (TaskCheckButtonGainEffect::HasInstance()) TaskCheckButtonGainEffect::Instance().Unregister(*this);
}

void TaskCheckButtonGainEffect::Register(ICheckButtonGainEffect& button) {
    if (!std::ranges::count(_buttons, &button)) _buttons.push_back(&button);
}

void TaskCheckButtonGainEffect::Unregister(ICheckButtonGainEffect& button) { std::erase(_buttons, &button); }

bool TaskCheckButtonGainEffect::PlayAll() {
    bool isAnyShown = false;
    // Walks a copy, as an effect may register or destroy buttons; the lookup in _buttons skips one
    // that has gone meanwhile.
    for (ICheckButtonGainEffect* button : std::vector(_buttons)) {
        if (std::ranges::count(_buttons, button)) isAnyShown |= button->CheckDoGainEffect();
    }
    return isAnyShown;
}

}  // namespace TaskSystem
