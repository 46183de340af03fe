#pragma once
#include <deque>
#include <memory>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/data/List.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelGuideGameEvent.h"

class GuideOverlays;
class HotelGameGuideStepExecutor;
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
class HotelGameGuideManager : public Manager<HotelGameGuideManager>, public LevelTeacher {
public:
    static constexpr const char* TypeName = "Tamberlo.HotelGameGuideManager";

    HotelGameGuideManager();
    ~HotelGameGuideManager() override;

    void InitGameGuideManager(HotelLevelCollection& level) override;
    void OnLevelStart() { _lstSaveGuideId.clear(); }
    void Tick() override;
    bool InitNewGuide(int guideId);  // false when there is none such
    void Reset();                    // the running guide stops; the level stays as that has left it
    void RollBack(bool need);        // the same; with need, the latest one will be shown again

    bool IsRunning() const override { return bool(_group); }
    bool HasMask() const;
    int CurrentGuideId() const;
    Row<HotelGGStep> CurrentStep() const;
    bool IsAreaIdInBlackList(int areaId) const override;
    bool CheckIfCanProvideFood(int areaId, int foodId) const;

    // --- What is done -----------------------------------------------------------------------------------------------
    bool HasDoneGuide(int levelId) const;  // also true when the level has none
    bool OpensLevel(int levelId) const override { return OpenGuide && !HasDoneGuide(levelId); }
    bool GetGameGuideState(int guideGroupId) const override;
    void SaveGameGuide();  // all that began in this level are done
    void SaveGameGuide(int guideGroupId);
    void ClearGameGuide(int guideGroupId);
    void ForgetGuidesOfMap(int mapId);

    // --- For the running step ---------------------------------------------------------------------------------------
    GuideOverlays& Overlays();
    void InitMask(const HotelStepData& data);
    void InitArrow(const HotelStepData& data);
    Ref<HotelLevelCollection> LevelCollection;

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
