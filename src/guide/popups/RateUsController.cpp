#include "guide/popups/RateUsController.h"

#include "app/util/TimeUtils.h"
#include "engine/core/Log.h"
#include "guide/popups/RateUsModel.h"
#include "meta/levelui/LevelDialog.h"
#include "player/analytics/ZovuzAD.h"
#include "save/Save.h"
#include "services/ads/AdLogicManager.h"
#include "services/review/GooglePlayReviewManager.h"
#include "services/support/ContactUsController.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(RateUsController, RateUsModel::WindowPath)

void RateUsController::PrivateAwake() {
    BindClick("RateUs/FirstButton", {this, &RateUsController::OnButtonFirstButtonClick}, nullptr, false);
    BindClick("RateUs/LaterButton", {this, &RateUsController::OnButtonLaterButtonClick}, nullptr, false);
    BindClick("RateUs/CloseButton", {this, &RateUsController::OnButtonCloseClick}, nullptr, false);
}

void RateUsController::OnOpenWindow(const Args& args) {
    EnableMask(false);
    CommonUtils::TweenOpen(FindObj("RateUs"));
    Save::Hotel().RateUsData.LastPopUpTime = Ferrunkit::Utils::GetTimeStamp();
    GooglePlayReviewManager::Instance().Prepare();
    _nextCheck = args.Get<NextCheck>(0);
}

void RateUsController::OnCloseWindow(bool) { RateUsModel::Instance().IsFirstPop = false; }

std::vector<std::string> RateUsController::TaskCheckNameList() const { return {RateUsModel::TaskName}; }

void RateUsController::ExecuteNextCheck() {
    if (_nextCheck) UIRoot::Instance().StartRoutine(_nextCheck());
}

void RateUsController::OnButtonFirstButtonClick() {
    PlayClickSound();
    Save::Hotel().RateUsData.Finished = true;
    AdLogicManager::Instance().SetSpecialOrder();
    GooglePlayReviewManager::Instance().OpenReview();
    CloseWindowWithinUIMgr(true);
}

void RateUsController::OnButtonLaterButtonClick() {
    PlayClickSound();
    Save::Hotel().RateUsData.Finished = true;
    ZovuzAD::SendGameEvent("GAME_EVENT_CONTACT_US", "rate_us");
    ContactUsController::Open();
    CloseWindowWithinUIMgr(true);
}

void RateUsController::OnButtonCloseClick() {
    PlayClickSound();
    EnableMask(true);
    CommonUtils::TweenClose(FindObj("RateUs"), {this, [this] { CloseWindowWithinUIMgr(true); }}, true);
    ZovuzAD::SendGameEvent("GAME_EVENT_RATE_US_CLOSE");
}
