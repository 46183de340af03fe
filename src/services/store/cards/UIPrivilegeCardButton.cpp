/*
 * Puts the privilege card button on the home screen and keeps its look and red point current. The
 * entrance system calls IsShow and Create, which PrivilegeCardModel::Init registers; Create builds
 * the node and adds this component, whose OnCreate wires the click, the red point and the card
 * events. From then on OnFrame has the model recheck its rewards about once a second, and a click
 * opens the card window.
 */
#include "services/store/cards/UIPrivilegeCardButton.h"

#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Clock.h"
#include "meta/home/entrances/UIEntrance.h"
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ZovuzAD.h"
#include "services/store/cards/CardWindow.h"
#include "services/store/cards/PrivilegeCardModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointController.h"

namespace {

constexpr const char* RedPointKey = Tamberlo::RedPointKeys::RedPointType_PrivilegeCard;
constexpr const char* LookEvents[] = {EventEnum::HOTEL_PermanentCardStatusChanged,
                                      EventEnum::HOTEL_PurchaseSuccess_PermanentCard};

// Analytics hear of the button once in a run of the game.
struct CardButtonReport : Singleton<CardButtonReport> {
    bool IsSent = false;
};

const Registered<EntranceBadge> NAMELESS{{RedPointKey, UIPrivilegeCardButton::EntranceId}};

}  // namespace

bool UIPrivilegeCardButton::IsShow() { return PrivilegeCardModel::Instance().IsEventOpen(); }

Ref<Node> UIPrivilegeCardButton::Create(Node& parent) {
    if (!IsShow()) return nullptr;
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(
        "UI/TarvikUI/EventPrivilegeCard/UIPrivilegeCardButton");
    if (!source) return nullptr;
    // The exchange returns the old value, so just the first button of the run is reported. It
    // comes after the template check, so a failed load doesn't use up the report.
    if (!std::exchange(CardButtonReport::Instance().IsSent, true)) {
        ZovuzAD::SendGameEvent("GAME_EVENT_PRIVILEGE_CARD_SHOW_ENTRY");
    }
    Node& button = source->MakeIn(parent);
    button.SetFirst();
    button.Add<UIPrivilegeCardButton>();
    return button;
}

void UIPrivilegeCardButton::OnCreate() {
    // The events below tell only of later changes, so the first look is set by hand.
    UpdateState();
    CommonUtils::AddClickListener(GetComponent<Button>(), {this, &UIPrivilegeCardButton::OnClick});
    if (auto reminder = Host().Find("Reminder")) reminder->Add<Tamberlo::RedPointController>().SetData(RedPointKey);
    for (const char* name : LookEvents) {
        EventDispatcher::Instance().AddEventListener(name, {this, &UIPrivilegeCardButton::UpdateState});
    }
}

void UIPrivilegeCardButton::OnFrame() {
    // Starting from 0, this checks on the first frame and then at least a second apart. Polling is
    // needed because a cooldown runs out without an event.
    _untilRedCheck -= float(Clock::Instance().Delta());
    if (_untilRedCheck > 0) return;
    _untilRedCheck = 1;
    PrivilegeCardModel::Instance().RedCheck();
}

void UIPrivilegeCardButton::UpdateState() { Host().Find("BG")->SetActive(!PaidCard::Permanent.IsActive()); }

void UIPrivilegeCardButton::OnClick() {
    PlayClickSound();
    // The button may outlive the opening that it was made for, so the condition is asked again on
    // each click.
    if (!IsShow()) return Ferrunkit::DebugUtil::LogError("特权卡未解锁");
    CardWindow::OpenForPlayer();
}
