#include "config/ConfigText.h"

#include "engine/content/Content.h"

NullableText LoadText(std::string_view path) {
    std::string text;
    for (const char* ending : {".json", ".txt"}) {
        if (Content::Instance().Read(std::string(path) + ending, text)) return text;
    }
    return nullptr;
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower) {
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    }
    return lower;
}
