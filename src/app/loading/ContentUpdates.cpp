/*
 * Holds the one ContentUpdates that the loading flow asks, at first the plain base class, whose
 * answer is that content is ready at once.
 */
#include "app/loading/ContentUpdates.h"

#include "engine/core/Log.h"
#include "engine/core/Singleton.h"

namespace {
struct Current : Singleton<Current> {
    std::unique_ptr<ContentUpdates> Updates = std::make_unique<ContentUpdates>();
};
}  // namespace

ContentUpdates& ContentUpdates::Instance() { return *Current::Instance().Updates; }
// The former object is destroyed here, so no reference from Instance may be kept across this call;
// other must not be null.
void ContentUpdates::Use(std::unique_ptr<ContentUpdates> other) { Current::Instance().Updates = std::move(other); }

std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::BringUpToDate(SceneType) {
    NOT_BUILT("new versions of content and game");
    return std::make_shared<Progress>(Progress{Progress::Ready});
}

std::shared_ptr<const ContentUpdates::Progress> ContentUpdates::LoadWorld(int) {
    NOT_BUILT("content of other worlds");
    return std::make_shared<Progress>(Progress{Progress::Ready});
}
