#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/scene/Node.h"
#include "engine/ui/Graphic.h"
#include "events/passes/engine/BattlePassModel.h"

namespace BattlePass {

// A part of a pass's window. It comes to life on its node of the template, bound to the engine.
class PassWidget : public Component {
public:
    explicit PassWidget(BattlePassModel& model) : _model(model) {}

protected:
    Node& Part(std::string_view path) const { return *Host().Find(path); }
    void Write(std::string_view path, const std::string& text) const { Host().Get<Label>(path)->SetText(text); }
    void OnTap(std::string_view path, Action action);  // with the sound of a click

    // Until it is destroyed. Hear passes over what other engines have raised.
    static void Listen(const char* name, EventListener listener) {
        EventDispatcher::Instance().AddEventListener(name, std::move(listener));
    }
    void Hear(const char* name, EventListener listener);

    Ref<BattlePassModel> _model;
};

// A sprite of a pass's atlas, or the one that all passes share.
SpritePtr ThemeSprite(const std::string& atlasPath, const std::string& name);
TemplatePtr LoadCell(const std::string& path);  // below UI; throws when it isn't there
void FlyPoints(const BattlePassModel& model, Vec2 from, Vec2 to, float seconds, float delay, int count);
void ShowOverTip(Node& at);  // why nothing is sold any more

}  // namespace BattlePass
