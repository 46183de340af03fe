/*
 * Keeps a JSON value as a kind plus a union, in which texts, arrays and objects are heap blocks
 * that the value owns alone. Parsing feeds the reader's events to a builder, which stacks the open
 * containers and moves each finished one into its parent. Writing walks the value recursively and
 * passes it on to a writer. Lookups that find nothing give one shared absent value, so they can be
 * chained. Kind and union must change together, since the kind decides what is freed.
 */
#include "engine/data/Json.h"

#include <algorithm>
#include <unordered_map>

#include "engine/data/JsonText.h"

static const Json Absent{};

// UInt is only for values above INT64_MAX; smaller ones become Int, so a whole number has just one
// form. Up to that limit the bits are the same in both, so setting _uint sets _int as well.
Json::Json(unsigned long long value) : _kind(value > INT64_MAX ? Kind::UInt : Kind::Int) { _uint = value; }

Json::Json(std::string text) : _kind(Kind::Text) { _text = new std::string(std::move(text)); }

Json::Json(const Json& other) : _kind(other._kind) {
    if (_kind == Kind::Text) {
        _text = new std::string(*other._text);
    } else if (_kind == Kind::Array) {
        _items = new std::vector<Json>(*other._items);
    } else if (_kind == Kind::Object) {
        _members = new std::vector<JsonMember>(*other._members);
    } else {
        _uint = other._uint;
    }
}

// _uint spans the whole union, so numbers and pointers alike change places and ownership goes with
// the kind. A move swaps with a fresh value, which leaves its source absent.
void Json::Swap(Json& other) noexcept {
    std::swap(_kind, other._kind);
    std::swap(_uint, other._uint);
}

void Json::Clear() {
    if (_kind == Kind::Text) delete _text;
    if (_kind == Kind::Array) delete _items;
    if (_kind == Kind::Object) delete _members;
    _kind = Kind::Absent;
}

Json Json::Array(std::initializer_list<Json> items) {
    Json array;
    // The kind is set after the allocation: if that throws, the value is still absent and its
    // destructor frees nothing.
    array._items = new std::vector<Json>(items);
    array._kind = Kind::Array;
    return array;
}

Json Json::Object(std::initializer_list<JsonMember> members) {
    Json object;
    object._members = new std::vector<JsonMember>(members);
    object._kind = Kind::Object;
    return object;
}

int Json::Int(int otherwise) const {
    // INT64_MAX lies outside the range of int, so a value of another kind ends at the default,
    // just as 3000000000 does.
    int64_t value = Int64(INT64_MAX);
    return value >= INT32_MIN && value <= INT32_MAX ? static_cast<int>(value) : otherwise;
}

int64_t Json::Int64(int64_t otherwise) const {
    if (_kind == Kind::Int) return _int;
    // -2^63 still fits, 2^63 is the first that doesn't, and NaN fails both comparisons. A UInt is
    // too large by definition and gets the default.
    bool fits = (_kind == Kind::Float || _kind == Kind::Double) && _double >= -0x1p63 && _double < 0x1p63;
    return fits ? static_cast<int64_t>(_double) : otherwise;
}

uint64_t Json::UInt64(uint64_t otherwise) const {
    if (_kind == Kind::UInt || (_kind == Kind::Int && _int >= 0)) return _uint;
    // Fractions are cut towards zero, so -0.5 fits and gives 0, while -1 doesn't.
    bool fits = (_kind == Kind::Float || _kind == Kind::Double) && _double > -1 && _double < 0x1p64;
    return fits ? static_cast<uint64_t>(_double) : otherwise;
}

double Json::Double(double otherwise) const {
    if (_kind == Kind::Int) return static_cast<double>(_int);
    if (_kind == Kind::UInt) return static_cast<double>(_uint);
    return _kind == Kind::Float || _kind == Kind::Double ? _double : otherwise;
}

std::string Json::Text(std::string_view otherwise) const {
    return _kind == Kind::Text ? *_text : std::string(otherwise);
}

size_t Json::Size() const {
    if (_kind == Kind::Array) return _items->size();
    return _kind == Kind::Object ? _members->size() : 0;
}

const Json& Json::operator[](int index) const {
    return _kind == Kind::Array && index >= 0 && static_cast<size_t>(index) < _items->size() ? (*_items)[index]
                                                                                             : Absent;
}

// With null at both ends a loop over anything but an array runs zero times; objects are walked
// through Members().
const Json* Json::begin() const { return _kind == Kind::Array ? _items->data() : nullptr; }

const Json* Json::end() const { return _kind == Kind::Array ? _items->data() + _items->size() : nullptr; }

Json& Json::Add(Json value) {
    // A value of any other kind, not just an absent one, is dropped here for an empty array.
    if (_kind != Kind::Array) *this = Array();
    return _items->emplace_back(std::move(value));
}

const Json& Json::operator[](std::string_view name) const {
    const Json* value = Find(name);
    return value ? *value : Absent;
}

Json* Json::Find(std::string_view name) {
    if (_kind != Kind::Object) return nullptr;
    for (JsonMember& member : *_members) {
        if (member.Name == name) return &member.Value;
    }
    return nullptr;
}

const std::vector<JsonMember>& Json::Members() const {
    static const std::vector<JsonMember> none;
    return _kind == Kind::Object ? *_members : none;
}

Json& Json::Set(std::string_view name, Json value) {
    if (_kind != Kind::Object) *this = Object();
    // A known name keeps its place and gets the new value; a new one goes to the end.
    if (Json* old = Find(name)) return *old = std::move(value);
    return _members->emplace_back(JsonMember{std::string(name), std::move(value)}).Value;
}

