#pragma once
#include <string_view>
#include "engine/core/Delegate.h"

// The order in which all features start. One that fails doesn't hold up the others.
class StartList {
public:
    static void LoadTablesAndModels(const Action& onProgress);  // once, unless all is to be loaded anew
    static void PrepareHome();                                  // each time before the game goes there
    static void PrepareAnyScene();
    static void AskForNews();

    static bool Has(std::string_view step);  // one that isn't in it never runs
};
