#pragma once
#include <deque>
#include <memory>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/data/List.h"
#include "guide/HotelGuideGameEvent.h"

class GuideOverlays;
class HotelGameGuideStepExecutor;
class HotelLevelCollection;
enum class HotelGGTouchMaskEnum;
struct HotelGGGroup;
struct HotelGGStep;
struct HotelStepData;

enum class HotelGameGuideActionType {
    Normal,
    Unlimit,  // guides that are done come again
    Ignore,   // none begins
};

// Teaches the player inside of a running level. What happens there begins a guide of the table "gameguide", one at a
// time, and ends its steps. A guide is done once the level in which it ran is won.
class HotelGameGuideManager : public Manager<HotelGameGuideManager> {
public:
    static constexpr const char* TypeName = "Tamberlo.HotelGameGuideManager";

    HotelGameGuideManager();
    ~HotelGameGuideManager() override;

    void InitGameGuideManager(HotelLevelCollection& level);
    void OnLevelStart() { _lstSaveGuideId.clear(); }
    void Tick();
    bool InitNewGuide(int guideId);  // false when there is none such
    void Reset();                    // the running guide stops; the level stays as that has left it
    void RollBack(bool need);        // the same; with need, the latest one will be shown again

    bool IsRunning() const { return bool(_group); }
    bool HasMask() const;
    int CurrentGuideId() const;
    Row<HotelGGStep> CurrentStep() const;
    bool IsAreaIdInBlackList(int areaId) const;
    bool CheckIfCanProvideFood(int areaId, int foodId) const;

    // --- What is done -----------------------------------------------------------------------------------------------
    // Also true when the level has none. Otherwise the level begins with the fixed guests of its guide.
    bool HasDoneGuide(int levelId) const;
    bool GetGameGuideState(int guideGroupId) const;
    void SaveGameGuide();  // all that began in this level are done
    void SaveGameGuide(int guideGroupId);
    void ClearGameGuide(int guideGroupId);

    // --- For the running step ---------------------------------------------------------------------------------------
    GuideOverlays& Overlays();
    void InitMask(const HotelStepData& data);
    void InitArrow(const HotelStepData& data);
    Ref<HotelLevelCollection> LevelCollection;
    bool MakePause = false;  // it is the guide that has paused the level

    bool OpenGuide = true;
    HotelGameGuideActionType GameGuideActionType = HotelGameGuideActionType::Normal;

private:
    void OnCreate() override;
    void OnGameEvent(const BaseEvent& event);
    void Handle(const HotelGuideGameEvent& event);
    void BeginGuideOf(const HotelGuideGameEvent& event);
    bool MayBegin(const HotelGGGroup& group) const;
    bool IsPausedByOthers() const;
    void ActionStep();
    void GoOnIfFinished();
    void OnGuideEnded();
    void OnTouchMaskEvent(HotelGGTouchMaskEnum result, Vec2 screen);

    Row<HotelGGGroup> _group;  // that runs
    std::vector<Row<HotelGGStep>> _steps;
    size_t _stepIndex = 0;
    std::unique_ptr<HotelGameGuideStepExecutor> _executor;
    Action _endAction;                          // of the event that began it
    std::deque<HotelGuideGameEvent> _lstCache;  // what came during a pause
    std::vector<int> _lstSaveGuideId;           // all that began in this level
    int _rollBackGroupId = 0;
    Ref<GuideOverlays> _overlays;  // made when they are first wanted
};
