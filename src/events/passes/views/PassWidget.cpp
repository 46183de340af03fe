#include "events/passes/views/PassWidget.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Content.h"
#include "engine/ui/Controls.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/present/tips/TipBox.h"
#include "player/flights/EffectManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIRoot.h"

namespace BattlePass {

void PassWidget::OnTap(std::string_view path, Action action) {
    Host().Get<Button>(path)->Clicked.Add([action] {
        PlayClickSound();
        action();
    });
}

void PassWidget::Hear(const char* name, EventListener listener) {
    auto ifOwn = [this, listener](const BaseEvent& event) {
        if (_model->HasRaised(event)) listener(event);
    };
    Listen(name, {this, ifOwn});
}

SpritePtr ThemeSprite(const std::string& atlasPath, const std::string& name) {
    for (const std::string& atlasName : {atlasPath.substr(0, atlasPath.find('/')), std::string("UIPassAtlas")}) {
        auto atlas = Content::Instance().FindAtlas(atlasName);
        if (SpritePtr sprite = atlas ? atlas->Find(name) : nullptr) return sprite;
    }
    return nullptr;
}

TemplatePtr LoadCell(const std::string& path) {
    auto cell = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/" + path);
    if (!cell) throw std::runtime_error("a pass lacks its template " + path);
    return cell;
}

void FlyPoints(const BattlePassModel& model, Vec2 from, Vec2 to, float seconds, float delay, int count) {
    constexpr int mostIcons = 12;
    auto icon = model.GetExpFlyEffect();
    if (!icon || count <= 0) return;
    auto flights = EffectManager::Instance().FlyObjects(icon, from, to, seconds, std::min(count, mostIcons), nullptr,
                                                        {.Delay = delay});
    if (!flights.empty()) flights.back()->FeedBackSound = "sfx_ui_Common_Item_down";
    AudioManager::PlaySound("sfx_ui_Common_Diamond");
}

void ShowOverTip(Node& at) { TipBoxController::ShowTip(Localized("UI_battlepass_tips09_text"), at); }

}  // namespace BattlePass
