/*
 * Finds rows by id without regard to case in the tables that events share, and loads the tables
 * that come with an event's own text, logging a failure.
 */
#include "config/events/EventTables.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"

using Ferrunkit::DebugUtil;

namespace Tamberlo::Config::Events {

template <class T>
static Row<T> Find(const Rows<T>& rows, std::string_view name) {
    // The sought name is lowered once, in the capture, and each row's Id as it is compared.
    return rows.First([id = LowerCase(name)](const T& row) { return LowerCase(row.Id) == id; });
}

std::string FindBi(const Rows<BI>& rows, std::string_view name) {
    auto row = Find(rows, name);
    return row ? row->Bi : "";
}

int FindTutorial(const Rows<Tutorial>& rows, std::string_view step) {
    // Unlike FindBi, which returns "" silently, a miss here is logged.
    if (auto row = Find(rows, step)) return row->TutorialId;
    DebugUtil::LogError("the tutorial of type:{0} cannot be found", step);
    return 0;
}

void LoadFromServer(std::string_view name, std::string_view configJson, const ConfigTables& tables) {
    std::string error;
    if (LoadTables(configJson, tables, {.IsOfEvent = true, .Error = &error})) return;
    DebugUtil::LogError("Load {0} error! {1}", name, error);
}

}  // namespace Tamberlo::Config::Events
