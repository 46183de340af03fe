/*
 * Holds back the queue of popups from OnEnable to OnDisable. The event OnCloseAniEnd only sets the
 * alpha to 0; it doesn't switch the node off, so the hold stays.
 */
#include "ui/widgets/SelectUIAniCtrl.h"

#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"
#include "ui/tasks/TaskSystem.h"

static const bool NAMELESS = Template::AddComponent("SelectUIAniCtrl", [](Node& node) { node.Add<SelectUIAniCtrl>(); });

void SelectUIAniCtrl::OnEnable() { _queue = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true); }
void SelectUIAniCtrl::OnDisable() { _queue.Release(); }

void SelectUIAniCtrl::OnClipEvent(const std::string& function, const std::string&) {
    if (function == "OnCloseAniEnd") Host().GetOrAdd<CanvasGroup>().Alpha = 0;
}
