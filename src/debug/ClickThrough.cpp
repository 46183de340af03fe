#include "debug/ClickThrough.h"

#include <cstdio>
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"
#include "engine/ui/Controls.h"
#include "player/scene/SceneFsm.h"

namespace {
class ClickThrough : public Component {
public:
    explicit ClickThrough(std::vector<std::string> names) : _names(std::move(names)) {}

private:
    static constexpr float Pause = 0.6f;  // between two clicks: windows need their time to open

    void OnFrame() override {
        Clock& clock = Clock::Instance();
        if (_next >= _names.size() || clock.RealTime() < _from) return;
        for (auto& control : World::Instance().FindComponents<Control>()) {
            if (control->Host().Name != _names[_next] || !control->Usable()) continue;
            auto canvas = control->Host().GetAbove<Canvas>();
            if (!canvas) continue;
            Vec2 at = canvas->LocalToScreen(control->Host(), control->Host().Area().Center());
            auto hits = Input::Instance().HitTest(at);
            if (hits.empty() || !hits.front()->IsBelow(control->Host())) continue;  // something lies over it
            if (std::exchange(_at, at) != at) return;                               // its window is springing up
            std::fprintf(stderr, "clicks %s\n", control->Host().Path().c_str());
            Input::Instance().Press(at);
            Input::Instance().Release();
            ++_next;
            _from = clock.RealTime() + Pause;
            return;
        }
    }

    std::vector<std::string> _names;
    size_t _next = 0;
    Vec2 _at;
    float _from = 0;
};
}  // namespace

static Node& Click(const std::string& names) {
    Node& clicks = World::Instance().StayingRoot().AddChild("ClickThrough");
    clicks.Add<ClickThrough>(ReadWords(names));
    return clicks;
}

void ClickThroughButtons(const std::string& names) { Click(names); }

static Routine EndAtHome(Ref<Node> clicks) {
    co_await Until(
        [] { return SceneFsm::HasInstance() && SceneFsm::Instance().GetCurrSceneType() == SceneType::Home; });
    clicks->Destroy();
}

void AgreeAtStart() {
    Node& clicks = Click("AgreeButton");
    clicks.StartRoutine(EndAtHome(clicks));
}
