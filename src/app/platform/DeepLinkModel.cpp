/*
 * Logs the route of a link that arrived and deletes the raw query from the preferences.
 */
#include "app/platform/DeepLinkModel.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Preferences.h"

void DeepLinkModel::OnWorking(const Ferrunkit::SDKEvents::DeepLinkEvent& event) {
    Ferrunkit::DebugUtil::Log("In DeepLinkModel: deepLinkEvent.route = {0}", event.Route);
    Preferences::Instance().Delete(RawQueryKey);
}
