/*
 * Turns records into JSON text and back, and gives back moments that a clock correction has moved.
 * All three walks work alike: a record lists its fields, and a switch over each field's kind casts
 * its place to the matching type, going deeper into records, lists and dictionaries. The kind is
 * all that ties such a void pointer to its type, so a new kind has to be considered in the writer,
 * the reader and the returner. Reading goes on past what doesn't fit and collects the names.
 */
#include "save/StorageJson.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/data/Json.h"
#include "engine/data/Text.h"
#include "save/StorageContainers.h"

using OptionalText = std::optional<std::string>;

// The pointer has lost its type, so the caller must pick T by the field's kind; a wrong T is
// undefined behaviour.
template <class T>
static const T& ValueOf(const void* field) {
    return static_cast<const Saved<T>*>(field)->Get();
}

// --- Writing --------------------------------------------------------------------------------------------------------

struct StorageJson::Writer {
    // Its last character tells Name and the list loop whether a comma is due.
    std::string& Text;
    bool WithNulls;

    // std::to_chars knows no locale and writes the shortest float text that reads back as the same
    // value. The buffer is ample: a 64-bit integer takes 20 characters at most.
    template <class T>
    void Number(T value) {
        char digits[32];
        Text.append(digits, std::to_chars(digits, std::end(digits), value).ptr);
    }

    // Copies stretches without escapes in one go: `written` marks how far the value has been dealt
    // with, and a character that needs an escape first appends the stretch before it.
    void Quoted(std::string_view value) {
        Text += '"';
        size_t written = 0;
        for (size_t i = 0; i < value.size(); ++i) {
            char c = value[i];
            // Without the cast, the bytes of UTF-8 letters would be negative where char is signed,
            // and be taken for control characters.
            if (static_cast<unsigned char>(c) >= ' ' && c != '"' && c != '\\') continue;
            Text.append(value, written, i - written);
            written = i + 1;
            if (c == '"' || c == '\\') {
                Text += {'\\', c};
            } else {
                // A line feed, 10, gives 10 >> 4 = 0 and 10 & 15 = 10, so the digits 000a. As c is
                // below 32 here, the third digit is 0 or 1.
                Text += {'\\', 'u', '0', '0', char('0' + (c >> 4)), "0123456789abcdef"[c & 15]};
            }
        }
        Text.append(value, written);
        Text += '"';
    }

    void Item(const SavedItem& item, SavedKind kind) {
        switch (kind) {
            case SavedKind::Text: return Quoted(item.Text);
            case SavedKind::Record: return Record(item.Record.Base());
            case SavedKind::Bool: Text += item.Number ? "true" : "false"; return;
            // Number is an int64_t, so unsigned values from 2^63 up are negative in it; the cast
            // turns -1 back into 18446744073709551615.
            case SavedKind::UInt64: return Number(uint64_t(item.Number));
            default: return Number(item.Number);
        }
    }

    // A value ends in a quote, a digit, a letter or a closing bracket, so the last character is
    // the opening only before the first member.
    void Name(std::string_view name, char opening) {
        if (Text.back() != opening) Text += ',';
        Quoted(name);
        Text += ':';
    }

    void Field(const void* place, const SavedField& field) {
        switch (field.Kind) {
            case SavedKind::Bool: Text += ValueOf<bool>(place) ? "true" : "false"; return;
            case SavedKind::Int: return Number(ValueOf<int>(place));
            case SavedKind::UInt: return Number(ValueOf<uint32_t>(place));
            case SavedKind::Int64: return Number(ValueOf<int64_t>(place));
            case SavedKind::UInt64: return Number(ValueOf<uint64_t>(place));
            // JSON can't express infinity or NaN, so such a float is saved as 0.
            case SavedKind::Float: return Number(std::isfinite(ValueOf<float>(place)) ? ValueOf<float>(place) : 0);
            case SavedKind::Text: return Quoted(ValueOf<std::string>(place));
            case SavedKind::OptionalText: {
                const OptionalText& text = ValueOf<OptionalText>(place);
                if (text) return Quoted(*text);
                Text += "null";
                return;
            }
            case SavedKind::Record: return Record(*static_cast<const StorageBase*>(place));
            case SavedKind::List:
                Text += '[';
                for (const SavedItem& item : static_cast<const SavedList*>(place)->_items) {
                    if (Text.back() != '[') Text += ',';
                    Item(item, field.Item);
                }
                Text += ']';
                return;
            case SavedKind::Dictionary:
                Text += '{';
                for (const auto& [key, item] : static_cast<const SavedDictionary*>(place)->_entries) {
                    Name(key, '{');
                    Item(item, field.Item);
                }
                Text += '}';
                return;
        }
    }

