/*
 * Decides which effect a reward flies with and where it lands, then launches it through FlyObject.
 * Diamonds, coins and stars have launches of their own. Most other kinds only settle a destination
 * or an end node and share the launch at the end of FlyRewards, which also sends the audio events.
 * A destination of about (0, 0) stands for none given, and is then filled from a counter, from the
 * window's injected function or from a registered place.
 */
#include "app/buses/EventDispatcher.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/content/Template.h"
#include "engine/motion/Tween.h"
#include "player/HotelUtils.h"
#include "player/Whereabouts.h"
#include "player/flights/CurrencyUtils.h"
#include "player/flights/DecorationEvent.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/ItemKind.h"

// Which rewards fly where.
using Ferrunkit::DebugUtil;
using enum eBoosterType;

static Original Load(const std::string& path) {
    return Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
}

// The counter of a currency on the open bar, on top of which a window may show its own.
static Ref<Node> CounterOf(TopCurrencyType type) {
    auto bar = CurrencyUtils::InsUi();
    if (!bar) return nullptr;
    auto icon = CurrencyUtils::GetTransform(type);
    // An icon that is switched off can't serve as a visible landing place, so the bar's own is
    // taken instead.
    return icon && icon->IsActive() ? icon : bar->GetIconTransform(type);
}

static bool AreCountersShown() {
    return CurrencyUtils::InsUi() || CurrencyUtils::GetCurrencyRect(TopCurrencyType::Coin) ||
           CurrencyUtils::GetCurrencyRect(TopCurrencyType::Diamond) ||
           CurrencyUtils::GetActivtyTransform(TopCurrencyType::Energy);
}

// --- Currencies -----------------------------------------------------------------------------------------------------

// Where a currency lands that was given no place: on its counter.
static Ref<Node> FindLanding(TopCurrencyType type, Vec2& to) {
    // A place from the caller wins: it stays untouched and the empty result says that no counter
    // was chosen. Otherwise the place is written back through the reference, or left near (0, 0)
    // if no counter is found.
    if (to.Length() >= 1e-5f) return nullptr;
    auto counter = CounterOf(type);
    // The separate counter is tried only while no bar is open. An open bar that lacks the icon
    // gives none.
    if (!counter && !CurrencyUtils::InsUi()) counter = CurrencyUtils::GetCurrencyRect(type);
    if (counter) to = counter->Position().Flat();
    return counter;
}

Ref<EffectFly> EffectManager::FlyDiamond(Vec2 from, Vec2 to, float seconds, Action onArrival,
                                         const FlightOptions& how) {
    FlightOptions own = how;
    // A counter found here replaces the caller's EndTrans, whereas FlyCoin lets the caller's go
    // first.
    if (auto counter = FindLanding(TopCurrencyType::Diamond, to)) own.EndTrans = counter;
    auto flight = FlyObject(Load("UI/HotelEffects/vfx_Trail_Diamond_0"), nullptr, from, to, seconds, onArrival, own);
    if (!flight) return nullptr;
    // Set after the launch, as the component exists only from then on.
    flight->SoundAttach = "sfx_ui_Common_Diamond_down";
    flight->SoundFlying = "sfx_ui_Common_Diamond";
    return flight;
}

Ref<EffectFly> EffectManager::FlyCoin(const std::string& effect, Vec2 from, Vec2 to, float seconds, Action onArrival,
                                      const FlightOptions& how) {
    FlightOptions own = how;
    auto counter = FindLanding(TopCurrencyType::Coin, to);
    if (!own.EndTrans) own.EndTrans = counter;
    auto flight = FlyObject(Load(PathManager::HotelEffects(effect)), nullptr, from, to, seconds, onArrival, own);
    if (!flight) return nullptr;
    flight->SoundAttach = "sfx_ui_Common_Coins_down";
    flight->SoundFlying = "sfx_ui_Common_Coins";
    return flight;
}

void EffectManager::TurnAndScale(EffectFly& flight, float seconds, float scale, float delayDestroy) {
    Vec3 size = flight.Host().LocalScale();
    // The scale is relative to the size the object has after its launch: 0.5 with a scale of 2
    // ends at 1. Depth always ends at 1.
    Tween::Scale(flight.Host(), {size.X * scale, size.Y * scale, 1}, seconds);
    Tween::RotateBy(flight.Host(), 360, seconds);
    flight.How.DelayDestroy = delayDestroy;
}

