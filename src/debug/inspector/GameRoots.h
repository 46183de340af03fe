#pragma once
#include <string>

namespace DataInspector {

class Inspector;

// Draws where the inspector begins: its own options, the static members of the type with that name (which can be
// edited), the rooms, the quality settings and the windows.
void InspectGame(Inspector& inspector, std::string& typeName);

}  // namespace DataInspector
