#include "level/themes/lovers/LoveEffect.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"

constexpr const char* LoveEffectName = "LoveEffect";

static Ref<Node> MakeHearts(Node& parent) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    auto effect = resources.LoadResource<Template>("UI/HotelEffects/vfx_GameIn_heart_0");
    if (!effect) return nullptr;
    Node& hearts = effect->MakeIn(parent);
    hearts.Name = LoveEffectName;
    return hearts;
}

void ShowLoveEffect(Node& over, bool visible) {
    Ref<Node> hearts = over.Find(LoveEffectName);
    if (!hearts && visible) hearts = MakeHearts(over);
    if (!hearts) return;

    Ref<Animator> motion = hearts->Get<Animator>();
    if (visible) {
        hearts->SetActive(true);
        if (motion) motion->Play("vfx_GameIn_heart_0_appear");
    } else if (motion && motion->IsActive()) {
        motion->Play("vfx_GameIn_heart_0_disappear", [hearts] { hearts->SetActive(false); });
    } else {
        hearts->SetActive(false);
    }
}
