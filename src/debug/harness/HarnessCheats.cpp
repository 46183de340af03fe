/*
 * Offers a tab of cheats that try out services one at a time. Seven of its nine entries forward to
 * TestNetwork; the other two fetch a picture through TestFB and call a listener directly. The tab
 * is registered by a static object, so no function here has to be called for it.
 */
#include "account.pb.h"
#include "app/core/DebugUtil.h"
#include "debug/harness/TestFB.h"
#include "debug/harness/TestNetwork.h"
#include "debug/harness/TestSettings.h"
#include "net/APIManager.h"
#include "ui/cheats/Cheat.h"

// Calls a listener that takes any message, as APIManager does.
static void TestDelegate(const CheatInput&) {
    using namespace Ferrunkit::Network::API;
    APIManager::OnResponse<APIManager::Message> onLoginResult = [](const APIManager::Message& message) {
        Ferrunkit::DebugUtil::Log("{0}", message.ShortDebugString());
    };
    Protocol::CLogin login;
    login.set_device_id("hello");
    // The listener gets the login as its base class Message and still logs the device id, since
    // ShortDebugString goes by the message's real type.
    onLoginResult(login);
}

static void FetchTestPicture(const CheatInput&) {
    const std::string& userId = TestSettings::Instance().SocialUserId;
    // An empty id would leave the request's path without its first part, so the cheat is refused
    // before anything is sent.
    if (userId.empty()) throw CheatRefused(Format("{0} names no SocialUserId.", TestSettings::Path));
    TestFB::Instance().GetProfilePicture(userId);
}

static std::vector<DebugCfg> GetHarnessCfgs() {
    return {
        {"Log in as a test device", "", [](auto&) { TestNetwork::Instance().Login(); }},
        {"Log in by its token", "", [](auto&) { TestNetwork::Instance().RefreshLogin(); }},
        {"Ask for the server's save", "", [](auto&) { TestNetwork::Instance().GetProfile(); }},
        {"Upload a dummy save", "", [](auto&) { TestNetwork::UpdateProfile(); }},
        {"Log the save's size", "", [](auto&) { TestNetwork::StorageTest(); }},
        {"Bind the test account", "", [](auto&) { TestNetwork::FacebookTest(); }},
        {"Log a player id", "", [](auto&) { TestNetwork::PlayerIdTest(); }},
        {"Fetch the test user's picture", "", &FetchTestPicture},
        {"Call a listener", "", &TestDelegate},
    };
}

static const Registered<CheatTab> NAMELESS{{68, "Services by hand", "", &GetHarnessCfgs}};
