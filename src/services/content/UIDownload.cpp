/*
 * A window that moves between three states, with SetStatus fitting the text, button and bar to
 * them. Open hands over the files, the callback and whether to begin at once. OnClickDownload runs
 * the routine, whose reports arrive in the listener methods: a failure leads back to NeedDownload
 * for another try, success calls the callback and closes.
 */
#include "services/content/UIDownload.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Format.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;

WINDOW_CLASS_AT(UIDownload, UIDownload::Path)

void UIDownload::Open(DownloadUtils::FileList files, Delegate<void(bool)> callback, bool autoStart) {
    if (files.empty()) return callback(false);
    UIManager::Instance().OpenWindow(Path, UIWindowType::PopupTip, {files, callback, autoStart});
}

void UIDownload::PrivateAwake() {
    _textDesc = GetItem<Label>("Root/Desc");
    _textProgress = GetItem<Label>("Root/Progress/Text");
    _slider = GetItem<Slider>("Root/Progress");
    BindClick("Root/BGGroup/CloseButton", {this, &UIDownload::OnClickClose}, nullptr, false);
    _downloadButton = BindClick("Root/Button", {this, &UIDownload::OnClickDownload}, nullptr, false);
}

void UIDownload::OnOpenWindow(const Args& args) {
    _files = args.Get<DownloadUtils::FileList>(0);
    _callback = args.Get<Delegate<void(bool)>>(1);
    CommonUtils::TweenOpen(FindObj("Root"));
    SetStatus(Status::NeedDownload);
    // A missing third argument counts as true. Starting by itself takes the same path as a click,
    // with its sound.
    if (!_files.empty() && args.Get<bool>(2, true)) OnClickDownload();
}

// Ends a running download routine however the window is closed, so it doesn't go on reporting to a
// closed window.
void UIDownload::OnCloseWindow(bool) { StopRoutines(); }

void UIDownload::OnClickDownload() {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    SetStatus(Status::Downloading);
    OnDownloading(0);
    StartRoutine(DownloadUtils::DownloadResUntilStopped(this, _files));
}

void UIDownload::OnClickClose() {
    AudioManager::PlaySound("sfx_ui_Common_Cancel");
    CloseWindowWithinUIMgr(true);
    _callback(false);
}

void UIDownload::SetStatus(Status status) {
    // Indexed by Status, so the order must match: Finished is 2 and picks "UI_map_finished".
    static constexpr const char* texts[] = {"UI_Postcard_activity_PoorNetwork", "UI_common_downloading",
                                            "UI_map_finished"};
    SetTerm(*_textDesc, texts[int(status)]);
    // Hidden while downloading, which keeps a click from starting a second routine beside the
    // first.
    _downloadButton->SetActive(status == Status::NeedDownload);
    _slider->Host().SetActive(status == Status::Downloading);
}

void UIDownload::OnDownloadVersionFileFailed() {
    DebugUtil::Log("UIDownload OnDownloadVersionFileFailed");
    SetStatus(Status::NeedDownload);
}

void UIDownload::OnDownloadResFailed() {
    DebugUtil::Log("UIDownload OnDownloadResFailed");
    // The callback isn't called yet: it waits for a later success or for the player to close the
    // window.
    SetStatus(Status::NeedDownload);
}

void UIDownload::OnDownloadFinished() {
    DebugUtil::Log("OnDownloadFinished");
    SetStatus(Status::Finished);
    // Called while the window is still open, whereas OnClickClose closes first and calls
    // afterwards.
    _callback(true);
    CloseWindowWithinUIMgr(true);
}

void UIDownload::OnDownloading(float rate) {
    _slider->SetValue(rate);
    // A rate of 0.4567 is shown as 45.67%.
    _textProgress->SetText(Format("{0:0.00}%", rate * 100));
}
