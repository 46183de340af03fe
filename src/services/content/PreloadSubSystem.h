#pragma once
#include <map>
#include <memory>

#include "app/core/SubSystem.h"
#include "engine/content/Template.h"

namespace Gameplay {

// The cells that the shop is made of.
enum class TempletName {
    UIShopBaseBundleItem,
    UIShopBaseCommodityItem,
    UIShopBaseCommodityAbbreviationItem,
    UIShopBaseBundleCommodityItem1,
    UIShopTimeLimitedActivityBundleItem1,
    UIShopTimeLimitedActivityBundleItem2,
};

// Holds what must be there at once when it is wanted.
class PreloadSubSystem : public Framework::GlobalSystem<PreloadSubSystem> {
public:
    static constexpr const char* TypeName = "Gameplay.PreloadSubSystem";

    void Release() override;
    void PreloadAsset();                             // loads all the cells
    TemplatePtr GetTemplet(TempletName name) const;  // none before that

    // The time-limited offer that is left out for now; 0: none. Home forgets it.
    int ExceptTag() const;
    void SetExceptTag(int tag);

private:
    std::map<TempletName, TemplatePtr> _preloadTemplets;
};

}  // namespace Gameplay
