// The tasks of home's queue that tell the story.
#include "app/buses/EventDispatcher.h"
#include "app/core/Game.h"
#include "app/core/Registered.h"
#include "guide/story/DialogueModel.h"
#include "level/ClientMgr.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "player/progress/HotelMapModel.h"
#include "ui/tasks/TaskSystem.h"

namespace {

// Its end completes the task that is being asked.
bool TryTell(DialogueTriggerType trigger, const std::string& value) {
    std::string task = TaskSystem::Model::Instance().CurrentTaskName();
    return DialogueModel::Instance().TryShowDialogue(trigger, value,
                                                     [task] { TaskSystem::Model::Instance().CompleteTaskNode(task); });
}

bool TellIntro() {
    ClientMgr& client = ClientMgr::Instance();
    if (client.CurLevelId() != ClientMgr::FirstLevelId || !std::exchange(client.FirstEnterGame, false)) return false;
    if (!TryTell(DialogueTriggerType::OnIntroCgOver, "")) return false;
    CommonEvent::DispatchEvent(EventEnum::TarvikOpShow);
    return true;
}

bool TellOfNewHotel() {
    int mapId = ClientMgr::Instance().CurMapId();
    auto record = HotelMapModel::Instance().GetStorageByMapID(mapId);
    if (record->AlreadyShowDialog) return false;
    record->AlreadyShowDialog = true;
    return TryTell(DialogueTriggerType::OnFirstEnterMap, std::to_string(mapId));
}

bool TellOfNewRoom() {
    Ref<Room> room = Gameplay::RoomManager::Instance().CurrentInRoom();
    if (!Framework::Game::Instance().IsInHome() || !room) return false;
    auto& record = room->Data().GetStorageRoom();
    if (record.AlreadyUnlockDialogue) return false;
    record.AlreadyUnlockDialogue = true;
    return ClientMgr::Instance().CurMapMode != eMapMode::ChallengeCup &&
           TryTell(DialogueTriggerType::OnRoomUnlockEnter, std::to_string(room->Id()));
}

bool TellOfWonLevel() {
    ClientMgr& client = ClientMgr::Instance();
    return client.IsLastLevelSuccess() &&
           TryTell(DialogueTriggerType::OnFinishLevel, std::to_string(client.LastFightLevelId()));
}

using StoryTask = Registered<TaskSystem::TaskEntity>;
const StoryTask NAMELESS{{"AfterIntroCgDialogueCheck", &TellIntro, &TaskSystem::AlreadyShown}};
const StoryTask NAMELESS{{"MapEnterDialogueCheck", &TellOfNewHotel, &TaskSystem::AlreadyShown}};
const StoryTask NAMELESS{{"RoomEnterDialogueCheck", &TellOfNewRoom, &TaskSystem::AlreadyShown}};
const StoryTask NAMELESS{{"LevelPassDialogueCheck", &TellOfWonLevel, &TaskSystem::AlreadyShown}};

}  // namespace
