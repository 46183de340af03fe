/*
 * Keeps the game's records enciphered in the preferences, and decides when they are written and
 * sent to a server. Init must come first: it takes the root records and fills them from the stored
 * document; OnFrame then drives saving, flushing, uploading and refreshing, each by its own timer.
 * A save is due when the local version is above the last saved one, an upload when it is above the
 * acknowledged one. When a save is loaded or a clock jumps, Correct adjusts the records' moments
 * and notes what a setback changed, so that PutBack can undo it.
 */
#include "save/StorageManager.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/core/Registered.h"
#include "app/platform/DeviceHelper.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/RijndaelManager.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/data/Preferences.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"
#include "save/FillIfEmpty.h"
#include "save/InstallSource.h"
#include "save/StorageEvents.h"
#include "save/StorageJson.h"
#include "save/records/StorageCommon.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::DeviceHelper;

static const char* const DataKey = "StorageData";
static const char* const VersionKey = "StorageVersion";
static const char* const AcknowledgedKey = "RemoteStorageVersion";
static const char* const SentKey = "RemoteVersionLocal";
static const char* const RunOnceKey = "RunOnce";
static const char* const ClocksKey = "ClocksSetBack";
static constexpr float RefreshIntervalMax = 64;

static void Keep(const char* key, std::string_view text) {
    std::string stored = RijndaelManager::Instance().ToBase64(text);
    // An empty text in place of the old value would lose the last good one.
    if (stored.empty()) return Log::Error(Format("{0} can't be enciphered and stays as it was", key));
    Preferences::Instance().SetText(key, stored);
}

// --- Reading --------------------------------------------------------------------------------------------------------

void StorageManager::Init(std::vector<StorageRoot> roots) {
    if (_inited) return;
    for (StorageRoot& root : roots) {
        // Of two roots with the same name the later one stays, since a name stands for one member
        // of the document.
        std::erase_if(_roots, [&](const StorageRoot& known) { return known.Name == root.Name; });
        _roots.push_back(std::move(root));
    }
    _inited = true;
    ReadLocal();
    // Comes after ReadLocal, so that the saved id is there to be asked for. Without a
    // StorageCommon root the answer is empty and a new id isn't kept.
    DeviceHelper::KeepDeviceId(
        {this, [this] { return GetStorage<StorageCommon>() ? GetStorage<StorageCommon>()->DeviceId.Get() : ""; }},
        {this, [this](const std::string& id) {
             if (auto* common = GetStorage<StorageCommon>()) common->DeviceId = id;
         }});
}

StorageBase* StorageManager::FindRoot(std::string_view name) const {
    for (const StorageRoot& root : _roots) {
        if (root.Name == name) return &root.Record.Base();
    }
    return nullptr;
}

// A missing and an unreadable version both give 0, and only the log tells them apart. Text that
// can't be deciphered is replaced by an empty one, which is no number.
static uint64_t ReadVersion(const char* key, const char* found, const char* missing) {
    std::string stored = Preferences::Instance().GetText(key);
    if (auto version = ToNumber<uint64_t>(RijndaelManager::Instance().FromBase64(stored).value_or(""))) {
        DebugUtil::Log(found, *version);
        return *version;
    }
    if (stored.empty()) {
        DebugUtil::Log(missing);
    } else {
        Log::Error(Format("the version {0} of the save can't be read", key));
    }
    return 0;
}

// Keeps a stored save that can't be read, or not all of it, before another takes its place.
static std::string KeepAside(const std::string& stored) {
    if (stored.empty()) return "nothing";
    Preferences& preferences = Preferences::Instance();
    // Takes the first key that is free or already holds this very text, so the same bad save, read
    // at several starts, makes one copy. If 1 holds another text and 2 is free, it goes to
    // StorageDataUnreadable2.
    for (int i = 1;; ++i) {
        std::string key = "StorageDataUnreadable" + std::to_string(i);
        if (preferences.Has(key) && preferences.GetText(key) != stored) continue;
        preferences.SetText(key, stored);
        return key;
    }
}

