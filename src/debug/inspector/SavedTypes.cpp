/*
 * Makes a live record of the save readable and editable through a description that is built while
 * the program runs, from the fields the record lists. BoxSaved makes one description per record
 * type when it first meets it; MemberOf chooses for each field how it is read and written. Lists
 * and dictionaries also get functions for their entries, which carry values between SavedItem and
 * Boxed. Records and containers are boxed as pointers to the original, so what is done to them
 * needs no writing back, while plain values are copies that return through a setter.
 */
#include "debug/inspector/SavedTypes.h"

#include <map>
#include <optional>
#include <typeindex>

#include "debug/inspector/Describe.h"
#include "debug/inspector/EngineTypes.h"
#include "save/StorageContainers.h"

namespace DataInspector {
namespace {

// What the containers offer to their typed forms; the inspector knows types only as it runs.
struct AnyList : SavedList {
    using SavedList::InsertItems, SavedList::ItemAt, SavedList::SetItem;
};
// A pointer to member taken through these two types still belongs to the base class, so it can be
// applied to any SavedList or SavedDictionary. No object of either type is made here.
struct AnyDictionary : SavedDictionary {
    using SavedDictionary::_entries, SavedDictionary::ItemAt, SavedDictionary::SetItem;
};

// Calls visit with a value of the type that a plain kind stands for.
auto WithTypeOf(SavedKind kind, auto visit) {
    // The value handed to visit only carries a type; the callers here ignore its content.
    switch (kind) {
        case SavedKind::Bool: return visit(bool());
        case SavedKind::UInt: return visit(uint32_t());
        case SavedKind::Int64: return visit(int64_t());
        case SavedKind::UInt64: return visit(uint64_t());
        case SavedKind::Float: return visit(float());
        case SavedKind::Text: return visit(std::string());
        // Every kind without a case of its own ends here as an int, so records must be sorted out
        // before the call.
        default: return visit(int());
    }
}

Boxed BoxItem(const SavedItem& item, SavedKind kind) {
    if (kind == SavedKind::Record) return BoxSaved(item.Record.Base());
    return WithTypeOf(kind, [&]<class T>(T) { return Box(FromItem<T>(item)); });
}

// The box must hold exactly the type of the kind: As converts nothing and throws std::bad_any_cast
// on a mismatch, even for an int where an int64_t is due.
SavedItem UnboxItem(const Boxed& value, SavedKind kind) {
    return WithTypeOf(kind, [&]<class T>(T) { return ToItem<T>(value.As<T>()); });
}

void ResizeList(SavedList& list, const SavedField& field, size_t size) {
    // From 5 entries to 3, this removes 2 from index 3 on.
    if (size < list.size()) return list.RemoveRange(size, list.size() - size);
    // Cannot wrap around, since a smaller size has returned above; an equal one adds nothing.
    std::vector<SavedItem> added(size - list.size());
    for (SavedItem& item : added) {
        // Each new entry gets a record of its own; without NewItem it stays a default SavedItem.
        if (field.NewItem) item = SavedItem(SharedRecord(field.NewItem()));
    }
    (list.*&AnyList::InsertItems)(list.size(), std::move(added));
}

TypeInfo DescribeList(SavedField field) {
    TypeInfo type{.Name = "StorageList", .Definition = &Types::List};
    type.Items.Keys = [](const Boxed& list) { return IndexKeys(list.As<SavedList*>()->size()); };
    // The field is captured by value because these functions outlive the call that makes them.
    type.Items.Get = [field](const Boxed& list, const EntryKey& key) {
        return BoxItem((list.As<SavedList*>()->*&AnyList::ItemAt)(IndexOf(key)), field.Item);
    };
    type.Items.Resize = [field](Boxed& list, int size) { ResizeList(*list.As<SavedList*>(), field, size_t(size)); };
    if (field.Item == SavedKind::Record) return type;  // those are edited in place
    type.Items.Set = [field](Boxed& list, const EntryKey& key, const Boxed& value) {
        (list.As<SavedList*>()->*&AnyList::SetItem)(IndexOf(key), UnboxItem(value, field.Item));
    };
    return type;
}

std::vector<EntryKey> KeysOf(const SavedDictionary& dictionary, SavedKind kind) {
    std::vector<EntryKey> keys;
    for (const auto& [name, item] : dictionary.*&AnyDictionary::_entries) {
        // Numeric names become numbers here and go back through KeyText for every lookup, so entry
        // 12 is looked for as "12".
        keys.push_back(kind == SavedKind::Text ? EntryKey(name) : EntryKey(NumberName::Read(name)));
    }
    return keys;
}

TypeInfo DescribeDictionary(SavedField field) {
    // Resize stays unset: a dictionary's size cannot be set from outside.
    TypeInfo type{.Name = "StorageDictionary", .Interfaces = {&Types::Dictionary}};
    type.Items.Keys = [field](const Boxed& all) { return KeysOf(*all.As<SavedDictionary*>(), field.Key); };
    type.Items.Get = [field](const Boxed& all, const EntryKey& key) {
        return BoxItem((all.As<SavedDictionary*>()->*&AnyDictionary::ItemAt)(KeyText(key)), field.Item);
    };
    if (field.Item == SavedKind::Record) return type;
    type.Items.Set = [field](Boxed& all, const EntryKey& key, const Boxed& value) {
        (all.As<SavedDictionary*>()->*&AnyDictionary::SetItem)(KeyText(key), UnboxItem(value, field.Item));
    };
    return type;
}

// The cast is unchecked, so T must match the field's kind; the switch in MemberOf sees to that.
// The box must hold a StorageBase*, as those of BoxSaved do.
template <class T>
T& PlaceOf(const SavedField& field, const Boxed& record) {
    return *static_cast<T*>(field.In(*record.As<StorageBase*>()));
}

template <class Container>
Member ContainerMember(SavedField field, TypeInfo described) {
    // A box keeps only a bare pointer to its type, so the getter shares ownership of the
    // description and keeps it alive. There is no setter: the container stays and only its entries
    // change.
    auto type = std::make_shared<TypeInfo>(std::move(described));
    return {std::string(field.Name),
            [=](const Boxed& record) { return Boxed{type.get(), &PlaceOf<Container>(field, record)}; }};
}

Member OptionalTextMember(SavedField field) {
    using Text = std::optional<std::string>;
    auto get = [field](const Boxed& record) {
        const Text& text = PlaceOf<Saved<Text>>(field, record);
        // A missing text keeps its type and loses only its content, so it can still be recognized
        // as a text that may be null.
        return Boxed{&Types::NullableString, text ? std::any(*text) : std::any()};
    };
    auto set = [field](Boxed& record, const Boxed& text) {
        PlaceOf<Saved<Text>>(field, record) = text.IsNull() ? Text() : text.As<std::string>();
    };
    return {std::string(field.Name), get, set};
}

template <class T>
Member PlainMember(SavedField field) {
    return {std::string(field.Name),
            [field](const Boxed& record) { return Box(PlaceOf<Saved<T>>(field, record).Get()); },
            [field](Boxed& record, const Boxed& value) { PlaceOf<Saved<T>>(field, record) = value.As<T>(); }};
}

Member MemberOf(SavedField field) {
    switch (field.Kind) {
        case SavedKind::List: return ContainerMember<SavedList>(field, DescribeList(field));
        case SavedKind::Dictionary: return ContainerMember<SavedDictionary>(field, DescribeDictionary(field));
        case SavedKind::OptionalText: return OptionalTextMember(field);
        case SavedKind::Record:
            return {std::string(field.Name),
                    [field](auto& record) { return BoxSaved(PlaceOf<StorageBase>(field, record)); }};
        default: return WithTypeOf(field.Kind, [&]<class T>(T) { return PlainMember<T>(field); });
    }
}

}  // namespace

Boxed BoxSaved(StorageBase& record) {
    // A map never moves its elements, so the pointers handed out below stay valid while more types
    // are added.
    static std::map<std::type_index, TypeInfo> types;
    auto [type, isNew] = types.try_emplace(typeid(record));
    if (isNew) {
        type->second.Name = ClassName(typeid(record));
        // The fields of the first record met describe all later ones of its type, so they must not
        // differ from record to record.
        for (const SavedField& field : record.Fields()) type->second.Members.push_back(MemberOf(field));
    }
    return {&type->second, &record};
}

}  // namespace DataInspector
