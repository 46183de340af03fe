// One guide leads to the fund's button once the chest of its first level is open, the other to its first reward.
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "services/growth/UIController.h"
#include "services/growth/UIOpenButtonController.h"
#include "ui/tasks/TaskEntity.h"

namespace Growth {

static void OpenFund() {
    if (Model::Instance().CanShow()) UIController::Open();
}

static bool IsFundOpen() { return bool(UIController::Get()); }
static Ref<Node> FirstRow() { return IsFundOpen() ? UIController::Get()->GetNode(0) : nullptr; }

static void ClaimFirstRow() {
    if (IsFundOpen()) UIController::Get()->GetReward();
}

static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = GuideId::WorldGuide_Growth_Enter,
     .Steps = {Press(910101, &UIOpenButtonController::Get).OrAnywhere().Does(&OpenFund)}}};

static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = GuideId::WorldGuide_Growth,
     .Steps = {Tip(910103).Needs(&IsFundOpen), Press(910104, &FirstRow).Does(&ClaimFirstRow), Tip(910105)}}};

// With some patience, so that a guide that was broken off doesn't hold the queue.
static const Registered<TaskSystem::TaskEntity> NAMELESS{
    {.EntityName = Model::TaskTriggerName,
     .TaskCondition = [] { return Model::Instance().CheckGuide(); },
     .ExecuteCall = &TaskSystem::AlreadyShown,
     .WaitCall = [] { return HotelWorldGuideManager::Instance().IsFinished(GuideId::WorldGuide_Growth_Enter); },
     .Patience = 2.f}};

}  // namespace Growth
