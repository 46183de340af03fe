/*
 * Takes a link from the command line or a direct call, cuts out its query and passes that on. The
 * command option only stores the address; Init starts a routine that hands it to OnLinkActivated a
 * frame later. From there the query goes to event listeners, then into Preferences, then into a BI
 * event.
 */
#include "start/entry/DeepLinkPlugin.h"

#include <bi.pb.h>

#include "app/core/CommandLine.h"
#include "app/core/DebugUtil.h"
#include "app/platform/DeepLinkModel.h"
#include "app/util/TextUtils.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Routine.h"
#include "net/BIManager.h"

using namespace Ferrunkit;
using Network::API::Protocol::BiEventCommon;

static std::string s_startLink;
static const CommandOption NAMELESS{"link", "ADDRESS", "opens the game by a link, such as hotel://open?title=spring",
                                    [](const std::string& address) { s_startLink = address; }};

static Routine TakeStartLink() {
    co_await NextFrame();  // by then all who listen are there
    // The exchange empties the stored link, so it is delivered once even if Init should run again.
    if (!s_startLink.empty()) DeepLinkPlugin::OnLinkActivated(std::exchange(s_startLink, ""));
}

void DeepLinkPlugin::Init() { Routines::Start(TakeStartLink()); }

void DeepLinkPlugin::OnLinkActivated(const std::string& address) {
    size_t mark = address.find('?');
    std::string query = mark == address.npos ? "" : address.substr(mark + 1);
    DebugUtil::Log("DeepLink New RawQueryString: {0}", query);
    DebugUtil::Log("DeepLink New Uri: {0}", address);
    if (query.empty()) return;
    EventManager::Instance().Trigger<SDKEvents::DeepLinkEvent>().Data(Utils::ParseQueryString(query)).Trigger();
    // Each link with a query replaces the one stored before; a link without one has returned above
    // and leaves it alone.
    Preferences::Instance().SetText(DeepLinkModel::RawQueryKey, query);
    Network::BI::BIManager::Instance().SendCommonGameEvent(BiEventCommon::COMMON_GAME_EVENT_TYPE_DEEP_LINK,
                                                           {address, query});
}
