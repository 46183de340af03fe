#include "events/savedog/views/LevelWindows.h"

#include "app/buses/EventEnum.h"
#include "engine/scene/Clock.h"
#include "events/savedog/Model.h"
#include "events/savedog/play/Game.h"
#include "events/savedog/views/UISaveDogSelectLevel.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace SaveDog {

WINDOW_CLASS_AT(UISaveDogMain, UISaveDogMain::Path)
WINDOW_CLASS_AT(UISaveDogVictory, UISaveDogVictory::Path)
WINDOW_CLASS_AT(UISaveDogFailed, UISaveDogFailed::Path)
WINDOW_CLASS_AT(UISaveDogCleared, UISaveDogCleared::Path)
WINDOW_CLASS_AT(UISaveDogNotCleared, UISaveDogNotCleared::Path)

template <class Window>
static void OpenFor(int levelId, UIWindowType type = UIWindowType::PopupTip) {
    UIManager::Instance().OpenWindow<Window>(Window::Path, type, {levelId});
}

// What a level pays, a child of the group for each item; those that are missing are copies of the first.
static void ShowReward(int levelId, Node& group, std::string_view icon, std::string_view count) {
    LevelRow level = Model::GetLevelCfg(levelId);
    if (!level) return;
    for (size_t i = 0; i < level->ItemIds.size(); ++i) {
        Node& row = i < group.ChildCount() ? group.Child(i) : group.Child(0).CopyTo(group);
        row.Get<Image>(icon)->SetSprite(HotelItemModel::GetItemSprite(level->ItemIds[i]));
        row.Get<Label>(count)->SetText(CommonUtils::GetItemText(level->ItemIds[i], level->ItemNums[i]));
    }
}

static void BackToMap() { Model::GoHome(&UISaveDogSelectLevel::OpenIfGuided); }

// --- Over the level -------------------------------------------------------------------------------------------------

void UISaveDogMain::Open(int levelId) {
    if (!UIManager::Instance().IsWindowOpen(Path)) OpenFor<UISaveDogMain>(levelId, UIWindowType::Normal);
}

void UISaveDogMain::PrivateAwake() {
    isPlayDefaultOpenAudio = isPlayDefaultCloseAudio = false;
    _goClose = BindClick("Root/CloseButton", {this, &UISaveDogMain::OnBackClick});
    BindClick("Root/SuspendButton", {this, &UISaveDogMain::OnRetryClick});
    _goText = GetItem("Root/TitleText");
    _textTime = GetItem<Label>("Root/TimeText");
    AddEvent(EventEnum::SaveDogRetry, {this, &UISaveDogMain::OnGameRetry});
}

void UISaveDogMain::OnOpenWindow(const Args& args) {
    _level = args.Get<int>(0);
    _goClose->SetActive(_level != Model::FirstLevel());
    _goText->Get<Label>()->SetText(Localized(Format("UI_savedog_riddle_{0}", _level)));
    ShowCountdown(false);
    Model::PlayBgm();
    AudioManager::ResumeAllMusic();
}

void UISaveDogMain::Tick(float) {
    if (!IsAttemptRunning()) return;
    float left = Game::Instance()->countdown;
    ShowCountdown(true);
    _textTime->SetText(left > 0 ? std::to_string(std::lround(left)) : "");
}

void UISaveDogMain::ShowCountdown(bool isShown) {
    _goText->SetActive(!isShown);
    _textTime->Host().SetActive(isShown);
}

void UISaveDogMain::OnBackClick() { Model::Quit(_level); }
void UISaveDogMain::OnRetryClick() { Model::Instance().Retry(_level); }

// --- After it -------------------------------------------------------------------------------------------------------

void UISaveDogVictory::Open(int levelId) { OpenFor<UISaveDogVictory>(levelId); }

void UISaveDogVictory::PrivateAwake() {
    isPlayDefaultOpenAudio = false;
    _itemGroup = GetItem("Root/MidGroup/ItemGroup");
    BindClick("Root/Button", {this, &UISaveDogVictory::Close});
}

void UISaveDogVictory::OnOpenWindow(const Args& args) {
    int levelId = args.Get<int>(0);
    _time = Clock::Instance().Time();
    ShowReward(levelId, *_itemGroup, "Icon", "Num");
    for (auto& row : _itemGroup->Children()) row->Find("FirstGet")->SetActive(Model::IsLevelFinish(levelId));
    AudioManager::PlaySound("YX_savedog_success");
}

void UISaveDogVictory::Close() {
    constexpr float SecondsOfJoy = 2;
    if (Clock::Instance().Time() - _time < SecondsOfJoy) return;
    CloseWindowWithinUIMgr(true);
    BackToMap();
}

void UISaveDogFailed::Open(int levelId) { OpenFor<UISaveDogFailed>(levelId); }

void UISaveDogFailed::PrivateAwake() {
    isPlayDefaultOpenAudio = false;
    BindClick("Root/Close", {this, &UISaveDogFailed::Exit});
    _goSkip = BindClick("Root/MidGroup/ItemGroup/SkipButton", {this, &UISaveDogFailed::Exit});
    BindClick("Root/MidGroup/ItemGroup/RetryButton", {this, &UISaveDogFailed::Retry});
}

void UISaveDogFailed::OnOpenWindow(const Args& args) {
    _level = args.Get<int>(0);
    _goSkip->SetActive(_level != Model::FirstLevel());
    AudioManager::PlaySound("YX_savedog_fail");
}

void UISaveDogFailed::Retry() {
    Model::Instance().Retry(_level);
    CloseWindowWithinUIMgr(true);
}

void UISaveDogFailed::Exit() { BackToMap(); }

// --- Before it ------------------------------------------------------------------------------------------------------

void UISaveDogCleared::Open(int levelId) { OpenFor<UISaveDogCleared>(levelId); }

void UISaveDogCleared::PrivateAwake() {
    _textTitle = GetItem<Label>("Root/Titel");
    BindClick("Root/PurchaseButton", {this, &UISaveDogCleared::OnPlayClick});
    BindClick("Root/BGGroup/CloseButton", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
}

void UISaveDogCleared::OnOpenWindow(const Args& args) {
    _id = args.Get<int>(0);
    if (LevelRow level = Model::GetLevelCfg(_id)) _textTitle->SetText(Localized("UI_savedog_level", level->Name));
    CommonUtils::TweenOpen(GetItem("Root"));
}

void UISaveDogCleared::OnPlayClick() { Model::Instance().EnterGame(_id, true); }

void UISaveDogNotCleared::Open(int levelId) { OpenFor<UISaveDogNotCleared>(levelId); }

void UISaveDogNotCleared::PrivateAwake() {
    UISaveDogCleared::PrivateAwake();
    _rewards = GetItem("Root/CoinsInfoGroup/BGGroup/Items");
}

void UISaveDogNotCleared::OnOpenWindow(const Args& args) {
    ShowReward(args.Get<int>(0), *_rewards, "", "Text");
    UISaveDogCleared::OnOpenWindow(args);
}

}  // namespace SaveDog
