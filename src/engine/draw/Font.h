#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Sprite.h"

// How a text is to look. Tags within it change size and colour: <color=#ff8800>, <size=30>, <b>.
struct TextStyle {
    std::string Font = "";  // by name; none: the game's standard font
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
        char32_t Code = 0;
        int Face = 0;  // the font it comes from
        float Size = 0;
        Vec2 Pen;         // on its baseline, from the block's top left, y down
        float Width = 0;  // up to the next one
        Color Tint;
    };
    std::vector<Glyph> Glyphs;
    std::vector<float> LineWidths;
    Vec2 Size;
    TextStyle Style;

    void Paint(class Painter& painter, Vec2 topLeft, const Color& tint = {}) const;  // in the node's units, y up
};

// Fonts by name. A glyph that one lacks comes from the fall-backs, so that names in any script can be read.
class Fonts {
public:
    static void Add(const std::string& name, const std::string& file);
    static void AddFallback(const std::string& file);
    static TextBlock Set(std::string_view text, const TextStyle& style, float width = 0, Align align = Align::Left,
                         bool richText = true);  // width 0: no wrapping
};
