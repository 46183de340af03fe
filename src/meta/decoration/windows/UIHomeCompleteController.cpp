/*
 * Puts a finished room's plan and name on the celebration window and turns two events of its clip
 * into callbacks for the opener. The opener sets those callbacks and calls InitBluePrint.
 */
#include "meta/decoration/windows/UIHomeCompleteController.h"

#include "app/core/DebugUtil.h"
#include "config/home_tables/DataVisiter.h"
#include "meta/rooms/view/RoomGraphic.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(UIHomeCompleteController, UINameConst::UIHomeComplete)

void UIHomeCompleteController::InitBluePrint(int roomResId) {
    // Without a plan the sheet keeps its present picture, and the name is still looked up.
    if (auto plan = RoomGraphic::GetRoomBluePrintSprite(roomResId)) GetItem<Image>("Sheet/Plan")->SetSprite(plan);
    if (auto room = DataVisiter::Instance().GetRoomCfgByResId(roomResId)) {
        SetTerm(*GetItem<Label>("Name/Text"), room->Room_Name);
    }
}

void UIHomeCompleteController::End() {
    Ferrunkit::DebugUtil::LogTagged("OnHomeCompleteEnd", "End");
    OnEnd();
}

void UIHomeCompleteController::OnClipEvent(const std::string& function, const std::string&) {
    // These names must match the events in the clip; others are ignored.
    if (function == "StartDisappear") StartDisappear();
    if (function == "End") End();
}
