/*
 * Passes calls about currency counters on to three kinds of display held in one shared record: the
 * bar, the widgets that windows own, and nodes registered per currency. Calls that lay out the bar
 * or look for an icon on it open it first; those that update numbers or take back a layout leave a
 * closed bar closed. A flight reads its sound and counter from one table by resource id, and the
 * bar counts only once the flight lands.
 */
#include "player/flights/CurrencyUtils.h"

#include <algorithm>
#include <map>

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/UserData.h"
#include "ui/nodes/TimeTools.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;
using Gameplay::UserData;

static constexpr float CountSeconds = 0.5f;

namespace {
// Both lists keep the order in which displays were added, and the lookups start from the end, so a
// later window covers an earlier one.
struct Displays : Singleton<Displays> {
    Ref<CurrencyBar> Bar;
    std::vector<Ref<CurrencyWidget>> Widgets;
    std::map<TopCurrencyType, std::vector<Ref<Node>>> Rects;
    bool AnswersSelectPanel = false;
};
}  // namespace

// --- The bar --------------------------------------------------------------------------------------------------------

Ref<CurrencyBar> CurrencyUtils::InsUi() { return Displays::Instance().Bar; }
void CurrencyUtils::SetInsUi(Ref<CurrencyBar> bar) { Displays::Instance().Bar = bar; }

void CurrencyUtils::OpenWindow() {
    // The reference given through SetInsUi is the only sign of an open bar, so a bar that never
    // registers would be opened again by each call.
    if (InsUi()) return;
    UIManager::Instance().OpenWindow(UINameConst::UICurrencyGroup, UIWindowType::Fixed);
}

// The bar, opened if need be.
static Ref<CurrencyBar> OpenBar() {
    CurrencyUtils::OpenWindow();
    // Can still be none if the window hasn't registered itself by now, which is why the callers
    // check it and return 0 seconds.
    return CurrencyUtils::InsUi();
}

float CurrencyUtils::Show(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers) {
    auto bar = OpenBar();
    return bar ? bar->Show(layout, animate, updateNumbers) : 0;
}

float CurrencyUtils::Show(TopCurrencyType types, bool animate, bool updateNumbers) {
    // Just the type is set; order, spacing, padding and alignment stay empty and so follow the
    // layouts below.
    return Show(UICurrencyLayoutInfo{.CurrencyType = types}, animate, updateNumbers);
}

float CurrencyUtils::Push(const UICurrencyLayoutInfo& layout, bool animate, bool updateNumbers, Seconds duration) {
    auto bar = OpenBar();
    return bar ? bar->Push(layout, animate, updateNumbers, duration) : 0;
}

float CurrencyUtils::Push(TopCurrencyType types, bool animate, bool updateNumbers, Seconds duration) {
    // Owner stays null here, so a layout that has to be found again by TakeBack needs the other
    // overload.
    return Push(UICurrencyLayoutInfo{.CurrencyType = types}, animate, updateNumbers, duration);
}

float CurrencyUtils::Pop(Seconds duration) {
    auto bar = OpenBar();
    return bar ? bar->Pop(duration) : 0;
}

void CurrencyUtils::TakeBack(const void* owner) {
    // Asks InsUi, not OpenBar: opening a bar merely to remove a layout from it would be pointless.
    if (auto bar = InsUi()) bar->TakeBack(owner);
}

float CurrencyUtils::RefreshByLayoutInfoStack(Seconds duration) {
    auto bar = OpenBar();
    return bar ? bar->Refresh(duration) : 0;
}

void CurrencyUtils::Append(TopCurrencyType types, Action then) {
    if (auto bar = OpenBar()) bar->Append(types);
    // Runs 0.1 seconds later whether or not there is a bar, so callers can rely on it to go on.
    if (then) TimeScheduler::Schedule(0.1f, std::move(then));
}

void CurrencyUtils::StaticUpdate() {
    if (auto bar = InsUi()) bar->UpdateText(TopCurrencyType::All, -1);
}

void CurrencyUtils::OpenAndStaticUpdate() {
    OpenBar();
    StaticUpdate();
}

