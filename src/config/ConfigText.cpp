#include "config/ConfigText.h"

#include <unordered_map>

#include "engine/data/Files.h"

// Where the texts lie, by their paths in lower case and without ending.
struct TextIndex : Singleton<TextIndex> {
    std::unordered_map<std::string, std::string> Files;
};

NullableText LoadText(std::string_view path) {
    auto& files = TextIndex::Instance().Files;
    std::string key = LowerCase(path);
    if (!files.count(key)) {
        for (auto& name : Files::List(Folder::Content)) {
            size_t ending = name.rfind('.');
            if (name.substr(ending + 1) == "json" || name.substr(ending + 1) == "txt") {
                files[LowerCase(name.substr(0, ending))] = name;
            }
        }
    }
    std::string text;
    auto file = files.find(key);
    if (file == files.end() || Files::Read(Folder::Content, file->second, text) != FileResult::Done) return nullptr;
    return text;
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) {
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
    return lower;
}
