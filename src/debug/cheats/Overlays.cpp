/*
 * Shows debugging figures over the game: frame rate, device ids, account and save state, and
 * advert status. AddOverlays attaches one component to the overlay node and one to each of three
 * named children. The components share the switches in DebugModel: FpsButtonController flips
 * CloseFPS, and the frame rate and network texts read it again on each frame. A release build
 * hides the figures whatever the switches say.
 */
#include "debug/cheats/Overlays.h"

#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "debug/cheats/DebugModel.h"
#include "engine/data/Format.h"
#include "engine/data/Preferences.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Graphic.h"
#include "meta/home/ABTestModel.h"
#include "net/APIManager.h"
#include "net/account/AccountManager.h"
#include "save/Save.h"
#include "save/StorageManager.h"
#include "services/ads/AdLogicManager.h"
#include "services/plugins/ads/AdsManager.h"
#include "ui/common/CommonUtils.h"

namespace {

bool IsRelease() { return ConfigurationController::Instance().IsRelease(); }

bool AreOverlaysShown() {
    const auto& model = DebugModel::Instance();
    return !IsRelease() && !model.CloseDebug && !model.CloseFPS;
}

// The frames of the last second, and the ids of the device.
class ShowFPS : public Component {
    static constexpr float Interval = 1;

    void OnCreate() override {
        auto& platform = Ferrunkit::PlatformBridge::Instance();
        Host().Get<Label>("AndroidId")->SetText(Format("ANDROID_ID:{0}", platform.GetAdvertisingId()));
        Host().Get<Label>("DeviceId")->SetText(Format("DEVICEID:{0}", platform.GetDeviceId()));
    }

    void OnFrame() override {
        // This runs before the release check below, because a release build still has to hide the
        // texts.
        for (auto& text : Host().Children()) text->SetActive(AreOverlaysShown());
        if (IsRelease()) return;
        ++_frames;
        _elapsed += Clock::Instance().RealDelta();
        // The division below is thus always by more than one second. The start values of 30 frames
        // and 1 second pass this test on the first frame: with a delta of 0.02 s the label reads
        // 31 / 1.02, or 30.4.
        if (_elapsed <= Interval) return;
        Host().Get<Label>("Rate")->SetText(Format("FPS:{0:F1}", float(_frames) / _elapsed));
        _frames = 0;
        _elapsed = 0;
    }

    int _frames = 30;  // so that there is a reading from the first frame on
    float _elapsed = Interval;
};

// A place for a figure of memory; nothing writes into it.
class ShowMemory : public Component {
    // Decided once at creation, so unlike the other texts this one does not follow the button.
    void OnCreate() override { Host().Find("Text")->SetActive(!IsRelease()); }
};

// Who is logged in, how far the server's copy of the save is, and which adverts are at hand.
class ShowNetwork : public Component {
    static constexpr float Interval = 0.5f;

    void OnStart() override {
        _text = Host().Get<Label>("Text");
        Vec3 place = _text->Host().LocalPosition();
        // On wide screens only X is replaced; Y and Z keep the values from the layout.
        if (CommonUtils::IsWideScreenDevice()) _text->Host().SetLocalPosition({-20, place.Y, place.Z});
    }

    void OnFrame() override {
        _text->Host().SetActive(AreOverlaysShown());
        // Time is added up while the text is hidden too, so after half a second out of sight it is
        // refreshed in the very frame it reappears.
        _sinceRefresh += Clock::Instance().RealDelta();
        if (!AreOverlaysShown() || _sinceRefresh <= Interval) return;
        _sinceRefresh = 0;
        _text->SetText(Status());
    }

    static std::string Status() {
        // Indexed by the account status as a number, so the words must keep the order of its
        // values.
        static constexpr const char* logins[] = {"LOGOUT", "LOGIN_LOCKING", "LOGIN", "TOKEN_EXPIRED"};
        auto& platform = Ferrunkit::PlatformBridge::Instance();
        const auto& storage = StorageManager::Instance();
        const auto& ads = Tivlet::AdsManager::Instance();
        return Format("PlayerId:{0} Network:{1} Login:{2}\n", Save::Common().PlayerId.Get(),
                      Ferrunkit::Network::API::APIManager::Instance().HasNetwork(),
                      logins[int(Ferrunkit::Account::AccountManager::Instance().Status())]) +
               Format("LocalVer:{0} RemoteAck:{1} RemoteLocal:{2}\n\n", storage.LocalVersion(),
                      storage.RemoteVersionACK(), storage.RemoteVersionSYN()) +
               Format("Version:{0}({1})\n", platform.GetVersionName(), platform.GetVersionCode()) +
               Format("AB:{0}\n激励广告:{1}\n插屏广告:{2}\n广告位曝光数:{3}", ABTest::Model::ToString(),
                      ads.RewardVideoStatus(), ads.InterstitialStatus(),
                      AdLogicManager::Instance().ValidShouleTotalCnt);
    }

    Ref<Label> _text;
    float _sinceRefresh = 0;
};

// Switches the overlays, which stay off at each start.
class FpsButtonController : public Component {
    static constexpr const char* CloseFPSSaveKey = "CloseFPSSaveKey";  // 1: they are on

    void OnStart() override {
        _button = Host().Find("FpsButton");
        _button->Get<Button>()->Clicked.Add(&Flip);
        const auto& preferences = Preferences::Instance();
        // Only a stored 0 turns the overlays off. Without the key, CloseFPS keeps the value it
        // already has.
        if (preferences.Has(CloseFPSSaveKey) && preferences.GetInt(CloseFPSSaveKey) == 0)
            DebugModel::Instance().CloseFPS = true;
    }

    void OnFrame() override { _button->SetActive(!DebugModel::Instance().CloseDebug && !DebugModel::debugui()); }

    static void Flip() {
        // A reference into DebugModel, so the flip takes effect at once. The preference stores the
        // opposite sense: switching the overlays off sets CloseFPS to true and writes 0, which
        // OnStart reads back at the next launch.
        bool& areOff = DebugModel::Instance().CloseFPS;
        areOff = !areOff;
        Preferences::Instance().SetInt(CloseFPSSaveKey, areOff ? 0 : 1);
    }

    Ref<Node> _button;
};

}  // namespace

void AddOverlays(Node& overlay) {
    overlay.Add<FpsButtonController>();
    // The names must match the overlay's layout, since each result of Find is used without a test.
    overlay.Find("Fps")->Add<ShowFPS>();
    overlay.Find("Memory")->Add<ShowMemory>();
    overlay.Find("Network")->Add<ShowNetwork>();
}
