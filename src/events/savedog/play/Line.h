#pragma once
#include <vector>

#include "events/savedog/play/Game.h"

namespace SaveDog {

// The one line that the player draws. Finished, it becomes a body, and the attempt begins.
class Line : public Entity {
public:
    static constexpr float Width = 0.2f;

    const std::vector<Vec2>& Points() const { return _drawPositions; }
    bool IsDraw() const { return !_drawPositions.empty(); }
    void Draw(Vec2 point);
    void DrawFinish();  // nothing with fewer than three points: drawing goes on
    void Clear();

    // The right side from the last point back to the first, then the left side; of two points or more.
    static std::vector<Vec2> GetColliderPath(const std::vector<Vec2>& points);

private:
    void OnInit() override;

    bool _isFinished = false;
    std::vector<Vec2> _drawPositions;
};

// Takes the line's points from the pointer, but none in or beyond an obstacle.
class Input : public Component {
public:
    uint32_t layerMask = 1u << Game::ObstacleLayer;

private:
    void OnFrame() override;
    void Reach(Vec2 point, Line& line);

    Vec2 _lastPosition{-9999, -9999};
};

}  // namespace SaveDog
