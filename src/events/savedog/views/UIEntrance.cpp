// The button at home, and the guides that lead to it.
#include "events/savedog/Model.h"
#include "events/savedog/views/UISaveDogSelectLevel.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/ControlCenterModel.h"

namespace SaveDog {

// The button needs both the event's own unlock and the control centre's consent, while its "New"
// mark depends on IsPlayEnable.
static const Registered<HomeButton> NAMELESS{
    {HomeSlot::SaveDog,
     [] { return Model::IsUnlock() && ControlCenterModel::MainUIIsShow(ControlCenterMainUIType::SaveDog); },
     &UISaveDogSelectLevel::Open, [](Node& button) { button.Find("New")->SetActive(Model::IsPlayEnable()); }}};

// The lambda copies step and press because it runs on the tap, when these parameters are gone. The
// report goes out before the press, so it doesn't depend on what the press opens or closes.
static GuideStep PressAndReport(int tutorialId, GuideStep::Finder target, const char* step, Action press) {
    constexpr float Ring = 0.65f;
    return Press(tutorialId, std::move(target)).Radius(Ring).Does([=] {
        ZovuzAD::SendGameEvent("GAME_EVENT_FTE_SAVE_DOG", step);
        press();
    });
}

static GuideStep PressEntrance(int tutorialId, const char* step) {
    auto button = [](UIMainGroupController& home) { return home.ButtonOf(HomeSlot::SaveDog); };
    return PressAndReport(tutorialId, In(&UIMainGroupController::Instance, button), step, &UISaveDogSelectLevel::Open)
        .CountsAs(1);
}

// Clicks the node's own button, so the guide goes through Map::OnLevelClick like a plain tap. The
// window must be open with a level waiting when this runs.
static GuideStep PressCurLevel(int tutorialId, const char* step) {
    auto press = [] { UISaveDogSelectLevel::Instance()->GetCurLevel()->Get<Button>("Button")->Click(); };
    auto level = In(&UISaveDogSelectLevel::Instance, &UISaveDogSelectLevel::GetCurLevel);
    return PressAndReport(tutorialId, level, step, press).CountsAs(2);
}

static bool IsOnMainMap() { return ClientMgr::Instance().IsMapMain(); }

// The second step looks for a node inside the window that the first one opens, hence the wait
// between them.
static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = Model::Guide1,
     .Accepts = &IsOnMainMap,
     .Steps = {PressEntrance(860101, "1").WaitsForWindow(), PressCurLevel(860102, "2")}}};
static const Registered<WorldGuide> NAMELESS{
    {.GuideStep = Model::Guide2, .Accepts = &IsOnMainMap, .Steps = {PressEntrance(860103, "3")}}};

}  // namespace SaveDog
