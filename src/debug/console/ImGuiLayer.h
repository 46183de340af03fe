#pragma once
#include <string>

#include "engine/draw/Texture.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

struct ImGuiContext;

// A component whose windows are drawn with Dear ImGui, anew in each frame.
class ImGuiWindows : public Component {
public:
    virtual void OnGUI() = 0;
    virtual std::string Letters() const { return ""; }  // those beyond Latin that it needs

protected:
    void OnEnable() override;
};

// Lays all ImGuiWindows over the game: hands them pointer and keys, and their triangles to the painter. Beside the
// windows, the game takes the pointer as ever.
class ImGuiLayer : public Graphic, public HitFilter, public TakesWheel {
public:
    static void Show(ImGuiWindows& windows);
    ~ImGuiLayer() override;

    void Paint(Painter& painter) override;
    bool TakesHit(Vec2 screen) override;
    void OnWheel(PointerEvent& event) override { _wheel += event.Wheel; }

private:
    void OnCreate() override;
    void OnLateFrame() override;
    void LoadFont();
    void FeedInput();

    ImGuiContext* _context = nullptr;
    std::vector<Ref<ImGuiWindows>> _windows;
    std::string _letters;  // that the font has been loaded for
    TexturePtr _font;
    float _wheel = 0;
};
