#include "events/coloring/views/Studio.h"

#include "app/buses/EventDispatcher.h"
#include "events/coloring/views/UIMainDone.h"
#include "events/coloring/views/UIMainGaming.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/DecorationEvent.h"
#include "player/scene/CutSceneCtrl.h"
#include "ui/window/UIManager.h"
#include "ui/window/UIRoot.h"

namespace EventColor {

namespace {

constexpr const char* StudioWindows[] = {UIMainDone::Path, UIMainGaming::Path, UIMainSelectLevel::Path};

struct StudioStay : Singleton<StudioStay> {
    bool IsOn = false;
    std::vector<std::pair<Ref<Node>, Vec3>> Moved;  // and from where
};

// The bar of currencies is told to show nothing instead: the shop wants it.
bool IsPartOfHome(const Node& node) {
    return node.IsOn() && !node.Get<CutSceneCtrl>() && !node.Get<UIMask>() && !node.Get<CurrencyBar>();
}

}  // namespace

void Studio::BehindCover(Action change) {
    auto onStage = [change](SceneCover::Stage stage) {
        if (stage == SceneCover::CoverScreen) change();
    };
    CutSceneCtrl::Instance().Play(SceneCover::Black, onStage, 0);
}

void Studio::Enter() {
    constexpr Vec3 farAway{10'000, 10'000, 10'000};
    StudioStay& stay = StudioStay::Instance();
    if (std::exchange(stay.IsOn, true)) return;
    for (const Ref<Node>& node : UIRoot::Instance().mRoot->Children()) {
        if (!IsPartOfHome(*node)) continue;
        stay.Moved.emplace_back(node, node->LocalPosition());
        node->SetLocalPosition(farAway);
    }
    CurrencyUtils::Push({.CurrencyType = TopCurrencyType::None, .Owner = &stay});
    DecorationEvent::Instance().CurActivityStatus = ActivityStatus::EventColor;
    CommonEvent::DispatchEvent(EventEnum::OnDialogueEnter);
}

void Studio::Leave() {
    StudioStay& stay = StudioStay::Instance();
    if (!std::exchange(stay.IsOn, false)) return;
    for (const char* path : StudioWindows) {
        if (auto window = UIManager::Instance().GetOpenedWindowByPath(path); window && window->IsOpen()) {
            window->CloseWindowWithinUIMgr(true);
        }
    }
    for (const auto& [node, place] : std::exchange(stay.Moved, {})) {
        if (node) node->SetLocalPosition(place);
    }
    CurrencyUtils::TakeBack(&stay);
    DecorationEvent::Instance().CurActivityStatus = ActivityStatus::NoneActivity;
    CommonEvent::DispatchEvent(EventEnum::OnDialogueExit);
}

void Studio::LeaveUnlessInUse(const UIWindow& closing) {
    auto isInUse = [&](const char* path) {
        return path != closing.WindowName && UIManager::Instance().IsWindowOpen(path);
    };
    if (std::ranges::none_of(StudioWindows, isInUse)) Leave();
}

}  // namespace EventColor
