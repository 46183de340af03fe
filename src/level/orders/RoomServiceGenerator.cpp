/*
 * Hands out a level's room service orders over time, as a small state machine driven by OnFrame.
 * SetAllRoomServices fills the pool, StartGenerate then makes batches from the level's
 * configuration, and the first round begins shortly after a guest has settled. From there a batch
 * goes through a search for enough guests, a routine that gives out its orders, and a wait, by
 * time or until they are finished, before the next search. _waiting is the batch to hand out next
 * and _dispatched the one before it, while _isSearching and _waitsForTime tell which step is
 * running.
 */
#include "level/orders/RoomServiceGenerator.h"

#include "app/core/DebugUtil.h"
#include "config/core/HotelConfigManager.h"
#include "engine/core/Random.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/rooms/RoomComponent.h"
#include "level/run/HotelLevelAdjuster.h"
#include "level/run/HotelLevelCollection.h"

using Ferrunkit::DebugUtil;

bool RoomServiceGenerator::EnableOrderGenerator() {
    auto& global = HotelConfigManager::Instance().HotelGlobalConfig;
    return global && global->EnableOrderGenerator;
}

void RoomServiceGenerator::InitImmediately() {
    auto& bus = EventDispatcher::Instance();
    bus.AddEventListener(EventEnum::GUEST_ENTER_ROOM, {this, &RoomServiceGenerator::OnGuestEnterRoom});
    bus.AddEventListener(EventEnum::GUEST_IN_SPACECHAIR, {this, &RoomServiceGenerator::OnGuestSettled});
    bus.AddEventListener(EventEnum::FINISH_ROOM_SERVICE, {this, &RoomServiceGenerator::OnFinishRoomService});
}

// --- Start and stop -------------------------------------------------------------------------------------------------

void RoomServiceGenerator::SetAllRoomServices(const std::vector<int>& services) {
    if (!EnableOrderGenerator()) return;
    _pool = services;
    DebugUtil::Log("客房服务分发器被设置了{0}项客房服务订单", _pool.size());
}

void RoomServiceGenerator::StartGenerate(int levelId) {
    if (!EnableOrderGenerator()) return DebugUtil::Log("Global配置表未启用timeline客房订单触发器机制");
    CommonEvent::DispatchEvent(EventEnum::ROOM_SERVICE_GENERATOR_START);
    IsGenerating = true;
    // The pool has to be set before this: with an empty one no batches are made, and
    // MoveToNextWaitItem stops the generator again at once.
    CreateList(levelId);
    MoveToNextWaitItem();
    DebugUtil::Log("客房服务生成分发器已经启动！");
}

void RoomServiceGenerator::StopGenerate() {
    if (!EnableOrderGenerator()) return;
    IsGenerating = false;
    ResetGenerator();
    CommonEvent::DispatchEvent(EventEnum::ROOM_SERVICE_GENERATOR_STOP);
    DebugUtil::Log("客房服务生成分发器已经停止！");
}

void RoomServiceGenerator::ResetGenerator() {
    // Comes before the state is cleared: a hand-out still running would read _waiting, which is
    // emptied below, and a pending delay could begin the first round of a later level.
    StopRoutines();
    Tween::KillAll(*this);
    IsPause = IsFirstRoundTriggered = _isSearching = _waitsForTime = false;
    DispatchCount = 0;
    _elapsedTime = _searchTime = 0;
    _pool.clear();
    _recent.clear();
    _batches.clear();
    _waiting = _dispatched = std::nullopt;
}

void RoomServiceGenerator::OnGuestEnterRoom(const BaseEvent& event) {
    auto room = event.Get<Ref<RoomComponent>>(1);
    if (room && !room->IsBathRoom()) OnGuestSettled();
}

void RoomServiceGenerator::OnGuestSettled() {
    constexpr float SettlingSeconds = 2;
    DelayTryTriggerFirstRound(SettlingSeconds);
}

