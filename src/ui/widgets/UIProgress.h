#pragma once
#include "engine/ui/Controls.h"

// A bar, on a slider or a filled image, with a text such as "3/10", that can move to another value. Keep it as a member
// of the window.
class UIProgress : public Object {
public:
    UIProgress(const Node& node, std::string_view barPath, std::string_view textPath);
    ~UIProgress() override { Destroy(); }

    // The format takes the value and the maximum; none: the usual one of the player's language.
    void SetData(int current, int max, const std::string& textFormat = "");
    void SetCurrent(double current);
    void SetMax(int max);
    void AnimateTo(int value, float duration, Action onFinish = nullptr);
    void Animate(int change, float duration, Action onFinish = nullptr);
    void ForceSetText(const std::string& text);  // stops the bar, and stays until that changes
    double GetProgress() const { return _current >= _max ? 1 : _current / _max; }
    Ref<Node> GetTransform() const;
    void Destroy() { _animation.Stop(); }

private:
    Routine Count(int value, float duration, Action onFinish);
    Ref<Image> _fill;
    Ref<Slider> _slider;
    Ref<Label> _text;
    int _max = 0;
    double _current = 0;
    std::string _textFormat;
    RoutineHandle _animation;
};

// Moves the slider beside it on, at one speed. A new one creeps, so that it is seen to be alive.
class SliderProgressAnimation : public Component {
public:
    void Play(float from, float to, float seconds);

private:
    void OnFrame() override;
    float _current = 0, _end = 1, _velocity = 0.01f;
};

// Empties a loading bar when it goes away, so that it begins with nothing the next time.
class SliderZero : public Component {
    void OnDisable() override;
};
