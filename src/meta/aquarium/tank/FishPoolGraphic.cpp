/*
 * Sets up the scene of a tank and fits it to the screen, hands out places for fish and
 * decorations, and notices touches on open water. Bind must come first, as it finds the nodes and
 * makes the camera that the rest relies on. From then on each frame compares the screen's size
 * with the one last fitted, and lays the scene out again only when it differs.
 */
#include "meta/aquarium/tank/FishPoolGraphic.h"

#include "app/core/DebugUtil.h"
#include "app/util/PoolManager.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/core/Random.h"
#include "engine/draw/Screen.h"
#include "meta/aquarium/tank/TankUtils.h"
#include "ui/screen/SceneryCamera.h"
#include "ui/sound/AudioManager.h"

namespace FishAndDeco {

using Ferrunkit::Asset::ResourcesManager;

void FishPoolGraphic::Bind(const Tables::FishPool& pool, Action onWaterTouched) {
    constexpr float BackgroundZ = 999;
    _onWaterTouched = std::move(onWaterTouched);
    _decoParent = Host().Find("bgImage/Decos");
    _fishParent = Host().Find("bgImage/Fishes");
    _background = Host().Get<SpriteRenderer>("bgImage");
    _camera = Host().Find("2DCamera")->Add<SceneryCamera>(1u << TankLayer);
    _camera->HalfHeight = HalfHeight;
    MoveToTankLayer(Host());

    _background->Host().SetPosition({0, 0, BackgroundZ});
    _backgroundPath = Format("FishPool/Res/BgImage/FishPool/{0}/fish_bg", pool.Id);
    ShowBackground();
    // Needs both the camera and the background's picture, so it comes after them.
    FitDevice();
    AudioManager::PlayMusic(pool.FishPoolBgm);
}

void FishPoolGraphic::OnDestroy() {
    // Gives back what ShowBackground loaded. The manager may be gone before the tank is, so it is
    // asked for first.
    if (ResourcesManager::HasInstance()) ResourcesManager::Instance().ReleaseRes(_backgroundPath);
}

void FishPoolGraphic::OnFrame() {
    if (_fittedTo != Screen::Instance().Size()) FitDevice();
    UpdateTouchCheck();
}

// As high as the view, however many pixels it has.
void FishPoolGraphic::ShowBackground() {
    constexpr float Height = 2 * HalfHeight * 100;
    SpritePtr picture = ResourcesManager::Instance().LoadResource<Sprite>(_backgroundPath);
    if (!picture) return Ferrunkit::DebugUtil::LogError("there is no picture {0}", _backgroundPath);
    // A copy is resized, which leaves the loaded sprite as it was for others that use it. Height
    // is 492, so a picture of 1000 by 800 becomes 615 by 492.
    auto sized = std::make_shared<Sprite>(*picture);
    sized->Size = picture->Size * (Height / picture->Size.Y);
    sized->Inset = {0, 0, sized->Size.X, sized->Size.Y};
    _background->Picture = sized;
}

// On a screen that is wider than the background, that grows with all that is in front of it.
void FishPoolGraphic::FitDevice() {
    constexpr float SideMargin = 0.05f;
    _fittedTo = Screen::Instance().Size();
    if (const SpritePtr& picture = _background->Picture) {
        // A screen of 2:1 with a picture of 1.6:1 gives 1.25. On a narrower screen it stays at 1
        // and the picture's sides lie outside the view.
        float scale = std::max(1.f, (_fittedTo.X / _fittedTo.Y) / (picture->Size.X / picture->Size.Y));
        _background->Host().SetLocalScale(Vec3(scale, scale, 1));
    }
    // Only after scaling: the decorations' parent hangs below the background, so the same screen
    // point has other local coordinates once that has grown. On a screen 1000 wide, the limits are
    // at 50 and 950.
    auto decoPlaceAt = [&](Vec2 part) { return _decoParent->ToLocal(_camera->ScreenToWorld(_fittedTo * part)).Flat(); };
    _decoMin = decoPlaceAt({SideMargin, 0});
    _decoMax = decoPlaceAt({1 - SideMargin, 1});
}

// Takes and returns places local to the decorations' parent, within the limits that FitDevice last
// worked out.
Vec2 FishPoolGraphic::KeepInView(Vec2 place) const {
    return {std::clamp(place.X, _decoMin.X, _decoMax.X), std::clamp(place.Y, _decoMin.Y, _decoMax.Y)};
}

// --- Where fish go --------------------------------------------------------------------------------------------------

static float Around(float extent) { return Random::Instance().Range(-extent, extent); }

Vec3 FishPoolGraphic::RandomPosition(std::optional<Vec3> last) const {
    Random& random = Random::Instance();
    // After a last point at X 3, the next x is between -4 and about -2.67, so a fish crosses the
    // tank on each swim. Without one, x is anywhere from -4 to 4.
    float x = last ? random.Range(SpawnArea.X * 2 / 3, SpawnArea.X) : Around(SpawnArea.X);
    if (last && last->X > 0) x = -x;
    return Host().ToWorld({x, Around(SpawnArea.Y), random.Range(NearZ, FarZ)});
}

Vec3 FishPoolGraphic::RandomFeedPosition() const {
    constexpr Vec2 FeedArea{10, 50};
    // The halving takes in the depth too: x is within 5 of the middle, y within 25, and z from 5
    // to 5.5, nearer than the usual swimming depths.
    return Host().ToWorld(Vec3{Around(FeedArea.X), Around(FeedArea.Y), Random::Instance().Range(NearZ, FarZ)} / 2);
}

Vec3 FishPoolGraphic::GetRandomFacingPoint() const {
    constexpr float FacingZ = 5;
    return Host().ToWorld({Around(SpawnArea.X / 4), Around(SpawnArea.Y / 4), FacingZ});
}

// --- Touches --------------------------------------------------------------------------------------------------------

static Routine Ripple(Vec3 place) {
    constexpr float Lasts = 1.5f;
    Ref<Node> ripple = PoolManager::Instance().Spawn("FishPool/Effects/VFX_Click_Ripple_01");
    if (!ripple) co_return;
    MoveToTankLayer(*ripple);
    ripple->SetPosition(place);
    co_await TaskUtil::DelaySecond(Lasts);
    // The node comes from a pool and returns there for the next touch, unless it was destroyed
    // during the wait.
    if (ripple) PoolManager::Instance().Recycle(ripple);
}

// Fish, decorations and windows take their own touches: this is for those that meet nothing.
void FishPoolGraphic::UpdateTouchCheck() {
    Input& input = Input::Instance();
    // Any hit at all means that something else takes the touch, so neither the ripple nor the
    // callback, which clears the selection, may follow.
    if (!input.PrimaryDown() || !input.HitTest(input.PrimaryPosition()).empty()) return;
    Routines::Start(Ripple(_camera->ScreenToWorld(input.PrimaryPosition())));
    _onWaterTouched();
}

}  // namespace FishAndDeco