void StorageManager::ReadLocal() {
    Preferences& preferences = Preferences::Instance();
    std::string stored = preferences.GetText(DataKey);
    bool isLost = false;
    // Empty data beside a stored version is no first start but a loss, and goes to the branch
    // below.
    if (stored.empty() && !preferences.Has(VersionKey)) {
        DebugUtil::Log("No local storage data can read! ");
    } else if (!ReadDocument(stored)) {
        std::string aside = KeepAside(stored);
        // The records are still untouched here, because a document that ReadDocument refuses fills
        // nothing.
        isLost = !ReadDocument(Preferences::GetPreviousText(DataKey));
        Log::Error(Format("the save can't be read; it is kept as {0}, and {1}", aside,
                          isLost ? "a new one begins" : "the one before is used"));
        if (isLost) preferences.Delete(RunOnceKey);  // so that the new one gets what each player starts with
    }

    SetLocalVersion(ReadVersion(VersionKey, " read local version : {0}", "No local storage version can read! "));
    // What has just been read needs no saving. If the version is raised further down, it stands
    // above this one and a save becomes due.
    _lastSavedLocalVersion = LocalVersion();
    const char* const missing = "No remote storage version can read! ";
    SetRemoteVersionACK(ReadVersion(AcknowledgedKey, " read remote version : {0}", missing));
    SetRemoteVersionSYN(ReadVersion(SentKey, " read last upload version : {0}", missing));
    if (isLost) ForgetServerVersions();  // else the new save would take the place of the good one on the server

    // Only what is newer than the server's copy is sent: a version that is lost goes on from there.
    uint64_t onServer = std::max(_remoteVersionACK, _remoteVersionSYN);
    // With a lost local version, 0, and 40 and 42 for the server, this gives 43, so both a save
    // and an upload are due.
    if (LocalVersion() < onServer) SetLocalVersion(onServer + 1);
    CheckClocks();
}

bool StorageManager::ReadDocument(const std::string& stored) {
    auto text = RijndaelManager::Instance().FromBase64(stored);
    std::vector<std::string> misfits;
    if (!text || !Fill(Json::Parse(*text), misfits)) return false;
    DebugUtil::Log(" read storage json from local : {0} bytes", text->size());
    // The next save would drop these members for good, so the whole text is kept first. The
    // document still counts as read.
    if (!misfits.empty()) {
        Log::Error(Format("{0} members of the save don't fit, the first is {1}; all is kept as {2}", misfits.size(),
                          misfits.front(), KeepAside(stored)));
    }
    return true;
}

// False, and nothing is filled, when the document or one of its roots is no record.
bool StorageManager::Fill(const Json& document, std::vector<std::string>& misfits) {
    auto isReadable = [&](const StorageRoot& root) {
        const Json& member = document[root.Name];
        return member.IsAbsent() || member.IsObject();
    };
    // All roots are checked before the first is filled, so a refused document leaves no
    // half-filled save. An absent root passes, and its record keeps what it holds.
    if (!document.IsObject() || !std::ranges::all_of(_roots, isReadable)) return false;
    for (const StorageRoot& root : _roots) {
        const Json& member = document[root.Name];
        if (!member.IsAbsent()) StorageJson::Read(member, root.Record.Base(), misfits);
    }
    return true;
}

// Fills the records without clearing them, so lists grow. False means either that nothing was
// filled, or that everything but the misfits was.
bool StorageManager::FromJson(std::string_view text) {
    std::vector<std::string> misfits;
    return Fill(Json::Parse(text), misfits) && misfits.empty();
}

bool StorageManager::Replace(std::string_view text, uint64_t version) {
    Json document = Json::Parse(text);
    std::vector<std::string> misfits;
    bool isSave = false;
    for (const StorageRoot& root : _roots) {
        const Json& member = document[root.Name];
        if (member.IsAbsent()) continue;
        isSave = true;
        // A trial run into new records: the save in use is touched only after the whole document
        // has fitted.
        if (!StorageJson::Read(member, SharedRecord(root.New()).Base(), misfits)) misfits.emplace_back(root.Name);
    }
    if (!isSave || !misfits.empty()) {
        Log::Error("the server's save doesn't fit: " + (isSave ? misfits.front() : "it is none"));
        return false;
    }
    // Reading leaves unnamed fields alone and appends to lists, so without this the old save would
    // show through.
    Clear();
    Fill(document, misfits);
    CheckClocks();
    // The versions come after clearing, filling and correcting, so whatever those did to the local
    // one, all three end equal and nothing counts as newer than the server's copy.
    SetRemoteVersionACK(version);
    SetRemoteVersionSYN(version);
    SetLocalVersion(version);
    auto* common = GetStorage<StorageCommon>();
    if (common && common->PlayerId != 0) Preferences::Instance().SetText(RunOnceKey, "True");  // no new player
    return true;
}

void StorageManager::Clear() {
    for (const StorageRoot& root : _roots) root.Record.Base().Clear();
}