void CurrencyUtils::AnimateUpdate(TopCurrencyType types, float duration) {
    if (auto bar = InsUi()) bar->UpdateText(types, duration);
}

// --- Displays of windows --------------------------------------------------------------------------------------------

void CurrencyUtils::AddCurrencyController(Ref<CurrencyWidget> widget) {
    DebugUtil::LogTagged("Add Currency", "AddCurrencyController");
    auto& widgets = Displays::Instance().Widgets;
    // Adding a widget twice keeps its first place; to bring it to the front it must be removed and
    // added again.
    if (std::ranges::find(widgets, widget) == widgets.end()) widgets.push_back(widget);
}

void CurrencyUtils::RemoveCurrencyController(Ref<CurrencyWidget> widget) {
    DebugUtil::LogTagged("Remove Currency", "RemoveCurrencyController");
    std::erase(Displays::Instance().Widgets, widget);
}

Ref<CurrencyWidget> CurrencyUtils::GetTopCurrencyController() {
    auto& widgets = Displays::Instance().Widgets;
    // From the latest back to the first, passing over widgets that are gone or hidden. With A, B
    // and C added in that order and C hidden, B is found.
    auto seen = std::find_if(widgets.rbegin(), widgets.rend(),
                             [](auto& widget) { return widget && widget->Host().IsActive(); });
    return seen == widgets.rend() ? nullptr : *seen;
}

// --- Where currencies fly to ----------------------------------------------------------------------------------------

Ref<Node> CurrencyUtils::GetActivtyTransform(TopCurrencyType type) {
    auto widget = GetTopCurrencyController();
    // Only the topmost visible widget is asked. If it has no icon for the type, the widgets below
    // it aren't tried.
    return widget ? widget->GetIconTransform(type) : nullptr;
}

Ref<Node> CurrencyUtils::GetTransform(TopCurrencyType type) {
    // Comes first so that the bar isn't opened when a window already shows the counter.
    if (auto icon = GetActivtyTransform(type)) return icon;
    auto bar = OpenBar();
    return bar ? bar->GetIconTransform(type) : nullptr;
}

void CurrencyUtils::RegisterCurrencyRect(TopCurrencyType type, Ref<Node> rect) {
    // The key is the exact value, not its bits: a rect registered for Coin | Diamond (6) isn't
    // found under Coin (2) or Diamond (4).
    auto& rects = Displays::Instance().Rects[type];
    std::string name = rect ? rect->Name : "";
    // Checked within one type only, so the same rect may serve several currencies.
    if (std::ranges::count(rects, rect)) return DebugUtil::Log("RegisterCurrencyRect repeated:{0}", name);
    rects.push_back(rect);
    DebugUtil::Log("RegisterCurrencyRect:{0} - {1}", int(type), name);
}

void CurrencyUtils::UnregisterCurrencyRect(TopCurrencyType type, Ref<Node> rect) {
    if (std::erase(Displays::Instance().Rects[type], rect) == 0) return;
    DebugUtil::Log("UnregisterCurrencyRect:{0} - {1}", int(type), rect ? rect->Name : "");
}

Ref<Node> CurrencyUtils::GetCurrencyRect(TopCurrencyType type) {
    auto& rects = Displays::Instance().Rects[type];
    // Nodes destroyed without being unregistered leave empty references, which must go before the
    // last one is taken. Unlike the widgets, a hidden rect still counts.
    std::erase(rects, nullptr);
    return rects.empty() ? nullptr : rects.back();
}

// What is special about a resource that flies; all others are items.
struct CurrencyLook {
    int ResourceId;
    TopCurrencyType Type;
    const char *Templet, *Sound;
};
static constexpr const char *PlainSound = "sfx_button_s", *StarTemplet = "UI/HotelEffects/vfx_FlyTrail_Star",
                            *HeartTemplet = "UI/Home/Efx_Currency_heart", *PlainTemplet = "UI/Home/Efx_Currency_exp";
