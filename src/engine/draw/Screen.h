#pragma once
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Math.h"
#include "engine/core/Singleton.h"
#include "engine/draw/Texture.h"

enum class Orientation { Unknown = 0, Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4 };

// The device's screen as the game sees it. Tests set it to other shapes, with notches and turned round.
class Screen : public Singleton<Screen> {
public:
    int Width = 1334, Height = 750;  // in pixels
    Rect SafeArea{0, 0, 1334, 750};  // from the lower left
    Orientation Turned = Orientation::LandscapeLeft;

    void Resize(int width, int height);  // with all of it safe
    Vec2 Size() const { return {float(Width), float(Height)}; }

    void Open(const std::string& title, bool headless);  // the window
    void Present();                                      // draws all cameras, then shows the frame
    Pixels Shot();                                       // the frame as it was drawn last
    void DrawFrame();                                    // all cameras, without showing it
    std::vector<Delegate<void()>> BeforeCanvases;        // called each frame, before canvases are drawn
};
