/*
 * Runs the profile window, the window for a new nickname and the one that tells of the unlock, and
 * puts the player's head on the home screen. In the profile window a tap only changes the Chosen
 * of a page, which the previews and cells show; the model learns of it in OnSave. Each tap and
 * save ends in ShowChoice, which redraws both pages and compares Chosen with the model to offer
 * either the confirm button or the hint. A changed name comes back to the profile window through
 * the ChangeNickName event.
 */
#include "services/profile/window/UIUserProfileController.h"

#include <algorithm>

#include "app/buses/EventEnum.h"
#include "app/util/MaskWord.h"
#include "engine/content/Template.h"
#include "engine/data/Utf.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/present/tips/TipBox.h"
#include "player/analytics/ZovuzAD.h"
#include "player/flights/EffectManager.h"
#include "save/Save.h"
#include "services/profile/UserProfileModel.h"
#include "services/profile/heads/PlayerName.h"
#include "ui/common/CommonUtils.h"
#include "ui/lists/ScrollList.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS_AT(UIUserProfileController, UIUserProfileController::Path)
WINDOW_CLASS_AT(UIChangeNameController, UIChangeNameController::Path)
WINDOW_CLASS_AT(UIProfileUnlockController, UIProfileUnlockController::Path)

using Tamberlo::RedPointCenter;

static constexpr LookKind LookKinds[] = {LookKind::Portrait, LookKind::Frame};
static constexpr const char* ProfileTopic = "personal_information";  // for analytics

static UserProfileModel& Profile() { return UserProfileModel::Instance(); }

// --- The head on the home screen ------------------------------------------------------------------------------------

static void OnClickOwnHead() {
    PlayClickSound();
    ZovuzAD::SendGameEvent("GAME_EVENT_ICON_CLICK", "avatar", std::to_string(Profile().GetCurPortraitId()),
                           std::to_string(Profile().GetCurFrameId()));
    UIUserProfileController::Open(UIWindowType::PopupTip, UIUserProfileController::FromHome);
}

static void DressOwnHead(Node& button) {
    button.Get<Image>("HeadImage")->SetSprite(Profile().GetCurPortraitSprite());
    button.Get<Image>("FrameImage")->SetSprite(Profile().GetCurFrameSprite());
}

static const Registered<HomeButton> NAMELESS{
    {HomeSlot::Head, [] { return Profile().IsProfileUnlocked(); }, &OnClickOwnHead, &DressOwnHead}};

// --- The profile ----------------------------------------------------------------------------------------------------

static std::string DescribeCollection() {
    using enum LookKind;
    // The outer braces are added outside the pattern, because within it braces mark the places for
    // values.
    return "{" +
           Format("total_head:{0},unlock_head:{1},total_frame:{2},unlock_frame:{3}", ProfileLook::All(Portrait).size(),
                  Profile().UnlockedCount(Portrait), ProfileLook::All(Frame).size(), Profile().UnlockedCount(Frame)) +
           "}";
}

Ref<UIUserProfileController> UIUserProfileController::Open(UIWindowType type, int openFrom) {
    // Opened from anywhere else, the window sends no such event.
    if (openFrom == FromHome || openFrom == FromSettings) {
        ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_SHOW", ProfileTopic, openFrom == FromHome ? "mainui" : "site",
                               DescribeCollection());
    }
    return UIManager::Instance().OpenWindow<UIUserProfileController>(Path, type);
}

Ref<UIUserProfileController> UIUserProfileController::Get() {
    return UIManager::Instance().GetUIWindow<UIUserProfileController>(Path);
}

void UIUserProfileController::PrivateAwake() {
    MakePage(LookKind::Portrait, "Head");
    MakePage(LookKind::Frame, "Frame");
    OnClick("Root/ChangeName/ChangeNameBtn", {this, &UIUserProfileController::ClickOnChangeName});
    OnClick("Root/BottomGroup/Confirm", {this, &UIUserProfileController::OnSave});
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayClickSound();
        Dismiss();
    });
}

