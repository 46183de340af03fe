/*
 * Keeps the save and the server's copy in step by their version numbers. The storage manager calls
 * in through the hooks set by Install, to fetch or create the copy and to upload. ACK is the
 * version the server is known to hold, and SYN the one last sent without an answer; together they
 * tell a lost upload or a lost answer from a copy that really differs. Such a copy waits in
 * _conflict, and CanUpload refuses until the conflict has ended. _isBusy marks a running request
 * in the same way.
 */
#include "net/account/ProfileSync.h"

#include "app/core/DebugUtil.h"
#include "bi.pb.h"
#include "error_code.pb.h"
#include "net/APIManager.h"
#include "net/BIManager.h"
#include "net/FailureLog.h"
#include "net/account/AccountManager.h"
#include "net/server/LocalServer.h"
#include "profile.pb.h"
#include "save/StorageManager.h"
#include "save/records/StorageCommon.h"

using namespace Ferrunkit;
using namespace Ferrunkit::Network::API::Protocol;
using namespace Ferrunkit::SDKEvents;
using Ferrunkit::Account::AccountManager;
using Ferrunkit::Network::API::APIManager;

static void Report(BiEventCommon::CommonGameEventType type, const std::vector<std::string>& parameters = {}) {
    Network::BI::BIManager::Instance().SendCommonGameEvent(type, parameters);
}

static std::string TrueOrFalse(bool value) { return value ? "True" : "False"; }

// Defined here, where Profile is a complete type: the header only declares it, and the unique_ptr
// needs the whole type to delete it.
ProfileSync::ProfileSync() = default;
ProfileSync::~ProfileSync() = default;

void ProfileSync::Install() {
    // UploadProfile checks nothing itself, so the user of these hooks has to ask CanUpload first.
    StorageManager::Instance().SetUpload(
        {.CanUpload = [] { return Instance().CanUpload(); },
         .Upload = [] { Instance().UploadProfile(); },
         .GetOrCreateProfile = [](OnDone onDone) { Instance().GetOrCreateProfile(std::move(onDone)); },
         .TakeOver = [](const std::string& json) { Instance().TakeOver(json); }});
    // The server within the game goes by the device's clock, so that its time is known at once.
    if (APIManager::Instance().ServerAddress() == Network::LocalServer::Address) {
        StorageManager::Instance().TakeServerTime(Network::LocalServer::Time());
    }
}

bool ProfileSync::CanUpload() const {
    return !_isBusy && !_conflict && APIManager::Instance().HasNetwork() && AccountManager::Instance().HasLogin();
}

void ProfileSync::UploadNow() {
    if (CanUpload()) UploadProfile();
}

// The server's copy, where it comes with a failure as the reason for it.
template <class Reply>
static const Profile* RivalIn(ErrorCode code, const Reply* reply) {
    // The has_profile test matters because protobuf returns an empty default for an unset message,
    // which would pass for a real copy. The pointer leads into the reply, so whoever keeps the
    // profile has to copy it.
    return code == PROFILE_VERSION_CONFLICTION_ERROR && reply && reply->has_profile() ? &reply->profile() : nullptr;
}

void ProfileSync::GetOrCreateProfile(OnDone onDone) {
    if (!AccountManager::Instance().HasLogin()) return onDone(false);
    _isBusy = true;
    ++_begun;
    CGetProfile request;
    request.set_old_version(StorageManager::Instance().RemoteVersionACK());
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_GET_START);
    // A success needs no look at the reply. A copy that differs comes through onError, with the
    // conflict code and the profile attached.
    auto onReply = [=, this](const SGetProfile&) { OnFetched(onDone); };
    auto onError = [=, this](ErrorCode code, const std::string& text, const SGetProfile* reply) {
        Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_GET_FAILURE, {Messages::EnumName(code), text});
        OnRefused(code, RivalIn(code, reply), onDone);
    };
    APIManager::Instance().Send<CGetProfile, SGetProfile>(request, onReply, onError);
}

void ProfileSync::OnFetched(const OnDone& onDone) {
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_GET_SUCESS);
    // Cleared before onDone, so that the caller can start an upload from within it.
    _isBusy = false;
    onDone(true);
    EventManager::Instance().Trigger<ProfileFetchedEvent>().Trigger();
}

