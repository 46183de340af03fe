#pragma once
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Animator;
class Image;
class Label;
enum class EmployeeType;

// The marks above a facility: its places in the staff's queues, the timer of its work, the hint to tap it, and the sign
// of a guest who rests. Whichever of them the map doesn't have is skipped.
class FacilityBadges {
public:
    void Bind(const Node& ui);

    void ShowStep(const std::string& text, bool showAnim, EmployeeType who);
    void HideStep();
    void SetStepImage(SpritePtr sprite);

    void ChangeWorkTimer(bool isHighClass);  // its look while a booster speeds up work
    void ShowTimer(bool show);
    void UpdateTimer(float progress);

    void ShowRest(bool show);
    void PlayHint();
    void HideHint();

private:
    Ref<Node> _step, _timerRoot, _timer, _rest, _hint;
    Ref<Image> _stepImage, _timerFill;
    Ref<Label> _stepText;
};
