/*
 * Makes the carnival's button at home, keeps its time label up to date and opens the main window
 * on a tap. Whether the carnival is launched, as the model tells, decides both the label and
 * whether a tap counts. UpdateTime also ends the carnival, once the time is up, OnStart has run
 * and home is free.
 */
#include "events/sevendays/views/UIEntrance.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "events/sevendays/BiUtils.h"
#include "events/sevendays/SevenDaysCarnivalModel.h"
#include "events/sevendays/views/UICarnivalMain.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/redpoints/RedPointController.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/texts/LocalizationManager.h"

namespace SevenDaysCarnival {

bool UIEntrance::IsShow() { return Carnival().IsLaunched(); }

Ref<Node> UIEntrance::Create(Node& parent) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    auto look = resources.LoadResource<Template>("UI/EventBPCarnival2022/UIEntrance");
    // Without its template there is no button, and the caller gets null.
    if (!look) return nullptr;
    Node& button = look->MakeIn(parent);
    button.SetFirst();
    button.Find("Reminder")->Add<Tamberlo::RedPointController>().SetData(Tamberlo::RedPointKeys::SevenDaysCarnival);
    button.Add<UIEntrance>();
    return &button;
}

std::string UIEntrance::ActivityId() { return ConstDefine::MissionGroupTag; }

void UIEntrance::OnEnable() { BiUtils::SendIconShow(); }

void UIEntrance::UpdateTime() {
    if (!IsShow()) return _txt->SetText(Localized("UI_event_valentine_end"));
    // Whole seconds, so the test for 0 below is exact. The formatter gets them times 1000: 90
    // becomes 90000.
    auto seconds = int64_t(Carnival().ResidueTtl());
    _txt->SetText(CommonUtils::FormatLongToTimeStr(seconds * 1000));
    // Its last chest waits for whatever is open.
    if (seconds == 0 && _isStarted && TaskSystem::Model::Instance().IsHomeFree()) Carnival().TryOver();
}

void UIEntrance::OnClick() {
    // Stands before the report, so a tap after the end isn't counted.
    if (!IsShow()) return;
    BiUtils::SendIconClick();
    UICarnivalMain::OpenUI();
}

}  // namespace SevenDaysCarnival
