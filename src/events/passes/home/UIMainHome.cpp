#include "events/passes/home/UIMainHome.h"

#include "app/buses/EventEnum.h"
#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Canvas.h"
#include "events/passes/home/HomePass.h"
#include "events/passes/home/UIHomePassMain.h"
#include "events/passes/home/UIWatchAd.h"
#include "guide/HotelWorldGuideManager.h"
#include "meta/home/currency/UICurrencyController.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomManager.h"
#include "meta/rooms/RoomSurroundings.h"
#include "ui/common/BlockInput.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"

namespace Passes {

using Ferrunkit::DebugUtil;

void UIMainHome::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    BindClick("BattlePassButton", [this](Node&) { OnClickBattlePass(); });
    BindClick("LeftBottomGroup/Return", [this](Node&) { OnClickReturn(); });
    BindClick("Currency/EasterEgg", [this](Node&) { OnClickEggCurrency(); });
    _eggText.emplace(Host(), "Currency/EasterEgg/Count");
    _counters = GetItem<UICurrencyController>("UICurrencyGroup");
    _counters->RefreshMaxCoin();
}

void UIMainHome::AddEventListener() {
    using namespace EventEnum;
    auto on = [this](std::initializer_list<const char*> events, Action action) {
        for (const char* event : events) AddEvent(event, [action](const BaseEvent&) { action(); });
    };
    on({OnUpdateCurrency}, {this, &UIMainHome::UpdateCurrency});
    on({ONBuyNodeSuccess, BuyDecoItemSuccess, OnCompleteRoom}, {this, &UIMainHome::ShowRooms});
    on({ONBuyNodeSuccess, ONNodeFirstPurchasedDialogue}, [this] { IsCanChangeRoom = false; });
    on({OnCompleteRoom, OnRoomNodeComplete}, [this] { IsCanChangeRoom = true; });
    on({OnDialogueEnter}, [this] { OnDialogue(true); });
    on({OnDialogueExit}, [this] { OnDialogue(false); });
}

void UIMainHome::OnOpenWindow(const Args& args) {
    if (!_pass) {
        _pass = static_cast<HomePass&>(*args.Get<Ref<Activity::EventBase>>(0));
        _counters->IsContinueCheck = _pass->Traits.IsOlder;
        AddEvent(_pass->Adverts.EventName(TokenAdverts::FlyCoin), {this, &UIMainHome::FlyCurrencyStar});
    }
    _eggText->SetCurrent(_pass->Tokens());
    IsCanChangeRoom = true;
    ShowRooms();
}

void UIMainHome::Tick(float) {
    AnimShow(!RoomSurroundings::IsBusyShowing());
    GetItem("Currency/EasterEgg/AddButton")->SetActive(_pass->OffersVideos());
    if (!_pass->IsActivityActive() && !_pass->HomeModel.IsBusy()) _pass->HomeModel.ReturnNormalRoom();
}

void UIMainHome::AnimShow(bool show) {
    if (std::exchange(_isShown, show) == show) return;
    GetComponent<CanvasGroup>()->BlocksHits = show;
    GetItem("RoomGroup")->SetActive(show);
    GetComponent<Animator>()->Play(show ? "appear" : "disappear");
}

void UIMainHome::OnDialogue(bool isRunning) {
    _isInDialogue = isRunning;
    if (_pass->Traits.HidesInDialogues) GetComponent<CanvasGroup>()->Alpha = isRunning ? 0 : 1;
    if (isRunning) return;
    IsCanChangeRoom = true;
    CommonEvent::DispatchEvent(EventEnum::OnShowBubbleEvent);
}

// It waits for the bubbles to come up.
Routine UIMainHome::DoGuide() {
    constexpr float seconds = 0.5f;
    HotelWorldGuideStepEnum guide = _pass->Descriptor.Guide(2);
    if (!_pass->IsActivityOpened() || HotelWorldGuideManager::Instance().IsFinished(guide)) co_return;
    Hold block = BlockInput();
    co_await Seconds(seconds);
    block.Release();
    _pass->BeginGuide(guide);
}

// --- Counters -------------------------------------------------------------------------------------------------------

