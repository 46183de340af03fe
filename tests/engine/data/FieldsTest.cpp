/*
 * Checks that structs which list their members with FIELDS can be filled from JSON text and
 * written back, alone, in rows or as a set of tables. Gift and Guest between them use scalars,
 * texts, nested lists, records and maps, and the cases pass them through ReadFields, ReadTables
 * and WriteFields. The last cases leave JSON aside and pin who shares what among List, Rows, Row
 * and OrderedMap.
 */
#include "engine/data/Fields.h"

#include <doctest/doctest.h>

#include <algorithm>

#include "engine/data/Json.h"

namespace {

enum class Mood { Calm, Angry };

struct Gift {
    int Id = 0;
    int Count = 1;
    FIELDS(Gift, Id, Count)
};

struct Guest {
    virtual ~Guest() = default;
    int Id = 0;
    int UserGroup = 0;
    int64_t Born = 0;
    uint64_t Mask = 0;
    float Speed = 1;
    double Exact = 0;
    bool IsVip = false;
    // Travels as the number of the enumerator, so "Temper":1 in the text below reads as Angry.
    Mood Temper = Mood::Calm;
    // A start value that differs from what null leaves lets a test tell an untouched field from a
    // cleared one.
    std::string Name = "nobody";
    NullableText Title;
    List<int> Rooms;
    List<float> Patience;
    std::vector<std::vector<int>> Grid;
    Gift First;
    Row<Gift> Last;
    Rows<Gift> Gifts;
    OrderedMap<int, Gift> ByRoom;
    OrderedMap<std::string, int> Counts;
    FIELDS(Guest, Id, UserGroup, Born, Mask, Speed, Exact, IsVip, Temper, Name, Title, Rooms, Patience, Grid, First,
           Last, Gifts, ByRoom, Counts)
};

}  // namespace

TEST_CASE("a record reads what it writes") {
    // Compared character by character, so the members stand in the order of FIELDS. ByRoom has 12
    // before -3 to show that a map isn't sorted, and Speed must come back as 0.1, without the
    // digits that widening a float would add.
    const char* text =
        R"({"Id":3,"UserGroup":2,"Born":-5000000000,"Mask":18446744073709551615,"Speed":0.1,"Exact":0.1,"IsVip":true,)"
        R"("Temper":1,"Name":"Ann","Title":null,"Rooms":[],"Patience":[1.5,2.0],"Grid":[[1],[],[2,3]],)"
        R"("First":{"Id":1,"Count":1},"Last":null,"Gifts":[{"Id":9,"Count":1},null],)"
        R"("ByRoom":{"12":{"Id":4,"Count":1},"-3":{"Id":5,"Count":1}},"Counts":{"z":1,"a":2}})";
    Guest guest;
    std::string error;
    REQUIRE(ReadFields(text, guest, {.ExactNames = true, .Error = &error}));
    CHECK(WriteFields(guest) == text);
    CHECK(guest.Temper == Mood::Angry);
    CHECK(guest.ByRoom.Get(-3).Id == 5);

    Guest again;
    REQUIRE(ReadFields(Json::Parse(text), again));
    CHECK(WriteFields(again) == text);
}

TEST_CASE("absent fields keep their values, and null is told from empty") {
    Rows<Guest> guests;
    // By default the case of a name doesn't matter: "title" and "ROOMS" reach Title and Rooms. The
    // unknown "other" is passed over whole, so the Id inside it must not end up in the guest's own
    // Id.
    REQUIRE(ReadFields(R"([{}, {"title":"", "ROOMS":[], "gifts":null, "name":null, "id":null, "other":{"Id":[8]}}])",
                       guests));
    CHECK(guests[0]->Name == "nobody");
    CHECK(guests[0]->Title.IsNull());
    CHECK(guests[0]->Rooms.IsNull());
    CHECK(guests[0]->Rooms.size() == 0);
    CHECK(guests[1]->Name == "");
    CHECK_FALSE(guests[1]->Title.IsNull());
    CHECK_FALSE(guests[1]->Rooms.IsNull());
    CHECK(guests[1]->Gifts.IsNull());
    CHECK(guests[1]->Id == 0);
    // Null replaces the two guests read before instead of leaving them.
    REQUIRE(ReadFields("null", guests));
    CHECK(guests.IsNull());
}

