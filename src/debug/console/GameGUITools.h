/*
 * Declares the Dear ImGui version of the inspector's tools, whose only state tells whether the
 * next widget belongs on the current line.
 */
#pragma once
#include "debug/inspector/GUITools.h"

namespace DataInspector {

// The inspector's widgets in the current window of Dear ImGui.
class GameGUITools : public IGUITools {
public:
    Scope HorizontalScope() override;
    Scope Identify(const std::string& path) override;
    void Space(int width) override;
    void Label(const std::string& text, int width) override;
    bool LabelButton(const std::string& text, int width) override;
    bool Button(const std::string& text, int width) override;
    bool CheckBox(const std::string& label, bool isOn) override;
    std::string Edit(const std::string& name, const std::string& text) override;

private:
    // Must be called once before each widget is drawn.
    void PlaceNext();

    // Counts nested scopes; a row lasts until this is back at 0.
    int _openRows = 0;
    bool _isRowBegun = false;
};

}  // namespace DataInspector
