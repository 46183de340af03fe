/*
 * Sets short texts and compares the line widths, sizes and glyphs that Fonts::Set returns, mostly
 * with those of other texts set the same way, so few checks depend on the measures of a certain
 * font. WidthOf gives the yardstick for the widths. A TestEngine stands at the top of each case,
 * before any text is set. The language is state that Fonts keeps between calls, so the last case
 * sets it step by step and compares the glyphs after each step.
 */
#include "TestEngine.h"
#include "engine/draw/Font.h"

static float WidthOf(std::string_view text, const TextStyle& style = {}) { return Fonts::Set(text, style).Size.X; }

TEST_CASE("lines are broken where their language allows it") {
    TestEngine engine;
    struct Case {
        const char* Text;
        const char* Widest;  // what just fits into a line
        std::vector<const char*> Lines;
    } cases[] = {
        {"one two three", "one two", {"one two", "three"}},
        {"one two   three", "one two", {"one two", "three"}},  // spaces at the break are gone
        {"one\ntwo\n\nthree", "one two three", {"one", "two", "", "three"}},
        {"unbreakable", "unbreak", {"unbreak", "able"}},
        {"a unbreakable", "unbreak", {"a", "unbreak", "able"}},
        {"well-known", "well-kno", {"well-", "known"}},
        {"请快一点！好", "请快一点", {"请快一", "点！好"}},  // no line begins with a mark that closes
        {"ผู้ผู้", "ผู้", {"ผู้", "ผู้"}},                             // marks stay with their letter
        {"", "a", {}},
    };
    for (auto& test : cases) {
        CAPTURE(std::string(test.Text));
        // The one unit of slack lets Widest itself fit despite rounding, yet is too little for
        // another letter.
        TextBlock block = Fonts::Set(test.Text, {}, WidthOf(test.Widest) + 1);
        // The loop below indexes both lists by the same number, so a wrong count has to stop the
        // case here. An empty text has no line at all, but the gap between two newlines counts as
        // one.
        REQUIRE(block.LineWidths.size() == test.Lines.size());
        for (size_t i = 0; i < test.Lines.size(); ++i) {
            CHECK(block.LineWidths[i] == doctest::Approx(WidthOf(test.Lines[i])).epsilon(0.001));
        }
    }
}

TEST_CASE("lines in the middle are about as long as one another") {
    TestEngine engine;
    // With room for "one two three", filling each line in turn would leave "four" alone. Evened
    // out, the lines are "one two" and "three four", so Longest is "three four".
    struct Case {
        const char *Text, *Widest, *Longest;
        size_t Lines;
    } cases[] = {
        {"one two three four", "one two three", "three four", 2},
        {"one unbreakable a", "unbreakable", "unbreakable", 3},  // no word is cut for it
        {"one two", "one two", "one two", 1},
    };
    for (auto& test : cases) {
        CAPTURE(std::string(test.Text));
        TextBlock block = Fonts::Set(test.Text, {}, WidthOf(test.Widest) + 1, Align::Center);
        CHECK(block.LineWidths.size() == test.Lines);
        CHECK(block.Size.X == doctest::Approx(WidthOf(test.Longest)).epsilon(0.001));
    }
}

TEST_CASE("no word stands alone in the last line, unless it is being typed") {
    TestEngine engine;
    float room = WidthOf("a few words that fill") + 1;
    // With isWritten true, "that fill" moves down to join "it". With false the lines are simply
    // filled, and after a newline a single word may stand alone.
    auto lastOf = [&](const char* text, bool isWritten) {
        return Fonts::Set(text, {}, room, Align::Left, isWritten).LineWidths.back();
    };
    CHECK(lastOf("a few words that fill it", true) == doctest::Approx(WidthOf("that fill it")).epsilon(0.001));
    CHECK(lastOf("a few words that fill it", false) == doctest::Approx(WidthOf("it")).epsilon(0.001));
    CHECK(lastOf("a few words that fill\nit", true) == doctest::Approx(WidthOf("it")).epsilon(0.001));
}

