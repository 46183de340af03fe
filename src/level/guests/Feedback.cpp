/*
 * Shows short-lived feedback over the map: coin texts that come from a pool, and marks copied from
 * parts of a bubble. Both are put under the MapUILayer of the current map, outside the bubble's
 * own tree, and tweens time when they are released or destroyed. ShowCoins and ShowMark also pass
 * their kind to TryFlyObjectIcon, which sends an icon to the HUD only if the level counts that
 * kind. What differs from mark to mark is in MarkLooks, and EndMark decides how a mark goes.
 */
#include "level/guests/Feedback.h"

#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "player/HotelUtils.h"
#include "player/flights/EffectManager.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/nodes/TransformExtension.h"
#include "ui/sound/AudioManager.h"

constexpr float CoinTextRise = 100, CoinTextSeconds = 2;
constexpr float ObjectiveFlightSeconds = 0.8f;
constexpr float ObjectiveIconZoom = 1.6f;  // the icons are drawn small, and would be lost in their own trail
constexpr float LikeSeconds = 1.8f;

// Seconds is how long the mark stays before EndMark takes over. A Sound of null is silent, and
// with Counts at None no icon flies, so FlyScale isn't read.
struct MarkLook {
    const char* Part;
    Vec2 Offset;
    float Seconds = 1.5f;
    const char* Sound = nullptr;
    eConditionType Counts = eConditionType::None;
    float FlyScale = 0;
};

// By FeedbackMark.
constexpr MarkLook MarkLooks[] = {
    {"Like", {50, 70}, LikeSeconds, "sfx_Level_Like", eConditionType::Like, 0.28f},
    {"Happy", {-70, 28}, 1.5f, "sfx_Level_Like", eConditionType::Satisfaction, 0.28f},
    {"ThankYou", {-80, 75}, 1.5f, nullptr, eConditionType::MatchRoom, 0.3f},
    {"LevelRush", {100, 50}},
    {"LevelRushLocal", {100, 50}},
    {"Thanksgiving", {100, 50}},
    {"CollectShow", {-80, 20}},
};

static Node& MarksLayer() { return *ClientMgr::Instance().MapBaseController->MapUILayer; }

// The place is in world space, but the offset is in the layer's own units. So the mark goes under
// the layer first, is then placed, and gets the offset added to its local position last.
static void PlaceOverMap(Node& mark, Vec3 at, Vec2 offset) {
    TransformExtension::ChangeParent(mark, MarksLayer(), true);
    mark.SetPosition(at);
    mark.SetLocalPosition(mark.LocalPosition() + Vec3(offset));
}

// Still hidden.
static Node& CopyOverMap(const Node& part, Vec3 at, Vec2 offset, const std::string& owner) {
    Node& copy = part.CopyTo(MarksLayer());
    copy.Name = owner + "_" + part.Name;
    PlaceOverMap(copy, at, offset);
    return copy;
}

static constexpr const char* LastClip = "NeedsIndicator_disappear";  // of marks that don't fade by themselves

static void EndMark(Node& mark, bool isLike) {
    Ref<HotelLevelCollection> level = ClientMgr::Instance().LevelCollection;
    // Only a like repeats, and only while a guide asks for it. The level is looked up anew each
    // time, since it may be gone when the delay is over; the mark then simply ends.
    if (!isLike || !level || !level->IsInGuide || !level->NeedShowRepeatLike) {
        Animator& motion = *mark.Get<Animator>();
        // The copy is destroyed when the closing clip ends. Without that clip nothing would remove
        // it, so it goes at once.
        if (!motion.Has(LastClip)) return mark.Destroy();
        return motion.Play(LastClip, {&mark, &Node::Destroy});
    }
    // Switching it off and on starts the mark over. The guide is asked again after another 1.8
    // seconds, so a like may outlast the guide's wish by up to one round before its closing clip.
    mark.SetActive(false);
    mark.SetActive(true);
    Tween::Call(LikeSeconds, {&mark, [&mark] { EndMark(mark, true); }});
}

