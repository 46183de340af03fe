// The way to the showroom, and the first piece that is put up there.
#include "guide/HotelWorldGuideManager.h"
#include "guide/world/GuideSteps.h"
#include "meta/decoration/UIBubble.h"
#include "meta/decoration/UIDecorationMainController.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/rooms/RoomManager.h"
#include "meta/showroom/Model.h"
#include "meta/showroom/UIExhibition.h"
#include "meta/showroom/UIMainHome.h"
#include "ui/common/BlockInput.h"

namespace Exhibition {

// Graphic ids, compared whole with the styles of the open panel in UIExhibition::SelectItem; an id
// that none of them has selects nothing.
static constexpr const char *PhoneBox = "999023_Statues###dianhuating", *PharaohsMask = "999023_Statues###falaomianju";

static Ref<Node> ShowroomButton(UIMainGroupController& home) { return home.ButtonOf(HomeSlot::Exhibition); }

static const Registered<WorldGuide> NAMELESS{{
    .GuideStep = Model::WorldGuide1,
    .Steps = {Press(999001, In(&UIMainGroupController::Instance, &ShowroomButton)).Radius(0.45f).CountsAs(1).Does([] {
        Model::Instance().EnterExhibition();
    })},
}};

// The press runs the bubble's own onClick, so the tour goes the same way as a tap on that bubble.
// Steps 2 and 4 of the tour both use it.
static GuideStep PressStatue(int tip) {
    using Decoration = UIDecorationMainController;
    auto bubble = [](Decoration& window) { return window.GetBubbleTransform(UIMainHome::GuidedNode); };
    return Press(tip, In(&Decoration::Opened, bubble))
        .Radius(0.45f)
        .Needs([] { return Decoration::CurrentStatus() == DecoStatus::Waiting; })
        .Does([] { Decoration::Opened()->GetBubble(UIMainHome::GuidedNode)->onClick(); });
}

// The index is a place in the row after filtering and sorting, from 0: the tour's 1 and 2 are the
// second and third cells. In a shorter row there is no node to highlight.
static GuideStep ShowCell(int tip, size_t index) {
    auto cell = [index](UIExhibition& panel) { return panel.GetItemRectByIndex(index); };
    return Highlight(tip, In(&UIExhibition::I, cell))
        .Radius(0.75f)
        .SpeaksOf(In(&UIExhibition::I, &UIExhibition::RowOfPieces));
}

// The local hold keeps input blocked until the routine ends, so no tap comes between the new piece
// and CheckContinue 2.5 seconds later.
static Routine LetPlayerAdmire() {
    Hold block = BlockInput();
    co_await Seconds(2.5f);
    Gameplay::RoomManager::Instance().ShowNodeForce(UIMainHome::GuidedNode);
    HotelWorldGuideManager::Instance().CheckContinue();
}

static void TakeFirstPiece() {
    UIExhibition::I()->OnSelectionConfirmClick();
    // Runs on the home window, as the panel has just raised its confirm or cancel.
    UIMainHome::I()->StartRoutine(LetPlayerAdmire());
}

static void TryOn(const char* style) {
    if (auto panel = UIExhibition::I()) panel->SelectItem(style, true, false);
}

// Raises the confirm event directly, past OnSelectionConfirmClick, so this call neither pays for
// nor saves the piece that was tried on.
static void LeavePanel() {
    UIExhibition::I()->ExitDeco();
    CommonEvent::DispatchEvent(EventEnum::OnDecorBackToMainUIState);
}

static void EndTour() {
    UIMainHome::I()->GuideEndShowHintTip();
    UIExhibition::I()->OnSelectionCancelClick();
}

// Continues the count of the first guide, whose single step is 1. UIMainHome::HideShareReward
// starts it.
static const Registered<WorldGuide> NAMELESS{{
    .GuideStep = Model::WorldGuide2,
    .Steps = {PressStatue(999002).CountsAs(2),
              Press(999003, In(&UIExhibition::I, &UIExhibition::ConfirmSelectBtn))
                  .Radius(0.45f)
                  .Does(&TakeFirstPiece)
                  .SpeaksOf(In(&UIExhibition::I, &UIExhibition::RowOfPieces))
                  .WaitsForWindow()
                  .CountsAs(3),
              PressStatue(999006).Then([] { TryOn(PhoneBox); }).CountsAs(4),
              ShowCell(999007, 1).Does([] { TryOn(PharaohsMask); }).CountsAs(5),
              ShowCell(999008, 2).Does(&LeavePanel).CountsAs(6),
              Highlight(999009, In(&UIMainHome::I, &UIMainHome::Currency)).Radius(0.45f).Does(&EndTour).CountsAs(7)},
}};

}  // namespace Exhibition
