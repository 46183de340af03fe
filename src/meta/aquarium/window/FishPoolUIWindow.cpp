/*
 * Shared parts of the aquarium's windows: releasing a window's resource on closing, tank icons,
 * the fill display of the shown tank, and the help window. PoolFill's Animate moves the bar and
 * ends in Show, which writes the final numbers.
 */
#include "meta/aquarium/window/FishPoolUIWindow.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/motion/Animator.h"
#include "meta/aquarium/FishPoolManager.h"
#include "meta/aquarium/StorageFishMainManager.h"
#include "meta/aquarium/tank/FishPool.h"
#include "ui/texts/LocalizationManager.h"

namespace FishAndDeco {

using Ferrunkit::Asset::ResourcesManager;

void FishPoolUIWindow::ReleaseResourceOnClose() { ResourcesManager::Instance().ReleaseRes("UI/" + WindowName); }

SpritePtr PoolIcon(const std::string& name) {
    return ResourcesManager::Instance().GetSpriteVariant("FishPoolIcon", name);
}

// Made at the first use and then kept; Show and Animate both go through here, so either may come
// first.
UIProgress& PoolFill::Bar() { return _bar ? *_bar : _bar.emplace(*Host().Find("Progress"), "Progressbar", "Text"); }

void PoolFill::Show() {
    Ref<FishPool> tank = FishPoolManager::Instance().ShownPool();
    if (!tank) return;
    int count = StorageFishMainManager::Instance().GetCurrentFishPoolFishCount(), capacity = tank->Config()->Capacity;
    Host().Get<Image>("Button/Icon/Image")->SetSprite(PoolIcon(tank->Config()->ChoiceIcon));
    Bar().SetData(count, capacity, "{0}/{1}");
    // Set after SetData, so that this is the text that stays: 7 of 20 reads 7/20, and a full tank
    // gets a fixed text.
    Bar().ForceSetText(count == capacity ? Localized("UI_Fishaward_Title6") : Format("{0}/{1}", count, capacity));
}

void PoolFill::Animate() {
    constexpr float Seconds = 0.5f;
    Bar().AnimateTo(StorageFishMainManager::Instance().GetCurrentFishPoolFishCount(), Seconds, {this, &PoolFill::Show});
}

WINDOW_CLASS_AT(FishPoolHelpWindow, FishPoolHelpWindow::Path)

void FishPoolHelpWindow::PrivateAwake() { GetComponent<Button>()->Clicked.Add({this, &FishPoolHelpWindow::Disappear}); }

void FishPoolHelpWindow::Disappear() {
    Animator& animator = *GetComponent<Animator>();
    // A second tap while the animation plays must not start it anew.
    if (animator.State() != "disappear") animator.Play("disappear", {this, &FishPoolHelpWindow::Close});
}

}  // namespace FishAndDeco
