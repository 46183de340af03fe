/*
 * Cuts text into words line by line and turns words into numbers, colours and animation tracks.
 * ReadLines splits each line and hands it to the caller's function, which can use IsTrack to spot
 * a line of keys and ReadTrack to build a ClipTrack from it. The readers throw on bad input;
 * ReadLines catches that and puts the line number in front, so a reader called outside it needs a
 * catch of its own.
 */
#include "engine/motion/ClipText.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/data/Text.h"

// --- Lines ----------------------------------------------------------------------------------------------------------

const std::string& TextLine::Word(size_t index) const {
    // The message names the last word that is there, so Words must not be empty; ReadLines passes
    // on no line without words.
    if (!Has(index)) throw std::runtime_error("something is missing after " + Words.back());
    return Words[index];
}

float TextLine::Number(size_t index) const { return ReadNumber(Word(index)); }

static TextLine SplitWords(std::string_view line) {
    TextLine words;
    size_t at = 0;
    while ((at = line.find_first_not_of(" \t\r", at)) != line.npos) {
        bool quoted = line[at] == '"';
        // A quotation mark counts only where a word begins. Then at steps past it and the word
        // runs to the next mark, blanks included; "" gives an empty word.
        size_t end = quoted ? line.find('"', ++at) : line.find_first_of(" \t\r", at);
        if (quoted && end == line.npos) throw std::runtime_error("a quotation mark is missing");
        words.Words.emplace_back(line.substr(at, end - at));
        if (end == line.npos) break;
        at = end + 1;
    }
    return words;
}

bool ReadLines(std::string_view text, std::string* error, const std::function<void(const TextLine&)>& read) {
    for (int number = 1; !text.empty(); ++number) {
        size_t end = std::min(text.find('\n'), text.size());
        try {
            TextLine line = SplitWords(text.substr(0, end));
            if (!line.Words.empty() && !line.Words[0].starts_with('#')) read(line);
        } catch (const std::exception& e) {
            // Reading ends at the first bad line, but what read did with earlier lines stays done.
            if (error) *error = "line " + std::to_string(number) + ": " + e.what();
            return false;
        }
        // The last line may lack a line break; end is then the text's size, and the min keeps
        // remove_prefix within it.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return true;
}

// --- Values ---------------------------------------------------------------------------------------------------------

float ReadNumber(std::string_view word) {
    if (auto number = ToNumber<float>(word)) return *number;
    throw std::runtime_error(std::string(word) + " is no number");
}

float ReadSeconds(std::string_view word) {
    if (!word.ends_with('s')) throw std::runtime_error(std::string(word) + " is no length such as 0.3s");
    return ReadNumber(word.substr(0, word.size() - 1));
}

Color ReadColor(std::string_view word) {
    if (auto color = ToColor(word)) return *color;
    throw std::runtime_error(std::string(word) + " is no colour such as #ff8800");
}

static std::optional<Ease> FindEase(std::string_view word) {
    static const std::string_view kinds[] = {"sine", "quad", "cubic", "quart", "expo", "circ", "back"};
    static const std::string_view ways[] = {"in-", "out-", "in-out-"};
    if (word == "linear") return Ease::Linear;
    for (size_t kind = 0; kind < std::size(kinds); ++kind) {
        for (size_t way = 0; way < std::size(ways); ++way) {
            // Ease must list its values in this order, from 1 on, three ways to a kind: out-back
            // is kind 6, way 1, so 1 + 18 + 1 = 20.
            if (word == std::string(ways[way]) + std::string(kinds[kind])) return Ease(1 + kind * 3 + way);
        }
    }
    return std::nullopt;
}

// --- Tracks ---------------------------------------------------------------------------------------------------------

static std::optional<ClipTrack::What> FindWhat(std::string_view word) {
    static const std::string_view names[] = {"at", "size", "scale", "angle", "alpha", "tint", "on", "sprite"};
    auto found = std::ranges::find(names, word);
    if (found == std::end(names)) return std::nullopt;
    // The place in names becomes the enum's value, so both must keep the same order.
    return ClipTrack::What(found - names);
}

bool IsTrack(const TextLine& line) { return line.Has(1) && FindWhat(line.Words[1]); }

static void ReadValue(ClipTrack::Key& key, ClipTrack::What what, const std::vector<std::string>& words) {
    using What = ClipTrack::What;
    bool isPair = what == What::Position || what == What::Size;
    // Scale takes one number or two; with one, words.back() below is words[0] again, so 1.1 counts
    // for both axes. An empty list fails here too, which keeps words[0] valid.
    if (words.size() != (isPair ? 2 : 1) && !(what == What::Scale && words.size() == 2)) {
        throw std::runtime_error(isPair ? "a key needs two numbers" : "a key needs one value");
    }
    switch (what) {
        case What::Picture: key.Name = words[0]; break;
        case What::Tint: key.Value = ReadColor(words[0]); break;
        case What::Active:
            if (words[0] != "yes" && words[0] != "no") throw std::runtime_error("on is yes or no");
            key.Value.R = words[0] == "yes";
            break;
        default: key.Value.R = ReadNumber(words[0]); key.Value.G = ReadNumber(words.back());
    }
}

ClipTrack ReadTrack(const TextLine& line, float length) {
    ClipTrack track;
    if (line.Words[0] != ".") track.Child = line.Words[0];
    // FindWhat's result is used unchecked, so the line must be one that IsTrack accepts.
    track.Value = *FindWhat(line.Words[1]);
    size_t next = 2;
    if (!line.Word(next).ends_with(':')) throw std::runtime_error("a key begins with its time, such as 0.5:");
    while (line.Has(next)) {
        ClipTrack::Key key;
        std::string_view time = line.Words[next++];
        key.At = ReadNumber(time.substr(0, time.size() - 1));
        std::vector<std::string> value;
        while (line.Has(next) && !line.Words[next].ends_with(':')) value.push_back(line.Words[next++]);
        // A lone value is never taken for an ease, so a sprite may be called linear. In "1.1
        // out-back" the ease is taken off and one number is left.
        if (auto ease = value.size() > 1 ? FindEase(value.back()) : std::nullopt) {
            key.By = *ease;
            value.pop_back();
        }
        ReadValue(key, track.Value, value);
        if (key.At > length) throw std::runtime_error("a key comes after the end");
        // Two keys may share a time; only a step back is refused.
        if (!track.Keys.empty() && key.At < track.Keys.back().At) throw std::runtime_error("keys go back in time");
        track.Keys.push_back(std::move(key));
    }
    return track;
}