bool Json::Remove(std::string_view name) {
    if (_kind != Kind::Object) return false;
    return std::erase_if(*_members, [&](const JsonMember& member) { return member.Name == name; }) > 0;
}

bool Json::operator==(const Json& other) const {
    if (IsNumber() && other.IsNumber()) {
        // Int and UInt cover separate ranges, so whole numbers of different kinds are never equal.
        // With a Float or Double on either side both are compared as doubles: 1 equals 1.0.
        bool whole = _kind <= Kind::UInt && other._kind <= Kind::UInt;
        return whole ? _kind == other._kind && _uint == other._uint : Double() == other.Double();
    }
    if (_kind != other._kind) return false;
    if (_kind == Kind::Bool) return _bool == other._bool;
    if (_kind == Kind::Text) return *_text == *other._text;
    if (_kind == Kind::Array) return *_items == *other._items;
    if (_kind != Kind::Object) return true;
    // With equal sizes and unique names, looking up the members of one side is enough.
    return _members->size() == other._members->size() &&
           std::all_of(_members->begin(), _members->end(), [&](const JsonMember& member) {
               const Json* value = other.Find(member.Name);
               return value && *value == member.Value;
           });
}

// Takes the reader's events and puts the value together. Of members of one name the last one counts.
struct JsonBuilder : JsonText::Handler<JsonBuilder> {
    // In an object the value goes to the last member, which Key has just added with an absent
    // value. True tells the reader to go on.
    bool Put(Json value) {
        if (open.empty()) {
            root = std::move(value);
        } else if (open.back()._kind == Json::Kind::Array) {
            open.back()._items->push_back(std::move(value));
        } else {
            open.back()._members->back().Value = std::move(value);
        }
        return true;
    }
    bool Null() { return Put(nullptr); }
    bool Bool(bool value) { return Put(value); }
    bool Int64(int64_t value) { return Put(value); }
    bool Uint64(uint64_t value) { return Put(value); }
    bool Double(double value) { return Put(value); }
    bool String(const char* text, unsigned length, bool) { return Put(std::string(text, length)); }
    bool Key(const char* text, unsigned length, bool) {
        open.back()._members->push_back({std::string(text, length), {}});
        return true;
    }
    bool StartArray() { return Open(Json::Array()); }
    bool StartObject() { return Open(Json::Object()); }
    bool EndArray(unsigned) { return Close(); }
    bool EndObject(unsigned) {
        std::vector<JsonMember>& members = *open.back()._members;
        std::unordered_map<std::string_view, JsonMember*> firsts;
        bool repeated = false;
        for (JsonMember& member : members) {
            // For {"a":1,"b":2,"a":3} the second a moves its 3 into the first, which gives a 3, b
            // 2: the first place, the last value.
            auto [first, isNew] = firsts.try_emplace(member.Name, &member);
            if (isNew) continue;
            first->second->Value = std::move(member.Value);
            repeated = true;
        }
        // The moves left the repeats absent, and a parsed value is never absent, so just the
        // repeats go.
        if (repeated) std::erase_if(members, [](const JsonMember& member) { return member.Value.IsAbsent(); });
        return Close();
    }
    bool Open(Json value) {
        open.push_back(std::move(value));
        // False stops the reader at the 201st open container, and the error then takes its words
        // from Why.
        return open.size() <= JsonText::MaxDepth;
    }
    bool Close() {
        // Moved out before the pop destroys its slot, and popped before Put, so that the parent is
        // at the back again.
        Json value = std::move(open.back());
        open.pop_back();
        return Put(std::move(value));
    }

    const char* Why() const { return "Nested too deeply."; }

    Json root;
    std::vector<Json> open;
};

Json Json::Parse(std::string_view text, std::string* error) {
    JsonBuilder builder;
    if (text.find_first_not_of(" \t\r\n") == std::string_view::npos) {
        if (error) error->clear();
        return {};
    }
    // Text after a complete value is an error too, and by then root is filled, so the result
    // decides what is given.
    return JsonText::Parse(text, builder, error) ? std::move(builder.root) : Json();
}

template <class Writer>
static void WriteValue(Writer& writer, const Json& value) {
    switch (value.GetKind()) {
        // JSON text has no absent, so it's written as null and reads back as Null.
        case Json::Kind::Absent:
        case Json::Kind::Null: writer.Null(); break;
        case Json::Kind::Bool: writer.Bool(value.Bool()); break;
        case Json::Kind::Int: writer.Int64(value.Int64()); break;
        case Json::Kind::UInt: writer.Uint64(value.UInt64()); break;
        // The flag keeps floats short: 0.1f is held as about 0.100000001 but comes out as 0.1.
        case Json::Kind::Float: JsonText::WriteDouble(writer, value.Double(), true); break;
        case Json::Kind::Double: JsonText::WriteDouble(writer, value.Double(), false); break;
        case Json::Kind::Text: {
            std::string text = value.Text();
            writer.String(text.data(), text.size());
            break;
        }
        case Json::Kind::Array:
            writer.StartArray();
            for (const Json& item : value) WriteValue(writer, item);
            writer.EndArray();
            break;
        case Json::Kind::Object:
            writer.StartObject();
            for (const JsonMember& member : value.Members()) {
                writer.Key(member.Name.data(), member.Name.size());
                WriteValue(writer, member.Value);
            }
            writer.EndObject();
            break;
    }
}

std::string Json::Write(bool pretty) const {
    // The pretty and the compact writer are different types, hence the generic lambda.
    return JsonText::Make(pretty, [&](auto& writer) { WriteValue(writer, *this); });
}
