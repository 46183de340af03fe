/*
 * Dresses, plays and paints a cut-out figure. SetFigure sizes the state for each bone and slot;
 * Play, SetTime and Step move the time and lead to Pose, which works out _bones, _places and
 * _slots anew from the figure, the running animation and the blend. Painting, Extent and
 * BonePosition read what the last Pose left. _animation points into the figure's data, so it has
 * to be dropped whenever the figure changes.
 */
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Clock.h"

void FigurePlayer::SetFigure(FigurePtr figure, const std::string& look) {
    _figure = std::move(figure);
    _look = look;
    _bones.assign(_figure ? _figure->Bones.size() : 0, {});
    _places.assign(_bones.size(), {});
    _slots.assign(_figure ? _figure->Slots.size() : 0, {});
    // Stop comes first, as _animation still points into the former figure. SetSkin then puts the
    // skin asked for earlier on the new one. Tints from TintSlot went with the old slots.
    Stop();
    SetSkin(_skin);
}

// --- Looks ----------------------------------------------------------------------------------------------------------

template <class F>
static void ForEachSkin(const std::string& skins, F&& use) {
    for (size_t from = 0; from < skins.size();) {
        size_t plus = std::min(skins.find('+', from), skins.size());
        use(skins.substr(from, plus - from));
        from = plus + 1;
    }
}

void FigurePlayer::SetSkin(const std::string& skin) {
    _skin = skin;
    if (!_figure) return;
    for (size_t i = 0; i < _slots.size(); ++i) {
        // Starting from the figure's own sprites and tints keeps the former skin from showing
        // through. The look comes next and the skin last, so the skin wins.
        _slots[i].Worn = _figure->Slots[i].Picture;
        _slots[i].Skin = _figure->Slots[i].Tint;
    }
    Wear(_look);
    if (_skin != "default") Wear(_skin);
    Pose();
}

void FigurePlayer::Wear(const std::string& skins) {
    ForEachSkin(skins, [&](const std::string& name) {
        auto skin = _figure->Skins.find(name);
        // The return leaves just this one name; the rest of the list is still worn.
        if (skin == _figure->Skins.end()) return Log::Error("a figure has no skin " + name);
        for (auto& dress : skin->second) {
            SlotLook& slot = _slots[size_t(dress.Slot)];
            if (dress.Picture) slot.Worn = *dress.Picture;
            if (dress.Tint) slot.Skin = *dress.Tint;
        }
    });
}

bool FigurePlayer::HasSkin(const std::string& skin) const {
    // With no figure this is false, and the && below then never reaches _figure. An empty text
    // names no skin and is true for any figure.
    bool all = _figure != nullptr;
    if (skin != "default")
        ForEachSkin(skin, [&](const std::string& name) { all = all && _figure->Skins.contains(name); });
    return all;
}

void FigurePlayer::TintSlot(const std::string& slot, const Color& color) {
    for (size_t i = 0; i < _slots.size(); ++i) {
        // Own is read at painting, so no Pose is needed, and a change of skin leaves it alone.
        if (_figure->Slots[i].Name == slot) _slots[i].Own = color;
    }
}

void FigurePlayer::TintSlots(const std::string& prefix, const Color& color) {
    for (size_t i = 0; i < _slots.size(); ++i) {
        if (_figure->Slots[i].Name.starts_with(prefix)) _slots[i].Own = color;
    }
}

// --- Animations -----------------------------------------------------------------------------------------------------

const std::string& FigurePlayer::Animation() const {
    static const std::string none;
    return _animation ? _animation->Name : none;
}

float FigurePlayer::Length(const std::string& animation) const {
    const auto* found = _figure ? _figure->Find(animation) : nullptr;
    return found ? found->Length : 0;
}

bool FigurePlayer::Play(const std::string& animation, bool loop, Completed completed) {
    const auto* found = _figure ? _figure->Find(animation) : nullptr;
    if (!found) {
        completed(animation);
        return false;
    }
    // _bones holds the pose as shown, blend included, so an animation that breaks into a blend
    // starts without a jump.
    _mixFrom = _bones;
    _mixed = 0;
    _mixing = _animation ? Mix : 0;  // from the pose it was drawn in it begins at once
    _animation = found;
    _loop = loop;
    _completed = std::move(completed);
    _time = 0;
    _ends = 0;
    EntrySpeed = 1;
    // Tells an Advance that is just calling completed that its animation has been replaced.
    ++_run;
    _startedIn = Clock::Instance().Frame();
    Pose();
    return true;
}

