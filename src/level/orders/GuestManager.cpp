/*
 * Picks avatars, vehicles, voices and ski outfits for guests from the config tables. A group's
 * avatars are joined by those that CustomAvatars supplies, and can be narrowed to ones not yet
 * worn in the running level. Gaps in a group are logged and give an empty string, while a missing
 * voice or outfit is passed over silently.
 */
#include "level/orders/GuestManager.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/AnyOf.h"
#include "engine/data/Text.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/run/HotelLevelCollection.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

static void LogLackOfGroup(int groupId, const char* what) {
    Ferrunkit::DebugUtil::LogError("配置表错误：MapId={0},GroupId={1} {2} Is Null", ClientMgr::Instance().CurMapId(),
                                   groupId, what);
}

static Row<GuestGroupConfig> GroupOfGuests(int groupId) {
    auto group = HotelConfigManager::Instance().GetGuestGroupConfigById(groupId);
    if (!group) LogLackOfGroup(groupId, "GuestGroupConfig");
    return group;
}

// Without a running level nobody counts as present, so no avatar is a duplicate.
static bool IsInHotel(const std::string& avatar) {
    auto level = ClientMgr::Instance().LevelCollection;
    auto wearsIt = [&](const Ref<Guest>& guest) { return guest && guest->AvatarName == avatar; };
    return level && std::ranges::any_of(level->CurrentGuestList, wearsIt);
}

std::string GuestManager::GetGuestAvatar(int groupId, bool removeDuplicate) {
    auto group = GroupOfGuests(groupId);
    if (!group) return "";
    std::vector<std::string> avatars = Instance().CustomAvatars(ClientMgr::Instance().CurMapId(), groupId);
    // The debug switch leaves out the group's own avatars, but just when there are custom ones to
    // use instead.
    if (avatars.empty() || !ClientMgr::Instance().Debug_OnlyCreateCustomGuestAvatar) {
        avatars.insert(avatars.begin(), group->AvatarGroup.begin(), group->AvatarGroup.end());
    }
    // Erases only if at least one would be left. With a and b in the hotel, {a, b, c} shrinks to
    // {c}; with c there too, all three stay and a repeat is accepted.
    if (removeDuplicate && !std::ranges::all_of(avatars, IsInHotel)) std::erase_if(avatars, IsInHotel);
    if (!avatars.empty()) return AnyOf(avatars);
    LogLackOfGroup(groupId, "GuestGroupConfig AvatarGroup");
    return "";
}

std::string GuestManager::GetViechleAvtar(int groupId) {
    auto group = GroupOfGuests(groupId);
    if (!group) return "";
    if (!group->Viechles.empty()) return AnyOf(group->Viechles);
    LogLackOfGroup(groupId, "GuestGroupConfig Viechles");
    return "";
}

static Row<CharacterSoundConfig> VoiceOf(const std::string& avatarName) {
    // The name is lowered for the lookup, so the table's keys have to be in lower case.
    return HotelConfigManager::Instance().CharacterSoundConfigMap.Get(LowerCase(avatarName));
}

void GuestManager::PlayHappyLeaveSound(const std::string& avatarName) {
    if (auto voice = VoiceOf(avatarName)) AudioManager::PlaySound(voice->HappySound);
}

void GuestManager::PlaySighSound(const std::string& avatarName) {
    if (auto voice = VoiceOf(avatarName)) AudioManager::PlaySound(voice->AngrySound);
}

void GuestManager::SetSkiGuestColor(Guest& guest) {
    auto looks = HotelConfigManager::Instance().SkiGuestColors.Where(
        [&](const SkiGuestColor& look) { return look.NpcName == guest.AvatarName; });
    if (looks.empty() || !guest.ossaController) return;
    auto look = AnyOf(looks);
    guest.ossaController->SetSkin(look->SkinName);
    // Prefixes and colours pair up by index, and the longer list's surplus is ignored. Colours are
    // stored without the leading #; one that can't be read leaves its slots as the skin has them.
    for (size_t i = 0; i < std::min(look->SlotPrefix.size(), look->SlotColor.size()); ++i) {
        auto color = ToColor("#" + look->SlotColor[i]);
        if (color) guest.ossaController->SetSlotColorWithSlotPrefix(look->SlotPrefix[i], *color);
    }
}
