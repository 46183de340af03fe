/*
 * Chooses a visualizer for each value and draws the value as a row, with its children below if it
 * has them and is open. Inspect() works on its own copy of the box: InspectRoot() draws and
 * perhaps replaces the value, InspectBranch() adds the foldout and the children, and a change goes
 * to the caller's callback. Children call Inspect() again, so edits travel upwards through these
 * callbacks. Rules have to be set before the choices are cached; open nodes are remembered by
 * path.
 */
#include "debug/inspector/Inspector.h"

#include <stdexcept>
#include <utility>

#include "debug/inspector/Visualizers.h"
#include "engine/core/Log.h"

namespace DataInspector {

Boxed VisualizerBase::CustomCreateInstance(const TypeInfo& type) const {
    // Reached when a visualizer claims a custom creator without providing one, so
    // HasCustomCreator() and this method have to be overridden together.
    throw std::logic_error("no creator for " + type.Name);
}

Inspector::Inspector(IGUITools& widgets) : Gui(widgets) {
    // The special slots start empty and are dereferenced without a check, so all three have to be
    // filled before the first Inspect().
    RegisterValueVisualizers(*this);
    RegisterObjectVisualizers(*this);
    RegisterCollectionVisualizers(*this);
}

// --- The registry ---------------------------------------------------------------------------------------------------

void Inspector::AssertValidSetupState() const {
    // The cache holds bare pointers to visualizers that the rules own. Replacing or removing a
    // rule after it has been cached could leave such a pointer dangling.
    if (!_cachedVisualizer.empty()) throw std::logic_error("Can not setup visualizer after Inspect()");
}

VisualizerPtr Inspector::Admit(VisualizerPtr income) const {
    if (!income) throw std::invalid_argument("income");
    AssertValidSetupState();
    return income;
}

// The right side of an assignment is evaluated first, so when Admit() throws, no empty entry is
// left behind for RuleFor() to find.
void Inspector::SetVisualizer(const TypeInfo& type, VisualizerPtr income) { _rules[&type] = Admit(income); }
void Inspector::SetVisualizer(const IMark& mark, VisualizerPtr income) { _markRules[&mark] = Admit(income); }

void Inspector::SetSpecialVisualizer(SpecialVisualizer kind, VisualizerPtr income) {
    _special.at(size_t(kind)) = Admit(income);
}

void Inspector::RemoveVisualizer(const TypeInfo& type) {
    AssertValidSetupState();
    _rules.erase(&type);
}

void Inspector::RemoveVisualizer(const IMark& mark) {
    AssertValidSetupState();
    _markRules.erase(&mark);
}

void Inspector::RemoveAllVisualizers() {
    AssertValidSetupState();
    _rules.clear();
    _markRules.clear();
}

const VisualizerBase& Inspector::ChooseVisualizer(const TypeInfo* type, const IMark* mark) {
    if (mark) {
        auto rule = _markRules.find(mark);
        // A mark overrides the type and has no fallback: one without a rule is an error, not a
        // reason to go by the type.
        if (rule == _markRules.end()) throw std::logic_error(mark->Name);
        return *rule->second;
    }
    if (!type) return GetSpecialVisualizer(SpecialVisualizer::PrimitiveAndNull);
    auto& cached = _cachedVisualizer[type];
    if (!cached) cached = &FindVisualizor(*type);
    return *cached;
}

const VisualizerBase* Inspector::RuleFor(const TypeInfo& type) const {
    // The type itself goes before its Definition. A null Definition matches nothing, since rules
    // are entered by reference and so never under null.
    for (const TypeInfo* key : {&type, type.Definition}) {
        if (auto rule = _rules.find(key); rule != _rules.end()) return rule->second.get();
    }
    return nullptr;
}

// The nearest base wins, and any base before an interface.
const VisualizerBase& Inspector::FindVisualizor(const TypeInfo& type) const {
    // Primitives and enums are settled before the rules are searched, so a rule set for such a
    // type has no effect; a mark still does.
    if (type.Kind == TypeInfo::Primitive) return GetSpecialVisualizer(SpecialVisualizer::PrimitiveAndNull);
    if (type.Kind == TypeInfo::Enum) return GetSpecialVisualizer(SpecialVisualizer::Enum);
    for (const TypeInfo* level = &type; level; level = level->Base) {
        if (auto* rule = RuleFor(*level)) return *rule;
    }
    for (const TypeInfo* implemented : type.Interfaces) {
        if (auto* rule = RuleFor(*implemented)) return *rule;
    }
    return GetSpecialVisualizer(SpecialVisualizer::Composite);
}

// --- Drawing --------------------------------------------------------------------------------------------------------

bool Inspector::Inspect(const std::string& name, const std::string& path, Boxed data, const IMark* mark,
                        const OnValueChanged& onValueChanged) {
    Gui.SetLabelWidth(options.labelWidth);
    auto identity = Gui.Widgets.Identify(path);
    const VisualizerBase& visualizer = ChooseVisualizer(data.Type, mark);
    bool isChanged = visualizer.HasChildren() ? InspectBranch(visualizer, name, path, data)
                                              : InspectRoot(visualizer, name + visualizer.GetLabelPostfix(data), data);
    // The callback gets the edited copy, and storing it is the caller's task. Without a callback a
    // replaced value is lost when this call returns.
    if (isChanged && onValueChanged) onValueChanged(data);
    return isChanged;
}

bool Inspector::InspectBranch(const VisualizerBase& visualizer, const std::string& name, const std::string& path,
                              Boxed& data) {
    // Children stand open without a foldout unless the parent's do so already. Of three such
    // values nested in each other, the first and the third are always open and the second gets a
    // foldout.
    bool isAlwaysShown = visualizer.AlwaysShowChildren() && !_parentIsAlwaysShow;
    bool isOpen = true, isChanged = false;
    {
        auto row = Gui.Widgets.HorizontalScope();
        if (!isAlwaysShown) {
            // Foldout() adds the indentation itself, so it is taken off here: at level 2, 250 - 30
            // = 220, and the value again starts at 250.
            int width = options.labelWidth - options.indentOffset * Gui.GetIndentLevel();
            isOpen = isFoldout[path] = Gui.Foldout(isFoldout[path], name + visualizer.GetLabelPostfix(data), width);
        }
        isChanged = InspectRoot(visualizer, name, data);
    }
    // Checked after the row is drawn, because InspectRoot() may just have emptied the value or
    // made a new one.
    if (!isOpen || data.IsNull()) return isChanged;

    // Sets the flag for the children and puts the old one back at the end of the block, even if a
    // child throws; otherwise the siblings that follow would be drawn by the wrong rule.
    Scope outer([this, before = std::exchange(_parentIsAlwaysShow, isAlwaysShown)] { _parentIsAlwaysShow = before; });
    auto indent = Gui.Indent();
    // The children come first in the ||, so they are drawn even when the row itself has changed.
    return visualizer.InspectChildren(*this, path, data) || isChanged;
}

static Boxed CreateClassInstance(const VisualizerBase& visualizer, const TypeInfo& type) {
    // A typed null to begin with, so that a creator that throws leaves a box that still knows its
    // type.
    Boxed made{&type};
    Guarded("inspector", [&] {
        if (!visualizer.HasCustomCreator() && !type.Create) throw std::logic_error("can't make a " + type.Name);
        made = visualizer.HasCustomCreator() ? visualizer.CustomCreateInstance(type) : type.Create();
    });
    return made;
}

bool Inspector::InspectRoot(const VisualizerBase& visualizer, const std::string& label, Boxed& data) {
    constexpr int ButtonWidth = 20;
    auto row = Gui.Widgets.HorizontalScope();
    bool isChanged = visualizer.InspectSelf(*this, label, data);
    if (!data.Type || data.Type->Kind != TypeInfo::Class) return isChanged;
    if (!Gui.Widgets.Button(data.IsNull() ? "+" : "-", ButtonWidth)) return isChanged;
    // Emptying keeps the type, without which the next frame could not offer "+" or know what to
    // create.
    data = data.IsNull() ? CreateClassInstance(visualizer, *data.Type) : Boxed{data.Type};
    return true;
}

}  // namespace DataInspector
