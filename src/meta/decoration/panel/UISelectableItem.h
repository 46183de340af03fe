#pragma once
#include "ui/nodes/UIScenodeWrapper.h"

// The cell of one style in a panel. The showroom's cells have other marks: each shows those that its template has.
class UISelectableItem : public UIScenodeWrapper {
public:
    UISelectableItem(Ref<Node> cell, std::string_view iconPath, Action onTap);

    void SetIcon(SpritePtr icon);
    void SetSelected(bool selected);
    void updateStatus(bool newTag);  // a new one is unlocked before the player's eyes

    void ShowBadge(bool showAds, bool showMagicWand, bool wandAffordable, int wandCount);
    void ShowDiamondInfo(bool show, int cost);
    void ShowCoinInfo(bool show, int resourceId, int cost);
    void ShowBubble(bool show, int diamonds);
    void ShowFree(bool show) { Switch("FreeMask", show); }
    void ShowOwned(bool owned) { Switch("Owned", owned); }
    void ShowGuide(bool show) { Switch("GuidePoint/ArrowImage", show); }
    void SetReputationExpUI(int exp);

    // In the showroom.
    void SetUnlock(bool locked) { Switch("LockIcon", locked); }
    void SetRedPoint(bool show) { Switch("RedPoint", show); }
    void ShowDecoCoinInfo(bool show, int cost, bool affordable);

private:
    void Switch(std::string_view path, bool on) const;
    void Write(std::string_view path, std::string text) const;
    Routine PlayUnlock();

    Ref<Image> _icon;
    bool _isShowSpecialTag = false;
};

using UIExhibitionItem = UISelectableItem;
