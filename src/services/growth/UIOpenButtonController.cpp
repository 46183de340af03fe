/*
 * Puts the fund's button among the entrances at home and keeps its timer and red point up to date.
 * The static registrations hand over the check for showing it, the function that builds it, its
 * red point and its place for flights. A click opens the fund's window. Refresh has the entrance
 * looked at again, which happens when the countdown ends and when the window closes.
 */
#include "services/growth/UIOpenButtonController.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "meta/home/entrances/UIEntrance.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/FlyPlaces.h"
#include "player/progress/ControlCenterModel.h"
#include "save/Save.h"
#include "services/growth/UIController.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointController.h"
#include "ui/widgets/Countdown.h"

namespace Growth {

constexpr const char* EntranceId = "Growth";

static std::optional<Vec2> PlaceOfButton() {
    Ref<Node> button = UIOpenButtonController::Get();
    return button ? std::optional(button->Position().Flat()) : std::nullopt;
}

static void OnClickButton() {
    Model& fund = Model::Instance();
    // The fund's time may have run out since the button was made, so this is asked again at the
    // click.
    if (!fund.CanShow()) return;
    PlayClickSound();
    UIController::Open();
    // The level looked at is noted before the check, so that the check already counts the reached
    // rows as seen.
    fund.SetRedLevel();
    fund.RedCheck();
}

static const Registered<BuiltInEntrance> NAMELESS{
    {EntranceId, &UIOpenButtonController::IsShow, &UIOpenButtonController::Create}};
static const Registered<EntranceBadge> NAMELESS{{Tamberlo::RedPointKeys::RedPointType_Growth, EntranceId}};
static const Registered<FlyPlace> NAMELESS{{FlyPlaces::Growth, &PlaceOfButton}};

bool UIOpenButtonController::IsShow() { return Model::Instance().CanShow(); }

Ref<Node> UIOpenButtonController::Create(Node& parent) {
    constexpr const char* path = "UI/TarvikUI/Growth/UIGrowthEntranceButton";
    if (!IsShow()) return nullptr;
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!source) return nullptr;
    // The flag is read before it is set, so the event is sent only while no showing is saved. All
    // this waits for the template: a failed load neither counts as a showing nor starts the fund's
    // time.
    if (!Model::GetData().FirstShow) ZovuzAD::SendGameEvent("GAME_EVENT_GROWTH_SHOW_ICON");
    Model::GetData().FirstShow = true;
    Model::Instance().StartCountdown();
    Node& button = source->MakeIn(parent);
    button.SetFirst();
    button.Add<UIOpenButtonController>();
    return button;
}

Ref<Node> UIOpenButtonController::Get() {
    Ref<UIEntrance> entrances = UIEntrance::AtHome();
    return entrances ? entrances->GetEntrance(EntranceId) : nullptr;
}

void UIOpenButtonController::Refresh() { UIEntranceUpdate{{EntranceId}}.Dispatch(); }

void UIOpenButtonController::OnCreate() {
    CommonUtils::AddClickListener(Host().Get<Button>("Root"), &OnClickButton);
    Host()
        .Find("Root/Reminder")
        ->Add<Tamberlo::RedPointController>()
        .SetData(Tamberlo::RedPointKeys::RedPointType_Growth);
    // Who has bought the fund has no end to wait for, so no countdown is started.
    if (Model::Instance().IsBuy()) return;
    Countdown::Start(*Host().Get<Label>("Root/TimeGroup/Timer/Text"),
                     [] { return Model::Instance().RemainTime() * 1000; }, {.OnEnd = &Refresh});
}

void UIOpenButtonController::OnFrame() {
    constexpr float interval = 1;
    // The wait begins at 0, so the first frame checks at once and later ones about once a second.
    // After a purchase the time therefore disappears within about a second.
    _untilRedCheck -= Clock::Instance().Delta();
    if (_untilRedCheck > 0) return;
    _untilRedCheck = interval;
    Model::Instance().RedCheck();
    Host().Find("Root/TimeGroup")->SetActive(!Model::Instance().IsBuy());
}

}  // namespace Growth
