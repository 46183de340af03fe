#include "events/passes/views/PassViews.h"

#include "engine/core/Log.h"
#include "events/passes/TaskPass.h"

namespace Passes::Views {

Activity::Entrance EntranceOf(TaskPass& pass) {
    return {.Id = pass.Descriptor.Name, .Template = pass.Descriptor.EntranceTemplate(), .Opens = {&pass, [&pass] {
                                                                                                      OpenMain(pass);
                                                                                                  }}};
}

void OpenNotice(TaskPass&) { NOT_BUILT("passes: the notice"); }
void OpenMain(TaskPass&) { NOT_BUILT("passes: the main window"); }
bool IsMainOpen(const TaskPass& pass) { return UIManager::Instance().IsWindowOpen(pass.Descriptor.Path("UIMain")); }
void CloseMain(TaskPass&) { NOT_BUILT("passes: the main window"); }
void PopSpecialOffer(PassEvent&) { NOT_BUILT("passes: the window of a special offer"); }

bool ShowFlyBubbleNow(TaskPass&) {
    NOT_BUILT("passes: the bubble");
    return false;
}

Ref<Node> ShowForGuide(TaskPass&, GuideTarget) {
    NOT_BUILT("passes: what their guides point at");
    return nullptr;
}

void ShowPassTab(TaskPass&) { NOT_BUILT("passes: the main window"); }

}  // namespace Passes::Views
