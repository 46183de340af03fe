#pragma once
#include "app/core/Registered.h"
#include "engine/ui/Graphic.h"
#include "ui/window/UIManager.h"

class HotelLevelCollection;

// What stands above a running level and takes part in it, as the level uses it. LevelListener is for those who only
// want to know. Without any of it, as in a test of levels alone, a level goes on at once.

// The display over a level.
class LevelHud : public UIWindow {
public:
    static Ref<LevelHud> Get() { return UIManager::Instance().GetUIWindow<LevelHud>(UINameConst::HotelGameUI); }
    void Hide() { CloseWindowWithinUIMgr(false); }

    virtual void ShowMask() = 0;                // takes all clicks
    virtual bool TryShowLoveProgressbar() = 0;  // true when it has come now
    virtual void FlyLovingHeart(Ref<Node> guest, Action onArrival) = 0;

    Ref<Image> ObjectiveIcon;
    Ref<Node> LeftHandBtn, RightHandBtn, ClearStepBtn;
};

// The windows by which a level speaks to the player: static const Registered<LevelScreens> NAMELESS{{...}};
struct LevelScreens {
    Delegate<Ref<LevelHud>()> OpenHud = nullptr;
    Delegate<bool(int levelId, Action onEnd)> TellStory = nullptr;         // false: there is nothing to tell
    Delegate<bool(Delegate<void(Node& box)> onOpened)> Deliver = nullptr;  // finished upgrades; false: nobody does
    Delegate<void(Action onClosed)> AnnounceGoal = nullptr;
    Action ShowMistake = nullptr;                             // and then the offer to go on
    Delegate<void(const Args& result)> ShowResult = nullptr;  // as LevelResultController takes it
    Action ShowLoss = nullptr;

    static const LevelScreens& Get();
};

// Who teaches the player in a level. This one teaches nothing; another offers itself:
//   static const Registered<LevelTeacher::Offer> NAMELESS{{&FindGuides}};
class LevelTeacher {
public:
    struct Offer {
        LevelTeacher& (*Find)();
    };
    static LevelTeacher& Now();

    virtual ~LevelTeacher() = default;
    virtual void InitGameGuideManager(HotelLevelCollection&) {}
    virtual void Tick() {}
    virtual bool IsRunning() const { return false; }                             // a lesson
    virtual bool IsAreaIdInBlackList(int /*areaId*/) const { return false; }     // not to be tapped now
    virtual bool GetGameGuideState(int /*guideGroupId*/) const { return true; }  // it has been taught
    virtual bool OpensLevel(int /*levelId*/) const { return false; }             // with guests of its own

    bool MakePause = false;  // it is the lesson that has paused the level
};
