#pragma once
#include <deque>
#include <string_view>

#include "engine/ui/Graphic.h"
#include "ui/unused/SubtitleBlock.h"

// Subtitles in numbered blocks, each ended by an empty line. What doesn't fit is skipped.
//   1
//   00:00:01,000 --> 00:00:03,500
//   Hello
class CGSubtitleParser {
public:
    explicit CGSubtitleParser(std::string_view text) : _blocks(Load(text)) {}
    static std::deque<SubtitleBlock> Load(std::string_view text);

    // For times that don't go back. Between two blocks, a blank one with the index 0; after the last, null.
    const SubtitleBlock* GetForTime(float seconds);

private:
    std::deque<SubtitleBlock> _blocks;
    SubtitleBlock _blank;
};

// Shows the intro's subtitles on two labels, each line fading into the next. A line may be the key of a text.
class CGSubtitleDisplayer {
public:
    static constexpr float FadeTime = 0.3f;
    static Routine Begin(Ref<Label> shown, Ref<Label> other);
};
