#pragma once
#include "app/core/Manager.h"
#include "config/hub/OfferModules.h"

struct StorageDiamondPack;

// A pack for diamonds, offered for a while after a level, once in each hotel. Which one goes by how many diamonds the
// player has then.
class DiamondGiftModel : public Manager<DiamondGiftModel> {
public:
    static constexpr const char* TypeName = "DiamondGiftModel";
    using Control = Tamberlo::ConfigHub::DiamondGift::DiamondGiftControl;
    using Reward = Tamberlo::ConfigHub::DiamondGift::DiamondGiftReward;

    // What is on offer.
    struct Pack {
        Row<Control> Rule;
        Row<Reward> Contents;
        explicit operator bool() const { return Rule && Contents; }
    };

    static Row<Control> GetDiamondGiftControl(int id);
    static Row<Control> GetDiamondGiftControl();  // the first that fits the player's diamonds
    static Row<Reward> GetDiamondGiftReward(int id);

    void Init();
    void OnLevelExit() { _hasLeftLevel = TriggersAfterLevels; }
    bool CheckShow();  // whether one is on offer; it begins one that is due
    bool WantsWindow() { return CheckShow() && _triggerWindow; }
    void TriggerWindowOpen();  // if an offer has begun and hasn't been seen
    void OnWindowShown();

    const Pack& Current() const { return _current; }  // as of the last CheckShow
    int64_t TimeLeft(const Pack& pack) const;         // milliseconds; 0 once it is bought
    std::string GetLeftTimeStr();                     // of the current one; "" when it is over
    bool Pay(const Pack& pack);                       // false: too few diamonds
    void DebugReset();

    bool TriggersAfterLevels = true;

private:
    StorageDiamondPack& Data() const;
    bool IsUnlockDiamondsPack() const;
    Pack ChoosePack() const;
    void TriggerIfDue();

    Row<Tamberlo::ConfigHub::DiamondGift::DiamondGiftBase> _base;
    Pack _current;
    bool _hasLeftLevel = false, _triggerWindow = false;
};
