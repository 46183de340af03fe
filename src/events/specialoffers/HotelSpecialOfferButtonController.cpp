/*
 * Runs a bundle's button on the home screen. Init keeps a share of the bundle and hands TimeLeft
 * to a countdown, which writes the time through ClockText and calls Hide at the end. A tap is
 * reported and then passed to the bundle, which opens its own window.
 */
#include "events/specialoffers/HotelSpecialOfferButtonController.h"

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "app/util/TimeUtils.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ZovuzAD.h"
#include "ui/common/CommonUtils.h"
#include "ui/widgets/Countdown.h"

namespace SpecialOffer {

std::string ClockText(int64_t milliseconds) {
    // Part seconds are dropped: 90,061,999 ms become 90,061 s, shown as 25:01:01.
    return Ferrunkit::Utils::GetTimeString("%hh:%mm:%ss", milliseconds / 1000);
}

void HotelSpecialOfferButtonController::Init(SharedBundle specialOffer) {
    using Self = HotelSpecialOfferButtonController;
    _specialOffer = std::move(specialOffer);
    CommonUtils::AddClickListener(Host().Get<Button>(), {this, &Self::OnButtonClick});
    Countdown::Start(*Host().Get<Label>("TimeGroup/Timer/Text"), {this, &Self::TimeLeft},
                     {.Text = &ClockText, .OnEnd = {this, &Self::Hide}});
}

// In whole seconds: the button doesn't show the last one, nor an offer without a limit.
int64_t HotelSpecialOfferButtonController::TimeLeft() { return _specialOffer->RemainingTime() / 1000 * 1000; }

void HotelSpecialOfferButtonController::Hide() {
    // The node is switched off, not destroyed, before the control center is told to update.
    Host().SetActive(false);
    CommonEvent::DispatchEvent(EventEnum::OnControlCenterUpdate);
}

void HotelSpecialOfferButtonController::OnButtonClick() {
    PlayClickSound();
    ZovuzAD::SendGameEvent("GAME_EVENT_WINNER_PACK_POP");
    _specialOffer->ShowUI();
}

}  // namespace SpecialOffer
