#pragma once
#include "app/buses/EventDispatcher.h"
#include "app/states/SceneType.h"
#include "engine/core/Value.h"
#include "engine/scene/Component.h"

class Label;
struct NoticeUIData;

// Runs the loading scene: asks for the player's consent, brings game and content up to date, loads tables and models,
// and hands over to the scene that is wanted.
class LoadingController : public Component {
public:
    void SetThroughParm(const Args& args);  // the first one is the scene to go to; all are that scene's

private:
    void OnEnable() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDisable() override { _listening.Clear(); }

    // The steps, in their order.
    Routine Load();
    Routine AskForConsent();
    Routine RefuseOldApp();
    Routine BringContentUpToDate();
    void LoadConfig();
    Routine GoToNextScene();

    void OnConsent();
    void OnConsentRefused();
    Routine AskAfterFailure(const char* fault);
    void OnNetworkError();
    void AskToTryAgain(const char* fault);
    void StartAgain();
    void GoOnOffline();

    void MoveBar();
    void Show(float progress);
    void RotateTips();
    void SendProgress();

    Listening _listening;
    Ref<Label> _loadingTips;
    Args _args;
    SceneType _nextScene = SceneType::Non;
    float _displayProgress = 0, _toProgress = 0;  // 0 to 100: what the bar shows, and what it moves towards
    float _lastTip = 0;                           // when it came
};
