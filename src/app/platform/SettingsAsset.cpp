#include "app/platform/SettingsAsset.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"

std::string ReadSettingsText(const char* path) {
    std::string text;
    if (!Content::Instance().Read(std::string(path) + ".json", text)) {
        Log::Warning(std::string("no settings ") + path + ": the standard ones hold");
    }
    return text;
}
