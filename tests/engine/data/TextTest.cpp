/*
 * Pins the helpers that turn text into numbers and colours or change its case and edges: they take
 * a text whole or refuse it.
 */
#include "engine/data/Text.h"

#include <doctest/doctest.h>

#include "engine/core/Math.h"

TEST_CASE("a text is a number or a colour as a whole, or not at all") {
    CHECK(ToNumber<int>("-12") == -12);
    CHECK(ToNumber<double>("1.5") == 1.5);
    for (const char* text : {"", " 1", "1 ", "1.5", "x", "99999999999"}) {
        CAPTURE(text);
        CHECK_FALSE(ToNumber<int>(text));
    }
    CHECK_FALSE(ToNumber<uint64_t>("-1"));
    CHECK(ToColor("#ff0000") == Color(1, 0, 0));
    // The last two of eight digits are the alpha, so this red is fully clear.
    CHECK(ToColor("#FF000000") == Color(1, 0, 0, 0));
    for (const char* text : {"", "ff0000", "#ff00", "#ff000g", "#ff00000"}) {
        CAPTURE(text);
        CHECK_FALSE(ToColor(text));
    }
}

TEST_CASE("only what is ASCII changes its case or is cut off") {
    // Bytes outside ASCII stay as they are, which keeps UTF-8 letters whole.
    CHECK(LowerCase("Zürich ÄZ") == "zürich Äz");
    CHECK(UpperCase("zürich") == "ZüRICH");
    CHECK(Trim(" \r\n a b\t") == "a b");
    CHECK(Trim(" \n") == "");
}
