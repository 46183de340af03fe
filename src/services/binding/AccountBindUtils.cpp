/*
 * Binds Facebook through AccountManager and puts an event on the bus before the caller gets the
 * answer, so listeners hear of it first.
 */
#include "services/binding/AccountBindUtils.h"

#include "app/buses/EventDispatcher.h"
#include "app/buses/EventEnum.h"
#include "net/account/AccountManager.h"
#include "services/plugins/SDK.h"

void Common::AccountBindUtils::BindFacebook(Delegate<void(bool)> onDone, Action onCancel) {
    // The event goes out after a failure too. A cancel given to onCancel bypasses this and raises
    // none.
    auto report = [onDone](bool isBound) {
        CommonEvent::DispatchEvent(EventEnum::AccountBindStateChange);
        onDone(isBound);
    };
    Ferrunkit::Account::AccountManager::Instance().BindFacebook(report, std::move(onCancel));
}

void Common::AccountBindUtils::SendLoginEvent() {
    // Without a data provider nothing is tracked.
    if (auto* tracker = Tivlet::SDK::Instance().dataProvider) tracker->TrackEvent("social_login", 0, "{}");
}
