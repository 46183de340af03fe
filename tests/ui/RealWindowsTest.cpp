/*
 * Runs the game with its real windows and checks what must not be left over: a held mask, an old
 * title, a listener, a running count or a flight. Most cases start a TestGame, do something
 * through the interface or a manager, let time pass and look at the result. The others make the
 * few nodes they need, or ask the platform bridge for pages.
 */
#include "TestGame.h"
#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "level/ClientMgr.h"
#include "meta/present/numbers/UINumberText.h"
#include "player/flights/EffectManager.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"
#include "ui/redpoints/RedPointController.h"
#include "ui/widgets/UIProgress.h"

TEST_CASE("the input mask takes all clicks until its last holder lets go") {
    TestGame game;
    UIMask::Enable(true);
    UIMask::Enable(true);
    UIMask::Enable(false);
    // Two holders have come and one has gone, so the mask must count them and still block the
    // click.
    CHECK_FALSE(game.TryClick("IntegrationButton", 1));
    UIMask::Enable(false);
    CHECK(game.TryClick("IntegrationButton", 1));
}

TEST_CASE("a question without a title doesn't keep that of the one before") {
    TestGame game;
    CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_quit_game_tips_text"});
    // The dialog's own title is read first, as the measure for the question that comes without
    // one.
    std::string own = game.Text("Notice/Root/Title");
    NoticeUIData first{.DescString = "UI_quit_game_tips_text"};
    first.TitleString = "First";
    first.OKCallback = [] { CommonUtils::OpenCommonConfirmWindow({.DescString = "UI_quit_game_tips_text"}); };
    CommonUtils::OpenCommonConfirmWindow(first);
    CHECK(game.Text("Notice/Root/Title") == "First");
    game.Click("YesButton");
    CHECK(game.Text("Notice/Root/Title") == own);
}

TEST_CASE("the simple waiting window gives up after ten seconds, and is gone then") {
    TestGame game;
    Ref<UIWindow> window = UIManager::Instance().OpenWindow(UINameConst::UIWaiting);
    game.Run(9.9);
    CHECK(window);
    game.Run(0.2);
    CHECK_FALSE(window);
}

TEST_CASE("a window with an OnDestroy of its own stops listening when it is gone") {
    struct Forgetful : UIWindow {
        using UIWindow::AddEvent;
        void PrivateAwake() override {}
        // This empty override keeps UIWindow's own OnDestroy from running, so the listener must be
        // removed in some other way.
        void OnDestroy() override {}
    };
    TestGame game;
    int heard = 0;
    auto window = UIManager::Instance().OpenWindow<Forgetful>("HotelUI/UIMask", UIWindowType::PopupTip);
    window->AddEvent("Knock", [&](const BaseEvent&) { ++heard; });
    window->Host().Destroy();
    // The frames let the destruction take place before the event is sent.
    game.Frames(2);
    CommonEvent::DispatchEventImmediately("Knock");
    CHECK(heard == 0);
}

TEST_CASE("a count that ends at once and begins the next can still be stopped") {
    TestEngine engine;
    Node& panel = engine.Root("panel", true);
    panel.AddChild("Text").Add<Label>();
    panel.AddChild("Bar").Add<Slider>();
    UINumberText number(panel, "Text");
    UIProgress bar(panel, "Bar", "Text");
    bar.SetData(0, 100, "{0}");
    int ends = 0;
    // This count has no way to go and the bar's has no time, so both end within the call and their
    // callbacks start the count to 50. The later counts to 7 must stop those inner ones; otherwise
    // ends would be 2 after the run.
    number.AnimateTo(0, 1, [&] { number.AnimateTo(50, 1, [&] { ++ends; }); });
    bar.AnimateTo(10, 0, [&] { bar.AnimateTo(50, 1, [&] { ++ends; }); });
    number.AnimateTo(7, 0.1f);
    bar.AnimateTo(7, 0.1f);
    engine.Run(2);
    CHECK(ends == 0);
    CHECK(number.Current() == 7);
}

TEST_CASE("the copy of a badge shows its key's number on its own label") {
    TestGame game;
    auto cell = Template::Parse("<Badge redpoint='upgrade'><Text text='0'/></Badge>", "badge")->Make();
    // The badge is copied before its number is set, so the copy has to listen for the key itself
    // and write to its own label, which begins as 0.
    Node& copy = cell->CopyTo(*UIRoot::Instance().mRoot);
    game.Frames(2);
    Tamberlo::RedPointCenter::Instance().Set("upgrade", 0);
    game.Frames(3);
    CHECK_FALSE(copy.IsOn());
    Tamberlo::RedPointCenter::Instance().Set("upgrade", 3);
    game.Frames(3);
    CHECK(copy.IsOn());
    CHECK(copy.Get<Label>("Text")->Text() == "3");
}

TEST_CASE("reputation that flies unseen in a challenge cup leaves nothing behind") {
    TestGame game;
    ClientMgr::Instance().CurMapMode = eMapMode::ChallengeCup;
    auto flight = EffectManager::Instance().FlyRoomItemExp("UI/HotelEffects/vfx_Trail_Reputation_0", {1, 1},
                                                           UIRoot::Instance().mRoot, 0.5f);
    // The flight must exist even though it has no graphics, and then end by itself; its 0.5 s are
    // well over after two seconds.
    REQUIRE(flight);
    CHECK(flight->Host().GetAll<Graphic>(false).empty());
    game.Run(2);
    CHECK_FALSE(flight);
}

TEST_CASE("the privacy policy and the terms come with the game, and no other file opens as a page") {
    TestGame game;
    auto& settings = ConfigurationController::Instance();
    for (const std::string& link : {settings.PrivacyPolicyUrl, settings.TermsOfServiceUrl}) {
        std::string page = Ferrunkit::PlatformBridge::FindPage(link);
        REQUIRE(page.starts_with("file:///"));
        CHECK(std::filesystem::file_size(page.substr(7)) > 500);
    }
    // A way out of the folder, a full file address, an absolute path and an empty name each give
    // an empty page.
    for (const char* other : {"../icon.png", "file:///etc/passwd", "/etc/passwd", ""}) {
        CHECK(Ferrunkit::PlatformBridge::FindPage(other) == "");
    }
}
