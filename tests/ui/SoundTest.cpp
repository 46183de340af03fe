#include "TestEngine.h"
#include "TestGame.h"
#include "engine/content/Content.h"
#include "ui/sound/Audio.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::Audio::Audio;

namespace {

struct SoundGame : TestEngine {
    static AudioClipPtr Clip(float length) {
        auto clip = std::make_shared<AudioClip>();
        clip->Length = length;
        return clip;
    }
    float Volume(int id) {
        auto* audio = Sound.GetMusicAudio(id) ? Sound.GetMusicAudio(id) : Sound.GetSoundAudio(id);
        return audio ? audio->Volume() : -1;  // -1: it is gone
    }
    Ferrunkit::Audio::AudioManager& Sound = Ferrunkit::Audio::AudioManager::Instance();
    AudioClipPtr Song = Clip(60), Bell = Clip(0.5f);
};

}  // namespace

TEST_CASE("new music fades in while the old one fades out, in real time") {
    SoundGame game;
    Clock::Instance().SetScale(0);
    int first = game.Sound.PlayMusic(game.Song, {.Volume = 0.8f, .Loop = true});
    CHECK(game.Volume(first) == 0);
    game.Run(0.5);
    CHECK(game.Volume(first) == doctest::Approx(0.4f));
    game.Run(1);
    CHECK(game.Volume(first) == 0.8f);

    int second = game.Sound.PlayMusic(game.Clip(60), {.FadeIn = 0, .FadeOut = 2}, 0.5f);
    game.Run(0.2);
    CHECK(game.Volume(first) == doctest::Approx(0.48f));
    CHECK(game.Volume(second) == 1);
    game.Run(0.4);
    CHECK(game.Volume(first) == -1);
    game.Sound.StopAllMusic(0);
    game.Run(1);
    CHECK(game.Volume(second) == doctest::Approx(0.5f));
    CHECK(game.Sound.AnyMusicPlaying());
    game.Run(1.1);
    CHECK_FALSE(game.Sound.AnyMusicPlaying());
}

TEST_CASE("closed music waits, closed sounds end") {
    SoundGame game;
    int bell = game.Sound.PlaySound(game.Bell), siren = game.Sound.PlaySound(game.Bell, {.Loop = true});
    game.Frames(1);
    CHECK(game.Volume(bell) == 1);  // at once, without a fade
    game.Run(1);
    CHECK(game.Volume(bell) == -1);
    CHECK(game.Volume(siren) == 1);
    game.Sound.SetSoundClose(true);
    CHECK(game.Sound.PlaySound(game.Bell) == -1);
    game.Frames(1);
    CHECK(game.Volume(siren) == -1);

    game.Sound.SetMusicClose(true);
    int music = game.Sound.PlayMusic(game.Clip(3));
    game.Run(5);
    game.Sound.ResumeAllMusic();
    game.Run(5);
    REQUIRE(game.Sound.GetMusicAudio(music));
    CHECK(game.Sound.GetMusicAudio(music)->Paused());
    game.Sound.SetMusicClose(false);
    game.Run(2.5);
    CHECK(game.Volume(music) == 1);  // it began where it was
    game.Run(1);
    CHECK(game.Volume(music) == -1);
}

TEST_CASE("a sound is heard from where its object is, and ends with that") {
    SoundGame game;
    Node& bird = game.Root("bird");
    bird.SetLocalPosition({900, 0});
    int song = game.Sound.PlaySound(game.Song, {.Loop = true, .SourceTransform = bird});
    const AudioSource& source = *bird.Get<AudioSource>();
    CHECK(source.Hearing().Left < source.Hearing().Right);
    CHECK(source.Hearing().Right < 1);
    game.Sound.GetSoundAudio(song)->Set3DDistances(1000, 2000);
    CHECK(source.Hearing().Right == 1);
    game.Sound.GetSoundAudio(song)->Set3DDistances(100, 800);
    CHECK(source.Hearing().Right == 0);
    game.Frames(2);
    CHECK(game.Volume(song) == 1);
    bird.Destroy();
    game.Frames(2);
    CHECK(game.Volume(song) == -1);
}

