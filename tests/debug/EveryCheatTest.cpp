#include <doctest/doctest.h>

#include <optional>
#include <set>

#include "config/home_tables/DataVisiter.h"
#include "debug/cheats/DebugModel.h"
#include "events/TestEvents.h"
#include "events/common/frame/Model.h"
#include "net/APIManager.h"
#include "net/server/EventCalendar.h"
#include "player/scene/CutSceneCtrl.h"
#include "player/scene/SceneFsm.h"
#include "ui/window/UINameConst.h"

namespace {

// These need more than home and two texts: a running level, a mission's id, a test account, a free screen.
const std::set<std::string> MayRefuse = {"显示完成房间截图",
                                         "完成任务",
                                         "通关",
                                         "失败",
                                         "设定任务进度",
                                         "设定任务进度到Max",
                                         "广告气泡Exp",
                                         "一键填色,最后需要填一个",
                                         "Fetch the test user's picture"};

// A player in the second hotel, with all events running. What an entry has opened is closed before
// the next, and the game is made anew after one that has left home or emptied the save.
class CheatedGame {
public:
    CheatedGame() { Begin(); }

    void ExpectError(const char* words) { _game->ExpectError(words); }

    // Entries may hold on to the game's models, so they are asked for each time.
    std::vector<DebugCfg> Entries(int tab) {
        if (!IsFit()) Begin();
        return DebugModel::GetEntries(tab);
    }

    // False when it refuses whatever is typed.
    bool Run(const DebugCfg& entry) {
        std::string styleId = std::to_string(DataVisiter::Instance().GetRoomItemConfig().front()->id);
        const CheatInput tries[] = {{"", ""}, {"1", "1"}, {"11", ""}, {"601", "2"}, {styleId, ""}};
        auto windowsBefore = Windows();
        bool hasRun = std::ranges::any_of(tries, [&](auto& typed) { return Try(entry, typed); });
        _game->Frames(8);
        _game->RunUntil([] { return SceneFsm::Instance().ClientInited && !CutSceneCtrl::IsPlaying(); }, 4);
        for (const auto& window : Windows()) {
            if (window && !windowsBefore.contains(window) && IsFit()) window->CloseWindowWithinUIMgr(true);
        }
        _game->Frames(2);
        return hasRun;
    }

private:
    static constexpr int MidGame = 12010;

    void Begin() {
        _game.reset();
        _game.emplace(TestEventsStart{.Types = _types, .Level = MidGame});
        _home = UIManager::Instance().GetUIWindow<UIWindow>(UINameConst::UIDecorationMain);
        REQUIRE(_home);
    }

    static std::vector<std::string> LiveTypes() {
        TestGame game;
        std::set<std::string> types;
        for (const Json& row : std::as_const(Ferrunkit::Network::EventCalendar::Instance().Rows)) {
            std::string type = row["ActivityType"].Text();
            if (Activity::Model::Instance().Find(type)) types.insert(type);
        }
        return {types.begin(), types.end()};
    }

    static bool Try(const DebugCfg& entry, const CheatInput& input) try {
        entry.ClickCallBack(input);
        return true;
    } catch (const CheatRefused&) {
        return false;
    }

    static bool IsAtHome() {
        const auto& scenes = SceneFsm::Instance();
        return scenes.ClientInited && scenes.GetCurrSceneType() == SceneType::Home;
    }

    bool IsFit() {
        return _home && !_game->Engine().Over() && IsAtHome() && Save::Hotel().MaxLevel >= MidGame &&
               Ferrunkit::Network::API::APIManager::Instance().HasLogin();
    }

    static std::set<Ref<UIWindow>> Windows() {
        auto all = UIRoot::Instance().Host().GetAll<UIWindow>(false);
        return {all.begin(), all.end()};
    }

    std::vector<std::string> _types = LiveTypes();
    std::optional<TestEvents> _game;
    Ref<UIWindow> _home;  // goes when home is left
};

}  // namespace

TEST_CASE("every cheat runs on a save in mid-game without an error") {
    CheatedGame game;
    for (const DebugTabCfg& tab : DebugModel::GetCfg()) {
        for (size_t place = 0; place < game.Entries(tab.Idx).size(); ++place) {
            DebugCfg entry = game.Entries(tab.Idx)[place];
            CAPTURE(tab.TitleStr);
            CAPTURE(entry.TitleStr);
            if (entry.English == "Log the regions of all pictures") game.ExpectError("levelName:");
            if (entry.TitleStr == "测试3") {
                UIManager::Instance().OpenWindow(DebugModel::PanelPath);
                game.ExpectError("Text InputField2");
            }
            CHECK((game.Run(entry) || MayRefuse.contains(entry.TitleStr)));
            DebugModel::ClosePanel();
            Ferrunkit::DebugUtil::LogEnable = true;  // one switches it off, and no error would be heard of
        }
    }
}
