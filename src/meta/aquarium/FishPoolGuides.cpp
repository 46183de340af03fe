// The three guides of the aquarium: the way there, its windows, and what can be done with a decoration.
#include "guide/world/GuideSteps.h"
#include "meta/aquarium/tank/Deco.h"
#include "meta/aquarium/window/FishPoolChoiceWindow.h"
#include "meta/aquarium/window/FishPoolMainWindow.h"
#include "meta/aquarium/window/UIFishPoolAtlasWindow.h"
#include "meta/aquarium/window/UIFishPoolCollectReward.h"
#include "meta/home/HomeRows.h"
#include "ui/tasks/TaskEntity.h"

namespace FishAndDeco {
namespace {

using Main = FishPoolMainWindow;
using Album = UIFishPoolAtlasWindow;
using Track = UIFishPoolCollectReward;

// Words that leave the screen bright.
GuideStep Remark(int tutorialId) {
    return {{.canTouchAnywhere2FinishCurrentSubStep = true,
             .tutorialId = tutorialId,
             .showMask = false,
             .showArrow = false},
            nullptr};
}

template <class Window>
bool IsShown() {
    return bool(Window::Get());
}

template <class Window>
void CloseShown() {
    if (auto window = Window::Get()) window->Close();
}

void SelectGuideDeco() {
    if (Ref<Deco> deco = Main::GuideDeco()) deco->OnClick();
}

const Registered<TaskSystem::TaskEntity> NAMELESS{
    WayTask("CheckFishPoolGuide", GuideId::WorldGuide_FishPool_1, HomeSlot::FishPool)};
const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_FishPool_1,
    .Steps = {Press(840501, AtHome(HomeSlot::FishPool))},
}};

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_FishPool_2,
    .Steps = {Remark(840502).Needs(&IsShown<Main>), Press(840503, In(&Main::Get, &Main::AtlasBtnRect)),
              Highlight(840504, In(&Album::Get, &Album::GetFirstItem)).Does(&CloseShown<Album>),
              Highlight(840505, In(&Main::Get, &Main::RewardProgressRect)),
              Press(840506, In(&Main::Get, &Main::RewardProgressRect)),
              Remark(840507)
                  .Needs(&IsShown<Track>)
                  .Prepares([] { Track::Get()->FocusToReward(-1); })
                  .Does(&CloseShown<Track>),
              Press(840508, In(&Main::Get, &Main::PoolIconRect)).WithoutArrow(),
              Tip(840509).Needs(&IsShown<FishPoolChoiceWindow>).Does(&CloseShown<FishPoolChoiceWindow>)},
}};

const Registered<WorldGuide> NAMELESS{{
    .GuideStep = GuideId::WorldGuide_FishPool_3,
    .Accepts = [] { return bool(Main::GuideDeco()); },
    .Steps = {Press(840701, In(&Main::Get, &Main::GetGuideDecoRectTransform)).Does(&SelectGuideDeco),
              Highlight(840702, In(&Main::Get, &Main::BottomBarRect)),
              Press(840703, In(&Main::Get, &Main::GetGuideDecoRectTransform))},
}};

}  // namespace
}  // namespace FishAndDeco
