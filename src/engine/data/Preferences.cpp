/*
 * Keeps the values in memory as one JSON object and saves that object as a whole, on the caller's
 * thread or on a writer thread made at the first background flush. Setters only mark the state as
 * changed; a flush clears the mark, and a failed write sets it again through Note, so that a later
 * flush retries. Loading tries the present file, then the next, then the previous, and takes the
 * first that parses. What the two threads share lies inside Writer under its mutex; the marks and
 * values of Preferences are not touched by its thread.
 */
#include "engine/data/Preferences.h"

#include <condition_variable>
#include <mutex>
#include <optional>
#include <stdexcept>
#include <thread>
#include <utility>

#include "engine/core/Log.h"
#include "engine/data/Codec.h"
#include "engine/data/Files.h"

static const char* const FileName = "preferences.json";
static const char* const NextName = "preferences.next.json";
static const char* const PreviousName = "preferences.previous.json";

// A file ends with the checksum of all before it; those of older games have none. An older game keeps it like a value
// of its own when it writes the file anew, but without the line's end: then it says nothing any more.
static constexpr std::string_view ChecksumKey = "checksum", BeforeChecksum = ",\n\"checksum\":\"";

static std::string Write(const Json& values) {
    std::string text = values.Write();
    // An empty object gets no checksum: the comma that leads it in would follow the opening brace
    // directly.
    if (values.IsEmpty()) return text;
    // The closing brace comes off and returns after the checksum. Of {"a":1} the part {"a":1 is
    // hashed, and Parse hashes the same part, up to the comma.
    text.pop_back();
    std::string checksum = Codec::Hex(Codec::Md5(text));
    return text.append(BeforeChecksum).append(checksum).append("\"}");
}

static Json Parse(const std::string& text, std::string& error) {
    Json values = Json::Parse(text, &error);
    if (!values.IsObject()) {
        if (error.empty()) error = "no object";
        return {};
    }
    // The last match counts, as the checksum ends the file. Without a match the values are taken
    // unchecked.
    size_t end = text.rfind(BeforeChecksum);
    if (end != text.npos &&
        values[ChecksumKey].Text() != Codec::Hex(Codec::Md5(std::string_view(text).substr(0, end)))) {
        error = "not as it was written";
        return {};
    }
    // The checksum must not pass for a value, or the next Write would carry the old one along.
    values.Remove(ChecksumKey);
    return values;
}

// At any moment at least one whole state lies in the folder.
static FileResult Store(const Json& values) {
    // The present file is untouched until the new one is written, so a failure here costs nothing.
    FileResult result = Files::Write(Folder::Player, NextName, Write(values));
    if (result != FileResult::Done) return result;
    // The result is left aside because the first save has no present file to move. If the game
    // ends between the two moves, loading finds the new state under NextName.
    Files::Move(Folder::Player, FileName, Folder::Player, PreviousName);
    return Files::Move(Folder::Player, NextName, Folder::Player, FileName);
}

// Writes states on a thread of its own. Of several that wait, only the last counts.
class Preferences::Writer {
public:
    Writer() : _thread([this] { Run(); }) {}
    ~Writer() {
        // A state still waiting is written before the thread ends, for Run returns only when there
        // is none.
        Change([this] { _ends = true; });
        _thread.join();
    }

    void Put(Json values) {
        Change([&] { _next = std::move(values); });
    }

    // How the last write went, once for each.
    std::optional<FileResult> TakeResult(bool waits) {
        std::unique_lock lock(_mutex);
        // Both conditions are needed: Run takes the state out of _next before writing it, so an
        // empty _next alone doesn't mean that it is on the disk.
        if (waits) _changed.wait(lock, [this] { return _next.IsAbsent() && !_isBusy; });
        return std::exchange(_result, std::nullopt);
    }

private:
    template <class F>
    void Change(F change) {
        std::lock_guard lock(_mutex);
        change();
        _changed.notify_all();
    }

