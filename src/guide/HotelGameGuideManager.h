#pragma once
#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "guide/HotelGuideGameEvent.h"

class HotelLevelCollection;

// Teaches the player inside of a running level.
class HotelGameGuideManager : public Manager<HotelGameGuideManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.HotelGameGuideManager";

    void InitGameGuideManager(HotelLevelCollection& level);
    void OnLevelStart();
    void Tick();
    void Reset();              // the running guide stops
    void RollBack(bool need);  // the same; with need, the latest one will be shown again

    bool IsRunning() const { return false; }
    bool HasMask() const { return false; }
    int CurrentGuideId() const { return 0; }
    bool IsAreaIdInBlackList(int areaId) const;
    bool CheckIfCanProvideFood(int areaId, int foodId) const;

    // Also true when the level has none. Otherwise the level begins with the fixed guests of its guide.
    Hook<bool(int levelId)> HasDoneGuide{[](int) { return true; }};
    bool GetGameGuideState(int guideGroupId) const;
    void SaveGameGuide();  // all that began in this level are done
    void SaveGameGuide(int guideGroupId);

    bool OpenGuide = true;
};
