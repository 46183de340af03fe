/*
 * Does the work of saved lists and dictionaries on SavedItem, without knowing the type they hold;
 * the templates in the header convert before and after. A container declares itself as a field of
 * its record when it is made, and its changing methods report to SaveState with the haste given
 * then. Removing, clearing and reordering also log a warning. Bad indexes and missing or taken
 * keys throw before the contents are touched.
 */
#include "save/StorageContainers.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"

static void WarnOfDeletion() {
    Ferrunkit::DebugUtil::LogWarning(
        "You are deleting some of the contents of the storage, please double check if you really want to do this");
}

static void WarnOfRestructuring() {
    Ferrunkit::DebugUtil::LogWarning(
        "You are changing some structures of the storage, please double check if you really want to do this");
}

static void Need(bool holds, const char* what) {
    if (!holds) throw std::out_of_range(what);
}

SavedItem::SavedItem() noexcept = default;
SavedItem::SavedItem(int64_t number) noexcept : Number(number) {}
SavedItem::SavedItem(std::string text) noexcept : Text(std::move(text)) {}
// Base() is called for its check alone: it throws when there is no record, so none can't get into
// a container. That is why this constructor isn't noexcept.
SavedItem::SavedItem(SharedRecord record) : Record(std::move(record)) { Record.Base(); }
SavedItem::SavedItem(const SavedItem&) = default;
SavedItem::SavedItem(SavedItem&&) noexcept = default;
SavedItem& SavedItem::operator=(SavedItem&&) noexcept = default;
SavedItem::~SavedItem() = default;
// Records compare by identity, as SharedRecord does: two records with the same fields are still
// different items.
bool SavedItem::operator==(const SavedItem&) const = default;

bool SavedItem::Correct(const SavedField& field, const ClockSetBack& clock) {
    if (field.Item == SavedKind::Record) Record.Base().Correct(clock);
    // The fields of a record have counted their own changes by now, so the result speaks of the
    // number alone.
    int64_t written = std::exchange(Number, clock.Correct(Number, field.Moment));
    return Number != written;
}

// --- Lists ----------------------------------------------------------------------------------------------------------

SavedList::SavedList(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste, SavedKind item,
                     StorageBase* (*newItem)()) noexcept
    : _haste(haste) {
    record->Declare(
        this,
        {.Name = name, .Kind = SavedKind::List, .Haste = haste, .Moment = moment, .Item = item, .NewItem = newItem});
}

const SavedItem& SavedList::ItemAt(size_t index) const {
    Need(index < size(), "no such item in a saved list");
    return _items[index];
}

int SavedList::FindItem(const SavedItem& item) const {
    // The first match wins when an item is in the list more than once.
    auto found = std::find(_items.begin(), _items.end(), item);
    return found == _items.end() ? -1 : int(found - _items.begin());
}

void SavedList::InsertItems(size_t index, std::vector<SavedItem> items) {
    // The index may equal the size, which appends: in a list of 3, index 3 is fine and 4 throws.
    Need(index <= size(), "no such place in a saved list");
    _items.insert(_items.begin() + index, std::move_iterator(items.begin()), std::move_iterator(items.end()));
    SaveState::Changed(_haste);
}

void SavedList::SetItem(size_t index, SavedItem item) {
    // ItemAt also checks the index, so the plain access below stays in range. Setting an equal
    // item does not count as a change.
    if (ItemAt(index) == item) return;
    _items[index] = std::move(item);
    SaveState::Changed(_haste);
}

void SavedList::Clear() {
    WarnOfDeletion();
    _items.clear();
    SaveState::Changed(_haste);
}

void SavedList::RemoveRange(size_t index, size_t count) {
    WarnOfDeletion();
    // Subtracting instead of adding keeps a huge count from wrapping round. With 5 items and index
    // 3, a count of 2 passes and 3 throws; the first test keeps the difference from going below 0.
    Need(index <= size() && count <= size() - index, "no such items in a saved list");
    _items.erase(_items.begin() + index, _items.begin() + index + count);
    SaveState::Changed(_haste);
}

bool SavedList::RemoveItem(const SavedItem& item) {
    WarnOfDeletion();
    // Counted before the search, so the call is a change even when the item isn't there.
    SaveState::Changed(_haste);
    int index = FindItem(item);
    if (index >= 0) _items.erase(_items.begin() + index);
    return index >= 0;
}

size_t SavedList::RemoveItems(const std::function<bool(const SavedItem&)>& goes) {
    WarnOfDeletion();
    SaveState::Changed(_haste);
    // The items that stay keep their order; the result is how many went.
    return std::erase_if(_items, goes);
}

void SavedList::Reverse() {
    WarnOfRestructuring();
    std::reverse(_items.begin(), _items.end());
    SaveState::Changed(_haste);
}

void SavedList::SortItems(const std::function<bool(const SavedItem&, const SavedItem&)>& isBefore) {
    WarnOfRestructuring();
    // Stable, so items of which neither is before the other keep their order.
    std::stable_sort(_items.begin(), _items.end(), isBefore);
    SaveState::Changed(_haste);
}

void SavedList::Correct(const SavedField& field, const ClockSetBack& clock) {
    for (SavedItem& item : _items) {
        if (item.Correct(field, clock)) SaveState::Changed(_haste);
    }
}

// --- Dictionaries ---------------------------------------------------------------------------------------------------

SavedDictionary::SavedDictionary(StorageBase* record, const char* name, SavedMoment moment, SaveHaste haste,
                                 SavedKind key, SavedKind item, StorageBase* (*newItem)()) noexcept
    : _haste(haste) {
    record->Declare(this, {.Name = name,
                           .Kind = SavedKind::Dictionary,
                           .Haste = haste,
                           .Moment = moment,
                           .Key = key,
                           .Item = item,
                           .NewItem = newItem});
}

SavedDictionary::~SavedDictionary() = default;

const SavedItem* SavedDictionary::FindItem(std::string_view key) const { return _entries.Find(key); }

const SavedItem& SavedDictionary::ItemAt(std::string_view key) const {
    auto* item = _entries.Find(key);
    Need(item, "no such key in a saved dictionary");
    return *item;
}

void SavedDictionary::AddItem(std::string_view key, SavedItem item) {
    // Adding never replaces an entry; SetItem is the one that does.
    if (FindItem(key)) throw std::invalid_argument("the key is taken in a saved dictionary");
    _entries.Set(key, std::move(item));
    SaveState::Changed(_haste);
}

void SavedDictionary::SetItem(std::string_view key, SavedItem item) {
    auto* known = _entries.Find(key);
    // An equal value leaves the save alone, so setting the same number again and again costs no
    // writing.
    if (known && *known == item) return;
    _entries.Set(key, std::move(item));
    SaveState::Changed(_haste);
}

bool SavedDictionary::RemoveItem(std::string_view key) {
    WarnOfDeletion();
    SaveState::Changed(_haste);
    return _entries.Remove(key);
}

void SavedDictionary::Clear() {
    WarnOfDeletion();
    _entries.clear();
    SaveState::Changed(_haste);
}

void SavedDictionary::Correct(const SavedField& field, const ClockSetBack& clock) {
    for (auto& [key, item] : _entries) {
        if (item.Correct(field, clock)) SaveState::Changed(_haste);
    }
}

NumberName::NumberName(int64_t number)
    : _length(size_t(std::to_chars(_digits, std::end(_digits), number).ptr - _digits)) {}

// When no number can be taken from the name, the result is 0, the same as for a key of 0.
int64_t NumberName::Read(std::string_view name) { return TakeNumber<int64_t>(name).value_or(0); }
