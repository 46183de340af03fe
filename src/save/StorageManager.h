#pragma once
#include <memory>
#include <string>
#include <vector>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"
#include "save/StorageBase.h"

class InstallSource;
class Json;

// One of the records below which the whole save hangs.
struct StorageRoot {
    std::string_view Name;
    StorageBase* (*New)();
    SharedRecord Record;

    template <class T>
    static StorageRoot Of() {
        return {T::TypeName, NewRecord<T>, Shared<T>::New()};
    }
};

// The copy of the save on the server, put in by whoever keeps it there.
struct StorageUpload {
    Delegate<bool()> CanUpload;  // connected, logged in, and nothing else is under way
    Delegate<void()> Upload;
    Delegate<void(Delegate<void(bool)>)> GetOrCreateProfile;
    Delegate<void(const std::string& json)> TakeOver;  // puts that save in place of this one, and tells the game
};

// What has to be in the save whenever it is written. It may change records.
struct BeforeSave {
    Action Do;
};

// Reads the player's save at the start, writes it within a second of each change, and has it sent to the server.
class StorageManager : public Manager<StorageManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.Storage.StorageManager";

    void Init(std::vector<StorageRoot> roots);  // once; a later call does nothing
    bool Inited() const { return _inited; }

    template <class T>
    T* GetStorage() const {  // the same for as long as the game runs; null where the save has no such root
        return static_cast<T*>(FindRoot(T::TypeName));
    }

    void SaveToLocal();
    std::string ToJson() const;
    bool FromJson(std::string_view text);  // fills what the text names; false when not all of it fits

    // Puts the server's save in place of this one; false when it doesn't fit, and then nothing has changed.
    bool Replace(std::string_view text, uint64_t version);
    void Clear();
    void ClearAll();  // and all preferences

    void TakeServerTime(uint64_t milliseconds);  // as the server tells it

    bool RunOnce(const Action& action);  // true if it ran: the first time ever on this machine

    uint64_t LocalVersion() const { return SaveState::Instance().LocalVersion; }
    uint64_t RemoteVersionACK() const { return _remoteVersionACK; }  // what the server is known to have
    uint64_t RemoteVersionSYN() const { return _remoteVersionSYN; }  // what was last sent to it
    void SetLocalVersion(uint64_t version) { SaveState::Instance().LocalVersion = version; }
    void SetRemoteVersionACK(uint64_t version);
    void SetRemoteVersionSYN(uint64_t version);
    void ForgetServerVersions();  // when another player logs in: what the server has is not this save

    float LocalInterval() const { return _localInterval; }  // seconds between two saves, unless one is urgent
    float RemoteInterval() const { return _remoteInterval; }
    void SetLocalInterval(float seconds);
    void SetRemoteInterval(float seconds);

    void SetUpload(StorageUpload upload) { _upload = std::move(upload); }
    void GetOrCreateProfile(const Delegate<void(bool)>& onDone);  // after a login
    void SetInstallSource(std::shared_ptr<InstallSource> source) { _installSource = std::move(source); }
    void UpdateStorageCommon();

private:
    FrameOrder FramePlace() const override { return FrameOrder::Storage; }
    void OnFrame() override;
    void OnPause(bool paused) override;
    void OnQuit() override { SaveAndFlush(); }
    void SaveAndFlush();

    StorageBase* FindRoot(std::string_view name) const;
    void ReadLocal();
    bool ReadDocument(const std::string& stored);
    bool Fill(const Json& document, std::vector<std::string>& misfits);
    std::string Write(bool withNulls) const;
    void WatchDeviceClock();
    void CheckClocks();
    void Correct(const ClockSetBack& clock);

    std::vector<StorageRoot> _roots;
    bool _inited = false;
    int64_t _deviceTime = 0;   // in the last frame
    uint64_t _serverTime = 0;  // 0: it hasn't told yet
    uint64_t _lastSavedLocalVersion = 0, _remoteVersionACK = 0, _remoteVersionSYN = 0;
    float _localTick = 0, _remoteTick = 0, _refreshTick = 0, _flushTick = 0;
    float _localInterval = 1, _remoteInterval = 30, _refreshInterval = 1;
    mutable size_t _lastSize = 0;
    StorageUpload _upload;
    std::shared_ptr<InstallSource> _installSource;
};
