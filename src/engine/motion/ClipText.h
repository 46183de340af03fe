#pragma once
#include "engine/motion/Clip.h"

// A text that says one thing a line, in words: clips, figures and scores are written so. Words with blanks stand in
// quotes; lines that begin with # are remarks. Whatever can't be read throws and becomes the text's error.
struct TextLine {
    std::vector<std::string> Words;

    bool Has(size_t index) const { return index < Words.size(); }
    const std::string& Word(size_t index) const;
    float Number(size_t index) const;
};
bool ReadLines(std::string_view text, std::string* error, const std::function<void(const TextLine&)>& read);

float ReadNumber(std::string_view word);
float ReadSeconds(std::string_view word);  // 0.3s
Color ReadColor(std::string_view word);    // #rrggbb or #rrggbbaa

// Lines of keys: "child scale 0: 0.6  0.2: 1.1 out-back".
bool IsTrack(const TextLine& line);
ClipTrack ReadTrack(const TextLine& line, float length);
