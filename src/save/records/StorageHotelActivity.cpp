#include "save/records/StorageHotelActivity.h"

StorageHotelActivity::StorageHotelActivity() noexcept = default;
StorageHotelActivity::~StorageHotelActivity() = default;