// A check or an upload has failed: the server has no copy, has another one, or wasn't reached.
void ProfileSync::OnRefused(ErrorCode code, const Profile* rival, const OnDone& onDone) {
    // _isBusy stays set here, since the create request follows at once; OnCreated or OnNotCreated
    // clears it.
    if (code == PROFILE_NOT_EXISTS_ERROR) return CreateProfile(onDone);
    _isBusy = false;
    if (!rival) return onDone(false);
    OnServerProfileConflict(*rival, onDone);
}

void ProfileSync::CreateProfile(OnDone onDone) {
    StorageManager& storage = StorageManager::Instance();
    CCreateProfile request;
    // Remembered for the answer, as the save may move on meanwhile. If version 12 is sent and the
    // save stands at 14 when the answer comes, 12 is acknowledged and the later changes don't pass
    // for uploaded.
    uint64_t version = storage.LocalVersion();
    request.mutable_profile()->set_json(storage.ToJson());
    request.mutable_profile()->set_version(version);
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_CREATE_START);
    APIManager::Instance().Send<CCreateProfile, SCreateProfile>(
        request, [=, this](const SCreateProfile&) { OnCreated(version, onDone); },
        [=, this](ErrorCode code, const std::string& text, auto*) { OnNotCreated(code, text, onDone); });
}

void ProfileSync::OnCreated(uint64_t version, const OnDone& onDone) {
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_CREATE_SUCCESS);
    _isBusy = false;
    DebugUtil::Log("create profile success");
    StorageManager::Instance().SetRemoteVersionACK(version);
    onDone(true);
    EventManager::Instance().Trigger<ProfileCreatedEvent>().Trigger();
}

void ProfileSync::OnNotCreated(ErrorCode code, const std::string& text, const OnDone& onDone) {
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_CREATE_FAILURE, {Messages::EnumName(code), text});
    _isBusy = false;
    LogFailure("create profile", code, text);
    onDone(false);
}

static uint64_t PlayerOfSave() {
    auto* common = StorageManager::Instance().GetStorage<StorageCommon>();
    return common ? common->PlayerId.Get() : 0;
}

void ProfileSync::UploadProfile() {
    StorageManager& storage = StorageManager::Instance();
    _isBusy = true;
    // An upload of which nothing was heard may have arrived: its version stays the one to recognise.
    if (storage.RemoteVersionSYN() <= storage.RemoteVersionACK()) storage.SetRemoteVersionSYN(storage.LocalVersion());
    CUpdateProfile request;
    request.mutable_profile()->set_json(storage.ToJson());
    request.mutable_profile()->set_version(storage.LocalVersion());
    request.set_old_version(storage.RemoteVersionACK());
    DebugUtil::Log("start upload profile : version {0}, {1} bytes", storage.LocalVersion(),
                   request.profile().json().size());
    // An answer that comes when another player has logged in says nothing of their copy.
    uint64_t player = PlayerOfSave();
    // If upload 4 is still open when a fetch begins as 5, a success for 4 no longer matches and
    // leaves _isBusy to the fetch.
    int number = ++_begun;
    auto onReply = [=, this](const SUpdateProfile& reply) {
        if (number == _begun) _isBusy = false;
        if (player == PlayerOfSave()) OnUploaded(reply.profile().version());
    };
    auto onError = [=, this](ErrorCode code, const std::string& text, const SUpdateProfile* reply) {
        DebugUtil::LogWarning("upload profile error {0}   {1}", Messages::EnumName(code), text);
        // OnRefused sees to _isBusy itself, because the flag has to stay set when it goes on to
        // create a profile.
        if (player == PlayerOfSave()) return OnRefused(code, RivalIn(code, reply), nullptr);
        if (number == _begun) _isBusy = false;
    };
    APIManager::Instance().Send<CUpdateProfile, SUpdateProfile>(request, onReply, onError);
    storage.SaveToLocal();
}

void ProfileSync::OnUploaded(uint64_t version) {
    StorageManager& storage = StorageManager::Instance();
    DebugUtil::Log("upload profile successs, version  = {0}", version);
    // Answers can come out of order, so the number only rises: after 12, a late answer for 11
    // changes nothing.
    if (version > storage.RemoteVersionACK()) storage.SetRemoteVersionACK(version);
}

// --- Conflicts -------------------------------------------------------------------------------------------------------