// The name is part of several paths: "Head" leads to HeadImage, HeadButton, HeadScrollView and the
// template ending in HeadItem. The nodes of both pages have to be named alike for this to work.
void UIUserProfileController::MakePage(LookKind kind, const std::string& name) {
    constexpr int CellsPerLine = 4;
    Page& page = PageOf(kind);
    page.Preview = GetItem<Image>("Root/HeadRoot/" + name + "Image");
    page.Tab = OnClick("Root/BottomGroup/" + name + "Button/UnSelect", [=, this] {
        PlayClickSound();
        ShowPage(kind);
    });

    ScrollList& grid = FindObj("Root/" + name + "ScrollView")->GetOrAdd<ScrollList>();
    grid.arrangement = ScrollList::Arrangement::Vertical;
    grid.rowSpace = grid.columuSpace = 10;
    grid.marginTop = 30;
    grid.marginLeft = 32;
    // The page is held by reference, so a cell is always drawn from the current Looks. The index
    // fits because OnOpenWindow gives the grid as many children as there are looks.
    grid.onItemRender = [this, &page](int index, Node& cell) { ShowCell(page.Looks[size_t(index)], cell); };
    grid.SetItem(*UIRoot::LoadTemplet("TarvikUI/PersonalInformation/PersonalInformation" + name + "Item"));
    grid.SetMaxPerLine(CellsPerLine);
    page.Grid = grid;
}

void UIUserProfileController::AddEventListener() {
    AddEvent(EventEnum::ChangeNickName, {this, &UIUserProfileController::ShowName});
}

void UIUserProfileController::OnOpenWindow(const Args&) {
    auto place = [](const ProfileLook& look) {
        // False sorts before true, so unlocked looks come first and SortOrder counts only within
        // each group: an unlocked look with 9 stands before a locked one with 1. The sort is
        // stable, so equal ones keep the table's order.
        return std::pair(!Profile().IsUnlocked(look.Kind, look.Id), look.SortOrder);
    };
    for (LookKind kind : LookKinds) {
        Page& page = PageOf(kind);
        // Starts from what the player wears, so a choice that wasn't confirmed last time is
        // forgotten.
        page.Chosen = Profile().Current(kind);
        page.Looks = ProfileLook::All(kind);
        std::ranges::stable_sort(page.Looks, {}, place);
        page.Grid->SetChildCount(int(page.Looks.size()));
    }
    ShowName();
    ShowPage(LookKind::Portrait);
    ShowChoice();
    Appear([] { HotelWorldGuideManager::Instance().CheckContinue(); });
}

// All that the player has counts as seen.
void UIUserProfileController::OnCloseWindow(bool) {
    for (const Page& page : _pages) {
        for (const ProfileLook& look : page.Looks) {
            // Locked looks are passed over; only what the player has loses its red point here.
            if (!Profile().IsUnlocked(look.Kind, look.Id)) continue;
            RedPointCenter::Instance().Set(ProfileLook::RedPointKey(look.Kind, look.Id), 0);
        }
    }
}

void UIUserProfileController::ShowPage(LookKind shown) {
    for (LookKind kind : LookKinds) {
        PageOf(kind).Grid->Host().SetActive(kind == shown);
        // The tab is the button's unselected state, so it is hidden for the page that is open and
        // can be tapped only for the other.
        PageOf(kind).Tab->SetActive(kind != shown);
    }
    // Unlocked out of all in the table, such as 12/40, for the open page only.
    FindObj("Root/Collected")
        ->Get<Label>()
        ->SetText(Format("{0}/{1}", Profile().UnlockedCount(shown), PageOf(shown).Looks.size()));
}

