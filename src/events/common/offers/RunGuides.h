#pragma once
#include "config/events/EventTables.h"
#include "engine/scene/Routine.h"
#include "guide/world/GuideSteps.h"

namespace Activity {

class EventBase;

// The three kinds of a guide's step, for an event whose tips are named in the table "tutorial" of its run.
class RunSteps {
public:
    using Tutorials = Rows<Tamberlo::Config::Events::Tutorial>;

    explicit RunSteps(const Tutorials& rows) : _rows(rows) {}  // read when a step comes

    GuideStep Tell(const char* tutorial) const;
    GuideStep Show(const char* tutorial, GuideStep::Finder target) const;
    GuideStep Ask(const char* tutorial, GuideStep::Finder button) const;

private:
    GuideStep Saying(const char* tutorial, GuideStep step) const;

    const Tutorials& _rows;
};

// Where the guide is due and no other one is under way, it begins in a moment; until then the screen is held.
Routine BeginGuideSoon(EventBase& event, GuideId guide, Action prepare = nullptr);

}  // namespace Activity
