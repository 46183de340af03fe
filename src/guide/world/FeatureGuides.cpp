// The guides to what can be reached from home: journal, outfits, account, name, and the map of the world.
#include "engine/motion/Tween.h"
#include "guide/world/GuideSteps.h"
#include "level/ClientMgr.h"
#include "meta/fashion/HotelFashionController.h"
#include "meta/fashion/HotelFashionItem.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/journal/JournalController.h"
#include "meta/progress/window/WorldPlanes.h"
#include "meta/worldmap/WorldMapChapter.h"
#include "meta/worldmap/WorldMapController.h"
#include "net/account/AppleLoginManager.h"
#include "player/analytics/ZovuzAD.h"
#include "player/progress/HotelReputationModel.h"
#include "services/profile/window/UIUserProfileController.h"
#include "ui/window/UIManager.h"

namespace {

using HomeScreen = UIMainGroupController;

// --- The journal ----------------------------------------------------------------------------------------------------

Ref<JournalController> OpenJournal() {
    return UIManager::Instance().GetOpenedWindowByPath<JournalController>(UINameConst::JournalUI);
}

bool HasFirstStar() {
    constexpr int FirstMap = ClientMgr::FirstMapId;
    return ClientMgr::Instance().CurMapId() == FirstMap && HotelReputationModel::Instance().GetCurLv(FirstMap) == 1;
}

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::ReputationUnlock,
    .Accepts = &HasFirstStar,
    .Steps = {Tip(6301),
              Press(6302, AtHome(&HomeScreen::ReputationTrans))
                  .Prepares([] {  // the window of the new star, which has just closed, may have had them slide out
                      if (HomeScreen::Instance()->IsUIOut()) HomeScreen::TryAnimShow();
                  })
                  .Does([] { HomeScreen::Instance()->ClickOnReputation(); })
                  .After(0.5f)
                  .WaitsForWindow(),
              Highlight(6303, In(&OpenJournal, &JournalController::GetStarRatingTrans)).Radius(0.75f).Shifted({0, -10}),
              Highlight(6304, In(&OpenJournal, &JournalController::GetCommentTrans)).Radius(0.6f),
              Tip(6305).SpeaksOf(In(&OpenJournal, &JournalController::GetReputationTrans))},
}};

// --- Outfits --------------------------------------------------------------------------------------------------------

Ref<HotelFashionController> OpenWardrobe() {
    return UIManager::Instance().GetOpenedWindowByPath<HotelFashionController>(UINameConst::UIFashion);
}

// The outfit that the guide has the player try on.
struct TriedOutfit : Singleton<TriedOutfit> {
    Ref<HotelFashionItem> Card;
};

void RollToOutfit(int id) {
    constexpr float Seconds = 0.2f;
    Ref<HotelFashionController> wardrobe = OpenWardrobe();
    Tween::Call(Seconds, {wardrobe.Get(), [=] { wardrobe->ListRollToItem(id); }}, true);
}

Ref<Node> OutfitToHave(HotelFashionController& wardrobe) {
    int id = 0;
    Ref<Node> card = wardrobe.GetFashionListRectTransform(id);
    ZovuzAD::SendGameEvent("GAME_EVENT_FTE_FASHION");
    RollToOutfit(id);
    return card;
}

Ref<Node> OutfitToTry(HotelFashionController& wardrobe) {
    Ref<HotelFashionItem> card = TriedOutfit::Instance().Card = wardrobe.GetFirstFashionCanTry();
    if (!card) return nullptr;
    RollToOutfit(card->GetCfg()->Id);
    return card->Host();
}

void TryOutfitOn() {
    if (auto card = TriedOutfit::Instance().Card) card->OnClickTrial();
}

Ref<Node> WearerOfOutfit(HotelFashionController& wardrobe) {
    Ref<HotelFashionItem> card = TriedOutfit::Instance().Card;
    return card ? wardrobe.GetFashion(EmployeeType(card->GetCfg()->CanEquip)) : nullptr;
}

