/*
 * Flies Santa to and fro above the map and has him throw gifts onto free path points until his
 * stock is used up or the level is no longer running. ComeAndGo starts a pass; on the way
 * ThrowWhenDue decides when to throw, and EndPass turns him round or sends him off. A throw
 * creates the real gift at once but hidden, which reserves its point, and lets a picture of it fly
 * in an arc. When the picture lands, LandGift swaps it for the real gift. The sender supplies the
 * level data, the stock and the order of gifts.
 */
#include "level/themes/figures/SantaClaus.h"

#include <span>

#include "app/util/StringExtension.h"
#include "config/events/CarnivalConfigs.h"
#include "engine/core/AnyOf.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "level/map/HotelMapBaseController.h"
#include "level/paths/PointNodeParent.h"
#include "level/run/AboveLevel.h"
#include "level/run/HotelGuideGameEvent.h"
#include "level/run/HotelLevelCollection.h"
#include "level/themes/figures/RandomGiftComponent.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/figures/OssaController.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/sound/AudioManager.h"

static Ref<Node> TakeChristmasThing(const char* templet, const char* name, Node& parent) {
    Ref<Node> thing = HotelMapBaseController::scenodePool().Create(Format("UI/EventXmas2022/{0}", templet));
    if (!thing) return nullptr;
    thing->Name = name;
    thing->SetParent(parent, false);
    thing->SetLocalPosition({});
    thing->SetLocalScale(1);
    return thing;
}

static Ref<RandomGiftComponent> PutGift(const SantaSender& sender, const SantaSender::LevelData& level, int itemId,
                                        int point, float seconds) {
    auto gift = RandomGiftComponent::Create({itemId, point, float(level.MagnetRadius), seconds,
                                             "UI/EventXmas2022/UIXmasMapRandomGift",
                                             HotelItemModel::GetItemSprite(itemId), sender.IsHasMagnet()});
    if (gift) gift->SetScale(level.GiftScale);
    return gift;
}

// --- Coming and going -----------------------------------------------------------------------------------------------

Ref<SantaClaus> SantaClaus::Create(SantaSender& sender) {
    auto level = sender.GetLevelDataByMapId(ClientMgr::Instance().CurMapId());
    if (!level || sender.GiftNumber() == 0) return nullptr;
    Ref<Node> body =
        TakeChristmasThing("SantaClaus", "SantaClaus", *MapBaseController()->PointPath->GetLayer(MapOrder::Air));
    if (!body) return nullptr;

    SantaClaus& santa = body->Add<SantaClaus>(sender);
    // Init reads the scale and speed from the level data and ComeAndGo its paths, so this has to
    // be set before both.
    santa.TheLevelData = level;
    santa.RemainGiftNumber = sender.GiftNumber();
    santa.Init();
    santa.ComeAndGo();
    santa._snow = TakeChristmasThing("vfx_Snow", "VfxSnow_InMap", *MapBaseController()->EffectRoot);
    AudioManager::PlayMusic("bg_SantaClaus/bg_SantaClaus");
    santa._laughId = AudioManager::PlaySound("vo_SantaClaus_Laugh");
    return santa;
}

Ref<SantaClaus> SantaClaus::CurrentSantClaus() {
    // Callers may ask at any time: without a map, or without him on it, the answer is null.
    auto map = MapBaseController();
    auto found = map ? map->PointPath->Host().GetAll<SantaClaus>() : std::vector<Ref<SantaClaus>>();
    return found.empty() ? nullptr : found.front();
}

void SantaClaus::Init() {
    CType = CharacterType::SANTACLAUS;
    AvatarName = Host().Name;
    CRoot = Host().Find("Root");
    ossaController = CRoot->GetOrAdd<OssaController>();
    ossaController->ResetData();
    StopAllAsynAction();
    SetScale(TheLevelData->SantaScale);
    InitSpeed(TheLevelData->SantaSpeed);
}

void SantaClaus::AddEventListener() {
    AddEvent(EventEnum::HotelLevelPause, {this, &SantaClaus::OnHotelLevelPause});
    AddEvent(EventEnum::HotelLevelResume, {this, &SantaClaus::OnHotelLevelResume});
    AddEvent(EventEnum::HotelLevelQuit, {this, &SantaClaus::RecycleSanta});
}

// He stays above everybody, whichever points he flies between.
void SantaClaus::OnSetPoint() {
    // The sorting order is set before the base handles the new point.
    SetSortingOrder(MapOrder::Air);
    Character::OnSetPoint();
}

