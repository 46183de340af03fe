#include "config/ContentCheck.h"

#include <algorithm>

#include "app/core/Registered.h"
#include "config/core/HotelConfigManager.h"
#include "config/home_tables/DataVisiter.h"
#include "config/home_tables/TableManager.h"
#include "config/world/WorldConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"

// Calls take(piece) for what stands between the separators.
template <class F>
static void Split(std::string_view text, char separator, const F& take) {
    while (!text.empty()) {
        size_t end = std::min(text.find(separator), text.size());
        if (end > 0) take(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
}

static void EachId(const Json& value, const std::function<void(std::string)>& take) {
    if (value.IsNumber() && value.Int64() > 0) take(std::to_string(value.Int64()));
    if (value.IsText()) {
        std::string text = value.Text();
        Split(text, ';', [&](std::string_view pair) { take(std::string(pair.substr(0, pair.find(',')))); });
    }
    for (const Json& item : value) EachId(item, take);
}

std::vector<std::string> ContentCheck::Run() {
    DataVisiter home;
    home.ToGlobal();
    TableManager::Instance().InitLocation("configs/home");
    Tamberlo::ConfigHub::World::WorldConfigManager::Instance().InitConfig();
    WorldConfigModel::Instance().Init();
    HotelConfigManager::Instance().InitGameConfigs();
    for (Feature feature : Registered<Feature>::All()) {
        if (!Guarded("content check", [&] { feature(*this); })) Say("content check", "a feature can't load its tables");
    }
    std::vector<std::string> problems = Report();
    std::ranges::stable_sort(problems, {}, [](auto& problem) { return problem.substr(0, problem.find(':')); });
    return problems;
}

std::vector<std::string> ContentCheck::Report() {
    for (auto& [path, table] : _strange) {
        if (!_tables.count(path + '/' + table)) Say(path, table + ": nobody reads this table");
    }
    for (const Link& link : _links) {
        auto test = _tests.find(link.Kind);
        bool isThere = _ids.count({link.Kind, link.Id}) || (test != _tests.end() && test->second(link.Id));
        if (!isThere) Say(link.Path, link.Place + ": there is no " + link.Kind + ' ' + link.Id);
    }
    return std::move(_problems);
}

ContentCheck::File& ContentCheck::File::Ids(std::string_view kind, std::string_view columns) {
    std::set<std::string> known;
    _check.Visit(_path, columns, [&](const std::string& place, const Json& value) {
        EachId(value, [&](std::string id) {
            if (!known.insert(id).second) _check.Say(_path, place + ": there is another " + id);
            _check._ids.emplace(kind, id);
        });
    });
    return *this;
}

ContentCheck::File& ContentCheck::File::Lead(std::string_view kind, std::string_view columns) {
    _check.Visit(_path, columns, [&](const std::string& place, const Json& value) {
        EachId(value, [&](std::string id) { _check._links.push_back({std::string(kind), id, _path, place}); });
    });
    return *this;
}

ContentCheck::File& ContentCheck::File::Drawn(std::string_view atlas, std::string_view columns) {
    std::string kind = "drawing in " + std::string(atlas);
    _check.Exists(kind, [folder = std::string(atlas) + '/'](const std::string& name) {
        return Content::Instance().FindSprite(folder + name) != nullptr;
    });
    return Lead(kind, columns);
}

ContentCheck::File& ContentCheck::File::Paired(std::string_view columns) {
    std::map<std::string, size_t> sizes;  // of the first column, by row
    _check.Visit(_path, columns, [&](const std::string& place, const Json& value) {
        auto [first, isFirst] = sizes.emplace(place.substr(0, place.find(']')), value.Size());
        if (isFirst || first->second == value.Size()) return;
        _check.Say(_path,
                   place + ": " + std::to_string(value.Size()) + " values beside " + std::to_string(first->second));
    });
    return *this;
}

void ContentCheck::Exists(std::string_view kind, std::function<bool(const std::string& id)> test) {
    _tests[std::string(kind)] = std::move(test);
}

void ContentCheck::Say(std::string_view path, std::string_view problem) {
    std::string line = std::string(path) + ": " + std::string(problem);
    if (std::ranges::find(_problems, line) == _problems.end()) _problems.push_back(line);
}

void ContentCheck::Took(std::string_view path, std::string_view table, const RecordInfo& record,
                        List<SharedObject> rows) {
    _tables[std::string(path) + '/' + std::string(table)] = {&record, std::move(rows)};
}

void ContentCheck::TookProblems(std::string_view path, const std::vector<std::string>& problems) {
    for (const std::string& problem : problems) {
        size_t unknown = problem.find(": unknown");
        if (unknown != problem.npos && problem.find('[') == problem.npos) {
            _strange.emplace(path, problem.substr(0, unknown));  // another loader may know this table
        } else {
            Say(path, problem);
        }
    }
}

void ContentCheck::Visit(const std::string& path, std::string_view columns, const Visitor& visit) {
    Split(columns, ' ', [&](std::string_view column) {
        std::string name(column.substr(0, column.find('.')));
        auto table = _tables.find(path + '/' + name);
        if (table == _tables.end()) return Say(path, name + ": not loaded");
        const FieldInfo* field = table->second.Record->Find(column.substr(name.size() + 1));
        if (!field) return Say(path, std::string(column) + ": the check names a column that the record lacks");
        for (size_t i = 0; i < table->second.Rows.size(); ++i) {
            const void* row = table->second.Rows[i].Get();
            std::string place = name + '[' + std::to_string(i) + "]." + std::string(field->Name);
            if (row)
                visit(place,
                      Json::Parse(WriteFieldsOf(*field->Type, static_cast<const char*>(row) + field->Offset, false)));
        }
    });
}
