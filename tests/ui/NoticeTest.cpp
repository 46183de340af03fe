/*
 * Opens dialogs, notices and the waiting spinner in a running game, taps their buttons by node
 * path, and checks what is shown, which callback runs and when the window is gone. Answers are
 * written into a string by the callbacks, so a missing or a repeated answer shows up in the
 * comparison. Time has to run between opening, tapping and checking, and a window reference that
 * turns false is the sign that its window has closed.
 */
#include "ui/notices/NoticeController.h"

#include "GameWindows.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/UIMsgBoxController.h"
#include "ui/window/WaitingManager.h"

TEST_CASE("the common dialog shows what it is given and takes one answer") {
    GameWindows game;
    std::string heard;
    NoticeUIData question{.DescString = "UI_quit_game_tips_text",
                          .OKCallback = [&] { heard += "yes "; },
                          .OKButtonText = "Leave",
                          .HasCancelButton = true,
                          .CancelCallback = [&] { heard += "no "; },
                          .IsLockSystemBack = true,
                          .Width = 800};
    // The window is looked up by its path after opening, which gives the tests a reference that
    // turns false once it has gone.
    auto open = [&](const NoticeUIData& data) {
        CommonUtils::OpenCommonConfirmWindow(data);
        return UIManager::Instance().GetOpenedWindowByPath(NoticeController::Path);
    };
    // The close button gives no answer, even though a cancel callback is set.
    struct {
        const char *Button, *Heard;
    } cases[] = {
        {"Root/ButtonGroup/YesButton", "yes "}, {"Root/ButtonGroup/NoButton", "no "}, {"Root/BGGroup/CloseButton", ""}};
    for (auto& [button, answer] : cases) {
        CAPTURE(button);
        auto window = open(question);
        CHECK(window->Host().Get<Label>("Root/MiddleGroup/Title")->Text().starts_with("Leave the hotel"));
        CHECK(window->Host().Get<Label>("Root/ButtonGroup/YesButton/Text")->Text() == "Leave");
        CHECK(window->Host().Find("Root")->Size().X == 800);
        game.Run(0.5);
        CHECK(NoticeController::IsLockSystemBack());
        Tap(game, window, button);
        // The second tap comes before any further time is run and must add nothing: "yes yes "
        // would fail the comparison below.
        Tap(game, window, button);
        game.Run(0.5);
        CHECK_FALSE(window);
        // The exchange also empties the string for the next button.
        CHECK(std::exchange(heard, "") == answer);
        CHECK_FALSE(NoticeController::IsLockSystemBack());
    }

    // One question leads to the next.
    NoticeUIData first{.OKCallback = [&] { open({.DescString = "Sure?", .HasCloseButton = false}); }};
    auto window = open(first);
    game.Run(0.5);
    Tap(game, window, "Root/ButtonGroup/YesButton");
    game.Run(0.5);
    // The second question was opened from within the answer to the first. The reference from
    // before the tap must still hold and show the new text, so the end of the first question may
    // not close the window under the second.
    REQUIRE(window);
    CHECK(window->Host().Get<Label>("Root/MiddleGroup/Title")->Text() == "Sure?");
    CHECK_FALSE(window->Host().Find("Root/BGGroup/CloseButton")->IsOn());
    CHECK_FALSE(window->Host().Find("Root/ButtonGroup/NoButton")->IsOn());
}

TEST_CASE("the waiting spinner appears after its delay and goes after its time") {
    GameWindows game;
    // It lasts 2 s and shows its image after 0.5 s; until then it counts as open, though nothing
    // is seen.
    WaitingManager::OpenWindow(2, 0.5f);
    auto spinner = UIRoot::Instance().mRoot->Find("Waiting/Image");
    game.Run(0.4);
    CHECK(WaitingManager::IsOpening());
    CHECK_FALSE(spinner->IsOn());
    game.Run(0.2);
    CHECK(spinner->IsOn());
    WaitingManager::OpenWindow(2);  // starts anew
    // The first call was made 2.5 s ago at the end of this run, longer than its 2 s, so the
    // spinner is still open only because the second call began the time again at 0.6 s.
    game.Run(1.9);
    CHECK(WaitingManager::IsOpening());
    game.Run(0.2);
    CHECK_FALSE(WaitingManager::IsOpening());
}

TEST_CASE("a feature's notice stands beside the common dialog, within the screen") {
    GameWindows game;
    CommonUtils::OpenCommonConfirmWindow({.DescString = "Leave?"});
    auto notice =
        UINotice::Open({.DescString = "Your room is ready.", .Width = 300, .Height = 900}, UIWindowType::PopupTip);
    CHECK(notice->Host().Get<Label>("Root/MiddleGroup/Title")->Text() == "Your room is ready.");
    // The width of 300 is raised to 500, and the height of 900 is cut to the 750 of the screen.
    CHECK(notice->Host().Find("Root")->Size() == Vec2(500, 750));
    CHECK(UIManager::Instance().IsWindowOpen(NoticeController::Path));
    notice = UINoticeDownload::Open({.DescString = "Load it?"});
    CHECK(notice->Host().Find("Root")->Size() == Vec2(660, 600));

    auto scroll = notice->Host().Get<ScrollRect>("Root/MiddleGroup");
    CHECK(scroll->Hidden().Y <= 0);
    std::string rules;
    // Sixty sentences make nearly 3000 characters, far more than fits, so setting the data on the
    // open notice must make its text scrollable.
    for (int i = 0; i < 60; ++i) rules += "The pool closes when the last guest has left it. ";
    notice->SetData({.DescString = rules});
    game.Run(0.5);
    CHECK(scroll->Hidden().Y > 500);
    CHECK(scroll->Position().Y == 1);  // it begins at its top
}

TEST_CASE("the plain message box goes with its answer, and closing it is to cancel") {
    GameWindows game;
    // Unlike the common dialog's, this close button gives the same answer as cancel.
    const std::pair<std::string, const char*> cases[] = {
        {"ButtonGroup/ButtonOK", "ok"}, {"ButtonGroup/ButtonCancel", "cancel"}, {"Top/Btnclose", "cancel"}};
    for (auto& [button, answer] : cases) {
        CAPTURE(button);
        std::string heard;
        auto window = UIManager::Instance().OpenWindow(UINameConst::UIMsgBox);
        auto box = UIManager::Instance().GetOpenedWindowByPath<UIMsgBoxController>(UINameConst::UIMsgBox);
        REQUIRE(box);
        box->Show({.content = "Ring for the porter?",
                   .showCancel = true,
                   .canBackClose = false,
                   .onButtonOk = [&] { heard += "ok"; },
                   .onButtonCancel = [&] { heard += "cancel"; }});
        game.Run(0.5);
        // The back key is locked because canBackClose is false, and it must be free again once the
        // box has gone.
        CHECK(UIMsgBoxController::LocksBackKey());
        Tap(game, window, ("GeneralPopupContent/" + button).c_str());
        game.Frames(2);
        CHECK(heard == answer);
        CHECK_FALSE(window);
        CHECK_FALSE(UIMsgBoxController::LocksBackKey());
    }
}
