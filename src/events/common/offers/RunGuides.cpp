/*
 * Makes guide steps whose text is looked up in the tutorial rows, and begins a guide after a short
 * wait under blocked input. Tell, Show and Ask differ only in the step they hand to Saying.
 */
#include "events/common/offers/RunGuides.h"

#include "events/common/offers/Event.h"
#include "guide/HotelWorldGuideManager.h"
#include "ui/common/BlockInput.h"

namespace Activity {

GuideStep RunSteps::Saying(const char* tutorial, GuideStep step) const {
    // The lambda keeps a reference to the rows and the bare pointer, so both have to outlive the
    // step.
    return std::move(step).Says([&rows = _rows, tutorial] { return FindTutorial(rows, tutorial); });
}

GuideStep RunSteps::Tell(const char* tutorial) const { return Saying(tutorial, Tip(GuideStep::Silent)); }

GuideStep RunSteps::Show(const char* tutorial, GuideStep::Finder target) const {
    return Saying(tutorial, Highlight(GuideStep::Silent, std::move(target)));
}

GuideStep RunSteps::Ask(const char* tutorial, GuideStep::Finder button) const {
    return Saying(tutorial, Press(GuideStep::Silent, std::move(button)));
}

Routine BeginGuideSoon(EventBase& event, GuideId guide, Action prepare) {
    constexpr float secondsBefore = 0.2f;
    const auto& guides = HotelWorldGuideManager::Instance();
    Hold block = BlockInput();
    co_await EndOfFrame();
    // Asked before prepare runs, so a guide that isn't due changes nothing.
    if (guides.AnyMarked() || !guides.CanDoGuide(guide, 0)) co_return;
    co_await Seconds(secondsBefore);
    prepare();
    co_await EndOfFrame();
    event.BeginGuide(guide);
    co_await NextFrame();  // it has begun by then
}

}  // namespace Activity
