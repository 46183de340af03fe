#include "engine/data/Preferences.h"

#include "engine/core/Log.h"
#include "engine/data/Files.h"

static const char* const FileName = "preferences.json";

Preferences::Preferences() {
    if (!Files::HasFolder(Folder::Player)) return;
    std::string text;
    std::string error = "no access";
    FileResult result = Files::Read(Folder::Player, FileName, text);
    if (result == FileResult::Missing) return;
    if (result == FileResult::Done) {
        Json values = Json::Parse(text, &error);
        if (values.IsObject()) {
            _values = std::move(values);
            return;
        }
        if (error.empty()) error = "no object";
    }

    std::string aside;
    for (int i = 1; aside.empty() || Files::Has(Folder::Player, aside); i++) {
        aside = "preferences.damaged" + std::to_string(i) + ".json";
    }
    _isLocked = Files::Move(Folder::Player, FileName, Folder::Player, aside) != FileResult::Done;
    Log::Error("The player's preferences can't be read (" + error + "). " +
               (_isLocked ? "Nothing will be saved." : "They are kept as " + aside + "."));
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) const {
    return _values[key].Text(otherwise);
}

int Preferences::GetInt(std::string_view key, int otherwise) const {
    const Json& value = _values[key];
    return value.GetKind() == Json::Kind::Int ? value.Int(otherwise) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) const {
    const Json& value = _values[key];
    return value.GetKind() == Json::Kind::Double ? value.Float(otherwise) : otherwise;
}

void Preferences::Set(std::string_view key, Json value) {
    const Json& old = _values[key];
    if (old.GetKind() == value.GetKind() && old == value) return;
    _values.Set(key, std::move(value));
    _isChanged = true;
}

void Preferences::Delete(std::string_view key) {
    if (_values.Remove(key)) _isChanged = true;
}

void Preferences::DeleteAll() {
    _isChanged |= !_values.IsEmpty();
    _values = Json::Object();
}

bool Preferences::Flush() {
    if (!_isChanged || !Files::HasFolder(Folder::Player)) return true;
    if (_isLocked) return false;
    FileResult result = Files::Write(Folder::Player, FileName, _values.Write());
    if (result != FileResult::Done) {
        Log::Error(result == FileResult::DiskFull ? "The preferences can't be saved: the disk is full."
                                                  : "The preferences can't be saved.");
        return false;
    }
    _isChanged = false;
    return true;
}
