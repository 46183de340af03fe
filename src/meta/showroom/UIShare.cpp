#include "app/core/DebugUtil.h"
#include "meta/postcards/PostCardModel.h"
#include "meta/rooms/visits/RoomPhoto.h"
#include "meta/showroom/Model.h"
#include "ui/common/CommonUtils.h"
#include "ui/window/UIWindow.h"

namespace Exhibition {

// The showroom is shared like the rooms of the album.
static Row<PostCardModel::PostCard> GetConfigByRoomId(int roomId) {
    for (const auto& row : Model::GetPostCards()) {
        if (std::ranges::count(row->RoomId, roomId) == 0) continue;
        PostCardModel::PostCard card;
        card.RoomId = row->RoomId;
        card.ShareImage = std::to_string(row->Id);
        card.ShareTitle = row->ShareTitle;
        card.ShareDesc = row->ShareDesc;
        card.ShareReward = row->ShareReward;
        return Row<PostCardModel::PostCard>(std::move(card));
    }
    return nullptr;
}

// A photo of the showroom, and the offer to share it; the first time is rewarded. Its second argument is whom to tell
// whether the photo was shared; the first, a place for the reward, isn't used.
class UIShare : public UIWindow, public TakesRoomPhoto {
public:
    Ref<Image> CaptureImage() override { return GetItem<Image>("Root/AspectRect/Image"); }

private:
    using OnOver = Delegate<void(bool isShared)>;

    void PrivateAwake() override {
        _card = GetConfigByRoomId(Model::Instance().RoomId);
        BindClick("Root/Share", {this, &UIShare::OnClickShare});
        BindClick("Root/CloseButton", [this](Node&) { CloseWindowWithinUIMgr(true); });
        ShowReward(*FindObj("Root/Share/Tips"));
    }

    void OnOpenWindow(const Args& args) override { _onOver = args.Get<OnOver>(1, nullptr); }

    void OnCloseWindow(bool) override { std::exchange(_onOver, nullptr)(_isShared); }

    void ShowReward(Node& tip) const {
        tip.SetActive(!PostCardModel::HasSharedReward(_card) && _card->ShareReward.size() >= 2);
        if (!tip.IsOn()) return;
        Node& cell = *tip.Find("Content/RewardCell");
        CommonUtils::SetRewardIconAndCount(cell.Get<Image>("IconImage"), cell.Get<Label>("CountText"),
                                           _card->ShareReward[0], _card->ShareReward[1], 0, "x");
    }

    void OnClickShare() {
        Ferrunkit::DebugUtil::Log("Click Share !");
        SpritePtr photo = CaptureImage()->Picture();
        if (!photo) return;
        Vec2 to = FindObj("Root/CloseButton/Icon")->Position().Flat();
        // The upload may outlast the window.
        auto onShared = [to, window = Ref<UIShare>(*this), card = _card](bool success) {
            if (success) PostCardModel::GetShareReward(card, {}, to);
            if (window) window->End(success);
        };
        PostCardModel::SharePhoto(_card, *photo->Picture, onShared);
    }

    void End(bool isShared) {
        _isShared = isShared;
        CloseWindowWithinUIMgr(true);
    }

    Row<PostCardModel::PostCard> _card;
    OnOver _onOver;
    bool _isShared = false;
};

WINDOW_CLASS_AT(UIShare, "Exhibition/ExhibitionShare")

}  // namespace Exhibition
