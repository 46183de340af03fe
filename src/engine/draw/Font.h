#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"

class Painter;

// How a text is to look. Tags within it change size and colour: <color=#ff8800>, <size=30>, <b>.
struct TextStyle {
    std::string Font = "";  // the name of a file in content/fonts; none: the game's standard font
    float Size = 28;
    Color Tint;
    Color OutlineColor{0, 0, 0, 0};
    float Outline = 0;  // in units
    Vec2 Shadow;        // of the outline's colour
    float LineSpacing = 1;
    float LetterSpacing = 0;
};

enum class Align { Left, Center, Right };
enum class VerticalAlign { Top, Middle, Bottom };

// A text set into lines. Its measures are the same headless as on screen and at any scale; its glyphs are drawn at the
// screen's own resolution.
struct TextBlock {
    struct Glyph {
        uint32_t Index = 0;  // within its font
        int Face = 0;        // the font it comes from
        float Size = 0;
        Vec2 Pen;  // on its baseline, from the block's top left, y down
        Color Tint;
        bool OwnColor = false;  // by a tag: the text's colour doesn't change it
        bool Bold = false;
    };
    std::vector<Glyph> Glyphs;
    std::vector<float> LineWidths;
    Vec2 Size;
    TextStyle Style;

    // In the node's units, y up. Of its glyphs it may draw a part only, from the first on.
    void Paint(Painter& painter, Vec2 topLeft, const Color& tint = {}, float part = 1) const;
};

// Sets texts. A glyph that a font lacks comes from others, so that names in any script can be read.
class Fonts {
public:
    // A width wraps the lines, 0 doesn't; they are aligned to the longest.
    static TextBlock Set(std::string_view text, const TextStyle& style, float width = 0, Align align = Align::Left,
                         bool richText = true);

    // Some letters look different in each language, by a tag such as "zh-Hans"; and one may have a font of its own in
    // place of the standard one. Texts that are set already stay as they are.
    static void SetLanguage(const std::string& tag, const std::string& font = "");
};
