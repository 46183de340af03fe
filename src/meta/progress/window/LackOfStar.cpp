/*
 * Fills the two windows about missing stars, choosing pictures and words for stars or for cup
 * coins at each opening by asking CupTerms::IsCupMap. The first window leads on through its Play
 * button, with an action from the caller or, by default, to the level window. The second only
 * explains and goes away at a tap on its root.
 */
#include "meta/progress/window/LackOfStar.h"

#include "config/core/HotelConst.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/levelui/CupTerms.h"
#include "player/HotelUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(UILackOfStarController, UINameConst::UILackOfStar)
WINDOW_CLASS_AT(UILackOfStarHelpController, UINameConst::UILackOfStarHelp)

// The windows are kept after they close, so the picture and words that they had for the other kind of map go.
static void ShowToken(Image& image) {
    image.SetSprite(
        HotelUtils::GetCommonSprite(CupTerms::IsCupMap() ? HotelConst::ChallengeCupCoinImageName : "icon_star"));
}

static void ShowTerm(Label& label, const char* ofStars, const char* ofCupCoins) {
    SetTerm(label, CupTerms::IsCupMap() ? ofCupCoins : ofStars);
}

void UILackOfStarController::PrivateAwake() {
    auto close = [this] {
        PlayCancelSound();
        Dismiss();
    };
    OnClick("Root/BGGroup/CloseButton", {this, close});
}

void UILackOfStarController::OnOpenWindow(const Args& args) {
    ShowToken(*GetItem<Image>("Root/MiddleGroup/MiddleImageBG/Star"));
    ShowTerm(*GetItem<Label>("Root/Title"), "UI_LackOfStar_title", "UI_LackOfChallengeToken_title");
    ShowTerm(*GetItem<Label>("Root/MiddleGroup/DesText"), "UI_LackOfStar_desc", "UI_LackOfChallengeToken_desc");
    // Bound at each opening and not in PrivateAwake, because the action comes with the arguments
    // and can differ from one opening to the next.
    BindClick("Root/PlayButton", args.Get<ClickAction>(0, {this, &UILackOfStarController::DefaultCloseEvent}));
    Appear();
}

void UILackOfStarController::DefaultCloseEvent() {
    // The default action closes this window before it opens the level window. An action from the
    // caller replaces the whole method, the closing included.
    CloseWindowWithinUIMgr();
    LevelObjWindow::TryOpen(UIWindowType::PopupTip);
}

void UILackOfStarHelpController::PrivateAwake() {
    BindClick("Root", {this, [this](Node&) { DismissNow(); }});
}

void UILackOfStarHelpController::OnOpenWindow(const Args&) {
    ShowToken(*GetItem<Image>("Root/RGroup/Image"));
    // The token appears twice in this window, and both images have to change together.
    ShowToken(*GetItem<Image>("Root/RGroup/Image/DescriptionImage"));
    ShowTerm(*GetItem<Label>("Root/RGroup/DescriptionText"), "UI_LackOfStarHelp_star",
             "UI_LackOfChallengeTokenHelp_token");
    Appear();
}
