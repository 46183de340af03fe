/*
 * Builds the event's level window: a tab for each map, a picture of the chosen map with its
 * levels, and chests along a progress bar. Opening it makes the tabs and then selects the current
 * map; SelectMap rebuilds picture and chests, and the scroll position follows a frame later. The
 * parts reach the window through Instance(), so they work only while it is open. Progress, locks
 * and claims are read from Model, while the window itself keeps the chosen map in curMap.
 */
#include "events/savedog/views/UISaveDogSelectLevel.h"

#include "assets/resources/ResourcesManager.h"
#include "config/core/HotelConst.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Clock.h"
#include "events/savedog/Model.h"
#include "events/savedog/views/LevelWindows.h"
#include "guide/HotelWorldGuideManager.h"
#include "level/ClientMgr.h"
#include "meta/home/UIMainGroupController.h"
#include "player/scene/SceneFsm.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeUIData.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace SaveDog {

using Ferrunkit::Asset::ResourcesManager;

WINDOW_CLASS_AT(UISaveDogSelectLevel, UISaveDogSelectLevel::Path)

constexpr int LevelIdsAMap = 100;

// A template of this window's folder with a component on it; none when there is no such template.
template <class Part>
static Ref<Part> MakePart(const std::string& name, Node& parent) {
    auto source = ResourcesManager::Instance().LoadResource<Template>("UI/TarvikUI/SaveDog/" + name);
    return source ? &source->MakeIn(parent).Add<Part>() : nullptr;
}

// A text with the hotel and the level there that a level waits for: 2 and 30 for 12030.
static std::string LockText(std::string_view key, const LevelRow& level) {
    int hotelLevel = level->UnlockParam.front();
    return Localized(key, CommonUtils::GetMapIdByLevelId(hotelLevel) % 10, CommonUtils::GetLevelIndex(hotelLevel));
}

static bool IsStayingAtHome() {
    // A change of scene under way doesn't count as home, even while the current type still says
    // so.
    return SceneFsm::Instance().GetCurrSceneType() == SceneType::Home && !SceneFsm::Instance().IsChanging();
}

// --- Its parts ------------------------------------------------------------------------------------------------------

// The picture of a map, with a node for each level.
class UISaveDogSelectLevel::Map : public Component {
public:
    Ref<Node> curLevel;

    void Init(int mapId) {
        int levelId = mapId * LevelIdsAMap;
        // The id grows before each lookup, so map 3 starts from 300 and gives its first node 301.
        // The nodes must therefore stand in the order of the level ids.
        for (auto& node : Levels().Children()) InitNode(*node, Model::GetLevelCfg(++levelId));
    }

    float GetLevelItemX(int levelId) const {
        // Level 301 gives index 0. An id that ends in 00 would give -1, which as size_t is huge
        // and falls to the 0 below, as does a level without a node.
        size_t index = size_t(levelId % LevelIdsAMap - 1);
        return index < Levels().ChildCount() ? Levels().Child(index).AnchoredPosition().X : 0;
    }

private:
    Node& Levels() const { return *Host().Find("Root/LevelGroup"); }

    void InitNode(Node& node, const LevelRow& level) {
        if (!level) return node.SetActive(false);
        bool isOpen = Model::IsLevelUnlock(level->Id), isCleared = Model::IsLevelFinish(level->Id);
        node.Find("Clearance")->SetActive(isCleared);
        node.Find("UnLock")->SetActive(isOpen && !isCleared);
        node.Find("Lock")->SetActive(!isOpen);
        for (const char* path : {"Clearance/LevelText", "UnLock/LevelText", "Lock/LevelText"}) {
            node.Get<Label>(path)->SetText(level->Name);
        }
        // Only the current level speaks, and only while locked: it names the hotel level it waits
        // for, and once IsLevelCheck passes it shows the other text.
        node.Find("BubbleGroup")->SetActive(!isOpen && level == Model::CurLevel());
        node.Get<Label>("BubbleGroup/Text")
            ->SetText(Model::IsLevelCheck(level->Id) ? Localized("UI_savedog_unlock1")
                                                     : LockText("UI_savedog_unlock2", level));
        // Should several levels be open and uncleared, the last in order stays; with none,
        // curLevel is empty and the guide has no target.
        if (isOpen && !isCleared) curLevel = node;
        Instance()->BindClick(node.Find("Button"), {this, [level](Node&) { OnLevelClick(level); }});
    }

    static void OnLevelClick(const LevelRow& level) {
        // The order matters: a missing hotel level brings the offer to go there, an unfinished
        // level before this one makes the tap do nothing, and only then does the cleared state
        // choose the window.
        if (!Model::IsLevelCheck(level->Id)) return OfferHotel(level);
        if (!Model::IsLevelPreFinish(level->Id)) return;
        if (Model::IsLevelFinish(level->Id)) return UISaveDogCleared::Open(level->Id);
        UISaveDogNotCleared::Open(level->Id);
    }

