/*
 * Draws the entries of a collection, filtered by a search and, if there are many, split into
 * nested foldouts. EditDict picks the keys and hands them to Traversal, which draws them or groups
 * them and starts over within each open group. Between frames the search is kept in _searches and
 * the open groups in the inspector's isFoldout, both by path.
 */
#include "debug/inspector/GUIContainerTools.h"

#include <algorithm>

#include "debug/inspector/Inspector.h"
#include "engine/scene/Clock.h"

namespace DataInspector {
namespace {

// One collection while it is being drawn.
struct Traversal {
    Inspector& inspector;
    const std::string& path;
    Boxed& collection;
    const Entries& entries;

    bool Draw(std::span<const EntryKey> keys) const {
        // At least 2, since with 1 the loop that widens the groups below might never end.
        size_t bucket = size_t(std::max(inspector.options.listBucketSize, 2));
        bool isChanged = false;
        if (keys.size() <= bucket) {
            for (const EntryKey& key : keys) isChanged |= InspectElement(key);
            return isChanged;
        }
        // Widens the groups until no more than a bucket of them is needed. With a bucket of 100,
        // 25,000 keys give a width of 10,000 and three groups, the last of 5,000; each is split
        // again once opened.
        size_t width = bucket;
        while (width * bucket < keys.size()) width *= bucket;
        for (size_t start = 0; start < keys.size(); start += width) {
            isChanged |= DrawGroup(keys.subspan(start, std::min(width, keys.size() - start)));
        }
        return isChanged;
    }

    bool DrawGroup(std::span<const EntryKey> keys) const {
        // The first and last key identify the group, so its open state belongs to that range of
        // keys.
        std::string group = path + "[" + KeyText(keys.front()) + "~" + KeyText(keys.back()) + "]";
        auto identity = inspector.Gui.Widgets.Identify(group);
        bool& isOpen = inspector.isFoldout[group];
        isOpen = inspector.Gui.Foldout(isOpen, GUIContainerTools::CutName(keys.front()) + ", ...");
        if (!isOpen) return false;
        auto indent = inspector.Gui.Indent();
        return Draw(keys);
    }

    bool InspectElement(const EntryKey& key) const {
        auto store = [&](const Boxed& value) {
            if (entries.Set) entries.Set(collection, key, value);
        };
        return inspector.Inspect(GUIContainerTools::CutName(key), path + "." + KeyText(key),
                                 entries.Get(collection, key), nullptr, store);
    }
};

}  // namespace

bool GUIContainerTools::EditDict(Inspector& inspector, const std::string& path, Boxed& collection,
                                 const Entries& entries, int size) {
    std::string filter = DrawSearchInput(inspector, path, size);
    auto keys = entries.Keys(collection);
    // Searches the full text of the key, not the shortened label, and heeds case.
    if (!filter.empty()) std::erase_if(keys, [&](auto& key) { return KeyText(key).find(filter) == filter.npos; });
    if (inspector.options.sortFields) std::ranges::sort(keys);
    return Traversal{inspector, path, collection, entries}.Draw(keys);
}

std::string GUIContainerTools::DrawSearchInput(Inspector& inspector, const std::string& path, int size) {
    SearchInputState search;
    // Taken out here and put back only while there is a text or filter, so unused searches leave
    // nothing in the map. A collection that shrinks below the limit loses its search.
    if (auto kept = _searches.extract(path)) search = std::move(kept.mapped());
    if (size < inspector.options.showSearchAtSize) return "";
    auto indent = inspector.Gui.Indent();
    search.Take(inspector.Gui.TextField("Search: ", search.text), Clock::Instance().SinceStart());
    if (!search.text.empty() || !search.filter.empty()) _searches[path] = search;
    // An emptied field shows all entries at once, without waiting for the filter to follow.
    return search.text.empty() ? "" : search.filter;
}

// Lets the filter lag behind the typing, so that it doesn't change with each letter. It follows
// after more than 0.5 seconds without a change; if someone types from second 0 on without such a
// pause, it follows in the first frame past second 1.
void GUIContainerTools::SearchInputState::Take(const std::string& typed, double now) {
    constexpr double Pause = 0.5, LongestLag = 1;
    if (typed != text) {
        text = typed;
        lastTextChange = now;
        if (!inputStart) inputStart = now;
    } else if (now - lastTextChange > Pause) {
        inputStart.reset();
    }
    if (text == filter) return;
    if (inputStart && now - std::max(lastFilterChange, *inputStart) <= LongestLag) return;
    filter = text;
    lastFilterChange = now;
}

std::string GUIContainerTools::CutName(const EntryKey& key) {
    constexpr size_t TooLong = 28, Kept = 12;
    std::string name = KeyText(key);
    std::erase(name, '\n');
    std::vector<size_t> starts;  // of its characters
    for (size_t i = 0; i < name.size(); ++i) {
        // Bytes of the form 10xxxxxx continue a UTF-8 character, so only the others are noted and
        // no cut splits a character.
        if ((name[i] & 0xc0) != 0x80) starts.push_back(i);
    }
    // From 28 characters on, the first 12 and the last 12 stay, which with the dots makes 27.
    if (starts.size() < TooLong) return name;
    return name.substr(0, starts[Kept]) + "..." + name.substr(starts[starts.size() - Kept]);
}

}  // namespace DataInspector
