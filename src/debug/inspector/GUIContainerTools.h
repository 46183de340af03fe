#pragma once
#include <map>
#include <optional>
#include <span>

#include "debug/inspector/TypeInfo.h"

namespace DataInspector {

class Inspector;

// Draws the entries of any collection: a search box above a large one, and groups within groups where there are many.
class GUIContainerTools {
public:
    bool EditDict(Inspector& inspector, const std::string& path, Boxed& collection, const Entries& entries, int size);

    static std::string CutName(const EntryKey& key);  // to 27 characters

private:
    // The filter follows the text after a pause in typing, and once a second while it goes on.
    struct SearchInputState {
        std::string text, filter;
        std::optional<double> inputStart;  // of the typing that goes on
        double lastTextChange = 0, lastFilterChange = 0;

        void Take(const std::string& typed, double now);
    };

    std::string DrawSearchInput(Inspector& inspector, const std::string& path, int size);  // answers the filter

    std::map<std::string, SearchInputState> _searches;  // by path; only those with a text or a filter
};

}  // namespace DataInspector
