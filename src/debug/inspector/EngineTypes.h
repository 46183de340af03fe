#pragma once
#include <typeinfo>

#include "debug/inspector/TypeInfo.h"
#include "engine/core/Math.h"
#include "engine/core/Object.h"

namespace DataInspector {

template <>
const TypeInfo& TypeOf<Vec2>();
template <>
const TypeInfo& TypeOf<Vec3>();
template <>
const TypeInfo& TypeOf<Quat>();
template <>
const TypeInfo& TypeOf<Color>();
template <>
const TypeInfo& TypeOf<Rect>();

Boxed BoxObject(Ref<Object> object);  // a node or a component, by the class that it really is of

std::string ClassName(const std::type_info& type);  // without its namespaces

}  // namespace DataInspector
