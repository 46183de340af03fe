#include "events/savedog/play/Game.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/core/Singleton.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "events/savedog/play/Line.h"

namespace SaveDog {

struct NewestGame : Singleton<NewestGame> {
    Ref<Game> Is;
};

// countdown="8": the root of a level, in which the dog has to last so many seconds
static const bool NAMELESS = Template::AddAttribute("countdown", [](Node& level, const std::string& seconds) {
    level.GetOrAdd<PhysicsSpace>();
    level.GetOrAdd<Game>().countdown = ReadNumbers(seconds, 1)[0];
});

Ref<Game> Game::Instance() { return NewestGame::Instance().Is; }

void Game::OnCreate() {
    NewestGame::Instance().Is = this;
    Host().Visit([](Node& node) {
        if (node.Layer != ObstacleLayer) node.Layer = SceneryLayer;
        return true;
    });
    line = Host().Get<Line>("Line");
    if (auto main = Host().Parent()) mainCamera = main->Get<Camera>("Camera");
}

void Game::OnStart() {
    using enum Entity::Type;
    entities = Host().GetAll<Entity>(false);
    for (auto& entity : entities) {
        entity->Init();
        entity->Sleep();
        if (entity->type != Enemy) continue;
        for (auto& other : entities) {
            if (other->type == Enemy || other->type == Born) entity->IgnoreCollision(*other);
        }
    }
}

void Game::Begin() {
    for (auto& entity : entities) entity->WakeUp();
    IsStarted = true;
    auto animators = Host().GetAll<Animator>(false);
    if (!animators.empty()) animators.front()->Play("Stop");
}

void Game::OnFrame() {
    if (!IsStarted) return;
    if (countdown <= 0) return End(true);
    countdown -= Clock::Instance().Delta();
}

void Game::End(bool isPassed) {
    if (IsStarted) Ferrunkit::DebugUtil::Log(isPassed ? "Game Win" : "Game Loss");
    std::exchange(OnEnd, nullptr)(isPassed);
    IsStarted = false;
    for (auto& entity : entities) std::invoke(isPassed ? &Entity::OnWin : &Entity::OnFail, *entity);
}

Ref<Entity> Game::Find(Entity::Type type, Vec2 position) const {
    Ref<Entity> nearest;
    for (auto& entity : entities) {
        if (entity->type != type) continue;
        if (!nearest || Distance(entity->Position(), position) < Distance(nearest->Position(), position)) {
            nearest = entity;
        }
    }
    return nearest;
}

}  // namespace SaveDog