void RoomServiceGenerator::DelayTryTriggerFirstRound(float delayTime) {
    // Several guests may each start a delay before the first round; TryTriggerFirstRound lets only
    // one of them take effect.
    if (!IsFirstRoundTriggered) Tween::Call(delayTime, [this] { TryTriggerFirstRound(); }, true).SetOwner(this);
}

bool RoomServiceGenerator::TryTriggerFirstRound() {
    if (!IsGenerating || IsFirstRoundTriggered || !_waiting || _isSearching) return false;
    IsFirstRoundTriggered = _isSearching = true;
    return true;
}

// --- Batches --------------------------------------------------------------------------------------------------------

void RoomServiceGenerator::CreateList(int levelId) {
    _batches.clear();
    if (_pool.empty()) return DebugUtil::Log("Level{0}的客房服务总数为0，分发器不需要配置客房服务订单", levelId);
    auto level = HotelConfigManager::Instance().GetHotelLevelConfigById(levelId);
    size_t count = level ? level->GeneratorCount.size() : 0;
    // The three columns are read by the same index, so they must be equally long. Otherwise the
    // level gets no batches.
    if (!level || level->GeneratorCondition.size() != count || level->GeneratorTimeLimit.size() != count) {
        return DebugUtil::LogError("配置错误：关卡{0}配置的订单触发器各字段数量不一致！", levelId);
    }
    auto running = ClientMgr::Instance().LevelCollection;
    auto easing = running ? running->DynamicDifficultyConfig : nullptr;
    // Scales only how long a batch searches for guests, not the wait between batches.
    float patience = easing ? easing->GeneratorTimeLimitAdjust : 1;

    std::vector<RoomServiceGeneratorItem> batches;
    int total = 0;
    for (size_t i = 0; i < count; ++i) {
        int& orders = level->GeneratorCount[i];
        if (orders < 1) {
            DebugUtil::LogError("配置错误：关卡{0}配置的订单触发器第{1}个数量配置为：{2}，已做容错处理！", levelId,
                                i + 1, orders);
            // A batch of 0 would be handed out with nothing in it, and EndDispatch would send it
            // back to the search again and again.
            orders = 1;
        }
        batches.push_back({orders, float(level->GeneratorCondition[i]), level->GeneratorTimeLimit[i] * patience});
        total += orders;
    }
    Random::Instance().Shuffle(batches);
    _batches.assign(batches.begin(), batches.end());
    DebugUtil::Log("Level{0}的客房服务分发器配置了{1}项客房服务订单", levelId, total);
}

void RoomServiceGenerator::MoveToNextWaitItem() {
    if (_batches.empty()) return StopGenerate();
    _waiting = _batches.front();
    _batches.pop_front();
    // The id follows the last batch handed out, so a skip uses none up: after batch 3, whichever
    // one waits is 4. OnFinishRoomService tells batches apart by it.
    _waiting->GeneratorId = _dispatched ? _dispatched->GeneratorId + 1 : 1;
    _searchTime = 0;
}

// The rest comes next; both get their shares of the times.
void RoomServiceGenerator::SplitWaitGeneratiotItem(int splitCount) {
    RoomServiceGeneratorItem whole = *_waiting;
    // Also keeps a rest of 0 orders from being queued.
    if (splitCount >= whole.Count) return;
    auto partOf = [&](int count, int id) {
        // A batch of 4 with Condition 20 and TimeLimit 8, split at 1, gives 1 order with 5 and 2,
        // then 3 orders with 15 and 6. A Condition of 0 stays 0 in both parts.
        float share = float(count) / float(whole.Count);
        return RoomServiceGeneratorItem{count, whole.Condition * share, whole.TimeLimit * share, id};
    };
    _waiting = partOf(splitCount, whole.GeneratorId);
    // The 0 is replaced by a real id when this part moves up in MoveToNextWaitItem.
    _batches.push_front(partOf(whole.Count - splitCount, 0));
}

