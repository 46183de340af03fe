/*
 * Shows lists, dictionaries, sets and the static members of types in the inspector. All of them
 * work through Entries, functions that list keys and get, set or resize what lies under them,
 * taken from the value's type or built here. Drawing the items is left to EditDict, except for
 * sets. InspectChildren returns whether something was changed.
 */
#include <algorithm>
#include <ranges>

#include "debug/inspector/Inspector.h"
#include "debug/inspector/Visualizers.h"
#include "engine/data/Format.h"

namespace DataInspector {
namespace {

int SizeOf(const Boxed& collection) { return int(collection.Type->Items.Keys(collection).size()); }

// Arrays and lists; the others differ in little.
class CollectionVisualizerBase : public VisualizerBase {
protected:
    bool HasChildren() const override { return true; }

    bool InspectSelf(Inspector& inspector, const std::string&, Boxed& value) const override {
        inspector.Gui.Widgets.Label(value.IsNull() ? "null" : Format("Count: {0}", SizeOf(value)), 0);
        return false;
    }

    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        const Entries& entries = value.Type->Items;
        int size = SizeOf(value);
        // The upper limit never falls below the present size, so that merely showing a list of
        // 150,000 items doesn't cut it to 100,000. A collection without Resize gets no size field.
        int wanted =
            entries.Resize ? std::clamp(inspector.Gui.IntField("Size", size), 0, std::max(size, MostEntries)) : size;
        // In the frame of a resize no items are drawn; the change is reported at once.
        if (wanted == size) return inspector.Containers.EditDict(inspector, path, value, entries, size);
        entries.Resize(value, wanted);
        return true;
    }

private:
    static constexpr int MostEntries = 100'000;  // so that a slip of the finger doesn't take all memory
};

class DictionaryVisualizer : public CollectionVisualizerBase {
    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        // A copy, as the type's own entries serve all its values and must not get the Keys set
        // below.
        Entries entries = value.Type->Items;
        auto keys = entries.Keys(value);
        std::ranges::sort(keys);
        // Puts the entries in key order whether or not sortFields is set. Holding keys by
        // reference is enough, since EditDict asks for them during this call.
        entries.Keys = [&keys](const Boxed&) { return keys; };
        return inspector.Containers.EditDict(inspector, path, value, entries, int(keys.size()));
    }
};

// Its items are never stored back.
class HashSetVisualizer : public CollectionVisualizerBase {
    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        const Entries& entries = value.Type->Items;
        int index = 0;
        for (const EntryKey& key : entries.Keys(value)) {
            // The items have no names, so the position serves as label and as the end of the path:
            // the third item is "2".
            std::string label = std::to_string(index++);
            inspector.Inspect(label, path + "." + label, entries.Get(value, key));
        }
        return false;
    }
};

// The static members of a type, as a dictionary without a count or a search.
class StaticVisualizer : public VisualizerBase {
    bool HasChildren() const override { return true; }

    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        // The type itself plays the collection and its member names the keys. Names reads the
        // options when it is called, so a changed option shows in the next drawing.
        Entries members{[&inspector](const Boxed& type) { return Names(type, inspector.options); }, &Get, &Set};
        // A size of 0 stays below any positive showSearchAtSize, which leaves out the search
        // field.
        return inspector.Containers.EditDict(inspector, path, value, members, 0);
    }

    static const std::vector<Member>& MembersOf(const Boxed& type) { return type.As<const TypeInfo*>()->Members; }

    static std::vector<EntryKey> Names(const Boxed& type, const Inspector::Options& options) {
        // Gathered apart so that fields come before properties; EditDict may still sort them all
        // by name.
        std::vector<EntryKey> fields, properties;
        for (const Member& member : MembersOf(type)) {
            if (!member.IsStatic || (!member.IsPublic && !options.showNonPublicFields)) continue;
            (member.IsProperty ? properties : fields).push_back(member.Name);
        }
        if (options.showProperties) fields.insert(fields.end(), properties.begin(), properties.end());
        return fields;
    }

    static const Member& Find(const Boxed& type, const EntryKey& name) {
        // Needs a name that Names has given for the same type, as the result of the search is
        // dereferenced directly.
        return *std::ranges::find(MembersOf(type), KeyText(name), &Member::Name);
    }

    // The try spans the whole body, so a getter that throws yields a text in place of its value
    // and the other members are still drawn.
    static Boxed Get(const Boxed& type, const EntryKey& name) try {
        const Member& member = Find(type, name);
        return member.Get ? member.Get({}) : Box<std::string>("not readable");
    } catch (const std::exception&) {
        return Box<std::string>("read failed");
    }

    static void Set(Boxed& type, const EntryKey& name, const Boxed& value) try {
        Boxed nobody;
        // A static member has no owner, so an empty box fills the setter's first argument. Without
        // a setter the edit is dropped.
        if (const Member& member = Find(type, name); member.Set) member.Set(nobody, value);
    } catch (const std::exception&) {  // such as for an edit of "read failed"
    }
};

}  // namespace

void RegisterCollectionVisualizers(Inspector& inspector) {
    auto byIndex = std::make_shared<CollectionVisualizerBase>();
    inspector.SetVisualizer(Types::Array, byIndex);
    inspector.SetVisualizer(Types::List, byIndex);
    inspector.SetVisualizer(Types::Dictionary, std::make_shared<DictionaryVisualizer>());
    inspector.SetVisualizer(Types::HashSet, std::make_shared<HashSetVisualizer>());
    inspector.SetVisualizer(Types::Type, std::make_shared<StaticVisualizer>());
}

}  // namespace DataInspector