void SantaClaus::RecycleSanta() {
    if (IsDying()) return;
    // An id of -1 stands for no sound to stop.
    if (_laughId != -1) AudioManager::StopSoundById(_laughId);
    CancelWalk();
    // Two rounds are needed because finishing the first delayed call runs PlayGiftBeThrow, which
    // adds the arc as a new tween. The second round finishes that arc, so its gift still lands and
    // is enabled.
    CompleteAllDelayCallTweens();  // a gift in his hand is thrown,
    CompleteAllDelayCallTweens();  // and one in the air comes down
    StopAllAsynAction(false);
    SimpleScenodePool& pool = HotelMapBaseController::scenodePool();
    pool.Release(_snow);
    Destroy();
    pool.Release(Host());
}

// --- His passes -----------------------------------------------------------------------------------------------------

bool SantaClaus::IsNeedShowGuide() const {
    constexpr int SantaGuide = 3000;
    // The limit is 1 and not 0 because ThrowGift asks again after it has counted the first gift.
    return !_hasToldGuide && ThrownGiftNumber <= 1 && !LevelTeacher::Now().GetGameGuideState(SantaGuide);
}

// The guide counts on his taking the second way.
SantaClaus::Pass SantaClaus::ChoosePass() const {
    // He enters by a path of the side he is on and leaves by one of the other side. A side without
    // paths gives an empty pass, with 0 for both points.
    const List<int>& from = IsOnLeftSide ? TheLevelData->EnterPathLeft : TheLevelData->EnterPathRight;
    const List<int>& to = IsOnLeftSide ? TheLevelData->EnterPathRight : TheLevelData->EnterPathLeft;
    if (from.empty() || to.empty()) return {};
    if (IsNeedShowGuide() && from.size() > 1 && to.size() > 1) return {from[1], to[1]};
    return {AnyOf(from), AnyOf(to)};
}

void SantaClaus::ComeAndGo() {
    constexpr float FirstThrowOfGuide = 2.5f;
    auto [from, to] = ChoosePass();
    if (from == 0) return;
    float start = MapBaseController()->GetPointPosById(from).X, end = MapBaseController()->GetPointPosById(to).X;
    // A quarter of the way is kept free at both ends: flying from -400 to 400 he throws between
    // -200 and 200.
    float margin = std::abs(end - start) / 4;
    _leftEdge = std::min(start, end) + margin;
    _rightEdge = std::max(start, end) - margin;
    _throwIn = IsNeedShowGuide() ? FirstThrowOfGuide : GetThrowTime();

    SetPoint(from);
    ++FlyRound;
    IsMoveing = MoveTo(from, to, nullptr, {this, &SantaClaus::EndPass}, {this, &SantaClaus::ThrowWhenDue});
    // A running flight animation is left to go on, so it does not jump when he turns for the next
    // pass.
    if (CAnimationName != GetRunAniName()) Fly();
}

void SantaClaus::EndPass() {
    IsMoveing = false;
    if (RemainGiftNumber > 0 && LevelCollection().IsStart) {
        // He left on the far side, so the next pass starts from there.
        IsOnLeftSide = !IsOnLeftSide;
        return ComeAndGo();
    }
    AudioManager::PlayMusic(MapBaseController()->CurMapConfig->MapMusic);
    RecycleSanta();
}

// --- His gifts ------------------------------------------------------------------------------------------------------

float SantaClaus::GetThrowTime() const { return Random::Instance().Range(1.5f, 3.f) / (_sender.IsBonusTime() ? 2 : 1); }

// On his first pass he only shows himself.
void SantaClaus::ThrowWhenDue() {
    // FlyRound is raised before the move starts, so it is 1 during the first pass. The guide makes
    // an exception, as it needs a gift to point at.
    if (FlyRound <= 1 && !IsNeedShowGuide()) return;
    _throwIn -= Clock::Instance().Delta();
    float x = Host().LocalPosition().X;
    // The time also runs outside the edges. If it is up before he reaches them, he throws as soon
    // as he is between them.
    if (!LevelCollection().IsStart || _throwIn > 0 || x <= _leftEdge || x >= _rightEdge) return;
    // The next throw follows after 1.5 to 3 seconds, or 0.75 to 1.5 in bonus time.
    _throwIn = GetThrowTime();
    ThrowGift();
}

int SantaClaus::GetRandomGiftPoint() const {
    std::vector<int> free(TheLevelData->Path.begin(), TheLevelData->Path.end());
    // The list also holds gifts that are still in the air, so two throws cannot aim at the same
    // point. With no point free the answer is -1, which ThrowGift turns down.
    for (auto& gift : MapBaseController()->RandomGiftsInMap) std::erase(free, gift->PointNodeID());
    return free.empty() ? -1 : AnyOf(free);
}