Ref<EffectFly> EffectManager::FlyStar(const Original& star, Vec2 from, Ref<Node> to, float seconds, Action onArrival,
                                      float scale, float delayDestroy) {
    Original trail = Load(DecorationEvent::StarTrail());
    auto flight = FlyObject(star, nullptr, from, to, seconds, std::move(onArrival));
    // The trail gets the same ends and seconds as the star, hence the same curve, and follows 0.05
    // behind. It carries no callback, so onArrival comes once.
    if (trail) FlyObject(trail, nullptr, from, to, seconds, nullptr, {.Delay = 0.05f});
    if (flight) TurnAndScale(*flight, seconds, scale, delayDestroy);
    return flight;
}

Ref<EffectFly> EffectManager::FlyRoomItemExp(const std::string& effect, Vec2 from, Ref<Node> to, float seconds,
                                             Action onArrival, float scale, float delayDestroy) {
    Original trail = Load(effect);
    if (!trail) {
        DebugUtil::LogError("path = {0}资源未找到", effect);
        return nullptr;
    }
    auto flight = FlyObject(trail, nullptr, from, to, seconds, std::move(onArrival), {.Delay = 0.05f});
    if (!flight) return nullptr;
    TurnAndScale(*flight, seconds, scale, delayDestroy);
    if (Whereabouts::Instance().CurMapMode != eMapMode::ChallengeCup) return flight;
    for (auto& part : flight->Host().Children()) part->SetActive(false);  // unseen, it still lands and goes
    return flight;
}

// --- Any reward -----------------------------------------------------------------------------------------------------

// The effect of the coins of the highest world, which these become.
static std::string HighestCoinEffect() {
    int highest = Whereabouts::Instance().MaxWorldID();
    auto world = WorldConfigModel::GetConfigWorld(highest);
    // A world without configuration is logged and replaced by the current world's effect, so the
    // coins still get one.
    if (world) return world->FlyCoinEffect;
    DebugUtil::LogError("世界货币配置错误 {0}", highest);
    return HotelUtils::GetCurWorldCoinEff();
}

static std::string CoinEffect(int itemId) {
    auto world = WorldConfigModel::GetConfigWorldByCoinId(itemId);
    return world ? world->FlyCoinEffect : HotelUtils::GetCurWorldCoinEff();
}

