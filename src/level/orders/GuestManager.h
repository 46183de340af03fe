#pragma once
#include <string>

class Guest;

// Gives guests their looks and their voices.
class GuestManager {
public:
    // Both are empty when the group has none. Without duplicates: one that isn't in the hotel yet, if there is one.
    static std::string GetGuestAvatar(int groupId, bool removeDuplicate);
    static std::string GetViechleAvtar(int groupId);

    static void PlayHappyLeaveSound(const std::string& avatarName);
    static void PlaySighSound(const std::string& avatarName);
    static void SetSkiGuestColor(Guest& guest);
};