    void Run() {
        std::unique_lock lock(_mutex);
        while (true) {
            _changed.wait(lock, [this] { return !_next.IsAbsent() || _ends; });
            // The wait ended without a state, so it was the end that was asked for.
            if (_next.IsAbsent()) return;
            Json values = std::exchange(_next, Json());
            _isBusy = true;
            // The disk is used without the lock, so that Put can leave a newer state meanwhile.
            lock.unlock();
            FileResult result = Store(values);
            lock.lock();
            _isBusy = false;
            _result = result;
            _changed.notify_all();
        }
    }

    std::mutex _mutex;
    std::condition_variable _changed;
    Json _next;
    bool _isBusy = false, _ends = false;
    std::optional<FileResult> _result;
    // Stays the last member: the thread starts as it is made, and Run uses all those above.
    std::thread _thread;
};

// Renames a file that doesn't say anything any more.
static std::string PutAside(const char* name) {
    std::string aside;
    // Takes the first free number: with 1 and 2 there already, it becomes 3. When the move fails,
    // the old name is returned, so that the log names the file where it is.
    for (int i = 1; aside.empty() || Files::Has(Folder::Player, aside); i++) {
        aside = "preferences.damaged" + std::to_string(i) + ".json";
    }
    return Files::Move(Folder::Player, name, Folder::Player, aside) == FileResult::Done ? aside : name;
}

Preferences::Preferences() {
    if (!Files::HasFolder(Folder::Player)) return;
    for (const char* name : {FileName, NextName, PreviousName}) {
        std::string text, error;
        FileResult result = Files::Read(Folder::Player, name, text);
        if (result == FileResult::Missing) continue;
        // Going on with empty values would let a later flush replace a file that may be whole.
        if (result != FileResult::Done) {
            std::string path = Files::Path(Folder::Player, name);
            throw std::runtime_error("the save " + path + " can't be read. It may belong to another user");
        }
        Json values = Parse(text, error);
        if (values.IsObject()) {
            _values = std::move(values);
            return;
        }
        // Left under the first name, a damaged file would be moved over the previous state by the
        // next Store.
        Log::Error("The player's preferences are damaged (" + error + "). They are kept as " + PutAside(name) + ".");
    }
}

Preferences::~Preferences() { Flush(); }

std::string Preferences::GetPreviousText(std::string_view key) {
    std::string text, error;
    Files::Read(Folder::Player, PreviousName, text);
    return Parse(text, error)[key].Text();
}

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) const {
    return _values[key].Text(otherwise);
}

int Preferences::GetInt(std::string_view key, int otherwise) const {
    const Json& value = _values[key];
    // The kind is asked first, so a Double reads as the default here, as an Int does in GetFloat.
    return value.GetKind() == Json::Kind::Int ? value.Int(otherwise) : otherwise;
}

float Preferences::GetFloat(std::string_view key, float otherwise) const {
    const Json& value = _values[key];
    return value.GetKind() == Json::Kind::Double ? value.Float(otherwise) : otherwise;
}

void Preferences::Set(std::string_view key, Json value) {
    const Json& old = _values[key];
    // An equal value causes no write. The kind counts too, because the getters tell an Int from a
    // Double.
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

void Preferences::Note(std::optional<FileResult> result) {
    if (!result) return;
    // Only the change from working to failing is logged, not each further failure.
    bool wasFailing = std::exchange(_isFailing, result != FileResult::Done);
    _isChanged |= _isFailing;
    if (!_isFailing || wasFailing) return;
    Log::Error(result == FileResult::DiskFull ? "The preferences can't be saved: the disk is full."
                                              : "The preferences can't be saved.");
}

void Preferences::WaitForDisk() {
    if (_writer) Note(_writer->TakeResult(true));
}

bool Preferences::Flush() {
    // Comes first for two reasons: two Stores must not move the same files at once, and a failed
    // background write marks the state as changed again, which is then written here.
    WaitForDisk();
    if (!_isChanged || !Files::HasFolder(Folder::Player)) return true;
    _isChanged = false;
    Note(Store(_values));
    return !_isFailing;
}

void Preferences::FlushInBackground() {
    if (_writer) Note(_writer->TakeResult(false));
    if (!_isChanged || !Files::HasFolder(Folder::Player)) return;
    if (!_writer) _writer = std::make_unique<Writer>();
    // Cleared before the write, so that a change made during it counts for the next flush.
    _isChanged = false;
    _writer->Put(_values);
}
