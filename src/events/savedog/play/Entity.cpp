#include "events/savedog/play/Entity.h"

#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/physics/Physics.h"
#include "events/savedog/play/Game.h"

namespace SaveDog {

static void ReadEntity(Node& node, const std::string& value) {
    constexpr std::string_view Types[] = {"None", "Goal", "Line", "Enemy", "Born", "Dead", "Disappear"};
    auto type = std::ranges::find(Types, ReadWords(value).at(0));
    if (type == std::end(Types)) return Log::Error("no entity is " + value);
    auto numbers = ReadNumbers(value, 4);
    Entity& entity = node.GetOrAdd<Entity>();
    entity.type = Entity::Type(type - Types);
    entity.group = int(numbers[1]);
    entity.hp = int(numbers[2]);
    entity.atk = int(numbers[3]);
}
static const bool NAMELESS = Template::AddAttribute("entity", &ReadEntity);

bool IsAttemptRunning() {
    auto game = Game::Instance();
    return game && game->IsStarted;
}

void Entity::Init() {
    if (auto body = GetComponent<Body>()) body->Touched = {this, &Entity::OnTouch};
    OnInit();
}

void Entity::Sleep() {
    _isSleep = true;
    if (auto body = GetComponent<Body>()) body->Sleep();
}

void Entity::WakeUp() {
    _isSleep = false;
    if (auto body = GetComponent<Body>()) body->WakeUp();
}

void Entity::IgnoreCollision(const Entity& other) {
    auto own = GetComponent<Body>(), others = other.GetComponent<Body>();
    if (own && others) own->Ignore(*others);
}

void Entity::OnFrame() {
    if (!_isSleep) OnUpdate();
}

void Entity::OnAttacked(Entity&, int damage) { hp = std::max(hp - damage, 0); }

void Entity::OnTouch(Body& body) {
    auto other = body.GetComponent<Entity>();
    if (!IsAttemptRunning() || !other) return;
    OnCollision(*other);
    if (IsDead() || other->group <= group) return;
    OnAttacked(*other, other->atk);
    if (IsDead()) OnDead(*other);
}

}  // namespace SaveDog
