/*
 * Keeps the shop's cell templates loaded, so that GetTemplet is a mere lookup. PreloadAsset has to
 * run first, and Release empties the map again. The tag of the excepted offer is separate: it lies
 * in the preferences and outlives Release.
 */
#include "services/content/PreloadSubSystem.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/data/Preferences.h"
#include "ui/window/UINameConst.h"

namespace Gameplay {

static const Framework::Offered<PreloadSubSystem> NAMELESS;
static const char* const s_key = "PlayerPrefs_TimeLimit_ExceptTag";

void PreloadSubSystem::PreloadAsset() {
    // The order must be that of TempletName, because the position is cast to the enum: the third
    // path has i = 2 and is stored as UIShopBaseCommodityAbbreviationItem.
    static constexpr const char* paths[] = {UINameConst::UIShopBaseBundleItem,
                                            UINameConst::UIShopBaseCommodityItem,
                                            UINameConst::UIShopBaseCommodityAbbreviationItem,
                                            UINameConst::UIShopBaseBundleCommodityItem1,
                                            UINameConst::UIShopTimeLimitedActivityBundleItem1,
                                            UINameConst::UIShopTimeLimitedActivityBundleItem2};
    _preloadTemplets.clear();
    for (int i = 0; const char* path : paths) {
        _preloadTemplets[TempletName(i++)] =
            Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(std::string("UI/") + path);
    }
}

void PreloadSubSystem::Release() {
    Ferrunkit::DebugUtil::Log("PreloadSubSystem Release");
    _preloadTemplets.clear();
}

TemplatePtr PreloadSubSystem::GetTemplet(TempletName name) const {
    auto found = _preloadTemplets.find(name);
    // Looks up without inserting, so asking too early or after Release gives null and leaves the
    // map as it was.
    return found == _preloadTemplets.end() ? nullptr : found->second;
}

int PreloadSubSystem::ExceptTag() const { return Preferences::Instance().GetInt(s_key); }
void PreloadSubSystem::SetExceptTag(int tag) { Preferences::Instance().SetInt(s_key, tag); }

}  // namespace Gameplay