TEST_CASE("tags change size, colour and weight; all else in brackets is text") {
    TestEngine engine;
    TextStyle large;
    large.Size = 56;
    CHECK(WidthOf("a<size=56>b</size>c") == doctest::Approx(WidthOf("a") + WidthOf("b", large) + WidthOf("c")));
    // Tags make no glyphs, so a to e are glyphs 0 to 4. Closing the inner colour brings back the
    // outer red for c, and 80 in hex is an alpha of 128 of 255.
    TextBlock block = Fonts::Set("<color=#ff0000>a<color=#00ff0080>b</color>c</color>d<b>e</b>", {});
    REQUIRE(block.Glyphs.size() == 5);
    CHECK(block.Glyphs[1].Tint == Color{0, 1, 0, 128.f / 255});
    CHECK(block.Glyphs[2].Tint == Color{1, 0, 0, 1});
    CHECK_FALSE(block.Glyphs[3].OwnColor);
    CHECK(block.Glyphs[4].Bold);
    for (const char* text : {"1 < 2 > 1", "<3", "<size=x>a", "</color>", "<i>"}) {
        CHECK(Fonts::Set(text, {}).Glyphs.size() == std::string_view(text).size());
    }
    // With the last argument false, tags aren't read either, so the three characters stay visible.
    CHECK(Fonts::Set("<b>", {}, 0, Align::Left, false).Glyphs.size() == 3);
    CHECK(Fonts::Set("\xff\xfe<", {}).Glyphs.size() == 3);  // broken bytes are shown as such
}

TEST_CASE("texts are measured alike at every size, pairs stand closer, and lines are aligned") {
    TestEngine engine;
    TextStyle style;
    style.Size = 100;
    CHECK(WidthOf("AV", style) < WidthOf("A", style) + WidthOf("V", style) - 1);
    // The default size is 28, and widths grow in proportion to the size.
    CHECK(WidthOf("Hotel", style) == doctest::Approx(WidthOf("Hotel") * 100 / 28).epsilon(0.001));
    style.LetterSpacing = 10;
    // The spacing is added once for each letter, also after the last: two letters at 10 make 20.
    CHECK(WidthOf("HI", style) == doctest::Approx(WidthOf("HI", {.Size = 100}) + 20));
    CHECK(WidthOf("a ") > WidthOf("a"));  // a caret stands behind it

    TextBlock right = Fonts::Set("long line\nI", {}, 0, Align::Right);
    CHECK(right.Glyphs.back().Pen.X == doctest::Approx(right.Size.X - WidthOf("I")));
    // Lines are centred within the widest line, not within the 500 they were given.
    TextBlock middle = Fonts::Set("long line\nI", {}, 500, Align::Center);
    CHECK(middle.Glyphs.back().Pen.X == doctest::Approx((middle.Size.X - WidthOf("I")) / 2));
    CHECK(middle.Size.X == doctest::Approx(WidthOf("long line")));
    // A line is 28 * 1.25 = 35 high. The spacing of 2 stretches only the step to the second line,
    // which makes 70 + 35 = 105.
    CHECK(Fonts::Set("a\nb", {.LineSpacing = 2}).Size.Y == doctest::Approx(28 * 1.25f * 3));
}

TEST_CASE("letters that a font lacks come from another") {
    TestEngine engine;
    TextBlock block = Fonts::Set("aЖ", {.Font = "Baloo2-ExtraBold"});
    REQUIRE(block.Glyphs.size() == 2);
    CHECK(block.Glyphs[0].Face != block.Glyphs[1].Face);
    // Index 0 is the glyph that a font shows for letters it lacks.
    CHECK(block.Glyphs[1].Index != 0);
    CHECK(Fonts::Set("a", {.Font = "no such font"}).Glyphs[0].Face == block.Glyphs[0].Face);
}

TEST_CASE("letters look as their language wants them") {
    TestEngine engine;
    auto look = [](const char* text) {
        std::vector<std::pair<int, uint32_t>> glyphs;
        for (auto& glyph : Fonts::Set(text, {}).Glyphs) glyphs.emplace_back(glyph.Face, glyph.Index);
        return glyphs;
    };
    // 直 is one code point whose shape differs between Chinese and Japanese, so only the language
    // can choose it. The digit is glyph 2, after the space.
    auto english = look("直 5");
    Fonts::SetLanguage("zh-Hans");
    CHECK(look("直 5")[0] != english[0]);
    CHECK(look("直 5")[2] == english[2]);
    Fonts::SetLanguage("ru", "Nunito-Black");
    auto russian = look("Ж 5");
    CHECK(russian[0].first == russian[2].first);  // one font for all of a line
    Fonts::SetLanguage("en");
    CHECK(look("直 5") == english);
}