// Deletes all preferences, not just the save, so RunOnce will act again. If TakeOver is set, it
// gets the emptied save and the rest is left to it. Otherwise Replace reads the emptied save back
// as version 0, which resets all three versions before it is stored.
void StorageManager::ClearAll() {
    Preferences::Instance().DeleteAll();
    Clear();
    if (_upload.TakeOver) return _upload.TakeOver(ToJson());
    Replace(ToJson(), 0);
    SaveToLocal();
}

// True only for the call that ran the action. The mark is deleted by ClearAll, and when a lost
// save begins anew.
bool StorageManager::RunOnce(const Action& action) {
    Preferences& preferences = Preferences::Instance();
    if (preferences.Has(RunOnceKey)) return false;
    action();
    preferences.SetText(RunOnceKey, "True");
    SaveToLocal();  // so that a crash loses both or none
    return true;
}

// --- Writing --------------------------------------------------------------------------------------------------------

std::string StorageManager::Write(bool withNulls) const {
    // Registered code can bring the records up to date before they are written. These rows run for
    // ToJson too, not just for local saves.
    for (const BeforeSave& row : Registered<BeforeSave>::All()) Guarded("before the save is written", row.Do);
    std::string text = "{";
    // Reserves an eighth more than the last text took, 90,000 bytes after 80,000, so a save that
    // has grown a little needs no further allocation.
    text.reserve(_lastSize + _lastSize / 8);
    for (const StorageRoot& root : _roots) {
        if (text.size() > 1) text += ',';
        // The name isn't escaped, so a root's name must hold no quote, backslash or control
        // character.
        text.append("\"").append(root.Name).append("\":");
        StorageJson::Write(text, root.Record.Base(), withNulls);
    }
    text += '}';
    _lastSize = text.size();
    return text;
}

std::string StorageManager::ToJson() const { return Write(true); }

void StorageManager::SaveToLocal() {
    if (auto* common = GetStorage<StorageCommon>()) {
        // Must come before Write to be part of the text; after the next load, CheckClocks compares
        // it with the clock. It is set quietly, so that saving doesn't itself count as a change.
        common->UpdatedAt.SetQuietly(uint64_t(DeviceHelper::CurrentTimeMillis()));
    }
    Keep(DataKey, Write(false));
    Keep(VersionKey, std::to_string(LocalVersion()));
    Keep(AcknowledgedKey, std::to_string(_remoteVersionACK));
    Keep(SentKey, std::to_string(_remoteVersionSYN));
    _lastSavedLocalVersion = LocalVersion();
    Preferences::Instance().FlushInBackground();
}

// Flushes even when the save hasn't changed, since others keep values in the preferences too.
void StorageManager::SaveAndFlush() {
    if (_inited && LocalVersion() > _lastSavedLocalVersion) SaveToLocal();
    Preferences::Instance().Flush();
}

void StorageManager::OnPause(bool paused) {
    if (paused) SaveAndFlush();
}

void StorageManager::OnFrame() {
    if (!_inited) return;
    // Comes before any save in this frame, else UpdatedAt could get the new time while the moments
    // still follow the old one.
    WatchDeviceClock();
    SaveState& state = SaveState::Instance();
    float step = Clock::Instance().RealDelta();  // a paused level saves too
    _localTick += step;
    // The tick runs on while nothing changes, so the first change after a long quiet spell is
    // saved without waiting for the interval.
    if (state.SyncForce || (_localTick > _localInterval && LocalVersion() > _lastSavedLocalVersion)) {
        state.SyncForce = false;
        _localTick = 0;
        SaveToLocal();
    }

    _flushTick += step;
    if (_flushTick > 1) {  // for what others keep in the preferences, and for what a full disk refused
        _flushTick = 0;
        Preferences::Instance().FlushInBackground();
    }

    _remoteTick += step;
    bool isDue = _remoteTick > _remoteInterval || state.SyncForceRemote;
    // An upload that is due but can't start keeps its tick and its flag, and is tried again in the
    // next frame.
    if (isDue && LocalVersion() > _remoteVersionACK && _upload.CanUpload()) {
        _remoteTick = 0;
        state.SyncForceRemote = false;
        _upload.Upload();
    }

    _refreshTick += step;
    if (_refreshTick > _refreshInterval) {
        _refreshTick = 0;
        // Doubling ends at the first value that reaches the limit: 32 goes to 64 and stays, 48
        // goes to 96 and stays.
        if (_refreshInterval < RefreshIntervalMax) _refreshInterval *= 2;
        UpdateStorageCommon();
    }
}

