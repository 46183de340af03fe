#include "engine/data/Fields.h"

#include <cstring>

#include "engine/data/Json.h"
#include "engine/data/JsonText.h"
#include "engine/data/Text.h"

template struct FieldTypeOf<List<SharedObject>>;
template struct FieldTypeOf<List<int>>;
template struct FieldTypeOf<List<float>>;
template struct FieldTypeOf<List<std::string>>;

static bool IsSame(std::string_view a, std::string_view b, bool exact) {
    if (a.size() != b.size()) return false;
    if (std::memcmp(a.data(), b.data(), a.size()) == 0) return true;
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; };
    return !exact && std::equal(a.begin(), a.end(), b.begin(), [&](char x, char y) { return lower(x) == lower(y); });
}

const FieldInfo* RecordInfo::Find(std::string_view name, bool exact) const {
    for (const FieldInfo& field : Fields) {
        if (IsSame(field.Name, name, exact)) return &field;
    }
    return nullptr;
}

const int* FindIntFieldOf(const RecordInfo& type, const void* record, std::string_view name) {
    const FieldInfo* field = type.Find(name);
    if (!field || field->Type->Kind != FieldKind::Int32) return nullptr;
    return reinterpret_cast<const int*>(static_cast<const char*>(record) + field->Offset);
}

template <class T>
static bool StoreWhole(void* place, int64_t value) {
    if (!std::in_range<T>(value)) return false;
    *static_cast<T*>(place) = static_cast<T>(value);
    return true;
}

// Takes the events of a text, or a value read before, and puts all where it belongs.
class FieldReader : public JsonText::Handler<FieldReader> {
public:
    FieldReader(const FieldReading& how, const FieldType& type, void* into) : _how(how), _type(&type), _place(into) {}
    FieldReader(const FieldReading& how, std::span<TableSlot> slots) : _how(how), _slots(slots) {}

    bool Null() {
        if (!Next()) return true;
        if (_type->Kind == FieldKind::Text) static_cast<std::string*>(_place)->clear();
        if (_type->Kind == FieldKind::NullableText) *static_cast<NullableText*>(_place) = nullptr;
        if (_type->Kind == FieldKind::Row) *static_cast<SharedObject*>(_place) = {};
        if (_type->Reset) _type->Reset(_place, true);
        return true;
    }
    bool Bool(bool value) {
        return !Next() || (_type->Kind <= FieldKind::Double && StoreInt(value)) || Fail(value ? "true" : "false");
    }
    bool Int64(int64_t value) { return !Next() || StoreInt(value) || Fail(std::to_string(value)); }
    bool Uint64(uint64_t value) {
        if (value <= INT64_MAX) return Int64(static_cast<int64_t>(value));
        if (!Next()) return true;
        if (_type->Kind != FieldKind::UInt64) return StoreDouble(static_cast<double>(value)) || Fail("a huge number");
        *static_cast<uint64_t*>(_place) = value;
        return true;
    }
    bool Double(double value) { return !Next() || StoreDouble(value) || Fail(std::to_string(value)); }
    bool String(const char* text, unsigned length, bool) {
        return !Next() || StoreText({text, length}) || Fail('"' + std::string(text, length) + '"');
    }

    bool Key(const char* text, unsigned length, bool) {
        if (_ignored) return true;
        Frame& frame = _open.back();
        std::string_view name(text, length);
        frame.ItemType = nullptr;
        if (frame.Record) {
            if (const FieldInfo* field = FindField(frame, name)) {
                frame.Name = field->Name;
                frame.ItemType = field->Type;
                frame.ItemPlace = static_cast<char*>(frame.Place) + field->Offset;
                return true;
            }
        } else if (!frame.Type) {
            for (TableSlot& slot : _slots) {
                if (slot.Name != name) continue;
                slot.IsFound = true;
                frame.Name = slot.Name;
                frame.ItemType = slot.Type;
                frame.ItemPlace = slot.Into;
                return true;
            }
        } else {
            bool isNumber = frame.Type->Kind == FieldKind::IntMap;
            if (auto number = isNumber ? ToNumber<int64_t>(name) : 0) {
                frame.Key = name;
                frame.ItemType = frame.Type->Item;
                frame.ItemPlace = frame.Type->Add(frame.Place, {name, *number});
                return true;
            }
        }
        frame.Name = {};
        frame.Key = name;
        if (_how.Problems) _how.Problems->push_back(Path() + ": unknown");
        return true;
    }

