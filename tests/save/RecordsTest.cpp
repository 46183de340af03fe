#include <doctest/doctest.h>

#include <map>
#include <sstream>
#include <vector>

#include "engine/core/Random.h"
#include "save/StorageJson.h"
#include "save/records/StorageCommon.h"
#include "save/records/StorageFishMain.h"
#include "save/records/StorageHome.h"
#include "save/records/StorageHotel.h"
#include "save/records/StorageMain.h"

namespace {

// What stored saves and the server rely on: each record with its fields in order, their types, and how soon a change
// is written.
const char* const Format =
#include "save/Records.txt"
    ;

struct Field {
    std::string Name, Type, Haste = "soon";
};
using Records = std::map<std::string, std::vector<Field>>;

Records ReadFormat() {
    Records records;
    std::istringstream lines(Format);
    std::string line, record;
    while (std::getline(lines, line)) {
        if (line.empty()) continue;
        if (line[0] != ' ') {
            record = line;
            continue;
        }
        Field field;
        std::istringstream(line) >> field.Name >> field.Type >> field.Haste;
        if (field.Haste.empty()) field.Haste = "soon";
        records[record].push_back(field);
    }
    return records;
}

std::string NameOf(SavedKind kind) {
    const char* const names[] = {"bool",   "int32",   "uint32", "int64", "uint64",    "float",
                                 "string", "string?", "record", "list",  "dictionary"};
    return names[int(kind)];
}

std::string TypeOf(const SavedField& field) {
    if (field.Kind == SavedKind::List) return "list<" + NameOf(field.Item) + ">";
    if (field.Kind == SavedKind::Dictionary) return "dictionary<" + NameOf(field.Key) + "," + NameOf(field.Item) + ">";
    return NameOf(field.Kind);
}

// Compares a fresh record, and all records that it and its containers can hold, with what the format says.
struct Comparison {
    Records Expected = ReadFormat();
    std::map<std::string, std::string> Fresh;  // the text of a new record, by its name

    std::string Compare(const std::string& name, const StorageBase& record) {
        if (Fresh.contains(name)) return Fresh[name];
        CAPTURE(name);
        Fresh[name] = "";
        const std::vector<Field>& expected = Expected.at(name);
        auto fields = record.Fields();
        REQUIRE(fields.size() == expected.size());
        std::string text = "{";
        for (size_t i = 0; i < fields.size(); ++i) {
            const SavedField& field = fields[i];
            REQUIRE(std::string(field.Name) == expected[i].Name);
            std::string type = expected[i].Type, start = "0";
            size_t holds = type.find("Storage");
            if (holds != std::string::npos) {
                std::string held = type.substr(holds, type.find('>') - holds);
                type.replace(holds, held.size(), "record");
                if (field.NewItem) {
                    Compare(held, SharedRecord(field.NewItem()).Base());
                } else {
                    REQUIRE(field.Kind == SavedKind::Record);
                    start = Compare(held, *static_cast<const StorageBase*>(field.In(record)));
                }
            }
            const char* const hastes[] = {"soon", "now", "send"};
            CHECK(TypeOf(field) == type);
            CHECK(hastes[field.Haste] == expected[i].Haste);
            if (type == "bool") start = "false";
            if (type == "string") start = "\"\"";
            if (type == "string?") start = "null";
            if (type.starts_with("list")) start = "[]";
            if (type.starts_with("dictionary")) start = "{}";
            text += (i ? ",\"" : "\"") + expected[i].Name + "\":" + start;
        }
        text += "}";
        std::string written;
        StorageJson::Write(written, record, true);
        CHECK(written == text);
        return Fresh[name] = text;
    }
};

}  // namespace

TEST_CASE("all records of the save have the fields, types and first values that stored saves rely on") {
    Comparison all;
    all.Compare("StorageCommon", StorageCommon());
    all.Compare("StorageHotel", StorageHotel());
    all.Compare("StorageHome", StorageHome());
    all.Compare("StorageFishMain", StorageFishMain());
    all.Compare("StorageMain", StorageMain());
    all.Compare("StorageHomeFreeData", StorageHomeFreeData());
    all.Compare("StorageCatData", StorageCatData());
    for (const auto& [name, fields] : all.Expected) {
        CAPTURE(name);
        CHECK(all.Fresh.contains(name));
    }
    EndGame();
}

TEST_CASE("a balance survives being split, whatever its size and the share that chance draws") {
    Random::Instance().Seed(5);
    SaveState& state = SaveState::Instance();
    for (int value : {1, 2, 3, 16777215, 16777216, 16777217, 33554433, 123456789, INT32_MAX}) {
        CAPTURE(value);
        for (int i = 0; i < 100; ++i) {
            StorageDiamond diamonds;
            diamonds.SetValue(value);
            CHECK(diamonds.GetValue() == value);
            uint64_t version = state.LocalVersion;
            diamonds.SetValue(value);
            CHECK(state.LocalVersion == version);
            diamonds.SetValue(-5);
            CHECK(diamonds.GetValue() == 0);
            CHECK(state.LocalVersion == version + 1);
        }
    }
    CHECK(state.SyncForce);
    CHECK(StorageProtectedInt::Join(10, 0) == 2);  // a half goes to the even neighbour
    CHECK(StorageProtectedInt::Join(14, 0) == 4);
    CHECK(StorageProtectedInt::Join(1e30f, 7) == INT32_MAX);
    EndGame();
}
