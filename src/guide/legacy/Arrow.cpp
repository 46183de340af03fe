/*
 * Keeps an arrow beside a target node and swings it to and fro on the side that SetTarget was
 * given. The pose is chosen once, the place is worked out anew in each late frame.
 */
#include "guide/legacy/Arrow.h"

#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"
#include "ui/window/UIRoot.h"

void Arrow::SetTarget(Ref<Node> target, Side side, float scale) {
    constexpr float distance = 2;
    // Indexed by Side, so the order must be the same as there.
    constexpr struct {
        Vec2 Away;
        float Angle;
    } poses[] = {{{0, 0}, 0}, {{1, 0}, -90}, {{-1, 0}, 90}, {{0, -1}, 180}, {{0, 1}, 0}};

    if (!_arrow) _arrow = UIRoot::LoadTemplet("Home/Arrow")->MakeIn(Host());
    _arrow->SetLocalScale(scale);
    _arrow->SetAngle(poses[int(side)].Angle);
    _target = target;
    _away = poses[int(side)].Away;
    _distance = distance * scale;
    _since = Clock::Instance().Time();
}

void Arrow::OnLateFrame() {
    constexpr float swing = 0.5f, secondsOneWay = 0.5f;
    if (!_target) return;
    // Folds time into a triangle one second long: after 0.25 s the eased input is 0.5, after 0.5 s
    // it peaks at 1, after 0.75 s it is 0.5 again.
    float ways = std::fmod((Clock::Instance().Time() - _since) / secondsOneWay, 2.f);
    float out = swing * EaseAt(Ease::OutQuad, 1 - std::abs(1 - ways));
    _arrow->SetPosition(_target->ToWorld(_target->Area().Center()) + _away * (_distance + out));
}