    bool StartObject() {
        if (IsTooDeep()) return false;
        if (_open.empty() && _slots.data()) return _open.emplace_back(), true;
        if (!Next()) return _ignored++, true;
        if (_type->Kind == FieldKind::Row) {
            _type = _type->Item;
            SharedObject& row = *static_cast<SharedObject*>(_place);
            row = _type->Record().New();
            _place = row.Get();
        }
        if (_type->Kind == FieldKind::Record) {
            Open(&_type->Record());
        } else if (_type->Kind == FieldKind::TextMap || _type->Kind == FieldKind::IntMap) {
            _type->Reset(_place, false);
            Open();
        } else {
            _ignored++;
            return Fail("an object");
        }
        return true;
    }
    bool EndObject(unsigned) { return Close(); }

    bool StartArray() {
        if (IsTooDeep()) return false;
        if (_open.empty() && _slots.data()) return _why = "A list where an object belongs.", false;
        if (!Next()) return _ignored++, true;
        if (_type->Kind != FieldKind::List) return _ignored++, Fail("a list");
        _type->Reset(_place, false);
        Open();
        return true;
    }
    bool EndArray(unsigned) { return Close(); }

    bool Take(const Json& value) {
        switch (value.GetKind()) {
            case Json::Kind::Absent:
            case Json::Kind::Null: return Null();
            case Json::Kind::Bool: return Bool(value.Bool());
            case Json::Kind::Int: return Int64(value.Int64());
            case Json::Kind::UInt: return Uint64(value.UInt64());
            case Json::Kind::Float:
            case Json::Kind::Double: return Double(value.Double());
            case Json::Kind::Text: {
                std::string text = value.Text();
                return String(text.data(), static_cast<unsigned>(text.size()), true);
            }
            case Json::Kind::Array:
                if (!StartArray()) return false;
                for (const Json& item : value) {
                    if (!Take(item)) return false;
                }
                return EndArray(0);
            case Json::Kind::Object:
                if (!StartObject()) return false;
                for (const JsonMember& member : value.Members()) {
                    Key(member.Name.data(), static_cast<unsigned>(member.Name.size()), true);
                    if (!Take(member.Value)) return false;
                }
                return EndObject(0);
        }
        return false;
    }

    const std::string& Why() const { return _why; }

private:
    // A record, list or map that is being read; without a type, the object whose members are the slots.
    struct Frame {
        const FieldType* Type = nullptr;
        void* Place = nullptr;
        const RecordInfo* Record = nullptr;
        size_t NextField = 0;
        const FieldType* ItemType = nullptr;  // where the next value belongs; null: it is ignored
        void* ItemPlace = nullptr;
        int Count = 0;          // how many items of a list came
        std::string_view Name;  // of the field whose value comes, or else
        std::string Key;
    };

    // Finds where the next value belongs, and what it should be. False when nothing wants it.
    bool Next() {
        if (_ignored) return false;
        if (_open.empty()) return _type != nullptr;
        Frame& frame = _open.back();
        if (frame.Type && frame.Type->Kind == FieldKind::List) {
            frame.Count++;
            _type = frame.Type->Item;
            _place = frame.Type->Add(frame.Place, {});
        } else {
            _type = frame.ItemType;
            _place = frame.ItemPlace;
        }
        return _type != nullptr;
    }

    void Open(const RecordInfo* record = nullptr) {
        Frame& frame = _open.emplace_back();
        frame.Type = _type;
        frame.Place = _place;
        frame.Record = record;
    }

    bool Close() {
        if (_ignored) {
            _ignored--;
        } else {
            _open.pop_back();
        }
        return true;
    }

    bool IsTooDeep() {
        if (_open.size() + _ignored < JsonText::MaxDepth) return false;
        _why = "Nested too deeply.";
        return true;
    }

