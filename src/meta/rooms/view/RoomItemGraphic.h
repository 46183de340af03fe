#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

class Animator;
class RoomItem;
class SpriteRenderer;

// The picture of a style, made when it is first shown and kept while the room is. Without one, all of this does nothing
// but call what waits for it.
class RoomItemGraphic : public Object {
public:
    static constexpr float ChangeAniDuration = 1.8f;

    explicit RoomItemGraphic(RoomItem& item) : _item(item) {}

    void SetItemSprite(Vec2 offset);  // shows it
    void Clear();                     // hides it
    void Toggle(bool active);
    bool IsReady() const { return bool(_root); }
    Ref<Node> Transform() const { return _root; }

    Vec2 Offset() const { return _offset.value_or(Vec2()); }
    Vec2 ScreenPos() const;
    Vec3 WorldPosition() const { return _worldPosition; }
    bool TouchTest(Vec2 screen) const;
    Rect ScreenArea() const;  // around all that can be touched

    void OnTap() { Play("Choice"); }
    void OnSelected() { Play("Choice"); }
    void OnFirstShowUp() { Play("firstShowUp"); }
    void PlayNormal() { Play("Normal"); }
    void PlaySpecial() {}  // styles have no such move
    void PLayAppear(Action onEnd) { Play("appear", std::move(onEnd)); }
    void Disappear();
    void OnCompleteShow();
    void OnChangeDifferentAni(Action onEnd, bool firstConfirm);  // onEnd: not once the room has been left
    void OnDeSelect(Action onEnd);
    void PlayFlyExpAnimation(Action onEnd);  // onEnd comes also when no flight can be shown

    std::vector<SpritePtr> GetSprites() const;
    void SetLastRender(const std::vector<SpritePtr>& sprites);  // what the next change dissolves from
    void OnlyShowPart(const std::string& partPath);
    void ToggleSubPart(const std::string& partPath, bool active);
    bool CanSwitchlight() const;
    void SwitchLight(bool lightOn);

private:
    void Build();
    void AddEffects(Node& part);
    void Play(const std::string& state, Action atEnd = nullptr);
    void PlayFor(const std::string& state, float seconds, Action onEnd);

    RoomItem& _item;
    Ref<Node> _root;
    Ref<Animator> _animator;
    std::vector<Ref<SpriteRenderer>> _spriteRenderers;
    std::optional<Vec2> _offset;  // with which it was first shown
    Vec3 _worldPosition;
};