void UIUserProfileController::ShowCell(const ProfileLook& look, Node& cell) {
    // Chosen is the pick in this window, which may differ from the saved one until OnSave.
    bool isLocked = !Profile().IsUnlocked(look.Kind, look.Id), isChosen = look.Id == PageOf(look.Kind).Chosen;
    bool isNew = RedPointCenter::Instance().Get(ProfileLook::RedPointKey(look.Kind, look.Id)) > 0;
    cell.Get<Image>("Icon")->SetSprite(UserProfileModel::GetSprite(look.Kind, look.Id));
    cell.Find("Lock")->SetActive(isLocked);
    cell.Find("Use")->SetActive(isChosen);
    cell.Find("NewGet")->SetActive(isNew && !isChosen);
    // A cell with a Head node shows the chosen portrait in it, so that a frame can be judged
    // around it. This is why a new portrait has to redraw the frames as well.
    if (auto wearer = cell.Find("Head")) {
        wearer->Get<Image>()->SetSprite(UserProfileModel::GetPortraitSprite(PageOf(LookKind::Portrait).Chosen));
    }
    // The click keeps its own copy of the look, so it doesn't depend on the list, which is filled
    // anew at each opening.
    BindClick(cell, {this, [=, this](Node& clicked) { OnCell(look, clicked); }}, false);
}

void UIUserProfileController::ShowChoice() {
    bool isChanged = false;
    for (LookKind kind : LookKinds) {
        Page& page = PageOf(kind);
        page.Preview->SetSprite(UserProfileModel::GetSprite(kind, page.Chosen));
        // Both grids are redrawn whichever page was tapped: marks of use move, and other cells may
        // show the chosen portrait.
        page.Grid->RefreshViewItem();
        // One differing page is enough to offer the confirm button.
        isChanged |= page.Chosen != Profile().Current(kind);
    }
    FindObj("Root/BottomGroup/Confirm")->SetActive(isChanged);
    FindObj("Root/Hint")->SetActive(!isChanged);
}

void UIUserProfileController::ShowName() {
    PlayerName::Show(*GetItem<Label>("Root/ChangeName/InputField/Text"), Profile().GetNickName());
}

void UIUserProfileController::OnCell(const ProfileLook& look, Node& cell) {
    constexpr int TipRise = 40;
    PlayClickSound();
    // A tap counts as seen, on a locked look too. It is cleared before ShowChoice, so the redrawn
    // cell no longer has its mark of something new.
    RedPointCenter::Instance().Set(ProfileLook::RedPointKey(look.Kind, look.Id), 0);
    if (Profile().IsUnlocked(look.Kind, look.Id)) {
        // Only an unlocked look can become the choice, which matters because Choose doesn't check
        // it. A locked one tells how to earn it, if there is anything to tell.
        PageOf(look.Kind).Chosen = look.Id;
    } else if (std::string tip = look.HowToEarn(); !tip.empty()) {
        TipBoxController::ShowTip(tip, cell.Find("Icon"), 0, TipRise);
    }
    ShowChoice();
}

void UIUserProfileController::OnSave() {
    PlayClickSound();
    for (LookKind kind : LookKinds) {
        int chosen = PageOf(kind).Chosen;
        // A page left as it was sends neither a change event nor analytics.
        if (chosen == Profile().Current(kind)) continue;
        Profile().Choose(kind, chosen);
        bool isPortrait = kind == LookKind::Portrait;
        std::string id = std::to_string(chosen);
        if (isPortrait) ZovuzAD::SendGameEvent("GAME_EVENT_PORTRAIT_CHOOSE", id);
        ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_CLICK", ProfileTopic, isPortrait ? "avatar" : "avatarframe", id);
    }
    CommonUtils::TweenBuyBoost(*FindObj("Root/HeadRoot"));
    // Chosen and the model agree now, so this hides the confirm button and brings back the hint.
    ShowChoice();
}

void UIUserProfileController::ClickOnChangeName() {
    PlayClickSound();
    UIChangeNameController::Open(WindowType);
}

// --- The name -------------------------------------------------------------------------------------------------------

Ref<UIChangeNameController> UIChangeNameController::Open(UIWindowType type) {
    return UIManager::Instance().OpenWindow<UIChangeNameController>(Path, type);
}

