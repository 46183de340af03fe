#pragma once
#include "events/common/views/EventWindow.h"
#include "events/passes/PassEvent.h"
#include "events/passes/views/track/BPComMain.h"

struct UICurrencyLayoutInfo;

namespace Passes {

// What the main window of every pass has, on a template made from UI/PassParts/Main: the tracks, the points, what is
// sold, the time, help and the way into the next level. Whoever overrides a hook calls this one's too.
class PassWindow : public Activity::EventWindow {
public:
    // Brings it into view, and answers a node that is there already.
    virtual Ref<Node> DoGuide(BattlePass::GuideShowType what);
    BattlePass::BPComMain& Track() const { return *_track; }

protected:
    PassEvent& Pass() const { return static_cast<PassEvent&>(Event()); }
    Node& Part(const std::string& path) const { return *FindObj("Root/Content/" + path); }
    virtual bool HidesForRewards() const { return Pass().Descriptor.Windows.IsPlain; }
    virtual void OnClickPlay();

    void Bind() override;
    void Show(const Args&) override;  // leaves it to the caller to have the track play
    void AddEventListener() override;
    void Tick(float seconds) override;
    void OnCloseWindow(bool) override;
    void BeginGuides() final;
    std::vector<std::string> TaskCheckNameList() const override { return {PassEvent::PopBPMain}; }

    // Its one wish of the currency bar. It takes that back before another window makes its own.
    void PushCounters(UICurrencyLayoutInfo layout, bool atOnce);
    void PopCounters();

private:
    Routine BeginGuidesAfterShows();
    void AddWidgets();
    void OnUpdateTime();
    void OnTrackViewed();
    void OnRewardStart(const BaseEvent& event);
    void OnRewardEnd(const BaseEvent& event);

    Ref<BattlePass::BPComMain> _track;
    std::vector<Hold> _rewardBlocks;
    float _untilUpdate = 0;
};

}  // namespace Passes
