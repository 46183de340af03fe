/*
 * Announces the completion of a named task node to the game's listeners as a TaskStepComplete
 * event.
 */
#include "guide/TaskSystem.h"

#include "app/core/EventDispatcher.h"
#include "engine/core/Log.h"

void TaskSystem::Model::CompleteTaskNode(const std::string& name) {
    NOT_BUILT("the queue of home's popups and checks");
    CommonEvent::DispatchEvent(EventEnum::TaskStepComplete, name);
}
