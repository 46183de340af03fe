#pragma once
#include "engine/draw/Sprite.h"
#include "engine/motion/Tween.h"

class HotelRestaurantModel;

// What a live event pins to the name of the newest hotel; none while it has nothing to show.
struct HotelNameBadge {
    SpritePtr (*Picture)();
};

// The sign over the chosen hotel: emblem, name, and the stars of its reputation.
class RestaurantNameController : public Component {
public:
    static constexpr const char* AssetPath = "UI/TarvikMaps/WorldCommon/RestaurantTimingRewardGenerator";

    static Ref<RestaurantNameController> Create(Node& parent);
    void SetData(const HotelRestaurantModel& hotel);
    void PlayAnimaIn();
    void PlayAnimaOut();

private:
    Tween& FadeTo(float alpha);
    void ShowBadge(int mapId);

    Tween _fade;
};
