#pragma once
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"
#include "level/bubble/NeedsIndicatorData.h"

class PatienceTimer;

// The bubble of a facility that places orders of its own. It runs the clock that its owner starts and advances, tells
// the owner what becomes of it, and books what a served order earns.
class NeedsIndicatorController : public Component {
public:
    static constexpr int MaxPatience = 3;

    static Ref<NeedsIndicatorController> Create(Ref<Node> parent, const std::string& name);  // none without a parent
    void Reset();                                                                            // stopped and unseen

    // --- The clock --------------------------------------------------------------------------------------------------
    void SetNeedsIndicatorData(NeedsIndicatorData order);  // before each start
    void StartTime(const SpritePtr& wish, float additionalTime = 0, int patiencePhase = MaxPatience);
    void SetUseMiniTimer(bool mini);
    void UpdateTimer(float dt);
    void ChangePatience(int patience);
    void ResetTime();  // one that runs is full again
    void StopTime();
    void TimeOut();
    bool IsTimeStart() const;
    int CurPatience() const;  // 3 green, 2 yellow, 1 red, 0 run out

    Vec3 NeedsIndicatorPosition() const { return Host().Position(); }
    SpritePtr NeedsItemSprite() const;
    void SetNeedsIndicatorSibling(bool asLast);

    // --- What an order earns; places are the world's ----------------------------------------------------------------
    void ShowMoney(int money, Vec3 at);
    bool CanShowLike() const;
    void TryShowLike(Vec3 at);
    void FlyMissSmile(Vec3 to, Ref<Node> endNode, float scale);

private:
    void OnChangePatience();

    Ref<PatienceTimer> _timer;
    NeedsIndicatorData _order;
    bool _hasOrder = false;
};
