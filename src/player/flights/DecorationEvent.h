#pragma once
#include <string>

#include "engine/core/Singleton.h"

// The live event that home's decoration window shows at the moment.
enum class ActivityStatus {
    NoneActivity,
    SummerActivity,
    AutumnActivity,
    WinterActivity,
    Valentine2022Activity,
    March2022Activity,
    EventColor,
    BPEaster2022Activity,
    EventBPMayParty2022,
};

class DecorationEvent : public Singleton<DecorationEvent> {
public:
    ActivityStatus CurActivityStatus = ActivityStatus::NoneActivity;
    static std::string StarTrail();        // the effect in which its stars fly
    static std::string LackPanelFolder();  // of the panel on its bubbles that sells what is missing; "": it has none
};
