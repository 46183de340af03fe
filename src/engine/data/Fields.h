#pragma once

#include "engine/data/FieldTypes.h"

// Records that JSON is read into and written from. A plain struct lists its fields once more, in any order:
//   struct Guest { int Id = 0; List<float> Patience; FIELDS(Guest, Id, Patience) };
// Fields are bool, numbers, enums (as numbers), texts, records, shared rows, and vectors, lists and maps of
// these. A vector of records costs every build of the file half a second, Rows of them a tenth. One compiled reader
// serves them all; a record adds nothing but the list.

class Json;

struct FieldReading {
    bool ExactNames = false;  // else the names of fields match without regard to case
    std::string* Error = nullptr;
    int64_t Most = INT64_MAX;  // whole numbers beyond it, or below its negative, don't fit
    // Where given, takes each unknown member and each value of a wrong kind, with its place; the rest is still read.
    std::vector<std::string>* Problems = nullptr;
};

// Reads a record, or a list or map of them. What the text doesn't name keeps its value; null makes texts and lists none
// and leaves numbers alone. A text that is no JSON or holds a value of a wrong kind fails and leaves `into` half read.
template <class T>
bool ReadFields(std::string_view text, T& into, const FieldReading& how = {});
template <class T, class J>
    requires std::is_same_v<J, Json>
bool ReadFields(const J& value, T& into, const FieldReading& how = {});

// One table of a text that holds several, and where it goes: {"level", levels}. Its name is matched exactly.
struct TableSlot {
    template <class T>
    TableSlot(std::string_view name, T& into) : TableSlot(name, &into, FieldTypeOf<T>::Type) {}
    TableSlot(std::string_view name, void* into, const FieldType& type) : Name(name), Into(into), Type(&type) {}

    std::string_view Name;
    void* Into;
    const FieldType* Type;
    bool IsFound = false;
};
bool ReadTables(std::string_view text, std::span<TableSlot> tables, const FieldReading& how = {});

template <class T>
std::string WriteFields(const T& value, bool pretty = false);

// The int field of that name, or null when the record has none.
template <class T>
const int* FindIntField(const T& record, std::string_view name);

bool ReadFieldsOf(const FieldType& type, void* into, std::string_view text, const FieldReading& how);
bool ReadFieldsOf(const FieldType& type, void* into, const Json& value, const FieldReading& how);
std::string WriteFieldsOf(const FieldType& type, const void* value, bool pretty);
const int* FindIntFieldOf(const RecordInfo& type, const void* record, std::string_view name);

template <class T>
bool ReadFields(std::string_view text, T& into, const FieldReading& how) {
    return ReadFieldsOf(FieldTypeOf<T>::Type, &into, text, how);
}

template <class T, class J>
    requires std::is_same_v<J, Json>
bool ReadFields(const J& value, T& into, const FieldReading& how) {
    return ReadFieldsOf(FieldTypeOf<T>::Type, &into, value, how);
}

template <class T>
std::string WriteFields(const T& value, bool pretty) {
    return WriteFieldsOf(FieldTypeOf<T>::Type, &value, pretty);
}

template <class T>
const int* FindIntField(const T& record, std::string_view name) {
    return FindIntFieldOf(T::Fields(), &record, name);
}

// The steps take 8 fields at a time; the rescans let them start over, for up to 128 fields.
#define FIELDS(Record, ...)                                                                       \
    using Self = Record;                                                                          \
    static const RecordInfo& Fields() {                                                           \
        static constexpr FieldInfo fields[] = {FIELDS_RESCAN(__VA_OPT__(FIELDS_1(__VA_ARGS__)))}; \
        static constexpr RecordInfo info{#Record, fields, SharedObject::Make<Self>};              \
        return info;                                                                              \
    }
#define FIELDS_ONE(Name) {#Name, offsetof(Self, Name), &FieldTypeOf<decltype(Self::Name)>::Type},
#define FIELDS_1(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_2(__VA_ARGS__))
#define FIELDS_2(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_3(__VA_ARGS__))
#define FIELDS_3(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_4(__VA_ARGS__))
#define FIELDS_4(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_5(__VA_ARGS__))
#define FIELDS_5(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_6(__VA_ARGS__))
#define FIELDS_6(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_7(__VA_ARGS__))
#define FIELDS_7(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_8(__VA_ARGS__))
#define FIELDS_8(Name, ...) FIELDS_ONE(Name) __VA_OPT__(FIELDS_AGAIN FIELDS_NOTHING()()(__VA_ARGS__))
#define FIELDS_AGAIN() FIELDS_1
#define FIELDS_NOTHING()
#define FIELDS_RESCAN(...) FIELDS_RESCAN_2(FIELDS_RESCAN_2(FIELDS_RESCAN_2(FIELDS_RESCAN_2(__VA_ARGS__))))
#define FIELDS_RESCAN_2(...) FIELDS_RESCAN_3(FIELDS_RESCAN_3(FIELDS_RESCAN_3(FIELDS_RESCAN_3(__VA_ARGS__))))
#define FIELDS_RESCAN_3(...) __VA_ARGS__
