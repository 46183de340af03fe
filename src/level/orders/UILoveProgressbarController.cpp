/*
 * Runs a bar that fills with love during a level and pays awards at marks along it. Init adds the
 * level's configured steps up into marks and MaxLoveValue; AddLoveValue raises CurLoveValue,
 * animates the bar and has DoGetAward check the marks when the filling should be done. Icons then
 * fly to the objective display, and Pay adds the amount when the last one lands. Reset starts over
 * and raises _attempt, by which Pay recognises awards from an earlier run.
 */
#include "level/orders/UILoveProgressbarController.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConfigManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Controls.h"
#include "level/ClientMgr.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelLevelCollection.h"
#include "player/flights/EffectManager.h"
#include "ui/sound/AudioManager.h"

Ref<UILoveProgressbarController> UILoveProgressbarController::Create(Node& parent) {
    auto& resources = Ferrunkit::Asset::ResourcesManager::Instance();
    auto templet = resources.LoadResource<Template>("UI/HotelUI/HotelGameLoveProgressbar");
    if (!templet) return nullptr;
    return templet->MakeIn(parent).Add<UILoveProgressbarController>();
}

void UILoveProgressbarController::OnCreate() {
    EventDispatcher::Instance().AddEventListener(EventEnum::ADD_LOVE_VALUE,
                                                 {this, &UILoveProgressbarController::OnAddLoveValue});
    ProgressSlider = Host().Get<Slider>("MainProgressbar");
    LoveHeartTrs = Host().Find("LovePoint");
    LoveHeartImageTrs = Host().Find("MainProgressbar/IconImage");
    _glow = Host().Find("vfx_Heart");
    // Comes last, because it uses the slider, the glow and the nodes below the host.
    Reset();
}

void UILoveProgressbarController::Reset() {
    Tween::KillAll(*this);
    // Icons in flight are handled by EffectManager and not by the tweens killed above, so their
    // payment is stopped by this number.
    ++_attempt;
    ShowFill(0);
    if (_glow) _glow->SetActive(false);
    CurLoveValue = MaxLoveValue = 0;
    AwardDatas.clear();
    Init();
}

// --- Awards ---------------------------------------------------------------------------------------------------------

void UILoveProgressbarController::Init() {
    int levelId = ClientMgr::Instance().CurLevelId();
    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(levelId);
    if (!level) return;
    // With lists of different lengths the bar still fills to its full value, but there are no
    // awards and their lines are hidden.
    bool hasAwards = level->LoveProcessValue.size() == level->LoveProcessReward.size();
    if (!hasAwards) Ferrunkit::DebugUtil::LogError("关卡{0}配置的恋爱值及奖励个数不匹配！", levelId);
    for (size_t i = 0; i < level->LoveProcessValue.size(); ++i) {
        // The configured values are steps, not totals: 10, 20, 30 put the marks at 10, 30 and 60,
        // and MaxLoveValue ends at 60.
        MaxLoveValue += float(level->LoveProcessValue[i]);
        if (hasAwards) AwardDatas.push_back({MaxLoveValue, level->LoveProcessReward[i]});
    }
    // Runs until the layout has no further line. An award without a line is still paid, with its
    // effect shown at the host.
    for (size_t i = 0; auto line = Host().Find(Format("Line/Line0{0}", i + 1)); ++i) {
        line->SetActive(i < AwardDatas.size());
        if (line->IsOn()) PlaceAward(AwardDatas[i], *line, Host().Find(Format("AwardPoint{0}", i + 1)));
    }
}

// As far up the bar as the love that it takes.
void UILoveProgressbarController::PlaceAward(AwardData& award, Node& line, Ref<Node> point) const {
    // A mark at 30 of 60 sits halfway up. MaxLoveValue must be complete by now, which is why Init
    // places the awards in a second loop.
    Vec2 anchor{0.5f, MaxLoveValue > 0 ? award.NeedValue / MaxLoveValue : 1};
    line.SetAnchors(anchor, anchor);
    if (point) point->SetAnchors(anchor, anchor);
    award.AwardPoint = point;
    award.FillHeart = line.Find("Fill");
    award.AwardImage = line.Get<Image>("IconImage");
    auto level = ClientMgr::Instance().LevelCollection;
    if (award.AwardImage && level) award.AwardImage->SetSprite(level->GetMainObjectiveSprite());
    award.Show();
}

void UILoveProgressbarController::AwardData::Show() const {
    if (FillHeart) FillHeart->SetActive(IsGet);
    if (AwardImage) AwardImage->Host().SetActive(!IsGet);
}

