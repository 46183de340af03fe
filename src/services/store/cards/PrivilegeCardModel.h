#pragma once
#include "app/core/Manager.h"
#include "services/store/cards/PaidCard.h"

enum class eBoosterType;
class CardWindow;

// What the privilege cards share: tables, clocks, red point and the one popup; and the free gift that comes with them.
class PrivilegeCardModel : public Manager<PrivilegeCardModel> {
public:
    static constexpr const char* TypeName = "PrivilegeCardModel";
    static constexpr const char* TaskName = "CheckPrivilegeCard";

    bool ShowsAtHome = true;  // false: neither their button nor their popup comes

    void Init();
    bool IsEventOpen() const;
    void RedCheck() const;
    bool CheckAutoPop() const;
    void AutoPop() const;  // it has come, and won't again

    static Row<PaidCard::Base> GetConfigBase(int index);  // by its place in the table
    static Row<PaidCard::Bundle> GetConfigUserGroup();
    static StorageEventPrivilegeCard& GetData();
    // In milliseconds. Claims go by the time that the server has told last, which is 0 before it has told any.
    uint64_t GetLastSyncServerTime() const;
    uint64_t GetServerTime() const;

    static void GetItems(const Rewards::Items& items, ItemChangeReason reason);  // showing them is up to the window
    static std::string GetItemString(const Rewards::Items& items, eBoosterType itemType);  // of the first; else ""

    // --- The free gift ----------------------------------------------------------------------------------------------
    std::string FreeGiftCardCdTime() const;  // "07:59:59"; "" when there is no such gift
    bool FreeGiftCardCanGet() const;
    void GetFreeGiftCard(Ref<CardWindow> window);  // that one steps aside for the chest

    // --- Cheats -----------------------------------------------------------------------------------------------------
    void DebugSetDayOffset(int days) { _debugDayOffset = days; }
    std::string Debug_Close();
    std::string Debug_Toggle();
    std::string Debug_OpenUIPrivilegeCard();
    bool DebugToggle() const { return _debugToggle; }  // the windows hide their times and descriptions

private:
    void FreeGiftGetSuccess();
    uint64_t WithDayOffset(uint64_t time) const;

    bool _initialed = false, _debugToggle = false;
    int64_t _debugDayOffset = 0;
};
