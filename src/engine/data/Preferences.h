#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Singleton.h"
#include "engine/data/Json.h"

enum class FileResult;

// Small values that outlive the game, the player's save among them. They lie in one file that is replaced as a whole,
// at a flush and when the game ends; the state before stays beside it, in case the file is damaged. Without a player's
// folder they last as long as the game runs.
class Preferences : public Singleton<Preferences> {
public:
    Preferences();  // throws when there is a file that can't be opened: it may be whole
    ~Preferences();

    // A value of another kind reads as the default.
    bool Has(std::string_view key) const { return _values.Has(key); }
    std::string GetText(std::string_view key, std::string_view otherwise = {}) const;
    int GetInt(std::string_view key, int otherwise = 0) const;
    float GetFloat(std::string_view key, float otherwise = 0) const;

    void SetText(std::string_view key, std::string_view value) { Set(key, value); }
    void SetInt(std::string_view key, int value) { Set(key, value); }
    void SetFloat(std::string_view key, float value) { Set(key, static_cast<double>(value)); }
    void Delete(std::string_view key);
    void DeleteAll();

    bool Flush();              // false when it can't be written now; the next flush tries again
    void FlushInBackground();  // the same, but a slow disk doesn't hold up the frame
    void WaitForDisk();        // until what is being written in the background is there

    bool CanSave() const { return !_isFailing; }  // as far as the last write has shown

    // The value in the state before the one that was read, for a caller that finds its own value damaged.
    static std::string GetPreviousText(std::string_view key);

private:
    class Writer;
    void Set(std::string_view key, Json value);
    void Note(std::optional<FileResult> result);

    Json _values = Json::Object();
    bool _isChanged = false;
    bool _isFailing = false;
    std::unique_ptr<Writer> _writer;
};
