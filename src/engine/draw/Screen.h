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
    Screen();
    ~Screen();

    int Width = 1334, Height = 750;  // in pixels
    Rect SafeArea{0, 0, 1334, 750};  // from the lower left
    Orientation Turned = Orientation::LandscapeLeft;
    bool HasTouch = false;  // fingers can press on it
    bool IsMinimised() const { return _isMinimised; }

    void Resize(int width, int height);  // with all of it safe
    void Minimise(bool isMinimised);     // or bring it back: the game is put aside meanwhile
    Vec2 Size() const { return {float(Width), float(Height)}; }

    void Open(const std::string& title,
              Pixels icon = {});  // the window; without one, drawing happens only where a picture is asked for
    void ReadEvents();            // what the player does with window, mouse and keys, for this frame
    void Present();               // draws all cameras, then shows the frame
    Pixels Shot();                // the frame as it is now
    void DrawFrame();             // all cameras, without showing it
    std::vector<struct Batch> RecordFrame();       // the calls to the graphics card that the frame comes to
    std::vector<Delegate<void()>> BeforeCanvases;  // called each frame, before canvases are drawn

    struct Window;

private:
    std::unique_ptr<Window> _window;
    bool _isMinimised = false;
};
