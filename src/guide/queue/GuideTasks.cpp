// The tasks of home's queue that begin the guides of the main line.
#include <span>

#include "app/buses/EventDispatcher.h"
#include "app/core/Registered.h"
#include "engine/core/Singleton.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/fashion/HotelFashionModel.h"
#include "ui/tasks/TaskSystem.h"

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

// They have let the stars come first.
constexpr const char* AfterStars[] = {"CheckExhibitionGuide", "CheckCustomGuestGuide", "CheckFishPoolGuide",
                                      "CheckPopUpgrade"};

constexpr int LastLevelBeforeFashion = 11021, FirstWall = 300118;
constexpr float SecondsBetweenSteps = 2;  // a guide that shows nothing for longer has been given up
constexpr float SecondsOfRoomShow = 8;    // the cleaning or the new piece is seen before the next guide comes

// The guide that a task's condition has found, for its action and its wait.
struct DueGuide : Singleton<DueGuide> {
    Guide Step = Guide::None;
};

Guide DueAmong(std::span<const Guide> candidates) {
    auto& guides = HotelWorldGuideManager::Instance();
    int levelId = ClientMgr::Instance().CurLevelId();
    auto due = std::ranges::find_if(candidates, [&](Guide step) { return guides.CanDoGuide(step, levelId); });
    return due == candidates.end() ? Guide::None : *due;
}

bool FindDueGuide(std::span<const Guide> candidates) {
    CommonEvent::DispatchEventImmediately(EventEnum::CheckModelBeforeGuideCheck);
    DueGuide::Instance().Step = DueAmong(candidates);
    return DueGuide::Instance().Step != Guide::None;
}

bool IsFashionGuideDue() {
    bool isThere =
        ClientMgr::Instance().CurLevelId() > LastLevelBeforeFashion || HotelFashionModel::Instance().IsUnlock();
    return isThere && FindDueGuide(FashionGuides);
}

// It leads away from home: first the stars that buy something there.
bool IsTopSpeedGuideDue() {
    bool isBusy = ClientMgr::Instance().CurMapMode == eMapMode::ChallengeCup;
    return !isBusy && !UIDecorationMainController::CanSpendStars() && FindDueGuide(TopSpeedGuides);
}

// A guide is enough for one arrival.
void BeginDueGuide() {
    TaskSystem::Model::Instance().AskNoMore();
    HotelWorldGuideManager::Instance().CheckGuide(DueGuide::Instance().Step, ClientMgr::Instance().CurLevelId());
}

bool IsDueGuideOver() { return HotelWorldGuideManager::Instance().IsFinished(DueGuide::Instance().Step); }

Registered<TaskSystem::TaskEntity> GuideTask(const char* name, bool (*isDue)()) {
    return {{name, isDue, &BeginDueGuide, &IsDueGuideOver, SecondsBetweenSteps}};
}

const auto NAMELESS = GuideTask("OpenFashionGuide", &IsFashionGuideDue);
const auto NAMELESS = GuideTask("FirstArriveTopSpeedLevelGuide", &IsTopSpeedGuideDue);
const auto NAMELESS = GuideTask("CheckOtherWorldGuide", [] { return FindDueGuide(MainLineGuides); });
// What has let a new star come first comes once that has been spent.
void LookAgain(const BaseEvent&) {
    auto& queue = TaskSystem::Model::Instance();
    auto& guides = HotelWorldGuideManager::Instance();
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInRoom();
    if (DueAmong(MainLineGuides) != Guide::None) {
        queue.InsertTaskAtLast("CheckOtherWorldGuide", true);
    } else if (!UIDecorationMainController::CanSpendStars() && DueAmong(TopSpeedGuides) != Guide::None) {
        queue.InsertTaskAtLast("FirstArriveTopSpeedLevelGuide", true);
    } else if (queue.IsInCheckTask() || !queue.IsHomeFree()) {
        return;  // the rest has another chance
    } else if (room && !room->IsComplete() && room->Data().IsNodeOwned(FirstWall) &&
               guides.CanDoGuide(Guide::ChangeBGGoToGame, FirstWall)) {
        guides.CheckGuide(Guide::ChangeBGGoToGame, FirstWall);
    } else if (room && room->OwnNodeCount() == 1) {
        Gameplay::RoomManager::Instance().TryOpenJournal();
    } else {
        for (const char* task : AfterStars) queue.InsertTaskAtLast(task);  // within what may come at a visit
    }
}
const Registered<HomeListener> NAMELESS{{.OnCreate = [](UIMainGroupController& home) {
    EventDispatcher::Instance().AddEventListener(EventEnum::OnDecorBackToMainUIState, {&home, &LookAgain});
}}};
// The room completes it, when it has been cleaned or has its new piece.
const Registered<TaskSystem::TaskEntity> NAMELESS{{.EntityName = "CheckDecoProcessGuide",
                                                   .TaskCondition = [] { return FindDueGuide(DecorationGuides); },
                                                   .ExecuteCall = &BeginDueGuide,
                                                   .Patience = SecondsOfRoomShow}};

}  // namespace
