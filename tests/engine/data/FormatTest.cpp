/*
 * Pins how FormatArg, Format and FormatDate turn values into text, with forms and patterns in the
 * style of .NET. The first table tries single values, the next case places them in a text with
 * braces, and the last shows dates given in milliseconds since 1970.
 */
#include "engine/data/Format.h"

#include <doctest/doctest.h>

#include "engine/core/Value.h"

TEST_CASE("numbers show in the usual forms") {
    // Halves round away from zero by their decimal digits: 0.25 gives 0.3, and 1.005 gives 1.01
    // although the nearest double lies slightly below. A result of zero loses its minus, as -0.4
    // shows. With no form a float has seven digits, so 16777216 becomes 1.677722E+07.
    struct {
        FormatArg value;
        const char* form;
        const char* text;
    } cases[] = {
        {1234567, "N0", "1,234,567"},
        {-1234.5, "N2", "-1,234.50"},
        {999.5f, "n0", "1,000"},
        {-0.4, "N0", "0"},
        {7, "D2", "07"},
        {-7, "d3", "-007"},
        {int64_t(INT64_MIN), "D2", "-9223372036854775808"},
        {0.25, "F1", "0.3"},
        {1.005, "F2", "1.01"},
        {0.1f, "F3", "0.100"},
        {0.125, "P0", "13%"},
        {0.5f, "P", "50.00%"},
        {-3.5, "C2", "-$3.50"},
        {1.5f, "0.##", "1.5"},
        {2.0f, "0.##", "2"},
        {0.126, "0.##", "0.13"},
        {0.5, "#0.0", "0.5"},
        {0.5, "#.0", ".5"},
        {12.34, "#0.0", "12.3"},
        {12, "000", "012"},
        {0, "#", ""},
        {1234567.891, "#,##0.0", "1,234,567.9"},
        {0.256, "0%", "26%"},
        {90, "0 'h' \\0", "90 h 0"},
        {5, "00:00", "00:05"},
        {0.1f, "", "0.1"},
        {16777216.0f, "", "1.677722E+07"},
        {1e6f, "", "1000000"},
        {0.00001, "", "1E-05"},
        {0.1 + 0.2, "", "0.3"},
        {100.0, "", "100"},
        {uint64_t(UINT64_MAX), "", "18446744073709551615"},
        {true, "", "True"},
        {nullptr, "N0", ""},
    };
    for (auto& [value, form, text] : cases) {
        INFO(form);
        CHECK(value.Print(form) == std::string(text));
    }
}

TEST_CASE("values go into a text, and a broken text comes back as it is") {
    std::string name = "Ann";
    CHECK(Format("{1}: level {0:D2}, {0}", 3, name) == "Ann: level 03, 3");
    // A positive width pads on the left, a negative one on the right, and doubled braces stand for
    // one.
    CHECK(Format("[{0,5}|{0,-5:N1}]{{}}", 1.5) == "[  1.5|1.5  ]{}");
    CHECK(Format("{0} {1:0.0}", Args{"a", 2.25f}) == "a 2.3");
    // One fault gives back the whole text, even where other parts could be filled. With two values
    // the last valid place is {1}.
    for (const char* broken : {"{2}", "{0", "0}", "{}", "{a}", "{0;N0}", "{0,99999999999}", "{-1}"}) {
        CHECK(Format(broken, 1, 2) == broken);
    }
}

TEST_CASE("dates show by their pattern") {
    // The third time is 43200000 ms, twelve hours, after the first, hence PM. -1 counts back to
    // the last second of 1969 and isn't cut to 0.
    struct {
        int64_t milliseconds;
        const char* pattern;
        const char* text;
    } cases[] = {
        {1650000009007, "yyyy-MM-dd HH:mm:ss.fff", "2022-04-15 05:20:09.007"},
        {1650000009007, "yyyy.M.d", "2022.4.15"},
        {1650043209007, "MM/dd hh:mm tt 'at' ddd d MMMM yy", "04/15 05:20 PM at Fri 15 April 22"},
        {-1, "yyyyMMdd H:m:s", "19691231 23:59:59"},
        {951782400000, "yyyy-MM-dd", "2000-02-29"},
    };
    for (auto& [milliseconds, pattern, text] : cases) CHECK(FormatDate({milliseconds}, pattern) == text);
    CHECK(Format("{0:yyyy.M.d}-{1:yyyy.M.d}", Date{0}, Date{86400000}) == "1970.1.1-1970.1.2");
}
