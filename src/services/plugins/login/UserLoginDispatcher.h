#pragma once
#include <string>

#include "engine/ui/Controls.h"
#include "services/plugins/PluginStructs.h"

namespace Tivlet {

// Tells how the operations of a login provider have ended: with its name, its user (null: none) and the error.
struct UserLoginDispatcher {
    using Event = Listeners<const std::string&, const UserInfo*, const SDKError&>;
    Event onLoginOver, onLogoutOver, onRefreshUserInfoOver, onChangePermissionOver, onReauthAccessTokenOver;
};

}  // namespace Tivlet