void FigurePlayer::SetTime(float time) {
    _time = time;
    // Loops jumped over count as told: at length 0.8, time 2.0 gives 2 ends, and the next is told
    // at 2.4. An animation without loop that is set to its end or beyond is finished without a
    // call.
    _ends = _animation && _animation->Length > 0 ? int(time / _animation->Length) : 0;
    Pose();
}

void FigurePlayer::Stop() {
    ++_run;
    _animation = nullptr;
    _completed = nullptr;
    _time = 0;
    _mixing = 0;
    Pose();
}

void FigurePlayer::Animate() {
    // The frame in which Play was called passes no time, so the animation begins at 0 and not one
    // frame in.
    bool justStarted = _startedIn == Clock::Instance().Frame();
    Step(justStarted ? 0 : Clock::Instance().Delta());
}

void FigurePlayer::Step(float seconds) {
    if (!_figure) return;
    // The blend follows Speed but not EntrySpeed: 0.15 s at Speed 2 takes 0.075 s.
    _mixed += seconds * Speed;
    Advance(double(seconds) * Speed * EntrySpeed);
    Pose();
    Posed();
}

void FigurePlayer::Advance(double seconds) {
    if (!_animation || (_ends > 0 && !_loop)) return;
    _time += seconds;
    double length = _animation->Length;
    // One long step can pass several ends: length 0.5 and time 1.3 tell two, at 0.5 and 1.0. If
    // completed starts or stops an animation, _run changes and the loop ends.
    for (uint32_t run = _run; run == _run && _time >= length * (_ends + 1) - Clock::Tolerance;) {
        ++_ends;
        if (!_loop) _time = length;
        // Copied, since the call may set another figure and the name would go with the old one.
        std::string name = _animation->Name;
        Completed completed = _completed;  // it may play another one
        Guarded("the end of an animation", [&] { completed(name); });
        // Without a length the next end would be due at once, for ever, so such a loop is told
        // once a step.
        if (!_loop || length <= Clock::Tolerance) return;
    }
}

// --- Poses ----------------------------------------------------------------------------------------------------------

void FigurePlayer::Pose() {
    if (!_figure) return;
    // Bones and slots without a track fall back to how they were drawn, and nothing lingers from
    // the previous animation.
    std::ranges::fill(_bones, BonePose());
    for (SlotLook& slot : _slots) slot.Now = {}, slot.Wanted = &slot.Worn;
    if (_animation) {
        float length = _animation->Length, time = float(_time);
        if (_loop && length > 0) time = float(std::fmod(_time, length));
        for (auto& track : _animation->Tracks) Apply(track, time);
    }
    float part = _mixing > 0 ? Clamp01(_mixed / _mixing) : 1;
    for (size_t i = 0; i < _bones.size(); ++i) {
        BonePose& pose = _bones[i];
        if (part < 1) {
            // _mixFrom matches _bones in size, since Play copies it and SetFigure, by way of Stop,
            // sets _mixing to 0. Only bones blend; sprites and tints change at once.
            const BonePose& from = _mixFrom[i];
            pose = {Lerp(from.At, pose.At, part), Lerp(from.Angle, pose.Angle, part),
                    Lerp(from.Scale, pose.Scale, part)};
        }
        const auto& bone = _figure->Bones[i];
        float turn = (bone.Angle + pose.Angle) * ToRadians, c = std::cos(turn), s = std::sin(turn);
        // Scales, then turns, then moves: with scale 2 by 1 and a turn of 90 degrees the X axis
        // becomes (0, 2).
        Affine own{{c * pose.Scale.X, s * pose.Scale.X},
                   {-s * pose.Scale.Y, c * pose.Scale.Y},
                   {0, 0, 1},
                   bone.Place + pose.At};
        // The parent's place must already be the one of this pass, so parents have to stand first
        // in Bones.
        _places[i] = bone.Parent < 0 ? own : _places[size_t(bone.Parent)] * own;
    }
    for (SlotLook& slot : _slots) {
        // The lookup runs only when the name changes, so a name that finds nothing is not asked
        // for again either.
        if (*slot.Wanted == slot.Shown) continue;
        slot.Shown = *slot.Wanted;
        slot.Picture = slot.Shown.empty() ? nullptr : Content::Instance().FindSprite(slot.Shown);
    }
}

void FigurePlayer::Apply(const FigureData::Track& track, float time) {
    size_t target = size_t(track.Target);
    Color value = track.Keys.ValueAt(time);
    switch (track.Keys.Value) {
        case ClipTrack::What::Position: _bones[target].At = {value.R, value.G}; break;
        case ClipTrack::What::Angle: _bones[target].Angle = value.R; break;
        case ClipTrack::What::Scale: _bones[target].Scale = {value.R, value.G}; break;
        case ClipTrack::What::Alpha: _slots[target].Now.A = value.R; break;
        // Keeps the alpha, so tint and alpha tracks can come in either order; a tint key's own
        // alpha counts for nothing.
        case ClipTrack::What::Tint: _slots[target].Now = {value.R, value.G, value.B, _slots[target].Now.A}; break;
        case ClipTrack::What::Picture: _slots[target].Wanted = &track.Keys.KeyAt(time).Name; break;
        default: break;
    }
}