void ProfileSync::OnServerProfileConflict(const Profile& server, OnDone onDone) {
    StorageManager& storage = StorageManager::Instance();
    uint64_t acknowledged = storage.RemoteVersionACK(), sent = storage.RemoteVersionSYN();
    DebugUtil::LogWarning(
        "profile conflict: remote_version={0} remote_version_ack={1} remote_version_local={2}, local_version={3} "
        "force={4}",
        server.version(), acknowledged, sent, storage.LocalVersion(), server.force());
    // Only a fetch brings a callback. A conflict from an upload or from TakeOver brings none, and
    // leaves one that is already waiting in place.
    if (onDone) _onResolved = std::move(onDone);

    // Take ACK 10 and SYN 12. A server at 10 never got the upload, so SYN falls back to 10 and the
    // next upload picks a fresh one. A server at 12 did get it, so ACK rises to 12. A server at 14
    // matches neither and is a true conflict. A forced copy skips both tests.
    if (!server.force() && server.version() == acknowledged) {  // the last upload hasn't arrived
        storage.SetRemoteVersionSYN(acknowledged);
        return EndConflict(true);
    }
    if (!server.force() && server.version() == sent) {  // it has, but nothing was heard of it
        storage.SetRemoteVersionACK(sent);
        return EndConflict(true);
    }
    // Copied, because the caller's profile may not outlive this call while the player is still
    // deciding.
    _conflict = std::make_unique<Profile>(server);
    if (server.force()) return ResolveProfileConfictWithServer();
    EventManager::Instance().Trigger<ProfileConflictEvent>().Trigger();
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_CONFLICT,
           {std::to_string(server.version()), std::to_string(acknowledged), std::to_string(sent),
            std::to_string(storage.LocalVersion()), TrueOrFalse(server.force())});
}

void ProfileSync::TakeOver(const std::string& json) {
    Profile profile;
    profile.set_json(json);
    // The version is left unset and reads as 0. Without force, the profile would be taken for a
    // lost upload whenever the acknowledged version is 0 as well.
    profile.set_force(true);
    OnServerProfileConflict(profile, nullptr);
}

void ProfileSync::DebugRaiseConflict(bool force) {
    // Built directly instead of through OnServerProfileConflict, which would settle an unforced
    // copy at once, its version being the acknowledged one.
    _conflict = std::make_unique<Profile>();
    _conflict->set_json(StorageManager::Instance().ToJson());
    _conflict->set_version(StorageManager::Instance().RemoteVersionACK());
    _conflict->set_force(force);
    if (force) return ResolveProfileConfictWithServer();
    EventManager::Instance().Trigger<ProfileConflictEvent>().Trigger();
}

bool ProfileSync::ResolveProfileConfict(bool useServer) {
    if (!_conflict) return false;
    StorageManager& storage = StorageManager::Instance();
    if (useServer && !TakeServerProfile(*_conflict)) {
        EndConflict(false);
        return false;
    }
    if (!useServer) {
        uint64_t version = _conflict->version();
        // Keeping this save means building on the server's version, so that the next upload names
        // it as the old one. The save's own version must lie above it: with the server at 14, a
        // save at 12 becomes 15, while one at 20 stays at 20.
        storage.SetRemoteVersionACK(version);
        storage.SetRemoteVersionSYN(version);
        if (storage.LocalVersion() <= version) storage.SetLocalVersion(version + 1);
    }
    storage.SaveToLocal();
    EventManager::Instance().Trigger<ProfileResolvedEvent>().Data(useServer).Trigger();
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_CONFLICT_RESOLVED, {TrueOrFalse(useServer)});
    // Comes last, since it frees the profile used above. Listeners to the events before it still
    // find the conflict set, and CanUpload still refuses.
    EndConflict(true);
    return true;
}

void ProfileSync::EndConflict(bool isSettled) {
    _conflict.reset();
    // Both members are emptied before the callback runs, so it may upload or meet a new conflict
    // without having its state wiped afterwards.
    std::exchange(_onResolved, nullptr)(isSettled);
}

bool ProfileSync::TakeServerProfile(const Profile& server) {
    StorageManager& storage = StorageManager::Instance();
    auto* common = storage.GetStorage<StorageCommon>();
    std::string pushId = common ? common->FirebaseInstanceId.Get() : "";  // it belongs to the device
    // A save that can't be read ends here, before any event tells the game of a replacement.
    if (!storage.Replace(server.json(), server.version())) return false;
    if (common && !pushId.empty()) common->FirebaseInstanceId = pushId;
    // Looked up after the replacement, so this is the player of the new save.
    bool clear = common && common->PlayerId == 0;
    EventManager::Instance().Trigger<ProfileReplacedEvent>().Data(clear).Trigger();
    Report(BiEventCommon::COMMON_GAME_EVENT_TYPE_PROFILE_REPLACED, {TrueOrFalse(clear)});
    return true;
}
