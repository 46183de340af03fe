#pragma once
#include <cstdint>
#include <functional>
#include <string>

namespace DataInspector {

// Takes back what has been begun, when its block ends.
class [[nodiscard]] Scope {
public:
    explicit Scope(std::function<void()> end) : _end(std::move(end)) {}
    Scope(const Scope&) = delete;
    ~Scope() { _end(); }

private:
    std::function<void()> _end;
};

// The few widgets that all rows are made of. Each answers its value as the developer has left it in this frame.
class IGUITools {
public:
    virtual ~IGUITools() = default;

    virtual Scope HorizontalScope() = 0;                  // what is drawn within stands side by side
    virtual Scope Identify(const std::string& path) = 0;  // tells these widgets from others with the same labels
    virtual void Space(int width) = 0;
    virtual void Label(const std::string& text, int width) = 0;  // 0: as wide as the text
    virtual bool LabelButton(const std::string& text, int width) = 0;
    virtual bool Button(const std::string& text, int width) = 0;
    virtual bool CheckBox(const std::string& label, bool isOn) = 0;
    virtual std::string Edit(const std::string& name, const std::string& text) = 0;
};

// Rows with a label and a value. Labels are indented and narrowed alike, so that all values stand in one column.
class GUITools {
public:
    static constexpr int IndentOffset = 15, ToggleExtraIndent = 7;

    explicit GUITools(IGUITools& widgets) : Widgets(widgets) {}

    IGUITools& Widgets;

    void SetLabelWidth(int width) { _labelWidth = width; }
    int GetIndentLevel() const { return _indentLevel; }
    Scope Indent();

    bool Foldout(bool isOpen, const std::string& content, int width = 0);
    void LabelField(const std::string& label);
    void LabelField(const std::string& label, const std::string& value);
    std::string TextField(const std::string& label, const std::string& text);
    bool Toggle(const std::string& label, bool isOn);

    // A text that is no such number gives 0.
    int IntField(const std::string& label, int value);
    int64_t LongField(const std::string& label, int64_t value);
    float FloatField(const std::string& label, float value);
    double DoubleField(const std::string& label, double value);

private:
    void LayoutIndentedLabel(const std::string& label);
    template <class T>
    T PrimitiveField(const std::string& label, T value);

    int _indentLevel = 0, _labelWidth = 0;
};

}  // namespace DataInspector
