/*
 * A completed step is announced as the event TaskStepComplete with its name; the count of holders
 * in Model isn't consulted for it.
 */
#include "ui/window/TaskSystem.h"

#include "app/core/EventDispatcher.h"
#include "engine/core/Log.h"

static void SayNotBuilt() { NOT_BUILT("the queue of home's popups and checks"); }

void TaskSystem::Model::StartTask() { SayNotBuilt(); }
void TaskSystem::Model::StopTask() { SayNotBuilt(); }

void TaskSystem::Model::CompleteTaskNode(const std::string& name) {
    SayNotBuilt();
    CommonEvent::DispatchEvent(EventEnum::TaskStepComplete, name);
}