Ref<Node> UIMainHome::CounterOf(eBoosterType kind) const {
    using enum eBoosterType;
    if (kind == _pass->Traits.Token) return GetCurrencyTransform();
    switch (kind) {
        case Diamond: return _counters->GetIconTransform(TopCurrencyType::Diamond);
        case Coin:
        case AutoConvertCoin: return _counters->GetIconTransform(TopCurrencyType::Coin);
        case Energy:
        case EnergyInfinite:
        case EnergyUpperLimit: return _counters->GetIconTransform(TopCurrencyType::Energy);
        default: return nullptr;
    }
}

void UIMainHome::UpdateCurrency() {
    constexpr float seconds = 0.5f;
    constexpr int ticksEvery = 4;
    _eggText->AnimateTo(_pass->Tokens(), seconds, nullptr, [](int64_t shown) {
        if (shown % ticksEvery == 0) AudioManager::PlaySound("sfx_Easterday_count");
    });
}

void UIMainHome::FlyCurrencyStar() {
    Ref<Node> icon = GetCurrencyTransform();
    CurrencyUtils::FlyCurrencyItem(_pass->Traits.TokenFlightId, icon, {}, icon,
                                   {.ObjCount = 1, .Duration = 1.5f, .ScaleAnimate = true, .ScaleTo = 0.65f});
}

// --- Buttons --------------------------------------------------------------------------------------------------------

void UIMainHome::ShowRooms() {
    if (!_pass->IsActivityActive()) return;
    _pass->RefreshCurrentRoom();
    Node& group = *GetItem("RoomGroup");
    const List<int>& rooms = _pass->RoomList();
    while (group.ChildCount() < rooms.size()) group.Child(0).CopyTo(group);
    for (size_t i = 0; i < rooms.size(); ++i) ShowRoom(group.Child(i), rooms[i]);
}

void UIMainHome::ShowRoom(Node& button, int roomId) {
    BindClick(button, [this, roomId](Node&) { OnClickChangeRoomCall(roomId); });
    bool isOpen = _pass->IsRoomUnLock(roomId);
    button.Find("Lock")->SetActive(!isOpen);
    button.Find("NameBG")->SetActive(isOpen);
    Ref<Room> room = Gameplay::RoomManager::Instance().GetRoom(roomId);
    if (!room) return;
    button.Find("Bg/Here")->SetActive(room == Gameplay::RoomManager::Instance().CurrentInRoom());
    button.Get<Image>("Bg/Image")
        ->SetSprite(Ferrunkit::Asset::ResourcesManager::Instance().GetSprite("WorldRoomIcon/WorldRoomIcon",
                                                                             room->Data().RoomConfig().icon));
    button.Get<Label>("Name")->SetText(Localized(room->Data().RoomName()));
    button.Get<Slider>("Progress")->SetValue(float(room->OwnNodeCount()) / float(std::max(room->NodeCount(), 1)));
    button.Get<Label>("Progress/ProgressText")->SetText(Format("{0}/{1}", room->OwnNodeCount(), room->NodeCount()));
}

void UIMainHome::OnClickChangeRoomCall(int roomId) {
    if (_isInDialogue) return DebugUtil::Log("剧情中不能点击");
    if (!IsCanChangeRoom) return DebugUtil::Log("切换房间中");
    DebugUtil::Log("[OnClickChangeRoomCall] OnClickChangeAvtiveValentineRoom {0} !", roomId);
    if (!_pass->IsRoomUnLock(roomId)) return DebugUtil::Log("当前房间{0}还未解锁", roomId);
    _pass->HomeModel.ChangeRoom(roomId);
}

void UIMainHome::OnClickBattlePass() {
    DebugUtil::LogTagged("OnClickBattlePass!", "OnClickBattlePass");
    PlayClickSound();
    UIHomePassMain::Open(*_pass);
}

void UIMainHome::OnClickReturn() {
    DebugUtil::LogTagged("Return to Home", "OnClickReturn");
    PlayCancelSound();
    _pass->HomeModel.ReturnNormalRoom();
}

void UIMainHome::OnClickEggCurrency() {
    if (!_pass->OffersVideos()) return;
    PlayClickSound();
    UIWatchAd::Open(*_pass);
}

}  // namespace Passes
