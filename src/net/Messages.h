#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace google::protobuf {
class EnumDescriptor;
class Message;
template <typename E>
const EnumDescriptor* GetEnumDescriptor();
}  // namespace google::protobuf

namespace Ferrunkit::Network::API::Protocol {}
namespace Protocol = Ferrunkit::Network::API::Protocol;

// What the game does with any message, whatever its type: finds it by name, reads it by property, logs it.
//
// A property is a field under its name in PascalCase: client_version is ClientVersion. A value of an enum has a code
// name, which headers, logs and analytics show: PLATFORM_GOOGLE of Platform is "Google".
namespace Messages {

using google::protobuf::EnumDescriptor;
using google::protobuf::Message;

// The name without its package: "CLogin". Routes, replies and pushes are found by it.
std::string TypeName(const Message& message);
template <typename T>
std::string TypeName() {
    return TypeName(T::default_instance());
}

// A new message of the server's protocol, or null for any other name. The name may come from outside.
std::shared_ptr<Message> Create(std::string_view typeName);

// The code name, or the decimal digits of a number that the enum doesn't declare.
std::string EnumName(const EnumDescriptor* type, int value);
std::optional<int> EnumValue(const EnumDescriptor* type, std::string_view codeName);
template <typename E>
std::string EnumName(E value) {
    return EnumName(google::protobuf::GetEnumDescriptor<E>(), value);
}
template <typename E>
std::optional<E> EnumValue(std::string_view codeName) {
    auto value = EnumValue(google::protobuf::GetEnumDescriptor<E>(), codeName);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

// Reads what a server has sent. A text that is no UTF-8, such as a player's name or a mail's title, is mended.
bool Parse(const std::string& bytes, Message& message);

// The message that a property holds, or null when it holds none or there is no such property.
const Message* GetMessage(const Message& owner, std::string_view property);
// Puts a copy of the value there. False when there is no such property, or it takes another type.
bool SetMessage(Message& owner, std::string_view property, const Message& value);
// The code name of a property that is an enum.
std::optional<std::string> GetEnumName(const Message& owner, std::string_view property);

// JSON with all properties under their names, enums as numbers, bytes as Base64.
std::string ToJson(const Message& message);
// Leaves out members that are no property. False, with the message unchanged, for a text that doesn't fit the message.
bool FromJson(std::string_view json, Message& message);

// What a log shows in place of a message, since messages hold tokens and players' words. Empty without a message.
std::string LogText(const Message* message);

}  // namespace Messages
