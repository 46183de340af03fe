/*
 * Puts the entrances of the welcome event on the home screen, one for its task and one for its
 * bundle. Both run the same component, and a constant record tells it which template to load, when
 * to show and what to open. The registrations at the end pass on each record's Id and condition
 * with a function that builds the button. Once built, a button asks its condition again every
 * second and on each click.
 */
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "events/recall/RecallModel.h"
#include "events/recall/RecallViews.h"
#include "events/recall/UIRecallBundle.h"
#include "events/recall/UIRecallTask.h"
#include "meta/home/entrances/UIEntrance.h"
#include "player/progress/ControlCenterModel.h"
#include "ui/common/CommonUtils.h"

namespace {

struct RecallButtonKind {
    const char *Id, *Template;
    // Asked by the registration, the timer and the click alike. It ends in
    // RecallModel::IsEventOpen, so merely asking can open the event.
    bool (*IsShow)();
    void (*Opens)();
    const char* Refusal;  // for the log
};

constexpr RecallButtonKind TaskButton{RecallModel::TaskEntrance, "UI/EventRecall/UIRecallTaskButton",
                                      [] { return RecallModel::Instance().IsEventOpen(); }, &UIRecallTask::Open,
                                      "活动没开始"};
constexpr RecallButtonKind BundleButton{RecallModel::BundleEntrance, "UI/EventRecall/UIRecallBundleButton",
                                        [] { return RecallModel::Instance().BundleCanBuy(); }, &UIRecallBundle::Open,
                                        "礼包无法购买"};

// One of the two buttons at home. It looks each second whether it should still be there.
class RecallButton : public Component {
public:
    explicit RecallButton(const RecallButtonKind& kind) : _kind(kind) {}

    static Ref<Node> Create(const RecallButtonKind& kind, Node& parent) {
        auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(kind.Template);
        if (!source) return nullptr;
        Node& button = source->MakeIn(parent);
        button.SetFirst();
        button.Add<RecallButton>(kind);
        return button;
    }

private:
    void OnCreate() override {
        CommonUtils::AddClickListener(Host().Get<Button>(), {this, &RecallButton::OnClick});
        RecallViews::KeepTimeLeft(*Host().Get<Label>("TimeGroup/Timer/Text"));
    }

    void OnEnable() override { StartRoutine(LeaveAtEnd()); }

    Routine LeaveAtEnd() {
        // The first look comes after a second. When the condition fails, the button doesn't remove
        // itself but sends one update for its own Id, and the routine ends.
        do co_await Seconds(1);
        while (_kind.IsShow());
        UIEntranceUpdate{{_kind.Id}}.Dispatch();
    }

    void OnClick() {
        PlayClickSound();
        // Up to a second can pass between the end and the next look, so the click checks for
        // itself.
        if (!_kind.IsShow()) return Ferrunkit::DebugUtil::LogWarning("{0}", _kind.Refusal);
        _kind.Opens();
    }

    const RecallButtonKind& _kind;
};

Ref<Node> CreateTaskButton(Node& parent) {
    RecallModel::Instance().ReportEntranceShown();
    return RecallButton::Create(TaskButton, parent);
}

Ref<Node> CreateBundleButton(Node& parent) { return RecallButton::Create(BundleButton, parent); }

const Registered<BuiltInEntrance> NAMELESS{{TaskButton.Id, TaskButton.IsShow, &CreateTaskButton}};
const Registered<BuiltInEntrance> NAMELESS{{BundleButton.Id, BundleButton.IsShow, &CreateBundleButton}};

}  // namespace
