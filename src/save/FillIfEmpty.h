#pragma once
#include <string>

#include "save/StorageBase.h"

// For a text of the save where the first that is known holds for good.
inline void FillIfEmpty(Saved<std::string>& field, const std::string& value) {
    if (field->empty()) field = value;
}
