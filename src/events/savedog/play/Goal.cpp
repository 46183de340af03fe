#include "events/savedog/play/Goal.h"

#include <limits>

#include "engine/content/Template.h"
#include "engine/core/Random.h"
#include "engine/motion/Figure.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Clock.h"
#include "events/savedog/play/Game.h"

namespace SaveDog {

static const bool NAMELESS = Template::AddComponent("SaveDog.Goal", [](Node& node) { node.Add<Goal>(); });

static void ReadIdles(Node& dog, const std::string& value) {
    auto words = ReadWords(value);
    OssaAnimation& acting = dog.GetOrAdd<OssaAnimation>();
    acting.switchInterval = ReadNumbers(words.at(0), 1)[0];
    acting.idleAnimations.assign(words.begin() + 1, words.end());
    acting.skeletonAnimation = dog.Get<FigureRenderer>("Figure");
    acting.effects = dog.Find("Effects")->Children();
}
static const bool NAMELESS = Template::AddAttribute("idles", &ReadIdles);

void Goal::OnAttacked(Entity& attacker, int damage) {
    Entity::OnAttacked(attacker, damage);
    _animation->Hit();
}

void Goal::OnDead(Entity& killer) {
    if (killer.type == Type::Dead || killer.type == Type::Disappear) _animation->Dead();
    if (killer.type == Type::Disappear) GetComponent<Body>()->RemoveCollider();
    if (killer.type == Type::Enemy) _animation->Fail();
    Game::Instance()->End(false);
}

// --- Its acting -----------------------------------------------------------------------------------------------------

constexpr size_t DeathEffect = 0, WinEffect = 1;

void OssaAnimation::OnStart() {
    for (auto& effect : effects) effect->SetActive(false);
}

void OssaAnimation::OnFrame() {
    for (auto& effect : effects) {
        if (effect->IsOn()) effect->SetTurn({});
    }
    if (_nextAnimationTime <= Clock::Instance().Time()) Idle();
}

const std::string& OssaAnimation::CurAnimation() const { return skeletonAnimation->Animation(); }

void OssaAnimation::Idle() {
    SetAnimation(idleAnimations.at(size_t(Random::Instance().Range(0, int(idleAnimations.size())))), true);
    _nextAnimationTime = Clock::Instance().Time() + switchInterval;
}

void OssaAnimation::Fear() {
    constexpr float SecondsBetween = 4;
    float now = Clock::Instance().Time();
    if (now < _fearCd) return;
    _fearCd = now + SecondsBetween;
    PlayAnimation("idle6");
}

void OssaAnimation::Dead() {
    ShowEffect(DeathEffect);
    PlayForGood("death");
}

void OssaAnimation::Win() {
    ShowEffect(WinEffect);
    PlayForGood("idle4");
}

void OssaAnimation::SetAnimation(const std::string& name, bool loop) { skeletonAnimation->Play(name, loop); }

void OssaAnimation::PlayAnimation(const std::string& name) {
    float now = Clock::Instance().Time(), length = skeletonAnimation->Length(name);
    if (CurAnimation() != name) {
        SetAnimation(name, true);
        _nextAnimationTime = now + length;
    } else if (_nextAnimationTime - now <= length) {
        _nextAnimationTime += length;
    }
}

void OssaAnimation::PlayForGood(const std::string& name) {
    PlayAnimation(name);
    _nextAnimationTime = std::numeric_limits<float>::max();
}

void OssaAnimation::ShowEffect(size_t index) {
    effects.at(index)->SetActive(false);
    effects.at(index)->SetActive(true);
}

}  // namespace SaveDog
