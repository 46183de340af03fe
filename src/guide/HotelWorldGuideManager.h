#pragma once
#include <memory>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Math.h"
#include "guide/HotelWorldGuideStepEnum.h"

class BaseHotelWorldGuide;
class GuideOverlays;
enum class HotelGGTouchMaskEnum;
struct HotelWorldGuideData;
struct WorldGuide;

// Shows the player around outside of levels, by the guides of the WorldGuide rows. One step is on the screen at a time;
// a guide whose target has gone is broken off, and begins anew when it is offered again.
class HotelWorldGuideManager : public Manager<HotelWorldGuideManager> {
public:
    using Step = HotelWorldGuideStepEnum;
    static constexpr const char* TypeName = "Tamberlo.HotelWorldGuideManager";

    bool OpenGuide = true;  // false: none begins

    HotelWorldGuideManager();
    ~HotelWorldGuideManager() override;

    // --- For features -----------------------------------------------------------------------------------------------
    // It begins at the end of the frame, if it waits for this, but not before chests and notices are closed; given a
    // window, which may be such a one, once nothing lies over that.
    void CheckGuide(Step step, int value, Ref<Node> window = nullptr);
    void CheckContinue();                           // those that wait for a window go on, at the end of the frame
    bool CanDoGuide(Step step, int value) const;    // never while none may begin
    bool IsRunning() const { return bool(_data); }  // a step is on the screen
    Step CurrentStep() const;
    void HideGuide();
    void Dispose();  // breaks all off
    void BreakOff(Step step);
    void SetGuide(WorldGuide row);  // one that is made while the game runs, in place of any with its step
    void DebugDoGuide(Step step);

    bool IsFinished(Step step) const;
    void SaveStep(Step step);
    void ClearStep(Step step);

    bool HasMark(Step step) const;  // it has begun and not ended
    bool AnyMarked() const { return !_marks.empty(); }

    // --- For guides -------------------------------------------------------------------------------------------------
    RoutineHandle TryShowGuide(HotelWorldGuideData data);  // runs until it is shown, or can't be
    void AddMark(Step step);
    void RemoveMark(Step step) { std::erase(_marks, step); }
    GuideOverlays& Overlays();
    const HotelWorldGuideData* ShownStep() const { return _data.get(); }

private:
    void OnCreate() override;
    void OnFrame() override;
    BaseHotelWorldGuide* Find(Step step) const;
    Routine Offer(Step step, int value, Ref<Node> window);
    Routine Continue();
    Routine ShowWhenReady(HotelWorldGuideData data);
    void Show(HotelWorldGuideData data);
    void Speak();
    Routine PointAfter(float seconds);
    void Point(bool isFirst);
    void PointHand(const Node& target, bool isFirst);
    void OnTouchMaskEvent(HotelGGTouchMaskEnum result, Vec2 position);
    void KeepSpeechClear();
    void StepAside();
    bool IsInReach(const Node& target) const;

    std::vector<std::unique_ptr<BaseHotelWorldGuide>> _guides;
    std::vector<Step> _marks;
    std::shared_ptr<HotelWorldGuideData> _data;  // of the step on the screen
    RoutineHandle _pointing;                     // waits for its delay
    float _secondsWithoutTarget = 0;
    Vec2 _pointedIn;               // the size of the screen
    Ref<GuideOverlays> _overlays;  // made when they are first wanted
};
