#include "guide/story/DialogueModel.h"

#include "engine/core/Log.h"

bool DialogueModel::TryShowDialogue(DialogueTriggerType, const std::string&, Action, bool, bool, bool) {
    NOT_BUILT("the story");
    return false;
}
