/*
 * Starts the whole game, then opens each window template for which a class is registered and
 * collects the errors logged meanwhile. A window whose template lacks a part shows up as text in
 * the faults, so one run reports them all.
 */
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "start/WholeGame.h"

// A window class that is found for a template, whatever the case of its path.
static const WindowClass* FindClass(const std::string& path) {
    std::string name = path.substr(path.rfind('/') + 1) + "controller";
    const WindowClass* byName = nullptr;
    for (auto& row : Registered<WindowClass>::All()) {
        std::string known = LowerCase(row.Name);
        // A match of the whole path wins at once, while a match of the last part plus "controller"
        // is only kept in case no better one follows.
        if (known == path) return &row;
        if (known == name) byName = &row;
    }
    return byName;
}

TEST_CASE("every window has the parts that its class asks for") {
    TestFolder folder;
    WholeGame game(folder, [] { Preferences::Instance().SetInt("GDPR", 1); });
    REQUIRE(game.RunToHome());
    std::string faults;
    Log::SetSink([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) faults += "\n" + std::string(text);
    });
    int windows = 0;
    for (std::string path : Content::Instance().PathsOf(".xml")) {
        path = LowerCase(path);
        size_t folderEnd = path.find("ui/");
        if (folderEnd == path.npos || path == "uiroot") continue;
        // Keeps what follows the first "ui/", the form in which classes are looked up.
        path = path.substr(folderEnd + 3);
        const WindowClass* window = FindClass(path);
        if (!window) continue;  // a cell, or an effect
        auto opened = UIRoot::Instance().CreateWindow(path, UIWindowType::PopupTip, {window->Make});
        ++windows;
        if (opened) opened->Host().DestroyNow();
    }
    // The sink refers to the local string, so it has to go before the test ends.
    Log::SetSink(nullptr);
    // Without this the test would also pass if no template were found at all.
    CHECK(windows > 20);
    CHECK(faults == "");
}
