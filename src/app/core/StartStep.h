#pragma once
#include <string_view>

#include "app/core/Registered.h"

// What a feature does once while the game loads: it reads its tables, takes up its part of the save, begins to listen.
// One line in the feature's own file, under the name that the list in app/loading/StartList.cpp has for it:
//   static const Registered<StartStep> s_start{{"Store.Model", [] { Store::Model::Instance().Init(); }}};
struct StartStep {
    std::string_view Name;
    void (*Run)();
};
