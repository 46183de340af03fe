#pragma once
#include "TestPayments.h"
#include "engine/content/Content.h"
#include "net/APIManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/sound/Audio.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UINameConst.h"

// What the tests of offers share.
namespace TestOffers {

inline int Owned(int item) { return HotelItemModel::Instance().ItemNumber(item); }
inline int Diamonds() { return Owned(101); }

inline void Picture(TestGame& game, const std::string& name) { game.Picture("offer_" + name); }

inline bool IsHeard(const std::string& sound) {
    auto clip = Content::Instance().FindSound("Audios/Sound/" + sound);
    REQUIRE(clip);
    return Ferrunkit::Audio::AudioManager::Instance().GetSoundAudio(clip) != nullptr;
}

inline void CloseNotice(TestGame& game, const std::string& key) {
    REQUIRE(game.RunUntil([&] { return bool(game.Find("MiddleGroup/Title")); }, 3));
    CHECK(game.Text("MiddleGroup/Title") == Localized(key));
    game.Click("ButtonGroup/YesButton");
    game.Run(0.5);
}

inline void CloseChest(TestGame& game) {
    auto chest = [] { return TestGame::Window(UINameConst::GiftBagWindow); };
    REQUIRE(chest());
    for (int taps = 0; chest() && taps < 30; ++taps) {
        game.TapAt({667, 80});
        game.Run(0.4);
    }
    REQUIRE_FALSE(chest());
    game.Run(2);
}

// The button leads to the notice, and not to the store.
inline void CheckRefusedOffline(TestGame& game, const std::string& button) {
    using namespace Ferrunkit::Network::API;
    DeviceNetwork::Instance().Status = DeviceNetwork::None;
    REQUIRE(game.RunUntil([] { return !APIManager::Instance().HasNetwork(); }));
    game.Click(button);
    CloseNotice(game, "UI_store_common_offlineerr_text");
    CHECK_FALSE(game.Window(PaymentSheet::Path));
    CHECK(game.Find(button));
}

}  // namespace TestOffers
