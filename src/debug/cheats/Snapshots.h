#pragma once
#include <string>
#include <vector>

// The whole save as it once was.
struct StorageSnapshot {
    std::string name, createTime, data;
    bool valid() const { return !name.empty() && !data.empty(); }
};

// Saves that a developer has put aside. They lie among the preferences, and outlive a reset.
namespace Snapshots {

StorageSnapshot GetStorageSnapshot(const std::string& name);  // one that is missing or damaged isn't valid
std::vector<StorageSnapshot> GetStorageSnapshots();           // the oldest first
void CreateStorageSnapshot(std::string name);                 // "": named after the time
void DeleteStorageSnapshot(const std::string& name);          // "": all

// The game starts anew from that snapshot, or without a name as a new player's. A damaged one is refused.
void ResetStorage(const std::string& name = "");

}  // namespace Snapshots