bool ShowsWardrobeButton() { return HomeScreen::Instance() && HomeScreen::Instance()->FashionTrans()->IsActive(); }

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::OpenFashion,
    .Accepts = &ShowsWardrobeButton,
    .Steps = {Tip(9806).NotForced(), Press(9807, AtHome(&HomeScreen::FashionTrans))
                                         .Does([] { HomeScreen::Instance()->ClickOnFashion(); })
                                         .WithoutArrow()
                                         .Radius(0.7f)
                                         .After(0.5f)},
}};

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::FirstIntoFashion,
    .Steps = {Highlight(9808, In(&OpenWardrobe, &OutfitToHave)).Radius(0.7f).After(0.5f).NotForced(),
              Press(9809, In(&OpenWardrobe, &OutfitToTry)).Radius(0.7f).Does(&TryOutfitOn).After(0.5f),
              Highlight(9810, In(&OpenWardrobe, &WearerOfOutfit)).Radius(2).Shifted({0, 300}).After(0.5f).NotForced(),
              Tip(9811)
                  .Needs([] { return bool(OpenWardrobe()); })
                  .Prepares([] { OpenWardrobe()->ListRollToTop(); })
                  .After(0.5f)
                  .NotForced()},
}};

// --- The account, and the player's name -----------------------------------------------------------------------------

bool IsUnbound() {
    const auto& account = Ferrunkit::Account::AccountManager::Instance();
    return !account.HasBindFacebook() && !account.HasBindApple();
}

void OpenProfile() { UIUserProfileController::Open(UIWindowType::PopupTip, UIUserProfileController::FromGuide); }

Ref<Node> SignInButton() {
    bool hasOwn = Ferrunkit::Account::AppleLoginManager::Instance().IsCurrentPlatformSupported();
    return In(UINameConst::Settings, hasOwn ? "AppleButton" : "FBButton")();
}

GuideStep OpenMenu(int tip) {
    return Press(tip, AtHome(&HomeScreen::IntegrationBtn))
        .Does([] { HomeScreen::Instance()->ClickOnIntegrationButton(); })
        .Radius(0.7f)
        .FromLeft()
        .HandShifted({-0.23f, -0.5f});
}

GuideStep OpenSettings(int tip) {
    return Press(tip, AtHome(&HomeScreen::SettingBtn))
        .Does([] { HomeScreen::Instance()->OnClickSetting(); })
        .Radius(0.7f)
        .FromLeft()
        .HandShifted({-0.2f, -0.5f})
        .After(0.5f)
        .WaitsForWindow();
}

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::BindAccount,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 11014,
    .Accepts = &IsUnbound,
    .Steps = {Tip(1301), OpenMenu(GuideStep::Silent), OpenSettings(1302), Press(1303, &SignInButton)},
}};
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::UserProfileGuide,
    .Steps = {OpenMenu(1705).After(0.5f), OpenSettings(1706),
              Press(1707, In(UINameConst::Settings, "HeadIconButton")).WaitsForWindow(), Tip(1708),
              Press(1709, In(&UIUserProfileController::Get, &UIUserProfileController::ChangeNameTrans)).Radius(0.7f)},
}};
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::SpeedRaceChangeNameGuide,
    .Steps = {Tip(990901), Tip(990902), Tip(990903).Does(&OpenProfile)},
}};

// --- Travelling -----------------------------------------------------------------------------------------------------

Ref<NextWorldController> PlaneToNextWorld() {
    auto window = WorldMapController::Opened();
    return window && window->Map() ? window->Map()->NextWorld() : nullptr;
}

Ref<Node> PlaneNode() { return PlaneToNextWorld() ? &PlaneToNextWorld()->Host() : nullptr; }

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldUnlockGuide,
    .Steps = {Tip(101001), Tip(101002), Press(101003, &PlaneNode).Does([] { PlaneToNextWorld()->PlaneClicked(); })},
}};
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::FirstIntoMap4,
    .Condition = GuideWhen::ArrivedLevel,
    .Value = 14001,
    .Steps = {Tip(4001), Tip(4002), Tip(4003), Tip(4004), Tip(4005), Tip(4006), Tip(4007)},
}};

}  // namespace