    // Texts mostly name the fields in their order, so the search starts behind the last one found.
    const FieldInfo* FindField(Frame& frame, std::string_view name) {
        std::span<const FieldInfo> fields = frame.Record->Fields;
        for (size_t i = 0; i < fields.size(); i++) {
            if (frame.NextField >= fields.size()) frame.NextField = 0;
            const FieldInfo& field = fields[frame.NextField++];
            if (IsSame(field.Name, name, _how.ExactNames)) return &field;
        }
        return nullptr;
    }

    bool StoreInt(int64_t value) {
        if (_type->Kind <= FieldKind::Double && (value > _how.Most || value < -_how.Most)) return false;
        switch (_type->Kind) {
            case FieldKind::Bool: return *static_cast<bool*>(_place) = value != 0, true;
            case FieldKind::Int8: return StoreWhole<int8_t>(_place, value);
            case FieldKind::UInt8: return StoreWhole<uint8_t>(_place, value);
            case FieldKind::Int16: return StoreWhole<int16_t>(_place, value);
            case FieldKind::UInt16: return StoreWhole<uint16_t>(_place, value);
            case FieldKind::Int32: return StoreWhole<int32_t>(_place, value);
            case FieldKind::UInt32: return StoreWhole<uint32_t>(_place, value);
            case FieldKind::Int64: return StoreWhole<int64_t>(_place, value);
            case FieldKind::UInt64: return StoreWhole<uint64_t>(_place, value);
            case FieldKind::Float: return *static_cast<float*>(_place) = static_cast<float>(value), true;
            case FieldKind::Double: return *static_cast<double*>(_place) = static_cast<double>(value), true;
            default: return StoreText(std::to_string(value));
        }
    }

    bool StoreDouble(double value) {
        if (_type->Kind == FieldKind::Float) return *static_cast<float*>(_place) = static_cast<float>(value), true;
        if (_type->Kind == FieldKind::Double) return *static_cast<double*>(_place) = value, true;
        if (_type->Kind <= FieldKind::UInt64) {
            return std::abs(value) < 0x1p63 && value == std::trunc(value) && StoreInt(static_cast<int64_t>(value));
        }
        char text[40];
        return StoreText({text, std::to_chars(text, text + sizeof text, value).ptr});
    }

    // Numbers may be given as texts.
    bool StoreText(std::string_view text) {
        if (_type->Kind == FieldKind::Text) return static_cast<std::string*>(_place)->assign(text), true;
        if (_type->Kind == FieldKind::NullableText) {
            return *static_cast<NullableText*>(_place) = std::string(text), true;
        }
        if (_type->Kind > FieldKind::Double) return false;
        if (auto whole = ToNumber<int64_t>(text)) return StoreInt(*whole);
        auto value = ToNumber<double>(text);
        return value && StoreDouble(*value);
    }

    // Such as "level[12].GuestCount".
    std::string Path() const {
        std::string path;
        for (const Frame& frame : _open) {
            if (frame.Type && frame.Type->Kind == FieldKind::List) {
                path += '[' + std::to_string(frame.Count - 1) + ']';
            } else {
                if (!path.empty()) path += '.';
                path += frame.Name.empty() ? frame.Key : frame.Name;
            }
        }
        return path;
    }

    // Reports a value of a wrong kind. False ends the reading.
    bool Fail(const std::string& value) {
        const char* wanted = _type->Kind == FieldKind::Bool           ? "true or false"
                             : _type->Kind <= FieldKind::Double       ? "a number that fits"
                             : _type->Kind <= FieldKind::NullableText ? "a text"
                             : _type->Kind == FieldKind::List         ? "a list"
                                                                      : "an object";
        _why = Path() + ": " + value + " where " + wanted + " belongs";
        if (_how.Problems) _how.Problems->push_back(_why);
        return _how.Problems != nullptr;
    }

    const FieldReading& _how;
    std::span<TableSlot> _slots;
    const FieldType* _type = nullptr;  // what the next value should be, and where it belongs
    void* _place = nullptr;
    std::vector<Frame> _open;
    size_t _ignored = 0;  // how many objects and lists are open that nothing wants
    std::string _why;
};

bool ReadFieldsOf(const FieldType& type, void* into, std::string_view text, const FieldReading& how) {
    FieldReader reader(how, type, into);
    return JsonText::Parse(text, reader, how.Error);
}

