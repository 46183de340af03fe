#pragma once
#include <string>

#include "app/core/Manager.h"

// Keeps the class of how likely the player is to pay, and applies what the server has configured for this player: the
// control centre, the weights of adverts, two switches of the levels. USER_GROUP_INIT_FINISHED tells of the first
// answer, whatever it was.
class UserGroupModel : public Manager<UserGroupModel> {
public:
    static constexpr const char* TypeName = "Tamberlo.UserGroupModel";

    static void Init(int purchaseType) { InitUserGroup(purchaseType); }
    static void InitUserGroup(int purchaseType);  // a PlayerPurchaseType, as it is predicted now
    static int GetAdsPredictUserGroup();

    void GetRemoteConfig();
    void TakeRemoteConfig(const std::string& json);  // a text that is no JSON object changes nothing
    void Dispose() { _hasAnnounced = false; }

private:
    void Announce();

    bool _hasAnnounced = false;
};
