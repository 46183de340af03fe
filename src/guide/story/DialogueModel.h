#pragma once
#include <map>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "engine/core/Value.h"
#include "engine/data/Fields.h"

class DialogueController;
namespace Tamberlo::Config::Dialogue {
struct Dialogue;
}
using DialogueLine = Tamberlo::Config::Dialogue::Dialogue;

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

    DialogueModel();
    OrderedMap<int, Rows<DialogueLine>> DialogueChapterMap;
    bool IsTold = true;  // false: no moment brings a chapter

    void Init();

    // The first chapter of that moment that the player hasn't seen; from now on it counts as seen. Without autoClose
    // the window stays when it has ended, until ExitDialogue. False when there is nothing to tell: onDialogueEnd isn't
    // called then.
    bool TryShowDialogue(DialogueTriggerType type, const std::string& value, Action onDialogueEnd = nullptr,
                         bool autoClose = true, bool canShowRepeat = false, bool hideSkipBtn = false);
    static bool IsChapterTriggered(int chapterId);
    static void RecordTriggerdChapter(int chapterId);
    Rows<DialogueLine> GetChapterDialogueList(int chapterId) const;

    static bool IsTelling();
    // For the chapter that is being told; without one they do nothing.
    void ShowNext();
    void SetCanTouch(bool canTouch);
    void SetDialogParam(const std::string& text);
    void RegistShowDialogAction(Action action, int index);
    static void ExitDialogue();

    void DebugShowDialogue(int chapterId);  // seen or not
    static void DEBUG_Clear(int chapterId);

private:
    static Ref<DialogueController> Open(const char* path, const Args& args);

    std::map<std::pair<DialogueTriggerType, std::string>, std::vector<int>> _chaptersOfMoments;
    Ref<DialogueController> _window;
};
