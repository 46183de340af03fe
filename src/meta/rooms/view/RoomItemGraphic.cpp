#include "meta/rooms/view/RoomItemGraphic.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "assets/resources/PathManager.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/draw/Camera.h"
#include "engine/motion/Animator.h"
#include "meta/rooms/Room.h"
#include "meta/rooms/RoomItem.h"
#include "meta/rooms/RoomNode.h"
#include "meta/rooms/RoomSurroundings.h"
#include "meta/rooms/view/EffectVariants.h"
#include "meta/rooms/view/RoomScenery.h"
#include "meta/rooms/visits/MethodInjector.h"
#include "player/flights/EffectManager.h"
#include "ui/common/ExtendMethods.h"
#include "ui/window/UIRoot.h"

using Ferrunkit::DebugUtil;
using Ferrunkit::Asset::ResourcesManager;

void RoomItemGraphic::Build() {
    int resId = _item.Node().Room().ResId();
    auto made = RoomScenery::Make(Format(PathManager::ROOM_TEMPLET_PATH, resId) + '/' + _item.GraphicId());
    if (!made) {
        return DebugUtil::LogError("RoomItemGraphic.SetItemSprite, cannot load item, room = {0}, item = {1}", resId,
                                   _item.GraphicId());
    }
    _spriteRenderers = made->GetAll<SpriteRenderer>();
    if (_spriteRenderers.empty()) DebugUtil::LogError("SetItemSprite _spriteRenderers error..........{0}", made->Name);
    if (Ref<Node> firstPart = made->Find("01")) AddEffects(*firstPart);

    const std::string& controller = _item.Motion().controller;
    if (!controller.empty() || !made->Get<Animator>()) {
        std::string clips = controller.empty() ? PathManager::CommonBuildingAnimator
                                               : Format("{0}/{1}", PathManager::ROOM_ANIM_PATH, controller);
        made->GetOrAdd<Animator>().SetClips(ResourcesManager::Instance().LoadResource<ClipSet>(clips));
    }
    _animator = made->Get<Animator>();
    _root = RoomScenery::Adopt(std::move(made), *_item.Node().Transform(), RoomResLayer::Item);
}

void RoomItemGraphic::AddEffects(Node& part) {
    for (const auto& effect : _item.Motion().effects) {
        auto made = RoomScenery::Make(Format("{0}/{1}", PathManager::ROOM_EFFECT_PATH, effect->templetName));
        if (!made) continue;
        made->Name = effect->objectName;
        Home::Core::Cover(*effect, part.Adopt(std::move(made)));
    }
}

void RoomItemGraphic::SetItemSprite(Vec2 offset) {
    if (!_offset) _offset = offset;
    if (!_root) Build();
    if (!_root) return;
    _root->SetActive(true);
    _worldPosition = offset / 100;
    if (_item.ItemStatus() == RoomItem::Pending) return Play("transport");
    for (auto& sprite : _spriteRenderers) {
        if (sprite->Host().Name.find("nochangecolor") == std::string::npos) sprite->Tint = {};
    }
    PlayNormal();  // it may have been hidden in the middle of a move
}

void RoomItemGraphic::Clear() {
    if (!_root) return;
    _animator->SetEnabled(false);
    for (auto& part : _root->Children()) {
        for (auto& child : part->Children()) {
            if (child->Name.starts_with("ep")) child->SetActive(false);
        }
    }
    _root->SetActive(false);
}

void RoomItemGraphic::Toggle(bool active) {
    if (_root) _root->SetActive(active);
}

Vec2 RoomItemGraphic::ScreenPos() const { return _item.Node().Room().ConvertOffsetToScreenPos(Offset()); }

bool RoomItemGraphic::TouchTest(Vec2 screen) const {
    if (!_root) return false;
    Vec3 world = _item.Node().Room().Camera->ScreenToWorld(screen);
    return std::ranges::any_of(_root->GetAll<TouchArea>(false), [&](auto& area) { return area->Contains(world); });
}

Rect RoomItemGraphic::ScreenArea() const {
    constexpr float Far = 1e6f;
    Vec2 min{Far, Far}, max{-Far, -Far};
    if (!_root) return {};
    for (auto& area : _root->GetAll<TouchArea>(false)) {
        for (const Rect& box : area->Boxes) {
            const Camera& camera = *_item.Node().Room().Camera;
            const Vec2 low = camera.WorldToScreen(area->Host().ToWorld(box.Min()));
            const Vec2 high = camera.WorldToScreen(area->Host().ToWorld(box.Max()));
            min = {std::min(min.X, low.X), std::min(min.Y, low.Y)};
            max = {std::max(max.X, high.X), std::max(max.Y, high.Y)};
        }
    }
    return {min.X, min.Y, max.X - min.X, max.Y - min.Y};
}

