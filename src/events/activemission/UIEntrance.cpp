/*
 * Makes the button on the home screen that opens the main window, and shows it only while a main
 * mission runs. Create builds it from its template with a red point that follows the model's flag;
 * the button then listens to the model's status from OnCreate to OnDestroy.
 */
#include "events/activemission/UIEntrance.h"

#include <utility>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Singleton.h"
#include "events/activemission/Model.h"
#include "events/activemission/UIMain.h"
#include "ui/redpoints/RedPointController.h"

namespace ActiveMission {

using Ferrunkit::Asset::ResourcesManager;

namespace {

// Analytics hear of the button once in a run of the game, however often home makes it.
struct EntranceReport : Singleton<EntranceReport> {
    bool IsSent = false;
};

}  // namespace

bool UIEntrance::IsShow() { return Model::Instance().IsRunning(); }

Ref<Node> UIEntrance::Create(Node& parent) {
    auto look = ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/ActiveMission/UIEntrance");
    if (!look) return nullptr;
    // exchange gives the old value, so only the first call finds false and reports. It stands
    // after the check above, so a missing template doesn't use up the report.
    if (!std::exchange(EntranceReport::Instance().IsSent, true)) Model::SendBiEvent("GAME_EVENT_ACTIVITY_ICON_SHOW");
    Node& button = look->MakeIn(parent);
    button.SetFirst();
    button.Find("Reminder")->Add<Tamberlo::RedPointController>().SetData(Model::GUID);
    button.Add<UIEntrance>();
    return &button;
}

void UIEntrance::OnCreate() {
    UIEntranceBase::OnCreate();
    if (_timeGroup) _timeGroup->SetActive(false);
    Model::Instance().OnTaskStatusEvent.Add({this, &UIEntrance::FollowStatus});
}

void UIEntrance::OnDestroy() {
    // Asks first whether the model still exists, as it may be gone before the button.
    if (Model::HasInstance()) Model::Instance().OnTaskStatusEvent.Remove({this, &UIEntrance::FollowStatus});
}

// A hidden button goes on listening, so it can come back when a main mission starts.
void UIEntrance::FollowStatus() { Host().SetActive(IsShow()); }

void UIEntrance::OnClick() {
    Model::SendBiEvent("GAME_EVENT_ACTIVITY_ICON_CLICK");
    UIMain::Open();
}

}  // namespace ActiveMission
