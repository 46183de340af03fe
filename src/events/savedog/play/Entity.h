#pragma once
#include "engine/scene/Node.h"

class Body;

namespace SaveDog {

class Game;

// Whatever takes part in contacts. It is hurt by those of a higher group alone.
//   entity="Enemy 1 1 1": type, group, hp, atk
class Entity : public Component {
public:
    enum class Type { None, Goal, Line, Enemy, Born, Dead, Disappear };

    Type type = Type::None;
    int group = 0, hp = 1, atk = 0;

    bool IsDead() const { return hp < 1; }
    Vec2 Position() const { return Host().Position().Flat(); }
    void SetPosition(Vec2 position) { Host().SetPosition({position, Z()}); }
    float Z() const { return Host().Position().Z; }

    void Init();
    void Sleep();
    void WakeUp();
    void IgnoreCollision(const Entity& other);

    virtual void OnWin() {}
    virtual void OnFail() {}

protected:
    virtual void OnInit() {}
    virtual void OnUpdate() {}  // each frame while it is awake
    virtual void OnCollision(Entity& /*other*/) {}
    virtual void OnAttacked(Entity& attacker, int damage);
    virtual void OnDead(Entity& /*killer*/) {}

    void OnFrame() override;

private:
    void OnTouch(Body& body);

    bool _isSleep = false;
};

bool IsAttemptRunning();

}  // namespace SaveDog
