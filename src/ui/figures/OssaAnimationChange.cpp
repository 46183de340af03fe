/*
 * Compares AnimationIndex with the last place that was really started, and plays when they differ.
 * As _lastIndex changes only on success, a figure that isn't ready yet is tried again in each
 * frame.
 */
#include "ui/figures/OssaAnimationChange.h"

#include "engine/content/Template.h"
#include "engine/motion/Figure.h"
#include "engine/scene/Node.h"

// In templates: animation-index="2", or "2 loop".
static void ReadAnimationIndex(Node& node, const std::string& value) {
    auto& change = node.GetOrAdd<OssaAnimationChange>();
    // Without a space, find gives npos and the whole value is read as the number.
    change.AnimationIndex = int(ReadNumbers(value.substr(0, value.find(' ')), 1)[0]);
    change.AnimationLoop = value.ends_with("loop");
}
static const bool NAMELESS = Template::AddAttribute("animation-index", &ReadAnimationIndex);

void OssaAnimationChange::OnFrame() {
    // Blends from the animation before, unless none has been started yet.
    if (AnimationIndex != _lastIndex) Play(_lastIndex < 0);
}

void OssaAnimationChange::CopyLook(const Component& original) {
    auto& other = static_cast<const OssaAnimationChange&>(original);
    // _lastIndex is left out, so the copy starts its animation by itself.
    AnimationIndex = other.AnimationIndex;
    AnimationLoop = other.AnimationLoop;
}

void OssaAnimationChange::Play(bool atOnce) {
    auto figure = Host().Get<FigureGraphic>();
    if (!figure || !figure->Figure()) return;
    const auto& animations = figure->Figure()->Animations;
    if (AnimationIndex < 0 || AnimationIndex >= int(animations.size())) return;
    if (atOnce) figure->Stop();  // nothing to blend from
    figure->Play(animations[size_t(AnimationIndex)].Name, AnimationLoop);
    if (atOnce) figure->Step(0);
    _lastIndex = AnimationIndex;
}
