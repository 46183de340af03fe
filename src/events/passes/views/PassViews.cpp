#include "events/passes/views/PassViews.h"

#include "events/passes/views/ComFlyBubble.h"
#include "events/passes/views/PassNotices.h"
#include "events/passes/views/UIMain.h"
#include "events/passes/views/shop/PassPopups.h"
#include "ui/tasks/TaskSystem.h"

namespace Passes::Views {

Activity::Entrance EntranceOf(TaskPass& pass) {
    auto open = [&pass] {
        pass.ReportEntranceClick();
        OpenMain(pass);
    };
    return {.Id = pass.Descriptor.Name, .Template = pass.Descriptor.EntranceTemplate(), .Opens = {&pass, open}};
}

// Home's queue waits until a popup has closed, but not for one that couldn't be made.
static void GoOnWithout(const char* task) { TaskSystem::Model::Instance().CompleteTaskNode(task); }

void OpenNotice(TaskPass& pass) {
    if (!UINotice::Open(pass, {&pass, [&pass] { OpenMain(pass); }})) return GoOnWithout(PassEvent::PopBPNotice);
    pass.Join();
}

void OpenMain(TaskPass& pass) {
    if (!UIMain::Open(pass)) GoOnWithout(PassEvent::PopBPMain);
}

bool IsMainOpen(const TaskPass& pass) { return bool(UIMain::Get(pass)); }
void CloseMain(TaskPass& pass) { UIManager::Instance().CloseWindow(pass.Descriptor.Path("UIMain"), true); }
void PopSpecialOffer(PassEvent& pass) { BattlePass::BPWinBundleLevel::Open(pass.BP, true); }
bool ShowFlyBubbleNow(TaskPass& pass) { return ComFlyBubble::ShowSoon(pass, true); }

static Ref<Node> FirstCard(UIMain& window, BattleTask::TaskType type, bool itsButton = false) {
    window.ChangeTab(UIMain::Tab::BattleTask);  // a new level may have led to the other one
    auto card = window.GetTaskCell(type, 0);
    if (!card) return nullptr;
    Ref<Node> target = itsButton ? card->RefreshButton() : Ref(card->Host());
    return target->IsActive() ? target : nullptr;
}

Ref<Node> ShowForGuide(TaskPass& pass, GuideTarget target) {
    using BattlePass::GuideShowType;
    using BattleTask::TaskType;
    auto window = UIMain::Get(pass);
    if (!window) return nullptr;
    switch (target) {
        case GuideTarget::DailyTask: return FirstCard(*window, TaskType::Daily);
        case GuideTarget::RefreshButton: return FirstCard(*window, TaskType::Daily, true);
        case GuideTarget::SeasonTask: return FirstCard(*window, TaskType::Season);
        case GuideTarget::PassTab: return window->GetTabRT(UIMain::Tab::BattlePass);
        case GuideTarget::FirstFashion: return window->DoGuide(GuideShowType::FirstFashion);
        case GuideTarget::FirstPortrait: return window->DoGuide(GuideShowType::FirstPortrait);
        case GuideTarget::LastFashion: return window->DoGuide(GuideShowType::LastFashion);
        case GuideTarget::RankButton: return window->DoGuide(GuideShowType::RankButton);
        default: return window->DoGuide(GuideShowType::FirstCell);
    }
}

void ShowPassTab(TaskPass& pass) {
    if (auto window = UIMain::Get(pass)) window->ChangeTab(UIMain::Tab::BattlePass);
}

}  // namespace Passes::Views
