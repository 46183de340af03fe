#pragma once
#include <cstdint>
#include <string>

#include "app/core/Manager.h"
#include "config/features/HotelConfigs.h"
#include "engine/core/Delegate.h"
#include "player/analytics/ItemChangeReason.h"
#include "player/fashion/EmployeeType.h"
#include "save/records/StoragePlayer.h"

class OssaController;

// The outfits of waiter and receptionist: owned for good, for a time or on trial, and worn. They change looks alone.
// Outfit 0 is the usual look; times are seconds of the device. It speaks on the GameEventDispatcher, by the names of
// FashionEventConst.
class HotelFashionModel : public Manager<HotelFashionModel> {
public:
    static constexpr const char* TypeName = "HotelFashionModel";
    using FashionConfig = Tamberlo::Config::Fashion::FashionConfig;

    HotelFashionModel();
    void Init();
    bool IsUnlock() const;
    StorageFashion& Data() const;

    // --- Outfits ----------------------------------------------------------------------------------------------------
    Row<FashionConfig> GetConfig(int id) const { return HotelFashionConfigs.Get(id); }
    Rows<FashionConfig> GetConfigs(EmployeeType type) const;
    int GetMaxCount() const;  // of either of the two
    std::string GetIcon(int id) const;

    OrderedMap<int, Row<FashionConfig>> HotelFashionConfigs;
    OrderedMap<int, int> HotelFashionIDToItemID;  // the item that grants it for good

    // --- Owning -----------------------------------------------------------------------------------------------------
    bool IsOwned(int id) const;  // on trial too
    int64_t TimeLeft(int id) const;
    bool HasTimeLeft(int id) const { return TimeLeft(id) > 0; }
    std::string TimeLeftString(int id) const;
    int HasFashionsCount() const;
    int OwnFashionsCount() const;                                              // for good
    void AddFashion(int id, int seconds, const ItemChangeReasonArgs& reason);  // below 1: for good
    void TimeCheck();  // each second: takes away those whose time is over

    bool CanTry(int id) const;  // each one once
    bool IsTrying(int id) const;
    bool TryFashion(int id);
    std::string TryTimeString(int id) const;
    bool HasAnyFashionTryTimeEnd = false;  // while the player wasn't looking

    // --- Wearing ----------------------------------------------------------------------------------------------------
    int GetAvatar(EmployeeType type) const;
    bool IsOn(int id) const;
    void TakeOn(EmployeeType type, int id);                             // whoever calls it has asked IsOwned
    std::string GetOssaName(EmployeeType type, int avatar = -1) const;  // below "Character"; -1: what is worn
    std::string GetIdleAnimationName(const Ref<OssaController>& figure, int id) const;
    // Puts the figure, as it is dressed, on the holder's "CharacterRoot", in place of its picture "Player".
    void CreateCurCharacter(EmployeeType type, const Ref<Node>& holder, const std::string& animation) const;

    // --- Badges -----------------------------------------------------------------------------------------------------
    void RedCheck() const;
    void RedClear();
    void UpdateTryFashionRedPoint() const;

    // --- Events in which outfits are won ----------------------------------------------------------------------------
    enum class FashionOrigin { Christmas2020 = 10, Valentine2021, Autumn = 19, Winter, Christmas2021, Valentine2022 };
    static bool IsOriginAvailable(FashionOrigin origin);
    static void JumpToOrigin(FashionOrigin origin);
    bool CanCloseStartPlay();  // false once for each jump

    void DebugFashionClear();
    void DebugAddAllFashion();

private:
    void OnFrame() override;
    Shared<StorageFashionItem> Find(int id) const;
    Shared<StorageFashionItem> FindOrAdd(int id);
    void Lapse(StorageFashionItem& holding);
    void AnnounceGain(int id, const ItemChangeReasonArgs& reason) const;

    float _sinceTimeCheck = 0;
    int _pendingJumps = 0;
};

// An event that the window of outfits can lead to:
//   static const Registered<FashionSource> NAMELESS{{FashionOrigin::Valentine2022, &IsOpen, &EnterRoom}};
struct FashionSource {
    HotelFashionModel::FashionOrigin Origin;
    bool (*IsOpen)();
    void (*Enter)(Action onEntered);
};
