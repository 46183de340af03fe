/*
 * Builds labelled rows out of the plain widgets and keeps the indentation that they share. A row
 * opens a horizontal scope, puts the indented label in it and then the value widget, whose answer
 * goes back to the caller. Indent() deepens the rows drawn until its Scope ends, so the result has
 * to be kept in a named variable.
 */
#include "debug/inspector/GUITools.h"

#include <algorithm>

#include "debug/inspector/NumberText.h"
#include "engine/data/Text.h"

namespace DataInspector {

Scope GUITools::Indent() {
    ++_indentLevel;
    return Scope([this] { --_indentLevel; });
}

void GUITools::LayoutIndentedLabel(const std::string& label) {
    int indent = _indentLevel * IndentOffset;
    Widgets.Space(indent);
    // Level 2 in a column of 250 takes 30 of space and 220 of label, so the value starts at 250.
    // The floor of 1 keeps out 0, which would mean as wide as the text.
    Widgets.Label(label, std::max(_labelWidth - indent, 1));
}

bool GUITools::Foldout(bool isOpen, const std::string& content, int width) {
    constexpr int SignWidth = 10;
    auto row = Widgets.HorizontalScope();
    Widgets.Space(_indentLevel * IndentOffset);
    bool isPressed = Widgets.LabelButton(isOpen ? "-" : "+ ", SignWidth);
    // Not ||, which would leave out the second button in the frame in which the first is pressed.
    isPressed |= Widgets.LabelButton(content, std::max(width - SignWidth, 0));
    return isOpen != isPressed;
}

void GUITools::LabelField(const std::string& label) {
    auto row = Widgets.HorizontalScope();
    LayoutIndentedLabel(label);
}

void GUITools::LabelField(const std::string& label, const std::string& value) {
    auto row = Widgets.HorizontalScope();
    LayoutIndentedLabel(label);
    Widgets.Label(value, 0);
}

std::string GUITools::TextField(const std::string& label, const std::string& text) {
    auto row = Widgets.HorizontalScope();
    LayoutIndentedLabel(label);
    return Widgets.Edit(label, text);
}

bool GUITools::Toggle(const std::string& label, bool isOn) {
    auto row = Widgets.HorizontalScope();
    Widgets.Space(ToggleExtraIndent + _indentLevel * IndentOffset);
    return Widgets.CheckBox(label, isOn);
}

template <class T>
T GUITools::PrimitiveField(const std::string& label, T value) {
    return ToNumber<T>(TextField(label, NumberText(value))).value_or(0);
}

int GUITools::IntField(const std::string& label, int value) { return PrimitiveField(label, value); }
int64_t GUITools::LongField(const std::string& label, int64_t value) { return PrimitiveField(label, value); }
float GUITools::FloatField(const std::string& label, float value) { return PrimitiveField(label, value); }
double GUITools::DoubleField(const std::string& label, double value) { return PrimitiveField(label, value); }

}  // namespace DataInspector
