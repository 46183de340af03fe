/*
 * Switches an event's button between download progress and countdown, with the derived class
 * answering for the event's state. OnCreate finds the parts, subscribes to the events and asks for
 * missing files. From then on OnFrame polls until the files are there and afterwards only counts
 * down. OnActivityUpdate shows a hidden button again, and it or a click can lead back to the
 * progress view.
 */
#include "events/common/frame/UIEntranceBase.h"

#include "app/buses/EventDispatcher.h"
#include "engine/ui/Controls.h"
#include "events/common/frame/Model.h"
#include "events/common/frame/Utils.h"
#include "net/APIManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace Activity {

static constexpr const char* EntranceEvents[] = {EventEnum::ACTIVITY_UPDATE, EventEnum::DOWNLOAD_FINISH};

template <class T>
static Ref<T> OptionalPart(Node& button, const char* path) {
    // Null when the node is missing, so each use of such a part is preceded by a test.
    auto node = button.Find(path);
    return node ? node->Get<T>() : nullptr;
}

void UIEntranceBase::OnCreate() {
    _timeGroup = Host().Find("TimeGroup");
    _txt = OptionalPart<Label>(Host(), "TimeGroup/Timer/Text");
    _progressGroup = Host().Find("ProgressGroup");
    _progressValue = OptionalPart<Slider>(Host(), "ProgressGroup/Slider");
    _progressTxt = OptionalPart<Label>(Host(), "ProgressGroup/Slider/IntroduceText");
    // Needs both groups, so it comes after they have been looked up.
    SetResState(IsActivityResReady());

    if (auto button = Host().Get<Button>()) CommonUtils::AddClickListener(button, {this, &UIEntranceBase::OnClickCall});
    // Fills the text at once; otherwise the first would appear only after _delay.
    if (_txt) UpdateTime();
    for (const char* event : EntranceEvents) {
        EventDispatcher::Instance().AddEventListener(event, {this, &UIEntranceBase::OnActivityUpdate});
    }
    if (!_currentResState) Model::Instance().TryPullActivityRes(ActivityId());
}

void UIEntranceBase::OnFrame() {
    // Once ready, the files are no longer checked in each frame.
    if (_currentResState) return CountDownTime();
    if (!IsRunning()) return Host().SetActive(false);
    SetResState(IsActivityResReady());
    if (!_currentResState) ShowProgress();
}

void UIEntranceBase::SetResState(bool isReady) {
    _currentResState = isReady;
    if (_timeGroup) _timeGroup->SetActive(isReady);
    if (_progressGroup) _progressGroup->SetActive(!isReady);
}

void UIEntranceBase::ShowProgress() {
    float progress = GetProgress();
    if (_progressValue) _progressValue->SetValue(progress);
    // The cast cuts off the fraction: 0.999 shows 99%, so 100% appears only at the full value.
    if (_progressTxt) _progressTxt->SetText(Format("{0}%", int(progress * 100)));
}

void UIEntranceBase::OnActivityUpdate() {
    if (!IsRunning()) return;
    Host().SetActive(true);
    // Only the loss of files is handled here; OnFrame notices their arrival.
    if (!IsActivityResReady()) SetResState(false);
    if (_txt) UpdateTime();
}

void UIEntranceBase::CountDownTime() {
    if (!IsRunning()) return Host().SetActive(false);
    if (!_txt) return;
    _lastTime += float(Clock::Instance().Delta());
    if (_lastTime < _delay) return;
    _lastTime = 0;
    UpdateTime();
}

void UIEntranceBase::OnClickCall() {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    if (!IsRunning()) return Utils::W("活动没开始");
    // Asks afresh instead of using _currentResState, which may be out of date.
    if (IsActivityResReady()) return OnClick();

    Utils::W("活动资源未准备好");
    constexpr float noticeHeight = 400;  // for two lines
    bool hasNetwork = Ferrunkit::Network::API::APIManager::Instance().HasNetwork();
    UINoticeDownload::Open(
        {.DescString = Localized(hasNetwork ? "UI_acitvity_download_tips" : "UI_acitvity_download_no_net"),
         .HasCloseButton = false,
         .Height = noticeHeight});
    // Makes OnFrame poll and show progress again while the run is being fetched.
    SetResState(false);
    Model::Instance().TryPullActivityRes(ActivityId());
}

}  // namespace Activity
