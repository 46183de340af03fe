#pragma once
#include <string>

#include "engine/core/Delegate.h"
#include "engine/core/Math.h"

// How the game is started.
struct EngineOptions {
    bool Headless = false;  // no window and no sound, though all keeps its time
    Vec2 ScreenSize{1334, 750};
    std::string Title, Icon;    // of the window; the icon by its path in the content
    std::string ContentFolder;  // packed content; none: beside the program
    std::string PlayerFolder;   // preferences, downloads, logs
    float Speed = 1;            // how many game seconds pass in a real one
};

// The frame loop. One engine lives at a time; a test makes its own and steps it.
class Engine {
public:
    explicit Engine(const EngineOptions& options);
    ~Engine();

    void Frame(double seconds);                 // one frame that takes this long
    void Run(Delegate<bool()> goOn = nullptr);  // frames in real time, until the player quits
    static void SetFrameRate(int frames);       // in a real second, at most
    static void Quit();                         // asks for the end of the game
    bool Over() const;                          // somebody has asked
    void Finish();                              // tells everyone that the game ends; Run does it by itself

    const EngineOptions& Options() const { return _options; }

private:
    EngineOptions _options;
};
