#include "ui/screen/CanvasScaleOverrideHelper.h"

#include "engine/content/Template.h"
#include "engine/draw/Screen.h"

// In templates: scalematch="1".
static const bool NAMELESS = Template::AddAttribute("scalematch", [](Node& node, const std::string& value) {
    node.GetOrAdd<Common::CanvasScaleOverrideHelper>().MatchWidthOrHeight = std::stof(value);
});

namespace Common {

void CanvasScaleOverrideHelper::RefreshRootCanvas() {
    auto canvas = Host().GetAbove<Canvas>();
    _canvas = canvas ? &canvas->RootCanvas() : nullptr;
}

void CanvasScaleOverrideHelper::Handle() {
    auto scaler = _canvas ? _canvas->Host().Get<CanvasScaler>() : nullptr;
    if (!scaler) return;
    Vec2 screen = Screen::Instance().Size();
    float scale = scaler->FactorFor(screen, MatchWidthOrHeight) / scaler->FactorFor(screen);
    if (std::exchange(_scale, scale) != scale) Host().SetLocalScale(scale);
}

void CanvasScaleOverrideHelper::OnEnable() {
    RefreshRootCanvas();
    Handle();
}

void CanvasScaleOverrideHelper::CopyLook(const Component& original) {
    MatchWidthOrHeight = static_cast<const CanvasScaleOverrideHelper&>(original).MatchWidthOrHeight;
}

}  // namespace Common
