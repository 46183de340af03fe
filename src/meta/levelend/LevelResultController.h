#pragma once
#include <optional>

#include "engine/motion/Animator.h"
#include "meta/present/numbers/UINumberText.h"
#include "ui/window/UIWindow.h"

// What a live event adds to the show of a result, from its own file.
struct LevelResultExtra {
    void (*OnPrizeFlies)(Vec2 from) = nullptr;  // the star, or the cup's token
    void (*OnCoinsGathered)() = nullptr;
};

// The end of a won level. All is paid before it opens: it shows the stars and coins, and only pays for its video.
// Its arguments: the stars won, the level's id and number, and the coins that it has paid.
class LevelResultController : public UIWindow, public ClipEvents {
public:
    static Ref<LevelResultController> Open(UIWindowType type, const Args& args);
    static Ref<LevelResultController> Get();

    void OnClickContinue();
    void OnClickRV();
    void FlyStarAnimaEvent();

    // Where the progress of live events sets off.
    Ref<Node> TransNeedMoney, TransNeedLike, TransNeedSatisfaction, TransNeedMatchRoom;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void OnClipEvent(const std::string& function, const std::string& argument) override;

    void ShowPrize();
    void ShowCoinPanel();
    void ShowNeeds();
    void ShowVideoButton();
    bool HasPrize() const;
    int PrizeBalance() const;
    void FlyPrize();
    void OnPrizeLanded();
    void StartCoinShow();
    Routine GatherCoins();
    void FlyCoinToCurrency();
    void OnCoinsLanded();
    void OfferContinue();
    void ShowContinue();
    void HideVideoButton();
    void OnVideoEnded(bool watched);
    void OnTapBackground();

    std::optional<UINumberText> _total, _coinCounter, _prizeCounter;
    Ref<Node> _results, _buttons, _continueButton, _videoButton, _coinPanel, _prize;
    std::vector<Ref<Node>> _needCoins;  // where a trail starts
    int _stars = 0, _money = 0;
    bool _isCup = false, _awaitsVideo = false, _hasLeft = false;
};
