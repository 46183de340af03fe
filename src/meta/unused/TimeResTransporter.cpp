/*
 * Prices a wait by the first table row whose span holds it.
 */
#include "meta/unused/TimeResTransporter.h"

#include <cmath>

#include "config/home_tables/HomeTables.h"
#include "config/home_tables/TableManager.h"

std::optional<ItemData> TimeResTransporter::ConvertTime(uint64_t milliseconds) {
    // Part seconds drop off: 90,500 ms is 1.5 minutes, which at base 10 and price 4 from minute 1
    // costs 12.
    float minutes = float(milliseconds / 1000) / 60;
    for (auto& row : TableManager::Instance().GetTable<TableTransport>()) {
        if (minutes < float(row->minTime) || minutes >= float(row->maxTime)) continue;
        return ItemData{row->resourceId, int(std::ceil(row->basePrice + row->price * (minutes - float(row->minTime))))};
    }
    return std::nullopt;
}