TEST_CASE("a new scene begins in silence, but for music that is to stay") {
    SoundGame game;
    int siren = game.Sound.PlaySound(game.Bell, {.Loop = true});
    int passing = game.Sound.PlayMusic(game.Song);
    int staying = game.Sound.PlayMusic(game.Clip(60), {.Persist = true});
    game.Frames(2);
    int fresh = game.Sound.PlayMusic(game.Clip(60));  // for the scene that comes
    World::AddScene("next", [](Node&) {});
    World::Instance().LoadScene("next");
    CHECK(game.Volume(siren) == -1);
    CHECK(game.Volume(passing) == -1);
    CHECK(game.Volume(staying) >= 0);
    CHECK(game.Volume(fresh) == 0);
}

TEST_CASE("nothing counts as finished while the game is in the background") {
    SoundGame game;
    int bell = game.Sound.PlaySound(game.Bell);
    game.Frames(1);
    World::Instance().TellFocus(false);
    game.Run(2);
    CHECK(game.Volume(bell) == 1);
    World::Instance().TellFocus(true);
    game.Frames(1);
    CHECK(game.Volume(bell) == -1);
    game.Sound.StopSoundById(-1);
}

TEST_CASE("the game asks for music and sounds by name") {
    SoundGame game;
    Log::SetSink([](LogLevel, std::string_view) {});
    Content::Instance().AddSource([](const std::string& path, std::string& bytes) {
        if (!path.starts_with("audios/") || !path.ends_with(".wav") || path.find("none") != path.npos) return false;
        bytes = std::string("RIFF\x2c\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0", 24) +  // a second of silence
                std::string("\x40\x1f\0\0\x40\x1f\0\0\1\0\x08\0data\x40\x1f\0\0", 20) + std::string(8000, '\x80');
        return true;
    });
    // What plays, by name, with how loud it is in tenths.
    auto heard = [&] {
        std::string names;
        for (int id = 0; id < 20; ++id) {
            auto* audio = game.Sound.GetMusicAudio(id) ? game.Sound.GetMusicAudio(id) : game.Sound.GetSoundAudio(id);
            if (audio)
                names += audio->Clip()->Name.substr(7) + ' ' + std::to_string(int(audio->Volume() * 10 + 0.5f)) + ' ';
        }
        return names;
    };
    AudioManager::PlayMusic("lobby");
    game.Run(1.5);
    AudioManager::PlayMusic("lobby", false);
    AudioManager::PlayMusic("none");
    game.Run(0.5);
    CHECK(heard() == "bgm/lobby 10 ");
    AudioManager::PlayActivityMusic("lobby");
    game.Run(0.5);
    CHECK(heard() == "bgm/lobby 5 bgmactivity/lobby 5 ");
    game.Run(1);
    AudioManager::StopAllMusic();
    game.Run(1.5);
    CHECK(heard() == "");
    AudioManager::PlayActivityMusic("lobby");  // it can begin again
    game.Run(1.5);
    CHECK(heard() == "bgmactivity/lobby 10 ");

    int bell = AudioManager::PlaySound("bell", true);
    game.Run(2);
    CHECK(heard() == "bgmactivity/lobby 10 sound/bell 10 ");
    AudioManager::StopSoundById(bell);
    CHECK(AudioManager::PlaySound("none") == -1);
    game.Frames(1);
    CHECK(heard() == "bgmactivity/lobby 10 ");
}

TEST_CASE("a game that is put aside is silent, and afterwards holds paused what it held paused") {
    TestGame game;
    auto& sound = Ferrunkit::Audio::AudioManager::Instance();
    game.Run(2);
    for (bool isHeld : {false, true}) {
        CAPTURE(isHeld);
        if (isHeld) AudioManager::PauseAllMusic();
        World::Instance().TellPause(true);
        game.Run(1);
        CHECK(
            std::ranges::none_of(sound.Host().GetAll<AudioSource>(), [](auto& source) { return source->IsPlaying(); }));
        World::Instance().TellPause(false);
        game.Run(1);
        CHECK(sound.AnyMusicPlaying() == !isHeld);
    }
}

TEST_CASE("music that is resumed while the game is put aside plays afterwards") {
    TestGame game;
    auto& sound = Ferrunkit::Audio::AudioManager::Instance();
    game.Run(2);
    CHECK(sound.AnyMusicPlaying());
    AudioManager::PauseAllMusic();
    game.Run(1);
    World::Instance().TellPause(true);
    game.Run(1);
    AudioManager::ResumeAllMusic();
    game.Run(1);
    World::Instance().TellPause(false);
    game.Run(1);
    CHECK(sound.AnyMusicPlaying());
}
