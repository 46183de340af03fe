/*
 * Joins the game to SDL: the window and its renderer, the frame painted there, and the player's
 * input. Card hands out the current renderer and opens a small hidden window when there is none;
 * its life number tells textures whether their picture belongs to the present renderer. DrawFrame
 * paints cameras, then canvases over them; Present shows that, while Shot and RecordFrame lead the
 * same painting into a texture or a list of batches. ReadEvents turns SDL's events into calls on
 * Input, then brings size and pause in line with the window.
 */
#include "engine/draw/Screen.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Card.h"
#include "engine/draw/Painter.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

#ifdef SANITIZED
#include <sanitizer/lsan_interface.h>
using LeaksOfOthers = __lsan::ScopedDisabler;  // graphics drivers never give all of their memory back
#else
// A destructor written out keeps compilers from warning that the variable in Window's constructor
// is unused.
struct LeaksOfOthers {
    ~LeaksOfOthers() {}
};
#endif

struct Screen::Window {
    SDL_Window* Handle = nullptr;
    SDL_Renderer* Renderer = nullptr;
    int Width, Height;        // in pixels, which may lie closer than the units it was asked for in
    bool MirrorHeld = false;  // the mouse stands for two fingers
    // In milliseconds; ReadEvents works out from it how old a press may be.
    Uint64 LastRead = SDL_GetTicks64();
    static constexpr SDL_FingerID NoFinger = -1;
    std::vector<SDL_FingerID> Fingers;  // touching now; their places are their numbers

