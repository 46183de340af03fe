#pragma once
#include "save/records/StorageCommon.h"
#include "save/records/StorageHome.h"
#include "save/records/StorageHotel.h"

// The roots of the save, for whoever runs after it has been read: Save::Hotel().MaxLevel. Asking earlier throws.
namespace Save {
StorageCommon& Common();
StorageHotel& Hotel();
StorageHome& Home();
}  // namespace Save
