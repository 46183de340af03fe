// The tasks of home's queue that begin the guides of the main line.
#include <span>

#include "app/buses/EventDispatcher.h"
#include "app/core/Registered.h"
#include "engine/core/Singleton.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/tasks/TaskEntity.h"

namespace {

using Guide = HotelWorldGuideStepEnum;

// Each in the order in which they are tried.
constexpr Guide FashionGuides[] = {Guide::OpenFashion};
constexpr Guide TopSpeedGuides[] = {Guide::FirstArriveTopSpeedLevel};
constexpr Guide DecorationGuides[] = {Guide::CleanRoom, Guide::DecoGuide, Guide::DecoGuide2};
constexpr Guide MainLineGuides[] = {Guide::FirstEnterGame, Guide::AfterCleanRoomGoToGame,
                                    Guide::AfterDecoGuide, Guide::Upgrade1,
                                    Guide::Upgrade2,       Guide::Shop1,
                                    Guide::BindAccount,    Guide::ChallengeLevel};

constexpr int LastLevelBeforeFashion = 11021;
constexpr float SecondsBetweenSteps = 2;  // a guide that shows nothing for longer has been given up
constexpr float SecondsOfRoomShow = 8;    // the cleaning or the new piece is seen before the next guide comes

// The guide that a task's condition has found, for its action and its wait.
struct DueGuide : Singleton<DueGuide> {
    Guide Step = Guide::None;
};

bool FindDueGuide(std::span<const Guide> candidates) {
    CommonEvent::DispatchEventImmediately(EventEnum::CheckModelBeforeGuideCheck);
    auto& guides = HotelWorldGuideManager::Instance();
    int levelId = ClientMgr::Instance().CurLevelId();
    auto due = std::ranges::find_if(candidates, [&](Guide step) { return guides.CanDoGuide(step, levelId); });
    DueGuide::Instance().Step = due == candidates.end() ? Guide::None : *due;
    return due != candidates.end();
}

bool IsFashionGuideDue() {
    bool isThere =
        ClientMgr::Instance().CurLevelId() > LastLevelBeforeFashion || HotelFashionModel::Instance().IsUnlock();
    return isThere && FindDueGuide(FashionGuides);
}

bool IsTopSpeedGuideDue() {
    return ClientMgr::Instance().CurMapMode != eMapMode::ChallengeCup && FindDueGuide(TopSpeedGuides);
}

void BeginDueGuide() {
    HotelWorldGuideManager::Instance().CheckGuide(DueGuide::Instance().Step, ClientMgr::Instance().CurLevelId());
}

bool IsDueGuideOver() { return HotelWorldGuideManager::Instance().IsFinished(DueGuide::Instance().Step); }

Registered<TaskSystem::TaskEntity> GuideTask(const char* name, bool (*isDue)()) {
    return {{name, isDue, &BeginDueGuide, &IsDueGuideOver, SecondsBetweenSteps}};
}

const auto NAMELESS = GuideTask("OpenFashionGuide", &IsFashionGuideDue);
const auto NAMELESS = GuideTask("FirstArriveTopSpeedLevelGuide", &IsTopSpeedGuideDue);
const auto NAMELESS = GuideTask("CheckOtherWorldGuide", [] { return FindDueGuide(MainLineGuides); });
// The room completes it, when it has been cleaned or has its new piece.
const Registered<TaskSystem::TaskEntity> NAMELESS{{.EntityName = "CheckDecoProcessGuide",
                                                   .TaskCondition = [] { return FindDueGuide(DecorationGuides); },
                                                   .ExecuteCall = &BeginDueGuide,
                                                   .Patience = SecondsOfRoomShow}};

}  // namespace
