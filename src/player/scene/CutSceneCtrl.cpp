/*
 * Runs the cover from Play to its End stage. Play stores the caller's delegate, shows the root
 * that fits the kind and starts the appear clip, while a routine waits and then plays the
 * disappear clip. The stages themselves come from events inside the clips, which reach
 * OnStageEvent through OnClipEvent and go on to the caller. The window hides itself at End and is
 * reused by the next Play for as long as it exists.
 */
#include "player/scene/CutSceneCtrl.h"

#include <cmath>

#include "assets/resources/ResourcesManager.h"
#include "config/home_tables/DataVisiter.h"
#include "engine/content/Template.h"
#include "player/Whereabouts.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

using Ferrunkit::Asset::ResourcesManager;

WINDOW_CLASS_AT(CutSceneCtrl, CutSceneCtrl::AssetPath)

namespace {

struct CoverClips {
    const char *Appear, *Disappear;
};
// Indexed by SceneCover::Kind, so the order has to stay Normal, Black, Sakura.
constexpr CoverClips ClipsByKind[] = {
    {"appear", "disappear"}, {"BlackAppear", "BlackDisappear"}, {"UILoading_appear", "UILoading_disappear"}};

// Hands the events of the blossoms' clips on to the cover.
class CutSceneSakura : public Component, public ClipEvents {
    void OnClipEvent(const std::string& function, const std::string& argument) override {
        Host().GetAbove<CutSceneCtrl>()->OnClipEvent(function, argument);
    }
};

using Photos = std::array<SpritePtr, 2>;

SpritePtr LoadPhoto(const std::string& path) { return ResourcesManager::Instance().LoadResource<Sprite>(path); }

// Tries the shared loading images first and then the map's own folder; the result is null when
// neither has the photo.
SpritePtr PhotoOfMap(int mapId, int number) {
    SpritePtr shared = LoadPhoto(Format("Textures/UILoadingImages/Loading_map{0}_image_{1}", mapId, number));
    return shared ? shared : LoadPhoto(Format("UI/TarvikMaps/Map{0}/Loading_map{0}_image_{1}", mapId, number));
}

// An exhibition room wins over the challenge cup, and the cup over the map. For both ids -1 means
// none given, and the map then falls back to the current one.
SpritePtr PhotoOfPlace(int mapId, int roomId, int number) {
    const Whereabouts& client = Whereabouts::Instance();
    auto room = roomId == -1 ? nullptr : DataVisiter::Instance().GetRoomCfg(roomId);
    if (room && room->IsExhibitionRoom) {
        return ResourcesManager::Instance().GetSprite("Exhibition/Exhibition", room->icon + std::to_string(number));
    }
    if (client.CurMapMode == eMapMode::ChallengeCup) {
        return LoadPhoto(Format("Textures/UILoadingImages/Loading_ChallengeCup_image_{0}", number));
    }
    return PhotoOfMap(mapId == -1 ? client.CurMapId() : mapId, number);
}

// Given pictures count only if the first one loads; otherwise both photos come from the place. A
// single picture fills both frames.
Photos ChoosePhotos(int mapId, int roomId, const std::vector<std::string>& pictures) {
    SpritePtr first = pictures.empty() ? nullptr : LoadPhoto(pictures[0]);
    if (!first) return {PhotoOfPlace(mapId, roomId, 1), PhotoOfPlace(mapId, roomId, 2)};
    SpritePtr second = pictures.size() > 1 ? LoadPhoto(pictures[1]) : nullptr;
    return {first, second ? second : first};
}

Routine OpenAfter(Ref<Animator> animator, CoverClips clips, float stayTime) {
    // The wait covers the whole appear clip plus the stay: a clip of 0.5 seconds and a stay of 1
    // open the cover after 1.5. It runs on real time, as the animator does, so both keep the same
    // pace.
    co_await RealSeconds(animator->Length(clips.Appear) + stayTime);
    if (!animator->Finished()) animator->JumpToEnd(clips.Appear);  // one long frame mustn't skip its event
    animator->Play(clips.Disappear);
}

}  // namespace

