#pragma once
#include "engine/motion/Tween.h"
#include "meta/levelui/LevelDialog.h"

class CanvasGroup;
class OssaController;

namespace ActiveMission {

enum class Status;

// Today's missions, beside the gift that a curtain unveils as the tokens grow.
class UIMain : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/ActiveMission/UIMain";
    static Ref<UIMain> Open();
    static Ref<UIMain> Get();     // none unless it is open
    static bool IsIntroducing();  // its guide may yet come, or hasn't ended: no chest opens meanwhile

    Ref<Node> MainGroup, SubGroup, PlayNextLevelBtn;

    // The shows of a claim. Each ends early, or is left out, without the window.
    static Routine FlyTokens();
    static Routine Unveiled();
    static Routine FlyMainReward(int itemId, int count);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void OnCloseWindow(bool destroy) override;
    std::vector<std::string> TaskCheckNameList() const override;

    Routine GuideOrClaim();
    void Render(Status old, Status status);
    void ShowGift(int itemId, int count);
    void StandFigure(Ref<OssaController> figure, int outfit);
    void ShowRows();
    void MoveCurtain(float open);
    void OnTokensLanded();
    void OnClickPlay();

    Ref<CanvasGroup> _reward;
    Ref<Node> _curtain, _skin, _missionGroup;
    RoutineHandle _introduction;
    Tween _curtainMove;
    int _shownGift = 0;
};

}  // namespace ActiveMission