    static void OfferHotel(const LevelRow& level) {
        CommonUtils::OpenCommonConfirmWindow({.TitleString = Localized("UI_savedog_notice"),
                                              .DescString = LockText("UI_savedog_noticedesc", level),
                                              .OKCallback = &GoToHotel,
                                              .OKButtonText = Localized("UI_savedog_play")},
                                             UIWindowType::Normal);
    }

    static void GoToHotel() {
        // The window may have gone while the confirmation was open, so both it and home are looked
        // up again here.
        if (auto window = Instance()) window->Close();
        if (auto home = UIMainGroupController::Instance()) home->ClickOnGotoGame();
    }
};

// The tab of a map. A locked one tells for a moment what opens it.
class UISaveDogSelectLevel::MapItem : public Component {
public:
    void Init(const MapRow& map) {
        _mapId = map->Id;
        _goTips = Host().Find("TipBox");
        Host().Find("LockMask")->SetActive(!Model::IsMapUnlock(_mapId));
        Host().Get<Label>("NameText")->SetText(Localized(map->Name));
        Host().Get<Image>("Icon")->SetSprite(
            ResourcesManager::Instance().GetSprite(HotelConst::SaveDogUIAtlas, map->Icon));
        auto levels = Model::GetLevelListByMap(_mapId);
        if (!levels.empty()) _goTips->Get<Label>("Input/Image/Text")->SetText(LockText(map->Tips, levels.front()));
        Instance()->BindClick(Host().Find("BG"), {this, &MapItem::OnClick});
        Refresh();
    }

    void Refresh() { Host().Find("Selected")->SetActive(Instance()->curMap == _mapId); }

private:
    void OnClick() {
        constexpr float TipSeconds = 2;
        if (Model::IsMapUnlock(_mapId)) return Instance()->SelectMap(_mapId);
        _goTips->SetActive(true);
        // A tap at second 10 keeps the tip until 12, and another at 11 moves that to 13.
        _showTime = Clock::Instance().Time() + TipSeconds;
    }

    void OnFrame() override {
        // _showTime starts at 0, so this also hides a tip box that the template left visible.
        // Frames before Init find _goTips empty.
        if (_goTips && Clock::Instance().Time() > _showTime) _goTips->SetActive(false);
    }

    int _mapId = 0;
    Ref<Node> _goTips;
    float _showTime = 0;
};

// A chest on the bar of a map's progress.
class UISaveDogSelectLevel::StageItem : public Component {
public:
    void Init(const LevelRow& level) {
        _levelId = level->Id;
        int itemId = level->StageItemIds.front();
        Host().Get<Label>("LevelText")->SetText(level->Name);
        Host().Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(itemId));
        Host().Get<Label>("NumberText")->SetText(CommonUtils::GetItemText(itemId, level->StageItemNums.front()));
        Instance()->BindClick(Host().Find("BG"), {this, &StageItem::Claim});
        Refresh();
        // The chest sits at its level's share of the bar: progress 0.4 on a bar 500 wide puts it
        // at 200. The height stays the template's.
        float along = Model::GetLevelInMapProgress(_levelId) * Host().Parent()->Size().X;
        Host().SetAnchoredPosition({along, Host().AnchoredPosition().Y});
    }

private:
    void Claim() {
        if (Model::ClaimStageRewards(_levelId)) Refresh();
    }

    void Refresh() {
        bool isClaimed = Model::IsStageRewardsClaimed(_levelId);
        Host().Find("Tag")->SetActive(Model::IsLevelFinish(_levelId) && !isClaimed);
        Host().Find("Mask")->SetActive(isClaimed);
    }

    int _levelId = 0;
};

// --- The window -----------------------------------------------------------------------------------------------------

Ref<UISaveDogSelectLevel> UISaveDogSelectLevel::Instance() {
    return UIManager::Instance().GetOpenedWindowByPath<UISaveDogSelectLevel>(Path);
}

void UISaveDogSelectLevel::Open() {
    UIManager::Instance().OpenWindow<UISaveDogSelectLevel>(Path, UIWindowType::PopupTip);
}

void UISaveDogSelectLevel::OpenIfGuided() {
    if (!IsStayingAtHome()) return;  // home has sent the player back into the first level
    // The guide is due while it is unfinished and the player stands at the first hotel level. Its
    // first step presses the entrance itself, so an open window here would get ahead of it.
    bool isGuideDue = !HotelWorldGuideManager::Instance().IsFinished(Model::Guide1) &&
                      ClientMgr::Instance().CurLevelId() == Model::FirstHotelLevel();
    if (!isGuideDue) Open();
}

