/*
 * Draws the inspector's widgets with Dear ImGui. Each widget first calls PlaceNext, which sets it
 * beside the one before while a horizontal scope is open; those with a value return the new one
 * and keep none.
 */
#include "debug/console/GameGUITools.h"

#include <imgui/imgui.h>
#include <imgui/imgui_stdlib.h>

namespace DataInspector {

Scope GameGUITools::HorizontalScope() {
    ++_openRows;
    return Scope([this] {
        // Only the end of the outermost row clears the flag, so nested rows stay on one line.
        if (--_openRows == 0) _isRowBegun = false;
    });
}

Scope GameGUITools::Identify(const std::string& path) {
    ImGui::PushID(path.c_str());
    return Scope(&ImGui::PopID);
}

void GameGUITools::PlaceNext() {
    // In a row the first widget finds the flag unset and starts a line; the next ones find it set
    // and follow without a gap.
    if (_isRowBegun) ImGui::SameLine(0, 0);
    _isRowBegun = _openRows > 0;
}

void GameGUITools::Space(int width) {
    PlaceNext();
    ImGui::Dummy({float(width), ImGui::GetFrameHeight()});
}

// A text in a room of its own, which cuts it off. Texts are data here, so "##" means nothing in them.
static bool DrawText(const std::string& text, int width, bool takesClicks) {
    ImVec2 size{width > 0 ? float(width) : ImGui::CalcTextSize(text.c_str()).x + 8, ImGui::GetFrameHeight()};
    bool isPressed = takesClicks && ImGui::InvisibleButton("label", size);
    if (!takesClicks) ImGui::Dummy(size);
    // The room has been taken by now, so text out of sight can be skipped without moving the
    // layout.
    if (!ImGui::IsItemVisible()) return isPressed;
    ImVec2 from = ImGui::GetItemRectMin(), to = ImGui::GetItemRectMax();
    ImVec4 room{from.x, from.y, to.x, to.y};
    ImU32 color = ImGui::GetColorU32(takesClicks && ImGui::IsItemHovered() ? ImGuiCol_ButtonActive : ImGuiCol_Text);
    ImGui::GetWindowDrawList()->AddText(nullptr, 0, {from.x, from.y + ImGui::GetStyle().FramePadding.y}, color,
                                        text.c_str(), nullptr, 0, &room);
    return isPressed;
}

void GameGUITools::Label(const std::string& text, int width) {
    PlaceNext();
    DrawText(text, width, false);
}

bool GameGUITools::LabelButton(const std::string& text, int width) {
    PlaceNext();
    // DrawText names its button "label" each time, so the text must tell the buttons apart.
    auto identity = Identify(text);
    return DrawText(text, width, true);
}

bool GameGUITools::Button(const std::string& text, int width) {
    PlaceNext();
    return ImGui::Button(text.c_str(), {float(width), 0});
}

bool GameGUITools::CheckBox(const std::string& label, bool isOn) {
    PlaceNext();
    ImGui::Checkbox(label.c_str(), &isOn);
    return isOn;
}

std::string GameGUITools::Edit(const std::string& name, const std::string& text) {
    constexpr float RoomForButton = 24;
    PlaceNext();
    std::string edited = text;
    // A negative width leaves that many pixels free at the right edge.
    ImGui::SetNextItemWidth(-RoomForButton);
    return ImGui::InputText(("##" + name).c_str(), &edited) ? edited : text;
}

}  // namespace DataInspector
