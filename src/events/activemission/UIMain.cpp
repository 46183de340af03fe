/*
 * Runs the window of the day's missions, with a gift behind a curtain in one group and the mission
 * rows in the other. Render draws gift, token count, rows and curtain from the model, once on
 * opening and again at each status event until the window closes. Rows whose bars have filled put
 * their missions in the model's RewardQueue, which closing empties. The static routines animate
 * the steps of a claim; they look the window up themselves, so a caller needs no window at hand.
 */
#include "events/activemission/UIMain.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "events/activemission/Guides.h"
#include "events/activemission/Model.h"
#include "events/activemission/UIHelp.h"
#include "events/activemission/UIMissionItem.h"
#include "events/common/frame/Utils.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/levelstart/LevelObjWindow.h"
#include "meta/present/Rewards.h"
#include "meta/present/tips/TipBox.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/flights/EffectManager.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/FashionOssaManager.h"
#include "ui/figures/OssaController.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/widgets/Countdown.h"
#include "ui/window/UIManager.h"

namespace ActiveMission {

using Ferrunkit::Asset::ResourcesManager;

WINDOW_CLASS_AT(UIMain, UIMain::Path)

static int64_t TimeToNextDraw() {
    // Both times are server times, so a wrong device clock doesn't matter. With tomorrow at 90000
    // and now at 86000, 4000 seconds are left.
    auto now = int64_t(Activity::Utils::GetServerTime());
    return CommonUtils::GetServerTomorrowTimestamp(now) - now;
}

static Routine WhileMainIsOpen(float realSeconds) {
    // Measured in real time, and polled together with the window, so that a caller isn't held up
    // for the rest of the wait once the window has gone.
    float end = Clock::Instance().RealTime() + realSeconds;
    co_await Until([end] { return Clock::Instance().RealTime() >= end || !UIMain::Get(); });
}

Ref<UIMain> UIMain::Open() { return UIManager::Instance().OpenWindow<UIMain>(Path, UIWindowType::PopupTip); }
Ref<UIMain> UIMain::Get() { return UIManager::Instance().GetOpenedWindowByPath<UIMain>(Path); }
bool UIMain::IsIntroducing() { return Get() && Get()->_introduction.Running(); }
std::vector<std::string> UIMain::TaskCheckNameList() const { return {Model::CheckFilterMain}; }

void UIMain::PrivateAwake() {
    MainGroup = FindObj("Root/SafeArea/MainMission");
    SubGroup = FindObj("Root/SafeArea/SubMission");
    _reward = MainGroup->Get<CanvasGroup>("Reward");
    _skin = MainGroup->Find("Reward/Skin/Root");
    _curtain = MainGroup->Find("Curtain/Root");
    _missionGroup = SubGroup->Find("Group");

    auto currency = GetItem<UICurrencyController>("Root/UICurrencyGroup");
    currency->RefreshMaxCoin();
    currency->IsContinueCheck = false;

    PlayNextLevelBtn = OnClick("Root/BtnNextGo/BtnNextGoToLevel", {this, &UIMain::OnClickPlay});
    BindClick("Root/HelpBtn", [](Node&) { UIHelp::Open(); });
    BindClick("Root/CloseBtn", {this, [this](Node&) { Dismiss(); }});
    BindClick(MainGroup->Find("ShowTip"),
              [](Node& button) { TipBoxController::ShowTip("UI_daily_task_9", &button, 0, 80); });
    for (const char* timer : {"RefreshSmall/TimeBg/Time", "RefreshBig/TimeBg/Time"}) {
        // The function itself is handed over, not its result. Both timers count to the same
        // moment; ShowRows decides which of them is seen.
        Countdown::Start(*SubGroup->Get<Label>(timer), &TimeToNextDraw);
    }
}

void UIMain::OnOpenWindow(const Args&) {
    Model& model = Model::Instance();
    UIMainGroupController::HideOtherUIForPopPanel();
    Appear();
    Model::SendBiEvent("GAME_EVENT_ACTIVITY_MAINUI_SHOW");
    Model::SetHasNewMission(false);
    PlayNextLevelBtn->Get<Label>("LevelText")->SetText(std::to_string(ClientMgr::Instance().CurLevel()));
    if (auto base = Model::ConfigBase())
        SubGroup->Get<Label>("CompleteTokenTip/Token")->SetText(std::to_string(base->Energy));

    // Removing first keeps a single registration even if the window opens again without having
    // closed; otherwise one event would render twice.
    model.OnTaskStatusEvent.Remove({this, &UIMain::Render});
    model.OnTaskStatusEvent.Add({this, &UIMain::Render});
    // GuideOrClaim first waits for the end of the frame, so the Render below has filled the window
    // before a guide or a reward appears.
    _introduction = StartRoutine(GuideOrClaim());
    Render(model.GetStatus(), model.GetStatus());
}

void UIMain::OnCloseWindow(bool) {
    Model::Instance().OnTaskStatusEvent.Remove({this, &UIMain::Render});
    // Dropping the ids loses no chest: a mission still in the state Complete is queued again by
    // its row when the window next shows it.
    Model::Instance().RewardQueue.clear();
    // With the level window open, the home screen's controls stay hidden, as OnOpenWindow left
    // them.
    if (!LevelObjWindow::Get()) UIMainGroupController::TryAnimShow(this);
}

Routine UIMain::GuideOrClaim() {
    co_await EndOfFrame();
    // One or the other: while the guide is due, ShowMainReward isn't called from here, so the two
    // don't overlap.
    if (IsGuideDue(MainGuide)) {
        co_await PlayGuide(MainGuide, Host());
    } else {
        Model::Instance().ShowMainReward();
    }
}

void UIMain::OnClickPlay() {
    PlayClickSound();
    Dismiss();
    LevelObjWindow::TryOpen(UIWindowType::Fixed);
}

// The old status isn't used, which is why OnOpenWindow can pass the current one twice just to
// draw. Without a current task the window keeps what it last showed.
void UIMain::Render(Status, Status status) {
    if (status == Status::Pause) return Dismiss();
    const MissionMain* task = Model::Instance().CurrentTask();
    if (!task) return;
    const AMMain& main = *task->Config;
    int tokens = Model::Data().Token;

    ShowGift(main.RewardID, main.RewardCount);
    SetTerm(*MainGroup->Get<Label>("Reward/RewardDesc"), main.RewardDesc);
    MainGroup->Get<Label>("Complete/Token")->SetText(Format("{0}/{1}", tokens, main.CompleteEnergy));
    ShowRows();
    // The share of tokens collected: 30 of 120 opens the curtain by 0.25. max keeps a goal of 0
    // from dividing by zero, and clamp holds surplus tokens at exactly 1.
    MoveCurtain(std::clamp(float(tokens) / float(std::max(1, main.CompleteEnergy)), 0.f, 1.f));
}

void UIMain::ShowGift(int itemId, int count) {
    bool isOutfit = HotelItemModel::GetItemTypeById(itemId) == eBoosterType::Fashion;
    for (const char* part : {"Reward/ImageBase", "Reward/Icon"}) MainGroup->Find(part)->SetActive(!isOutfit);
    _skin->Parent()->SetActive(isOutfit);
    MainGroup->Get<Label>("Reward/Icon/Count")->SetText(CommonUtils::GetItemText(itemId, count));
    // Stores the new id and compares the old one in a single step. For an unchanged gift only the
    // parts above are refreshed, so its figure isn't loaded again at each status event.
    if (std::exchange(_shownGift, itemId) == itemId) return;

    _skin->DestroyChildren();
    if (!isOutfit) {
        HotelItemModel::GetItemSprite(itemId, true, MainGroup->Get<Image>("Reward/Icon").Get());
    } else if (auto outfit =
                   HotelFashionModel::Instance().GetConfig(HotelItemModel::GetItemConfigByID(itemId)->SubId)) {
        // The figure arrives through a callback, so the outfit's id is copied into it rather than
        // read from the table row later.
        auto stand = [this, id = outfit->Id](Ref<OssaController> figure) { StandFigure(figure, id); };
        FashionOssaManager::Instance().CreateTask(outfit->Ossa, {this, stand});
    }
}

void UIMain::StandFigure(Ref<OssaController> figure, int outfit) {
    if (!figure) return;
    // ShowGift has emptied this node already, but another figure may have arrived since; without a
    // second clearing both would stand here.
    _skin->DestroyChildren();
    CommonUtils::AddChild(*_skin, *figure->RootTransform());
    std::string idle = HotelFashionModel::Instance().GetIdleAnimationName(figure, outfit);
    if (!idle.empty()) figure->PlayLoop(idle);
}

void UIMain::ShowRows() {
    std::vector<int> ids = MissionMain::Storage().CurrentSubMission.Keys();
    for (const char* part : {"CompleteTokenTip", "Group", "RefreshSmall"})
        SubGroup->Find(part)->SetActive(!ids.empty());
    SubGroup->Find("RefreshBig")->SetActive(ids.empty());

    size_t shown = 0;
    // The place advances only when a row was made, so a mission that can't be shown leaves no gap.
    // If the second of the ids 4, 7 and 9 fails, 4 takes row 0, 9 takes row 1 and shown ends at 2.
    for (int id : ids) shown += bool(UIMissionItem::Create(*_missionGroup, shown, id));
    // Rows left from a longer list are hidden rather than destroyed; UIMissionItem::Create takes
    // them up again when needed.
    for (size_t i = shown; i < _missionGroup->ChildCount(); ++i) _missionGroup->Child(i).SetActive(false);
}

// When the curtain falls for a new gift, that stays unseen until it is down.
void UIMain::MoveCurtain(float open) {
    constexpr float fallSeconds = 0.5f, riseSeconds = 1, fadeSeconds = 0.5f;
    // A Y scale of 0 is a fully open curtain. If it must now cover something again, the gift
    // behind it is a new one and turns invisible before the curtain moves.
    if (_curtain->LocalScale().Y == 0 && open < 1) _reward->Alpha = 0;
    _curtainMove.Kill();
    // The scale is what remains covered: open at 0.25 leads to 0.75. Only a complete fall uses the
    // shorter time.
    _curtainMove = Tween::Scale(*_curtain, Vec3(1, 1 - open, 1), open == 0 ? fallSeconds : riseSeconds);
    _curtainMove.OnComplete({this, [this] { Tween::Fade(*_reward, 1, fadeSeconds); }});
}

Routine UIMain::FlyTokens() {
    constexpr float flightSeconds = 1, waitSeconds = 1.1f;
    Ref<UIMain> window = Get();
    if (!window) co_return;
    auto token = ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/ActiveMission/vfx_fly_Token");
    if (!token) co_return;
    Vec3 from = window->SubGroup->Find("CompleteTokenTip/TokenIcon")->Position();
    Vec3 to = window->MainGroup->Find("Complete/TokenIcon")->Position();
    EffectManager::Instance().FlyObjects(token, {from.X, from.Y}, {to.X, to.Y}, flightSeconds,
                                         Model::ConfigBase()->Energy, {window.Get(), &UIMain::OnTokensLanded});
    // Slightly longer than the flight, so that a caller goes on after the tokens have landed, or
    // sooner if the window closes.
    co_await WhileMainIsOpen(waitSeconds);
}

void UIMain::OnTokensLanded() {
    constexpr float sparkleSeconds = 0.5f;
    Ref<Node> sparkle = MainGroup->Find("Complete/TokenIcon/vfx_feedback");
    sparkle->SetActive(true);
    Tween::Call(sparkleSeconds, {this, [sparkle] { sparkle->SetActive(false); }});
}

Routine UIMain::Unveiled() {
    // Looks the window up at each poll, because it may close during the wait. Only the curtain's
    // move is waited for, not the fade that follows it. Render must have started the move before,
    // or this ends at once.
    co_await Until([] { return !Get() || !Get()->_curtainMove.Running(); });
}

Routine UIMain::FlyMainReward(int itemId, int count) {
    constexpr float flightSeconds = 0.8f, waitSeconds = 0.9f;
    // Without the window there is no place to fly from, so the reward is announced instead.
    if (!Get()) {
        Rewards::Announce(itemId);
        co_return;
    }
    Vec3 from = Get()->MainGroup->Position();
    Rewards::Fly({{itemId, count}}, {.From = {from.X, from.Y}, .Seconds = flightSeconds});
    co_await WhileMainIsOpen(waitSeconds);
}

}  // namespace ActiveMission
