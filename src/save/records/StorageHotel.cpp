/*
 * Keeps the construction and destruction of the hotel record's many members here.
 */
#include "save/records/StorageHotel.h"

StorageHotel::StorageHotel() noexcept = default;
StorageHotel::~StorageHotel() = default;
