/*
 * Runs one hotel's cell on the world map, from its look to its clicks and downloads. OnCreate
 * builds the lock tip, the name and the download button, and SetData then binds them to a map and
 * works out the first look. SetData must come before whatever asks for MapId, since the model is
 * empty until then. RefreshDisplayState turns unlocked and downloaded into a state, and a finished
 * download normally comes back to it through OnDownloaded.
 */
#include "meta/worldmap/RestaurantCellController.h"

#include "app/core/DebugUtil.h"
#include "config/world/WorldConfigModel.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "meta/home/parts/TakingsButton.h"
#include "meta/levelui/LevelDialog.h"
#include "meta/worldmap/CellExtras.h"
#include "meta/worldmap/MapParts.h"
#include "meta/worldmap/RestaurantDownloadButtonController.h"
#include "meta/worldmap/RestaurantNameController.h"
#include "net/APIManager.h"
#include "player/progress/HotelMapModel.h"
#include "player/progress/HotelMapTimeRewardModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

static constexpr const char* DownloadPlace = "DownloadButtonPos";
static constexpr const char* NamePlace = "TimingRewardGeneratorPos";
static constexpr const char* ProgressPlace = "UnlockProgressPos";

// The path starts below Root and must exist in the template, as the result is dereferenced without
// a test.
Node& RestaurantCellController::Part(const char* name) const { return *Host().Find("Root")->Find(name); }

void RestaurantCellController::OnCreate() {
    GetComponent<Button>()->Clicked.Add({this, &RestaurantCellController::MainClicked});
    _lockTip = MapParts::Make("UI/TarvikMaps/WorldCommon/RestaurantLock", Part("Main/RestaurantLocked/Locked"));
    _name = RestaurantNameController::Create(Part(NamePlace));
    _download = RestaurantDownloadButtonController::Create(Part(DownloadPlace));
    _download->OnDownloadFinishedAction = {this, &RestaurantCellController::OnDownloaded};
    RestaurantUnlockProgressController::Create(Part(ProgressPlace));
    Part(ProgressPlace).SetActive(false);
    Part("Takings").Get<Button>()->Clicked.Add({this, &RestaurantCellController::CollectTakings});
}

void RestaurantCellController::SetData(Row<HotelRestaurantModel::Maps> map,
                                       Delegate<void(RestaurantCellController&)> onDownloadEnd) {
    // Comes first because MapId() below reads the model. The button needs its id before the
    // refresh at the end, which may start a download that an id of 0 would ignore.
    _model.emplace(map);
    _onDownloadEnd = std::move(onDownloadEnd);
    _download->SetData(MapId());
    _name->SetData(*_model);
    SetTerm(*_lockTip->Get<Label>("Text"), map->UnlockMapDesc);
    PlaceCupSigns();
    if (_model->IsComingSoon()) {
        Ferrunkit::DebugUtil::Log("ComingSoon:{0}", MapId());
        // Ready is given as true without looking for the resources, so a new cell that is still
        // locked gets no download button.
        return RefreshDisplayState(_model->IsUnlocked(), true);
    }
    bool isHere = MapParts::IsMapHere(MapId());
    Ferrunkit::DebugUtil::Log("{0}is res ready:{1}", MapId(), isHere);
    RefreshDisplayState(_model->IsUnlocked(), isHere);
}

void RestaurantCellController::PlaceCupSigns() {
    // A later SetData keeps the signs already placed and tries again for those that weren't due
    // before.
    if (!_cupCar) _cupCar = CupOnMap::PlaceCar(MapId(), Part("ChallengeCarPos"));
    if (!_cupBubble) _cupBubble = CupOnMap::PlaceBubble(MapId(), Part("ChallengeUIPos"), Part(DownloadPlace));
}

// --- What it shows --------------------------------------------------------------------------------------------------

void RestaurantCellController::RefreshDisplayState(bool isUnlocked, bool isReady) {
    // Both are needed for Decorating. A locked hotel whose resources are here goes to Download,
    // with the button told Downloaded and so hidden.
    SetDisplayState(isUnlocked && isReady ? DisplayState::Decorating : DisplayState::Download, isReady);
    // Needed beside the call above, which leaves the picture alone for Download and returns early
    // for an unchanged state. An unlocked hotel is thus in colour even before it is downloaded.
    ShowPicture(isUnlocked);
    AutoDownloadMapRes(AutoRule::NextMap);
}

void RestaurantCellController::SetDisplayState(DisplayState state, std::optional<bool> isDownloaded) {
    using ButtonState = RestaurantDownloadButtonController::State;
    // Repeating the current state changes nothing: isDownloaded is ignored and PreState keeps its
    // value.
    if (state == _state) return;
    _stateBefore = std::exchange(_state, state);
    bool isOpen = state == DisplayState::Decorating || state == DisplayState::Finished;
    Part(DownloadPlace).SetActive(state == DisplayState::Download);
    Part(NamePlace).SetActive(isOpen);
    if (isOpen) TryShowNameInfoObj();
    if (state != DisplayState::Download) return ShowPicture(isOpen);
    // Without a value the last known answer stands, which is false at the start.
    _isDownloaded = isDownloaded.value_or(_isDownloaded);
    _download->UpdateState(_isDownloaded ? ButtonState::Downloaded : ButtonState::NeedDownload);
}

