/*
 * Makes the buttons that stand for folded areas, and registers each as a built-in entrance of its
 * own. FoldEntrance turns a row of EntranceFolds into the two functions that an entrance needs,
 * and Create puts a MergeEntranceButton on the new node. From then on that component asks its area
 * every late frame what to show, and a click only sends an event that the area answers by opening.
 */
#include "meta/home/entrances/MergeEntranceButton.h"

#include "app/core/Registered.h"
#include "engine/content/Template.h"
#include "meta/home/entrances/UIEntranceAreaMerge.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/PointerListeners.h"
#include "ui/window/UIRoot.h"

namespace {

// Opens the strip of a folded area; while that has only one entrance, it shows this one itself.
class MergeEntranceButton : public Component {
public:
    explicit MergeEntranceButton(Ref<UIEntranceAreaMerge> area) : _area(area) {}

private:
    void OnCreate() override {
        _fold = Host().Find("Root");
        _reminder = _fold->Find("Reminder");
        MakeButton(*_fold).Clicked.Add({this, &MergeEntranceButton::OnClick});
    }

    void OnLateFrame() override {
        if (!_area) return;
        // LendOnlyButton stands first because it must run every frame: it also takes a lent button
        // back. With no entrance or one the fold is hidden, with two or more it is shown.
        _fold->SetActive(!_area->LendOnlyButton(Host()) && _area->GetUIEntranceCount() > 0);
        _reminder->SetActive(_area->AnyRed());
    }

    void OnClick() {
        AudioManager::PlaySound("sfx_button_s");
        // The area compares the number with its own, and unfolds its strip from this position.
        CommonEvent::DispatchEvent(EventEnum::OnOpenMergeButtonGroup, _area->AreaId(), Host().Position());
    }

    Ref<UIEntranceAreaMerge> _area;
    Ref<Node> _fold, _reminder;
};

// The index is part of the type, so that IsShow and Create can be plain functions and still know
// their row.
template <int Index>
struct FoldEntrance {
    static constexpr EntranceFold Fold = EntranceFolds[Index];

    static BuiltInEntrance Row() { return {Fold.Entrance, &IsShow, &Create}; }

    static Ref<UIEntranceAreaMerge> Area() {
        // Null when there is no such area or it is not a folding one; IsShow then answers false.
        return dynamic_cast<UIEntranceAreaMerge*>(ControlCenterModel::Instance().GetEntranceAreaByID(Fold.Area).Get());
    }

    static bool IsShow() { return Area() && Area()->GetUIEntranceCount() > 0; }

    static Ref<Node> Create(Node& parent) {
        auto templet = UIRoot::LoadTemplet(Fold.Templet);
        if (!templet) return nullptr;
        Node& button = templet->MakeIn(parent);
        button.Add<MergeEntranceButton>(Area());
        return button;
    }
};
const Registered<BuiltInEntrance> NAMELESS{FoldEntrance<0>::Row()};
const Registered<BuiltInEntrance> NAMELESS{FoldEntrance<1>::Row()};

}  // namespace
