// A plain stand-in until texts are set with real fonts; this file goes with them.
#include "engine/draw/Font.h"

void TextBlock::Paint(Painter&, Vec2, const Color&) const {}

TextBlock Fonts::Set(std::string_view text, const TextStyle& style, float width, Align, bool) {
    TextBlock block;
    block.Style = style;
    block.LineWidths.push_back(0);
    for (char c : text) {
        float step = c == '\n' ? 0 : style.Size / 2;
        if (c == '\n' || (width > 0 && block.LineWidths.back() + step > width)) block.LineWidths.push_back(0);
        block.LineWidths.back() += step;
    }
    for (float line : block.LineWidths) block.Size.X = std::max(block.Size.X, line);
    block.Size.Y = float(block.LineWidths.size()) * style.Size;
    return block;
}