    void Record(const StorageBase& record) {
        Text += '{';
        for (const SavedField& field : record.Fields()) {
            const void* place = field.In(record);
            // Reading treats a null and a missing member alike, so nothing is lost by leaving it
            // out.
            if (!WithNulls && field.Kind == SavedKind::OptionalText && !ValueOf<OptionalText>(place)) continue;
            Name(field.Name, '{');
            Field(place, field);
        }
        Text += '}';
    }
};

void StorageJson::Write(std::string& text, const StorageBase& record, bool withNulls) {
    Writer{text, withNulls}.Record(record);
}

// --- Reading --------------------------------------------------------------------------------------------------------

struct StorageJson::Reader {
    std::vector<std::string>& Misfits;

    // Json gives the default for a number that doesn't fit: then two defaults give two numbers.
    template <class T>
    static bool Whole(const Json& value, T (Json::*get)(T) const, SavedItem& into) {
        T read = (value.*get)(0);
        into.Number = int64_t(read);
        return read == (value.*get)(1);
    }

    bool Item(const Json& value, SavedKind kind, StorageBase* (*newRecord)(), SavedItem& into) {
        switch (kind) {
            case SavedKind::Bool: into.Number = value.Bool(); return value.GetKind() == Json::Kind::Bool;
            case SavedKind::Int: return Whole(value, &Json::Int, into);
            case SavedKind::Int64: return Whole(value, &Json::Int64, into);
            case SavedKind::UInt64: return Whole(value, &Json::UInt64, into);
            // Read with 64 bits, then held to the range: 4294967295 passes, 4294967296 doesn't.
            case SavedKind::UInt: return Whole(value, &Json::UInt64, into) && uint64_t(into.Number) <= UINT32_MAX;
            case SavedKind::Text: into.Text = value.Text(); return value.IsText();
            // Wrong members inside the new record go to the misfits and the record is still kept;
            // only a value that is no object is refused.
            default: into.Record = SharedRecord(newRecord()); return Record(value, into.Record.Base());
        }
    }

    // No time lies further from today: seconds can be told in milliseconds, and spans be added.
    bool Value(const Json& value, SavedKind kind, const SavedField& field, SavedItem& into) {
        constexpr int64_t furthest = 4'000'000'000'000'000;
        if (!Item(value, kind, field.NewItem, into)) return false;
        // An unsigned value from 2^63 up looks negative here, and plain clamping would move it to
        // the far past instead of the far future.
        bool isHuge = kind == SavedKind::UInt64 && into.Number < 0;
        if (field.Moment != NoMoment) into.Number = isHuge ? furthest : std::clamp(into.Number, -furthest, furthest);
        return true;
    }

    template <class T>
    static bool Store(void* place, T value) {
        static_cast<Saved<T>*>(place)->SetQuietly(std::move(value));
        return true;
    }

    // A plain field stays as it was when the answer is false. Lists and dictionaries are filled as
    // far as they fit, even then.
    bool Field(const Json& value, void* place, const SavedField& field) {
        SavedItem item;
        switch (field.Kind) {
            case SavedKind::Record: return Record(value, *static_cast<StorageBase*>(place));
            case SavedKind::List: return List(value, *static_cast<SavedList*>(place), field);
            case SavedKind::Dictionary: return Dictionary(value, *static_cast<SavedDictionary*>(place), field);
            case SavedKind::Float: return value.IsNumber() && Store(place, value.Float());
            case SavedKind::OptionalText: return value.IsText() && Store(place, OptionalText(value.Text()));
            default: break;
        }
        if (!Value(value, field.Kind, field, item)) return false;
        switch (field.Kind) {
            case SavedKind::Bool: return Store(place, bool(item.Number));
            case SavedKind::Int: return Store(place, int(item.Number));
            case SavedKind::UInt: return Store(place, uint32_t(item.Number));
            case SavedKind::Int64: return Store(place, item.Number);
            case SavedKind::UInt64: return Store(place, uint64_t(item.Number));
            default: return Store(place, std::move(item.Text));
        }
    }

    // Appends, so whoever wants a replacement clears the record first, as StorageManager::Replace
    // does. Wrong items are dropped and the rest move up: for integers, [1, null, "x", 4] adds 1
    // and 4, and returns false because of "x" alone.
    bool List(const Json& value, SavedList& list, const SavedField& field) {
        bool allFit = value.IsArray();
        for (const Json& member : value) {
            SavedItem item;
            if (member.IsNull()) continue;
            if (Value(member, field.Item, field, item)) {
                list._items.push_back(std::move(item));
            } else {
                allFit = false;
            }
        }
        return allFit;
    }