void Feedback::ShowCoins(int money, Vec3 at, float flyScale) {
    Ref<Node> text = HotelMapBaseController::scenodePool().Create("UI/HotelUI/CommonText");
    if (!text) return;
    bool isDouble = HotelLevelCollection::Instance().ExtraMoney > 1;
    // Both variants are set each time, because a text from the pool may still show the one it was
    // last used for.
    text->Find("Root/SingleGold")->SetActive(!isDouble);
    text->Find("Root/DoubleGold")->SetActive(isDouble);
    Ref<Node> shown = text->Find(isDouble ? "Root/DoubleGold" : "Root/SingleGold");
    shown->Get<Image>("GoldCoinImage")
        ->SetSprite(isDouble ? HotelUtils::GetCurGameCoinDoubleSprite() : HotelUtils::GetCurGameCoinSprite());
    shown->Get<Label>("Text")->SetText("+" + std::to_string(money));

    // The text starts 100 below the given place and rises by 100 within 2 seconds, so it ends at
    // that place.
    PlaceOverMap(*text, at, {0, -CoinTextRise});
    Tween::MoveLocal(*text, text->LocalPosition() + Vec3(0, CoinTextRise), CoinTextSeconds)
        .SetEase(Ease::Linear)
        .OnComplete([text] { HotelMapBaseController::scenodePool().Release(text); });
    TryFlyObjectIcon(eConditionType::Money, text->Position(), flyScale);
}

void Feedback::ShowMark(FeedbackMark mark, const Node& bubble, Vec3 at, const std::string& owner) {
    const MarkLook& look = MarkLooks[size_t(mark)];
    bool isLike = mark == FeedbackMark::Like;
    // On Valentine's only the copied part changes: offset, time, sound and flight remain those of
    // the ordinary like.
    Ref<Node> part =
        bubble.Find(isLike && HotelLevelCollection::Instance().IsOnValentineActivity ? "LikeLove" : look.Part);
    Node& copy = CopyOverMap(*part, at, look.Offset, owner);
    copy.SetActive(true);
    Tween::Call(look.Seconds, {&copy, [&copy, isLike] { EndMark(copy, isLike); }});

    if (look.Sound) AudioManager::PlaySound(look.Sound);
    // The icon sets off from the part in the bubble, not from the copy with its offset.
    if (look.Counts != eConditionType::None) TryFlyObjectIcon(look.Counts, part->Position(), look.FlyScale);
}

void Feedback::ShowBlessing(int fortune, const Node& bubble, Vec3 at, const std::string& owner) {
    constexpr float ShownAt = 1, DrawnAt = 3, GoneAt = 6;
    // Every value other than 2 and 3 is shown as little luck.
    const char* lot = fortune == 2   ? "NeedsIndicator_Blessing_big"
                      : fortune == 3 ? "NeedsIndicator_Blessing_bad"
                                     : "NeedsIndicator_Blessing_little";
    Node& copy = CopyOverMap(*bubble.Find("Blessing"), at, {-80, 20}, owner);
    // All three delays count from this call, not from one another: the copy is hidden for 1
    // second, waits for 2, and shows its lot for the last 3.
    Tween::Call(ShownAt, {&copy, [&copy] { copy.SetActive(true); }});
    Tween::Call(DrawnAt, {&copy, [&copy, lot] { copy.Get<Animator>()->Play(lot); }});
    Tween::Call(GoneAt, {&copy, &Node::Destroy});
}

bool Feedback::TryFlyObjectIcon(eConditionType kind, Vec3 from, float scale) {
    auto hud = LevelHud::Get();
    // A level that counts something else, a missing HUD and a HUD without an objective icon all
    // give false, and nothing flies.
    if (kind != HotelLevelCollection::Instance().CompleteCondition || !hud || !hud->ObjectiveIcon) return false;
    Node& icon = hud->ObjectiveIcon->Host();
    // The caller's scale is enlarged by the zoom: a like's 0.28 becomes 0.28 * 1.6 = 0.448.
    return EffectManager::Instance().FlySpriteCache({.Sprite = hud->ObjectiveIcon->Picture(),
                                                     .SrcPos = from.Flat(),
                                                     .DestPos = icon.Position().Flat(),
                                                     .Time = ObjectiveFlightSeconds,
                                                     .Scale = scale * ObjectiveIconZoom,
                                                     .EndTrans = icon,
                                                     .HideImageEnd = true});
}
