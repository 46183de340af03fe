#pragma once
#include <optional>

#include "engine/draw/Camera.h"
#include "meta/aquarium/FishConfigManager.h"

namespace FishAndDeco {

// The scene of a tank: its camera and background, the room that fish and decorations have, and touches on the water.
class FishPoolGraphic : public Component {
public:
    static constexpr float HalfHeight = 2.46f;     // of the view
    static constexpr Vec2 SpawnArea{4, 2};         // fish head for points so far from the middle
    static constexpr float NearZ = 10, FarZ = 11;  // and between these depths

    void Bind(const Tables::FishPool& pool, Action onWaterTouched);

    Camera& View() const { return *_camera; }
    Node& FishParent() const { return *_fishParent; }
    Node& DecoParent() const { return *_decoParent; }
    Vec2 KeepInView(Vec2 decoPlace) const;

    // Points of the world for fish.
    Vec3 RandomPosition(std::optional<Vec3> last = {}) const;  // in the outer third across from the last one
    Vec3 RandomFeedPosition() const;
    Vec3 GetRandomFacingPoint() const;

private:
    void OnFrame() override;
    void OnDestroy() override;
    void ShowBackground();
    void FitDevice();
    void UpdateTouchCheck();

    Ref<Camera> _camera;
    Ref<SpriteRenderer> _background;
    Ref<Node> _fishParent, _decoParent;
    std::string _backgroundPath;
    Vec2 _fittedTo;  // the size of the screen
    Vec2 _decoMin, _decoMax;
    Action _onWaterTouched;
};

}  // namespace FishAndDeco
