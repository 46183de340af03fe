#include "GameWindows.h"
#include "TestFolder.h"
#include "engine/draw/Texture.h"
#include "engine/motion/Particles.h"
#include "ui/figures/UIEffect.h"
#include "ui/tasks/TaskSystem.h"
#include "ui/unused/UIBlockTarget.h"
#include "ui/unused/UISnapShotModel.h"
#include "ui/unused/UIToggleButton.h"
#include "ui/widgets/SelectUIAniCtrl.h"
#include "ui/window/UITransitionController.h"

TEST_CASE("a press beside a tip dismisses it and still reaches its button; one on the tip asks its owner") {
    struct {
        float At;
        bool Agrees, PassesOn;
        int Dismissed, Clicks, TipClicks;
    } cases[] = {
        {300, false, false, 1, 1, 0}, {1200, false, false, 1, 0, 0}, {667, false, false, 0, 0, 0},
        {667, true, false, 1, 0, 0},  {667, false, true, 0, 0, 1},
    };
    for (auto& [at, agrees, passesOn, dismissed, clicks, tipClicks] : cases) {
        CAPTURE(at);
        CAPTURE(agrees);
        GameWindows game;
        auto addButton = [&](float x, int& count) -> Node& {
            Node& node = UIRoot::Instance().mRoot->AddChild("Button");
            node.SetAnchoredPosition({x - 667, 0});
            node.Add<Image>();
            node.Add<Button>().Clicked.Add({&node, [&count] { ++count; }});
            return node;
        };
        int heard = 0, tipHeard = 0, ended = 0;
        addButton(300, heard);
        Node& tip = addButton(667, tipHeard);
        auto answer = [](bool yes) { return [yes](Node&) { return yes; }; };
        auto blocker = UIBlockTarget::Create(
            tip, [&](Ref<Node> target) { ended += target == tip; }, answer(!passesOn), answer(agrees));
        game.Frames(2);
        Input::Instance().Press({at, 375});
        game.Frames(3);
        Input::Instance().Release();
        game.Frames(2);
        CHECK(ended == dismissed);
        CHECK(bool(blocker) == (dismissed == 0));
        CHECK(heard == clicks);
        CHECK(tipHeard == tipClicks);
        tip.Destroy();
        game.Frames(2);
        CHECK_FALSE(blocker);
        CHECK(ended == dismissed);
    }
}

TEST_CASE("a switch slides its knob and tells its state") {
    GameWindows game;
    Node& host = UIRoot::Instance().mRoot->AddChild("Switch");
    for (const char* part : {"Button", "Knob", "Off", "On", "Lit"}) host.AddChild(part);
    host.Find("On")->SetLocalPosition({40, 0});
    auto& toggle = host.Add<UIToggleButton>();
    std::string told;
    toggle.Init({.btnName = "Button",
                 .goAnimName = "Knob",
                 .goPosOff = "Off",
                 .goPosOn = "On",
                 .goStateOnName = "Lit",
                 .onToggle = {&host, [&](bool on) { told += on ? "on " : "off "; }},
                 .isOn = true});
    CHECK(host.Find("Knob")->LocalPosition().X == 40);
    toggle.Toggle(true);
    CHECK(told == "");
    Tap(game, host.Find("Button"));
    CHECK(told == "off ");
    CHECK_FALSE(host.Find("Lit")->IsOn());
    game.Run(0.3);
    CHECK(host.Find("Knob")->LocalPosition().X == 0);
}

TEST_CASE("an open choice holds home's popups back, and fades when it has closed") {
    GameWindows game;
    int holders = TaskSystem::Model::Instance().Holders();
    Node& panel = UIRoot::Instance().mRoot->AddChild("Panel");
    auto& choice = panel.Add<SelectUIAniCtrl>();
    CHECK(TaskSystem::Model::Instance().Holders() == holders + 1);
    choice.OnClipEvent("OnCloseAniEnd", "");
    CHECK(panel.Get<CanvasGroup>()->Alpha == 0);
    panel.Destroy();
    game.Frames(1);
    CHECK(TaskSystem::Model::Instance().Holders() == holders);
}

TEST_CASE("particles are drawn in front of the canvas that they stand on") {
    GameWindows game;
    Node& window = UIRoot::Instance().mRoot->AddChild("Window");
    auto& canvas = window.Add<Canvas>();
    canvas.OwnSorting = true;
    canvas.SetOrder(500);
    Node& effect = window.AddChild("Effect");
    auto &own = effect.Add<Particles>(), &child = effect.AddChild("Child").Add<Particles>();
    auto& sorter = effect.Add<UIEffect>();
    auto& mask = window.AddChild("Mask").Add<UIEffectMask>();
    game.Frames(1);
    CHECK(mask.From == 500);
    CHECK(own.Order == 501);
    CHECK(child.Order == 501);
    sorter.SetLayerOffset(3);
    game.Frames(1);
    CHECK(child.Order == 503);
}

TEST_CASE("a template is drawn to a file") {
    TestFolder folder;
    GameWindows game;
    Files::SetFolder(Folder::Player, folder.Path);
    Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
        return path == "ui/card.xml"        ? bytes = "<Card size='60 40'><Fill fill='0' color='#ff0000'/></Card>",
                                       true : false;
    });
    auto fill = [](Image& image) { image.Host().Find("Fill")->Get<Image>()->Tint = {0, 0, 1}; };
    std::string jpeg = UISnapShotModel::SnapShot<Image>("UI/Card", "shots/card.jpg", fill), saved;
    CHECK(Files::Read(Folder::Player, "shots/card.jpg", saved) == FileResult::Done);
    CHECK(saved == jpeg);
    Pixels picture = Pixels::Decode(jpeg);
    CHECK(picture.Width == 60);
    CHECK(picture.Height == 40);
    CHECK(picture.At(30, 20)[2] > 200);
    CHECK(picture.At(30, 20)[0] < 60);
    CHECK_FALSE(World::Instance().Find("SnapShot"));
    CHECK(UISnapShotModel::SnapShot("UI/None", "none.jpg") == "");
}

TEST_CASE("while scenes change, the screen is covered and takes no touch") {
    GameWindows game;
    int clicks = 0;
    Node& button = UIRoot::Instance().mRoot->AddChild("Button");
    button.Add<Image>();
    button.Add<Button>().Clicked.Add({&button, [&] { ++clicks; }});
    UITransitionController::Show();
    game.Run(3.5);
    Tap(game, button);
    CHECK(clicks == 0);
    game.Run(0.3);
    Tap(game, button);
    CHECK(clicks == 1);
}
