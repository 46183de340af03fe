#pragma once
#include "debug/inspector/TypeInfo.h"

class StorageBase;

namespace DataInspector {

// A record of the save, by the fields that it lists. What is edited in it is saved like any other change.
Boxed BoxSaved(StorageBase& record);

}  // namespace DataInspector
