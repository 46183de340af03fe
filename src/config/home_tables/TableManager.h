#pragma once
#include "app/core/Manager.h"
#include "config/Tables.h"

// Reads the older tables of home, guides and sounds, one text a table: it is named as the class of its rows, without
// "Table" and in lower case (TableRoom_Node: "room_node"). Each call reads the text again.
class TableManager : public Manager<TableManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Config.TableManager";

    void InitLocation(std::string folder) { _folder = std::move(folder); }

    template <class T>
    Rows<T> GetTable() {
        Rows<T> rows = std::initializer_list<Row<T>>();
        Read({"v", rows});
        return rows;
    }
    template <class T>
    Row<T> GetTableByID(int id) {  // none when there is no such row
        for (const Row<T>& row : GetTable<T>()) {
            if (row && row->id == id) return row;
        }
        return nullptr;
    }

private:
    void Read(const ConfigTable& table);

    std::string _folder;
};
