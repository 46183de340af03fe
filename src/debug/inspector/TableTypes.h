#pragma once
#include "debug/inspector/TypeInfo.h"
#include "engine/data/Fields.h"

namespace DataInspector {

Boxed BoxPlace(const FieldType& type, void* place);

// A record that lists its FIELDS, or a row, list or map of them. It is edited where it stands.
template <class T>
Boxed BoxFields(T& value) {
    return BoxPlace(FieldTypeOf<T>::Type, &value);
}

}  // namespace DataInspector
