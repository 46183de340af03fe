#pragma once
#include <string>

// What is said in a film from one second to another. For the intro.
struct SubtitleBlock {
    SubtitleBlock() = default;
    SubtitleBlock(int index, double from, double to, std::string text)
        : Index(index), Length(to - from), From(from), To(to), Text(std::move(text)) {}

    int Index = 0;
    double Length = 0, From = 0, To = 0;
    std::string Text;
};
