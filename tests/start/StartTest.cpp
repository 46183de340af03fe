#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/data/Preferences.h"
#include "guide/HotelWorldGuideManager.h"
#include "net/account/AccountManager.h"
#include "start/WholeGame.h"
#include "ui/notices/NoticeController.h"
#include "ui/sound/Audio.h"

using Ferrunkit::Account::AccountManager;

static const char* const s_consent = "PrivacyPolicy/PrivacyPolicy";

TEST_CASE("a new player agrees, is logged in and stands at the door; the next time everything is as it was") {
    TestFolder folder;
    uint64_t player = 0;
    std::string warnings;  // where nothing is wrong, nothing is logged
    auto note = [&](LogLevel level, std::string_view text) {
        if (level >= LogLevel::Warning) warnings.append(text) += '\n';
    };
    {
        WholeGame game(folder, [&] { Log::SetSink(note); });
        game.Run(10);
        auto consent = game.Window(s_consent);
        REQUIRE(consent);
        CHECK_FALSE(SceneFsm::Instance().ClientInited);
        Tap(game, consent, "Root/AgreeButton");
        CHECK(Ferrunkit::Audio::AudioManager::Instance().GetSoundAudio(0));  // though no sounds are unpacked yet

        auto bar = UIRoot::Instance().mUILoading->Get<Slider>("Slider");
        float shown = 0;
        bool isLoggedIn = false;
        while (SceneFsm::Instance().GetCurrSceneType() != SceneType::Home && Clock::Instance().Time() < 40) {
            game.Frames(1);
            CHECK(bar->Value() >= shown);
            shown = bar->Value();
            isLoggedIn |= AccountManager::Instance().HasLogin();
            if (!isLoggedIn) CHECK(shown <= 0.75f);
            if (SceneFsm::Instance().GetCurrSceneType() != SceneType::Home) CHECK(warnings == "");
        }
        CHECK(shown == 1);
        CHECK(isLoggedIn);
        CHECK_FALSE(game.Window(s_consent));
        player = game.Common().PlayerId;
        CHECK(player != 0);
        CHECK(game.Hotel().DiamondData.GetValue() == 30);
        CHECK(game.Hotel().CoinData.Get(1)->GetValue() == 300);
        CHECK(game.Hotel().EnergyData.GetValue() == 5);
        HotelWorldGuideManager::Instance().OpenGuide = false;  // a guide would take the back key
        game.Run(0.5);
        CHECK(game.Window(UINameConst::UIMainGroup));
        CHECK_FALSE(UIRoot::Instance().mUILoading->IsActive());

        game.Hotel().DiamondData.SetValue(7);
        Input::Instance().Tap(Key::Back);
        game.Run(0.5);
        Tap(game, game.Window(NoticeController::Path), "Root/ButtonGroup/YesButton");
        CHECK(game.Over());
        game.Finish();
    }
    WholeGame game(folder);
    CHECK(game.RunToHome());
    CHECK_FALSE(game.Window(s_consent));
    CHECK(game.Hotel().DiamondData.GetValue() == 7);
    CHECK(game.Common().PlayerId == player);
}

TEST_CASE("a game that is killed at any moment goes on from its save") {
    TestFolder folder;
    auto agree = [] { Preferences::Instance().SetInt("GDPR", 1); };
    int most = 0;
    for (int frames : {1, 4, 9, 14, 20, 26, 33, 45, 60, 90, 130}) {
        CAPTURE(frames);
        pid_t game = fork();
        if (game == 0) {
            Log::SetSink([](LogLevel, std::string_view) {});
            WholeGame play(folder, agree);
            for (int i = 0; i < frames; ++i) {
                play.Frames(1);
                if (SceneFsm::Instance().GetCurrSceneType() != SceneType::Home) continue;
                play.Hotel().DiamondData.SetValue(play.Hotel().DiamondData.GetValue() + 1);
            }
            play.Frames(2);
            usleep(20'000);  // the writer works beside the game
            kill(getpid(), SIGKILL);
        }
        int status = 0;
        waitpid(game, &status, 0);
        REQUIRE(WIFSIGNALED(status));

        WholeGame next(folder, agree);
        REQUIRE(next.RunToHome());
        int diamonds = next.Hotel().DiamondData.GetValue();
        CHECK(diamonds >= std::max(most, 30));
        most = diamonds;
    }
    CHECK(most > 30);
}

TEST_CASE("a save that is lost comes back from the server") {
    TestFolder folder;
    auto agree = [] { Preferences::Instance().SetInt("GDPR", 1); };
    uint64_t player = 0;
    {
        WholeGame game(folder, agree);
        REQUIRE(game.RunToHome());
        player = game.Common().PlayerId;
        game.Hotel().DiamondData.SetValue(77);
        game.Run(31);  // the save is sent every 30 seconds
    }
    for (const char* file : {"/preferences.json", "/preferences.previous.json"}) {
        CHECK(std::filesystem::remove(folder.Path + file));
    }
    WholeGame game(folder, agree);
    REQUIRE(game.RunToHome());
    CHECK(game.Hotel().DiamondData.GetValue() == 77);
    CHECK(game.Common().PlayerId == player);
}