bool ReadFieldsOf(const FieldType& type, void* into, const Json& value, const FieldReading& how) {
    FieldReader reader(how, type, into);
    bool isRead = reader.Take(value);
    if (how.Error) *how.Error = isRead ? "" : reader.Why();
    return isRead;
}

bool ReadTables(std::string_view text, std::span<TableSlot> slots, const FieldReading& how) {
    FieldReader reader(how, slots);
    return JsonText::Parse(text, reader, how.Error);
}

// Writes a value with either of the library's writers.
template <class Writer>
struct FieldWriter {
    Writer& writer;
    const FieldType* itemType;

    static void Write(Writer& writer, const FieldType& type, const void* value) {
        switch (type.Kind) {
            case FieldKind::Bool: writer.Bool(*static_cast<const bool*>(value)); break;
            case FieldKind::Int8: writer.Int(*static_cast<const int8_t*>(value)); break;
            case FieldKind::UInt8: writer.Int(*static_cast<const uint8_t*>(value)); break;
            case FieldKind::Int16: writer.Int(*static_cast<const int16_t*>(value)); break;
            case FieldKind::UInt16: writer.Int(*static_cast<const uint16_t*>(value)); break;
            case FieldKind::Int32: writer.Int(*static_cast<const int32_t*>(value)); break;
            case FieldKind::UInt32: writer.Uint(*static_cast<const uint32_t*>(value)); break;
            case FieldKind::Int64: writer.Int64(*static_cast<const int64_t*>(value)); break;
            case FieldKind::UInt64: writer.Uint64(*static_cast<const uint64_t*>(value)); break;
            case FieldKind::Float: JsonText::WriteDouble(writer, *static_cast<const float*>(value), true); break;
            case FieldKind::Double: JsonText::WriteDouble(writer, *static_cast<const double*>(value), false); break;
            case FieldKind::Text: WriteText(writer, *static_cast<const std::string*>(value)); break;
            case FieldKind::NullableText: {
                const NullableText& text = *static_cast<const NullableText*>(value);
                text.IsNull() ? writer.Null() : WriteText(writer, text);
                break;
            }
            case FieldKind::Record:
                writer.StartObject();
                for (const FieldInfo& field : type.Record().Fields) {
                    WriteKey(writer, field.Name);
                    Write(writer, *field.Type, static_cast<const char*>(value) + field.Offset);
                }
                writer.EndObject();
                break;
            case FieldKind::Row: {
                const void* record = static_cast<const SharedObject*>(value)->Get();
                if (record) {
                    Write(writer, *type.Item, record);
                } else {
                    writer.Null();
                }
                break;
            }
            case FieldKind::List:
            case FieldKind::TextMap:
            case FieldKind::IntMap: WriteItems(writer, type, value); break;
        }
    }

    static bool WriteText(Writer& writer, std::string_view text) {
        return writer.String(text.data(), static_cast<unsigned>(text.size()));
    }
    static void WriteKey(Writer& writer, std::string_view name) {
        writer.Key(name.data(), static_cast<unsigned>(name.size()));
    }

    static void WriteItems(Writer& writer, const FieldType& type, const void* holder) {
        if (type.IsNull && type.IsNull(holder)) {
            writer.Null();
            return;
        }
        FieldWriter context{writer, type.Item};
        if (type.Kind == FieldKind::List) {
            writer.StartArray();
            type.Visit(
                holder,
                [](void* context, const FieldKey&, const void* item) {
                    auto& self = *static_cast<FieldWriter*>(context);
                    Write(self.writer, *self.itemType, item);
                },
                &context);
            writer.EndArray();
            return;
        }
        writer.StartObject();
        type.Visit(
            holder,
            [](void* context, const FieldKey& key, const void* item) {
                auto& self = *static_cast<FieldWriter*>(context);
                WriteKey(self.writer, key.Text.data() ? std::string(key.Text) : std::to_string(key.Number));
                Write(self.writer, *self.itemType, item);
            },
            &context);
        writer.EndObject();
    }
};

std::string WriteFieldsOf(const FieldType& type, const void* value, bool pretty) {
    return JsonText::Make(pretty,
                          [&]<class Writer>(Writer& writer) { FieldWriter<Writer>::Write(writer, type, value); });
}
