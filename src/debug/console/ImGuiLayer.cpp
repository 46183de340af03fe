/*
 * Runs Dear ImGui on top of the game. Windows join the layer through Show when they are enabled;
 * OnLateFrame drops those that are gone, makes the font, feeds the input and has the rest draw
 * themselves between NewFrame and Render. Paint then turns the finished draw lists into triangles
 * for the game's Painter. The font is built anew when the windows bring letters that were not
 * asked for before.
 */
#include "debug/console/ImGuiLayer.h"

#include <imgui/imgui.h>
#include <imgui/imgui_internal.h>

#include <filesystem>

#include "engine/content/Template.h"
#include "engine/core/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "ui/window/UIRoot.h"

static constexpr std::pair<ImGuiKey, Key> GuiKeys[] = {
    {ImGuiKey_LeftArrow, Key::Left},      {ImGuiKey_RightArrow, Key::Right},
    {ImGuiKey_UpArrow, Key::Up},          {ImGuiKey_DownArrow, Key::Down},
    {ImGuiKey_Enter, Key::Enter},         {ImGuiKey_Delete, Key::Delete},
    {ImGuiKey_Backspace, Key::Backspace}, {ImGuiKey_Tab, Key::Tab},
    {ImGuiKey_Home, Key::Home},           {ImGuiKey_End, Key::End},
};

void ImGuiWindows::OnEnable() { ImGuiLayer::Show(*this); }

void ImGuiLayer::Show(ImGuiWindows& windows) {
    Node& root = World::Instance().StayingRoot();
    if (!root.Find("DebugGui")) {
        auto canvas = UIRoot::LoadTemplet("HotelUI/DebugGui")->Make();
        canvas->Get<Canvas>()->View = UIRoot::Instance().mUICamera;
        canvas->Find("Layer")->Add<ImGuiLayer>();
        root.Adopt(std::move(canvas));
    }
    auto& shown = root.Get<ImGuiLayer>("DebugGui/Layer")->_windows;
    // OnEnable runs again when windows are switched back on, so they may be in the list already.
    if (std::ranges::count(shown, Ref(windows)) == 0) shown.push_back(windows);
}

void ImGuiLayer::OnCreate() {
    _context = ImGui::CreateContext();
    ImGui::StyleColorsLight();
    ImGuiStyle& style = ImGui::GetStyle();
    style.WindowRounding = 8;
    style.FrameRounding = 4;
    style.FrameBorderSize = 1;
    style.Colors[ImGuiCol_WindowBg].w = 0.97f;
    ImGuiIO& io = ImGui::GetIO();
    io.IniFilename = nullptr;
    for (auto [guiKey, key] : GuiKeys) io.KeyMap[guiKey] = int(key);
}

ImGuiLayer::~ImGuiLayer() {
    if (_context) ImGui::DestroyContext(_context);
}

// Only with the letters that the windows name: all of the font would take seconds.
void ImGuiLayer::LoadFont() {
    constexpr const char* FontFile = "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc";
    constexpr float FontSize = 24;
    ImFontAtlas& atlas = *ImGui::GetIO().Fonts;
    ImFontGlyphRangesBuilder letters;
    letters.AddRanges(atlas.GetGlyphRangesDefault());
    letters.AddText(_letters.c_str());
    // Must live until GetTexDataAsRGBA32 below builds the atlas, which keeps only a pointer to the
    // ranges.
    ImVector<ImWchar> ranges;
    letters.BuildRanges(&ranges);
    ImFontConfig sharp;
    sharp.OversampleH = 1;
    sharp.PixelSnapH = true;
    atlas.Clear();
    // Without this file the atlas falls back on Dear ImGui's built-in font, which has no Chinese
    // letters.
    if (std::filesystem::exists(FontFile)) atlas.AddFontFromFileTTF(FontFile, FontSize, &sharp, ranges.Data);

    Pixels pixels;
    unsigned char* bytes = nullptr;
    atlas.GetTexDataAsRGBA32(&bytes, &pixels.Width, &pixels.Height);
    pixels.Bytes.assign(bytes, bytes + size_t(pixels.Width) * size_t(pixels.Height) * 4);
    _font = Texture::FromPixels(std::move(pixels));
    atlas.ClearInputData();
}

