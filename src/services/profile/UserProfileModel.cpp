/*
 * Keeps the player's nickname, portrait and frame in the save and unlocks looks to choose from.
 * Portraits and frames share their code: a LookKind picks the row of LookStores that names their
 * places in the save, their events and their task. A look comes in as a default, through an item
 * or by being earned, and each way ends in Unlock, which records it, sends the event and sets its
 * red point. Counting of behaviour runs only once the profile is open, started by Init or by
 * OpenProfile.
 */
#include "services/profile/UserProfileModel.h"

#include "app/buses/EventEnum.h"
#include "app/core/StartStep.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/ItemKind.h"
#include "save/Save.h"
#include "services/profile/heads/PlayerHead.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/tasks/TaskSystem.h"

namespace {

// What differs between portraits and frames.
struct LookStore {
    StorageDictionary<int, bool> StorageGameProfile::* Unlocked;
    Saved<int> StorageGameProfile::* Current;
    const char *UnlockEvent, *ChangeEvent, *Task;
};
// Indexed by the number of the LookKind, so the rows have to follow the order of that enum:
// Portrait is row 0, Frame is row 1.
constexpr LookStore LookStores[] = {
    {&StorageGameProfile::UnlockIconMap, &StorageGameProfile::CurIconId, EventEnum::UnlockPortrait,
     EventEnum::ChangePortrait, UserProfileModel::PortraitUnlockCheck},
    {&StorageGameProfile::UnlockFrameMap, &StorageGameProfile::CurFrameId, EventEnum::UnlockHeadFrame,
     EventEnum::ChangeHeadFrame, UserProfileModel::HeadFrameUnlockCheck},
};

StorageGameProfile& SavedProfile() { return Save::Hotel().GameProfileData; }
const LookStore& StoreOf(LookKind kind) { return LookStores[int(kind)]; }
StorageDictionary<int, bool>& UnlockedOf(LookKind kind) { return SavedProfile().*StoreOf(kind).Unlocked; }
Saved<int>& CurrentOf(LookKind kind) { return SavedProfile().*StoreOf(kind).Current; }

template <LookKind Kind>
void GrantLook(const ItemChange& change) {
    HotelItemModel::Instance().UnlockItem(change.ItemId, change.Reason);
    // The item's SubId is the id of the look. Passing false keeps Unlock from sending its own
    // analytics event for a look that came as an item.
    UserProfileModel::Instance().Unlock(Kind, change.Item->SubId, false);
}

template <LookKind Kind>
bool HasLook(int id) {
    return UnlockedOf(Kind).Has(id);
}

const Registered<ItemKeeper> NAMELESS{
    {eBoosterType::Portrait, &GrantLook<LookKind::Portrait>, nullptr, &HasLook<LookKind::Portrait>}};
const Registered<ItemKeeper> NAMELESS{
    {eBoosterType::PortraitFrame, &GrantLook<LookKind::Frame>, nullptr, &HasLook<LookKind::Frame>}};
const Registered<StartStep> NAMELESS{{UserProfileModel::TypeName, [] { UserProfileModel::Instance().Init(); }}};

}  // namespace

void UserProfileModel::Init() {
    constexpr int LowestNumber = 10000, NumbersEnd = 99999;
    // Init may run again on another save. Dropping the listeners first keeps a profile that isn't
    // open there from counting on with those of the last one.
    Dispose();
    _behaviour.Init(SavedProfile().BehaviourData);
    // Only a save without a name gets a made-up one, such as Boss#48213. It is stored, so the
    // player keeps it at the next start.
    if (GetNickName().empty()) {
        SetNickName(DefaultNamePrefix + std::to_string(Random::Instance().Range(LowestNumber, NumbersEnd)));
    }
    if (IsProfileUnlocked()) _behaviour.StartListenBehaviour();
    TryUnlockPortraitModel();
    TaskSystem::Model::Instance().RegiterTaskNode(*this);
}

std::vector<TaskSystem::TaskEntity> UserProfileModel::FillTasks() {
    std::vector<TaskSystem::TaskEntity> tasks;
    for (LookKind kind : {Portrait, Frame}) {
        // Asking has an effect: UnlockEarned unlocks what has been earned and opens the chest.
        // ChecksAtHome is therefore tested first, so that false leaves all of it locked. The task
        // is completed by the callback that UnlockEarned hands to the chest.
        auto hasNew = [=, this] { return ChecksAtHome && UnlockEarned(kind); };
        tasks.push_back({StoreOf(kind).Task, {this, hasNew}, &TaskSystem::AlreadyShown});
    }
    return tasks;
}

std::string UserProfileModel::GetNickName() const { return SavedProfile().NickName; }

void UserProfileModel::SetNickName(const std::string& nickName) {
    if (nickName.empty()) return;
    SavedProfile().NickName = nickName;
    CommonEvent::DispatchEvent(EventEnum::ChangeNickName, nickName);
}

bool UserProfileModel::IsProfileUnlocked() const { return SavedProfile().PortraitUnlock; }

bool UserProfileModel::TryUnlockPortraitModel() {
    if (IsProfileUnlocked()) {
        if (Current(Frame) == 0) GrantDefaults(Frame);  // a save from before there were frames
        return false;
    }
    OpenProfile();
    ZovuzAD::SendGameEvent("GAME_EVENT_PROFILE_UNLOCK");
    return true;
}

