#include "TestGame.h"
#include "config/features/HomeConfigs.h"
#include "config/home_tables/DataVisiter.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Content.h"
#include "engine/motion/Figure.h"
#include "guide/story/DialogueController.h"
#include "guide/unused/CGSubtitles.h"
#include "guide/unused/CGVideoManager.h"
#include "ui/sound/Audio.h"
#include "ui/texts/LocalizationManager.h"

namespace {

struct Listener : TestGame {
    int Ends = 0;

    explicit Listener(TestStart start = {}) : TestGame(std::move(start)) { Story().IsTold = true; }
    static DialogueModel& Story() { return DialogueModel::Instance(); }
    static bool IsOpen() { return Window(UINameConst::DialogueUI) || Window(UINameConst::DialogueUIOp); }

    bool Tell(DialogueTriggerType type, const std::string& value, bool autoClose = true, bool repeats = false) {
        return Story().TryShowDialogue(type, value, [this] { ++Ends; }, autoClose, repeats);
    }
    std::string Line() const {  // once it is there in full
        Ref<Node> label = Find("DialogContent_Label");
        return label && label->Get<Label>()->Written >= 1 ? label->Get<Label>()->Text() : "";
    }
    bool Shows(const std::string& key, double seconds = 20) {
        return RunUntil([&] { return Line() == Localized(key); }, seconds);
    }
    void TapScene() { TapAt({500, 400}); }
};

constexpr auto RoomComplete = DialogueTriggerType::OnRoomComplete;

}  // namespace

TEST_CASE("a tap shows the whole line, the next one the next line; the chapter ends once, and isn't told again") {
    Listener game;
    REQUIRE(game.Tell(RoomComplete, "1"));
    game.Frames(3);
    game.TapScene();  // while the speakers come in
    CHECK(game.Line() == Localized("UI_story_4_1"));
    CHECK(game.Text("Name_Label") == "Grandma Hanna");
    game.Run(2);
    CHECK(game.Line() == Localized("UI_story_4_1"));

    game.TapScene();
    game.Run(0.6);
    CHECK(game.Text("Name_Label") == "Rose");
    CHECK(game.Line() != Localized("UI_story_4_2"));
    game.TapScene();
    CHECK(game.Line() == Localized("UI_story_4_2"));
    for (int tap = 0; tap < 9; ++tap) {
        game.TapScene();
        game.Run(0.4);
    }
    game.Run(1);
    CHECK_FALSE(game.IsOpen());
    CHECK(game.Ends == 1);

    game.Run(1);
    game.CutOff();
    game.Story().IsTold = true;
    CHECK_FALSE(game.Tell(RoomComplete, "1"));
    CHECK_FALSE(game.Tell(RoomComplete, "999"));
    CHECK(game.Tell(RoomComplete, "1", true, true));
}

TEST_CASE("a chapter's own tune ends with it") {
    Listener game;
    auto plays = [](const std::string& music) {
        auto clip = Content::Instance().FindSound("Audios/BGM/" + music);
        return Ferrunkit::Audio::AudioManager::Instance().GetMusicAudio(clip) != nullptr;
    };
    const std::string waltz = "bg_activity/bg_Valentine2022", home = WorldConfigModel::GetConfigMap(11)->HomeMusic;
    REQUIRE(game.Tell(RoomComplete, "11"));
    game.Run(3);
    CHECK((plays(waltz) && !plays(home)));
    game.Click("SkipButton");
    game.Run(3);
    CHECK((plays(home) && !plays(waltz)));
}

TEST_CASE("a chapter can be skipped, held from outside, and left open for its caller to close") {
    Listener game;
    REQUIRE(game.Tell(RoomComplete, "2", false));
    int calls = 0;
    game.Story().RegistShowDialogAction([&] { ++calls; }, 1);
    game.Story().SetCanTouch(false);
    REQUIRE(game.Shows("UI_story_6_1"));
    game.TapScene();
    CHECK_FALSE(game.Shows("UI_story_6_2", 2));
    CHECK(calls == 0);
    game.Story().ShowNext();
    CHECK(game.Shows("UI_story_6_2"));
    CHECK(calls == 1);

    game.Click("SkipButton");
    game.TryClick("SkipButton");
    game.Run(2);
    CHECK(game.Ends == 1);
    CHECK(game.IsOpen());
    game.Story().ExitDialogue();
    game.Run(1);
    CHECK_FALSE(game.IsOpen());
    CHECK(game.Ends == 1);
}

TEST_CASE("no tap cuts a chapter's opening short, or the first line after it") {
    Listener game;
    REQUIRE(game.Tell(DialogueTriggerType::OnIntroCgOver, ""));
    for (int tap = 0; tap < 15; ++tap, game.Run(0.5)) game.TapScene();
    CHECK_FALSE(game.Find("SkipButton"));
    CHECK(game.Shows("UI_story_1_1", 5));
}

