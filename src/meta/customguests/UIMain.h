/*
 * Declares the window that lists custom guests in two tabs and previews the selected one. Cells
 * and guides call its public methods, while the current tab selects the list and the cells that
 * the private ones use. The cells of both tabs are kept, so switching back reuses them.
 */
#pragma once
#include <vector>

#include "engine/motion/Tween.h"
#include "meta/customguests/BiUtils.h"
#include "meta/customguests/Model.h"
#include "ui/window/UIWindow.h"

namespace Module::CustomGuest {

class GuestCell;

// The guests on offer and the player's own, in two tabs, beside a stage on which the chosen one moves.
class UIMain : public UIWindow {
public:
    static constexpr const char* Path = "CustomGuest/UIMain";

    static Ref<UIMain> Open();
    static Ref<UIMain> Get();

    // The hoped guest is selected if the new tab lists it, otherwise the first one is.
    void SwitchTab(TabClass tab, int hopedGuestId = 0);
    void Select(const Row<GuestCfg>& guest);
    void OnBuyGuestSuccess(int guestId, ItemData paid, Vec3 button);

    Ref<Node> GuideGetCurrencyTransform() const;
    Ref<Node> GuideGetMyGuestTab() const;
    Ref<Node> GuideGetAppliedFirstGuest() const;

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    std::vector<std::string> TaskCheckNameList() const override { return {Model::CheckCustomGuestGuide}; }

    bool ShowsOffers() const { return _tab == TabClass::VerticalDrawingTab; }
    // Follows _tab, so the reference must not be kept across a switch.
    std::vector<Ref<GuestCell>>& Cells() { return ShowsOffers() ? _cards : _heads; }
    std::vector<Row<GuestCfg>> ListedGuests() const;
    void RefreshContent(int hopedGuestId);
    void AddCell(Node& list);
    void RefreshPreviewStage();
    void RefreshPreviewBtn();
    void ToggleEquipped();
    void UpdateCurrency(float seconds);
    Routine ShowPurchase(int guestId, ItemData paid, Vec2 button);

    // None equals neither tab, so the first SwitchTab always fills the window.
    TabClass _tab = TabClass::None;
    std::vector<Ref<GuestCell>> _cards, _heads;
    Row<GuestCfg> _selected;
    Ref<Node> _left, _switch, _stage, _material;
    RoutineHandle _purchase;
    Tween _counting;
    // What the label reads, which lags behind the wallet while _counting runs.
    int _shownCount = 0;
};

}  // namespace Module::CustomGuest
