#pragma once
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

// The moments at which a chapter of the story may be told. Tables hold the numbers.
enum class DialogueTriggerType {
    OnEnterLevel,
    OnFinishLevel,
    OnRoomComplete,
    OnRoomUnlockEnter,
    OnReputationLvUp,
    OnRoomNodeUnlock,
    OnCleanOver,
    OnIntroCgOver,
    OnFirstEnterMap,
    OnFirstLevelRush = 101,
    OnNotAutoTrigger = 103,
};

// Tells the story, chapter by chapter.
class DialogueModel : public Manager<DialogueModel> {
public:
    static constexpr const char* TypeName = "DialogueModel";

    // False when there is nothing to tell: onDialogueEnd isn't called then.
    bool TryShowDialogue(DialogueTriggerType type, const std::string& value, Action onDialogueEnd = nullptr,
                         bool autoClose = true, bool canShowRepeat = false, bool hideSkipBtn = false);
};
