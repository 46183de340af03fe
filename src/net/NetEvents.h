#pragma once
#include "app/buses/SdkEventBus.h"

namespace Ferrunkit::SDKEvents {

struct LoginEvent : Subject<LoginEvent> {};
struct AccountLoginOtherDeviceEvent : Subject<AccountLoginOtherDeviceEvent> {};  // the login here has ended

// The social network asks for the player's consent again: to the login itself, or to the use of its data.
struct ReauthFacebookAccessTokenComfirmEvent : Subject<ReauthFacebookAccessTokenComfirmEvent> {};  // ask the player
struct ReauthFacebookAccessTokenPopEvent : Subject<ReauthFacebookAccessTokenPopEvent> {};
struct ReauthFacebookAccessTokenSuccessEvent : Subject<ReauthFacebookAccessTokenSuccessEvent> {};
struct ReauthFacebookAccessTokenFailureEvent : Subject<ReauthFacebookAccessTokenFailureEvent> {};
struct ReauthFacebookDataAccessPopEvent : Subject<ReauthFacebookDataAccessPopEvent> {};
struct ReauthFacebookDataAccessSuccessEvent : Subject<ReauthFacebookDataAccessSuccessEvent> {};
struct ReauthFacebookDataAccessFailureEvent : Subject<ReauthFacebookDataAccessFailureEvent> {};

struct SocketIOConnected : Subject<SocketIOConnected> {};
struct SocketIODisconnected : Subject<SocketIODisconnected> {};
struct SocketIOError : Subject<SocketIOError> {};

}  // namespace Ferrunkit::SDKEvents
