#include "services/binding/AccountBindUtils.h"

#include "app/core/EventDispatcher.h"
#include "app/core/EventEnum.h"
#include "net/BIManager.h"
#include "net/account/AccountManager.h"

void Common::AccountBindUtils::BindFacebook(Delegate<void(bool)> onDone, Action onCancel) {
    auto report = [onDone](bool isBound) {
        CommonEvent::DispatchEvent(EventEnum::AccountBindStateChange);
        onDone(isBound);
    };
    Ferrunkit::Account::AccountManager::Instance().BindFacebook(report, std::move(onCancel));
}

void Common::AccountBindUtils::SendLoginEvent() {
    Ferrunkit::Network::BI::BIManager::Instance().ThirdPartyTrack("social_login", Json::Object());
}