    Window(const std::string& title, int width, int height, bool hidden) : Width(width), Height(height) {
        LeaksOfOthers ignored;
        if (hidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengl");
        SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        int flags = SDL_WINDOW_OPENGL | (hidden ? SDL_WINDOW_HIDDEN : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
        bool mayBeUnseen = hidden || SDL_GetHint(SDL_HINT_VIDEODRIVER);  // the player has asked for a driver
        bool isReady = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
        // If SDL has settled on the offscreen driver though nobody asked for it, the game would
        // run unseen. No window is made then, and the message set here becomes the reason thrown
        // below.
        if (isReady && !mayBeUnseen && SDL_GetCurrentVideoDriver() == std::string_view("offscreen")) {
            SDL_SetError("there is no display; --headless plays without one");
        } else if (isReady) {
            Handle = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                                      Uint32(flags));
        }
        if (Handle) {
            // The hidden window shows nothing, so it needn't wait for the display.
            Uint32 wait = hidden ? 0 : SDL_RENDERER_PRESENTVSYNC;
            Renderer = SDL_CreateRenderer(Handle, -1, SDL_RENDERER_TARGETTEXTURE | wait);
        }
        if (!Renderer) {
            // Taken before Close, whose calls to SDL could replace the message. Close is called by
            // hand, as no destructor runs for an object whose constructor throws.
            std::string reason = SDL_GetError();
            Close();
            throw std::runtime_error("can't open a window: " + reason);
        }
    }
    ~Window() {
        // Before the renderer goes, as SDL destroys its textures with it: the new life keeps
        // Texture from using or destroying them afterwards.
        Card::Use(nullptr);
        Close();
    }
    Window(const Window&) = delete;

    // A known finger keeps its number, a new one takes the lowest that is free. With {7, NoFinger,
    // 9}, finger 7 is 0, a new finger 12 becomes 1, and the next new one is added as 3.
    int Number(SDL_FingerID finger) {
        auto place = std::ranges::find(Fingers, finger);
        if (place == Fingers.end()) place = std::ranges::find(Fingers, NoFinger);
        if (place == Fingers.end()) place = Fingers.insert(place, finger);
        *place = finger;
        return int(place - Fingers.begin());
    }

    // By what it is, not by its events: it may open with more pixels than it was asked for, and "restored" is said of a
    // window that was maximised too.
    void Follow(Screen& screen) {
        // Copied, as the next call overwrites both. Resize is called only on a change, since it
        // sets SafeArea back to the whole screen.
        const std::pair before(Width, Height);
        SDL_GL_GetDrawableSize(Handle, &Width, &Height);
        if (before != std::pair(Width, Height)) screen.Resize(Width, Height);
        screen.Minimise((SDL_GetWindowFlags(Handle) & SDL_WINDOW_MINIMIZED) != 0);
    }

    // Also clears up after a constructor that failed halfway, so either handle may be null. The
    // renderer goes before its window. The handles aren't reset: call it once.
    void Close() {
        if (Renderer) SDL_DestroyRenderer(Renderer);
        if (Handle) SDL_DestroyWindow(Handle);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
};

// --- The card -------------------------------------------------------------------------------------------------------

static SDL_Renderer* s_renderer = nullptr;
// Goes up with each call of Use. A texture remembers the number its picture was made under and
// makes a new one when it differs.
static int s_life = 0;
static bool s_isOpen = false;  // for this screen: the renderer out of sight outlasts it, and the next may never draw

void Card::Use(SDL_Renderer* renderer) {
    s_renderer = renderer;
    s_isOpen = renderer != nullptr;
    ++s_life;
}
bool Card::IsOpen() { return s_isOpen; }
int Card::Life() { return s_life; }
SDL_Renderer* Card::Renderer() {
    // It is also taken up again after a visible window has closed, with a new life. If it can't be
    // opened, the constructor's exception reaches whoever wanted to draw.
    static Screen::Window* hidden = nullptr;  // stays until the program ends: opening it takes long
    if (!s_renderer) {
        if (!hidden) hidden = new Screen::Window("", 16, 16, true);
        Use(hidden->Renderer);
    }
    // The last screen may have set this to false while its renderer lived on; asking for the
    // renderer counts as drawing again.
    s_isOpen = true;
    return s_renderer;
}
int Card::BlendMode() {
    // For colours already multiplied by their alpha, so the source is added as it is. Half-clear
    // white is 128 in all four channels: over black it gives 128, over white 128 + 127 = 255.
    static const SDL_BlendMode mode =
        SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                   SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    return int(mode);
}

// --- The screen -----------------------------------------------------------------------------------------------------

Screen::Screen() = default;
Screen::~Screen() { s_isOpen = false; }

void Screen::Resize(int width, int height) {
    Width = width;
    Height = height;
    SafeArea = {0, 0, float(width), float(height)};
    // At a height of 750 or less this is 10 pixels, at 1500 it is 20.
    Input::Instance().DragThreshold = std::max(10.f, float(height) / 75);  // on a fine screen a hand trembles over more
}

void Screen::Minimise(bool isMinimised) {
    // Follow calls this at every reading of events, so the world is told only when the state
    // changes.
    if (std::exchange(_isMinimised, isMinimised) != isMinimised) World::Instance().TellPause(isMinimised);
}

void Screen::Open(const std::string& title, Pixels icon) {
    // The old window goes first; otherwise the new one would be opened while it still stood.
    _window = nullptr;
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());  // the desktop's volume control shows it
    _window = std::make_unique<Window>(title, Width, Height, false);
    Card::Use(_window->Renderer);
    for (int i = 0; i < SDL_GetNumTouchDevices(); ++i) {
        // Only screens touched directly count, as SDL lists trackpads among touch devices too.
        HasTouch |= SDL_GetTouchDeviceType(SDL_GetTouchDevice(i)) == SDL_TOUCH_DEVICE_DIRECT;
    }
    if (icon.Empty()) return;
    // The surface borrows the icon's bytes, which live until the end of this function; SDL keeps a
    // copy of its own for the window.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.Bytes.data(), icon.Width, icon.Height, 32,
                                                              icon.Width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(SDL_RenderGetWindow(_window->Renderer), surface);
    SDL_FreeSurface(surface);
}

// Whether a later camera clears the screen of all that this one would draw there.
static bool IsCovered(const Camera& camera, const std::vector<Ref<Camera>>& all) {
    auto covers = [&](const Ref<Camera>& other) {
        return other && other->Depth > camera.Depth && other->Clears && !other->Target;
    };
    // A camera with a target or with a listener in Drawn is never skipped: its picture goes
    // elsewhere, or someone waits for it. Of two cameras with equal depth neither covers the
    // other.
    return !camera.Target && !camera.Drawn && std::ranges::any_of(all, covers);
}

void Screen::DrawFrame() {
    Painter painter;
    painter.Begin(nullptr, {0, 0, 0, 1}, true);
    // A list of its own, so that cameras which come or go during drawing don't disturb the loop.
    // One that has gone leaves an empty Ref, hence the check below.
    std::vector<Ref<Camera>> cameras = Camera::All();
    for (auto& camera : cameras) {
        if (camera && !IsCovered(*camera, cameras)) Guarded("drawing", [&] { camera->Render(); });
    }
    // Not cleared this time, so that the canvases lie over what the cameras painted.
    painter.Begin(nullptr, {}, false);
    // On a screen 1500 pixels high, one unit is two pixels.
    painter.SetUnit(float(Height) / 750);
    PaintCanvases(nullptr, painter);
    painter.End();
}

std::vector<Batch> Screen::RecordFrame() {
    std::vector<Batch> batches;
    Painter::Record(&batches);
    DrawFrame();
    // The painter must forget the list before it leaves this function, or later frames would be
    // recorded into it.
    Painter::Record(nullptr);
    return batches;
}

void Screen::Present() {
    // Goes through a copy, as a listener may add or remove listeners.
    for (auto& listener : std::vector(BeforeCanvases)) {
        Guarded("before drawing", [&] { listener(); });
    }
    if (_window && !_isMinimised) {
        DrawFrame();
        SDL_RenderPresent(_window->Renderer);
        return;
    }
    // Nothing is painted without a window or while it is minimised, but whoever waits for a
    // camera's Drawn is still told, and so can go on.
    for (auto& camera : Camera::All()) {
        if (camera) Guarded("after drawing", [&] { camera->Drawn(*camera); });
    }
}

// Paints the frame anew into a texture that stands for the screen, which works without a window
// too. The screen has to be given back afterwards, or later frames would land in this picture.
Pixels Screen::Shot() {
    TexturePtr picture = Texture::ForDrawing(Width, Height);
    Painter::SetScreen(picture);
    DrawFrame();
    Painter::SetScreen(nullptr);
    return picture->Read();
}

// --- What the player does -------------------------------------------------------------------------------------------

static const std::map<SDL_Keycode, Key>& Keys() {
    static const std::map<SDL_Keycode, Key> keys{
        {SDLK_ESCAPE, Key::Back},   {SDLK_AC_BACK, Key::Back},
        {SDLK_LEFT, Key::Left},     {SDLK_RIGHT, Key::Right},
        {SDLK_UP, Key::Up},         {SDLK_DOWN, Key::Down},
        {SDLK_RETURN, Key::Enter},  {SDLK_KP_ENTER, Key::Enter},
        {SDLK_DELETE, Key::Delete}, {SDLK_BACKSPACE, Key::Backspace},
        {SDLK_TAB, Key::Tab},       {SDLK_HOME, Key::Home},
        {SDLK_END, Key::End},       {SDLK_SPACE, Key::Space},
        {SDLK_F1, Key::Debug},
    };
    return keys;
}

void Screen::ReadEvents() {
    if (!_window) return;
    Window& window = *_window;
    Input& input = Input::Instance();
    // From the window's units, counted downwards, to pixels counted upwards: if 1000 by 500 units
    // show 2000 by 1000 pixels, (100, 100) becomes (200, 800).
    auto point = [&](int x, int y) {
        int width = 1, height = 1;
        SDL_GetWindowSize(window.Handle, &width, &height);
        return Vec2(float(x) * float(Width) / float(width), float(Height) - float(y) * float(Height) / float(height));
    };
    // SDL gives fingers as parts of the window from 0 to 1, from the top left.
    auto touch = [&](const SDL_TouchFingerEvent& event) {
        return Vec2(event.x * float(Width), (1 - event.y) * float(Height));
    };
    // With Alt held, the mouse moves a second finger on the other side of the middle.
    auto mirrored = [&](Vec2 at) { return Size() - at; };
    auto alt = [] { return (SDL_GetModState() & KMOD_ALT) != 0; };

    // Nobody tells when within a long frame a press came.
    Uint64 now = SDL_GetTicks64();
    // In seconds, half the time since the last reading, which is off by no more than that half:
    // after 40 ms a press counts as 0.02 s old.
    double age = double(now - std::exchange(window.LastRead, now)) / 1000 / 2;

    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        switch (event.type) {
            case SDL_QUIT: Engine::Quit(); break;
            case SDL_WINDOWEVENT:
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) World::Instance().TellFocus(true);
                if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) World::Instance().TellFocus(false);
                break;
            case SDL_MOUSEMOTION: {
                Vec2 at = point(event.motion.x, event.motion.y);
                input.Move(at);
                if (window.MirrorHeld) input.Move(mirrored(at), 1);
                break;
            }
            case SDL_MOUSEBUTTONDOWN: {
                if (event.button.button != SDL_BUTTON_LEFT) break;
                Vec2 at = point(event.button.x, event.button.y);
                // With the mouse captured, its release is heard even outside the window.
                SDL_CaptureMouse(SDL_TRUE);
                input.Press(at, 0, age);
                // Decided at the press and kept until the release, so the second finger is let go
                // even if Alt was released earlier.
                window.MirrorHeld = alt();
                if (window.MirrorHeld) input.Press(mirrored(at), 1, age);
                break;
            }
            case SDL_MOUSEBUTTONUP:
                if (event.button.button != SDL_BUTTON_LEFT) break;
                SDL_CaptureMouse(SDL_FALSE);
                input.Release();
                if (std::exchange(window.MirrorHeld, false)) input.Release(1);
                break;
            case SDL_MOUSEWHEEL: {
                int x = 0, y = 0;
                SDL_GetMouseState(&x, &y);
                input.Wheel(point(x, y), event.wheel.preciseY);
                break;
            }
            case SDL_FINGERDOWN: input.Press(touch(event.tfinger), window.Number(event.tfinger.fingerId), age); break;
            case SDL_FINGERMOTION: input.Move(touch(event.tfinger), window.Number(event.tfinger.fingerId)); break;
            case SDL_FINGERUP:
                input.Release(window.Number(event.tfinger.fingerId));
                // Marked as free, not erased: erasing would shift the numbers of fingers still
                // touching.
                window.Fingers[size_t(window.Number(event.tfinger.fingerId))] = Window::NoFinger;
                break;
            case SDL_KEYDOWN: {
                auto key = Keys().find(event.key.keysym.sym);
                if (key == Keys().end() || (event.key.repeat && key->second == Key::Back)) break;  // one step a press
                input.Tap(key->second);
                break;
            }
            case SDL_TEXTINPUT: input.Type(event.text.text); break;
        }
    }
    // Once after all events, so that several changes of size in one frame come to a single Resize.
    window.Follow(*this);
}
