#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Controls.h"

// How a hotel stands on the screen. From outside the player scrolls through all of it; from inside it shows the middle,
// where it is played.
class MapView : public Component {
public:
    void Measure();       // for the current map
    void FollowScreen();  // it may have got another shape
    void LimitPositionRange();
    void ShowOut();  // at once; who waits for a change is forgotten

    // A change that is under way to the same view goes on, and then ends for both callers.
    const Tween& Change(bool isIn, float delay = 0, Action onEnd = nullptr);

private:
    // Where the map is, and how large.
    struct View {
        Vec2 Position;
        float Scale = 1;
    };

    void OnCreate() override;
    void Show(const View& view);
    void OnChanged();

    Ref<ScrollRect> _scroll;
    Ref<CanvasGroup> _outOverlay, _inOverlay;
    View _inView, _outView;
    Vec2 _screenSize, _scrollLimit;
    bool _isInView = false, _isChanging = false;
    Tween _change;
    std::vector<Action> _afterChange;
};
