#include "guide/unused/CGSubtitles.h"

#include <cstdio>

#include "config/ConfigText.h"
#include "engine/data/Text.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"
#include "ui/texts/LocalizationManager.h"

static std::vector<std::string> LinesOf(std::string_view text) {
    std::vector<std::string> lines(1);
    for (size_t at = 0; at < text.size(); ++at) {
        if (text.substr(at, 2) == "\r\n") continue;
        if (text[at] == '\r' || text[at] == '\n') {
            lines.emplace_back();
        } else {
            lines.back() += text[at];
        }
    }
    return lines;
}

// "00:01:02,500"
static std::optional<double> ReadTime(std::string text) {
    std::ranges::replace(text, ',', '.');
    unsigned hours, minutes;
    int secondsAt = 0;
    if (std::sscanf(text.c_str(), "%5u:%2u:%n", &hours, &minutes, &secondsAt) != 2 || secondsAt == 0)
        return std::nullopt;
    auto seconds = ToNumber<double>(Trim(text.substr(size_t(secondsAt))));
    return seconds ? std::optional(hours * 3600. + minutes * 60. + *seconds) : std::nullopt;
}

static std::optional<SubtitleBlock> ReadTimes(int index, const std::string& line) {
    constexpr std::string_view Arrow = "-->";
    size_t arrow = line.find(Arrow);
    if (arrow == line.npos) return std::nullopt;
    auto from = ReadTime(line.substr(0, arrow)), to = ReadTime(line.substr(arrow + Arrow.size()));
    return from && to ? std::optional(SubtitleBlock(index, *from, *to, "")) : std::nullopt;
}

std::deque<SubtitleBlock> CGSubtitleParser::Load(std::string_view text) {
    std::deque<SubtitleBlock> blocks;
    std::optional<int> index;
    std::optional<SubtitleBlock> block;
    std::vector<std::string> lines = LinesOf(text);
    for (const std::string& line : lines) {
        if (!index) {
            index = ToNumber<int>(Trim(line));
        } else if (!block) {
            block = ReadTimes(*index, line);
        } else {
            block->Text += (block->Text.empty() ? "" : "\r\n") + line;
            if (!line.empty() && &line != &lines.back()) continue;
            blocks.push_back(*std::exchange(block, std::nullopt));
            index.reset();
        }
    }
    return blocks;
}

const SubtitleBlock* CGSubtitleParser::GetForTime(float seconds) {
    if (!_blocks.empty() && _blocks.front().To <= double(seconds)) _blocks.pop_front();
    if (_blocks.empty()) return nullptr;
    return double(seconds) < _blocks.front().From ? &_blank : &_blocks.front();
}

static Tween FadeOut(Label& label) {
    return Tween::Fade(label, 0, CGSubtitleDisplayer::FadeTime).SetEase(Ease::OutSine);
}

Routine CGSubtitleDisplayer::Begin(Ref<Label> shown, Ref<Label> other) {
    for (const Ref<Label>& label : {shown, other}) {
        label->SetText("");
        label->SetAlpha(0);
        label->Host().SetActive(true);
    }
    CGSubtitleParser parser(LoadText("CG/CGSubtitle"));
    float start = Clock::Instance().Time();
    std::optional<double> shownUntil;  // tells the blocks apart
    while (const SubtitleBlock* block = parser.GetForTime(Clock::Instance().Time() - start)) {
        if (std::exchange(shownUntil, block->To) != block->To) {
            std::swap(shown, other);
            std::string line(Trim(block->Text));
            shown->SetText(line.empty() ? "" : Localized(line));
            FadeOut(*other);
            co_await Seconds(FadeTime / 3);
            co_await Tween::Fade(*shown, 1, FadeTime).SetEase(Ease::InSine).Ended();
        }
        co_await NextFrame();
    }
    co_await FadeOut(*shown).Ended();
    for (const Ref<Label>& label : {shown, other}) label->Host().SetActive(false);
}