void RoomServiceGenerator::SkipWaitGeneratiotItem() {
    // Put back before moving on, or the last batch would leave the queue empty and stop the
    // generator. A batch that is alone comes straight back with a fresh search time.
    _batches.push_back(*_waiting);
    MoveToNextWaitItem();
}

// --- Waiting for the right moment -----------------------------------------------------------------------------------

void RoomServiceGenerator::OnFrame() {
    auto& client = ClientMgr::Instance();
    if (!IsGenerating || IsPause || !IsFirstRoundTriggered || !client.MapBaseController || !client.LevelCollection)
        return;
    float dt = Clock::Instance().Delta() * HotelLevelAdjuster::TimelineDtRate();
    if (_waitsForTime) ElapsedTimeChange(dt);
    // Checked after the wait, so that a wait ending in this frame starts its search at once.
    if (_isSearching) SearchTimeChange(dt);
}

static bool IsPlayerIdle() { return ClientMgr::Instance().MapBaseController->IsHaveNothingToDo(); }

void RoomServiceGenerator::ElapsedTimeChange(float dt) {
    _elapsedTime += dt;
    // _dispatched is set here, because EndDispatch fills it before it turns on _waitsForTime. A
    // player with nothing to do ends the wait early.
    if (_elapsedTime < _dispatched->Condition && !IsPlayerIdle()) return;
    _elapsedTime = 0;
    _waitsForTime = false;
    _isSearching = true;
}

std::vector<Ref<Guest>> RoomServiceGenerator::GetCurNeedRoomServiceGuests() {
    auto guests = HotelLevelCollection::Instance().CurrentNormalGuests();
    std::erase_if(guests, [](const Ref<Guest>& guest) { return !guest || !guest->CanAcceptRoomServiceNow(); });
    return guests;
}

void RoomServiceGenerator::SearchTimeChange(float dt) {
    _searchTime += dt;
    auto guests = GetCurNeedRoomServiceGuests();
    // Limited by both: 5 ready guests and 3 allowed calls make 3.
    int possible = std::min(int(guests.size()), HotelLevelCollection::Instance().AllowCallServiceCountNow());
    // Past the limit, what is possible now goes out: 2 of 5 splits the batch into 2 and 3, while
    // none sends it to the end of the queue.
    if (_searchTime > _waiting->TimeLimit) {
        if (possible < 1) return SkipWaitGeneratiotItem();
        SplitWaitGeneratiotItem(possible);
    } else if (possible < _waiting->Count) {
        // An idle player doesn't have to sit out the limit: the next step of time passes it, and
        // the batch is then split or skipped.
        if (IsPlayerIdle()) _searchTime = _waiting->TimeLimit;
        return;
    }
    // Turned off before the routine starts, as that lasts several frames and OnFrame would start
    // another for the same batch.
    _isSearching = false;
    StartRoutine(DispatchGeneratorItem(std::move(guests)));
}

// --- Handing out ----------------------------------------------------------------------------------------------------

int RoomServiceGenerator::GetNoRepeatRoomService(int noRepeatCount) {
    if (_pool.empty()) return 0;
    auto chosen = _pool.begin() + Random::Instance().Range(0, int(_pool.size()));
    auto isFresh = [&](int item) { return !std::ranges::count(_recent, item); };
    // With a noRepeatCount of 2, a drawn 7 is a repeat after 7, 7 but not after 7, 5. It may still
    // come when the pool holds nothing else.
    bool repeats = int(_recent.size()) >= noRepeatCount && std::ranges::count(_recent, *chosen) == std::ssize(_recent);
    if (repeats && std::ranges::any_of(_pool, isFresh)) {
        Random::Instance().Shuffle(_pool);
        // Looked up anew, since the shuffle has moved the entries.
        chosen = std::ranges::find_if(_pool, isFresh);
    }
    int item = *chosen;
    _pool.erase(chosen);
    _recent.push_back(item);
    if (noRepeatCount > 0 && int(_recent.size()) > noRepeatCount) _recent.erase(_recent.begin());
    return item;
}

