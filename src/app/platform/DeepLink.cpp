/*
 * Turns a link into a DeepLinkEvent. The command line option must have stored its address before
 * Init hands it to OnLinkActivated, which parses the query, triggers the event and notes the raw
 * query in the preferences.
 */
#include "app/platform/DeepLink.h"

#include "app/CommandLine.h"
#include "app/core/DebugUtil.h"
#include "app/util/TextUtils.h"
#include "engine/data/Preferences.h"

using Ferrunkit::DebugUtil;

constexpr const char* RawQueryKey = "DeepLinkRawQueryString";

static std::string s_startLink;
static const CommandOption s_link{"link", "ADDRESS", "opens the game by a link, such as hotel://open?route=shop",
                                  [](const std::string& address) { s_startLink = address; }};

void DeepLinkPlugin::Init() {
    // The exchange empties the stored link, so a second Init doesn't open it again.
    if (!s_startLink.empty()) OnLinkActivated(std::exchange(s_startLink, ""));
}

void DeepLinkPlugin::OnLinkActivated(const std::string& address) {
    size_t mark = address.find('?');
    std::string query = mark == address.npos ? "" : address.substr(mark + 1);
    DebugUtil::Log("DeepLink New Uri: {0}", address);
    if (query.empty()) return;
    using namespace Ferrunkit;
    EventManager::Instance().Trigger<SDKEvents::DeepLinkEvent>().Data(Utils::ParseQueryString(query)).Trigger();
    Preferences::Instance().SetText(RawQueryKey, query);
    NOT_BUILT("analytics of links");
}

void DeepLinkModel::OnWorking(const Ferrunkit::SDKEvents::DeepLinkEvent& event) {
    DebugUtil::Log("In DeepLinkModel: deepLinkEvent.route = {0}", event.Route);
    Preferences::Instance().Delete(RawQueryKey);
}
