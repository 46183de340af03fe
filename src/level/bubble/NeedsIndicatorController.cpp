/*
 * Runs the patience clock of one order and reports what becomes of it through the order's own
 * callbacks. The owner hands over the order, starts the clock with the wish to show, then advances
 * it; at patience 0 the order times out. The timer holds the time, the wish and the patience,
 * while _order holds the rules and whom to tell. The clock's methods use _timer unchecked, so a
 * bubble has to come from Create.
 */
#include "level/bubble/NeedsIndicatorController.h"

#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/guests/Feedback.h"
#include "level/guests/PatienceTimer.h"
#include "level/run/HotelLevelCollection.h"
#include "player/flights/EffectManager.h"
#include "ui/nodes/TransformExtension.h"

// Also none when the template can't be found, so callers have to test the result.
Ref<NeedsIndicatorController> NeedsIndicatorController::Create(Ref<Node> parent, const std::string& name) {
    auto templet = parent ? Content::Instance().FindTemplate(PatienceTimer::BubblePath) : nullptr;
    if (!templet) return nullptr;
    Node& root = templet->MakeIn(*parent);
    root.Name = name;
    TransformExtension::Reset(root);
    auto& bubble = root.Add<NeedsIndicatorController>();
    bubble._timer = PatienceTimer::Attach(root);
    bubble._timer->OnChangePatience = {&bubble, &NeedsIndicatorController::OnChangePatience};
    return bubble;
}

// No callback of the order is run from here, unlike StopTime; the order itself is kept.
void NeedsIndicatorController::Reset() { _timer->HideAll(); }

// --- The clock ------------------------------------------------------------------------------------------------------

void NeedsIndicatorController::SetNeedsIndicatorData(NeedsIndicatorData order) {
    _order = std::move(order);
    _timer->PatienceList = _order.PatienceList;
    _hasOrder = true;
}

void NeedsIndicatorController::StartTime(const SpritePtr& wish, float additionalTime, int patiencePhase) {
    if (!_hasOrder) return;
    // A special guest overrides the phase asked for: with patiencePhase 1 it still starts at 3.
    _timer->Start(wish, additionalTime, _order.IsSpecialGuest ? MaxPatience : patiencePhase);
    if (_order.IsGoldOrderNow) _timer->TurnGolden();
    // In the mini timer the golden call is held back; SetUseMiniTimer makes it once the bubble
    // moves up.
    if (_order.IsGoldOrderNow && !_timer->IsMini()) _order.OnCallGoldOrder();
    _order.OnStartTime();
}

void NeedsIndicatorController::SetUseMiniTimer(bool mini) {
    // Asked before SetMini, which changes the answer. A running order that goes from mini to full
    // is announced; setting full twice announces nothing more.
    bool movesUp = !mini && IsTimeStart() && _timer->IsMini();
    _timer->SetMini(mini);
    if (movesUp && _order.IsLevelRushOrderNow) _order.OnCallLeveRushOrder();
    if (movesUp && _order.IsGoldOrderNow) _order.OnCallGoldOrder();
}

void NeedsIndicatorController::UpdateTimer(float dt) {
    if (!IsTimeStart()) return;
    _timer->Advance(dt);
    if (CurPatience() == 0) TimeOut();
}

void NeedsIndicatorController::ChangePatience(int patience) { _timer->ChangePatience(patience); }

void NeedsIndicatorController::OnChangePatience() { _order.OnChangePatience(CurPatience()); }

void NeedsIndicatorController::ResetTime() {
    if (!IsTimeStart()) return;
    // Read before StartTime fills the patience up again, so that OnResetTime hears the old value,
    // say 1 and not 3. The restart runs OnStartTime too.
    int before = CurPatience();
    StartTime(NeedsItemSprite(), _timer->ExtraSeconds());
    _order.OnResetTime(before);
}

void NeedsIndicatorController::StopTime() {
    _timer->Stop();
    _order.OnStopTime();
}

void NeedsIndicatorController::TimeOut() {
    _timer->RunOut();
    _order.OnTimeOut();
}

bool NeedsIndicatorController::IsTimeStart() const { return _timer->IsRunning(); }

int NeedsIndicatorController::CurPatience() const { return _timer->Patience(); }

SpritePtr NeedsIndicatorController::NeedsItemSprite() const { return _timer->Wish(); }

void NeedsIndicatorController::SetNeedsIndicatorSibling(bool asLast) { _timer->SetSibling(asLast); }

// --- What an order earns --------------------------------------------------------------------------------------------

void NeedsIndicatorController::ShowMoney(int money, Vec3 at) {
    constexpr float CoinScale = 0.13f;
    HotelLevelCollection::Instance().AddMoney(money);
    Feedback::ShowCoins(money, at, CoinScale);
}

bool NeedsIndicatorController::CanShowLike() const {
    // Patience has to be full: at 2 the order may still pay, but earns no like.
    return CurPatience() >= MaxPatience && HotelLevelCollection::Instance().IsEnableLike;
}

void NeedsIndicatorController::TryShowLike(Vec3 at) {
    if (!CanShowLike()) return;
    HotelLevelCollection::Instance().AddLike();
    Feedback::ShowMark(FeedbackMark::Like, Host(), at, Host().Name);
}

void NeedsIndicatorController::FlyMissSmile(Vec3 to, Ref<Node> endNode, float scale) {
    // The picture is borrowed from the bubble's own node; a bubble without one lets nothing fly.
    Ref<Image> smile = Host().Get<Image>("MissSmile/Image");
    if (!smile) return;
    EffectManager::Instance().FlySpriteCache({.Sprite = smile->Picture(),
                                              .SrcPos = NeedsIndicatorPosition().Flat(),
                                              .DestPos = to.Flat(),
                                              .Time = 0.8f,
                                              .Scale = scale,
                                              .EndTrans = endNode,
                                              .HideImageEnd = true});
}
