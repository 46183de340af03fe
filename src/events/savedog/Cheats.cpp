/*
 * Offers a cheat tab for the dog puzzle that plays a level, clears levels or forgets them, working
 * on the same save data as real play.
 */
#include "events/savedog/Model.h"
#include "player/scene/SceneFsm.h"
#include "save/Save.h"
#include "ui/cheats/Cheat.h"

namespace SaveDog {

// Checks that the level exists, but not that it is unlocked.
static void PlayLevel(const CheatInput& input) {
    int levelId = input.NumberOr(Model::FirstLevel());
    if (!Model::GetLevelCfg(levelId)) throw CheatRefused("There is no such level.");
    if (SceneFsm::Instance().GetCurrSceneType() != SceneType::Home) throw CheatRefused("Only from home.");
    Model::Instance().EnterGame(levelId, true);
}

// Compares ids, not places on a map. FinishLevel pays for each level it newly clears and skips the
// others.
static void ClearUpTo(const CheatInput& input) {
    int last = input.Number();
    for (const MapRow& map : Model::MapList()) {
        for (const LevelRow& level : Model::GetLevelListByMap(map->Id)) {
            if (level->Id <= last) Model::FinishLevel(level->Id);
        }
    }
}

// With both lists empty, level and stage rewards can be earned again.
static void ForgetProgress(const CheatInput&) {
    Model::Data().FinishedLevel.Clear();
    Model::Data().StageRewards.Clear();
}

static std::vector<DebugCfg> GetDebugCfg() {
    return {{"Play a level", "1: its id", &PlayLevel, CheatPanel::Closes},
            {"Clear levels", "1: up to this id", &ClearUpTo},
            {"Forget all levels", "", &ForgetProgress}};
}

static const Registered<CheatTab> NAMELESS{{127, "Puppy", "", &GetDebugCfg}};

}  // namespace SaveDog
