#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Pointer.h"
#include "ui/window/UIRoot.h"

namespace {

// Shows its child "RenderNode" only while its hit box is in view. A clip's event "ForceActive" shows it for a while.
class UIRenderVisible_Home : public Component, public ClipEvents {
    void OnClipEvent(const std::string& function, const std::string&) override {
        constexpr float forcedSeconds = 5;
        if (function == "ForceActive") _forcedUntil = Clock::Instance().Time() + forcedSeconds;
    }

    void OnStart() override {
        _box = GetComponent<HitBox>();
        _shown = Host().Find("RenderNode");
    }

    void OnLateFrame() override {
        if (_box && _shown) _shown->SetActive(Clock::Instance().Time() < _forcedUntil || IsInView());
    }

    bool IsInView() const {
        Rect view = UIRoot::Instance().CameraPlanes();
        Vec3 a = Host().ToWorld(_box->Center - _box->Size / 2), b = Host().ToWorld(_box->Center + _box->Size / 2);
        return std::max(a.X, b.X) > view.X && std::min(a.X, b.X) < view.Right() && std::max(a.Y, b.Y) > view.Y &&
               std::min(a.Y, b.Y) < view.Top();
    }

    Ref<HitBox> _box;
    Ref<Node> _shown;
    float _forcedUntil = 0;
};

}  // namespace

static const bool NAMELESS =
    Template::AddComponent("UIRenderVisible_Home", [](Node& node) { node.Add<UIRenderVisible_Home>(); });
