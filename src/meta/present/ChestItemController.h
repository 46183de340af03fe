#pragma once
#include "config/core/GameTables.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "player/wallet/ItemData.h"

// One reward as it comes out of a chest, with its count. It takes the reward to be in the wallet already. Fragments
// turn over, fill their bar, and when they are enough become what they are fragments of.
class ChestItemController : public Component {
public:
    static ChestItemController& Create(int itemId, int count, Node& parent);
    static ChestItemController& CreatePortrait(int itemId, Node& parent);  // without a count
    static ChestItemController& CreateStamp(int itemId, int count, Node& parent, int status);

    void UpdateItemNum(int itemId, int countAdded);  // appears anew

    int ItemId = 0;
    bool AnimationIn() const { return _animationIn; }  // it still appears

    // What the player has in the end: whole ones, when there were enough fragments.
    int GetFragmentsCompositeCount() const;  // sets that have come together
    int GetFragmentConsumeCount() const;     // the fragments in them
    int GetItemCountComposited() const;
    int GetItemIdComposited() const;

private:
    // A bar of fragments with its text below it.
    struct Progress {
        Ref<Slider> Bar;
        Ref<Label> Text;
    };
    bool IsFragment() const { return _itemType == eBoosterType::ItemFragments; }
    int Total() const { return _itemCount + _itemCountAdded; }
    int Amount() const { return _itemConfig ? _itemConfig->CompositeAmount : 0; }
    void Bind();
    void SetProgress(const Progress& progress, double count);
    Routine Appear();
    Routine Fill(int from, int added);

    Ref<Animator> _animator;
    Ref<Node> _sparkle, _faces[4];
    Ref<Image> _icon, _fragmentIcon, _compositeIcons[2];
    Ref<Label> _countTexts[4];
    Progress _first, _second;

    int _itemCount = 0, _itemCountAdded = 0;  // before this reward, and its own
    eBoosterType _itemType = eBoosterType::None;
    Row<HotelItemConfig> _itemConfig;
    bool _animationIn = false;
};
