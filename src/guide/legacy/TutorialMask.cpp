#include "guide/legacy/TutorialMask.h"

#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "guide/legacy/GuideSubSystem.h"

void TutorialMask::SetConfig(const TableGuide& row) {
    constexpr float leastRadius = 15, margin = 1.2f, atFirst = 1.3f;
    Tint = Color::Hex(0x2a1230, row.clearMask ? 0 : 0.7f);
    _blocksAll = row.blockAll;
    _targets.clear();
    for (size_t i = 0; i < row.targetTypes.size(); ++i)
        _targets.push_back(GuideSubSystem::Instance().GetTarget(row, i));

    Ref<Node> first = _targets.empty() ? nullptr : _targets.front();
    Hole = first ? Shape::Round : Shape::None;
    _radius = first ? std::max({first->Size().X / 2, first->Size().Y / 2, leastRadius}) * margin : 0;
    _speed = 0;
    HalfSize = Vec2{_radius, _radius} * atFirst;
    if (first) Center = PlaceOf(*first);
}

// The hole closes in like a spring that doesn't swing.
void TutorialMask::OnFrame() {
    constexpr float stiffness = 2 / 0.3f;
    if (_targets.empty() || !_targets.front()) return;
    float seconds = Clock::Instance().Delta(), left = HalfSize.X - _radius;
    float pull = (_speed + stiffness * left) * seconds, decay = std::exp(-stiffness * seconds);
    _speed = (_speed - stiffness * pull) * decay;
    HalfSize.X = HalfSize.Y = _radius + (left + pull) * decay;
    Center = PlaceOf(*_targets.front());
}

bool TutorialMask::TakesHit(Vec2 screen) {
    Vec2 touch = OnCanvas()->ScreenToLocal(Host(), screen);
    auto isNear = [&](const Ref<Node>& target) { return target && Distance(PlaceOf(*target), touch) < _radius; };
    return _blocksAll || std::ranges::none_of(_targets, isNear);
}
