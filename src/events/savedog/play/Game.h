#pragma once
#include <vector>

#include "engine/core/Delegate.h"
#include "events/savedog/play/Entity.h"

class Camera;

namespace SaveDog {

class Line;

// One attempt at a level, on that level's root: all sleeps until the line is drawn, then the dog has to last.
class Game : public Component {
public:
    static constexpr int SceneryLayer = 20, ObstacleLayer = 21;  // no line is drawn through what is on the second

    static Ref<Game> Instance();  // the newest: for the rest of a retry's frame there are two

    std::vector<Ref<Entity>> entities;
    Ref<Line> line;
    Ref<Camera> mainCamera;
    bool IsStarted = false;
    float countdown = 0;
    Delegate<void(bool isPassed)> OnEnd;
    bool inputEnable = false, audioEnable = false;

    void Begin();
    void End(bool isPassed);
    Ref<Entity> Find(Entity::Type type, Vec2 position) const;  // the nearest

private:
    void OnCreate() override;
    void OnStart() override;
    void OnFrame() override;
};

}  // namespace SaveDog