Ref<EffectFly> EffectManager::FlyRewards(int itemId, int /*count*/, Vec2 from, Vec2 to, float seconds, Action onArrival,
                                         const FlightOptions& how) {
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    Original trail = Load("UI/HotelEffects/vfx_FlyTrail_Star");
    SpritePtr icon = item ? HotelItemModel::GetItemSprite(itemId) : nullptr;
    if (!item) DebugUtil::LogError("FlyReward {0} error :rewardConfig == null", itemId);
    if (item && !trail) DebugUtil::LogError("FlyReward failed to load UI/HotelEffects/vfx_FlyTrail_Star templet.");
    if (item && trail && !icon) DebugUtil::LogError("FlyReward failed to GetCommonSprite:{0}", item->Image);
    // Each check above logs only if the earlier ones passed, so one failure gives one message.
    // Nothing has been queued yet, so onArrival does not run. This holds for currencies too,
    // although they bring effects of their own.
    if (!item || !trail || !icon) return nullptr;

    // Must come before isOpen is worked out: a place found here counts as given, and the cases
    // that test isOpen then leave it alone. If the function has no answer, the destination stays
    // (0, 0).
    if (to == Vec2() && _injectFlyDest && !AreCountersShown()) to = _injectFlyDest(itemId).value_or(to);
    const FlightOptions currency{1, 0, 2, how.EndTrans, true, false};
    const bool isOpen = to.Length() < 1e-5f;  // it may choose its place
    auto place = [&](std::string_view name) { return FlyPlaces::Find(name).value_or(Vec2()); };
    FlightOptions own = how;
    // Overrides the caller's value, but only for the shared launch at the end, as the currencies
    // and the star use options of their own.
    own.DelayDestroy = 1;
    const ItemKind& kind = ItemKind::OfType(item->Type);
    // A positive scale of the kind goes before the caller's. Zero leaves how.Scale in force.
    if (kind.FlightScale > 0) own.Scale = kind.FlightScale;
    Ref<EffectFly> flight;
    switch (kind.Kind) {
        case Diamond: flight = FlyDiamond(from, to, seconds, onArrival, currency); break;
        case Coin: flight = FlyCoin(CoinEffect(itemId), from, to, seconds, onArrival, currency); break;
        case AutoConvertCoin: flight = FlyCoin(HighestCoinEffect(), from, to, seconds, onArrival, currency); break;
        case Star: {
            auto counter =
                isOpen && CurrencyUtils::InsUi() ? CurrencyUtils::GetTransform(TopCurrencyType::Star) : nullptr;
            if (counter) to = counter->Position().Flat();
            // The caller's end node goes before the counter, though the destination still moves to
            // the counter. The fields not named keep their defaults.
            FlightOptions star{how.Scale, 0, 2, how.EndTrans ? how.EndTrans : counter};
            flight = FlyObject(trail, icon, from, to, seconds, onArrival, star);
            break;
        }
        case Energy:
        case EnergyInfinite:
        case EnergyUpperLimit: {
            auto counter = isOpen ? CounterOf(TopCurrencyType::Energy) : nullptr;
            // CounterOf finds nothing without a bar, so the activity's energy counter is used,
            // unless the caller has named an end node.
            if (isOpen && !CurrencyUtils::InsUi() && !how.EndTrans) {
                counter = CurrencyUtils::GetActivtyTransform(TopCurrencyType::Energy);
            }
            if (counter) to = counter->Position().Flat();
            if (!own.EndTrans) own.EndTrans = counter;
            break;
        }
        case MoveSpeedAddition:
        case WorkTimeAddition:
        case CoinAddition:
        case InfinityFlyShoes:
        case InfinitySandglass:
        case InfinityDoublecoins:
            // While the place of the first booster before a level can be found, these boosters
            // take half a second whatever was asked. The kinds after the fallthrough keep the
            // caller's time.
            if (FlyPlaces::Find(FlyPlaces::LevelBooster1)) seconds = 0.5f;
            [[fallthrough]];
        case ResetPatient:
        case FinishNow:
        case ThanksgivingToken:
        case Easter2022Tickets:
        case CustomGuestMaterial:
        case FishPoolItem:
        case FishPool: to = GetFlyDestPos(itemId, to); break;
        // Fragments go where the item that they belong to by SubId would go.
        case ItemFragments: to = GetFlyDestPos(item->SubId, to); break;
        case XmasCanivalToken:
            // A given place is kept here, while the kinds above ask GetFlyDestPos even then and
            // may be sent elsewhere.
            if (isOpen) to = GetFlyDestPos(itemId, to);
            break;
        case ExhibitionFurniture: to = place(FlyPlaces::Exhibition); break;
        case Portrait:
        case PortraitFrame:
            if (isOpen) to = place(FlyPlaces::HeadRoot);
            break;
        case Fashion: return nullptr;  // it has a window of its own
        default: break;
    }
    // A currency whose own effect didn't load goes on to the shared flight. Its failed launch
    // queued no callback, so onArrival still runs only once.
    if (flight) return flight;

    CommonEvent::DispatchEvent(EventEnum::OnFlyStarAudio);
    // Captured by copy because it runs after this function has returned. It wraps onArrival so
    // that the closing audio event follows it and pairs with the one sent above.
    auto land = [=] {
        onArrival();
        CommonEvent::DispatchEvent(EventEnum::OnFlyStarOverAudio);
    };
    return FlyObject(trail, icon, from, to, seconds, land, own);
}

Vec2 EffectManager::GetFlyDestPos(int itemId, Vec2 to) const {
    if (_injectFlyDest) {
        // The window's answer goes before everything else, even a place from the caller.
        if (auto place = _injectFlyDest(itemId)) return *place;
    }
    auto item = HotelItemModel::GetItemConfigByID(itemId);
    if (!item) return {};
    const ItemKind& kind = ItemKind::OfType(item->Type);
    // With only FliesTo named, a caller's (3, 1) is kept. With OtherwiseTo named as well it is
    // ignored: the first place is tried, then the second, then (0, 0).
    if (kind.FliesTo.empty() || (kind.OtherwiseTo.empty() && to != Vec2())) return to;
    if (auto place = FlyPlaces::Find(kind.FliesTo)) return *place;
    return FlyPlaces::Find(kind.OtherwiseTo).value_or(Vec2());
}
