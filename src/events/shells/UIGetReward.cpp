/*
 * Shows a prize that has been granted already, then flies its preview to the aquarium button on
 * the home screen and runs the caller's action. Open hands over the item id and that action;
 * OnContinue picks the flight or, without a preview or an active button, a plain dismissal. Both
 * ways end in Finish.
 */
#include "events/shells/UIGetReward.h"

#include "engine/motion/Tween.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/shells/CollectFishModel.h"
#include "meta/aquarium/FishPoolUIFishManager.h"
#include "meta/home/HomeRows.h"
#include "meta/home/UIMainGroupController.h"
#include "player/flights/EffectFly.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace EventCollectFish {

void UIGetReward::Open(int itemId, Action onClosed) {
    UIManager::Instance().OpenWindow<UIGetReward>(Path, UIWindowType::Normal, {itemId, std::move(onClosed)});
}

void UIGetReward::PrivateAwake() { OnClick("Shade", {this, &UIGetReward::OnContinue}); }

void UIGetReward::OnOpenWindow(const Args& args) {
    // The positions follow the list in Open: 0 is the item id, 1 the action.
    _onClosed = args.Get<Action>(1);
    ShowItem(args.Get<int>(0));
    Appear({this, [this] { EnableMask(false); }});
    // The mask covers the time of appearing, and the callback given to Appear takes it off.
    EnableMask(true);
}

std::vector<std::string> UIGetReward::TaskCheckNameList() const { return Model::Instance().PopupTasks(); }

void UIGetReward::ShowItem(int itemId) {
    FishAndDeco::ItemRow item = FishAndDeco::FishConfigManager::Instance().GetItemConfig(itemId);
    // An unknown item leaves _view empty, which OnContinue takes as a sign to skip the flight.
    if (!item) return;
    GetItem<Label>("Root/Name")->SetText(Localized(item->DefaultNameKey));
    _view = FindObj("Root/Prize");
    auto& previews = FishPoolUIFishManager::Instance();
    if (FishAndDeco::IsFish(*item)) {
        previews.SpawnDetilsFish(*item, *_view->Find("Fish"));
    } else {
        previews.SpawnDeco(*item, *_view->Find("Ornament"), true);
    }
}

void UIGetReward::OnContinue() {
    PlayClickSound();
    auto home = UIMainGroupController::Instance();
    Ref<Node> aquarium = home ? home->ButtonOf(HomeSlot::FishPool) : nullptr;
    if (!_view || !aquarium || !aquarium->IsActive()) return Dismiss({this, &UIGetReward::Finish});
    StartRoutine(FlyTo(aquarium->Position().Flat()));
}

Routine UIGetReward::FlyTo(Vec2 place) {
    constexpr float flightSeconds = 0.5f, restSeconds = 0.6f, endScale = 0.2f;
    // Stays on to the end, since a second tap would start a second flight and run Finish twice.
    EnableMask(true);
    Tween::Fade(*GetItem<Graphic>("Shade"), 0, flightSeconds / 2);
    for (const Ref<Node>& part : FindObj("Root")->Children()) part->SetActive(part == _view);

    Vec2 from = _view->Position().Flat();
    // The control point is the corner between the two ends: from (0, 0) to (300, 400) it is (300,
    // 0), which bends the path.
    FlightPath path{.From = from, .Control = {place.X, from.Y}, .To = place, .Seconds = flightSeconds};
    Tween::Scale(*_view, endScale, flightSeconds);
    while (path.Move(*_view, Clock::Instance().Delta())) co_await NextFrame();
    AudioManager::PlaySound("sfx_ui_Common_Item_down");
    _view->GetOrAdd<CanvasGroup>();  // stays, and keeps it out of sight
    CommonUtils::TweenAlpha(*_view, 0, restSeconds / 2);
    // Twice the time of the fade, 0.6 to 0.3 seconds, so the prize has gone before the window
    // does.
    co_await Seconds(restSeconds);
    Finish();
}

void UIGetReward::Finish() {
    // Moved into a local first, so the action no longer depends on this window when it runs after
    // DismissNow.
    Action onClosed = std::exchange(_onClosed, nullptr);
    DismissNow();
    onClosed();
}

}  // namespace EventCollectFish
