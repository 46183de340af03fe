#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/content/Content.h"

// Texts of the test's own in front of the game's: texts["configs/home/sound"] = "[]". Paths in lower case; the test's
// engine comes first.
class TestTexts {
public:
    TestTexts() {
        Content::Instance().AddSource([texts = _texts](const std::string& path, std::string& bytes) {
            auto text = texts->find(path.substr(0, path.rfind('.')));
            if (text == texts->end() || !path.ends_with(".json")) return false;
            bytes = text->second;
            return true;
        });
    }
    std::string& operator[](const std::string& path) { return (*_texts)[path]; }

private:
    std::shared_ptr<std::map<std::string, std::string>> _texts = std::make_shared<std::map<std::string, std::string>>();
};
