#pragma once
#include "engine/motion/Tween.h"

// The button in the corner, and the entries that drop out of it. A touch outside of the button folds them, unless a
// guide runs.
class HomeMenu : public Component {
public:
    Action OnFolded;  // it has begun to

    bool IsOpen() const { return _isOpen; }
    void Unfold();
    void Fold();
    void FoldAtOnce();

private:
    void OnFrame() override;
    void SetOpen(bool isOpen);
    void Spread(float part);  // 0: all entries lie behind the button

    Tween _moving;
    float _spread = 0;
    bool _isOpen = false, _isEntryPressed = false;
};
