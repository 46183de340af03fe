/*
 * Moves the witch through a loop of spells, walks and rests that follows the pot's magic. When the
 * magic begins she casts a spell, then goes back and forth between her two points and casts at
 * each stop; once it has ended she sinks into her tired idle. Callers reach her through static
 * methods and ClientMgr's Witch, which ReSetEmployee fills from the figure on the map.
 * GetIdleAniName chooses how she rests, and ChangeAnimation slips in the passage into tiredness
 * and out of it.
 */
#include "level/themes/magic/Witch.h"

#include "engine/core/Random.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "level/themes/magic/MagicPotComponent.h"

namespace {

constexpr const char* TiredIdle = "idle_tired";

Ref<Witch> TheWitch() { return ClientMgr::Instance().Witch; }

bool WitchTossesHeads() { return Random::Instance().Unit() <= 0.5f; }

class WitchOfMap : public MapPart {
public:
    explicit WitchOfMap(HotelMapBaseController& map) : _map(map) {}

    static std::unique_ptr<MapPart> MakeIfThere(HotelMapBaseController& map) {
        return map.MapResController->WitchTransform ? std::make_unique<WitchOfMap>(map) : nullptr;
    }
    void PlaceStaff(bool resetPoint) override {
        Witch::ReSetEmployee(_map.RoleScale, _map.GetKeyPoint(eScenePointType::WitchPoint1), resetPoint);
    }
    void OnOutHotelView() override { Witch::ReSetInfo(false); }
    void SetPaused(bool paused) override {
        if (auto witch = TheWitch()) witch->SetPause(paused);
    }

private:
    HotelMapBaseController& _map;
};

}  // namespace

static const Registered<MapPart::Kind> NAMELESS{{"witch", MapPart::Others, &WitchOfMap::MakeIfThere}};

// --- What the map and the pot tell her ------------------------------------------------------------------------------

void Witch::ReSetEmployee(float roleScale, int spawnPoint, bool resetPoint) {
    // A reference, so that the assignment below fills ClientMgr's own slot. That has to happen
    // before Init, whose SetDisplay looks for her there.
    Ref<Witch>& witch = ClientMgr::Instance().Witch;
    if (Ref<Node> figure = MapBaseController()->MapResController->WitchTransform; figure && !witch) {
        witch = figure->Add<Witch>();
        witch->Init();
        witch->SetScale(roleScale);
        witch->SetVisiable(true);
    }
    // Holds for a witch made by an earlier call too: she is not made twice, but goes back to her
    // spawn point when asked.
    if (witch && resetPoint) witch->SetPoint(spawnPoint);
}

void Witch::ReSetInfo(bool resetLocalPosition) {
    auto witch = TheWitch();
    if (!witch) return;
    witch->ReSetGameInfo(resetLocalPosition);
    witch->PlayAnimation("idle");
}

void Witch::SetDisplay(bool show) {
    if (auto witch = TheWitch()) witch->Host().SetActive(show);
}

void Witch::Idle() {
    if (auto witch = TheWitch()) witch->PlayIdel();
}

void Witch::Skill(const std::string& animationName) {
    if (auto witch = TheWitch()) witch->PlaySkill(animationName);
}

void Witch::OnMagicBegins() {
    constexpr float RecoverySeconds = 3;
    if (OnVisiting()) return;
    // The pot is serving by now, so Idle makes a tired witch play "recover", and the spell follows
    // three seconds later. One who isn't tired casts at once.
    if (!IsTired()) return Skill();
    Idle();
    TheWitch()->DelayedCall(RecoverySeconds, [] { Skill(); }, true);
}

// Judged by the animation's name: during the passages "tired" and "recover" she doesn't count as
// tired.
bool Witch::IsTired() { return TheWitch() && TheWitch()->CAnimationName == TiredIdle; }

bool Witch::OnVisiting() { return TheWitch() && TheWitch()->IsVisiting; }

// --- Herself --------------------------------------------------------------------------------------------------------

void Witch::Init() {
    constexpr float Speed = 150;
    SetUp(EmployeeType::WITCH, false);
    TheMagicPot = MagicPotComponent::OfMap();
    Employee::Init();
    ReSetGameInfo(true);
    InitSpeed(Speed);
    if (TheMagicPot) SetDisplay(TheMagicPot->IsUnlock());
}

void Witch::ReSetGameInfo(bool resetLocalPosition) {
    Employee::ReSetGameInfo(resetLocalPosition);
    IsVisiting = false;
}

bool Witch::HasMagic() const { return TheMagicPot && TheMagicPot->IsInService(); }

// Outside the running game she rests as if she had magic.
std::string Witch::GetIdleAniName() { return HasMagic() || !ClientMgr::Instance().IsInTheGame ? "idle" : TiredIdle; }

// She sinks into her tiredness, and rouses herself from it.
void Witch::ChangeAnimation(const std::string& name, bool loop, Action callback, float duration, float timeScale) {
    // Copies its arguments, since it may run only after the passage. From "idle_tired" to "idle"
    // the two sides below differ, so "recover" comes first and "idle" after it; from "idle" to
    // "skill1" neither is tired and the change is immediate.
    Action play{this, [=, this] { PlayAnimation(name, loop, callback, duration, timeScale); }};
    bool tires = name == TiredIdle;
    if (tires == (CAnimationName == TiredIdle)) return play();
    // Her rounds are over; were this left true, OnMagicBegins would pass her by the next time.
    if (tires) IsVisiting = false;
    PlayAnimation(tires ? "tired" : "recover", false, play, 0, timeScale);
}

void Witch::FacePot() {
    if (TheMagicPot) Turn(Host().Position().X < TheMagicPot->Host().Position().X);
}

// On a walk she keeps her stride, and tires when she is there.
void Witch::PlayIdel() {
    IsVisiting = IsVisiting && HasMagic();
    // The walk's end calls PlayVisit, which leads by way of ToVisit back here if the magic is
    // gone.
    if (IsMoveing) return;

    FacePot();
    ChangeAnimation(GetIdleAniName());
}

void Witch::PlaySkill(const std::string& animationName) {
    // An earlier walk or delayed call could otherwise break into the spell.
    CancelWalk();
    StopAllAsynAction(false);
    FacePot();
    std::string spell = !animationName.empty() ? animationName : WitchTossesHeads() ? "skill1" : "skill2";
    ChangeAnimation(spell, false, {this, &Witch::AfterSkill});
}

void Witch::AfterSkill() {
    ChangeAnimation(GetIdleAniName());
    ToVisit();
}

void Witch::ToVisit() {
    // MoveToVisit is tried only with magic. If the walk can't begin, she doesn't count as visiting
    // and rests where she is.
    IsVisiting = HasMagic() && MoveToVisit();
    if (!IsVisiting) PlayIdel();
}

bool Witch::MoveToVisit() {
    using enum eScenePointType;
    // From anywhere but the first point she heads for the first, so the two take turns.
    bool isAtFirst = CurrentPoint == MapBaseController()->GetKeyPoint(WitchPoint1);
    return MoveTo(isAtFirst ? WitchPoint2 : WitchPoint1, {this, &Witch::PlayVisit}, true);
}

void Witch::PlayVisit() {
    // She has changed sides, so whoever is stirring has to turn after her.
    if (TheMagicPot) TheMagicPot->SetWorkerOrientation();
    FacePot();
    // The toss falls before the cast: half the time she walks on afterwards, otherwise she casts
    // again on the spot. Whether the magic still lasts is asked in ToVisit.
    ChangeAnimation("skill2", false, {this, WitchTossesHeads() ? &Witch::ToVisit : &Witch::PlayVisit});
}
