#pragma once
#include "meta/levelui/LevelDialog.h"

enum class LevelChanceType;

// Offers to go on with a lost level for diamonds. Its argument is the LevelChanceType.
class LevelChanceController : public LevelDialog {
public:
    static Ref<LevelChanceController> Open(UIWindowType type, const Args& args);
    static Ref<LevelChanceController> Get();

    void TakeChance();
    void GiveUpChance();
    static void LoseLevel();    // for good, with no further offer
    static void OfferToGoOn();  // by the window that fits

protected:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool) override;
    Ref<Node> ShowOffer(std::string_view group);  // the one of its two that fits

    LevelChanceType CurrentChanceType{};

private:
    int _cost = 0;
};

// The same, and beside it a smaller help for a video, once a level.
class LevelChanceVideoController : public LevelChanceController {
public:
    static Ref<LevelChanceVideoController> Open(UIWindowType type, const Args& args);
    static Ref<LevelChanceVideoController> Get();

    void WatchAdTakeChance();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnVideoEnded(bool watched, const std::string& message);

    bool _awaitsVideo = false;
};
