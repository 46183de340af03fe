#include "guide/world/GuideSteps.h"

#include "engine/ui/Controls.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "ui/common/BlockInput.h"
#include "ui/tasks/TaskEntity.h"
#include "ui/window/UIManager.h"

// The control may be a part of what is pointed at, or that a part of it.
static void ClickControlAt(const Ref<Node>& target) {
    if (!target) return;
    if (auto toggles = target->GetAll<Toggle>(false); !toggles.empty()) return toggles.front()->SetOn(true);
    auto below = target->GetAll<Button>(false);
    if (Ref<Button> button = below.empty() ? target->GetAbove<Button>() : below.front()) button->Clicked();
}

static Routine Pause(float seconds) {
    Hold block = BlockInput();
    co_await Seconds(seconds);
}

GuideStep GuideStep::Rests(float seconds) && {
    _data.PreGuide = [seconds] { return Pause(seconds); };
    return std::move(*this);
}

static Rect ScreenAreaOf(const Ref<Node>& node) {
    Ref<Canvas> canvas = node ? node->GetAbove<Canvas>() : nullptr;
    if (!canvas) return {};
    const Vec2 min = canvas->RootCanvas().LocalToScreen(*node, node->Area().Min());
    const Vec2 size = canvas->RootCanvas().LocalToScreen(*node, node->Area().Max()) - min;
    return {min.X, min.Y, size.X, size.Y};
}

GuideStep GuideStep::SpeaksOf(std::function<Rect()> partOfScreen) && {
    _data.SpokenOf.push_back(std::move(partOfScreen));
    return std::move(*this);
}

GuideStep GuideStep::SpeaksOf(Finder what) && {
    return std::move(*this).SpeaksOf([what = std::move(what)] { return ScreenAreaOf(what()); });
}

// What is spoken of may be scrolled away, such as a button in home's columns.
static void BringIntoSight(Node& target) {
    Ref<ScrollRect> scroll = target.GetAbove<ScrollRect>();
    const Vec2 middle = target.Area().Center();
    if (!scroll || scroll->Window().Area().Contains(target.PlacementIn(scroll->Window()).Point(middle).Flat())) return;
    scroll->Stop();
    scroll->SetPosition(scroll->PositionFor(target, middle));
}

std::optional<HotelWorldGuideData> GuideStep::operator()() const {
    if (_needless && _needless()) return HotelWorldGuideData{.isLeftOut = true};
    HotelWorldGuideData data = _data;
    if (_find) {
        data.target = _find();
        // Another may have come in its place, or what lies before it must be put away once more.
        data.TargetGetter = [find = _find, target = data.target] {
            return target && target->IsActive() ? target : find();
        };
    }
    if ((_needs && !_needs()) || (_find && !data.target)) return std::nullopt;
    if (_tip) data.tutorialId = _tip();
    if (data.target) BringIntoSight(*data.target);
    _prepare();

    Action tap = data.callbackInside;
    if (!tap && !data.canTouchAnywhere2FinishCurrentSubStep)
        tap = [target = data.TargetGetter] { ClickControlAt(target()); };
    if (tap || _after) {
        data.callbackInside = [tap, after = _after] {
            tap();
            after();
        };
    }
    return data;
}

GuideStep Tip(int tutorialId) {
    return {{.canTouchAnywhere2FinishCurrentSubStep = true, .tutorialId = tutorialId, .showArrow = false}, nullptr};
}

GuideStep Press(int tutorialId, GuideStep::Finder target) {
    return {{.tutorialId = tutorialId, .hasCircle = true, .autoTrace = true}, std::move(target)};
}

GuideStep Highlight(int tutorialId, GuideStep::Finder target) {
    return Press(tutorialId, std::move(target)).OrAnywhere().WithoutArrow();
}

GuideStep::Finder In(std::string windowPath, std::string name) {
    return [=]() -> Ref<Node> {
        auto window = UIManager::Instance().GetOpenedWindowByPath(windowPath);
        return window ? window->Host().FindDeep(name) : nullptr;
    };
}

GuideStep::Finder AtHome(Ref<Node> (UIMainGroupController::*button)() const) {
    return In(&UIMainGroupController::Instance, button);
}

GuideStep::Finder AtHome(HomeSlot slot) {
    return [slot]() -> Ref<Node> {
        auto home = UIMainGroupController::Instance();
        Ref<Node> button = home ? home->ButtonOf(slot) : nullptr;
        return button && button->IsActive() ? button : nullptr;
    };
}

TaskSystem::TaskEntity WayTask(const char* name, GuideId guide, HomeSlot button) {
    auto isDue = [guide, find = AtHome(button)] {
        return find() && HotelWorldGuideManager::Instance().CanDoGuide(guide, 0);
    };
    return {name, isDue, [guide] { HotelWorldGuideManager::Instance().CheckGuide(guide, 0); }};
}

GuideStep PressPlayAtHome(int tutorialId) {
    return Press(tutorialId, AtHome(&UIMainGroupController::GoTinyGame)).Radius(0.7f).Does([] {
        UIMainGroupController::Instance()->ClickOnGotoGame();
    });
}
