/*
 * Plays one clip of a set at a time. Each frame OnAnimate first lets Follow take an open way to
 * another clip, then Run moves the time on, poses the nodes, tells events and the end, and follows
 * ways from there. Events, callbacks and poses can themselves start another state in the middle of
 * this. So a start or reset raises _run, and the code compares it with the number it noted before
 * and stops when they differ.
 */
#include "engine/motion/Animator.h"

#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Graphic.h"

// --- States ---------------------------------------------------------------------------------------------------------

void Animator::SetClips(std::shared_ptr<const ClipSet> clips) {
    _clips = std::move(clips);
    // _clip points into the old set, so it must not outlast it; the new _run stops a Run that is
    // under way.
    _clip = nullptr;
    ++_run;
    if (IsActive()) OnEnable();
}

bool Animator::Has(const std::string& state) const { return _clips && _clips->Find(state); }

float Animator::Length(const std::string& state) const {
    const Clip* clip = _clips ? _clips->Find(state) : nullptr;
    return clip ? clip->Length : 0;
}

std::vector<std::string> Animator::States() const {
    std::vector<std::string> names;
    for (const Clip& clip : _clips ? _clips->Clips : std::vector<Clip>()) names.push_back(clip.Name);
    return names;
}

const std::string& Animator::State() const {
    static const std::string none;
    return _clip ? _clip->Name : none;
}

bool Animator::Finished() const { return !_clip || (!_clip->Loops && _time >= _clip->Length); }

void Animator::Play(const std::string& state, Action atEnd, float from) {
    const Clip* clip = _clips ? _clips->Find(state) : nullptr;
    if (!clip) {
        Log::Error(Host().Path() + " has no animation " + state);
        return atEnd();
    }
    Start(*clip, double(from) * clip->Length);
    _atEnd = std::move(atEnd);
}

void Animator::JumpToEnd(const std::string& state) {
    // A state still running goes on from where it is, which keeps its atEnd and tells no event
    // twice.
    if (State() != state || _stands || _over) Play(state);
    if (State() != state) return;
    auto clips = _clips;
    uint32_t run = _run;
    _time = _clip->Length;
    Pose();
    if (TellEvents(run)) TellEnd(run);
}

void Animator::Show(const std::string& state, float part) {
    Play(state, nullptr, part);
    _stands = true;
}

void Animator::SetTrigger(const std::string& name) { _flags[name] = true; }

void Animator::SetBool(const std::string& name, bool value) { _flags[name] = value; }

// --- Time -----------------------------------------------------------------------------------------------------------

void Animator::OnEnable() {
    if (!_clip && _clips && !_clips->Clips.empty()) Start(_clips->Clips.front(), 0);
}

void Animator::OnDisable() {
    // An active node means that just this component was switched off: clip and pose stay.
    // Otherwise the state is forgotten, and OnEnable begins with the first clip again.
    if (Host().IsActive()) return;
    _clip = nullptr;
    _atEnd = nullptr;
    _flags.clear();
    ++_run;
}

void Animator::Start(const Clip& clip, double time) {
    ++_run;
    _startedIn = Clock::Instance().Frame();
    _clip = &clip;
    _time = time;
    // Events before the starting time are skipped; one exactly at it is still told.
    _nextEvent = size_t(std::ranges::lower_bound(clip.Events, float(time), {}, &Clip::Event::At) - clip.Events.begin());
    _stands = _over = false;
    _atEnd = nullptr;
    _targets.clear();
    for (const ClipTrack& track : clip.Tracks) _targets.push_back(Host().Find(track.Child));
    Pose();
}

void Animator::OnAnimate() {
    const Clock& clock = Clock::Instance();
    double seconds = double(RealTime ? clock.RealDelta() : clock.Delta()) * Speed;
    if (!_clip || seconds <= 0) return;
    Follow();
    // In the frame of its start a clip gets 0 seconds: its first pose stays, and events at that
    // time are told.
    if (!_stands && !_over) Run(_startedIn == clock.Frame() ? 0 : seconds);
}

void Animator::Run(double seconds) {
    auto clips = _clips;  // an event may bring others
    while (true) {
        uint32_t run = _run;
        // What is left after the end is carried on: at 0.9 of a clip of 1 second, 0.25 more leaves
        // 0.15, which the next round spends in the repeated or the following clip.
        double after = _time + seconds - _clip->Length;
        _time = after < -Clock::Tolerance ? _time + seconds : _clip->Length;
        Pose();
        if (!TellEvents(run) || after < -Clock::Tolerance || !TellEnd(run)) return;
        // Without an open way the last pose stays. For a way that is taken, Start has already set
        // time and events, so the line below rewinds just a loop.
        if (_over && !Follow()) return;
        if (!_over && run == _run) _time = 0, _nextEvent = 0;
        // A clip without length would keep this loop turning for ever, so it waits for the next
        // frame.
        if (_clip->Length <= Clock::Tolerance) return;
        seconds = std::max(after, 0.);
    }
}

