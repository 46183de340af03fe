#pragma once
#include <string>
#include <vector>

#include "events/savedog/play/Entity.h"

class FigureRenderer;

namespace SaveDog {

// The dog's acting: idles by turns, and what happens to it in between.
//   idles="3 idle1 idle2": the seconds that one lasts, and their names
class OssaAnimation : public Component {
public:
    Ref<FigureRenderer> skeletonAnimation;
    float switchInterval = 3;
    std::vector<std::string> idleAnimations;
    std::vector<Ref<Node>> effects;  // of its death, and of a win

    const std::string& CurAnimation() const;
    void Idle();
    void Fear();
    void Hit() { PlayAnimation("hit"); }
    void Fail() { PlayForGood("fail"); }
    void Dead();
    void Win();

private:
    void OnStart() override;
    void OnFrame() override;
    void SetAnimation(const std::string& name, bool loop);
    void PlayAnimation(const std::string& name);
    void PlayForGood(const std::string& name);
    void ShowEffect(size_t index);

    float _fearCd = 0, _nextAnimationTime = 0;
};

// The dog. Its death ends the attempt.
class Goal : public Entity {
public:
    void Fear() { _animation->Fear(); }

private:
    void OnInit() override { _animation = GetComponent<OssaAnimation>(); }
    void OnAttacked(Entity& attacker, int damage) override;
    void OnDead(Entity& killer) override;
    void OnWin() override { _animation->Win(); }

    Ref<OssaAnimation> _animation;
};

}  // namespace SaveDog