void SantaClaus::ThrowGift() {
    int point = GetRandomGiftPoint();
    List<int> turns = _sender.GiftList();
    if (point < 1 || RemainGiftNumber < 1 || turns.empty()) return;
    --RemainGiftNumber;
    ++ThrownGiftNumber;
    // The index wraps round the list: with 3 turns, index 4 takes the entry at 1.
    auto row = _sender.GetGiftDataById(turns[size_t(_sender.TakeGiftThrowIndex()) % turns.size()]);
    auto gift = row ? PutGift(_sender, *TheLevelData, row->ItemId, point, float(row->LastTime)) : nullptr;
    if (!gift) return;

    // Hiding also disables it, so its time does not start to run before it lands.
    gift->SetVisiable(false);
    PlaySantaThrow(gift);
    if (!IsNeedShowGuide()) return;
    _hasToldGuide = true;
    HotelGuideGameEvent::Send(HotelGGEventTypeEnum::SantaClausShow, 0);
}

void SantaClaus::PlaySantaThrow(Ref<RandomGiftComponent> gift) {
    constexpr float SwingSeconds = 0.3f;
    if (CAnimationName != "fly2") PlayAnimation("fly2", false, {this, &SantaClaus::Fly}, 0, MoveTimeScale());
    // The gift leaves his hand 0.3 seconds into the swing rather than with its first frame.
    DelayedCall(SwingSeconds, {this, [this, gift] { PlayGiftBeThrow(gift); }}, true);
}

// The picture is given back first, even if the gift was recycled during the flight. The point is
// checked last, because CheckWaiterPoint ignores a gift that is not enabled.
static void LandGift(Ref<RandomGiftComponent> gift, Ref<Node> copy) {
    RandomGiftComponent::RecycleCopy(copy);
    if (!gift || gift->IsDying()) return;
    gift->SetVisiable(true);
    gift->SetEnable(true);
    gift->CheckWaiterPoint();
}

void SantaClaus::PlayGiftBeThrow(Ref<RandomGiftComponent> gift) {
    constexpr float ArcSeconds = 0.8f, ArcHeight = 100;
    constexpr Vec2 Sack{25, 45};
    Ref<Node> copy = gift && !gift->IsDying() ? gift->MakeCopy("RandomGift_Throwing") : nullptr;
    if (!copy) return;
    // The gift starts from the side he came from, behind him as he flies.
    Vec3 from = Host().LocalPosition() + Vec3(IsOnLeftSide ? -Sack.X : Sack.X, Sack.Y, 0);
    Vec3 to = gift->Host().LocalPosition(), top{0, std::max(from.Y, to.Y) + ArcHeight, 0};
    copy->SetLocalPosition(from);

    Tween arc = Tween::Sequence().SetOwner(copy);
    // Three moves share the picture, each on one axis: X runs evenly for 0.8 seconds, while Y
    // rises for 0.4 and falls for 0.4. From a height of 300 to a point at 100, the top is at 400.
    arc.Append(Tween::MoveLocal(*copy, to, ArcSeconds, {1, 0, 0}).SetEase(Ease::Linear));
    arc.Insert(0, Tween::MoveLocal(*copy, top, ArcSeconds / 2, {0, 1, 0}).SetEase(Ease::OutCirc));
    arc.Insert(ArcSeconds / 2, Tween::MoveLocal(*copy, to, ArcSeconds / 2, {0, 1, 0}).SetEase(Ease::InCirc));
    arc.OnComplete([gift, copy] { LandGift(gift, copy); });
    // Registering the arc lets RecycleSanta finish it early instead of leaving the gift hidden.
    AddDelayCallTween(arc);
}

void SantaClaus::Debug_SetRandomGift(const SantaSender& sender, const std::string& item, const std::string& point) {
    constexpr int GiftItems[] = {303};
    constexpr float Seconds = 30;
    auto level = sender.GetLevelDataByMapId(ClientMgr::Instance().CurMapId());
    if (!level || !ClientMgr::Instance().IsInTheGame) return;
    int wanted = StringExtension::ToInt(item), only = StringExtension::ToInt(point);
    for (int id : only > 0 ? std::vector{only} : std::vector(level->Path.begin(), level->Path.end())) {
        // The item asked for counts only together with a point, and only if it is in GiftItems.
        // Without a point, a gift goes on each point of the level's path.
        int itemId = only > 0 && std::ranges::count(GiftItems, wanted) ? wanted : AnyOf(GiftItems);
        if (auto gift = PutGift(sender, *level, itemId, id, Seconds)) gift->SetEnable(true);
    }
}
