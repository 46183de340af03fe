#pragma once
#include <memory>
#include <string>
#include <vector>

#include "app/buses/SdkEventBus.h"
#include "engine/core/Singleton.h"

namespace Ferrunkit::Network::API::Protocol {
class Profile;
enum ErrorCode : int;
}  // namespace Ferrunkit::Network::API::Protocol

// Keeps a copy of the save on the game server, and finds out which of the two holds when they differ.
class ProfileSync : public Singleton<ProfileSync> {
public:
    using Profile = Ferrunkit::Network::API::Protocol::Profile;
    using OnDone = Delegate<void(bool)>;

    ProfileSync();
    ~ProfileSync();
    static void Install();  // has the save use it

    void GetOrCreateProfile(OnDone onDone);  // after a login
    void UploadNow();                        // if it can

    // Set while the player has to choose between this save and the server's; until then nothing is uploaded.
    const Profile* InConflictProfile() const { return _conflict.get(); }
    // False when the server's save can't be read: both stay as they are, and the next upload raises the question anew.
    bool ResolveProfileConfict(bool useServer);
    void ResolveProfileConfictWithServer() { ResolveProfileConfict(true); }
    void LeaveConflict() { EndConflict(false); }  // undecided, with the same end
    void DebugRaiseConflict(bool force);          // as if the server had answered with a copy of this save

private:
    using ErrorCode = Ferrunkit::Network::API::Protocol::ErrorCode;

    bool CanUpload() const;
    void OnFetched(const OnDone& onDone);
    void OnRefused(ErrorCode code, const Profile* rival, const OnDone& onDone);
    void CreateProfile(OnDone onDone);
    void OnCreated(uint64_t version, const OnDone& onDone);
    void OnNotCreated(ErrorCode code, const std::string& text, const OnDone& onDone);
    void UploadProfile();
    void OnUploaded(uint64_t version);
    void TakeOver(const std::string& json);  // as if the server had forced this save on the game
    void OnServerProfileConflict(const Profile& server, OnDone onDone);
    void EndConflict(bool isSettled);
    bool TakeServerProfile(const Profile& server);

    bool _isBusy = false;  // a request is under way
    int _begun = 0;        // requests so far: a late answer to an earlier one doesn't end the wait for the latest
    std::unique_ptr<Profile> _conflict;
    OnDone _onResolved;
};

namespace Ferrunkit::SDKEvents {

struct ProfileFetchedEvent : Subject<ProfileFetchedEvent> {};
struct ProfileCreatedEvent : Subject<ProfileCreatedEvent> {};
struct ProfileConflictEvent : Subject<ProfileConflictEvent> {};  // the game or the player has to decide
struct ProfileReplacedEvent : Subject<ProfileReplacedEvent> {
    bool Clear = false;  // the new save belongs to no player yet
    ProfileReplacedEvent& Data(bool clear) { return Clear = clear, *this; }
};
struct ProfileResolvedEvent : Subject<ProfileResolvedEvent> {
    bool Server = false;  // whose save was taken
    ProfileResolvedEvent& Data(bool server) { return Server = server, *this; }
};

}  // namespace Ferrunkit::SDKEvents