void UILoveProgressbarController::DoGetAward() {
    constexpr int MostIcons = 5;
    constexpr float GlitterSeconds = 2;
    for (AwardData& award : AwardDatas) {
        if (award.IsGet || award.NeedValue > CurLoveValue) continue;
        // Set before the icons fly, so that a later check during the flight doesn't pay the same
        // award again. One check may pay several marks.
        award.IsGet = true;
        award.Show();
        Node& point = award.AwardPoint ? *award.AwardPoint : Host();
        EffectManager::Instance().PlayEffectCache("vfx_glitter", point, GlitterSeconds);
        // Copies the current _attempt, so that Pay can compare it with the one in force on
        // arrival.
        Action pay{this, [this, attempt = _attempt, amount = award.AwardNumber] { Pay(attempt, amount); }};
        // An award of 20 shows 5 icons, and the last of them brings all 20.
        FlyObjectIcon(point, pay, std::min(award.AwardNumber, MostIcons));
    }
}

// Icons that were still in the air when a level was begun anew bring nothing.
void UILoveProgressbarController::Pay(int attempt, int amount) const {
    if (attempt != _attempt) return;
    HotelLevelCollection::Instance().AddCurrentMainObject(amount);
    CommonEvent::DispatchEvent(EventEnum::GAMEDATA_CHANGE);
}

void UILoveProgressbarController::FlyObjectIcon(const Node& awardPoint, Action onLast, int flyTimes) {
    constexpr float SecondsBetween = 0.05f, IconWidth = 40;
    auto display = LevelHud::Get();
    SpritePtr icon = display && display->ObjectiveIcon ? display->ObjectiveIcon->Picture() : nullptr;
    // With no display or picture nothing can fly, so the award is paid at once instead of being
    // lost.
    if (!icon) return onLast();
    Node& objective = display->ObjectiveIcon->Host();
    for (int i = 0; i < flyTimes; ++i) {
        // Only the last icon carries the callback, so the amount is paid once however many fly.
        bool isLast = i + 1 == flyTimes;
        EffectData flight{.Sprite = icon,
                          .SrcPos = awardPoint.Position().Flat(),
                          .DestPos = objective.Position().Flat(),
                          .Time = 0.8f,
                          .OnArrival = isLast ? onLast : nullptr,
                          .Scale = IconWidth / icon->Size.X,
                          .EndTrans = isLast ? &objective : nullptr,
                          .PlayFeedback = isLast,
                          .HideImageEnd = true};
        auto fly = [flight] { EffectManager::Instance().FlySpriteCache(flight); };
        Tween::Call(SecondsBetween * float(i), fly, true).SetOwner(this);
    }
}

// --- Filling --------------------------------------------------------------------------------------------------------

void UILoveProgressbarController::AddLoveValue(int value) {
    constexpr float SecondsForAll = 3;
    // MaxLoveValue stays 0 when no level was found, and the division below needs it above 0.
    if (value < 1 || MaxLoveValue <= 0) return;
    CurLoveValue += float(value);
    // Starts from what the bar shows, so one that is still filling goes on from there. Only the
    // target stops at 1; CurLoveValue may go beyond MaxLoveValue.
    float from = ProgressSlider->Value(), target = std::min(1.f, CurLoveValue / MaxLoveValue);
    // Keeps the speed the same for any amount: from 0.2 to 0.7 takes 1.5 seconds.
    float seconds = (target - from) * SecondsForAll;

    // Without this, an earlier filling would go on setting the same bar towards its old target.
    _filling.Kill();
    _filling = Tween::Change(this, from, target, seconds, [this](float part) { ShowFill(part); })
                   .SetEase(Ease::Linear)
                   .OnComplete({this, &UILoveProgressbarController::Shine});
    Tween::Call(seconds, {this, &UILoveProgressbarController::DoGetAward}, true).SetOwner(this);
    if (_glow) {
        _glow->SetActive(false);  // from its beginning
        _glow->SetActive(true);
    }
    // A bar that is already full stays silent, as its target is no higher than what it shows.
    if (target > from) AudioManager::PlaySound("sfx_ui_Common_Item");
}

// The glow lies along the bar, and is as long as what is filled.
void UILoveProgressbarController::ShowFill(float part) {
    ProgressSlider->SetValue(part);
    if (_glow) _glow->SetLocalScale({part, 1, 1});
}

void UILoveProgressbarController::Shine() {
    if (auto shine = Host().Get<Animator>("MainProgressbar/Fill Area/FillMask/Fill")) shine->Play("shine");
}
