/*
 * Runs the window in which a picture is painted. Show loads the picture into the paint model and
 * replays the stored regions; after that, each region that the paint model reports is saved and
 * moves the chest's bar. When the picture is complete, it is claimed, its chest opens, and
 * UIMainDone takes over. Hints are paid for with coins or a video, and both ways end in UseHint.
 * IsFinished guards all of this, so that a claimed picture is neither saved, paid nor sold hints
 * again.
 */
#include "events/coloring/views/UIMainGaming.h"

#include "engine/content/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/coloring/Model.h"
#include "events/coloring/PictureFiles.h"
#include "events/coloring/PigmentAds.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/views/Studio.h"
#include "events/coloring/views/UIColorLevelReward.h"
#include "events/coloring/views/UIMainDone.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "level/ClientMgr.h"
#include "meta/present/tips/TipBox.h"
#include "player/HotelUtils.h"
#include "player/analytics/ZovuzAD.h"
#include "player/wallet/HotelCoinModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace EventColor {

constexpr const char *BackButton = "Root/BottomGroup/CloseButton", *HintButton = "Root/BottomGroup/btnScale",
                     *VideoHintButton = "Root/BottomGroup/btnScale1";

WINDOW_CLASS_AT(UIMainGaming, UIMainGaming::Path)

void UIMainGaming::Open(int levelId) {
    Model& model = Model::Instance();
    if (!model.IsActivityActive()) return Studio::Leave();
    Studio::Enter();
    model.Open<UIMainGaming>(Path, UIWindowType::PopupTip, levelId);
    model.Report(Activity::OpsAction::Play);
}

Ref<UIMainGaming> UIMainGaming::Get() { return UIManager::Instance().GetUIWindow<UIMainGaming>(Path); }

void UIMainGaming::Bind() {
    BindTopBar();
    _levelReward = FindObj("Root/CenterGroup/Award")->Add<UIColorLevelReward>();
    _hintBubble = FindObj("Root/BottomGroup/HelpTip")->Add<HelpBubble>();
    OnButton(BackButton, [this] { MakeWayFor(&UIMainSelectLevel::Open); });
    OnClick(HintButton, {this, &UIMainGaming::BuyHint});
    OnClick(VideoHintButton, {this, &UIMainGaming::WatchForHint});
    AddEvent(EventEnum::EventColorWatchScaleAdSuccess, {this, &UIMainGaming::OnWatchSuccess});
    AddEvent(EventEnum::EventColorWatchScaleAdFailed,
             {this, [this](const BaseEvent&) { SayAtVideo("&key.UI_pleaseWait"); }});
}

void UIMainGaming::Show(const Args& args) {
    _model.CurrentLevelId = args.Get<int>(1);
    // Taps stay off while the stored regions are replayed; ReplayHistory allows them at its end.
    _model.IsCanTouchColor = false;
    _levelReward->Init(Model::GetLevelData(_model.CurrentLevelId));
    FindObj(HintButton)
        ->Get<Image>("Price/icon")
        ->SetSprite(HotelUtils::GetWorldCoinSprite(ClientMgr::Instance().MaxWorldID()));
    ShowPigment();
    ShowHintButtons();
    // The picture comes before its history, as LoadHistory works on the controller and data that
    // LoadPicture gives to the paint model.
    LoadPicture();
    ReplayHistory();
}

void UIMainGaming::OnAppeared() {
    if (!_guide.Running()) _guide = StartRoutine(Model::CheckDoGuide(Model::Guide3));
}

// Takes back what LoadPicture and ReplayHistory have set. Multi-touch belongs to the shared Input,
// so it would otherwise stay on for other windows.
void UIMainGaming::OnCloseWindow(bool destroy) {
    _model.ColorSubModel->RemoveController();
    _model.IsCanTouchColor = false;
    Input::Instance().MultiTouch = false;
    StudioWindow::OnCloseWindow(destroy);
}

