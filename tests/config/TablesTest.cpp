#include "config/Tables.h"

#include "TestEngine.h"
#include "TestFolder.h"
#include "TestTexts.h"
#include "config/ConfigText.h"
#include "config/ContentCheck.h"
#include "config/home_tables/TableManager.h"

namespace {

struct Award {
    int Id = 0;
    int UserGroup = 0;
    List<int> ItemIds, ItemCounts;
    FIELDS(Award, Id, UserGroup, ItemIds, ItemCounts)
};

struct Ticket {
    int Id = 0;
    std::string Cost;
    FIELDS(Ticket, Id, Cost)
};

struct TableGlobal_Lamp {
    int id = 0;
    std::string art_name;
    FIELDS(TableGlobal_Lamp, id, art_name)
};

}  // namespace

TEST_CASE("tables of a text change all together or not at all") {
    Rows<Award> awards, moreAwards;
    Rows<Ticket> tickets;
    ConfigTables tables{awards, {"extra", moreAwards, TableNeed::Optional}, tickets};
    REQUIRE(LoadTables(R"({"award":[{"id":1},{"Id":2}], "ticket":[{"Cost":"101,5"}], "else":{}})", tables));
    Rows<Award> kept = awards;

    struct {
        const char* text;
        const char* error;
    } refused[] = {
        {"", "line 1: The document is empty."},
        {"[]", "line 1: A list where an object belongs."},
        {R"({"Award":[], "ticket":[]})", "award: missing"},
        {R"({"award":[{"Id":5}]})", "ticket: missing"},
        {R"({"award":[{"Id":5}], "ticket":[{"Id":"x"}]})",
         R"(line 1: ticket[0].Id: "x" where a number that fits belongs)"},
        {R"({"award":[{"Id":5}], "ticket":[)", "line 1: Invalid value."},
    };
    for (auto& [text, error] : refused) {
        std::string got;
        CHECK_FALSE(LoadTables(text, tables, {.Error = &got}));
        CHECK(got == error);
        CHECK(awards.IsSame(kept));
        CHECK(tickets[0]->Cost == "101,5");
    }

    // A live event's numbers say how far its loops run.
    const char* endless = R"({"award":[{"ItemCounts":[1, 2147483647]}], "ticket":[]})";
    CHECK_FALSE(LoadTables(endless, tables, {.IsOfEvent = true}));
    CHECK(awards.IsSame(kept));
    CHECK(LoadTables(endless, tables));

    REQUIRE(LoadTables(R"({"award":null, "extra":[{}], "ticket":[]})", tables));
    CHECK(awards.IsNull());
    CHECK(moreAwards.size() == 1);
    CHECK_FALSE(tickets.IsNull());
    CHECK(kept[1]->Id == 2);
    REQUIRE(LoadTables(R"({"award":[]})", tables, {.RefuseMissing = false}));
    CHECK(tickets.IsNull());
}

TEST_CASE("a table can fill two lists, and never one of another kind") {
    Rows<Award> all, group;
    Rows<Ticket> tickets;
    ConfigTables tables{{"award", all}, {"award", group}, {"award", tickets}};
    REQUIRE(LoadTables(R"({"award":[{"Id":1,"UserGroup":0},{"Id":2,"UserGroup":3},{"Id":3,"UserGroup":3}]})", tables,
                       {.RefuseMissing = false}));
    CHECK(tables[1].HasUserGroups());
    CHECK_FALSE(tables[2].HasUserGroups());
    tables[1].KeepUserGroup(3);
    CHECK(all.size() == 3);
    REQUIRE(group.size() == 2);
    CHECK(group[1] == all[2]);
    CHECK(tickets.IsNull());
    CHECK(tables[1].RowsOf<Award>() == &group);
    CHECK(tables[1].RowsOf<Ticket>() == nullptr);
}

TEST_CASE("home tables are found by the class of their rows") {
    TestEngine engine;
    TestFolder player;
    TestTexts texts;
    TableManager& tables = TableManager::Instance();
    tables.InitLocation("configs/home");
    CHECK_FALSE(tables.GetTable<TableGlobal_Lamp>().IsNull());

    texts["configs/home/global_lamp"] = R"([{"id":7,"Art_Name":"b"},{"id":8,"art_name":"c"}])";
    CHECK(tables.GetTable<TableGlobal_Lamp>()[0]->art_name == "");
    CHECK(tables.GetTableByID<TableGlobal_Lamp>(8)->art_name == "c");
    CHECK_FALSE(tables.GetTableByID<TableGlobal_Lamp>(9));
    texts["configs/home/global_lamp"] = R"({"v":[{"id":9}]})";
    CHECK(tables.GetTable<TableGlobal_Lamp>()[0]->id == 9);

    Files::Write(Folder::Player, "TestConfig/global_lamp.json", R"([{"id":10}])");
    CHECK(tables.GetTable<TableGlobal_Lamp>()[0]->id == 10);
    Files::Write(Folder::Player, "TestConfig/global_lamp.json", R"([{"id":)");
    CHECK(tables.GetTable<TableGlobal_Lamp>()[0]->id == 9);
}

TEST_CASE("the content check says where each mistake stands") {
    TestEngine engine;
    TestTexts texts;
    texts["configs/fair"] = R"({
        "award": [
            {"Id":1, "ItemIds":[101, 5], "ItemCounts":[1, 2]},
            {"Id":1, "Colour":3, "ItemIds":[0, 6], "ItemCounts":[1]}
        ],
        "tiket": []
    })";
    Rows<Award> awards;
    Rows<Ticket> tickets;
    ContentCheck& check = ContentCheck::Instance();
    LoadTables(LoadText("configs/FAIR"), {awards, tickets}, {.RefuseMissing = false, .ShippedAs = "Configs/fair"});
    LoadTables(R"({"ticket":[{"Id":1,"Cost":"101,5;102,30"}]})", {tickets}, {.ShippedAs = "Configs/booth"});
    check.Exists("item", [](const std::string& id) { return id.size() == 3; });
    check.In("Configs/fair")
        .Ids("award", "award.Id")
        .Lead("item", "award.ItemIds")
        .Paired("award.ItemIds award.ItemCounts");
    check.In("Configs/booth").Lead("item", "ticket.Cost").Lead("award", "ticket.Id");

    std::vector<std::string> expected = {
        "Configs/fair: award[1].Colour: unknown",
        "Configs/fair: ticket: missing",
        "Configs/fair: award[1].Id: there is another 1",
        "Configs/fair: award[1].ItemCounts: 1 values beside 2",
        "Configs/fair: tiket: nobody reads this table",
        "Configs/fair: award[0].ItemIds: there is no item 5",
        "Configs/fair: award[1].ItemIds: there is no item 6",
    };
    CHECK(check.Report() == expected);
}