// --- Clocks that are set back ---------------------------------------------------------------------------------------

static constexpr int64_t LeastStep = 60'000;  // less is put right all the time, and keeps nobody waiting

// The save as it was read may come from a time, or from another device, when the clock was ahead.
void StorageManager::CheckClocks() {
    _deviceTime = DeviceHelper::CurrentTimeMillis();
    auto* common = GetStorage<StorageCommon>();
    if (!common) return;
    Correct({.Shown = int64_t(common->UpdatedAt.Get()), .Now = _deviceTime});
    // With _serverTime back at 0, TakeServerTime sees a first answer and corrects the newly loaded
    // records even for a step of less than a minute.
    if (uint64_t told = std::exchange(_serverTime, 0)) TakeServerTime(told);
}

void StorageManager::WatchDeviceClock() {
    int64_t now = DeviceHelper::CurrentTimeMillis(), shown = std::exchange(_deviceTime, now);
    // Little time passes between two frames, so more than a minute either way means a clock that
    // was moved or a game that stood still.
    if (std::abs(now - shown) > LeastStep) Correct({.Shown = shown, .Now = now});
}

void StorageManager::TakeServerTime(uint64_t milliseconds) {
    bool isFirst = std::exchange(_serverTime, milliseconds) == 0;
    auto* common = GetStorage<StorageCommon>();
    if (!common) return;
    ClockSetBack clock{.IsServer = true, .Shown = int64_t(common->LastServerTime.Get()), .Now = int64_t(milliseconds)};
    if (isFirst || std::abs(clock.Now - clock.Shown) > LeastStep) Correct(clock);
    common->LastServerTime.SetQuietly(milliseconds);
}

// A snapshot that no longer depends on the records, so it stays as it is while they are corrected.
// Unlike ToJson, it doesn't run the BeforeSave rows.
static Json DocumentOf(const std::vector<StorageRoot>& roots) {
    Json document = Json::Object();
    for (const StorageRoot& root : roots) {
        std::string text;
        StorageJson::Write(text, root.Record.Base(), false);
        document.Set(root.Name, Json::Parse(text));
    }
    return document;
}

// What has changed, as it was.
static Json Changes(const Json& before, const Json& after) {
    Json changes = Json::Object();
    // Goes into objects and takes other values whole, lists too: {a:1, b:{c:5, d:6}} against {a:1,
    // b:{c:3, d:6}} gives {b:{c:5}}.
    for (const auto& [name, value] : before.Members()) {
        const Json& now = after[name];
        if (!(value == now)) changes.Set(name, value.IsObject() ? Changes(value, now) : value);
    }
    return changes;
}

static Json ReadNotes() {
    return Json::Parse(RijndaelManager::Instance().FromBase64(Preferences::Instance().GetText(ClocksKey)).value_or(""));
}

static void Note(const ClockSetBack& clock, Json before) {
    // The newest note comes first, so that PutBack undoes corrections in reverse order. If 900
    // became 500 and then 300, the newer note brings back 500, and only then does the older one
    // find its 500 and bring back 900.
    Json notes = Json::Array({Json::Object(
        {{"server", clock.IsServer}, {"shown", clock.Shown}, {"now", clock.Now}, {"before", std::move(before)}})});
    for (const Json& older : ReadNotes()) notes.Add(older);
    Keep(ClocksKey, notes.Write());
}

static void PutBack(const std::vector<StorageRoot>& roots, const ClockSetBack& clock) {
    const Json notes = ReadNotes();
    Json left = Json::Array();
    for (const Json& note : notes) {
        const ClockSetBack then{note["server"].Bool(), note["shown"].Int64(), note["now"].Int64()};
        // A note waits until its own clock, server or device, has reached the time it showed
        // before it was set back.
        if (then.IsServer != clock.IsServer || clock.Now < then.Shown) {
            left.Add(note);
            continue;
        }
        // After a setback from 10:00 to 8:00, half is one hour. A leap from 8:05 to 10:05 is
        // longer, so the moments return; a step from 9:30 to 10:10 is shorter, so the note is
        // dropped unused.
        bool leaps = clock.Now - clock.Shown > (then.Shown - then.Now) / 2;  // else it was right, and time has passed
        for (const StorageRoot& root : roots) {
            if (leaps) StorageJson::PutBack(note["before"][root.Name], then, root.Record.Base());
        }
    }
    if (left.Size() < notes.Size()) Keep(ClocksKey, left.Write());
}

