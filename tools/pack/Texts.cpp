#include "Texts.h"

#include <algorithm>
#include <set>
#include <sstream>

#include "pictures/Picture.h"

namespace fs = std::filesystem;

static const std::string s_languages[] = {"en",  "fr", "de", "pt", "jp", "kr", "zh",
                                          "zht", "es", "it", "id", "ru", "th", "nl"};

namespace {
struct Entry {
    std::string Key;
    std::map<std::string, std::string> Texts;  // by language
};
}  // namespace

// The values that a text shows, such as "{0}", in the order of their numbers.
static std::set<std::string> ValuesOf(const std::string& text) {
    std::set<std::string> values;
    for (size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
        if (at + 1 < text.size() && std::isdigit(static_cast<unsigned char>(text[at + 1]))) {
            values.insert(text.substr(at, 2));
        }
    }
    return values;
}

static std::string Unescape(std::string_view written) {
    std::string text;
    for (size_t i = 0; i < written.size(); ++i) {
        if (written[i] == '\\' && i + 1 < written.size()) {
            ++i;
            text += written[i] == 'n' ? '\n' : written[i] == 's' ? ' ' : written[i];
        } else {
            text += written[i];
        }
    }
    return text;
}

static std::vector<Entry> ReadTexts(const fs::path& source, std::set<std::string>& known) {
    std::vector<Entry> entries;
    std::istringstream lines(ReadWhole(source));
    std::string line;
    int number = 0;
    auto refuse = [&](const std::string& fault) {
        throw std::runtime_error(source.string() + ':' + std::to_string(number) + ": " + fault);
    };
    while (std::getline(lines, line)) {
        ++number;
        while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.pop_back();
        if (line.empty() || line[0] == '#') continue;
        if (line[0] != ' ') {
            if (line.find(' ') != line.npos) refuse("a key has no blanks in it");
            if (!known.insert(line).second) refuse("there is another " + line);
            entries.push_back({line, {}});
            continue;
        }
        std::string language;
        std::istringstream words(line);
        words >> language >> std::ws;
        std::string text;
        std::getline(words, text);
        if (std::ranges::find(s_languages, language) == std::end(s_languages))
            refuse("no language is called " + language);
        if (entries.empty()) refuse("this text has no key");
        auto& texts = entries.back().Texts;
        if (language != "en" && !texts.contains("en")) refuse("English comes first");
        if (!texts.emplace(language, Unescape(text)).second) refuse("there is another text in this language");
        if (ValuesOf(texts["en"]) != ValuesOf(text)) refuse("the values differ from those of the English text");
    }
    for (const Entry& entry : entries) {
        if (entry.Texts.empty()) refuse(entry.Key + " has no text");
    }
    return entries;
}

static std::string Quote(const std::string& text) {
    std::string quoted = "\"";
    for (char c : text) {
        if (c == '"' || c == '\\') quoted += '\\';
        quoted += c == '\n' ? "\\n" : std::string(1, c);
    }
    return quoted + '"';
}

static void WriteTable(const std::vector<Entry>& entries, const std::string& language, const fs::path& file) {
    std::string table = "[";
    for (const Entry& entry : entries) {
        auto text = entry.Texts.find(language);
        if (text == entry.Texts.end()) text = entry.Texts.find("en");
        table += table.size() > 1 ? ",\n" : "\n";
        table += "{\"Key\":" + Quote(entry.Key) + ",\"Value\":" + Quote(text->second) + '}';
    }
    table += "\n]\n";
    if (!fs::exists(file) || ReadWhole(file) != table) WriteWhole(file, table);
}

std::map<std::string, fs::path> WriteTexts(const std::vector<fs::path>& sources, const fs::path& to) {
    std::map<std::string, fs::path> tables;
    if (sources.empty()) return tables;
    std::vector<Entry> loading, all;
    std::set<std::string> known;
    for (const fs::path& source : sources) {
        auto entries = ReadTexts(source, known);
        auto& table = source.stem() == "loading" ? loading : all;
        std::ranges::move(entries, std::back_inserter(table));
    }
    for (const std::string& language : s_languages) {
        std::string early = "Export/Configs/LocaleConfig/locale_loading_" + language + ".json";
        std::string late = "Configs/LocaleConfig/locale_" + language + ".json";
        WriteTable(loading, language, tables[early] = to / early);
        WriteTable(all, language, tables[late] = to / late);
    }
    return tables;
}
