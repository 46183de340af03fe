/*
 * Describes the engine's maths types and its objects to the inspector. Each maths type has a fixed
 * list of members. Objects go by their class at run time: BoxObject makes a description when it
 * first meets a class, and MembersOf finds by casts which members fit. A node's Children lead
 * through BoxObject again, and so down the tree.
 */
#include "debug/inspector/EngineTypes.h"

#include <cxxabi.h>

#include <map>
#include <memory>
#include <typeindex>

#include "debug/inspector/Describe.h"
#include "engine/draw/Camera.h"
#include "engine/scene/Node.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"

namespace DataInspector {

static TypeInfo Numbers(const char* name, std::vector<Member> members) {
    return {.Name = name, .Base = &Types::EngineValue, .Members = std::move(members)};
}

template <>
const TypeInfo& TypeOf<Vec2>() {
    // Built at first use and then kept, as boxes refer to their type by pointer.
    static const TypeInfo type = Numbers("Vec2", {Field("X", &Vec2::X), Field("Y", &Vec2::Y)});
    return type;
}

template <>
const TypeInfo& TypeOf<Vec3>() {
    static const TypeInfo type = Numbers("Vec3", {Field("X", &Vec3::X), Field("Y", &Vec3::Y), Field("Z", &Vec3::Z)});
    return type;
}

template <>
const TypeInfo& TypeOf<Quat>() {
    static const TypeInfo type =
        Numbers("Quat", {Field("X", &Quat::X), Field("Y", &Quat::Y), Field("Z", &Quat::Z), Field("W", &Quat::W)});
    return type;
}

template <>
const TypeInfo& TypeOf<Color>() {
    static const TypeInfo type =
        Numbers("Color", {Field("R", &Color::R), Field("G", &Color::G), Field("B", &Color::B), Field("A", &Color::A)});
    return type;
}

template <>
const TypeInfo& TypeOf<Rect>() {
    static const TypeInfo type = Numbers("Rect", {Field("X", &Rect::X), Field("Y", &Rect::Y),
                                                  Field("Width", &Rect::Width), Field("Height", &Rect::Height)});
    return type;
}

std::string ClassName(const std::type_info& type) {
    // __cxa_demangle allocates its text with malloc, hence free as the deleter. It gives null on
    // failure, and the raw name is used instead.
    std::unique_ptr<char, void (*)(void*)> whole(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                 std::free);
    std::string name = whole ? whole.get() : type.name();
    // Takes off the wrapper, six characters before and one after: from the 10 of Saved<Foo>, the 3
    // from position 6 remain, Foo.
    if (name.starts_with("Saved<")) name = name.substr(6, name.size() - 7);
    // Finds the last colon before any template arguments, so that A::B<C::D> becomes B<C::D>.
    // Without a colon rfind gives npos, which plus 1 is 0, and the whole name stays.
    return name.substr(name.rfind(':', name.find('<')) + 1);
}

static Boxed ChildrenOf(const Boxed& node) {
    std::vector<Boxed> children;
    // Only the direct children are boxed, anew at each reading; theirs follow when their own
    // Children are read.
    for (const auto& child : Unbox<Node>(node).Children()) children.push_back(BoxObject(child));
    return BoxList(std::move(children));
}

static std::vector<Member> MembersOf(Object& object) {
    std::vector<Member> members;
    // Adds up rather than chooses: an object gets the members of each class that it can be cast
    // to, in the order of the calls below.
    auto addIf = [&](bool isOfClass, std::vector<Member> more) {
        if (isOfClass) members.insert(members.end(), more.begin(), more.end());
    };
    addIf(dynamic_cast<Node*>(&object),
          {{"Children", &ChildrenOf},
           Field("Name", &Node::Name),
           Field("Active", &Node::IsOn, &Node::SetActive),
           Field("Position", &Node::LocalPosition, &Node::SetLocalPosition),
           Field("Scale", &Node::LocalScale, static_cast<void (Node::*)(Vec3)>(&Node::SetLocalScale)),
           Field("Angle", &Node::Angle, &Node::SetAngle),
           Field("Layer", &Node::Layer),
           Property("Area", &Node::Area)});
    addIf(dynamic_cast<Component*>(&object), {Field("Enabled", &Component::Enabled, &Component::SetEnabled)});
    addIf(dynamic_cast<Graphic*>(&object), {Field("Tint", &Graphic::Tint), Field("TakesHits", &Graphic::TakesHits)});
    addIf(dynamic_cast<Label*>(&object), {Field("Text", &Label::Text, &Label::SetText)});
    addIf(dynamic_cast<Control*>(&object), {Field("Interactable", &Control::Interactable, &Control::SetInteractable)});
    addIf(dynamic_cast<Renderer*>(&object), {Field("Tint", &Renderer::Tint), Field("Order", &Renderer::Order)});
    addIf(dynamic_cast<Camera*>(&object), {Field("HalfHeight", &Camera::HalfHeight), Field("Depth", &Camera::Depth)});
    return members;
}

Boxed BoxObject(Ref<Object> object) {
    // A null reference has no class to ask, so it gets the general type and no content.
    if (!object) return {&Types::EngineObject};
    // A std::map doesn't move its elements, so the pointers in boxes stay valid as more classes
    // are added.
    static std::map<std::type_index, TypeInfo> types;
    Object& living = *object;
    // The typeid of a reference gives the object's real class. One description for each class is
    // enough, as the casts in MembersOf come out alike for all its objects.
    auto [type, isNew] = types.try_emplace(typeid(living));
    if (isNew)
        type->second = {.Name = ClassName(typeid(living)), .Base = &Types::EngineObject, .Members = MembersOf(living)};
    return {&type->second, object};
}

}  // namespace DataInspector
