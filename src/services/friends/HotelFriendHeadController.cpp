/*
 * Puts a friend's round photo into a place of the UI: MakeIn builds the head from its template,
 * and UpdateImage loads the picture from HeadUrl, which has to be set before.
 */
#include "services/friends/HotelFriendHeadController.h"

#include <algorithm>

#include "engine/content/Template.h"
#include "services/profile/heads/WebPicture.h"
#include "ui/window/UIRoot.h"

HotelFriendHeadController& HotelFriendHeadController::MakeIn(Node& place) {
    if (Ref<Node> former = place.Find("FriendHead")) former->DestroyNow();
    Node& head = UIRoot::LoadTemplet("HotelUI/FriendHead")->MakeIn(place);
    head.SetFirst();  // badges of the place lie over it
    float room = std::min(place.Size().X, place.Size().Y);
    // A place without a size would scale the head to nothing, so the template's scale stays then.
    if (room > 0) head.SetLocalScale(room / head.Size().X);
    return head.Add<HotelFriendHeadController>();
}

void HotelFriendHeadController::UpdateImage() {
    WebPicture::Show(*Host().Get<Image>("Image"), HeadUrl, WebPicture::Cut::Round);
}
