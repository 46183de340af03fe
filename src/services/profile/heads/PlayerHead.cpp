/*
 * Draws a portrait and its frame in a given node. In finds the head there or makes it from the
 * template and fits it to the place; Show or ShowOwn then sets the two pictures. A head of the
 * player's own compares its ids with the profile on each frame and redraws when they differ.
 */
#include "services/profile/heads/PlayerHead.h"

#include <algorithm>

#include "engine/content/Template.h"
#include "services/profile/UserProfileModel.h"
#include "ui/window/UIRoot.h"

PlayerHead& PlayerHead::In(Node& place) {
    Ref<Node> head = place.Find("HeadPortrait");
    if (!head) {
        head = UIRoot::LoadTemplet(Templet)->MakeIn(place);
        head->SetFirst();  // badges of the place lie over it
    }
    float room = std::min(place.Size().X, place.Size().Y);
    // The shorter side decides: a place of 120 by 90 scales a head 180 wide to 0.5. A place
    // without a size leaves the scale alone.
    if (room > 0) head->SetLocalScale(room / head->Size().X);
    return head->GetOrAdd<PlayerHead>();
}

void PlayerHead::Show(int portraitId, int frameId) {
    // Otherwise a reused head would be drawn over by OnFrame with the player's own look.
    _isOwn = false;
    Draw(portraitId, frameId);
}

void PlayerHead::ShowOwn() {
    const UserProfileModel& profile = UserProfileModel::Instance();
    _isOwn = true;
    Draw(profile.GetCurPortraitId(), profile.GetCurFrameId());
}

void PlayerHead::OnFrame() {
    if (!_isOwn) return;
    const UserProfileModel& profile = UserProfileModel::Instance();
    if (profile.GetCurPortraitId() != _portraitId || profile.GetCurFrameId() != _frameId) ShowOwn();
}

void PlayerHead::Draw(int portraitId, int frameId) {
    _portraitId = portraitId;
    _frameId = frameId;
    Portrait().SetSprite(UserProfileModel::GetPortraitSprite(portraitId));
    Host().Get<Image>("Image")->SetSprite(UserProfileModel::GetFrameSprite(frameId));
}
