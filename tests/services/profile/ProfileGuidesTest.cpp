#include "TestGame.h"
#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "services/binding/HotelFBLoginFirstController.h"
#include "services/profile/window/UIUserProfileController.h"

TEST_CASE("the guides to account and name lead into their windows") {
    using enum HotelWorldGuideStepEnum;
    const std::pair<HotelWorldGuideStepEnum, const char*> guides[] = {
        {BindAccount, HotelFBLoginFirstController::Path},
        {UserProfileGuide, UIChangeNameController::Path},
        {SpeedRaceChangeNameGuide, UIUserProfileController::Path},
    };
    for (auto [guide, window] : guides) {
        CAPTURE(int(guide));
        TestGame game;
        HotelWorldGuideManager& manager = HotelWorldGuideManager::Instance();
        manager.OpenGuide = true;
        manager.DebugDoGuide(guide);
        Learner learner(game);
        for (int tries = 0; tries < 30 && !game.Window(window); ++tries) {
            if (!learner.FollowStep()) game.Run(0.5);
        }
        game.Run(1);
        CHECK(game.Window(window));
        CHECK_FALSE(manager.IsRunning());
    }
}