// A clock that has fallen behind looks like one that was ahead and has been set right. So what goes back with it is
// noted, and returns when it leaps to where it was: else a card would have run out meanwhile.
void StorageManager::Correct(const ClockSetBack& clock) {
    constexpr int64_t year2020 = 1'577'836'800'000;
    if (clock.Now < year2020) return;  // a device that has lost its time will find it again
    // Notes are used before the roots are corrected, because a note matches only values that still
    // stand as its own correction left them.
    if (clock.Now > clock.Shown) PutBack(_roots, clock);
    bool isSetBack = clock.Now + LeastStep < clock.Shown;
    // Taken before the roots change in place, and only for a real setback, since it writes and
    // parses the whole save.
    Json before = isSetBack ? DocumentOf(_roots) : Json();
    for (const StorageRoot& root : _roots) root.Record.Base().Correct(clock);
    if (isSetBack) Note(clock, Changes(before, DocumentOf(_roots)));
}

// --- Versions and what the save knows of its device ----------------------------------------------------------------

void StorageManager::SetRemoteVersionACK(uint64_t version) {
    _remoteVersionACK = version;
    DebugUtil::Log("[storage] changed remote_verion_ack to {0}", version);
    Keep(AcknowledgedKey, std::to_string(version));
}

void StorageManager::SetRemoteVersionSYN(uint64_t version) {
    _remoteVersionSYN = version;
    DebugUtil::Log("[storage] changed remote_verion_syn to {0}", version);
    Keep(SentKey, std::to_string(version));
}

void StorageManager::ForgetServerVersions() {
    SetRemoteVersionACK(0);
    SetRemoteVersionSYN(0);
}

// Zero, negative and NaN values are ignored, and the old interval stays.
void StorageManager::SetLocalInterval(float seconds) {
    if (seconds > 0) _localInterval = seconds;
}

void StorageManager::SetRemoteInterval(float seconds) {
    if (seconds > 0) _remoteInterval = seconds;
}

// Without a delegate to ask, the answer is true and comes within the call.
void StorageManager::GetOrCreateProfile(const Delegate<void(bool)>& onDone) {
    if (!_upload.GetOrCreateProfile) return onDone(true);
    _upload.GetOrCreateProfile(onDone);
}

// Runs at each refresh, so what the source learns late can still get in. The player id and the
// push token go the other way, each time, once the save knows them.
static void AskInstallSource(InstallSource& source, StorageCommon& common) {
    FillIfEmpty(common.AdjustId, source.GetTrackeeID());
    FillIfEmpty(common.InviteCode, source.GetInviteCode());
    FillIfEmpty(common.Idfa, source.GetIdfa());
    if (common.PlayerId != 0) source.SetSessionParameter("playerId", std::to_string(common.PlayerId));
    if (!common.FirebaseInstanceId->empty()) source.SetPushToken(common.FirebaseInstanceId);
    if (auto attribution = source.GetAttribution()) {
        FillIfEmpty(common.Marketing.Tracker, attribution->TrackerName);
        FillIfEmpty(common.Marketing.Network, attribution->Network);
        FillIfEmpty(common.Marketing.Campaign, attribution->Campaign);
        FillIfEmpty(common.Marketing.AdGroup, attribution->AdGroup);
        FillIfEmpty(common.Marketing.Creative, attribution->Creative);
        FillIfEmpty(common.Marketing.ClickLabel, attribution->ClickLabel);
    }
}

void StorageManager::UpdateStorageCommon() {
    auto* common = GetStorage<StorageCommon>();
    if (!common) return;
    common->Platform = DeviceHelper::GetPlatform();
    if (_installSource) AskInstallSource(*_installSource, *common);
    FillIfEmpty(common->DeviceType, DeviceHelper::GetDeviceType());
    FillIfEmpty(common->DeviceModel, DeviceHelper::GetDeviceModel());
    FillIfEmpty(common->DeviceMemory, std::to_string(DeviceHelper::GetTotalMemory()));

    std::string version = std::to_string(Ferrunkit::PlatformBridge::Instance().GetVersionCode());
    // Has to be a copy: the next line overwrites the field, and the event still tells the old
    // version.
    std::string known = common->NaviveVersion;
    common->NaviveVersion = version;
    // An empty version means none was known before, so there is no change to tell. As the new one
    // is already stored, a step from 120 to 121 is told once: the next refresh finds 121 on both
    // sides.
    if (known.empty() || known == version) return;
    using Ferrunkit::SDKEvents::NativeVersionChanged;
    Ferrunkit::EventManager::Instance().Trigger<NativeVersionChanged>().Data(known, version).Trigger();
}
