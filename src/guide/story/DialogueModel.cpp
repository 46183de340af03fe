/*
 * Finds the chapter that belongs to a moment of the game, marks it as seen in the save and opens
 * the dialogue window for it. Init has to run first: it groups the configured lines by chapter and
 * builds the index from moments to chapters that TryShowDialogue searches. The window opened there
 * is kept in _window, through which ShowNext, SetCanTouch and the other calls for the running
 * chapter are passed on.
 */
#include "guide/story/DialogueModel.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/features/HomeConfigs.h"
#include "guide/story/DialogueController.h"
#include "save/Save.h"
#include "ui/window/UIManager.h"
#include "ui/window/UINameConst.h"
#include "ui/window/UIRoot.h"

using Tamberlo::Config::Dialogue::DialogueConfigManager;

static const Registered<StartStep> NAMELESS{{DialogueModel::TypeName, [] { DialogueModel::Instance().Init(); }}};
// So that the first words of a scene don't wait for their pictures.
static const Registered<StartStep> NAMELESS{{"Dialogues", [] { UIRoot::LoadTemplet(UINameConst::DialogueUI); }}};

DialogueModel::DialogueModel() = default;

void DialogueModel::Init() {
    DialogueConfigManager::Instance().InitConfig();
    // Both maps are emptied before they are filled, so another Init doesn't double the lines.
    DialogueChapterMap.clear();
    for (const Row<DialogueLine>& line : DialogueConfigManager::Instance().DialogueList) {
        DialogueChapterMap[line->ChapterId].push_back(line);
    }
    _chaptersOfMoments.clear();
    for (auto& [chapterId, lines] : DialogueChapterMap) {
        // Lines play in the order of DialogueId, whatever their order in the table; equal ids keep
        // the table's order.
        std::ranges::stable_sort(lines, {}, [](const Row<DialogueLine>& line) { return line->DialogueId; });
        // The line with id 1 carries the chapter's moment. If chapter 7 has TriggerType 2 and
        // TriggerTypeNum "5" there, 7 is added under {OnRoomComplete, "5"}. A chapter without such
        // a line isn't found by any moment.
        auto first = lines.First(&DialogueLine::DialogueId, 1);
        if (first)
            _chaptersOfMoments[{DialogueTriggerType(first->TriggerType), first->TriggerTypeNum}].push_back(chapterId);
    }
}

bool DialogueModel::TryShowDialogue(DialogueTriggerType type, const std::string& value, Action onDialogueEnd,
                                    bool autoClose, bool canShowRepeat, bool hideSkipBtn) {
    auto moment = _chaptersOfMoments.find({type, value});
    if (!IsTold || moment == _chaptersOfMoments.end()) return false;
    Ferrunkit::DebugUtil::Log("进入Dialog：{0},value:{1}", int(type), value);
    auto chapter =
        std::ranges::find_if(moment->second, [&](int id) { return canShowRepeat || !IsChapterTriggered(id); });
    if (chapter == moment->second.end()) return false;

    // Recorded before the window opens, so a chapter that is skipped or broken off counts as seen,
    // and the same moment coming again during it doesn't pick it twice.
    RecordTriggerdChapter(*chapter);
    const char* path = type == DialogueTriggerType::OnIntroCgOver ? UINameConst::DialogueUIOp : UINameConst::DialogueUI;
    _window = Open(path, {*chapter, GetChapterDialogueList(*chapter), onDialogueEnd, autoClose, hideSkipBtn});
    return bool(_window);
}

Ref<DialogueController> DialogueModel::Open(const char* path, const Args& args) {
    // Both events go out before the window is opened.
    CommonEvent::DispatchEvent(EventEnum::OnDialogueEnter);
    CommonEvent::DispatchEventImmediately(EventEnum::OnResetUI);
    return UIManager::Instance().OpenWindow<DialogueController>(path, UIWindowType::PopupTip, args);
}

bool DialogueModel::IsChapterTriggered(int chapterId) { return Save::Hotel().TriggeredDialogue.Has(chapterId); }
void DialogueModel::RecordTriggerdChapter(int chapterId) { Save::Hotel().TriggeredDialogue.Set(chapterId, true); }
void DialogueModel::DEBUG_Clear(int chapterId) { Save::Hotel().TriggeredDialogue.Remove(chapterId); }

Rows<DialogueLine> DialogueModel::GetChapterDialogueList(int chapterId) const {
    // An unknown id is only logged; DebugShowDialogue then relies on getting an empty list.
    if (!DialogueChapterMap.Has(chapterId))
        Ferrunkit::DebugUtil::LogError("不存在的剧情对话段落 chapterId:{0}", chapterId);
    return DialogueChapterMap.Get(chapterId);
}

void DialogueModel::DebugShowDialogue(int chapterId) {
    auto lines = GetChapterDialogueList(chapterId);
    // Leaves the save and _window as they are. The true is autoClose, so the window goes away at
    // the end without ExitDialogue.
    if (!lines.empty()) Open(UINameConst::DialogueUI, {chapterId, lines, Action(), true});
}

// --- The chapter that is being told ---------------------------------------------------------------------------------

bool DialogueModel::IsTelling() {
    // The intro's chapter opens under a path of its own, so both have to be asked.
    const UIManager& windows = UIManager::Instance();
    return windows.IsWindowOpen(UINameConst::DialogueUI) || windows.IsWindowOpen(UINameConst::DialogueUIOp);
}

void DialogueModel::ShowNext() {
    if (_window) _window->ShowNext();
}

void DialogueModel::SetCanTouch(bool canTouch) {
    if (_window) _window->SetTouchEnable(canTouch);
}

void DialogueModel::SetDialogParam(const std::string& text) {
    if (_window) _window->SetTextParam(text);
}

void DialogueModel::RegistShowDialogAction(Action action, int index) {
    if (_window) _window->RegistShowDialogAction(std::move(action), index);
}

void DialogueModel::ExitDialogue() {
    // Looks the window up by its path instead of through _window, so it also ends a chapter opened
    // by DebugShowDialogue.
    auto window = UIManager::Instance().GetOpenedWindowByPath<DialogueController>(UINameConst::DialogueUI);
    if (window) window->CloseDialogue(true);
}