void UISaveDogSelectLevel::PrivateAwake() {
    // Mind the names: _map holds the tabs, _content the picture, and _level is a line of text that
    // waits for the tip.
    _map = GetItem("Root/BottomGroup/LevelGroup");
    _stage = GetItem("Root/TopGroup/Slider/TaskGroup");
    _content = GetItem("Root/ScrollViewMap/Viewport/Content");
    _level = GetItem("Root/BottomGroup/TipsText");
    _animation = GetItem("Root/TipGroup");
    _textLevel = GetItem<Label>("Root/TopGroup/TipsText");
    _sliderProgress = GetItem<Slider>("Root/TopGroup/Slider");
    _sliderProgress->SetEnabled(false);  // or a drag from one of its chests would move it
    _scrollRect = GetItem<ScrollRect>("Root/ScrollViewMap");
    BindClick("Root/CloseButton", {this, &UISaveDogSelectLevel::Close});
}

void UISaveDogSelectLevel::OnOpenWindow(const Args&) {
    UIMainGroupController::HideOtherUIForPopPanel();
    _map->DestroyChildren();
    _mapItems.clear();
    for (const MapRow& map : Model::MapList()) {
        _mapItems.push_back(MakePart<MapItem>("SaveDogMapItem", *_map));
        _mapItems.back()->Init(map);
    }
    if (MapRow map = Model::CurMap()) SelectMap(map->Id);
    PlayTipOnce();
    Model::PlayBgm();
    // Comes last, because the guide's next step looks for the current level's node, which
    // SelectMap has just made.
    HotelWorldGuideManager::Instance().CheckContinue();
}

void UISaveDogSelectLevel::OnCloseWindow(bool) {
    auto home = UIMainGroupController::Instance();
    if (!home || !IsStayingAtHome()) return;
    UIMainGroupController::TryAnimShow(this);
    home->PlayCurMapBgm();
}

// The flag lives outside the window, so closing and reopening doesn't play the tip again.
struct MapTip : Singleton<MapTip> {
    bool IsPlayed = false;
};

void UISaveDogSelectLevel::PlayTipOnce() {
    if (std::exchange(MapTip::Instance().IsPlayed, true)) return;
    _animation->SetActive(true);
    _level->SetActive(false);
    float seconds = CommonUtils::GetAnimTime(*_animation->Get<Animator>(), "appear");
    StartRoutine(CommonUtils::DelayWork(seconds, {this, [this] { _level->SetActive(true); }}));
}

void UISaveDogSelectLevel::SelectMap(int mapId) {
    if (mapId == curMap || !Model::IsMapUnlock(mapId)) return;
    // Set before the calls below, which read it for the chests, the tabs and the progress text.
    curMap = mapId;
    _content->DestroyChildren();
    _picture = MakePart<Map>(Format("SaveDogMap{0}", mapId), *_content);
    if (!_picture) return;
    _picture->Init(mapId);
    ShowStages();
    for (auto& tab : _mapItems) tab->Refresh();
    StartRoutine(ShowPosition());
}

Ref<Node> UISaveDogSelectLevel::GetCurLevel() const { return _picture ? _picture->curLevel : nullptr; }

void UISaveDogSelectLevel::ShowStages() {
    _sliderProgress->SetValue(Model::GetMapProgress(curMap));
    _stage->DestroyChildren();
    for (const LevelRow& level : Model::GetStageRewardsList(curMap)) {
        MakePart<StageItem>("SaveDogStageItem", *_stage)->Init(level);
    }
}

// Reads curMap after the wait, so two quick choices both end on the later map.
Routine UISaveDogSelectLevel::ShowPosition() {
    co_await Frames(1);  // for the layout
    std::string cleared = Format("{0}/{1}", Model::GetMapFinishLevelNum(curMap), Model::GetMapSumLevel(curMap));
    _textLevel->SetText(Localized("UI_savedog_progress", cleared));
    _scrollRect->SetPosition({PositionOfCurLevel(), _scrollRect->Position().Y});
}

// With the level in the middle, as far as the map goes.
float UISaveDogSelectLevel::PositionOfCurLevel() const {
    LevelRow level = Model::CurLevel();
    // 1 is the far end, shown when nothing waits to be played here.
    if (!level || !_picture || Model::IsMapFinish(curMap)) return 1;
    float seen = _scrollRect->Window().Size().X, hidden = _content->Size().X - seen;
    // With content 3000 wide and a window of 1000, hidden is 2000, and a level at 1500 gives (1500
    // - 500) / 2000 = 0.5. One at 300 would give -0.1 and clamps to 0. A picture that fits needs
    // no scroll, and the check also avoids a division by zero.
    return hidden > 0 ? Clamp01((_picture->GetLevelItemX(level->Id) - seen / 2) / hidden) : 0;
}

}  // namespace SaveDog
