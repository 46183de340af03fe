#include "config/Tables.h"

#include <algorithm>

#include "config/ContentCheck.h"
#include "engine/data/Text.h"

ConfigTable::ConfigTable(std::string_view name, List<SharedObject>& rows, const FieldType& type, TableNeed need)
    : Name(name), Any(&rows), Type(&type), Need(need) {
    if (Name.empty()) Name = LowerCase(Record().Name);
}

void ConfigTable::KeepUserGroup(int group) const {
    if (Any->IsNull()) return;
    std::vector<SharedObject> kept;
    for (const SharedObject& row : *Any) {
        const int* own = row.Get() ? FindIntFieldOf(Record(), row.Get(), "UserGroup") : nullptr;
        if (own && *own == group) kept.push_back(row);
    }
    *Any = List<SharedObject>(std::move(kept));
}

static constexpr int64_t MostOfEvent = 10'000'000;  // more than its seconds, and the ids of its items

bool LoadTables(std::string_view text, const ConfigTables& tables, const TableReading& how) {
    std::vector<List<SharedObject>> lists(tables.size());
    std::vector<TableSlot> slots;
    auto slotOf = [&](const ConfigTable& table) {
        return std::ranges::find_if(
            slots, [&](const TableSlot& slot) { return slot.Name == table.Name && slot.Type == table.Type; });
    };
    for (size_t i = 0; i < tables.size(); ++i) {
        if (slotOf(tables[i]) == slots.end()) slots.emplace_back(tables[i].Name, &lists[i], *tables[i].Type);
    }
    std::string error;
    std::vector<std::string> problems;
    bool isChecked = !how.ShippedAs.empty() && ContentCheck::HasInstance();
    ReadTables(text, slots,
               {.ExactNames = how.ExactNames,
                .Error = &error,
                .Most = how.IsOfEvent ? MostOfEvent : INT64_MAX,
                .Problems = isChecked ? &problems : nullptr});

    bool isAnyFound = std::ranges::all_of(tables, [](auto& table) { return table.Need == TableNeed::Optional; });
    for (size_t i = 0; i < tables.size(); ++i) {
        auto slot = slotOf(tables[i]);
        isAnyFound |= slot->IsFound;
        if (slot->Into != &lists[i]) lists[i] = static_cast<List<SharedObject>*>(slot->Into)->Copy();
        if (slot->IsFound || tables[i].Need == TableNeed::Optional) continue;
        problems.push_back(tables[i].Name + ": missing");
        if (how.RefuseMissing && error.empty()) error = problems.back();
    }
    for (auto& list : lists) {
        if (!list.IsNull()) std::erase_if(list.Items(), [](const SharedObject& row) { return !row.Get(); });
    }
    if (!isAnyFound && error.empty()) error = "none of the tables is there";

    if (isChecked) {
        if (!error.empty()) problems.push_back(error);
        for (size_t i = 0; i < tables.size(); ++i) {
            ContentCheck::Instance().Took(how.ShippedAs, tables[i].Name, tables[i].Record(), lists[i]);
        }
        ContentCheck::Instance().TookProblems(how.ShippedAs, problems);
    }
    if (how.Error) *how.Error = error;
    if (!error.empty()) return false;
    for (size_t i = 0; i < tables.size(); ++i) *tables[i].Any = std::move(lists[i]);
    return true;
}
