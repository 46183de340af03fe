/*
 * Gives off small sprites from a node, moves them and paints them. OnAnimate passes the frame's
 * time to Advance, which ages and moves the specks, drops those whose life is over, adds up in
 * _due how many new ones are owed and has Emit make them. Paint draws each by the share of its
 * life that has passed. _emits says whether more may come, and _time set to 0 begins afresh.
 */
#include "engine/motion/Particles.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Clock.h"

// A chance of their own: effects change nothing of what the game draws by lot.
struct ParticleChance : Singleton<ParticleChance> {
    Random Source{1};
    float Within(const Particles::Range& range) { return Source.Range(range.From, std::max(range.From, range.To)); }
};

template <class T>
static T Follow(const std::vector<Particles::Key<T>>& keys, float part) {
    // Needs at least one key, sorted by At. next lies after part and last does not, so the
    // division is never by 0: keys at 0.2 and 0.6 with part 0.3 give 0.1 / 0.4 = 0.25.
    auto next = std::ranges::find_if(keys, [=](auto& key) { return key.At > part; });
    if (next == keys.begin()) return keys.front().Value;
    if (next == keys.end()) return keys.back().Value;
    auto last = next - 1;
    return Lerp(last->Value, next->Value, (part - last->At) / (next->At - last->At));
}

void Particles::Play() {
    for (auto& particles : Host().GetAll<Particles>()) {
        // Specks already out live on; the 0 makes the next Advance clear _due.
        particles->_time = 0;
        particles->_emits = true;
    }
}

void Particles::Stop(bool clear) {
    for (auto& particles : Host().GetAll<Particles>()) {
        particles->_emits = false;
        if (clear) particles->_specks.clear();
    }
}

void Particles::SetLoops(bool loops) {
    Loops = loops;
    if (Length <= 0) Length = 1;
}

bool Particles::Playing() const { return _emits || !_specks.empty(); }

void Particles::OnEnable() {
    Renderer::OnEnable();
    _specks.clear();
    _time = 0;
    _emits = true;
    IsStill = false;
    // Set before the warming, or the first specks would be spread along the way from the node's
    // earlier position.
    _before = Host().Position();
    constexpr float warmingStep = 0.05f;
    // Runs through the delay and the longest life, so that the effect appears as if it had been
    // going for a while.
    for (float warmed = 0; Prewarm && warmed < Delay + Life.To; warmed += warmingStep) Advance(warmingStep);
}

void Particles::OnAnimate() {
    float seconds = RealTime ? Clock::Instance().RealDelta() : Clock::Instance().Delta();
    if (seconds > 0 && !IsStill) Advance(seconds);
}

void Particles::Advance(float seconds) {
    for (Speck& speck : _specks) {
        speck.Age += seconds;
        // Force and Gravity build up in Move from step to step; Drift is added to the place alone
        // and never speeds a speck up.
        speck.Move += (Force - Vec2(0, Gravity)) * seconds;
        speck.Place += (speck.Move + Drift) * seconds;
        speck.Angle += speck.Spin * seconds;
    }
    std::erase_if(_specks, [](const Speck& speck) { return speck.Age >= speck.Life; });
    // Kept up even when nothing is emitted, or a later Play would spread specks from an old
    // position. From here on _before is the new position and before the former one.
    Vec3 before = std::exchange(_before, Host().Position());
    if (!_emits) return;
    if (_time == 0) _due = 0;
    float from = _time - Delay, to = from + seconds;
    _time += seconds;
    if (to <= 0) return;
    // One step a round goes from 0 or less to above 0, so Burst counts once. For the rate only
    // time after the delay counts: a step from -0.02 to 0.03 adds 0.03 s.
    if (from <= 0) _due += float(Burst);
    _due += PerSecond * std::max(0.f, (Length > 0 ? std::min(to, Length) : to) - std::max(from, 0.f));
    for (const TimedBurst& burst : LaterBursts) {
        // The start is included and the end is not, so a burst on the border of two steps counts
        // once.
        if (burst.At >= from && burst.At < to) _due += burst.Count;
    }
    // Spreads the specks along the node's path: with 3.5 due they lie 2.5, 1.5 and 0.5 parts of
    // 3.5 back towards the former position, and 0.5 is left for the next step.
    for (float all = _due; _due >= 1; --_due) Emit(Lerp(_before, before, (_due - 1) / all));
    bool isOver = Length > 0 && to >= Length;
    // Back to Delay and not to 0: the next round skips the delay but has its Burst again, as from
    // is then 0.
    if (isOver && Loops) _time = Delay;
    _emits = Loops || (!isOver && (PerSecond > 0 || !LaterBursts.empty()));
}

