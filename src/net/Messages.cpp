/*
 * Handles protobuf messages by names known only at run time, through descriptors and reflection.
 * Create makes an empty message from its type name and Parse fills it, with a second try that
 * mends texts which are not valid UTF-8. The three accessors at the end share FindProperty, and
 * enum names are turned both ways by CodeName. A name that isn't found gives null, false or
 * nothing instead of an exception.
 */
#include "net/Messages.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>
#include <google/protobuf/unknown_field_set.h>

#include <cctype>

#include "engine/data/Text.h"
#include "engine/data/Utf.h"

using namespace google::protobuf;

namespace Messages {
namespace {

const std::string Package = "Ferrunkit.Network.API.Protocol.";

// The cast matters because tolower is undefined for a negative char, which a byte above 127 can
// be.
char Lower(char c) { return static_cast<char>(std::tolower(static_cast<unsigned char>(c))); }
char Upper(char c) { return static_cast<char>(std::toupper(static_cast<unsigned char>(c))); }

// snake_case to PascalCase; a letter right after a digit becomes a capital too.
std::string PascalCase(std::string_view name) {
    std::string text;
    bool capital = true;
    // "user_2nd_id" becomes "User2NdId": the underscores go, and the n is raised because a digit
    // stands before it.
    for (char c : name) {
        if (c != '_') text += capital ? Upper(c) : c;
        capital = c == '_' || std::isdigit(static_cast<unsigned char>(c));
    }
    return text;
}

// Leaves out the name of the enum where the value begins with it, wherever the underscores stand.
std::string CodeName(const EnumValueDescriptor& value) {
    std::string name = value.name();
    for (char& c : name) c = Lower(c);
    size_t end = 0;
    // For an enum ErrorCode, ERROR_CODE_NOT_FOUND gives "NotFound", while SUCCESS differs at its
    // first letter and stays whole as "Success".
    for (char c : value.type()->name()) {
        end = name.find_first_not_of('_', end);
        if (end == std::string::npos || name[end] != Lower(c)) return PascalCase(name);
        end++;
    }
    // A value named just like its enum would leave nothing, so it keeps its full name.
    return PascalCase(end < name.size() ? name.substr(end) : name);
}

const FieldDescriptor* FindProperty(const Message& owner, std::string_view property, FieldDescriptor::CppType type) {
    std::string name(property);
    // The descriptor knows fields in camelCase, so "UserName" is looked up as "userName". Repeated
    // fields and those of another kind count as not found.
    if (!name.empty()) name[0] = Lower(name[0]);
    const FieldDescriptor* field = owner.GetDescriptor()->FindFieldByCamelcaseName(name);
    return field && !field->is_repeated() && field->cpp_type() == type ? field : nullptr;
}

// As they came: their types say which of the bytes are texts, and which are messages with texts of their own.
void MendTexts(UnknownFieldSet& fields, const Descriptor& type) {
    for (int i = 0; i < fields.field_count(); i++) {
        UnknownField& field = *fields.mutable_field(i);
        const FieldDescriptor* known = type.FindFieldByNumber(field.number());
        if (!known || field.type() != UnknownField::TYPE_LENGTH_DELIMITED) continue;
        // A reference into the set, so what is written to it goes out when the set is serialized.
        std::string& bytes = *field.mutable_length_delimited();
        if (known->type() == FieldDescriptor::TYPE_STRING) bytes = ToUtf8(ToUtf16(bytes));
        UnknownFieldSet inner;
        // Bytes that don't parse as the inner message stay as they are; the others are mended
        // level by level and written back.
        if (known->type() != FieldDescriptor::TYPE_MESSAGE || !inner.ParseFromString(bytes)) continue;
        MendTexts(inner, *known->message_type());
        inner.SerializeToString(&bytes);
    }
}

}  // namespace

std::string TypeName(const Message& message) { return message.GetDescriptor()->name(); }

std::shared_ptr<Message> Create(std::string_view typeName) {
    const Descriptor* type = DescriptorPool::generated_pool()->FindMessageTypeByName(Package + std::string(typeName));
    // Nested types are refused, even when the name with its dots is known to the pool.
    if (!type || type->containing_type()) return nullptr;
    return std::shared_ptr<Message>(MessageFactory::generated_factory()->GetPrototype(type)->New());
}

bool Parse(const std::string& bytes, Message& message) {
    if (message.ParseFromString(bytes)) return true;
    // The wire format can be read without knowing the types, so this fails only if the structure
    // itself is broken, not over a faulty text.
    UnknownFieldSet fields;
    std::string mended;
    if (!fields.ParseFromString(bytes)) return false;
    MendTexts(fields, *message.GetDescriptor());
    return fields.SerializeToString(&mended) && message.ParseFromString(mended);
}

std::string EnumName(const EnumDescriptor* type, int value) {
    const EnumValueDescriptor* known = type->FindValueByNumber(value);
    return known ? CodeName(*known) : std::to_string(value);
}

std::optional<int> EnumValue(const EnumDescriptor* type, std::string_view codeName) {
    for (int i = 0; i < type->value_count(); i++)
        if (CodeName(*type->value(i)) == codeName) return type->value(i)->number();
    // Takes back what EnumName gives for an unknown value, such as "42". A name that is neither
    // known nor a number gives nothing.
    return ToNumber<int>(codeName);
}

const Message* GetMessage(const Message& owner, std::string_view property) {
    const FieldDescriptor* field = FindProperty(owner, property, FieldDescriptor::CPPTYPE_MESSAGE);
    // Reflection would return an empty default for a field that isn't set; null lets the caller
    // tell the two apart.
    if (!field || !owner.GetReflection()->HasField(owner, field)) return nullptr;
    return &owner.GetReflection()->GetMessage(owner, field);
}

bool SetMessage(Message& owner, std::string_view property, const Message& value) {
    const FieldDescriptor* field = FindProperty(owner, property, FieldDescriptor::CPPTYPE_MESSAGE);
    // The types must be the very same, since CopyFrom doesn't convert. The owner is left untouched
    // when they differ.
    if (!field || field->message_type() != value.GetDescriptor()) return false;
    owner.GetReflection()->MutableMessage(&owner, field)->CopyFrom(value);
    return true;
}

std::optional<std::string> GetEnumName(const Message& owner, std::string_view property) {
    const FieldDescriptor* field = FindProperty(owner, property, FieldDescriptor::CPPTYPE_ENUM);
    if (!field) return std::nullopt;
    // A field that was never set gives the name of its default value, not nothing.
    return EnumName(field->enum_type(), owner.GetReflection()->GetEnumValue(owner, field));
}

std::string LogText(const Message* message) {
    return message ? "pb::JsonFormatter.ToDiagnosticString not supported on Native Platform" : "";
}

}  // namespace Messages
