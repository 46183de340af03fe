#pragma once
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

class Guest;

// Gives guests their looks and their voices.
class GuestManager : public Singleton<GuestManager> {
public:
    // Answered by the guests that the player has collected: they come along with a group's own.
    Hook<std::vector<std::string>(int mapId, int groupId)> CustomAvatars{
        [](int, int) { return std::vector<std::string>(); }};

    // Both are empty when the group has none. Without duplicates: one that isn't in the hotel yet, if there is one.
    static std::string GetGuestAvatar(int groupId, bool removeDuplicate);
    static std::string GetViechleAvtar(int groupId);

    static void PlayHappyLeaveSound(const std::string& avatarName);
    static void PlaySighSound(const std::string& avatarName);
    static void SetSkiGuestColor(Guest& guest);
};
