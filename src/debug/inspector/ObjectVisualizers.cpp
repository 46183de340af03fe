/*
 * Draws objects by their member tables: plain composites, engine objects, small engine values and
 * delegates. A visualizer gathers pointers to the wanted members, base types first, and
 * InspectMembers() passes each on to the inspector as a child node. A field's edited value is set
 * into the owner's box, and the answer true makes the level above store that owner in turn.
 * Properties are read and drawn but not set.
 */
#include <algorithm>

#include "debug/inspector/EngineTypes.h"
#include "debug/inspector/Inspector.h"
#include "debug/inspector/Visualizers.h"
#include "engine/data/Format.h"
#include "engine/scene/Node.h"

namespace DataInspector {
namespace {

using Members = std::vector<const Member*>;

// Those of the farthest base first.
void AppendMembers(Members& members, const TypeInfo& type, const std::function<bool(const Member&)>& isWanted) {
    // The pointers gathered lead into the type tables, which therefore have to stay in place while
    // the list is in use.
    if (type.Base) AppendMembers(members, *type.Base, isWanted);
    for (const Member& member : type.Members) {
        if (isWanted(member)) members.push_back(&member);
    }
}

bool InspectField(Inspector& inspector, const std::string& path, Boxed& owner, const Member& field) {
    bool isStored = false;
    // The result of Inspect() is passed over on purpose: a change counts only if the field has a
    // setter. When X of a rectangle is edited, Set writes it into the rectangle's box, true is
    // returned, and the callback one level up stores the whole rectangle in its own owner.
    inspector.Inspect(field.Name, path + "." + field.Name, field.Get(owner), field.Mark, [&](const Boxed& value) {
        isStored = bool(field.Set);
        if (isStored) field.Set(owner, value);
    });
    return isStored;
}

// It is never stored back; one that fails is left out.
bool InspectProperty(Inspector& inspector, const std::string& path, const Boxed& owner, const Member& property) {
    if (!property.Get) {
        inspector.Gui.LabelField(property.Name, "unreadable");
        return false;
    }
    // Declared outside the try so that the catch covers the getter alone; an exception from the
    // drawing below is not swallowed.
    Boxed value;
    try {
        value = property.Get(owner);
    } catch (const std::exception&) {
        return false;
    }
    return inspector.Inspect(property.Name, path + "." + property.Name, value);
}

bool InspectMembers(Inspector& inspector, const std::string& path, Boxed& owner, const Members& members) {
    bool isChanged = false;
    for (const Member* member : members) {
        // With |= each member is drawn; a || would stop drawing the rest after the first change.
        isChanged |= member->IsProperty ? InspectProperty(inspector, path, owner, *member)
                                        : InspectField(inspector, path, owner, *member);
    }
    return isChanged;
}

void AppendProperties(Members& members, const TypeInfo& type) {
    AppendMembers(members, type, [](const Member& member) { return member.IsProperty && !member.IsStatic; });
}

// Anything that has no visualizer of its own, field by field.
class CompositeVisualizer : public VisualizerBase {
    bool HasChildren() const override { return true; }

    bool InspectSelf(Inspector& inspector, const std::string&, Boxed& value) const override {
        // Type is not null here, because values without a type go to another visualizer. The name
        // is left unused, as the foldout has already shown it.
        inspector.Gui.Widgets.Label(value.IsNull() ? "null [" + value.Type->Name + "]" : value.Type->Name, 0);
        return false;
    }

    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        const Inspector::Options& options = inspector.options;
        Members members;
        AppendMembers(members, *value.Type, [&](const Member& field) {
            return !field.IsProperty && (field.IsPublic || options.showNonPublicFields) &&
                   (!field.IsStatic || options.showStaticFields);
        });
        // False sorts before true, so the order is static public, static non-public, then public
        // and non-public fields of the object. The sort is stable and keeps base members first
        // within each group.
        std::ranges::stable_sort(members, {},
                                 [](auto* field) { return std::pair(!field->IsStatic, !field->IsPublic); });
        // Replaces the grouping by plain order of names; fields with equal names keep the order
        // they had.
        if (options.sortFields) std::ranges::stable_sort(members, {}, &Member::Name);
        // Added after the sorting, so properties stand below the fields and keep the order of
        // their tables.
        if (options.showProperties) AppendProperties(members, *value.Type);
        return InspectMembers(inspector, path, value, members);
    }
};

// A node or a component, with all its members whatever the options say.
class KestleObjectVisualizer : public VisualizerBase {
    bool HasChildren() const override { return true; }

