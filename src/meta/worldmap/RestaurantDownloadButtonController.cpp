/*
 * Takes a hotel's download from the click to its end and shows the button, the bar or nothing. A
 * click passes the checks in DownloadBtnClicked, and DownloadMap starts a routine that gets this
 * object as its listener. Progress, success and failure all go through UpdateState, which alone
 * switches the parts on and off.
 */
#include "meta/worldmap/RestaurantDownloadButtonController.h"

#include "app/core/DebugUtil.h"
#include "assets/versions/VersionManager.h"
#include "engine/data/Format.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "net/APIManager.h"
#include "ui/common/UIInterface.h"

Ref<RestaurantDownloadButtonController> RestaurantDownloadButtonController::Create(Node& parent) {
    return MapParts::Make<RestaurantDownloadButtonController>("UI/TarvikMaps/WorldCommon/RestaurantDownloadButton",
                                                              parent);
}

void RestaurantDownloadButtonController::OnCreate() {
    _button = Host().Find("Root/ButtonGroup/DownloadBtn");
    _bar = Host().Find("Root/ButtonGroup/DownloadingSlider");
    _button->Get<Button>()->Clicked.Add({this, &RestaurantDownloadButtonController::DownloadBtnClicked});
}

void RestaurantDownloadButtonController::UpdateState(State state) {
    constexpr Vec2 besideButton{110, 40};
    _state = state;
    if (_mapId != 0) Ferrunkit::DebugUtil::Log("{0}Update DownloadBtnState:{1}", _mapId, int(state));
    _button->SetActive(state == State::NeedDownload);
    _bar->SetActive(state == State::Downloading);
    Host().SetActive(state != State::Downloaded);
    // The hint belongs to the button, so it goes whenever the button does, and just the newest
    // hotel gets one.
    if (state != State::NeedDownload) return _hint.Hide();
    if (_mapId == MapParts::NewestMapId()) _hint.Show(*_button, besideButton, "Tutorial_mapstart_text03");
}

void RestaurantDownloadButtonController::DownloadBtnClicked() {
    if (!Ferrunkit::Network::API::APIManager::Instance().HasNetwork()) {
        return UIInterface::ShowMsgBox({.DescString = "UI_notice_connect_error"});
    }
    Ferrunkit::DebugUtil::Log("downloading:{0} map id {1}", IsDownloading(), _mapId);
    // Without a map there is nothing to fetch, and a second click must not start a second routine.
    if (_mapId == 0 || IsDownloading()) return;
    // Resources that have arrived some other way count as a finished download, without
    // DownloadAction.
    if (MapParts::IsMapHere(_mapId)) return OnDownloadFinished();
    DownloadAction(_mapId);
    DownloadMap();
}

void RestaurantDownloadButtonController::DownloadMap() {
    auto& versions = Ferrunkit::Asset::VersionManager::Instance();
    // Tested after DownloadAction, so a node that is inactive by then starts nothing.
    if (!IsActive()) return;
    if (versions.ProtectMode()) versions.EndProtect();
    if (versions.IsCutOff()) return MapParts::TellOfNoInternet();
    // Puts the bar up at 0 before the routine first reports.
    Prepare2Download(true);
    _routine = StartRoutine(DownloadUtils::DownloadRes(this, _mapId));
}

void RestaurantDownloadButtonController::OnDownloading(float rate) {
    UpdateState(State::Downloading);
    _bar->Get<Slider>()->SetValue(rate);
    // The rate runs from 0 to 1: 0.456 sets the slider as it is and reads 46/100.
    _bar->Get<Label>("Text")->SetText(Format("{0:0}/100", rate * 100));
}

void RestaurantDownloadButtonController::OnDownloadFinished() {
    // The state changes first, so the callback already finds the button Downloaded and no longer
    // offered.
    UpdateState(State::Downloaded);
    OnDownloadFinishedAction();
}

void RestaurantDownloadButtonController::OnDownloadResFailed() {
    // Brings the button back, so the player can try again.
    UpdateState(State::NeedDownload);
    Gameplay::SubSystems::LevelResVisiter::Instance().TipDownLoadError();
}
