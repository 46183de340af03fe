#pragma once
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "config/Tables.h"
#include "engine/core/Singleton.h"

class Json;

// Looks through the tables shipped with the game, as the game's own managers load them, for members that no record
// knows, tables that are missing or that nobody reads, and ids that lead nowhere. `hotel --check-tables` prints all
// that it finds. Each feature tells, from its own file, how its tables are loaded and where their ids lead:
//   static const Registered<ContentCheck::Feature> NAMELESS{[](ContentCheck& check) {
//       StoreConfigManager::Instance().Init();
//       check.In("Configs/UserGroup/store").Ids("offer", "storeitem.Id").Lead("product", "storeitem.ShopItemId");
//   }};
class ContentCheck : public Singleton<ContentCheck> {
public:
    using Feature = void (*)(ContentCheck& check);

    // All that is wrong, such as "Configs/CommonConfig/game: userportrait[3].ItemId: there is no item 999". The home,
    // the worlds and the tables of the whole game are there before any feature has its turn.
    std::vector<std::string> Run();
    std::vector<std::string> Report();  // the same of what has been loaded and told so far

    // The tables of one text. Columns are named "table.Column", several with blanks between them.
    class File {
    public:
        File(ContentCheck& check, std::string_view path) : _check(check), _path(path) {}
        File& Ids(std::string_view kind, std::string_view columns);  // what there is of a kind of things
        // What must be there: numbers, names, lists of them, and item texts ("101,5;102,300"). 0, -1 and "" are
        // nothing.
        File& Lead(std::string_view kind, std::string_view columns);
        File& Drawn(std::string_view atlas, std::string_view columns);  // names of sprites in this atlas
        File& Paired(std::string_view columns);                         // lists of one table that are read side by side

    private:
        ContentCheck& _check;
        std::string _path;
    };
    File In(std::string_view path) { return File(*this, path); }

    void Exists(std::string_view kind, std::function<bool(const std::string& id)> test);  // things that no table lists
    void Say(std::string_view path, std::string_view problem);

    // What a loader has read.
    void Took(std::string_view path, std::string_view table, const RecordInfo& record, List<SharedObject> rows);
    void TookProblems(std::string_view path, const std::vector<std::string>& problems);

private:
    struct Table {
        const RecordInfo* Record = nullptr;
        List<SharedObject> Rows;
    };
    struct Link {
        std::string Kind, Id, Path, Place;
    };
    using Visitor = std::function<void(const std::string& place, const Json& value)>;
    void Visit(const std::string& path, std::string_view columns, const Visitor& visit);

    std::map<std::string, Table> _tables;                    // by path and name
    std::set<std::pair<std::string, std::string>> _strange;  // tables that a loader didn't know
    std::set<std::pair<std::string, std::string>> _ids;      // by kind
    std::map<std::string, std::function<bool(const std::string&)>, std::less<>> _tests;
    std::vector<Link> _links;
    std::vector<std::string> _problems;
};
