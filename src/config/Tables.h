#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Fields.h"

enum class TableNeed { Required, Optional };

// One table of a config text, and the list that holds its rows. A table is named as its records are, in lower case;
// else its name comes first: {"guestgroup", GuestGroupConfigs}.
struct ConfigTable {
    template <class T>
    ConfigTable(Rows<T>& rows) : ConfigTable("", rows) {}
    template <class T>
    ConfigTable(std::string_view name, Rows<T>& rows, TableNeed need = TableNeed::Required)
        : ConfigTable(name, rows, FieldTypeOf<Rows<T>>::Type, need) {}
    ConfigTable(std::string_view name, List<SharedObject>& rows, const FieldType& type, TableNeed need);

    // The list, for whoever asks by the class of its rows; null when they are of another.
    template <class T>
    Rows<T>* RowsOf() const {
        return &Record() == &T::Fields() ? static_cast<Rows<T>*>(Any) : nullptr;
    }
    const RecordInfo& Record() const { return Type->Item->Item->Record(); }

    // Whether each row belongs to a group of players; and a new list of the rows of one group alone.
    bool HasUserGroups() const { return Record().Find("UserGroup"); }
    void KeepUserGroup(int group) const;

    std::string Name;
    List<SharedObject>* Any;
    const FieldType* Type;
    TableNeed Need;
};
using ConfigTables = std::vector<ConfigTable>;

struct TableReading {
    // Of a live event, whose loops run as far as its tables say: a number that no event can have is refused.
    bool IsOfEvent = false;
    bool RefuseMissing = true;     // else the list of a table that the text lacks becomes none
    std::string_view ShippedAs{};  // the path of a text shipped with the game: the content check hears of its faults
    bool ExactNames = false;       // else the names of columns match without regard to case
    std::string* Error = nullptr;
};

// Fills the lists with new ones from a config text, {"table": [{row}, ...], ...}, or changes none of them when the text
// is refused: it is invalid, or lacks a required table. Tables of the same name get a list each, of the same rows.
bool LoadTables(std::string_view text, const ConfigTables& tables, const TableReading& how = {});
