/*
 * Fills the sign with a hotel's name, logo, stars and event badge, and fades it in and out.
 * SetData gives the content, and both animations share one tween.
 */
#include "meta/worldmap/RestaurantNameController.h"

#include "app/core/Registered.h"
#include "engine/ui/Graphic.h"
#include "meta/progress/HotelRestaurantModel.h"
#include "meta/worldmap/MapParts.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelReputationModel.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

Ref<RestaurantNameController> RestaurantNameController::Create(Node& parent) {
    return MapParts::Make<RestaurantNameController>(AssetPath, parent);
}

void RestaurantNameController::SetData(const HotelRestaurantModel& hotel) {
    constexpr int mostStars = 5;
    int mapId = hotel.StaticData->MapId;
    SetTerm(*Host().Get<Label>("Root/Bottom/Text"), hotel.StaticData->MapName);
    auto reputation = HotelReputationModel::Instance().GetMapCurReputationConfig(mapId);
    // A hotel without a reputation row shows no sign, and the rest is left as it was.
    Host().Find("Root")->SetActive(bool(reputation));
    if (!reputation) return;

    SpritePtr logo = HotelUtils::GetSprite("JournalIcon/JournalIcon", reputation->HotelImage);
    Host().Get<Image>("Root/Bottom/LogoIcon")->SetSprite(logo);
    Ref<Node> stars = Host().Find("Root/Middle/RanksContent");
    // Level 3 lights stars 0 to 2 and darkens 3 and 4; the template must hold five.
    for (int i = 0; i < mostStars; ++i) stars->Child(size_t(i)).Find("Star")->SetActive(i < reputation->Level);
    ShowBadge(mapId);
}

void RestaurantNameController::ShowBadge(int mapId) {
    SpritePtr picture;
    for (const HotelNameBadge& event : Registered<HotelNameBadge>::All()) {
        // The first event with a picture wins, and only on the newest map.
        if (!picture && mapId == MapParts::NewestMapId()) picture = event.Picture();
    }
    Ref<Node> badge = Host().Find("Root/Middle/LevelRushIcon");
    badge->SetActive(bool(picture));
    badge->Get<Image>("Image")->SetSprite(picture);
}

void RestaurantNameController::PlayAnimaIn() {
    Host().SetActive(true);
    FadeTo(1);
}

void RestaurantNameController::PlayAnimaOut() {
    FadeTo(0).OnComplete({this, [this] { Host().SetActive(false); }});
}

Tween& RestaurantNameController::FadeTo(float alpha) {
    constexpr float seconds = 0.35f;
    // Stops a fade-out under way, whose completion would otherwise hide a sign that is coming
    // back.
    _fade.Kill();
    // Returns the stored tween itself, so PlayAnimaOut hangs its completion on the one that Kill
    // can reach.
    return _fade = Tween::Fade(*Host().Get<CanvasGroup>("Root"), alpha, seconds);
}