void Particles::Emit(Vec3 from) {
    auto& chance = ParticleChance::Instance();
    float direction = chance.Within(Direction) * ToRadians, speed = chance.Within(Speed);
    Vec2 place{chance.Within({-Area.X / 2, Area.X / 2}), chance.Within({-Area.Y / 2, Area.Y / 2})};
    Vec2 move = Vec2(std::cos(direction), std::sin(direction)) * speed;
    float angle = Turn.From;
    if (Turn.From != Turn.To) {
        angle = chance.Within(Turn);
    } else if (Spin.From != Spin.To) {
        angle = chance.Within({0, 360});
    }
    float size = chance.Within(Size);
    if (Stays) {
        // Specks that stay take the node's position and scale at birth, in hundredths of a world
        // unit; what the node does later no longer reaches them.
        float scale = Host().WorldScale().X * (Host().HasRect() ? 100 : 1);
        place = from.Flat() * 100 + place * scale;
        move = move * scale;
        size *= scale;
    }
    _specks.push_back({place, move, 0, chance.Within(Life), size, angle, chance.Within(Spin)});
}

Sprite Particles::TileAt(float part) const {
    // Half of a life with 4 by 2 tiles gives index 4: column 0, row 1. Advance removes a speck
    // once its age reaches its life, which keeps part below 1 and the index in range.
    int index = int(part * float(TilesAcross * TilesDown));
    Sprite tile = *Picture;
    Vec2 size{tile.Part.Width / float(TilesAcross), tile.Part.Height / float(TilesDown)};
    tile.Part = {tile.Part.X + size.X * float(index % TilesAcross), tile.Part.Y + size.Y * float(index / TilesAcross),
                 size.X, size.Y};
    return tile;
}

void Particles::Paint(Painter& painter) {
    if (!Picture) return;
    float unit = Host().HasRect() && !Stays ? 1 : 0.01f;
    // The inverse takes the node's placement out again, since specks that stay hold places in the
    // world.
    Affine before = painter.Place(), from = Stays ? before * Host().Placement().Inverse() : before;
    Affine outer = from * Affine::Make({}, {}, {unit, unit, 1});
    Vec2 size = Picture->Size;
    Rect place{-size.X * Picture->Pivot.X, -size.Y * Picture->Pivot.Y, size.X, size.Y};
    for (const Speck& speck : _specks) {
        float part = speck.Age / speck.Life;
        float scale = speck.Size * (SizeKeys.empty() ? Lerp(1, EndSize, part) : Follow(SizeKeys, part));
        painter.SetPlace(outer * Affine::Make(speck.Place, Quat::Euler({0, 0, speck.Angle}), {scale, scale, 1}));
        Color color = (ColorKeys.empty() ? Lerp(From, To, part) : Follow(ColorKeys, part)) * Tint;
        if (TilesAcross * TilesDown > 1) {
            painter.DrawSprite(TileAt(part), place, color);
        } else {
            painter.DrawSprite(*Picture, place, color);
        }
    }
    painter.SetPlace(before);
}

void Particles::CopyLook(const Component& original) {
    Renderer::CopyLook(original);
    auto& from = static_cast<const Particles&>(original);
    // Only settings are copied; specks, _time and _emits are not, so the copy runs its own course.
    // A new setting has to be added here as well.
    Picture = from.Picture;
    Burst = from.Burst;
    PerSecond = from.PerSecond;
    Length = from.Length;
    Life = from.Life;
    Speed = from.Speed;
    Direction = from.Direction;
    Size = from.Size;
    Spin = from.Spin;
    Area = from.Area;
    Gravity = from.Gravity;
    EndSize = from.EndSize;
    From = from.From;
    To = from.To;
    ColorKeys = from.ColorKeys;
    SizeKeys = from.SizeKeys;
    Stays = from.Stays;
    RealTime = from.RealTime;
    LaterBursts = from.LaterBursts;
    Delay = from.Delay;
    Loops = from.Loops;
    Prewarm = from.Prewarm;
    Turn = from.Turn;
    Drift = from.Drift;
    Force = from.Force;
    TilesAcross = from.TilesAcross;
    TilesDown = from.TilesDown;
}
