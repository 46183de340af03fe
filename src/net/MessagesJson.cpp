/*
 * Turns protobuf messages into JSON and back through reflection, so no message type needs code of
 * its own. Reading walks the fields that the descriptor declares, and goes down into nested
 * messages, lists and maps by mutual recursion. Writing makes the same walk, led by the descriptor
 * and not by the JSON, and a false from any depth ends it. A walk that fails may leave a
 * half-filled message behind, so FromJson works on a fresh one and copies it over only after
 * success.
 */
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <cctype>
#include <limits>

#include "engine/data/Codec.h"
#include "engine/data/Json.h"
#include "net/Messages.h"

using namespace google::protobuf;

namespace Messages {
namespace {

using Type = FieldDescriptor::CppType;

// Protobuf's camelCase name already lacks the underscores, so only the first letter has to be
// raised: client_version, clientVersion, ClientVersion. Reading and writing both take the name
// from here, which keeps the two directions in step.
std::string PropertyName(const FieldDescriptor* field) {
    std::string name = field->camelcase_name();
    name[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[0])));
    return name;
}

Json Read(const Message& message);

// The value of a field, or one item of a repeated field.
Json Read(const Message& owner, const FieldDescriptor* field, int item = -1) {
    const Reflection& fields = *owner.GetReflection();
    // Takes the getters for a single field and for a list item as member pointers; the default
    // item of -1 picks the first.
    auto get = [&](auto single, auto repeated) {
        return Json(item < 0 ? (fields.*single)(owner, field) : (fields.*repeated)(owner, field, item));
    };
    switch (field->cpp_type()) {
        case Type::CPPTYPE_INT32: return get(&Reflection::GetInt32, &Reflection::GetRepeatedInt32);
        case Type::CPPTYPE_INT64: return get(&Reflection::GetInt64, &Reflection::GetRepeatedInt64);
        case Type::CPPTYPE_UINT32: return get(&Reflection::GetUInt32, &Reflection::GetRepeatedUInt32);
        case Type::CPPTYPE_UINT64: return get(&Reflection::GetUInt64, &Reflection::GetRepeatedUInt64);
        case Type::CPPTYPE_FLOAT: return get(&Reflection::GetFloat, &Reflection::GetRepeatedFloat);
        case Type::CPPTYPE_DOUBLE: return get(&Reflection::GetDouble, &Reflection::GetRepeatedDouble);
        case Type::CPPTYPE_BOOL: return get(&Reflection::GetBool, &Reflection::GetRepeatedBool);
        // The plain number is read, so a value that the enum doesn't declare comes through as
        // well.
        case Type::CPPTYPE_ENUM: return get(&Reflection::GetEnumValue, &Reflection::GetRepeatedEnumValue);
        case Type::CPPTYPE_STRING: {
            Json text = get(&Reflection::GetString, &Reflection::GetRepeatedString);
            // Text and bytes share one C++ type, so only the declared type tells them apart. JSON
            // text can't carry arbitrary bytes.
            return field->type() == FieldDescriptor::TYPE_BYTES ? Json(Codec::Base64(text.Text())) : text;
        }
        case Type::CPPTYPE_MESSAGE: break;
    }
    if (item >= 0) return Read(fields.GetRepeatedMessage(owner, field, item));
    // An unset message becomes null. Reading its default instance instead would never end for a
    // type that contains itself.
    return fields.HasField(owner, field) ? Read(fields.GetMessage(owner, field)) : Json(nullptr);
}

// Reflection shows a map as a repeated field of entry messages, each with a key and a value.
Json ReadItems(const Message& owner, const FieldDescriptor* field) {
    Json items = field->is_map() ? Json::Object() : Json::Array();
    for (int i = 0; i < owner.GetReflection()->FieldSize(owner, field); i++) {
        if (field->is_map()) {
            const Message& entry = owner.GetReflection()->GetRepeatedMessage(owner, field, i);
            Json key = Read(entry, field->message_type()->map_key());
            // JSON member names are text, so a key of another type is written out: the number 7
            // becomes "7".
            items.Set(key.IsText() ? key.Text() : key.Write(), Read(entry, field->message_type()->map_value()));
        } else {
            items.Add(Read(owner, field, i));
        }
    }
    return items;
}

// Unset fields get a member too: a scalar its default, a list an empty array, a map an empty
// object.
Json Read(const Message& message) {
    Json object = Json::Object();
    for (int i = 0; i < message.GetDescriptor()->field_count(); i++) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        object.Set(PropertyName(field), field->is_repeated() ? ReadItems(message, field) : Read(message, field));
    }
    return object;
}

