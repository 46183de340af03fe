#pragma once
#include <array>
#include <map>
#include <memory>
#include <unordered_map>

#include "debug/inspector/GUIContainerTools.h"
#include "debug/inspector/GUITools.h"
#include "debug/inspector/TypeInfo.h"

namespace DataInspector {

class Inspector;

// How one kind of value is shown and edited. It keeps nothing: one serves all nodes of its kind. Whatever draws answers
// whether the value has changed.
class VisualizerBase {
public:
    virtual ~VisualizerBase() = default;

    virtual bool HasCustomCreator() const { return false; }
    virtual Boxed CustomCreateInstance(const TypeInfo& type) const;
    virtual std::string GetLabelPostfix(const Boxed&) const { return ""; }
    virtual bool InspectSelf(Inspector&, const std::string& /*name*/, Boxed&) const { return false; }
    virtual bool HasChildren() const { return false; }
    virtual bool AlwaysShowChildren() const { return false; }
    virtual bool InspectChildren(Inspector&, const std::string& /*path*/, Boxed&) const { return false; }

protected:
    template <class T>
    static bool ApplyValueIfNotEqual(Boxed& value, T income) {
        if (!value.IsNull() && value.As<T>() == income) return false;
        value.Content = std::move(income);
        return true;
    }
};
using VisualizerPtr = std::shared_ptr<const VisualizerBase>;

// Draws a live value as a tree of rows, anew in each frame, and hands what is edited back up, level by level.
class Inspector {
public:
    struct Options {
        int labelWidth = 250, indentOffset = 15;  // pixels
        int listBucketSize = 30;                  // more entries than this are grouped
        int showSearchAtSize = 10;
        bool showNonPublicFields = false, showStaticFields = false, showProperties = false, sortFields = false;
    };
    enum class SpecialVisualizer { PrimitiveAndNull, Enum, Composite };
    using OnValueChanged = std::function<void(const Boxed&)>;

    explicit Inspector(IGUITools& widgets);

    Options options;
    GUITools Gui;
    GUIContainerTools Containers;
    std::map<std::string, bool> isFoldout;  // by path

    // The path names the node from one frame to the next. True when anything in or below it has changed.
    bool Inspect(const std::string& name, const std::string& path, Boxed data, const IMark* mark = nullptr,
                 const OnValueChanged& onValueChanged = nullptr);

    // These can be changed only until the first value is drawn.
    const VisualizerBase& GetVisualizer(const TypeInfo& type) const { return *_rules.at(&type); }
    void SetVisualizer(const TypeInfo& type, VisualizerPtr income);
    void SetVisualizer(const IMark& mark, VisualizerPtr income);
    void RemoveVisualizer(const TypeInfo& type);
    void RemoveVisualizer(const IMark& mark);
    void RemoveAllVisualizers();  // but for the special ones
    const VisualizerBase& GetSpecialVisualizer(SpecialVisualizer kind) const { return *_special.at(size_t(kind)); }
    void SetSpecialVisualizer(SpecialVisualizer kind, VisualizerPtr income);

private:
    void AssertValidSetupState() const;
    VisualizerPtr Admit(VisualizerPtr income) const;
    const VisualizerBase& ChooseVisualizer(const TypeInfo* type, const IMark* mark);
    const VisualizerBase& FindVisualizor(const TypeInfo& type) const;
    const VisualizerBase* RuleFor(const TypeInfo& type) const;
    bool InspectBranch(const VisualizerBase& visualizer, const std::string& name, const std::string& path, Boxed& data);
    bool InspectRoot(const VisualizerBase& visualizer, const std::string& label, Boxed& data);

    std::array<VisualizerPtr, 3> _special;
    std::unordered_map<const TypeInfo*, VisualizerPtr> _rules;
    std::unordered_map<const IMark*, VisualizerPtr> _markRules;
    std::unordered_map<const TypeInfo*, const VisualizerBase*> _cachedVisualizer;
    bool _parentIsAlwaysShow = false;
};

}  // namespace DataInspector
