#pragma once
#include "engine/core/Delegate.h"
#include "engine/core/Singleton.h"

namespace Common {

// Every binding to the social network goes through here, so that home and missions hear of it.
class AccountBindUtils : public Singleton<AccountBindUtils> {
public:
    // Without onCancel, a sign-in that the player cancels is a failure.
    void BindFacebook(Delegate<void(bool)> onDone, Action onCancel = nullptr);

    static void SendLoginEvent();  // to the outside trackers
};

}  // namespace Common
