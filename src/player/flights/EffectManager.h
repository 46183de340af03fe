#pragma once
#include <functional>
#include <optional>

#include "app/core/Manager.h"
#include "player/flights/EffectFly.h"
#include "player/flights/FlyPlaces.h"
#include "ui/nodes/SimpleScenodePool.h"

// Effects over all windows, and rewards that fly to where the player sees them counted. Places are flat ones of the
// world; where a reward may find its counter by itself, a destination of (0, 0) lets it.
class EffectManager : public Manager<EffectManager> {
public:
    static constexpr const char* TypeName = "EffectManager";

    EffectManager();
    Ref<Node> EffectRoot();  // what flies is here
    void SetEndCallback(float seconds, Action action);

    // --- Effects that play in one place -----------------------------------------------------------------------------
    // For so many real seconds; 0: until somebody destroys it.
    Ref<Node> PlayEffect(const std::string& name, Ref<Node> parent, float seconds, bool destroy = true,
                         Action onEnd = nullptr, const std::string& folder = "UI/HotelEffects");
    // The same with an object of the map's pool. None before the first map.
    Ref<Node> PlayEffectCache(const std::string& name, Ref<Node> parent, float seconds, bool recycle = true,
                              Action onEnd = nullptr);
    std::shared_ptr<SimpleScenodePool> MapPool;  // the latest map sets it

    // --- Flights ----------------------------------------------------------------------------------------------------
    // onArrival comes after the seconds of the flight, whatever becomes of the object. None: there was nothing to fly.
    Ref<EffectFly> FlyObject(const Original& target, const SpritePtr& sprite, Vec2 from, Vec2 to, float seconds,
                             Action onArrival = nullptr, const FlightOptions& how = {});
    Ref<EffectFly> FlyObject(const Original& target, const SpritePtr& sprite, Vec2 from, Ref<Node> to, float seconds,
                             Action onArrival = nullptr, const FlightOptions& how = {});
    // One after the other, from a little beside each other; onArrival comes with the last.
    std::vector<Ref<EffectFly>> FlyObjects(const Original& target, Vec2 from, Vec2 to, float seconds, int count,
                                           Action onArrival = nullptr, const FlightOptions& how = {});
    bool FlySprite(const SpritePtr& sprite, Vec2 from, Vec2 to, float seconds, Action onArrival = nullptr,
                   const FlightOptions& how = {});
    bool FlySprite(const EffectData& data);

    // With objects of the map's pool.
    Ref<EffectFlyCache> FlyObjectCache(const EffectData& data);
    bool FlySpriteCache(const EffectData& data);
    bool FlyEffectCache(const EffectData& data);
    Ref<EffectFlyCache> FlyCoinCache(const EffectData& data);

    // --- Rewards ----------------------------------------------------------------------------------------------------
    Ref<EffectFly> FlyDiamond(Vec2 from, Vec2 to, float seconds, Action onArrival = nullptr,
                              const FlightOptions& how = {.PlayEndScale = false});
    // One diamond flies, whatever the count.
    std::vector<Ref<EffectFly>> FlyDiamonds(Vec2 from, Vec2 to, float seconds, int /*count*/,
                                            Action onArrival = nullptr,
                                            const FlightOptions& how = {.PlayEndScale = false}) {
        return {FlyDiamond(from, to, seconds, std::move(onArrival), how)};
    }
    Ref<EffectFly> FlyCoin(const std::string& effect, Vec2 from, Vec2 to, float seconds, Action onArrival = nullptr,
                           const FlightOptions& how = {.PlayEndScale = false});
    Ref<EffectFly> FlyStar(const Original& star, Vec2 from, Ref<Node> to, float seconds, Action onArrival = nullptr,
                           float scale = 1, float delayDestroy = 0);
    Ref<EffectFly> FlyRoomItemExp(const std::string& effect, Vec2 from, Ref<Node> to, float seconds,
                                  Action onArrival = nullptr, float scale = 1, float delayDestroy = 0);
    // Any item, to where its kind is counted. One icon flies, whatever the count.
    Ref<EffectFly> FlyRewards(int itemId, int count, Vec2 from, Vec2 to, float seconds, Action onArrival = nullptr,
                              const FlightOptions& how = {.Scale = 0.3f});

    // A window that shows its own counters answers where an item flies to, while it is open.
    using FlyDest = std::function<std::optional<Vec2>(int itemId)>;
    void SetInjectFlyDestFunc(FlyDest find) { _injectFlyDest = std::move(find); }
    void ClearInjectFlyDestFunc() { _injectFlyDest = nullptr; }
    Vec2 GetFlyDestPos(int itemId, Vec2 to) const;

private:
    struct EndCallback {
        float Delay;
        Action Call;
    };
    void OnFrame() override;
    Ref<EffectFly> SendOff(const Original& target, const SpritePtr& sprite, const FlightPath& path,
                           const FlightOptions& how);
    Ref<EffectFlyCache> FlyPooled(EffectData data, const std::string& effect, const char* sound = "");
    void TurnAndScale(EffectFly& flight, float seconds, float scale, float delayDestroy);

    Ref<Node> _effectRoot;
    std::vector<EndCallback> _callbacks;
    FlyDest _injectFlyDest;
};