// An order that a guest no longer wants by its turn stays in the pool, and is offered to the next guest.
Routine RoomServiceGenerator::DispatchGeneratorItem(std::vector<Ref<Guest>> guests) {
    constexpr int MostInARow = 2;
    constexpr float SecondsBetween = 0.5f;
    DebugUtil::Log("开始分发，GeneratorId={0},预计分发数:{1}", _waiting->GeneratorId, _waiting->Count);
    Random::Instance().Shuffle(guests);
    _finishedEarly = 0;
    int dispatched = 0;
    for (Ref<Guest> guest : guests) {
        if (dispatched == _waiting->Count) break;
        if (_pool.empty()) {
            DebugUtil::LogError("分发订单获取出错,可接受服务客人列表数为：{0},可分发服务列表数为：{1}", guests.size(),
                                0);
            break;
        }
        // Asked again at each guest's turn, because time passes between the orders and a guest may
        // have changed since the search.
        if (!guest || !guest->CanAcceptRoomServiceNow()) continue;
        int item = GetNoRepeatRoomService(MostInARow);
        if (!guest->AcceptRoomService({_waiting->GeneratorId, item})) {
            _pool.push_back(item);
            continue;
        }
        ++dispatched;
        ++DispatchCount;
        // Also runs after the last order, so EndDispatch comes half a second later; orders
        // finished by then are in _finishedEarly.
        co_await Seconds(SecondsBetween);
        while (IsPause) co_await NextFrame();
    }
    EndDispatch(dispatched);
}

void RoomServiceGenerator::EndDispatch(int dispatched) {
    if (dispatched == 0) {
        DebugUtil::LogError("实际分发订单数量{0}与预期分发订单数量{1}不匹配，重新回到寻找状态", 0, _waiting->Count);
        if (_pool.empty()) return StopGenerate();  // the batches ask for more than the level has
        _searchTime = 0;
        _isSearching = true;
        return;
    }
    if (dispatched < _waiting->Count) {
        DebugUtil::LogWarning("实际分发订单数量{0}与预期分发订单数量{1}不匹配，已经容错处理", dispatched,
                              _waiting->Count);
        // The missing orders become the next batch, 2 of 5 leaving 3, but only while the pool has
        // something for them.
        if (!_pool.empty()) SplitWaitGeneratiotItem(dispatched);
    }
    CommonEvent::DispatchEvent(EventEnum::GENERTE_ROOM_SERVICE, *_waiting);
    DebugUtil::Log("客房服务分发器已累计分发{0}个订单数量,分发器剩余客房服务订单数为：{1}！", DispatchCount,
                   _pool.size());
    DebugUtil::Log("结束分发，GeneratorId={0},实际分发数：{1}", _waiting->GeneratorId, dispatched);

    _dispatched = _waiting;
    _dispatched->Count = dispatched - _finishedEarly;
    _waitsForTime = _dispatched->Condition != 0;
    // If every order was finished during the hand-out, no further finish event will come for this
    // batch, so the search has to start here.
    _isSearching = !_waitsForTime && _dispatched->Count <= 0;
    // Comes last, as it replaces _waiting and takes the new id from _dispatched.
    MoveToNextWaitItem();
}

void RoomServiceGenerator::OnFinishRoomService(const BaseEvent& event) {
    int batch = event.Get<GeneratorRoomServiceInfo>().GeneratorId;
    // During the hand-out the batch is still _waiting, so its finished orders are counted apart
    // and taken off in EndDispatch.
    if (_waiting && batch == _waiting->GeneratorId) ++_finishedEarly;
    if (!_dispatched || batch != _dispatched->GeneratorId) return;
    if (--_dispatched->Count == 0 && _dispatched->Condition == 0) _isSearching = true;
}