CutSceneCtrl& CutSceneCtrl::Instance() {
    UIManager& windows = UIManager::Instance();
    if (auto cover = windows.GetUIWindow<CutSceneCtrl>(AssetPath)) return *cover;
    CutSceneCtrl& cover = *windows.OpenWindow<CutSceneCtrl>(AssetPath, UIWindowType::SystemPopupTip);
    // A window opened here stays hidden until Play shows it, so asking for the instance covers
    // nothing.
    cover.HideUI();
    return cover;
}

bool CutSceneCtrl::IsPlaying() { return UIManager::Instance().IsWindowOpen(AssetPath); }

void CutSceneCtrl::Play(SceneCover::Kind kind, OnStage onStage, float stayTime, int mapId, int roomId,
                        const std::vector<std::string>& pictures) {
    _onStage = std::move(onStage);
    Animator& animator = ShowOnly(kind);
    if (kind == SceneCover::Normal) {
        ShowPhotos(mapId, roomId, pictures);
        AudioManager::PlaySound("sfx_ui_Change_scene");
        AudioManager::PauseAllMusic();
        _holdsMusic = true;
    }
    animator.RealTime = true;
    animator.Play(ClipsByKind[kind].Appear);
    // The routine of an earlier cover would otherwise play its disappear clip in the middle of
    // this one.
    _opening.Stop();
    _opening = StartRoutine(OpenAfter(animator, ClipsByKind[kind], std::abs(stayTime)));
}

// Answers who animates it.
Animator& CutSceneCtrl::ShowOnly(SceneCover::Kind kind) {
    ShowUI();
    Host().SetLast();
    bool isSakura = kind == SceneCover::Sakura;
    // The blossoms are loaded at their first use and then kept, since the other kinds don't need
    // them.
    if (isSakura && !_sakuraRoot) {
        _sakuraRoot = UIRoot::LoadTemplet("TarvikUI/UILoading/UILoading_Sakura")->MakeIn(Host());
        _sakuraRoot->Child(0).Add<CutSceneSakura>();
    }
    FindObj("Root")->SetActive(kind == SceneCover::Normal);
    FindObj("RootBlack")->SetActive(kind == SceneCover::Black);
    if (_sakuraRoot) _sakuraRoot->SetActive(isSakura);
    GetComponent<Animator>()->SetEnabled(!isSakura);
    return *(isSakura ? _sakuraRoot->Child(0) : Host()).Get<Animator>();
}

void CutSceneCtrl::ShowPhotos(int mapId, int roomId, const std::vector<std::string>& pictures) {
    Photos photos = ChoosePhotos(mapId, roomId, pictures);
    for (size_t i = 0; i < photos.size(); ++i) {
        Image& photo = *GetItem<Image>(Format("Root/PhotoGroup/Photo{0}/Photo_Img0{0}", i + 1));
        photo.SetSprite(photos[i]);
        // The photo's parent is switched, so a missing photo takes its whole frame away with it.
        photo.Host().Parent()->SetActive(bool(photos[i]));
    }
}

void CutSceneCtrl::OnClipEvent(const std::string& function, const std::string& argument) {
    // The clip passes the stage as a number in the order of the enum: "0" is CoverScreen, "1"
    // StartOpen and "2" End. Text that isn't a number makes std::stoi throw.
    if (function == "OnStageEvent") OnStageEvent(SceneCover::Stage(std::stoi(argument)));
}

void CutSceneCtrl::OnStageEvent(SceneCover::Stage stage) {
    // The flag outlives a takeover: if a black cover replaces a normal one that paused the music,
    // the black one resumes it.
    if (stage == SceneCover::StartOpen && std::exchange(_holdsMusic, false)) AudioManager::ResumeAllMusic();
    // At End the delegate is taken out before the call, so one that a nested Play stores isn't
    // cleared afterwards. At other stages a copy is called, which stays alive even if the callback
    // replaces _onStage.
    OnStage onStage = stage == SceneCover::End ? std::exchange(_onStage, nullptr) : _onStage;
    if (stage == SceneCover::End) HideUI();  // first: the caller may begin the next cover
    onStage(stage);
}
