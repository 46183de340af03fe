/*
 * Checks small parts of decorating on their own: the question before a purchase, the bar that
 * counts reputation, and the sound of a confirmed choice. The windows are opened directly and
 * filled by hand, and the sound is set off by its event, so no furnishing is needed first.
 */
#include "engine/content/Content.h"
#include "meta/decoration/TestRoom.h"
#include "meta/decoration/windows/UIDecorationExpBarController.h"
#include "meta/decoration/windows/UIDecorationNodeUnlockController.h"
#include "player/progress/HotelReputationModel.h"
#include "ui/sound/Audio.h"

TEST_CASE("the question before a purchase shows the price against the player's stars") {
    TestRoom room({.Stars = 40'000});
    auto panel = UIManager::Instance().OpenWindow<UIDecorationNodeUnlockController>("Home/UIDecorationNodeUnlock");
    std::string calls;
    for (std::string price : {"40001", "40000"}) {
        // The price is the number behind the comma. The window is filled twice, and the callbacks
        // of the second filling are the ones that count.
        panel->SetData({.Unlock_Cost = "150," + price}, [&] { calls += "closed"; }, [&] { calls += "bought "; });
        CHECK(room.Text("ItemCell/TitleText") == price + "/40000");
        // One star too few shows the lack. A price equal to the purse, 40000 of 40000, can be
        // paid.
        CHECK(bool(room.Find("UnlockNotEnoghResource")) == (price == "40001"));
    }
    room.Click("Root/Unlock");
    // The purchase must be reported before the closing.
    CHECK(calls == "bought closed");
}

TEST_CASE("the bar of reputation counts up to what has been earned") {
    TestRoom room({});
    auto& reputation = HotelReputationModel::Instance();
    auto bar = UIDecorationExpBarController::PopUp();
    Save::Hotel().IsReputationUnlock = true;
    reputation.SetOtherReputationExp(11, 1, "test", 7);
    bool isThere = false;
    bar->UpdateExp(true, [&] { isThere = true; });
    // The callback belongs to the end of the counting. It must not come during the call itself.
    CHECK(!isThere);
    CHECK(room.RunUntil([&] { return isThere; }));
    CHECK(room.Text("ExpBar/ProgressText") == Format("7/{0}", reputation.GetToNextLvExp(11)));
}

TEST_CASE("walls sound different from furniture") {
    for (bool isWall : {false, true}) {
        // A new game for each round keeps the sound of the first from being heard in the second.
        TestGame game;
        auto isHeard = [](const std::string& name) {
            auto clip = Content::Instance().FindSound("Audios/Sound/sfx_room_decor_" + name);
            return Ferrunkit::Audio::AudioManager::Instance().GetSoundAudio(clip) != nullptr;
        };
        CommonEvent::DispatchEvent(EventEnum::OnSelectComfirm, isWall);
        game.Frames(2);
        // Exactly one of the two clips may be heard, so a wall that sounded like both would fail
        // as well.
        CHECK(isHeard("selectedwall") == isWall);
        CHECK(isHeard("selected") != isWall);
    }
}
