#pragma once
#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

// The intro: a film of pictures and subtitles over all of the interface, which a player sees once. The film is the clip
// "play" of the template Video/UICGVideo.
class CGVideoManager : public Manager<CGVideoManager> {
public:
    static constexpr const char* TypeName = "CGVideoManager";

    void TryStartCG(Action onStart, Action onEnd);  // for whoever has seen it, it ends at once

    void PreloadVideo(Node& parent, Action onReady);
    void SetVideoCallback(Action onStart, Action onEnd);
    void PlayVideo();
    void StopVideo();     // as if it had ended
    void DestoryVideo();  // nobody is told
    bool IsVideoPlaying() const { return _isPlaying; }

private:
    Routine Play();
    void Shutdown();

    Ref<Node> _video;
    bool _isPlaying = false;
    Action _onReady, _onStart, _onEnd;
};
