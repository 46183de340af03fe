/*
 * Lays a round hole over a guide's first target, lets it shrink to its final radius while it
 * follows that target, and decides which touches the mask keeps.
 */
#include "guide/legacy/TutorialMask.h"

#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "guide/legacy/GuideSubSystem.h"

void TutorialMask::SetConfig(const TableGuide& row) {
    constexpr float leastRadius = 15, margin = 1.2f, atFirst = 1.3f;
    // clearMask only makes the mask invisible; TakesHit still keeps touches as before.
    Tint = Color::Hex(0x2a1230, row.clearMask ? 0 : 0.7f);
    _blocksAll = row.blockAll;
    _targets.clear();
    for (size_t i = 0; i < row.targetTypes.size(); ++i)
        _targets.push_back(GuideSubSystem::Instance().GetTarget(row, i));

    Ref<Node> first = _targets.empty() ? nullptr : _targets.front();
    Hole = first ? Shape::Round : Shape::None;
    // A target of 100 by 60 gives max(50, 30, 15) * 1.2 = 60, and the hole starts at 78.
    float radius = first ? std::max({first->Size().X / 2, first->Size().Y / 2, leastRadius}) * margin : 0;
    _radius = {.Current = radius * atFirst, .Target = radius};
    HalfSize = {_radius.Current, _radius.Current};
    if (first) Center = PlaceOf(*first);
}

void TutorialMask::OnFrame() {
    constexpr float smoothTime = 0.3f;
    if (_targets.empty() || !_targets.front()) return;
    _radius.Step(Clock::Instance().Delta(), smoothTime);
    HalfSize = {_radius.Current, _radius.Current};
    Center = PlaceOf(*_targets.front());
}

bool TutorialMask::TakesHit(Vec2 screen) {
    Vec2 touch = OnCanvas()->ScreenToLocal(Host(), screen);
    // Measured by the final radius, so the area that lets touches through doesn't change while the
    // hole shrinks.
    auto isNear = [&](const Ref<Node>& target) { return target && Distance(PlaceOf(*target), touch) < _radius.Target; };
    return _blocksAll || std::ranges::none_of(_targets, isNear);
}
