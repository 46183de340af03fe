#pragma once
#include <set>
#include <string>
#include <vector>

#include "save/StorageContainers.h"

// For records of what comes in rounds, which would else fill the save: all go but the last two, and those in use. The
// one before the last stays for a server that takes a round back for a while, and for a payment that comes late.
template <class T>
void KeepLastRounds(StorageDictionary<std::string, T>& records, const std::set<std::string>& inUse) {
    constexpr size_t Kept = 2;
    const std::vector<std::string> oldestFirst = records.Keys();
    for (size_t i = 0; i + Kept < oldestFirst.size(); ++i) {
        if (!inUse.contains(oldestFirst[i])) records.Remove(oldestFirst[i]);
    }
}