    bool InspectSelf(Inspector& inspector, const std::string&, Boxed& value) const override {
        // A box can be filled and still hold a reference to nothing. Emptying it here makes
        // InspectBranch(), which checks for null right after this call, stop before
        // InspectChildren() dereferences it.
        if (!value.IsNull() && !value.As<Ref<Object>>()) value.Content.reset();
        inspector.Gui.Widgets.Label(value.IsNull() ? "-" : NameOf(*value.As<Ref<Object>>()), 0);
        return false;
    }

    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        bool isChanged = false;
        if (auto* node = dynamic_cast<Node*>(value.As<Ref<Object>>().Get())) {
            // Components are drawn as if they were members of the node, ahead of its own. For an
            // object that is not a node the cast gives null and this part is passed over.
            for (size_t i = 0; i < node->Components().size(); ++i) {
                Boxed component = BoxObject(node->Components()[i].get());
                isChanged |= inspector.Inspect(component.Type->Name, path + "." + component.Type->Name, component);
            }
        }
        Members members;
        // Static and non-public fields are taken too; properties follow in a second pass so that
        // they come last.
        AppendMembers(members, *value.Type, [](const Member& member) { return !member.IsProperty; });
        AppendProperties(members, *value.Type);
        return InspectMembers(inspector, path, value, members) || isChanged;
    }

    static std::string NameOf(Object& object) {
        // A component goes by the name of the node it sits on, a node by its own, and anything
        // else by the name of its class.
        if (auto* component = dynamic_cast<Component*>(&object)) return component->Host().Name;
        auto* node = dynamic_cast<Node*>(&object);
        return node ? node->Name : ClassName(typeid(object));
    }
};

// A colour, vector or rectangle: its numbers stand below it without a foldout.
class KestleTypeVisualizer : public VisualizerBase {
    bool HasChildren() const override { return true; }
    bool AlwaysShowChildren() const override { return true; }

    bool InspectSelf(Inspector& inspector, const std::string& name, Boxed& value) const override {
        // The pointer form of any_cast gives null for another type instead of throwing, so colours
        // and vectors get an empty text. A rectangle at 10, 20 with a size of 30 by 40 reads "(10,
        // 20) 30 x 40".
        auto* rect = std::any_cast<Rect>(&value.Content);
        inspector.Gui.LabelField(
            name, rect ? Format("({0}, {1}) {2} x {3}", rect->X, rect->Y, rect->Width, rect->Height) : "");
        return false;
    }

    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        // Called directly and not through Inspect(), so the numbers become children of this same
        // node, under its path, and follow the options for fields.
        return inspector.GetSpecialVisualizer(Inspector::SpecialVisualizer::Composite)
            .InspectChildren(inspector, path, value);
    }
};

// Shows what a delegate calls, for reading only: the results of the inner calls are dropped and
// false is returned. Further listeners are boxed with the same type, so each is drawn by this
// visualizer again, one level deeper, under a path ending in its index.
class MulticastDelegateVisualizer : public VisualizerBase {
    bool HasChildren() const override { return true; }

    bool InspectChildren(Inspector& inspector, const std::string& path, Boxed& value) const override {
        const auto& [method, target, others] = value.As<Listening>();
        inspector.Inspect("Method", path + ".Method", Box(method));
        inspector.Inspect(target.IsNull() ? "Target" : Format("Target[{0}]", target.Type->Name), path + ".Target",
                          target);
        for (size_t i = 0; i < others.size(); ++i) {
            inspector.Inspect(std::to_string(i), Format("{0}.{1}", path, i), {value.Type, others[i]});
        }
        return false;
    }
};

}  // namespace

void RegisterObjectVisualizers(Inspector& inspector) {
    // Composite goes into a special slot, as the fallback when no rule fits, and so outlasts
    // RemoveAllVisualizers(). The three rules below also serve types that lead to these through
    // their Base chain, Definition or Interfaces.
    inspector.SetSpecialVisualizer(Inspector::SpecialVisualizer::Composite, std::make_shared<CompositeVisualizer>());
    inspector.SetVisualizer(Types::MulticastDelegate, std::make_shared<MulticastDelegateVisualizer>());
    inspector.SetVisualizer(Types::EngineObject, std::make_shared<KestleObjectVisualizer>());
    inspector.SetVisualizer(Types::EngineValue, std::make_shared<KestleTypeVisualizer>());
}

}  // namespace DataInspector
