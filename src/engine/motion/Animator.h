#pragma once
#include "engine/core/Value.h"
#include "engine/motion/Clip.h"

// What clip events call: a component beside the animator that knows the function's name.
class ClipEvents {
public:
    virtual ~ClipEvents() = default;
    virtual void OnClipEvent(const std::string& function, const std::string& argument) = 0;
};

// Plays the clips of a set on the nodes below it. Children that a tree lacks are skipped. Each time its node appears it
// starts in the standard state, unless it was told to play another; switched off itself it holds its pose, and goes on
// from there.
class Animator : public Component {
public:
    float Speed = 1;
    bool RealTime = false;

    void SetClips(std::shared_ptr<const ClipSet> clips);
    bool Has(const std::string& state) const;
    float Length(const std::string& state) const;  // 0 for none
    std::vector<std::string> States() const;

    // From its start, or from a part of its length; atEnd is called once, unless another state comes first. Of a state
    // that isn't there, this is the end.
    void Play(const std::string& state, Action atEnd = nullptr, float from = 0);
    void JumpToEnd(const std::string& state);         // its last pose and all events to come, before returning
    void Show(const std::string& state, float part);  // stands still there, without events
    void SetTrigger(const std::string& name);         // stays set until a way uses it
    void SetBool(const std::string& name, bool value);

    const std::string& State() const;
    float Time() const { return float(_time); }
    bool Finished() const;

protected:
    void OnEnable() override;
    void OnAnimate() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;

private:
    void Start(const Clip& clip, double time);
    void Run(double seconds);
    bool Follow();  // takes a way that is open now
    void Pose();
    bool TellEvents(uint32_t run);  // false when one of them has brought another state
    bool TellEnd(uint32_t run);

    std::shared_ptr<const ClipSet> _clips;
    const Clip* _clip = nullptr;
    double _time = 0;
    size_t _nextEvent = 0;
    bool _stands = false, _over = false;  // over: its end has been told
    Action _atEnd;
    std::map<std::string, bool> _flags;
    std::vector<Ref<Node>> _targets;  // of the running clip's tracks
    uint32_t _run = 0;                // counts states, to notice a new one
    int _startedIn = 0;               // the frame: time passes from there on
};
