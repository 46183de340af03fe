#pragma once
#include <vector>

#include "engine/draw/Camera.h"

class Canvas;

// Keeps the particles and sprites of an effect at the canvas that it is on: those of order 1 and more in front of the
// canvas's own graphics, the others behind them.
class ParticalOrderInLayer : public Component {
public:
    void RefreshSortingOrder();

private:
    void OnCreate() override;
    void OnEnable() override { RefreshSortingOrder(); }
    void OnFrame() override;

    std::vector<std::pair<Ref<Renderer>, int>> _renders;  // with the orders that they have by themselves
    Ref<Canvas> _parentCanvas;
    int _parentOrder = 0;
};
