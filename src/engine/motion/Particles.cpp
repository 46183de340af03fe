#include "engine/motion/Particles.h"

#include "engine/core/Random.h"
#include "engine/draw/Painter.h"
#include "engine/scene/Clock.h"

// A chance of their own: effects change nothing of what the game draws by lot.
struct ParticleChance : Singleton<ParticleChance> {
    Random Source{1};
    float Within(const Particles::Range& range) { return Source.Range(range.From, std::max(range.From, range.To)); }
};

void Particles::Play() {
    for (auto& particles : Host().GetAll<Particles>()) {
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

bool Particles::Playing() const { return _emits || !_specks.empty(); }

void Particles::OnEnable() {
    Renderer::OnEnable();
    _specks.clear();
    _time = 0;
    _emits = true;
    _before = Host().Position();
}

void Particles::OnAnimate() {
    float seconds = RealTime ? Clock::Instance().RealDelta() : Clock::Instance().Delta();
    if (seconds <= 0) return;
    for (Speck& speck : _specks) {
        speck.Age += seconds;
        speck.Move.Y -= Gravity * seconds;
        speck.Place += speck.Move * seconds;
        speck.Angle += speck.Spin * seconds;
    }
    std::erase_if(_specks, [](const Speck& speck) { return speck.Age >= speck.Life; });
    Vec3 before = std::exchange(_before, Host().Position());
    if (!_emits) return;
    if (_time == 0) _due = float(Burst);
    float left = Length > 0 ? Length - _time : seconds;
    _due += PerSecond * std::min(seconds, left);
    _time += seconds;
    for (float all = _due; _due >= 1; --_due) Emit(Lerp(_before, before, (_due - 1) / all));
    _emits = PerSecond > 0 && (Length <= 0 || _time < Length);
}

void Particles::Emit(Vec3 from) {
    auto& chance = ParticleChance::Instance();
    float direction = chance.Within(Direction) * ToRadians, speed = chance.Within(Speed);
    Vec2 place{chance.Within({-Area.X / 2, Area.X / 2}), chance.Within({-Area.Y / 2, Area.Y / 2})};
    Vec2 move = Vec2(std::cos(direction), std::sin(direction)) * speed;
    float angle = Spin.From != Spin.To ? chance.Within({0, 360}) : 0, size = chance.Within(Size);
    if (Stays) {
        float scale = Host().WorldScale().X * (Host().HasRect() ? 100 : 1);
        place = from.Flat() * 100 + place * scale;
        move = move * scale;
        size *= scale;
    }
    _specks.push_back({place, move, 0, chance.Within(Life), size, angle, chance.Within(Spin)});
}

void Particles::Paint(Painter& painter) {
    if (!Picture) return;
    float unit = Host().HasRect() && !Stays ? 1 : 0.01f;
    Affine before = painter.Place(), from = Stays ? before * Host().Placement().Inverse() : before;
    Affine outer = from * Affine::Make({}, {}, {unit, unit, 1});
    Vec2 size = Picture->Size;
    Rect place{-size.X * Picture->Pivot.X, -size.Y * Picture->Pivot.Y, size.X, size.Y};
    for (const Speck& speck : _specks) {
        float part = speck.Age / speck.Life, scale = speck.Size * Lerp(1, EndSize, part);
        painter.SetPlace(outer * Affine::Make(speck.Place, Quat::Euler({0, 0, speck.Angle}), {scale, scale, 1}));
        painter.DrawSprite(*Picture, place, Lerp(From, To, part) * Tint);
    }
    painter.SetPlace(before);
}

void Particles::CopyLook(const Component& original) {
    Renderer::CopyLook(original);
    auto& from = static_cast<const Particles&>(original);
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
    Stays = from.Stays;
    RealTime = from.RealTime;
}
