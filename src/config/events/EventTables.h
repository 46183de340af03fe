#pragma once
#include "config/features/FeatureConfigManager.h"

// What the tables of many events have in common.
namespace Tamberlo::Config::Events {

// What analytics call something that happens in the event.
struct BI {
    std::string Id;
    std::string Reason;  // a remark
    std::string Bi;
    FIELDS(BI, Id, Reason, Bi)
};

// The tip that a step of the event's guide shows.
struct Tutorial {
    std::string Id;
    int TutorialId = 0;
    FIELDS(Tutorial, Id, TutorialId)
};

// By the name of what happens, in whatever case; "" when the event has none for it.
std::string FindBi(const Rows<BI>& rows, std::string_view name);
// By the name of the step, in whatever case; 0 when there is none.
int FindTutorial(const Rows<Tutorial>& rows, std::string_view step);

// Tables that no text shipped with the game has. All of them are none when the event's text lacks any.
void LoadFromServer(std::string_view name, std::string_view configJson, const ConfigTables& tables);

}  // namespace Tamberlo::Config::Events
