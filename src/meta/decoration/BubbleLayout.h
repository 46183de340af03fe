#pragma once
#include <span>

#include "engine/core/Delegate.h"
#include "engine/core/Math.h"

class Node;

// A round marker, as the layout sees it.
struct FDGNode {
    int Id = 0;
    Vec2 Position;
    float Size = 0;
    bool IsPin = false;  // it pushes others, and stays
};

// Markers that overlap push each other apart, until they are at rest or a fixed number of steps is used up. None
// is pushed out of the area.
namespace BubbleFDG {
void StartSimulatePos(std::span<const FDGNode> markers, Rect area,
                      const Delegate<void(int id, Vec2 position)>& onSetPosition);
}

enum class BubbleArea { LeftTop = 1, RightTop, LeftBottom, RightBottom };

// Where the label of a marker goes: on the line from the nearest corner of an area through the marker, beyond that.
struct BubbleLabelInfo {
    static constexpr float L = 300;  // from the marker

    BubbleLabelInfo(const Node& marker, const Node& area);

    BubbleArea Area;
    Vec2 CornerPos, LabelPos;
    float Angle;
};

// Places the style panel beside a bubble. Both places are on a screen of this size, from its lower left.
namespace SelectUIFit {
inline constexpr Vec2 DesignSize{1365, 768};
Vec2 PanelPosition(Vec2 bubble);
}  // namespace SelectUIFit