bool Write(Message& message, const Json& object);

// Sets a field, or adds an item to a repeated field.
bool Write(Message& owner, const FieldDescriptor* field, const Json& value) {
    const Reflection& fields = *owner.GetReflection();
    // The content is worked out before the call, so it is converted even when fits is false; it is
    // just not stored then.
    auto set = [&](auto single, auto add, bool fits, auto content) {
        if (fits) (fields.*(field->is_repeated() ? add : single))(&owner, field, content);
        return fits;
    };
    auto number = [&](auto single, auto add, auto content) { return set(single, add, value.IsNumber(), content); };
    switch (field->cpp_type()) {
        case Type::CPPTYPE_INT32: return number(&Reflection::SetInt32, &Reflection::AddInt32, value.Int());
        case Type::CPPTYPE_INT64: return number(&Reflection::SetInt64, &Reflection::AddInt64, value.Int64());
        // Without the range check the cast would wrap: 4294967296 would be stored as 0.
        case Type::CPPTYPE_UINT32:
            return set(&Reflection::SetUInt32, &Reflection::AddUInt32,
                       value.IsNumber() && value.UInt64() <= std::numeric_limits<uint32_t>::max(),
                       static_cast<uint32_t>(value.UInt64()));
        case Type::CPPTYPE_UINT64: return number(&Reflection::SetUInt64, &Reflection::AddUInt64, value.UInt64());
        case Type::CPPTYPE_FLOAT: return number(&Reflection::SetFloat, &Reflection::AddFloat, value.Float());
        case Type::CPPTYPE_DOUBLE: return number(&Reflection::SetDouble, &Reflection::AddDouble, value.Double());
        case Type::CPPTYPE_BOOL:
            return set(&Reflection::SetBool, &Reflection::AddBool, value.GetKind() == Json::Kind::Bool, value.Bool());
        case Type::CPPTYPE_ENUM: return number(&Reflection::SetEnumValue, &Reflection::AddEnumValue, value.Int());
        case Type::CPPTYPE_STRING: {
            std::optional<std::string> text = value.Text();
            if (field->type() == FieldDescriptor::TYPE_BYTES) text = Codec::FromBase64(*text);
            return set(&Reflection::SetString, &Reflection::AddString, value.IsText() && text, text.value_or(""));
        }
        case Type::CPPTYPE_MESSAGE: break;
    }
    // Making the nested message marks it as present, so an empty object gives a message that is
    // set but has only defaults.
    return Write(field->is_repeated() ? *fields.AddMessage(&owner, field) : *fields.MutableMessage(&owner, field),
                 value);
}

// The kind of the JSON value is checked last. Items stored before a failure do no harm, since
// FromJson throws the whole message away.
bool WriteItems(Message& owner, const FieldDescriptor* field, const Json& items) {
    if (!field->is_map()) {
        for (const Json& item : items)
            if (!Write(owner, field, item)) return false;
        return items.IsArray();
    }
    const FieldDescriptor* key = field->message_type()->map_key();
    for (const auto& [name, value] : items.Members()) {
        Message& entry = *owner.GetReflection()->AddMessage(&owner, field);
        // Undoes what ReadItems did to the key: "7" is parsed back to the number 7, while a text
        // key is taken as it is.
        if (!Write(entry, key, key->cpp_type() == Type::CPPTYPE_STRING ? Json(name) : Json::Parse(name))) return false;
        if (!Write(entry, field->message_type()->map_value(), value)) return false;
    }
    return items.IsObject();
}

bool Write(Message& message, const Json& object) {
    for (int i = 0; i < message.GetDescriptor()->field_count(); i++) {
        const FieldDescriptor* field = message.GetDescriptor()->field(i);
        const Json& value = object[PropertyName(field)];
        // Null counts as not given, which matches the null that Read writes for an unset message.
        // This holds for members only; a null inside a list fits no item type and fails the whole
        // text.
        if (value.IsAbsent() || value.IsNull()) continue;
        if (!(field->is_repeated() ? WriteItems(message, field, value) : Write(message, field, value))) return false;
    }
    return object.IsObject();
}

}  // namespace

std::string ToJson(const Message& message) { return Read(message).Write(); }

bool FromJson(std::string_view json, Message& message) {
    std::unique_ptr<Message> read(message.New());
    if (!Write(*read, Json::Parse(json))) return false;
    // CopyFrom clears the target first, so fields that the JSON leaves out end up unset and don't
    // keep their former values.
    message.CopyFrom(*read);
    return true;
}

}  // namespace Messages
