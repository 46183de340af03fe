/*
 * Keeps one table of fields per class of records and walks it to clear a record or to set its
 * times right after a clock went back. Fields enter themselves through Declare while a record is
 * constructed. Both walks go by the kind of field, descend into inner records and containers, and
 * write through them, so that SaveState hears of changes.
 */
#include "save/StorageBase.h"

#include <algorithm>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/data/Text.h"
#include "save/StorageContainers.h"

struct StorageBase::Layout {
    const std::type_info* Type;
    std::vector<SavedField> Fields;
};

// The hastes build on each other: SaveAndSendNow raises both flags, SaveNow only the first,
// SaveSoon none.
void SaveState::Changed(SaveHaste haste) {
    SaveState& state = Instance();
    ++state.LocalVersion;
    if (haste >= SaveNow) state.SyncForce = true;
    if (haste >= SaveAndSendNow) state.SyncForceRemote = true;
}

StorageBase::StorageBase() noexcept = default;
StorageBase::~StorageBase() = default;

// Each field calls this as it is made, so in order. Meanwhile the record is of the class that lists the field; what
// the class that it extends lists has been declared before.
void StorageBase::Declare(const void* place, SavedField field) noexcept {
    const std::type_info* type = &typeid(*this);
    if (!_layout || _layout->Type != type) {
        // The values of this map stay in place when it grows, which lets a record keep a bare
        // pointer to its layout.
        static std::unordered_map<const std::type_info*, Layout> layouts;
        auto [known, isNew] = layouts.try_emplace(type, Layout{type, {}});
        // A class that extends another gets here with the other's layout still in hand and starts
        // from a copy: 2 fields there and 1 of its own make 3.
        if (isNew && _layout) known->second.Fields = _layout->Fields;
        _layout = &known->second;
    }
    field.Offset = uint32_t(static_cast<const char*>(place) - reinterpret_cast<const char*>(this));
    auto& fields = _layout->Fields;
    // Fields come by rising offset, so one at or below the last is known from an earlier record.
    // With 16, 24 and 40 listed, the next record brings 16 again and stops here.
    if (!fields.empty() && fields.back().Offset >= field.Offset) return;
    fields.push_back(field);
}

std::span<const SavedField> StorageBase::Fields() const {
    return _layout ? _layout->Fields : std::span<const SavedField>();
}

template <class T>
Saved<T>::Saved(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste) noexcept : _haste(haste) {
    record->Declare(this, {.Name = name, .Kind = SavedKindOf<T>, .Haste = haste, .Moment = moment});
}
// The constructor is defined in this file alone, so a Saved of a plain type without a line here
// does not link.
template Saved<bool>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<int>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<uint32_t>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<int64_t>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<uint64_t>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<float>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<std::string>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;
template Saved<std::optional<std::string>>::Saved(StorageBase*, const char*, SavedMoment, SaveHaste) noexcept;

// Plain fields count as a change only where their value differs; containers count one even if they
// were empty.
void StorageBase::Clear() {
    for (const SavedField& field : Fields()) {
        void* place = field.In(*this);
        switch (field.Kind) {
            case SavedKind::Bool: *static_cast<Saved<bool>*>(place) = false; break;
            case SavedKind::Int: *static_cast<Saved<int>*>(place) = 0; break;
            case SavedKind::UInt: *static_cast<Saved<uint32_t>*>(place) = 0; break;
            case SavedKind::Int64: *static_cast<Saved<int64_t>*>(place) = 0; break;
            case SavedKind::UInt64: *static_cast<Saved<uint64_t>*>(place) = 0; break;
            case SavedKind::Float: *static_cast<Saved<float>*>(place) = 0; break;
            case SavedKind::Text: *static_cast<Saved<std::string>*>(place) = ""; break;
            case SavedKind::OptionalText: *static_cast<Saved<std::optional<std::string>>*>(place) = ""; break;
            case SavedKind::Record: static_cast<StorageBase*>(place)->Clear(); break;
            case SavedKind::List: static_cast<SavedList*>(place)->Clear(); break;
            case SavedKind::Dictionary: static_cast<SavedDictionary*>(place)->Clear(); break;
        }
    }
}

int64_t ClockSetBack::Correct(int64_t value, SavedMoment moment) const {
    constexpr int64_t leastMilliseconds = 100'000'000'000;
    // Relies on the order of SavedMoment, where the two of the server come last. Moments of the
    // other clock stay as they are.
    if (moment == NoMoment || IsServer != (moment >= ServerSince)) return value;
    // Below 100'000'000'000 a value is taken as seconds: 1'700'000'000 is compared in seconds,
    // 1'700'000'000'000 in milliseconds. Taking the larger of Shown and Now keeps the shift below
    // from being negative.
    int64_t unit = value < leastMilliseconds ? 1000 : 1, now = Now / unit, shown = std::max(Shown, Now) / unit;
    if (value <= now) return value;
    bool hasBeen = moment == DeviceSince || moment == ServerSince;
    // With now at 1000 and shown at 5000, 2000 is nearer to now and counts as older: a Since
    // becomes 1000, an Until stays. 4800 is nearer to shown and moves back by 4000 to 800, which a
    // Since takes, while an Until stops at 1000.
    bool isOlder = value - now <= shown - value;  // from before the clock went so far ahead
    if (isOlder) return hasBeen ? now : value;
    int64_t moved = value - (shown - now);
    return hasBeen ? std::min(moved, now) : std::max(moved, now);
}

template <class T>
static void CorrectNumber(void* place, const SavedField& field, const ClockSetBack& clock) {
    auto& number = *static_cast<Saved<T>*>(place);
    number = T(clock.Correct(int64_t(number.Get()), field.Moment));
}

void StorageBase::Correct(const ClockSetBack& clock) {
    for (const SavedField& field : Fields()) {
        void* place = field.In(*this);
        switch (field.Kind) {
            case SavedKind::Int64: CorrectNumber<int64_t>(place, field, clock); break;
            case SavedKind::UInt64: CorrectNumber<uint64_t>(place, field, clock); break;
            case SavedKind::Text: {
                auto& text = *static_cast<Saved<std::string>*>(place);
                auto number = field.Moment == NoMoment ? std::nullopt : ToNumber<int64_t>(text.Get());
                if (number) text = std::to_string(clock.Correct(*number, field.Moment));
                break;
            }
            case SavedKind::Record: static_cast<StorageBase*>(place)->Correct(clock); break;
            case SavedKind::List: static_cast<SavedList*>(place)->Correct(field, clock); break;
            case SavedKind::Dictionary: static_cast<SavedDictionary*>(place)->Correct(field, clock); break;
            default: break;
        }
    }
}

void SharedRecord::LetGo() {
    // The destructor of StorageBase is virtual, so the members of the derived record go too.
    if (--_record->_holders == 0) delete _record;
}
