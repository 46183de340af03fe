#pragma once
#include <string>

#include "engine/core/Singleton.h"
#include "engine/data/Fields.h"

std::string ReadSettingsText(const char* path);

// Values that are set when the game is built, in content/<Path>.json, and read at their first use.
//   struct Limits : SettingsAsset<Limits> {
//       static constexpr const char* Path = "Settings/Limits";
//       int MaxEnergy = 5;
//       FIELDS(Limits, MaxEnergy)
//   };
template <class T>
class SettingsAsset {
public:
    static T& Instance() { return Singleton<Loaded>::Instance().Values; }

private:
    struct Loaded {
        T Values;
        Loaded() { ReadFields(ReadSettingsText(T::Path), Values); }
    };
};