bool Animator::TellEvents(uint32_t run) {
    while (run == _run && _nextEvent < _clip->Events.size() &&
           _clip->Events[_nextEvent].At <= _time + Clock::Tolerance) {
        // Copied, and counted as told, before a listener runs, since one may replace the clip. The
        // other listeners hear this event even then.
        Clip::Event event = _clip->Events[_nextEvent++];
        std::vector<Ref<Component>> listeners;
        for (auto& component : Host().Components()) listeners.push_back(component.get());
        for (auto& component : listeners) {
            auto* listener = dynamic_cast<ClipEvents*>(component.Get());
            if (listener) Guarded("a clip's event", [&] { listener->OnClipEvent(event.Function, event.Argument); });
        }
    }
    return run == _run;
}

bool Animator::TellEnd(uint32_t run) {
    _over = !_clip->Loops;
    // Emptied before the call, so that it runs once and may itself Play something with a new
    // atEnd.
    if (Action atEnd = std::exchange(_atEnd, nullptr)) Guarded("the end of a clip", atEnd);
    return run == _run;
}

bool Animator::Follow() {
    for (const ClipSet::Way& way : _clips->Ways) {
        bool again = way.To == _clip->Name;  // "any" means itself only when it is over and asked for once more
        bool isFromHere = way.From == _clip->Name || (way.From == "*" && (!again || (_over && way.IsTrigger)));
        if (!isFromHere || (way.On.empty() && (!_over || _stands))) continue;
        if (!way.On.empty()) {
            // A name not set yet counts as false, so "on ready=false" is open from the start. A
            // trigger stays set until a way that is open from here uses it up.
            bool& flag = _flags[way.On];
            if (flag != way.Value) continue;
            if (way.IsTrigger) flag = false;
        }
        Start(*_clips->Find(way.To), 0);
        return true;
    }
    return false;
}

// --- Looks ----------------------------------------------------------------------------------------------------------

static void SetAlpha(Node& node, float alpha) {
    if (auto group = node.Get<CanvasGroup>()) {
        group->Alpha = alpha;
    } else if (auto graphic = node.Get<Graphic>()) {
        graphic->SetAlpha(alpha);
    } else if (auto renderer = node.Get<Renderer>()) {
        renderer->Tint.A = alpha;
    }
}

static void SetTint(Node& node, const Color& tint) {
    auto graphic = node.Get<Graphic>();
    auto renderer = node.Get<Renderer>();
    // The alpha stays, so a tint and an alpha track can run together.
    if (graphic) graphic->Tint = {tint.R, tint.G, tint.B, graphic->Tint.A};
    if (renderer) renderer->Tint = {tint.R, tint.G, tint.B, renderer->Tint.A};
}

static void SetPicture(Node& node, const std::string& name) {
    auto image = node.Get<Image>();
    auto renderer = node.Get<SpriteRenderer>();
    if (image) image->SetSprite(name);
    if (renderer) renderer->Picture = Content::Instance().FindSprite(name);
}

static void Show(Node& node, const ClipTrack& track, float time) {
    Color value = track.ValueAt(time);
    switch (track.Value) {
        case ClipTrack::What::Position:
            if (node.HasRect()) return node.SetAnchoredPosition({value.R, value.G});
            return node.SetLocalPosition({value.R, value.G, node.LocalPosition().Z});
        case ClipTrack::What::Size: return node.SetSize({value.R, value.G});
        case ClipTrack::What::Scale: return node.SetLocalScale({value.R, value.G, 1});
        case ClipTrack::What::Angle: return node.SetAngle(value.R);
        case ClipTrack::What::Alpha: return SetAlpha(node, value.R);
        case ClipTrack::What::Tint: return SetTint(node, value);
        case ClipTrack::What::Active:
            if (bool on = track.KeyAt(time).Value.R == 1; on != node.IsOn()) node.SetActive(on);
            return;
        case ClipTrack::What::Picture: return SetPicture(node, track.KeyAt(time).Name);
    }
}

void Animator::Pose() {
    uint32_t run = _run;  // what a track shows or hides may bring another state
    // _clip may be null once a target has changed the state, so run is compared before each
    // access.
    for (size_t i = 0; i < _targets.size() && run == _run; ++i) {
        if (_targets[i]) ::Show(*_targets[i], _clip->Tracks[i], float(_time));
    }
}

// A copy shares the set, but not the running state, its time or the flags.
void Animator::CopyLook(const Component& original) {
    auto& other = static_cast<const Animator&>(original);
    Speed = other.Speed;
    RealTime = other.RealTime;
    _clips = other._clips;
}
