#include "events/common/offers/OrderHooks.h"

#include "engine/ui/Graphic.h"
#include "events/common/offers/Event.h"
#include "guide/HotelGameGuideManager.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/guests/PatienceTimer.h"
#include "level/orders/OrderAttrManager.h"
#include "level/run/HotelLevelCollection.h"

namespace Activity {

namespace {

using GuideEvent = HotelGGEventTypeEnum;

constexpr int GoldenOrderGuide = 999, GoldenOrderGuideOfPlus = 1000;

// The parts of a guest's bubble that a badge has.
struct BadgeParts {
    const char *Badge, *BadgeImage, *RisingImage;
    void (Guest::*Rise)(Vec3);
    GuideEvent FirstSeen;
};

// By OrderBadge.
constexpr BadgeParts AllBadgeParts[] = {
    {"Timer/CollectShow", "Timer/CollectShow/Image_CollectShow", "CollectShow/CollectShow/Image_CollectShow",
     &Guest::TryShowActivityCollect, GuideEvent::None},
    {"Timer/LevelRush", "Timer/LevelRush/Image_LevelRush", "LevelRush/LevelRush/Image_LevelRush",
     &Guest::TryShowLevelRush, GuideEvent::LevelRushOrder},
    {"Timer/Thanksgiving", "Timer/Thanksgiving/Image_Thanksgiving", "Thanksgiving/Thanksgiving/Image_Thanksgiving",
     &Guest::TryShowThanksgiving, GuideEvent::ThanksgivingOrder},
};

const BadgeParts& PartsOf(OrderBadge badge) { return AllBadgeParts[size_t(badge)]; }

bool HasMark(const Guest& guest, OrderAttrType mark) { return std::ranges::count(guest.orders, mark) > 0; }
bool IsGuideDone(int group) { return HotelGameGuideManager::Instance().GetGameGuideState(group); }
bool IsPlainLevel() { return ClientMgr::Instance().IsMapMain() && !HotelLevelCollection::Instance().IsInGuide; }

// Until golden orders have been explained, those of the first winning streak get no badge besides.
bool IsKeptPlain(const Guest& guest) {
    return HasMark(guest, OrderAttrType::WinStreak2) && !IsGuideDone(GoldenOrderGuide) &&
           !IsGuideDone(GoldenOrderGuideOfPlus);
}

void TellGuidesOf(GuideEvent seen) {
    HotelLevelCollection::Instance().TellGuidesOnce(seen, ClientMgr::Instance().CurLevelId());
}

}  // namespace

// --- Marked orders --------------------------------------------------------------------------------------------------

bool MarkedOrderHook::IsEventOn() const {
    return _event.IsActivityOpened() || (_rules.GoesOnInReward && _event.IsActivityInReward());
}

void MarkedOrderHook::OnLevelStart(int levelId) {
    OrderAttrBase::OnLevelStart(levelId);
    _levelId = levelId;
    _hasPaid = false;
    if (ClientMgr::Instance().CurMapMode == eMapMode::Extreme || !IsEventOn()) return;
    CountRemain = _rules.Count(levelId);
    _icon = CountRemain > 0 ? _rules.Icon() : nullptr;
}

void MarkedOrderHook::OnLevelEnd(bool success) {
    if (success || _rules.PaysWhenLost) Pay();
}

void MarkedOrderHook::OnLevelQuit() {
    if (_rules.PaysWhenLost) Pay();
    OrderAttrBase::OnLevelQuit();
}

void MarkedOrderHook::Pay() {
    bool isInTime = _rules.PaysWhenOver || IsEventOn();
    if (CountFinished < 1 || !isInTime || std::exchange(_hasPaid, true)) return;
    _rules.Pays(CountFinished, _levelId);
}

void MarkedOrderHook::OnOrderGenerate(Guest& guest, bool isLoverCall) {
    if (isLoverCall || HasMark(guest, Type())) return;
    if (HasOwnBadge() && (!IsPlainLevel() || IsKeptPlain(guest))) return;
    OrderAttrBase::OnOrderGenerate(guest, isLoverCall);
}

void MarkedOrderHook::OnOrderStart(Guest& guest) {
    const BadgeParts& parts = PartsOf(_rules.Badge);
    Node& bubble = *guest.NeedsIndicator();
    bubble.Find(parts.Badge)->SetActive(IsBadgeTaken(guest));
    if (!HasMark(guest, Type())) return;
    if (_icon) bubble.Get<Image>(parts.BadgeImage)->SetSprite(_icon);
    if (!guest.UseMiniTimer()) TellGuides();
}

// By this event, or by another that shares it.
bool MarkedOrderHook::IsBadgeTaken(const Guest& guest) const {
    return std::ranges::any_of(guest.orders, [this](OrderAttrType mark) {
        auto* hook = dynamic_cast<MarkedOrderHook*>(OrderAttrManager::Instance().GetOrderBase(mark).Get());
        return hook && hook->_rules.Badge == _rules.Badge;
    });
}

void MarkedOrderHook::OnOrderFinished(Guest& guest, Vec3 position, float delay) {
    OrderAttrBase::OnOrderFinished(guest, position, delay);
    _rules.OnServed(CountFinished);
    auto rise = [&guest, &parts = PartsOf(_rules.Badge), icon = _icon](Vec3 at) {
        if (icon) guest.NeedsIndicator()->Get<Image>(parts.RisingImage)->SetSprite(icon);
        (guest.*parts.Rise)(at);
    };
    guest.DelayDo({&guest, rise}, position, delay);
}

void MarkedOrderHook::Unmark(Guest& guest) {
    if (HasOwnBadge()) std::erase(guest.orders, Type());
}

void MarkedOrderHook::TellGuides() {
    if (HasOwnBadge()) TellGuidesOf(PartsOf(_rules.Badge).FirstSeen);
}

// --- Golden orders --------------------------------------------------------------------------------------------------

void GoldenOrderHook::OnLevelStart(int levelId) {
    OrderAttrBase::OnLevelStart(levelId);
    if (ClientMgr::Instance().IsMapMain() && _event.IsActivityOpened()) CountRemain = _rules.Count(levelId);
}

// A lover's first order is left to the guide that explains lovers.
void GoldenOrderHook::OnOrderGenerate(Guest& guest, bool isLoverCall) {
    bool knowsLovers =
        HotelLevelCollection::Instance().HasToldGuides(GuideEvent::LoverCallService) || IsGuideDone(GoldenOrderGuide);
    if (!IsPlainLevel() || (isLoverCall && !knowsLovers) || HasMark(guest, Type())) return;
    OrderAttrBase::OnOrderGenerate(guest, isLoverCall);
}

void GoldenOrderHook::OnOrderStart(Guest& guest) {
    if (!HasMark(guest, Type())) return;
    guest.NeedsIndicator()->Get<PatienceTimer>()->TurnGolden();
    if (!guest.UseMiniTimer()) TellGuidesOf(GuideEvent::GoldOrder);
}

void GoldenOrderHook::OnUseMiniTimer(Guest&) { TellGuidesOf(GuideEvent::GoldOrder); }

void GoldenOrderHook::OnOrderTimeOut(Guest& guest) { std::erase(guest.orders, Type()); }

}  // namespace Activity
