#pragma once
#include "engine/ui/Controls.h"

class Animator;

// A booster in the window before a level: locked, to be bought, to be chosen, or endless for a while.
class HotelLevelObjectiveItemController : public Component {
public:
    HotelLevelObjectiveItemController(int itemId, const char* sound) : ItemId(itemId), _sound(sound) {}

    const int ItemId;
    bool IsSelected() const { return _isSelected; }
    void Refresh();
    void RefreshCount();
    void PlayHint();

private:
    static constexpr int NotEndless = -1;

    void Bind();
    void OnFrame() override;
    void OnToggled(bool isOn);
    void Select(bool selected);
    void Explain();
    void ExplainLock();
    void ShowTimeLeft();
    int EndlessSeconds() const;
    bool IsEndless() const { return _secondsLeft != NotEndless; }

    const char* _sound;
    Ref<Toggle> _toggle;
    Ref<Animator> _animator, _light;
    bool _isSelected = false;
    int _secondsLeft = NotEndless;
};
