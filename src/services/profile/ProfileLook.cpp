/*
 * Turns the configured portraits and frames into one common form, and works out whether the player
 * has earned one and what to tell them about it. Both answers branch on UnlockType, which also
 * decides what UnlockParam means: a count, a room node, a map or a level.
 */
#include "services/profile/ProfileLook.h"

#include "config/core/HotelConfigManager.h"
#include "config/world/WorldConfigModel.h"
#include "meta/rooms/RoomManager.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelMapModel.h"
#include "player/wallet/HotelItemModel.h"
#include "services/profile/UserProfileModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"

// One template serves both tables, so their rows must share these column names. The values are
// matched by position to the fields of ProfileLook, and the enums are cast from the table without
// a check.
static std::vector<ProfileLook> LooksOf(LookKind kind, const auto& table) {
    std::vector<ProfileLook> looks;
    for (const auto& row : table) {
        looks.push_back({kind, row->Id, row->ItemId, row->UnlockTip, PortraitUnlockType(row->UnlockType),
                         UserBehaviourType(row->UnlockBehaviourType), row->UnlockParam, row->SortOrder});
    }
    return looks;
}

std::vector<ProfileLook> ProfileLook::All(LookKind kind) {
    const HotelConfigManager& tables = HotelConfigManager::Instance();
    if (kind == LookKind::Portrait) return LooksOf(kind, tables.PortaitConfigList);
    return LooksOf(kind, tables.PortraitFrameConfigList);
}

std::string ProfileLook::RedPointKey(LookKind kind, int id) {
    using namespace Tamberlo::RedPointKeys;
    // Each kind has its own prefix, since the ids come from separate tables.
    return (kind == LookKind::Portrait ? UserPortrait_ReminderPrefix : UserFrame_ReminderPrefix) + std::to_string(id);
}

static int CountOf(UserBehaviourType type) {
    return UserProfileModel::Instance().BehaviourModel().GetBehaciourCnt(type);
}

bool ProfileLook::IsEarned() const {
    using enum PortraitUnlockType;
    switch (UnlockType) {
        case None: return true;
        // Reaching the count is enough: with UnlockParam 10, the tenth action earns it.
        case UserBehaviour: return CountOf(UnlockBehaviourType) >= UnlockParam;
        case DecoNodeUnlock: return Gameplay::RoomManager::Instance().IsNodeUnlock(UnlockParam);
        case MapUnlock: return HotelMapModel::Instance().IsUnlock(UnlockParam);
        case LevelUnlock: return HotelUtils::IsPassLevel(UnlockParam);
        // Owning the item decides here, and UnlockParam is not used.
        case CustomUnlock: return HotelItemModel::Instance().ItemNumber(ItemId) > 0;
    }
    // Reached when the table holds a type outside the enum; such a look stays unearned.
    return false;
}

// An unknown map gives an empty name, so the tip can still be built.
static std::string NameOfMap(int mapId) {
    auto map = WorldConfigModel::GetConfigMap(mapId);
    return map ? Localized(map->MapName) : "";
}

std::string ProfileLook::HowToEarn() const {
    using enum PortraitUnlockType;
    if (UnlockTip.empty()) return "";
    switch (UnlockType) {
        // The tip gets the progress and the goal, such as 3 and 10.
        case UserBehaviour: return Localized(UnlockTip, CountOf(UnlockBehaviourType), UnlockParam);
        case MapUnlock: return Localized(UnlockTip, NameOfMap(UnlockParam));
        case LevelUnlock:
            // The level id is split into its map's name and its index for the tip.
            return Localized(UnlockTip, NameOfMap(CommonUtils::GetMapIdByLevelId(UnlockParam)),
                             CommonUtils::GetLevelIndex(UnlockParam));
        case None:
        case DecoNodeUnlock:
        case CustomUnlock: return Localized(UnlockTip);
    }
    return "";
}
