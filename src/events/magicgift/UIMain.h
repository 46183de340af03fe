#pragma once
#include <deque>

#include "events/common/views/EventWindow.h"

class FigureGraphic;

namespace Activity::MagicGift {

class Model;

// The gift at its level beside what it holds. It first plays how the gift has grown since the player saw it last.
class UIMain : public EventWindow {
public:
    static constexpr const char* Path = "EventMagicGift/EventMagicGift";
    static void Open();
    static void Close();
    UIMain();

private:
    // One run of the bar, within one of the gift's levels.
    struct AnimationData {
        int Start, End, Max;
        int Progress;  // of the whole gift, afterwards
    };

    void Bind() override;
    void AddEventListener() override;
    void Show(const Args&) override;
    void OnCloseWindow(bool) override { _climb.Stop(); }

    void RefreshProgress(int progress);
    void ShowBar(double points, int max);
    void ShowRewards(int progress);
    void PrepareAnimationData();
    Routine PlaySliderAnimation();
    void OnBuyClick();

    Model& _model;
    Ref<Slider> _bar;
    Ref<Label> _barText;
    Ref<FigureGraphic> _gift;
    std::vector<Ref<Node>> _cells;  // of all items but the first
    std::deque<AnimationData> _steps;
    RoutineHandle _climb;
    double _nextBuyTime = 0;  // of the game's clock
};

}  // namespace Activity::MagicGift