// A chain's run ends with its last picture, whose chest the player is still to see.
void UIMainGaming::OnEventEnd() {
    _model.IsCanTouchColor = false;
    if (!_isCelebrating) GoHome();
}

void UIMainGaming::Tick(float seconds) {
    constexpr float idleSeconds = 10;
    if (!_model.Entity()) return;
    ShowHintButtons();
    // Counts the seconds since the last press. The count also starts anew once it reaches ten,
    // whether or not the bubble is then shown, so reminders are at least ten seconds apart.
    _sincePress = Input::Instance().PrimaryHeld() || Input::Instance().PrimaryDown() ? 0 : _sincePress + seconds;
    if (_sincePress < idleSeconds) return;
    _sincePress = 0;
    // This tests whether there is a price, not whether it is above zero: a free hint is offered
    // too.
    if (HintPrice() && !_hintBubble->IsShown()) SayAtHint("ui_color_hint");
}

// --- The picture ----------------------------------------------------------------------------------------------------

void UIMainGaming::LoadPicture() {
    ColorSubMoudle::Model& paint = *_model.ColorSubModel;
    auto area = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventColor/ColorGameTemplet");
    paint.AddController(*area, GetComponent<Canvas>());
    paint.ResigterListener({.RegionComplete = {this, &UIMainGaming::OnRegionCompleted},
                            .GameComplete = {this, &UIMainGaming::OnGameCompleted}});
    paint.LoadData(PictureFiles::LoadLevelData(_model.CurrentLevelId), _model.CurrentLevelId);
}

void UIMainGaming::ReplayHistory() {
    auto takeTaps = [this] {
        Input::Instance().MultiTouch = true;
        // While Guide3 is still to be done, taps aren't allowed here, though multi-touch is
        // already on.
        if (!Model::CanDoGuide(Model::Guide3)) _model.IsCanTouchColor = true;
    };
    StartRoutine(
        _model.ColorSubModel->LoadHistory(_model.GetStorageLevelData(_model.CurrentLevelId), {this, takeTaps}));
}

bool UIMainGaming::IsFinished() const { return _isCelebrating || _model.IsClaimed(_model.CurrentLevelId); }

// Those of the replay too.
void UIMainGaming::OnRegionCompleted(const ColorSubMoudle::ColorRegionInfo& region) {
    // A claimed picture that is opened again replays its regions through here, and they must not
    // be recorded anew.
    if (IsFinished()) return;
    _model.SaveStorageLevelData(_model.CurrentLevelId, region.regionId);
    _levelReward->UpdateProgressInfo();
    if (!_guide.Running() && !Model::CanDoGuide(Model::Guide3))
        _guide = StartRoutine(Model::CheckDoGuide(Model::Guide4));
}

void UIMainGaming::OnGameCompleted() {
    if (IsFinished()) return;
    // Set before Claim and UnLockLevel, since OnEventEnd would send the player home if the run
    // ended while this was still false. It also makes IsFinished true, which ends the sale of
    // hints at once.
    _isCelebrating = true;
    _guide.Stop();
    _model.Claim(_model.CurrentLevelId);
    _model.UnLockLevel();
    GetItem<Button>(BackButton)->SetInteractable(false);
    CommonEvent::DispatchEvent(EventEnum::EventColorLevelComplete, _model.CurrentLevelId);
    StartRoutine(Celebrate(_model.StorageKey()));
}

// The key is taken by value because the routine is suspended for a frame, and a reference to the
// caller's temporary would not outlive that.
Routine UIMainGaming::Celebrate(std::string run) {
    EnableMask(true);
    co_await Frames(1);
    auto goOn = [this, run] {
        // Another key means that the run has changed while the chest was shown, so the picture's
        // id no longer belongs to the current one.
        if (run != _model.StorageKey()) return GoHome();
        // UIMainDone calls DismissNow when it has appeared, so this window stays behind it until
        // then.
        UIMainDone::Open(_model.CurrentLevelId, {this, &UIMainGaming::DismissNow});
    };
    _levelReward->ShowRewards({this, goOn});
}

