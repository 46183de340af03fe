/*
 * Pins what Json promises: text survives parsing and writing unchanged, numbers become the nearest
 * double, and faulty text gives an absent value with a message. Lookups on absent values stay
 * absent, so a chain of them needs a single default at its end. The last case builds a value by
 * hand and checks that copies are independent.
 */
#include "engine/data/Json.h"

#include <doctest/doctest.h>

TEST_CASE("JSON text comes back as it was written") {
    // Covers the order of members, both ends of the signed and the top of the unsigned 64-bit
    // range, the ".0" that marks 1.0 as a fraction, and control characters as escapes with capital
    // hex digits.
    const char* same[] = {
        R"({"z":1,"a":[true,false,null],"m":{}})",
        R"([-9223372036854775808,9223372036854775807,18446744073709551615])",
        R"([0.1,1.0,1e+300,0.30000000000000004,-2.5])",
        R"("line\nquote\" tab\t \u0000 gr\u001F ü 漢 😀")",
        R"([[],[[]],{}])",
        "null",
    };
    for (const char* text : same) {
        std::string error;
        Json value = Json::Parse(text, &error);
        CHECK(error == "");
        CHECK(value.Write() == text);
        // The other layout may add space but must not change the value.
        CHECK(Json::Parse(value.Write(true)) == value);
    }
}

TEST_CASE("a number is the nearest one that there is, however small or long it is written") {
    // The text with 400 zeros is 1e-401 times 1e400, so 0.1, though either part alone is beyond a
    // double. 9007199254740993 lies midway between two doubles, and the 1 far behind the point
    // tips it up to ...994.
    struct {
        std::string text;
        double value;
    } cases[] = {
        {"0.12345678901234567e-340", 0},
        {"-0.12345678901234567e-2000000000", 0},
        {"4.9406564584124654e-324", 0x1p-1074},
        {"1.7976931348623157e308", 0x1.fffffffffffffp1023},
        {"0." + std::string(400, '0') + "1e400", 0.1},
        {"1" + std::string(300, '0'), 1e300},
        {"9007199254740993.0000000000000001", 9007199254740994},
    };
    for (auto& [text, value] : cases) {
        CAPTURE(text);
        // The default of -1 keeps a number that failed to parse from passing for an expected 0.
        CHECK(Json::Parse("[" + text + "]")[0].Double(-1) == value);
    }
    for (std::string digits : {"123456789012345", "9999999999999994", "-700000000000001"}) {
        // Starts at 2 so that the negative number has a digit between its minus and the point.
        for (size_t point = 2; point < digits.size(); ++point) {
            std::string text = digits.substr(0, point) + "." + digits.substr(point);
            CAPTURE(text);
            CHECK(Json::Parse(text).Double() == std::strtod(text.c_str(), nullptr));
        }
    }
}

TEST_CASE("an invalid text gives an absent value and says why, an empty one just an absent value") {
    struct {
        std::string text;
        const char* error;
    } cases[] = {
        {"", ""},
        {" \r\n\t", ""},
        {"{\n\"a\": 1,\n}", "line 3: "},
        {"[1] 2", "line 1: "},
        {"[1", "line 1: "},
        {"{a:1}", "line 1: "},
        {std::string(100000, '['), "line 1: Nested too deeply."},
    };
    for (auto& [text, error] : cases) {
        // Filled beforehand to show that a parse without a fault clears the message.
        std::string got = "old";
        CHECK(Json::Parse(text, &got).IsAbsent());
        CHECK(got.substr(0, std::string(error).size()) == error);
        CHECK(got.empty() == std::string(error).empty());
    }
}

TEST_CASE("what is absent or of another kind reads as the default, at any depth") {
    // The name "n2" comes twice: the later value wins and it counts once, which makes six members.
    Json json =
        Json::Parse(R"({"n":null, "list":[{"id":7}], "big":3000000000, "half":2.5, "text":"x", "n2":1, "n2":2})");
    CHECK(json["list"][0]["id"].Int() == 7);
    CHECK(json["list"][5]["id"]["deeper"].Int(-1) == -1);
    CHECK(json["nothing"]["at"]["all"].IsAbsent());
    // A member that is null is there; only a missing one is absent.
    CHECK(json.Has("n"));
    CHECK(json["n"].IsNull());
    // 3000000000 is too large for an int and gives the default, while 2.5 is cut to 2.
    CHECK(json["big"].Int(-1) == -1);
    CHECK(json["big"].Int64() == 3000000000);
    CHECK(json["half"].Int() == 2);
    CHECK(json["text"].Int(5) == 5);
    CHECK(json["half"].Text("none") == "none");
    CHECK(json["n2"].Int() == 2);
    CHECK(json.Size() == 6);
}

TEST_CASE("values are built, changed and copied") {
    Json json = Json::Object({{"id", 1}, {"name", "Ann"}});
    // Set returns the stored value itself, so the Add extends the array inside json. 1 << 63 is
    // one more than the largest int64.
    json.Set("rooms", Json::Array({1, 2u})).Add(uint64_t(1) << 63);
    json.Set("speed", 0.1f);
    // Setting a name that exists changes the value and keeps its place at the front.
    json.Set("id", 2);
    Json copy = json;
    json.Remove("name");
    json.Find("rooms")->Add("attic");
    CHECK(json.Write() == R"({"id":2,"rooms":[1,2,9223372036854775808,"attic"],"speed":0.1})");
    CHECK(copy.Write() == R"({"id":2,"name":"Ann","rooms":[1,2,9223372036854775808],"speed":0.1})");
    int sum = 0;
    // The third room, 2 to the 63rd, doesn't fit an int and counts as 0, which leaves 1 + 2.
    for (const Json& room : copy["rooms"]) sum += room.Int();
    CHECK(sum == 3);
}