TEST_CASE("lines come in their order through every effect, and one that is unknown doesn't hold the story up") {
    Listener game;
    Rows<DialogueLine> lines = game.Story().GetChapterDialogueList(4).Copy();
    for (int effect : {1, 2, 9}) {
        CAPTURE(effect);
        if (effect == 9) game.ExpectError("unknown effect 9");
        for (auto& line : lines) line->EffectType = effect;
        REQUIRE(game.Tell(RoomComplete, "1", true, true));
        for (const char* key : {"UI_story_4_1", "UI_story_4_2", "UI_story_5_1", "UI_story_5_2"}) {
            REQUIRE(game.Shows(key));
            game.TapScene();
        }
        CHECK(game.RunUntil([&] { return !game.IsOpen(); }));
    }
    CHECK(game.Ends == 3);
}

TEST_CASE("the story greets every hotel and ends every room; each line has its scene and its speaker in view") {
    Listener game({.Language = "de"});
    std::vector<std::pair<DialogueTriggerType, std::string>> moments{{DialogueTriggerType::OnIntroCgOver, ""}};
    for (const auto& map : WorldConfigModel::GetConfigMaps(true)) {
        if (!map->IsInGame) continue;
        if (map->MapId != WorldConfigModel::FirstMapId)
            moments.emplace_back(DialogueTriggerType::OnFirstEnterMap, std::to_string(map->MapId));
        for (const auto& room : WorldConfigModel::GetConfigMapExtend(map->MapId)->HomeRoomList) {
            moments.emplace_back(RoomComplete, std::to_string(room->id));
        }
    }
    moments.emplace_back(DialogueTriggerType::OnReputationLvUp, "12_3");
    moments.emplace_back(DialogueTriggerType::OnEnterLevel, "44010");  // with a black-out
    int chapter = 0;
    EventDispatcher::Instance().AddEventListener(EventEnum::OnDialogueContext,
                                                 [&](auto& line) { chapter = line.template Get<int>(0); });
    for (auto& [type, value] : moments) {
        CAPTURE(value);
        REQUIRE(game.Tell(type, value));
        game.Frames(2);
        for (const auto& line : game.Story().GetChapterDialogueList(chapter)) {
            REQUIRE(game.Shows(line->DialogueText));
            bool isLeft = line->SpeakerPosition == 0;
            auto views = game.Find(isLeft ? "Left/Image" : "Right/Image")->GetAll<FigureGraphic>(false);
            REQUIRE(views.size() == 1);
            CHECK(views[0]->Figure() == DialoguePortrait::LoadFigure(isLeft ? line->ModleLeft : line->ModleRight));
            CHECK(views[0]->Animation() == (isLeft ? line->LeftAnima : line->RightAnima));
            for (const std::string& scene : line->Background) {
                CHECK(Content::Instance().FindTexture(
                    scene.find('/') == scene.npos ? "Textures/DialoguesMapsBG/" + scene : scene));
            }
            game.TapScene();
        }
        REQUIRE(game.RunUntil([&] { return !game.IsOpen(); }));
    }
    CHECK(game.Ends == int(moments.size()));
}

TEST_CASE("subtitles are read block by block, past what doesn't fit") {
    CGSubtitleParser parser(
        "title\r\n1\r\n00:00:01,000 --> 00:00:03,500\r\nHello\r\nthere\r\n\r\n"
        "2\rsoon --> later\r0:00:05 -> 0:00:06\r0:01:05.25-->0:01:06\rBye");
    CHECK(parser.GetForTime(0.5f)->Index == 0);
    CHECK(parser.GetForTime(1)->Text == "Hello\r\nthere\r\n");
    CHECK(parser.GetForTime(3.5f)->Index == 0);
    const SubtitleBlock* last = parser.GetForTime(65.5f);
    CHECK(last->Text == "Bye");
    CHECK(last->From == 65.25);
    CHECK_FALSE(parser.GetForTime(66));
    CHECK_FALSE(CGSubtitleParser("").GetForTime(0));
}

TEST_CASE("the intro plays once, with its subtitles, to its end or until it is skipped") {
    for (bool skips : {false, true}) {
        TestGame game;
        std::string heard;
        auto start = [&] {
            CGVideoManager::Instance().TryStartCG([&] { heard += "start "; }, [&] { heard += "end "; });
        };
        start();
        CHECK_FALSE(game.TryClick("SkipButton", 2.5));
        CHECK(game.Text("Text1") + game.Text("Text2") == Localized("UI_intro_1"));
        if (skips) game.Click("SkipButton");
        CHECK(CGVideoManager::Instance().IsVideoPlaying() == !skips);
        game.Run(15);
        CHECK(heard == "start end ");
        game.Restart();
        start();
        CHECK(heard == "start end end ");
        CHECK_FALSE(game.Find("RawImage_Video"));
    }
}