TEST_CASE("numbers fit their fields or are refused with their place") {
    struct {
        const char* text;
        const char* error;
    } cases[] = {
        {R"([{"Id":"12","Speed":3,"Name":7,"IsVip":1,"Born":4.0}])", ""},
        {R"([{},{"Id":"twelve"}])", R"(line 1: [1].Id: "twelve" where a number that fits belongs)"},
        {R"([{"Id":3000000000}])", "line 1: [0].Id: 3000000000 where a number that fits belongs"},
        {R"([{"Id":1.5}])", "line 1: [0].Id: 1.500000 where a number that fits belongs"},
        {"[{},\n{\"Rooms\":[1,{}]}]", "line 2: [1].Rooms[1]: an object where a number that fits belongs"},
        {R"([{"Gifts":{"Id":1}}])", "line 1: [0].Gifts: an object where a list belongs"},
        {R"([{"Counts":[1]}])", "line 1: [0].Counts: a list where an object belongs"},
        {R"({"Id":1})", "line 1: : an object where a list belongs"},
        {R"([{"Id":1)", "line 1: Missing a comma or '}' after an object member."},
    };
    for (auto& [text, error] : cases) {
        Rows<Guest> guests;
        std::string got;
        bool isRead = ReadFields(text, guests, {.Error = &got});
        CHECK(isRead == got.empty());
        CHECK(got == error);
    }
    // The brackets sit under a name that Guest doesn't have, so skipping a value must also end at
    // some depth.
    std::string deep = R"([{"other":)" + std::string(100000, '[');
    Rows<Guest> guests;
    CHECK_FALSE(ReadFields(deep, guests));
}

TEST_CASE("tables are read in one go, and a check of the content hears of each mistake") {
    Rows<Guest> guests;
    Rows<Gift> gifts;
    Rows<Gift> more;
    std::vector<std::string> problems;
    TableSlot slots[] = {{"guests", guests}, {"gifts", gifts}, {"more", more}};
    // With Problems given, a mistake is noted and reading goes on: Id "x" is refused, yet Count 4
    // beside it arrives. Table names are matched exactly, so "More" leaves the slot "more"
    // unfound, while the field "id" still finds Id.
    REQUIRE(ReadTables(
        R"({"guests":[{"Id":1},{"Nmae":"Bo","Gifts":[{"Id":"x","Count":4}]}], "gifts":[{"id":5}], "More":[]})", slots,
        {.Problems = &problems}));
    CHECK(gifts[0]->Id == 5);
    CHECK(guests[1]->Gifts[0]->Count == 4);
    CHECK(slots[0].IsFound);
    CHECK_FALSE(slots[2].IsFound);
    CHECK(problems == std::vector<std::string>{"guests[1].Nmae: unknown",
                                               R"(guests[1].Gifts[0].Id: "x" where a number that fits belongs)",
                                               "More: unknown"});
    CHECK_FALSE(ReadTables("[]", slots));
}

TEST_CASE("an int field is found by its name") {
    Guest guest;
    guest.UserGroup = 4;
    // The result points into the record, and is null for a field of another type or an unknown
    // name.
    REQUIRE(FindIntField(guest, "UserGroup"));
    CHECK(*FindIntField(guest, "UserGroup") == 4);
    CHECK_FALSE(FindIntField(guest, "Speed"));
    CHECK_FALSE(FindIntField(Gift(), "UserGroup"));
}

TEST_CASE("holders share lists and rows, and keep a row when its table changes") {
    Rows<Gift> table{Row<Gift>({.Id = 3}), Row<Gift>({.Id = 1}), Row<Gift>({.Id = 2})};
    // Assignment shares one list, so the sort and the clear below show through holder. Copy makes
    // a list of its own that keeps the order 3, 1, 2.
    Rows<Gift> holder = table;
    Rows<Gift> own = table.Copy();
    // Holds the row, not the place: after the sort, place 0 has Id 1, but this still reads 3.
    Row<Gift> kept = table[0];
    std::sort(table.begin(), table.end(), [](auto& a, auto& b) { return a->Id < b->Id; });
    CHECK(holder[0]->Id == 1);
    CHECK(own[0]->Id == 3);
    table.clear();
    CHECK(holder.empty());
    CHECK(kept->Id == 3);
    CHECK_THROWS(holder[0]);
    CHECK_THROWS((void)Row<Gift>()->Id);

    List<int> none;
    // A null list has nothing to share yet, so the push gives only the first one a list.
    List<int> other = none;
    none.push_back(1);
    CHECK(other.IsNull());
}

TEST_CASE("a map keeps the order of its keys") {
    OrderedMap<std::string, int> map{{"one", 1}, {"two", 2}, {"three", 3}};
    OrderedMap<std::string, int> copy = map;
    // A removed key that is set again goes to the end, while a changed one keeps its place: one,
    // three, two.
    map.Remove("two");
    map["one"]++;
    map["two"] = 4;
    std::string text;
    for (auto& [key, value] : map) text += key + std::to_string(value) + " ";
    CHECK(text == "one2 three3 two4 ");
    map.clear();
    // Unlike List and Rows, a map is copied with its entries, so clearing the first leaves this
    // one whole.
    CHECK(copy.Get("two") == 2);
    CHECK(copy.Find("four") == nullptr);
}
