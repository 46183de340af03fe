#include "guide/HotelWorldGuideManager.h"
#include "guide/Learner.h"
#include "guide/world/GuideSteps.h"
#include "level/TestLevel.h"
#include "meta/decoration/TestRoom.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/GiftBagOpenController.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/HotelEnergyModel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/tasks/TaskSystem.h"

namespace {

void OpenGoalsWith(eFaildConditionType rule) {
    HotelConfigManager::Instance().GetHotelLevelConfigById(ClientMgr::Instance().CurLevelId())->FailType = {int(rule)};
    LevelObjWindow::Open(UIWindowType::Normal);
}

template <int Booster>
void OpenChestWith() {
    GiftBagOpenController::Open(ChestType::Blue, {Booster}, {2});
}

void StandInSecondHotel() {
    StandAt(11006);
    StandAt(12007);
    HotelItemModel::Instance().AddItem(603, 1);
    HotelFashionModel::Instance().AddFashion(2101, 0, ItemChangeReason::Fte);  // which opens the wardrobe
}

void OpenPlainGoals() { LevelObjWindow::Open(UIWindowType::Normal); }
void OpenWardrobeWindow() { UIManager::Instance().OpenWindow(UINameConst::UIFashion, UIWindowType::Normal); }

}  // namespace

// Those of the first visits are played in NewPlayerTest.
TEST_CASE("each later guide finds all that it points at, and gets to its end") {
    using enum eFaildConditionType;
    const struct {
        const char* Name;
        GuideId Guide;
        int Steps;
        void (*Open)() = nullptr;
    } guides[] = {
        {"journal", GuideId::ReputationUnlock, 5},
        {"back to play", GuideId::ChangeBGGoToGame, 1},
        {"challenge", GuideId::ChallengeLevel, 4},
        {"top speed", GuideId::FirstArriveTopSpeedLevel, 4},
        {"to the wardrobe", GuideId::OpenFashion, 2},
        {"in the wardrobe", GuideId::FirstIntoFashion, 4, &OpenWardrobeWindow},
        {"throwing", GuideId::DropFoodCondition, 3, [] { OpenGoalsWith(Drop); }},
        {"guests", GuideId::MissGuestCondition, 4, [] { OpenGoalsWith(MissGuest); }},
        {"orders", GuideId::MissOrderCondition, 4, [] { OpenGoalsWith(MissOrder); }},
        {"new booster", GuideId::Booster604, 2, &OpenChestWith<604>},
        {"using a booster", GuideId::UseBooster603, 2, &OpenPlainGoals},
        {"a new hotel", GuideId::FirstIntoMap4, 7},
        {"quick shoes", GuideId::ItemFlyShoe, 1},
        {"help", GuideId::WorldGuide_PropsDescription, 1, &OpenPlainGoals},
    };
    for (const auto& one : guides) {
        SUBCASE(one.Name) {
            TestGame game({.Prepare = &StandInSecondHotel});
            Hold nothingElse = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);
            game.Run(3);
            if (one.Open) one.Open();
            game.Run(2);
            auto& manager = HotelWorldGuideManager::Instance();
            manager.OpenGuide = true;
            manager.DebugDoGuide(one.Guide);

            Learner learner(game);
            while (game.RunUntil([&] { return manager.CurrentStep() == one.Guide; }, 3)) learner.FollowStep();
            CHECK(learner.Steps == one.Steps);
            CHECK_FALSE(manager.HasMark(one.Guide));
            CHECK(manager.IsFinished(one.Guide) == (one.Guide != GuideId::UseBooster603));
            if (one.Guide != GuideId::UseBooster603) continue;
            REQUIRE(game.RunUntil([] { return TestLevel::Level().IsStart; }));
            CHECK(TestLevel::Level().ExtraMoney == 2);
            CHECK(HotelItemModel::Instance().ItemNumber(603) == 1);  // the one that was taken along was a present
        }
    }
}

TEST_CASE("without energy the guide's booster isn't given, however often its level is tried") {
    TestGame game({.Prepare = &StandInSecondHotel});
    Hold nothingElse = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);
    game.Run(3);
    HotelEnergyModel::Instance().SetEnergy(0);
    auto& manager = HotelWorldGuideManager::Instance();
    for (int tries = 0; tries < 2; ++tries) {
        OpenPlainGoals();
        game.Run(2);
        manager.OpenGuide = true;
        manager.DebugDoGuide(GuideId::UseBooster603);
        Learner learner(game);
        while (game.RunUntil([&] { return manager.CurrentStep() == GuideId::UseBooster603; }, 3)) learner.FollowStep();
        CHECK(learner.Steps == 2);
        manager.OpenGuide = false;
        UIManager::Instance().CloseAllOpenWindows(true);
        game.Run(1);
    }
    CHECK(HotelItemModel::Instance().ItemNumber(603) == 1);
}

TEST_CASE("the guide to the first upgrade goes on at home when its window was closed during the delivery") {
    TestGame game({.Prepare = [] { StandAt(11004); }});
    Hold nothingElse = TaskSystem::Model::Instance().ChangeChokeTaskEvent(true);
    game.Run(3);
    auto& manager = HotelWorldGuideManager::Instance();
    manager.OpenGuide = true;
    manager.DebugDoGuide(GuideId::Upgrade1);
    Learner learner(game);
    auto follow = [&](int steps) {
        for (; steps > 0; --steps) {
            REQUIRE(game.RunUntil([&] { return manager.CurrentStep() == GuideId::Upgrade1; }, 10));
            learner.FollowStep();
        }
    };
    follow(4);
    game.Click("HotelUpgrade/Root/BGGroup/CloseButton");
    follow(2);
    CHECK(game.RunUntil([] { return bool(LevelObjWindow::Get()); }));
    CHECK((manager.IsFinished(GuideId::Upgrade1) && !manager.AnyMarked()));
}

TEST_CASE("the guide to the shop comes at its level, also to whoever has a star to spend") {
    TestRoom game({.Stars = 1}, {.Prepare = [] { StandAt(11008); }});
    auto& manager = HotelWorldGuideManager::Instance();
    auto isToShop = [&] { return manager.CurrentStep() == GuideId::Shop1; };
    manager.OpenGuide = true;
    TaskSystem::Model::Instance().StartTask();
    REQUIRE(game.RunUntil(isToShop));
    Learner learner(game);
    while (game.RunUntil(isToShop, 3)) learner.FollowStep();
    CHECK(learner.Steps == 3);
    CHECK(manager.IsFinished(GuideId::Shop1));
}
