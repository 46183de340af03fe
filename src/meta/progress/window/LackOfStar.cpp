#include "meta/progress/window/LackOfStar.h"

#include "config/core/HotelConst.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/levelui/CupTerms.h"
#include "player/HotelUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UINameConst.h"

WINDOW_CLASS_AT(UILackOfStarController, UINameConst::UILackOfStar)
WINDOW_CLASS_AT(UILackOfStarHelpController, UINameConst::UILackOfStarHelp)

static void ShowCupCoin(Image& image) {
    image.SetSprite(HotelUtils::GetCommonSprite(HotelConst::ChallengeCupCoinImageName));
}

void UILackOfStarController::PrivateAwake() {
    OnClick("Root/BGGroup/CloseButton", {this, [this] {
                                             PlayCancelSound();
                                             Dismiss();
                                         }});
    if (!CupTerms::IsCupMap()) return;
    ShowCupCoin(*GetItem<Image>("Root/MiddleGroup/MiddleImageBG/Star"));
    SetTerm(*GetItem<Label>("Root/Title"), "UI_LackOfChallengeToken_title");
    SetTerm(*GetItem<Label>("Root/MiddleGroup/DesText"), "UI_LackOfChallengeToken_desc");
}

void UILackOfStarController::OnOpenWindow(const Args& args) {
    BindClick("Root/PlayButton", args.Get<ClickAction>(0, {this, &UILackOfStarController::DefaultCloseEvent}));
    Appear();
}

void UILackOfStarController::DefaultCloseEvent() {
    CloseWindowWithinUIMgr();
    LevelObjWindow::TryOpen(UIWindowType::PopupTip);
}

void UILackOfStarHelpController::PrivateAwake() {
    BindClick("Root", {this, [this](Node&) { DismissNow(); }});
    if (!CupTerms::IsCupMap()) return;
    ShowCupCoin(*GetItem<Image>("Root/RGroup/Image"));
    ShowCupCoin(*GetItem<Image>("Root/RGroup/Image/DescriptionImage"));
    SetTerm(*GetItem<Label>("Root/RGroup/DescriptionText"), "UI_LackOfChallengeTokenHelp_token");
}

void UILackOfStarHelpController::OnOpenWindow(const Args&) { Appear(); }