// --- Hints ----------------------------------------------------------------------------------------------------------

// The last price repeats.
std::optional<int> UIMainGaming::HintPrice() const {
    const List<int>& prices = Model::ConfigBase()->HintCost;
    if (prices.empty() || IsFinished()) return std::nullopt;
    // CoinCost is a step in the list, not an amount. With prices {0, 50, 100}, step 0 is free,
    // step 1 costs 50, and step 2 or more costs 100. A negative price counts as free.
    return std::max(prices[size_t(std::clamp<int>(_model.GetData().CoinCost, 0, int(prices.size()) - 1))], 0);
}

void UIMainGaming::ShowHintButtons() {
    const AdOffer& video = PigmentAds::ForHint;
    Node &forCoins = *FindObj(HintButton), &forVideo = *FindObj(VideoHintButton);
    std::optional<int> price = HintPrice();
    forCoins.SetActive(price.has_value());
    // An empty price compares as not above zero, so the video is offered only beside a hint that
    // costs coins and while views are left.
    forVideo.SetActive(price > 0 && video.Left() > 0);
    if (!price) return;
    forCoins.Get<Label>("Price/Num")->SetText(*price > 0 ? std::to_string(*price) : Localized("UI_shop_tag_free"));
    // The label counts down while a wait is on, with seconds turned into milliseconds: 90 becomes
    // 90000. Otherwise it shows views against the cap, such as 1/5.
    int64_t wait = video.SecondsToWait();
    forVideo.Get<Label>("Price/Num")
        ->SetText(wait > 0 ? CommonUtils::FormatLongToTimeStr(wait * 1000)
                           : Format("{0}/{1}", video.Watched(), video.Cap()));
}

void UIMainGaming::BuyHint() {
    AudioManager::PlaySound("sfx_Color_hint");
    std::optional<int> price = HintPrice();
    if (!price) return;
    int world = ClientMgr::Instance().MaxWorldID();
    if (*price > 0 && !HotelCoinModel::Instance().CostCoinByWorldId(world, *price, ItemChangeReason::ColorHint)) {
        return SayAtHint("UI_common_not_enough_coins");
    }
    Saved<int>& step = _model.GetData().CoinCost;
    // Moves on only after payment, or after a free hint, and stops at the last entry: with three
    // prices, 0, 1, 2, 2.
    step = std::min(step + 1, int(Model::ConfigBase()->HintCost.size()) - 1);
    _model.ColorSubModel->UseHint();
}

void UIMainGaming::WatchForHint() {
    AudioManager::PlaySound("sfx_Color_hint");
    if (IsFinished()) return;
    if (PigmentAds::ForHint.Left() < 1) return SayAtVideo("&key.UI_refreshTomorrow");
    // No video is asked for during the wait. One that can't be started gives the same message; one
    // that succeeds is answered by the event that leads to OnWatchSuccess.
    if (PigmentAds::ForHint.SecondsToWait() > 0 || !PigmentAds::WatchHintAD()) SayAtVideo("&key.UI_pleaseWait");
}

// A hint for a video leaves CoinCost alone, so the next price in coins stays the same.
void UIMainGaming::OnWatchSuccess() {
    ZovuzAD::SendGameEvent("GAME_EVENT_COLOR_ADS_ICON_SHOW");
    _model.ColorSubModel->UseHint();
}

void UIMainGaming::SayAtHint(const char* text) {
    _hintBubble->Host().Get<Label>("Text")->SetText(Localized(text));
    _hintBubble->Show();
}

void UIMainGaming::SayAtVideo(const char* text) {
    TipBoxController::ShowTip(Localized(text), FindObj(VideoHintButton));
}

}  // namespace EventColor