void ImGuiLayer::FeedInput() {
    ImGuiIO& io = ImGui::GetIO();
    const Input& input = Input::Instance();
    Vec2 size = Screen::Instance().Size(), pointer = input.PrimaryPosition();
    io.DisplaySize = {size.X, size.Y};
    // Dear ImGui needs a time above zero.
    io.DeltaTime = std::max(Clock::Instance().RealDelta(), 0.001f);
    // The game counts y from the bottom and Dear ImGui from the top: at a height of 1080, 1000
    // becomes 80.
    io.MousePos = {pointer.X, size.Y - pointer.Y};
    io.MouseDown[0] = input.PrimaryHeld();
    // Taken once and set to 0, or one turn of the wheel would scroll on in each frame.
    io.MouseWheel = std::exchange(_wheel, 0);
    for (auto [guiKey, key] : GuiKeys) io.KeysDown[int(key)] = input.KeyDown(key);
    io.AddInputCharactersUTF8(input.TypedText().c_str());
}

void ImGuiLayer::OnLateFrame() {
    std::erase_if(_windows, [](auto& windows) { return !windows || !windows->IsActive(); });
    size_t lettersBefore = _letters.size();
    for (auto& windows : _windows) {
        if (std::string needed = windows->Letters(); _letters.find(needed) == _letters.npos) _letters += needed;
    }
    // Has to come before NewFrame, as the atlas is locked while a frame is being drawn.
    if (!_font || _letters.size() != lettersBefore) LoadFont();

    FeedInput();
    ImGui::NewFrame();
    // Goes through a copy, since a window may add others to _windows while it draws. If one fails,
    // the recovery closes what it left open, and the next can still draw.
    for (auto& windows : std::vector(_windows)) {
        if (windows && !Guarded("debug window", [&] { windows->OnGUI(); })) ImGui::ErrorCheckEndFrameRecover(nullptr);
    }
    ImGui::Render();
}

bool ImGuiLayer::TakesHit(Vec2 screen) {
    ImVec2 point{screen.X, Screen::Instance().Size().Y - screen.Y};
    return std::ranges::any_of(_context->Windows,
                               [&](auto* window) { return window->Active && window->Rect().Contains(point); });
}

static void PaintCommands(Painter& painter, const TexturePtr& font, const ImDrawList& list) {
    std::vector<Vertex> vertices;
    for (const ImDrawVert& vertex : list.VtxBuffer) {
        ImVec4 tint = ImGui::ColorConvertU32ToFloat4(vertex.col);
        vertices.push_back(
            {{vertex.pos.x, vertex.pos.y}, {tint.x, tint.y, tint.z, tint.w}, {vertex.uv.x, vertex.uv.y}});
    }
    for (const ImDrawCmd& command : list.CmdBuffer) {
        auto [left, top, right, bottom] = command.ClipRect;
        const Vec2 clip[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
        // The commands of a list share its vertices, and each takes its own run of indices from
        // IdxOffset on.
        const ImDrawIdx* first = list.IdxBuffer.Data + command.IdxOffset;
        painter.PushClip(clip);
        painter.Triangles(font, vertices, std::vector<int>(first, first + command.ElemCount));
        painter.PopClip();
    }
}

void ImGuiLayer::Paint(Painter& painter) {
    // There is nothing to paint before the first OnLateFrame has made the font and a frame.
    const ImDrawData* frame = _font ? ImGui::GetDrawData() : nullptr;
    if (!frame) return;
    painter.SetPlace({});  // it counts in pixels of the screen
    for (int i = 0; i < frame->CmdListsCount; ++i) PaintCommands(painter, _font, *frame->CmdLists[i]);
}
