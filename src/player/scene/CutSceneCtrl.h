#pragma once
#include "engine/motion/Animator.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UIWindow.h"

// Hides the screen while the scene or the room changes: it closes, stays for a while and opens, and its clips tell the
// caller of each stage. A second caller takes it over, and the first hears no more.
//   CutSceneCtrl::Instance().Play(SceneCover::Black, {this, &Showroom::OnStage}, 0.5f);
class CutSceneCtrl : public UIWindow, public ClipEvents {
public:
    static constexpr const char* AssetPath = "TarvikUI/UILoading/Loading";
    using OnStage = Delegate<void(SceneCover::Stage)>;

    static CutSceneCtrl& Instance();  // don't keep it: windows are destroyed between scenes
    static bool IsPlaying();

    // The normal one shows two photos: the pictures given, else those of a showroom, of the cup, or of the map.
    void Play(SceneCover::Kind kind, OnStage onStage, float stayTime, int mapId = -1, int roomId = -1,
              const std::vector<std::string>& pictures = {});

    void OnClipEvent(const std::string& function, const std::string& argument) override;
    bool LeavesHomeFree() const override { return true; }

private:
    void PrivateAwake() override { isPlayDefaultOpenAudio = false; }
    Animator& ShowOnly(SceneCover::Kind kind);
    void ShowPhotos(int mapId, int roomId, const std::vector<std::string>& pictures);
    void OnStageEvent(SceneCover::Stage stage);

    OnStage _onStage;
    Ref<Node> _sakuraRoot;
    RoutineHandle _opening;
    bool _holdsMusic = false;
};
