#pragma once
#include <string>

#include "app/core/Registered.h"
#include "engine/core/Delegate.h"

// What a feature does once while the game loads: it reads its tables, takes up its part of the save, begins to listen.
// One line in the feature's own file, under the name that the list in start/loading/StartList.cpp has for it:
//   static const Registered<StartStep> NAMELESS{{"Store.Model", [] { Store::Model::Instance().Init(); }}};
struct StartStep {
    std::string Name;
    Action Run;
};