void UIChangeNameController::PrivateAwake() {
    _field = GetItem<InputField>("Root/ChangeName/InputField");
    _field->Finished.Add({this, [this](auto&) {
                              // The end of typing alone doesn't confirm the name; Enter has to be
                              // down as well.
                              if (Input::Instance().KeyDown(Key::Enter)) OnConfirm();
                          }});
    OnClick("Root/BottomGroup/ConfirmButton", {this, &UIChangeNameController::OnConfirm});
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayClickSound();
        Dismiss();
    });
}

void UIChangeNameController::OnOpenWindow(const Args&) {
    _field->SetText(Profile().GetNickName());
    Appear();
    Input::Instance().Select(_field->Host());  // so that one can type at once
}

// The checks go from cheap exits to refusals. A name with nothing visible is refused first, and an
// unchanged one just closes the window, both without analytics. The masked words and the length
// are then both worked out before the event is sent, so that it also reports names that are
// refused right after.
void UIChangeNameController::OnConfirm() {
    constexpr size_t MostBytes = 15, MostUnits = 12;
    PlayClickSound();
    std::string name = _field->Text();
    if (!PlayerName::IsSeen(name)) return Refuse("UI_Pet_InvalidName");
    if (name == Profile().GetNickName()) return Dismiss();

    bool isDecent = Ferrunkit::MaskWord::Check(name);
    // Both limits have to hold. Thirteen Latin letters are 13 bytes but too many units; six
    // Chinese characters are only 6 units but 18 bytes in UTF-8, while five make 15 and pass.
    bool isShort = name.size() <= MostBytes && ToUtf16(name).size() <= MostUnits;
    ZovuzAD::SendGameEvent("GAME_EVENT_PROFILE_NAME_CHANGE", name, isDecent && isShort ? "True" : "False");
    if (!isDecent) return Refuse("UI_Pet_Name_003");
    if (!isShort) return Refuse("UI_Pet_InvalidName");

    // Set before SetNickName, whose event goes out at once, so that listeners find the flag in
    // place.
    Save::Hotel().GameProfileData.SetNickSuccess = true;
    Profile().SetNickName(name);
    ZovuzAD::SendGameEvent("GAME_EVENT_MAINUI_CLICK", ProfileTopic, "nickname", name);
    Dismiss();
}

void UIChangeNameController::Refuse(const char* tip) {
    TipBoxController::ShowTip(Localized(tip), _field->Host());
    // Puts the player back into the field, so the name can be corrected without another tap.
    Input::Instance().Select(_field->Host());
}

// --- The unlock -----------------------------------------------------------------------------------------------------

Ref<UIProfileUnlockController> UIProfileUnlockController::Open(UIWindowType type) {
    return UIManager::Instance().OpenWindow<UIProfileUnlockController>(Path, type);
}

// Shows the badge for 2 seconds, lets a copy fly to the home menu for 0.8 and closes the window.
// Without a home screen the flight is left out and the window closes after the 2 seconds.
Routine UIProfileUnlockController::Play() {
    constexpr float Stay = 2, Flight = 0.8f, LandingScale = 0.3f, BelowMenu = 0.5f;
    CommonUtils::OpenGlobalMask();
    // Tied to the routine's scope, so the mask opened above is closed again when the routine ends.
    Hold mask(&CommonUtils::CloseGlobalMask);
    co_await Seconds(Stay);
    if (auto home = UIMainGroupController::Instance()) {
        Vec2 menu = home->IntegrationBtn()->Position().Flat() - Vec2(0, BelowMenu);
        auto copy = EffectManager::Instance().FlyObject(_badge, nullptr, _badge->Position().Flat(), menu, Flight);
        // Runs alongside the flight for the same time, so the copy reaches its small size just as
        // it lands.
        if (copy) Tween::Scale(copy->Host(), LandingScale, Flight);
        // Hidden only after FlyObject has taken it as the model for the copy, so the badge itself
        // seems to fly off.
        _badge->SetActive(false);
        co_await Seconds(Flight);
    }
    CloseWindowWithinUIMgr(true);
}
