/*
 * Fills in one LevelScreens row with functions that open the meta windows, so that whoever asks
 * the row can show the hud, the story, the goal and the outcome of a level without knowing their
 * controllers. Result and loss open as Fixed windows, the goal banner as a Normal one.
 */
#include "guide/story/DialogueModel.h"
#include "level/run/AboveLevel.h"
#include "meta/hud/HotelGameUIController.h"
#include "meta/levelend/HotelLevelFaildController.h"
#include "meta/levelend/LevelFailShortController.h"
#include "meta/levelend/LevelResultController.h"
#include "meta/levelstart/HotelLevelObjectiveShortController.h"
#include "meta/levelstart/LevelDeliveryController.h"

static bool TellStory(int levelId, Action onEnd) {
    auto moment = DialogueTriggerType::OnEnterLevel;
    return DialogueModel::Instance().TryShowDialogue(moment, std::to_string(levelId), std::move(onEnd));
}

static void AnnounceGoal(Action onClosed) {
    auto banner = HotelLevelObjectiveShortController::Open(UIWindowType::Normal);
    // Without a banner there is nothing to carry the CloseCallback, so the caller is told at once
    // and can go on.
    if (!banner) return onClosed();
    banner->CloseCallback = std::move(onClosed);
}

static const Registered<LevelScreens> NAMELESS{
    {.OpenHud = [] { return Ref<LevelHud>(HotelGameUIController::Open()); },
     .TellStory = &TellStory,
     .Deliver = [](auto onOpened) { return bool(LevelDeliveryController::Open(std::move(onOpened))); },
     .AnnounceGoal = &AnnounceGoal,
     .ShowMistake = [] { LevelFailShortController::Open(); },
     .ShowResult = [](const Args& result) { LevelResultController::Open(UIWindowType::Fixed, result); },
     .ShowLoss = [] { HotelLevelFaildController::Open(UIWindowType::Fixed); }}};
