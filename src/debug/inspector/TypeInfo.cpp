/*
 * Writes entry keys as text and defines the shared type descriptions, which are told apart by
 * their address and not by their name.
 */
#include "debug/inspector/TypeInfo.h"

namespace DataInspector {

std::string KeyText(const EntryKey& key) {
    auto* number = std::get_if<int64_t>(&key);
    return number ? std::to_string(*number) : std::get<std::string>(key);
}

namespace Types {

const TypeInfo Type{"Type"}, String{"string"}, DateTime{"DateTime"}, TimeSpan{"TimeSpan"};
// Bears the same name as String but is a Class, so it can be null.
const TypeInfo NullableString{"string", TypeInfo::Class, &String};
const TypeInfo MulticastDelegate{"Delegate"};
const TypeInfo Array{"Array"}, List{"List"}, Dictionary{"Dictionary"}, HashSet{"HashSet"};
const TypeInfo EngineObject{"Object"}, EngineValue{"EngineValue"};

}  // namespace Types

}  // namespace DataInspector
