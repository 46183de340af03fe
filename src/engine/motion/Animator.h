#pragma once
#include "engine/core/Value.h"
#include "engine/motion/Clip.h"

// What clip events call: a component beside the animator that knows the function's name.
class ClipEvents {
public:
    virtual ~ClipEvents() = default;
    virtual void OnClipEvent(const std::string& function, const std::string& argument) = 0;
};

// Plays the clips of a set on the nodes below it. Children that a tree lacks are skipped. Each time it becomes active
// it starts in its standard state; switched off it holds its pose.
class Animator : public Component {
public:
    float Speed = 1;
    bool RealTime = false;

    void SetClips(std::shared_ptr<const ClipSet> clips);
    bool Has(const std::string& state) const;
    float Length(const std::string& state) const;  // 0 for none
    std::vector<std::string> States() const;

    // From its start, or from a part of its length; atEnd is called once, unless another state comes first.
    void Play(const std::string& state, Action atEnd = nullptr, float from = 0);
    void JumpToEnd(const std::string& state);         // its last pose and all its events, before returning
    void Show(const std::string& state, float part);  // a pose, without events
    void SetTrigger(const std::string& name);
    void SetBool(const std::string& name, bool value);

    const std::string& State() const;
    float Time() const { return _time; }
    bool Finished() const;

protected:
    void OnEnable() override;
    void OnAnimate() override;
    void CopyLook(const Component& original) override;

private:
    void Apply(const Clip& clip, float time);
    void FireEvents(const Clip& clip, float after, float upTo);
    bool Follow();

    std::shared_ptr<const ClipSet> _clips;
    const Clip* _clip = nullptr;
    float _time = 0;
    Action _atEnd;
    std::map<std::string, bool> _flags;
    std::vector<std::vector<Ref<Node>>> _found;  // targets of the running clip's tracks
    uint32_t _run = 0;                           // counts plays, to notice a change from inside an event
};
