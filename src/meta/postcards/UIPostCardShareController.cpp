/*
 * Shows the photo of the current room, with a button to share it and one to decline. Both ways
 * lead to End, which closes the window and tells the caller whether the photo was shared. The room
 * is looked up once when the window awakes, and both the reward tip and the upload use that id. A
 * successful share pays its reward even when the window has closed before the answer comes.
 */
#include "app/core/DebugUtil.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "meta/postcards/PostCardModel.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/visits/RoomPhoto.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UINameConst.h"
#include "ui/window/UIWindow.h"

// The photo of an event's room that has just been finished, and the offer to share it. It takes where a reward flies
// to, and whom to tell whether the photo was shared.
class UIPostCardShareController : public UIWindow, public TakesRoomPhoto {
public:
    Ref<Image> CaptureImage() override { return GetItem<Image>("Root/Image"); }

private:
    using OnOver = Delegate<void(bool isShared)>;

    void PrivateAwake() override {
        _appearSeconds = CommonUtils::GetAnimTime(*GetComponent<Animator>(), "appear");
        Ferrunkit::DebugUtil::Log("the photo appears in {0} s", _appearSeconds);
        // Has to precede ShowReward, which finds the card by this id.
        if (auto room = Gameplay::RoomManager::Instance().CurrentInRoom()) _roomId = room->Id();
        BindClick("Root/PlayButtonGroup", {this, &UIPostCardShareController::OnClickShare});
        BindClick("Root/CloseButton", [this](Node&) { End(false); });
        ShowReward(*FindObj("Root/PlayButtonGroup/RewardTip"));
    }

    void OnOpenWindow(const Args& args) override {
        _destination = args.Get<Vec2>(0, {});
        _onOver = args.Get<OnOver>(1, nullptr);
        // Runs on ClientMgr and not on the window, so the global mask is lifted even if the window
        // closes before the delay is over.
        ClientMgr::Instance().StartRoutine(CommonUtils::DelayWork(_appearSeconds, &CommonUtils::CloseGlobalMask));
    }

    void ShowReward(Node& tip) const {
        auto card = PostCardModel::GetConfigByRoomId(_roomId);
        tip.SetActive(!PostCardModel::HasSharedReward(card) && card->ShareReward.size() >= 2);
        if (!tip.IsOn()) return;
        const auto& reward = card->ShareReward;
        CommonUtils::SetRewardIconAndCount(tip.Get<Image>("Icon"), tip.Get<Label>("Count"), reward[0], reward[1], 0,
                                           "+");
    }

    void OnClickShare() {
        Ferrunkit::DebugUtil::Log("Click Share !");
        SpritePtr photo = CaptureImage()->Picture();
        // Without a picture there is nothing to upload; the window stays open and the player can
        // still close it.
        if (!photo) return;
        // The upload may outlast the window.
        auto onShared = [window = Ref<UIPostCardShareController>(*this), to = _destination](bool success, int roomId) {
            if (success) PostCardModel::GetShareReward(roomId, {}, to);
            if (window) window->End(success);
        };
        PostCardModel::ShareRoom_Capture(_roomId, *photo->Picture, onShared);
    }

    void End(bool isShared) {
        // Taken out of the window first, because it is called after the window has closed.
        OnOver onOver = std::exchange(_onOver, nullptr);
        CloseWindowWithinUIMgr(true);
        onOver(isShared);
    }

    int _roomId = 0;
    float _appearSeconds = 1;
    Vec2 _destination;
    OnOver _onOver;
};

WINDOW_CLASS_AT(UIPostCardShareController, UINameConst::UIRoomCaptureController)
