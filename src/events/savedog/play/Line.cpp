#include "events/savedog/play/Line.h"

#include "engine/content/Template.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Painter.h"
#include "engine/physics/Physics.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Pointer.h"
#include "events/savedog/play/Game.h"
#include "ui/notices/NoticeController.h"
#include "ui/window/UIManager.h"

namespace SaveDog {

// A line as thick ink with round ends and corners, and a lighter core.
class LineRenderer : public Renderer {
public:
    void Paint(Painter& painter) override {
        Stroke(painter, Line::Width, Color::Hex(0x4A2545));
        Stroke(painter, Line::Width * 0.45f, Color::Hex(0x7E4D7A));
    }

private:
    void Stroke(Painter& painter, float width, const Color& color) const {
        const std::vector<Vec2>& points = GetComponent<Line>()->Points();
        for (size_t i = 0; i < points.size(); ++i) {
            Dot(painter, points[i], width / 2, color);
            if (i > 0) painter.Line({&points[i - 1], 2}, width, color);
        }
    }

    static void Dot(Painter& painter, Vec2 center, float radius, const Color& color) {
        static constexpr int Fan[] = {0, 1, 2, 0, 2, 3, 0, 3, 4, 0, 4, 5, 0, 5, 6, 0, 6, 7};
        Vertex corners[8];
        for (int i = 0; i < 8; ++i) {
            float angle = float(i) * Pi / 4;
            corners[i] = {center + Vec2(std::cos(angle), std::sin(angle)) * radius, color, {}};
        }
        painter.Triangles(nullptr, corners, Fan);
    }
};

static const bool NAMELESS = Template::AddComponent("SaveDog.Line", [](Node& node) { node.Add<Line>(); });
static const bool NAMELESS = Template::AddComponent("SaveDog.Input", [](Node& node) { node.Add<Input>(); });

void Line::OnInit() {
    constexpr int AboveTheDog = 6;
    Host().GetOrAdd<LineRenderer>().Order = AboveTheDog;
}

void Line::Draw(Vec2 point) {
    if (_isFinished || std::ranges::find(_drawPositions, point) != _drawPositions.end()) return;
    _drawPositions.push_back(point);
}

void Line::DrawFinish() {
    constexpr size_t FewestPoints = 3;
    if (_isFinished || _drawPositions.size() < FewestPoints) return;
    _isFinished = true;
    GetComponent<Body>()->SetStroke(GetColliderPath(_drawPositions));
    Game& game = *Game::Instance();
    for (auto& other : game.entities) {
        Type kind = other->type;
        if (kind == Type::Born || kind == Type::Dead || kind == Type::Disappear) IgnoreCollision(*other);
    }
    game.Begin();
}

void Line::Clear() {
    _drawPositions.clear();
    _isFinished = false;
}

std::vector<Vec2> Line::GetColliderPath(const std::vector<Vec2>& points) {
    size_t count = points.size();
    std::vector<Vec2> outline(2 * count);
    for (size_t i = 0; i < count; ++i) {
        size_t start = std::min(i, count - 2);
        Vec2 way = points.at(start + 1) - points[start];
        float angle = std::atan2(way.Y, way.X);  // there is one however short the way
        Vec2 left = Vec2(-std::sin(angle), std::cos(angle)) * (Width / 2);
        outline[count - 1 - i] = points[i] - left;
        outline[count + i] = points[i] + left;
    }
    return outline;
}

// --- The pointer ----------------------------------------------------------------------------------------------------

static bool IsOverButton(::Input& pointer) {
    auto hits = pointer.HitTest(pointer.PrimaryPosition());
    return !hits.empty() && hits.front()->GetAbove<Button>();
}

void Input::OnFrame() {
    ::Input& pointer = ::Input::Instance();
    auto game = Game::Instance();
    if (pointer.Touches().size() > 1 || !game || !game->inputEnable || game->IsStarted) return;
    if (UIManager::Instance().IsWindowOpen(NoticeController::Path)) return;  // a question lies over the level
    // A press on a button is not the beginning of a line.
    if (pointer.PrimaryHeld() && (game->line->IsDraw() || !IsOverButton(pointer))) {
        Reach(game->mainCamera->ScreenToWorld(pointer.PrimaryPosition()).Flat(), *game->line);
    }
    if (pointer.PrimaryUp()) game->line->DrawFinish();
}

void Input::Reach(Vec2 point, Line& line) {
    constexpr float Unmoved = 1e-5f;
    if (Distance(point, _lastPosition) < Unmoved) return;
    const PhysicsSpace& space = *Host().GetAbove<PhysicsSpace>();
    if (space.IsInside(point, layerMask)) return;
    if (line.IsDraw() && space.IsBlocked(point, _lastPosition, layerMask)) return;
    line.Draw(point);
    _lastPosition = point;
}

}  // namespace SaveDog