// Several resources may share one counter: the four with an energy type all lead to Energy, though
// with different templates. An id should stand here once, as the search stops at the first match.
static constexpr CurrencyLook s_looks[] = {
    {UserData::Diamond, TopCurrencyType::Diamond, "UI/Home/Efx_Currency_diamond", "sfx_add_diamond"},
    {UserData::Coin, TopCurrencyType::Coin, "UI/Home/Efx_Currency_glod", "sfx_get_coin"},
    {UserData::Energy, TopCurrencyType::Energy, StarTemplet, PlainSound},
    {UserData::Star, TopCurrencyType::Star, StarTemplet, PlainSound},
    {UserData::ChallengeCupCurrency, TopCurrencyType::DecoCoin, PlainTemplet, PlainSound},
    {UserData::infinity_energy, TopCurrencyType::Energy, HeartTemplet, PlainSound},
    {UserData::VkStrength, TopCurrencyType::Energy, HeartTemplet, PlainSound},
    {UserData::vkinfinity_energy, TopCurrencyType::Energy, HeartTemplet, PlainSound},
};
static CurrencyLook LookOf(int resourceId) {
    // Returned by value because the fallback is built on the spot; a reference to it would dangle.
    auto look = std::ranges::find(s_looks, resourceId, &CurrencyLook::ResourceId);
    return look != std::end(s_looks) ? *look
                                     : CurrencyLook{resourceId, TopCurrencyType::Item, PlainTemplet, PlainSound};
}

TopCurrencyType CurrencyUtils::ResourceId2TopCurrencyType(int resourceId) { return LookOf(resourceId).Type; }
void CurrencyUtils::PlayEffectAudio(int resourceId) { AudioManager::PlaySound(LookOf(resourceId).Sound); }

Ref<Node> CurrencyUtils::CreateFlyTemplet(int resourceId) {
    const char* path = LookOf(resourceId).Templet;
    auto templet = ResourcesManager::Instance().LoadResource<Template>(path);
    // A missing template is logged and gives null, so the caller has to check before flying it.
    if (!templet) {
        DebugUtil::LogError("there is no template {0}", path);
        return nullptr;
    }
    auto hidden = templet->Make();
    // Hidden before it joins the scene, so that it isn't seen at the template's own position
    // before its flight.
    hidden->SetActive(false);
    Node& made = EffectManager::Instance().EffectRoot()->Adopt(std::move(hidden));
    // Optional: a template without a child "Image" keeps the look it was made with.
    if (auto image = made.Get<Image>("Image")) image->SetSprite(UserData::GetResourceIcon(resourceId));
    return made;
}

void CurrencyUtils::FlyCurrencyItem(int resourceId, Ref<Node> flyObj, Vec3 from, Ref<Node> to,
                                    const TransformFly::FlyData& data, Action onFinish) {
    PlayEffectAudio(resourceId);
    TopCurrencyType type = ResourceId2TopCurrencyType(resourceId);
    // Sent at take-off, so listeners hear of the change before the bar counts, which happens at
    // landing.
    CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
    CommonEvent::DispatchEvent(EventEnum::OnFlyStarAudio);
    // Captures copies, since it runs long after this call has returned. The bar is looked up at
    // landing because it may have opened or closed meanwhile; without one, onFinish still gets its
    // call but nothing counts.
    auto land = [=] {
        CommonEvent::DispatchEvent(EventEnum::OnFlyStarOverAudio);
        onFinish();
        if (auto bar = InsUi()) bar->PlayEffect(type);
        AnimateUpdate(type, CountSeconds);
    };
    // Only Duration and ScaleTo of the flight data are used here, and the start loses its depth.
    EffectManager::Instance().FlyStar(flyObj, from.Flat(), to, data.Duration, land, data.ScaleTo, 0.2f);
}

bool CurrencyUtils::EnableOnShowSelectPanelListener() { return Displays::Instance().AnswersSelectPanel; }
void CurrencyUtils::SetOnShowSelectPanelListenerEnable(bool enabled) {
    // Merely stores the switch, which is off at first; whoever reacts to the panel has to ask for
    // it.
    Displays::Instance().AnswersSelectPanel = enabled;
}
