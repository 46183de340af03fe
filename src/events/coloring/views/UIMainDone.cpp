/*
 * Shows a finished picture, lets it paint itself through UIColorRendering, and offers to share it.
 * Show keeps the share button off until the replay reports its end. A tap then captures the
 * picture's node and hands it to PictureShare, whose answer comes to OnShareComplete, where the
 * reward is paid. The stored flag HasGetShareReward decides both whether the bubble is shown and
 * whether a share is paid.
 */
#include "events/coloring/views/UIMainDone.h"

#include "engine/ui/Graphic.h"
#include "events/coloring/Model.h"
#include "events/coloring/PictureShare.h"
#include "events/coloring/views/Studio.h"
#include "events/coloring/views/UIColorRendering.h"
#include "events/coloring/views/UIMainSelectLevel.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIRoot.h"

namespace EventColor {

constexpr const char *DonePicture = "Root/CenterGroup/PicBG/GameImage", *ShareButton = "Root/btnShare";

WINDOW_CLASS_AT(UIMainDone, UIMainDone::Path)

void UIMainDone::Open(int levelId, Action onOpenComplete) {
    Studio::Enter();
    Model::Instance().Open<UIMainDone>(Path, UIWindowType::PopupTip, levelId, onOpenComplete);
}

void UIMainDone::Bind() {
    FindObj(DonePicture)->Add<UIColorRendering>();
    OnButton("Root/Continue", [this] { MakeWayFor(&UIMainSelectLevel::Open); });
    OnButton(ShareButton, {this, &UIMainDone::OnShareCompletePic});
}

void UIMainDone::Show(const Args& args) {
    _levelId = args.Get<int>(1);
    _onOpenComplete = args.Get<Action>(2);
    Ref<Button> share = GetItem<Button>(ShareButton);
    // This has to come before Init, whose callback turns the button on again; a capture then holds
    // the whole replay.
    share->SetInteractable(false);
    GetItem<UIColorRendering>(DonePicture)->Init(_levelId, {this, [share] { share->SetInteractable(true); }});

    Node& bubble = *share->Host().Find("Bubble");
    bubble.SetActive(IsShareRewarded());
    if (bubble.IsOn()) {
        // The list is an item followed by its count: {5, 3} shows the icon of item 5 and "x3".
        // IsShareRewarded has made sure that both are there.
        const List<int>& reward = Model::ConfigBase()->ShareReward;
        bubble.Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(reward[0]));
        bubble.Get<Label>("Count")->SetText(Format("x{0}", reward[1]));
    }
    FindObj("Root/vfx_reward")->SetActive(true);
    AudioManager::PlaySound("sfx_Color_canvas_success");
}

bool UIMainDone::IsShareRewarded() const {
    return Model::ConfigBase()->ShareReward.size() >= 2 && !_model.GetData().HasGetShareReward;
}

void UIMainDone::OnShareCompletePic() {
    FindObj("Root/vfx_reward")->SetActive(false);  // its confetti would be in the picture
    Pixels picture = PictureShare::ScreenShotCamera(*UIRoot::Instance().mUICamera, *FindObj(DonePicture));
    PictureShare::ShareColor_Capture(_levelId, picture, {this, &UIMainDone::OnShareComplete});
}

void UIMainDone::OnShareComplete(bool isSuccess, int levelId) {
    // Asked again here, because the button stays usable after a paid share and a later success
    // must not pay twice.
    if (!isSuccess || !IsShareRewarded()) return;
    const List<int>& reward = Model::ConfigBase()->ShareReward;
    FindObj(ShareButton)->Find("Bubble")->SetActive(false);
    Model::SendBI(BIType::Share, std::to_string(levelId));
    _model.GetData().HasGetShareReward = true;
    Rewards::GrantAndFly({{reward[0], reward[1]}}, {ItemChangeReason::RoomShare, std::to_string(levelId)});
}

}  // namespace EventColor