// --- Moves ----------------------------------------------------------------------------------------------------------

void RoomItemGraphic::Play(const std::string& state, Action atEnd) {
    if (!_root || !_root->IsActive() || !_animator->Has(state)) return atEnd();
    _animator->SetEnabled(true);
    _animator->Play(state, std::move(atEnd));
}

static Routine CallAfter(float seconds, Action call) {
    co_await Seconds(seconds);
    call();
}

void RoomItemGraphic::PlayFor(const std::string& state, float seconds, Action onEnd) {
    if (!_root) return onEnd();
    Play(state);
    if (onEnd) _item.Node().Room().Transform()->StartRoutine(CallAfter(seconds, std::move(onEnd)));
}

void RoomItemGraphic::OnChangeDifferentAni(Action onEnd, bool firstConfirm) {
    PlayFor(firstConfirm || _item.IsDissolution() ? "first_confirm" : "confirm", ChangeAniDuration, std::move(onEnd));
}

void RoomItemGraphic::OnDeSelect(Action onEnd) { PlayFor("Normal", 0.2f, std::move(onEnd)); }

void RoomItemGraphic::Disappear() {
    Play("disappear", {this, [this] { Toggle(false); }});
}

void RoomItemGraphic::OnCompleteShow() {
    if (!_root) return;
    _animator->SetEnabled(true);
    MethodInjector::I().ExItemCompleteAni([this] { Play("first_confirm01"); }, *_animator);
}

void RoomItemGraphic::PlayFlyExpAnimation(Action onEnd) {
    Ref<Node> target =
        MethodInjector::I().ExFlyExpTarget([](Ref<Node> icon) { return icon; }, RoomSurroundings::ReputationIcon());
    if (!target) {
        DebugUtil::Log("【FlyExp】Have no target to Fly ！");
        return onEnd();
    }
    Vec2 screen = _item.Node().Room().Camera->WorldToScreen(_worldPosition);
    Vec2 from = UIRoot::Instance().mUICamera->ScreenToWorld(screen).Flat();
    float seconds = RoomSurroundings::IsInCup() ? 0.01f : 0.6f;
    if (!EffectManager::Instance().FlyRoomItemExp(MethodInjector::I().ExpTrail(), from, target, seconds, onEnd))
        onEnd();
}

// --- Parts ----------------------------------------------------------------------------------------------------------

std::vector<SpritePtr> RoomItemGraphic::GetSprites() const {
    std::vector<SpritePtr> sprites;
    for (size_t part = 1; _root && part <= _root->ChildCount(); ++part) {
        if (auto sprite = _root->Get<SpriteRenderer>(Format("0{0}/0{0}", part))) sprites.push_back(sprite->Picture);
    }
    return sprites;
}

void RoomItemGraphic::SetLastRender(const std::vector<SpritePtr>& sprites) {
    for (size_t i = 0; _root && i < sprites.size(); ++i) {
        if (auto last = _root->Get<SpriteRenderer>(Format("0{0}/last", i + 1))) last->Picture = sprites[i];
    }
}

void RoomItemGraphic::OnlyShowPart(const std::string& partPath) {
    Ref<Node> part = _root ? _root->Find(partPath) : nullptr;
    if (!part) return;
    size_t slash = partPath.find('/');
    Ref<Node> parent = slash == partPath.npos ? _root : _root->Find(partPath.substr(0, slash));
    for (auto& child : parent->Children()) child->SetActive(part->IsBelow(*child));
    part->SetActive(true);
}

// A part with an animator of its own appears by that, while the style holds still.
void RoomItemGraphic::ToggleSubPart(const std::string& partPath, bool active) {
    Ref<Node> part = _root ? _root->Find(partPath) : nullptr;
    if (!part || part->IsOn() == active) return;
    part->SetActive(active);
    auto animators = part->GetAll<Animator>();
    if (!active || animators.empty()) return;
    Action goOn{this, [this] { _animator->SetEnabled(true); }};
    if (ExtendMethods::Play(animators.front(), "appear", goOn)) _animator->SetEnabled(false);
}

bool RoomItemGraphic::CanSwitchlight() const { return !_item.Node().Config().hideOnSelect.empty(); }

void RoomItemGraphic::SwitchLight(bool lightOn) {
    for (const std::string& path : SplitList(_item.Node().Config().hideOnSelect, '#')) {
        if (Ref<Node> light = _root ? _root->Find(path) : nullptr) light->SetActive(lightOn);
    }
}