void UserProfileModel::OpenProfile() {
    // Does nothing when the listeners are there already, so the cheat can call this on an open
    // profile too.
    _behaviour.StartListenBehaviour();
    SavedProfile().PortraitUnlock = true;
    GrantDefaults(Portrait);
    GrantDefaults(Frame);
}

void UserProfileModel::GrantDefaults(LookKind kind) {
    for (const ProfileLook& look : ProfileLook::All(kind)) {
        if (look.UnlockType == PortraitUnlockType::None) Unlock(kind, look.Id, true);
        // An id of 0 means that nothing is chosen yet. The first unlocked look in the table's
        // order is taken, and later ones find the id set. It comes after the unlock above, so a
        // default look can be chosen in the same pass.
        if (Current(kind) == 0 && IsUnlocked(kind, look.Id)) Choose(kind, look.Id);
    }
}

void UserProfileModel::Reset(LookKind kind) {
    UnlockedOf(kind).Clear();
    // Without the 0, GrantDefaults would keep the old choice, although it may no longer be among
    // the unlocked ones.
    CurrentOf(kind) = 0;
    GrantDefaults(kind);
}

// --- Portraits and frames -------------------------------------------------------------------------------------------

bool UserProfileModel::IsUnlocked(LookKind kind, int id) const { return UnlockedOf(kind).Has(id); }
int UserProfileModel::UnlockedCount(LookKind kind) const { return int(UnlockedOf(kind).size()); }
int UserProfileModel::Current(LookKind kind) const { return CurrentOf(kind); }

void UserProfileModel::Unlock(LookKind kind, int id, bool withUnlockBi) {
    // Ends a repeated unlock, so that a look the player has doesn't send its event or light its
    // red point again.
    if (IsUnlocked(kind, id)) return;
    UnlockedOf(kind).Set(id, true);
    CommonEvent::DispatchEvent(StoreOf(kind).UnlockEvent, id);
    Tamberlo::RedPointCenter::Instance().Set(ProfileLook::RedPointKey(kind, id));
    if (withUnlockBi && kind == Portrait) {
        ZovuzAD::SendItemChangeEvent(Format("Portrait_{0}", id), 1, 1, ItemChangeReason::PortraitUnlock);
    }
}

bool UserProfileModel::UnlockEarned(LookKind kind) {
    if (!IsProfileUnlocked()) return false;
    std::vector<int> items;
    for (const ProfileLook& look : ProfileLook::All(kind)) {
        // Looks that are already unlocked are left out before their condition is asked, so the
        // chest holds only new ones.
        if (IsUnlocked(kind, look.Id) || !look.IsEarned()) continue;
        Unlock(kind, look.Id, true);
        items.push_back(look.ItemId);
    }
    if (items.empty()) return false;
    // Items and amounts run in parallel, one of each: three new looks go with the amounts 1, 1, 1.
    GiftBagOpenController::Open(ChestType::Blue, items, std::vector(items.size(), 1),
                                [kind] { TaskSystem::Model::Instance().CompleteTaskNode(StoreOf(kind).Task); });
    return true;
}

void UserProfileModel::Choose(LookKind kind, int id) {
    // Takes the id without asking whether it is unlocked; that is up to the caller, as in
    // GrantDefaults.
    CurrentOf(kind) = id;
    CommonEvent::DispatchEvent(StoreOf(kind).ChangeEvent, id);
}

SpritePtr UserProfileModel::GetSprite(LookKind kind, int id, Image* image) {
    const HotelConfigManager& tables = HotelConfigManager::Instance();
    auto itemOf = [](const auto& row, int otherwise) { return row ? row->ItemId : otherwise; };
    int item = kind == Portrait ? itemOf(tables.PortraitConfigMap.Get(id), NotSupportPortraitItemID)
                                : itemOf(tables.PortraitFrameConfigMap.Get(id), NotSupportFrameItemID);
    return HotelItemModel::GetItemSprite(item, false, image);
}

void UserProfileModel::CreatHeadPortrait(Node& root, int headId, int frameId) {
    PlayerHead::In(root).Show(headId, frameId);
}

// --- Rivals ---------------------------------------------------------------------------------------------------------

static int AnyIdOf(const auto& table, Random& random) {
    return table.empty() ? 0 : table[size_t(random.Range(0, int(table.size())))]->Id;
}

int UserProfileModel::RandomPortraitId() {
    return AnyIdOf(HotelConfigManager::Instance().PortaitConfigList, Random::Instance());
}

int UserProfileModel::GetRandomFrameId(std::optional<int> seed) {
    const auto& frames = HotelConfigManager::Instance().PortraitFrameConfigList;
    if (!seed) return AnyIdOf(frames, Random::Instance());
    // A generator of its own gives the same frame for the same seed as long as the table is the
    // same.
    Random own{uint64_t(*seed)};  // the game's chance stays as it is
    return AnyIdOf(frames, own);
}

int UserProfileModel::GetFakePortraitFrameId(int baseSeed, bool isCoverNewest) {
    const auto& frames = HotelConfigManager::Instance().PortraitFrameConfigList;
    if (frames.empty()) return 0;
    // Without isCoverNewest the last row is left out, unless it is the only one. With 8 rows, seed
    // 10 gives row 10 % 7 = 3, and with the newest 10 % 8 = 2. The seed is made unsigned, so a
    // negative one can't give a negative row.
    size_t count = isCoverNewest ? frames.size() : std::max<size_t>(1, frames.size() - 1);
    return frames[unsigned(baseSeed) % count]->Id;
}
