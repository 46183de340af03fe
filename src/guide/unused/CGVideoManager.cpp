#include "guide/unused/CGVideoManager.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/data/Preferences.h"
#include "engine/motion/Animator.h"
#include "guide/unused/CGSubtitles.h"
#include "meta/home/GameStates.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIRoot.h"

using Ferrunkit::DebugUtil;

void CGVideoManager::TryStartCG(Action onStart, Action onEnd) {
    constexpr const char* SeenKey = "playCG";
    if (Preferences::Instance().Has(SeenKey)) {
        DebugUtil::Log("未播放CG");
        return onEnd();
    }
    DebugUtil::Log("播放CG");
    Preferences::Instance().SetInt(SeenKey, 1);
    PreloadVideo(*UIRoot::Instance().mRoot, nullptr);
    SetVideoCallback(std::move(onStart), std::move(onEnd));
    AudioManager::StopAllMusic();
    if (!_video) return StopVideo();
    PlayVideo();
}

void CGVideoManager::PreloadVideo(Node& parent, Action onReady) {
    constexpr float SkipAfter = 3;
    if (_video) _video->Destroy();
    auto source = Content::Instance().FindTemplate("Video/UICGVideo");
    _video = source ? Ref<Node>(source->MakeIn(parent)) : nullptr;
    if (!_video) return DebugUtil::LogError("morvaine VideoErrorReceived:there is no intro");
    _onReady = std::move(onReady);
    _video->Find("RawImage_Video")->SetActive(false);
    Ref<Node> skip = _video->Find("SkipButton");
    auto onSkip = [this] {
        DebugUtil::Log("morvaine user click skip button");
        StopVideo();
    };
    skip->Get<Button>()->Clicked.Add({this, onSkip});
    skip->SetActive(false);
    _video->StartRoutine(CommonUtils::DelayWork(SkipAfter, [skip] { skip->SetActive(true); }));
}

void CGVideoManager::SetVideoCallback(Action onStart, Action onEnd) {
    _onStart = std::move(onStart);
    _onEnd = std::move(onEnd);
}

void CGVideoManager::PlayVideo() {
    if (!_video) return;
    if (_isPlaying) StopVideo();
    _isPlaying = true;
    _video->SetActive(true);
    _video->StartRoutine(Play());
}

Routine CGVideoManager::Play() {
    Ref<Node> picture = _video->Find("RawImage_Video");
    std::exchange(_onReady, nullptr)();
    picture->SetActive(true);
    auto onEnd = [this] {
        DebugUtil::Log("morvaine VideoLoopPointReached");
        StopVideo();
    };
    picture->Get<Animator>()->Play("play", {this, onEnd});
    _video->StartRoutine(CGSubtitleDisplayer::Begin(_video->Get<Label>("Text1"), _video->Get<Label>("Text2")));
    co_await EndOfFrame();
    std::exchange(_onStart, nullptr)();
}

void CGVideoManager::StopVideo() {
    DebugUtil::Log("morvaine StopVideo");
    if (std::exchange(_isPlaying, false) && _video) _video->SetActive(false);
    DebugUtil::Log("morvaine Invoke VideoEndCallback");
    std::exchange(_onEnd, nullptr)();
    Shutdown();
}

void CGVideoManager::DestoryVideo() {
    if (std::exchange(_isPlaying, false) && _video) _video->Destroy();
    Shutdown();
}

// The room that comes next stays silent.
void CGVideoManager::Shutdown() { Gameplay::GameState::StateInHome::Instance().CGVideoPlay = true; }