void RestaurantCellController::ShowPicture(bool isOpen) {
    Part("Main/RestaurantImg").SetActive(isOpen);
    Part("Guest").SetActive(isOpen);
    Part("Takings").SetActive(isOpen && HotelMapTimeReward::IsThere(MapId()));
    Part("Main/RestaurantLocked").SetActive(!isOpen);
}

void RestaurantCellController::SetSelected(bool isSelected) {
    _isSelected = isSelected;
    // Leaving the cell fades the tip at once instead of after its reading time.
    if (!isSelected) FadeLockTip(0);
    TryShowNameInfoObj();
}

void RestaurantCellController::TryShowNameInfoObj() {
    if (!_isSelected) return PlayAnimaOutNameObj();
    _name->PlayAnimaIn();
}

void RestaurantCellController::PlayAnimaOutNameObj() { _name->PlayAnimaOut(); }

void RestaurantCellController::ShowLockTip() {
    constexpr float readingSeconds = 3;
    _lockTip->SetActive(true);
    // An earlier fade may have left this at 0. With the delay and the fade, the tip is gone 3.5
    // seconds after the last click.
    _lockTip->Get<CanvasGroup>()->Alpha = 1;
    FadeLockTip(readingSeconds);
}

void RestaurantCellController::FadeLockTip(float delay) {
    constexpr float fadeSeconds = 0.5f;
    // Ends the pending fade, whose completion would otherwise switch off a tip that has just been
    // shown again.
    _lockTipFade.Kill();
    _lockTipFade = Tween::Fade(*_lockTip->Get<CanvasGroup>(), 0, fadeSeconds).SetDelay(delay);
    _lockTipFade.OnComplete({this, [this] { _lockTip->SetActive(false); }});
}

Routine RestaurantCellController::PlayUnlockAnima() {
    // The lock has to be visible while the animation plays; the open picture waits for its end.
    // The display state isn't touched here.
    ShowPicture(false);
    co_await CommonUtils::PlayAnimation(GetComponent<Animator>(), "RestaurantCellUnlock", "Normal");
    ShowPicture(true);
}

Routine RestaurantCellController::OpenNextRoomAnim(Delegate<void(int mapId)> onOpened) {
    constexpr float seconds = 0.8f;
    Ref<Node> puff = MapParts::Make("UI/TarvikMaps/WorldCommon/ep_Common_RestaurantCell", Part("Main"));
    // Called apart from SetDisplayState, which does nothing if the cell is Decorating already.
    ShowPicture(true);
    SetDisplayState(DisplayState::Decorating);
    co_await Seconds(seconds);
    puff->Destroy();
    onOpened(MapId());
}

// --- Clicks and downloads -------------------------------------------------------------------------------------------

void RestaurantCellController::MainClicked() {
    // The tip doesn't end the click: a locked hotel that isn't here can show it and start its
    // download as well.
    if (!_model->IsUnlocked() || _model->IsComingSoon()) ShowLockTip();
    if (!MapParts::IsMapHere(MapId())) {
        if (_download->IsActive()) _download->DownloadBtnClicked();
    } else if (_model->IsUnlocked()) {
        if (_state == DisplayState::Download) OnDownloaded();  // somebody else has fetched it meanwhile
        ClickedAction(MapId(), *this);
    }
}

void RestaurantCellController::CollectTakings() {
    auto takings = HotelMapTimeRewardModel::Of(MapId());
    HotelMapTimeReward* own = takings ? takings->GetMapTimeRewardByMapID(MapId()) : nullptr;
    if (!own || own->IsLock() || !own->IsTimeOn()) return;
    PlayClickSound();
    TakingsButton::Collect(*own, Part("Takings"));
    // Hidden after Collect, which is still handed this node. ShowPicture decides later whether it
    // returns.
    Part("Takings").SetActive(false);
}

void RestaurantCellController::OnDownloaded() {
    RefreshDisplayState(_model->IsUnlocked(), true);
    _onDownloadEnd(*this);
}

bool RestaurantCellController::IsMeantBy(AutoRule rule) const {
    if (rule == AutoRule::CurrentMap) return MapId() == ClientMgr::Instance().CurMapId();
    if (rule == AutoRule::NewestMap) return MapId() == MapParts::NewestMapId();
    auto newest = WorldConfigModel::GetConfigMap(MapParts::NewestMapId());
    // The next hotel is the one the newest opens, and the level must be past the threshold: with
    // 10, level 10 isn't enough and 11 is.
    return newest && newest->OpenMap == MapId() &&
           HotelMapModel::Instance().GetLatestLevelByMap(newest->MapId) > newest->DownloadUnlockLevel;
}

void RestaurantCellController::AutoDownloadMapRes(AutoRule rule, Action onFinished) {
    if (!_download->IsOffered() || !IsMeantBy(rule) || MapParts::IsMapHere(MapId())) return;
    // DownloadBtnClicked would answer a missing network with a message box, so an automatic fetch
    // has to stop before it.
    if (!Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) return;
    // The number logged is the rule plus 2: CurrentMap shows as 3, NextMap as 5.
    Ferrunkit::DebugUtil::Log("Map自动下载机制-{0}: Map{1}", 2 + int(rule), MapId());
    // Under the other rules onFinished is dropped. Once replaced, the cell's own OnDownloaded no
    // longer runs when the button finishes.
    if (rule == AutoRule::NewestMap && onFinished) _download->OnDownloadFinishedAction = std::move(onFinished);
    _download->DownloadBtnClicked();
}
