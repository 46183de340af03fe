#pragma once
#include <map>

#include "engine/data/OrderedMap.h"
#include "engine/motion/Animator.h"
#include "meta/present/ChestItemController.h"
#include "ui/window/UIWindow.h"

enum class ChestType { Green, Blue, Red, Purple };
enum class UIChestItemType { Normal, Portrait, Growth, PortraitFrame };

// One reward to show.
struct UIChestItemDetail {
    int ItemId = 0, ItemCount = 0;
    UIChestItemType Type = UIChestItemType::Normal;
    int Status = 0;  // of a growth stamp: 1, it can be claimed; 2, it can't
};

// A chest that opens and shows what the player gets. A tap closes it, and each reward flies to its counter. It grants
// nothing itself: callers do, before or in onClose, which comes once however the chest ends.
//
// Opened through the manager it takes the rewards, as UIChestItemDetails or as counts by item, the chest's type, the
// call at its end, and places in the world where coins, diamonds, energy and other items fly to.
class GiftBagOpenController : public UIWindow, public ClipEvents {
public:
    using Items = OrderedMap<int, int>;

    // One cell an item. The tip is what the waiter says to it.
    static void Open(ChestType chest, const std::vector<int>& items, const std::vector<int>& itemsCount,
                     Action onClose = nullptr, const std::string& tipContent = "");
    static SpritePtr GetChestSprite(ChestType chest);
    static void OfferBoosterGuides(Node& chest);  // for any chest that has just been opened

    // The rewards are those of a level: an advert doubles them. The debts are those that the level's diamonds have
    // paid.
    void SetIsLevelProgress(bool isLevelProgress, int debtsOrigin, int debtsTotal);
    Ref<Node> GetRectByItemID(int itemId) const;
    bool LeavesHomeFree() const override { return true; }
    void OnClickClose(bool withGuideCheck);

protected:
    virtual void PlayBox(ChestType chest);  // an event of its clip calls OpenBox
    void OpenBox();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;
    void OnClipEvent(const std::string& function, const std::string& argument) override;

    void InitItemDetails(const std::vector<UIChestItemDetail>& details);
    void ShowTitle();
    void ShowTip(const std::string& text);
    void Unlock();
    Routine CheckChestAnimation();
    Routine CheckGuide();
    void ClickOnRv();
    void OnGetRvReward();
    void FlyStamp(const UIChestItemDetail& detail, Vec2 from);
    void FlyReward(const UIChestItemDetail& detail, const ChestItemController& cell, Vec2 from);
    static Routine Finish(Ref<GiftBagOpenController> window, int opening, Action onClose, std::vector<int> fragments,
                          bool withGuideCheck);

    Ref<Animator> _animator;
    Ref<Node> _rewardGroup, _headTitle, _adButton, _tip, _tapToOpen, _tapToOpenBg;
    Ref<Label> _titleText;
    float _shade = 1;  // the alpha of what is behind everything

    std::vector<UIChestItemDetail> _details;  // one a cell
    std::vector<Ref<ChestItemController>> _cells;
    Items _rewards;  // all that was given
    Action _endAction;
    Vec2 _coinTarget, _diamondTarget, _energyTarget, _itemTarget;  // (0, 0): their usual ones
    bool _canClose = false, _isClosing = false, _hasFragment = false, _isLevelProgress = false;
    int _debtsOrigin = 0, _debtsTotal = 0;
    int _opening = 0;  // counts them: the window may be opened anew while it closes
};

// Holds all input for a moment, then closes itself.
class GiftGroupController : public UIWindowController {
public:
    void Init(Action onClosed);

private:
    void PrivateAwake() override {}
};