int FigurePlayer::FindBone(std::string_view bone) const {
    for (size_t i = 0; i < _bones.size(); ++i) {
        if (_figure->Bones[i].Name == bone) return int(i);
    }
    return -1;
}

Affine FigurePlayer::Outer() const {
    // The two flips cancel each other: Mirrored with FlipX gives 1, just one of them gives -1.
    return Affine::Make({}, {}, {FlipX != (_figure && _figure->Mirrored) ? -1.f : 1.f, 1, 1});
}

Vec2 FigurePlayer::BonePosition(const std::string& bone) const {
    int index = FindBone(bone);
    return index < 0 ? Vec2() : Outer().Point(_places[size_t(index)].Origin).Flat();
}

// --- Painting -------------------------------------------------------------------------------------------------------

template <class F>
void FigurePlayer::ForEachPicture(F&& call) const {
    for (size_t i = 0; i < _slots.size(); ++i) {
        const SlotLook& slot = _slots[i];
        if (!slot.Picture) continue;
        // A sprite of 100 by 40 with its pivot at 0.5, 0 begins at -50, 0, which puts the pivot on
        // the bone's origin.
        Vec2 size = slot.Picture->Size, corner = -(size * slot.Picture->Pivot);
        call(slot, _places[size_t(_figure->Slots[i].Bone)], Rect{corner.X, corner.Y, size.X, size.Y});
    }
}

Rect FigurePlayer::Extent() const {
    // Starts inside out, so the first corner sets both. If no slot has a sprite, min stays above
    // max and the result is an empty Rect.
    Vec2 min{INFINITY, INFINITY}, max = -min;
    Affine outer = Outer();
    ForEachPicture([&](const SlotLook&, const Affine& place, const Rect& area) {
        for (Vec2 corner : {area.Min(), Vec2(area.Right(), area.Y), area.Max(), Vec2(area.X, area.Top())}) {
            Vec2 at = (outer * place).Point(corner).Flat();
            min = {std::min(min.X, at.X), std::min(min.Y, at.Y)};
            max = {std::max(max.X, at.X), std::max(max.Y, at.Y)};
        }
    });
    return min.X <= max.X ? Rect{min.X, min.Y, max.X - min.X, max.Y - min.Y} : Rect();
}

void FigurePlayer::PaintFigure(Painter& painter, const Color& tint) const {
    Affine before = painter.Place(), outer = before * Outer();
    Color all = tint * Lerp(Color(), Color{Wash.R, Wash.G, Wash.B}, Wash.A);
    ForEachPicture([&](const SlotLook& slot, const Affine& place, const Rect& area) {
        painter.SetPlace(outer * place);
        painter.DrawSprite(*slot.Picture, area, slot.Skin * slot.Own * slot.Now * all);
    });
    painter.SetPlace(before);
}

void FigureRenderer::Paint(Painter& painter) {
    Affine before = painter.Place();
    painter.SetPlace(before * Affine::Make({}, {}, {0.01f, 0.01f, 1}));
    PaintFigure(painter, Tint);
    painter.SetPlace(before);
}

void FigureGraphic::Paint(Painter& painter) { PaintFigure(painter, Tint); }

// --- Copies ---------------------------------------------------------------------------------------------------------

void FigurePlayer::CopyFigure(const FigurePlayer& original) {
    Speed = original.Speed;
    Mix = original.Mix;
    FlipX = original.FlipX;
    Wash = original.Wash;
    // _skin is set before SetFigure, which puts it on; the tints follow after, as SetFigure makes
    // the slots anew.
    _skin = original._skin;
    SetFigure(original._figure, original._look);
    for (size_t i = 0; i < _slots.size(); ++i) _slots[i].Own = original._slots[i].Own;
    if (!original._animation) return;
    // Without completed the copy tells no ends. SetTime has to follow, since Play sets the time to
    // 0.
    Play(original.Animation(), original._loop);
    SetTime(original.Time());
}

void FigureRenderer::CopyLook(const Component& original) {
    Renderer::CopyLook(original);
    CopyFigure(static_cast<const FigureRenderer&>(original));
}

void FigureGraphic::CopyLook(const Component& original) {
    Graphic::CopyLook(original);
    CopyFigure(static_cast<const FigureGraphic&>(original));
}
