/*
 * Drives the marks of one style cell by switching named child nodes on and off and writing their
 * labels. The owner builds it around an existing node and then calls the Show and Set methods,
 * which work through Switch and Write. They are mostly independent, but ShowBadge leaves
 * _isShowSpecialTag behind for SetSelected, so the badge has to be set before the selection.
 */
#include "meta/decoration/panel/UISelectableItem.h"

#include "engine/motion/Animator.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/progress/HotelReputationModel.h"
#include "player/wallet/UserData.h"
#include "ui/common/ExtendMethods.h"
#include "ui/texts/LocalizationManager.h"

UISelectableItem::UISelectableItem(Ref<Node> cell, std::string_view iconPath, Action onTap)
    : UIScenodeWrapper(cell), _icon(GetItem<Image>(iconPath)) {
    // Both icon variants start hidden; SetIcon later shows the one named by iconPath, and only
    // when it gets a picture.
    for (const char* part : {"IconTesture", "IconTestureNew", "WithPriceTag/SelectedImageBase"}) Switch(part, false);
    ShowGuide(false);
    SetSelected(false);
    BindButton("", std::move(onTap));
}

void UISelectableItem::Switch(std::string_view path, bool on) const {
    // A part the template lacks is passed over, so one class can serve cells with different marks.
    if (auto part = Scenode()->Find(path)) part->SetActive(on);
}

void UISelectableItem::Write(std::string_view path, std::string text) const {
    GetItem<Label>(path)->SetText(std::move(text));
}

void UISelectableItem::SetIcon(SpritePtr icon) {
    // The picture is tested here because the next line moves it away.
    _icon->Host().SetActive(bool(icon));
    _icon->SetSprite(std::move(icon));
}

void UISelectableItem::SetSelected(bool selected) {
    Switch("SelectedBase", selected);
    // The extra frame is for advert and magic wand cells only, as last set by ShowBadge.
    Switch("SelectedBaseAds", selected && _isShowSpecialTag);
}

void UISelectableItem::updateStatus(bool newTag) {
    if (newTag) Scenode()->StartRoutine(PlayUnlock());
}

Routine UISelectableItem::PlayUnlock() {
    Ref<Animator> animator = TryGetItem<Animator>();
    co_await Seconds(0.3f);
    ExtendMethods::Play(animator, "FurnitureItem_unlock_animate");
}

void UISelectableItem::ShowBadge(bool showAds, bool showMagicWand, bool wandAffordable, int wandCount) {
    _isShowSpecialTag = showAds || showMagicWand;
    Switch("AdsMask", showAds);
    Switch("MagicMask", showMagicWand);
    Switch("MagicMask/CountWhite", wandAffordable);
    // Exactly one of the two counts is visible, and only that one is written below: 3 gives X3.
    Switch("MagicMask/CountRed", !wandAffordable);
    Write("MagicMask/LockIcon/StarMagic/Num", std::to_string(wandCount));
    Write(wandAffordable ? "MagicMask/CountWhite" : "MagicMask/CountRed", Format("X{0}", wandCount));

    MethodInjector& hooks = MethodInjector::I();
    Switch("ReputationBag/Num", hooks.ExShouldShowSelectBagNum(true));
    hooks.ExChangeReputationBadge(nullptr, *GetItem<Image>("ReputationBag/Icon"));
}

void UISelectableItem::ShowDiamondInfo(bool show, int cost) {
    Switch("DiamondMask", show);
    Write("DiamondMask/Text", Localized("&key.UI_Decoration_Diamonds", cost));
}

void UISelectableItem::ShowCoinInfo(bool show, int resourceId, int cost) {
    Switch("CoinMask", show);
    // A hidden mark keeps its old icon and text, as both are set anew whenever it is shown.
    if (!show) return;
    GetItem<Image>("CoinMask/Icon")->SetSprite(Gameplay::UserData::GetPriceIcon(resourceId));
    Write("CoinMask/Text", std::to_string(cost));
}

void UISelectableItem::ShowBubble(bool show, int diamonds) {
    Switch("FurnitureBubbble", show);
    Write("FurnitureBubbble/diamond/Text", std::to_string(diamonds));
}

void UISelectableItem::SetReputationExpUI(int exp) {
    auto isUnlocked = [] { return HotelReputationModel::Instance().IsUnlockReputation(); };
    // Needs both the hook's consent and a positive amount. The hook gets the unlock test as a
    // function, so it decides whether to ask.
    Switch("ReputationBag", MethodInjector::I().ExCanShowSelectUIRepBadge(isUnlocked) && exp > 0);
    Write("ReputationBag/Num", std::to_string(exp));
}

void UISelectableItem::ShowDecoCoinInfo(bool show, int cost, bool affordable) {
    Switch("DecoCoinBg", show);
    Write("DecoCoinBg/Num", std::to_string(cost));
    // A cost within reach uses the default colour, so a label that was red turns back.
    GetItem<Label>("DecoCoinBg/Num")->SetColor(affordable ? Color() : Color::Hex(0xff0200));
}
