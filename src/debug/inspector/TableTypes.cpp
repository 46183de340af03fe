/*
 * Boxes whatever a FieldType describes, given only its address. BoxPlace is the way in: it copies
 * plain values out and turns records, rows and containers into a Place that points at the
 * original, with a description that Described makes once per field type. The getters in such a
 * description call BoxPlace again for what lies inside, so a structure opens one level at a time,
 * and the setters end in Store. A Place of a record or container does not keep it alive, so it
 * serves only as long as the original stays put.
 */
#include "debug/inspector/TableTypes.h"

#include <map>

#include "debug/inspector/Describe.h"

namespace DataInspector {
namespace {

// Where a record or a container stands. A row that has just been made is held here until it is stored.
struct Place {
    // Null in a list that Create has just made; Store and ItemsOf both look for this.
    void* Address = nullptr;
    // Filled by BoxRow alone. It shares the row, so the address beside it stays valid as long as
    // the box lives.
    SharedObject Row;
};

auto WithTypeOf(FieldKind kind, auto visit) {
    switch (kind) {
        case FieldKind::Bool: return visit(bool());
        case FieldKind::Int8: return visit(int8_t());
        case FieldKind::UInt8: return visit(uint8_t());
        case FieldKind::Int16: return visit(int16_t());
        case FieldKind::UInt16: return visit(uint16_t());
        case FieldKind::Int32: return visit(int32_t());
        case FieldKind::UInt32: return visit(uint32_t());
        case FieldKind::Int64: return visit(int64_t());
        case FieldKind::UInt64: return visit(uint64_t());
        case FieldKind::Float: return visit(float());
        case FieldKind::Double: return visit(double());
        // Stands for Text. Callers first check that the kind is not beyond Text.
        default: return visit(std::string());
    }
}

void Store(const FieldType& type, void* place, const Boxed& value) {
    // Relies on the order of FieldKind: the plain kinds come first and Text is the last of them.
    if (type.Kind <= FieldKind::Text) {
        WithTypeOf(type.Kind, [&]<class T>(T) { *static_cast<T*>(place) = value.As<T>(); });
    } else if (type.Kind == FieldKind::NullableText) {
        *static_cast<NullableText*>(place) = value.IsNull() ? NullableText() : NullableText(value.As<std::string>());
    } else if (type.Kind == FieldKind::Row) {
        *static_cast<SharedObject*>(place) = value.IsNull() ? SharedObject() : value.As<Place>().Row;
    } else if (type.IsNull && (value.IsNull() || !value.As<Place>().Address)) {
        // Only two things can be stored over a container: null, or a new list without an address,
        // which leaves an empty one. A container that has an address was already edited where it
        // stands, so nothing is copied.
        type.Reset(place, value.IsNull());
    }
}

using Items = std::vector<std::pair<EntryKey, void*>>;

Items ItemsOf(const FieldType& type, const Boxed& container) {
    std::pair<FieldKind, Items> found{type.Kind, {}};
    // The function captures nothing; the kind and the items collected so far reach it through the
    // context pointer.
    auto note = [](void* context, const FieldKey& key, const void* item) {
        auto& [kind, items] = *static_cast<decltype(found)*>(context);
        // List entries are numbered by how many came before, so the third gets key 2.
        int64_t number = kind == FieldKind::List ? int64_t(items.size()) : key.Number;
        items.emplace_back(kind == FieldKind::TextMap ? EntryKey(std::string(key.Text)) : number,
                           const_cast<void*>(item));
    };
    // A list just made has no address and therefore no items.
    if (void* address = container.As<Place>().Address) type.Visit(address, note, &found);
    return found.second;
}

// Walks the whole container for each lookup. The key must be one that the container has now, as
// KeysOf gives them.
void* ItemAt(const FieldType& type, const Boxed& container, const EntryKey& key) {
    auto items = ItemsOf(type, container);
    return std::ranges::find(items, key, &Items::value_type::first)->second;
}

// A list can only be emptied and added to, so a shorter one is read anew from the texts of what stays.
void ResizeList(const FieldType& type, const Boxed& list, size_t size) {
    void* address = list.As<Place>().Address;
    if (!address) return;
    auto items = ItemsOf(type, list);
    for (size_t i = items.size(); i < size; ++i) type.Add(address, {});
    if (size >= items.size()) return;
    std::vector<std::string> kept;
    // The texts must be written before the Reset below, after which the addresses in items no
    // longer count. Going from 5 entries to 3 writes three texts, empties the list and adds three
    // entries that are read back from them.
    for (size_t i = 0; i < size; ++i) kept.push_back(WriteFieldsOf(*type.Item, items[i].second, false));
    type.Reset(address, false);
    for (const std::string& text : kept) ReadFieldsOf(*type.Item, type.Add(address, {}), text, {});
}

std::vector<EntryKey> KeysOf(const FieldType& type, const Boxed& container) {
    std::vector<EntryKey> keys;
    for (auto& [key, item] : ItemsOf(type, container)) keys.push_back(std::move(key));
    return keys;
}

// The functions hold the field type by reference, so it must live as long as the description.
void DescribeContainer(TypeInfo& info, const FieldType& type) {
    info.Items.Keys = [&type](const Boxed& all) { return KeysOf(type, all); };
    info.Items.Get = [&type](const Boxed& all, const EntryKey& key) {
        return BoxPlace(*type.Item, ItemAt(type, all, key));
    };
    info.Items.Set = [&type](Boxed& all, const EntryKey& key, const Boxed& value) {
        Store(*type.Item, ItemAt(type, all, key), value);
    };
    // Maps stop here, without Resize or Create.
    if (type.Kind != FieldKind::List) {
        info.Name = "Map";
        info.Interfaces = {&Types::Dictionary};
        return;
    }
    info.Name = "List";
    info.Definition = &Types::List;
    // Only a list that knows null can be taken away and made anew.
    info.Kind = type.IsNull ? TypeInfo::Class : TypeInfo::Value;
    info.Items.Resize = [&type](Boxed& list, int size) { ResizeList(type, list, size_t(size)); };
    // Nothing is allocated yet: the missing address tells Store to put an empty list in place.
    info.Create = [&info] { return Boxed{&info, Place()}; };
}

void DescribeRecord(TypeInfo& info, const RecordInfo& record) {
    info.Name = record.Name;
    for (const FieldInfo& field : record.Fields) {
        auto placeIn = [&field](const Boxed& owner) {
            // The offset counts bytes from the start of the record. For a row, Address is the
            // row's object itself, so the same sum serves both.
            return static_cast<char*>(owner.As<Place>().Address) + field.Offset;
        };
        info.Members.push_back({std::string(field.Name),
                                [=](const Boxed& owner) { return BoxPlace(*field.Type, placeIn(owner)); },
                                [=](Boxed& owner, const Boxed& value) { Store(*field.Type, placeIn(owner), value); }});
    }
}

Boxed BoxRow(const TypeInfo& info, const SharedObject& row) {
    return row.Get() ? Boxed{&info, Place{row.Get(), row}} : Boxed{&info};
}

const TypeInfo& Described(const FieldType& type) {
    // Addresses of elements in a map are stable, which the boxes and the Create functions depend
    // on.
    static std::map<const FieldType*, TypeInfo> types;
    auto [found, isNew] = types.try_emplace(&type);
    TypeInfo& info = found->second;
    if (!isNew) return info;
    if (type.Kind == FieldKind::Record) {
        // Only the members are listed here, and their types are described when they are read. A
        // record that contains a list of its own kind therefore causes no endless recursion.
        DescribeRecord(info, type.Record());
    } else if (type.Kind == FieldKind::Row) {
        DescribeRecord(info, type.Item->Record());
        info.Kind = TypeInfo::Class;
        info.Create = [&] { return BoxRow(info, type.Item->Record().New()); };
    } else {
        DescribeContainer(info, type);
    }
    return info;
}

}  // namespace

Boxed BoxPlace(const FieldType& type, void* place) {
    if (type.Kind <= FieldKind::Text)
        return WithTypeOf(type.Kind, [&]<class T>(T) { return Box(*static_cast<T*>(place)); });
    if (type.Kind == FieldKind::NullableText) {
        const auto& text = *static_cast<NullableText*>(place);
        // Copied into a std::string, the content that boxes of this type carry.
        return {&Types::NullableString, text.IsNull() ? std::any() : std::any(std::string(text))};
    }
    if (type.Kind == FieldKind::Row) return BoxRow(Described(type), *static_cast<SharedObject*>(place));
    // A null container keeps its type but has no Place, so IsNull holds for the box.
    if (type.IsNull && type.IsNull(place)) return {&Described(type)};
    return {&Described(type), Place{place}};
}

}  // namespace DataInspector