    // A number must be spelled as NumberName spells it, else one number could stand under two
    // keys: "07" is refused because it isn't "7". For Int, 3000000000 is refused too, since the
    // cast to int changes it.
    static bool IsKey(std::string_view name, SavedKind kind) {
        int64_t number = kind == SavedKind::Text ? 0 : NumberName::Read(name);
        if (kind == SavedKind::Int && number != int(number)) return false;
        return kind == SavedKind::Text || name == NumberName(number);
    }

    bool Dictionary(const Json& value, SavedDictionary& dictionary, const SavedField& field) {
        bool allFit = value.IsObject();
        for (const auto& [name, member] : value.Members()) {
            SavedItem item;
            if (member.IsNull()) continue;
            if (IsKey(name, field.Key) && Value(member, field.Item, field, item)) {
                dictionary._entries.Set(name, std::move(item));
            } else {
                allFit = false;
            }
        }
        return allFit;
    }

    bool Record(const Json& value, StorageBase& record) {
        auto fields = record.Fields();
        size_t next = 0;  // documents mostly name the fields in their order
        for (const auto& [name, member] : value.Members()) {
            if (member.IsNull()) continue;
            for (size_t tried = 0; tried < fields.size(); ++tried) {
                // The search goes on after the last field found, so a document in field order
                // needs one try per member. An unknown name goes round once and leaves the start
                // in place: with 5 fields, next runs from 2 to 7, which is 2 again. Such a name is
                // passed over and isn't a misfit.
                const SavedField& field = fields[next++ % fields.size()];
                if (field.Name != name) continue;
                if (!Field(member, field.In(record), field)) Misfits.push_back(name);
                break;
            }
        }
        return value.IsObject();
    }
};

bool StorageJson::Read(const Json& object, StorageBase& record, std::vector<std::string>& misfits) {
    return Reader{misfits}.Record(object, record);
}

// --- Moments --------------------------------------------------------------------------------------------------------

struct StorageJson::Returner {
    const ClockSetBack& Clock;

    // Repeats the correction on the old value; if that gives what the field holds now, the field
    // hasn't changed since and gets the old value back. If 900 was corrected to 500, a field with
    // 500 returns to 900, while one with 520 by now keeps it. An old text that is no number counts
    // as the present value, which then stays.
    int64_t Moment(const Json& before, int64_t value, const SavedField& field) const {
        int64_t had = before.IsText() ? ToNumber<int64_t>(before.Text()).value_or(value) : before.Int64(value);
        return Clock.Correct(had, field.Moment) == value ? had : value;
    }

    template <class T>
    void Number(const Json& before, void* place, const SavedField& field) const {
        auto& number = *static_cast<Saved<T>*>(place);
        number = T(Moment(before, int64_t(number.Get()), field));
    }

    void Item(const Json& before, SavedItem& item, const SavedField& field) const {
        if (field.Item == SavedKind::Record) return Record(before, item.Record.Base());
        item.Number = Moment(before, item.Number, field);
    }

    void Record(const Json& before, StorageBase& record) const {
        for (const SavedField& field : record.Fields()) {
            const Json& had = before[field.Name];
            void* place = field.In(record);
            // The note names only what the correction changed, so other fields have nothing to get
            // back.
            if (had.IsAbsent()) continue;
            switch (field.Kind) {
                case SavedKind::Int64: Number<int64_t>(had, place, field); break;
                case SavedKind::UInt64: Number<uint64_t>(had, place, field); break;
                case SavedKind::Text: {
                    auto& text = *static_cast<Saved<std::string>*>(place);
                    auto number = ToNumber<int64_t>(text.Get());
                    if (number) text = std::to_string(Moment(had, *number, field));
                    break;
                }
                case SavedKind::Record: Record(had, *static_cast<StorageBase*>(place)); break;
                case SavedKind::List: {
                    auto& items = static_cast<SavedList*>(place)->_items;
                    // Items are paired by position, and the shorter list ends the loop.
                    for (size_t i = 0; i < std::min(items.size(), had.Size()); ++i) Item(had[int(i)], items[i], field);
                    break;
                }
                // For a key the note lacks, Moment falls back on the present value, so the entry
                // stays.
                case SavedKind::Dictionary:
                    for (auto& [key, item] : static_cast<SavedDictionary*>(place)->_entries)
                        Item(had[key], item, field);
                    break;
                default: break;
            }
        }
    }
};

void StorageJson::PutBack(const Json& before, const ClockSetBack& clock, StorageBase& record) {
    Returner{clock}.Record(before, record);
    // Numbers in lists and dictionaries are written straight into their items, past any Saved
    // field, so the change is reported here.
    SaveState::Changed(SaveSoon);
}
