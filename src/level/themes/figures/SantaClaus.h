#pragma once
#include "engine/data/List.h"
#include "level/actors/Character.h"

class RandomGiftComponent;
namespace Tamberlo::Config::ChristmasCarnival {
struct GiftData;
struct LevelData;
}  // namespace Tamberlo::Config::ChristmasCarnival

// What Santa asks of the event that sends him. It has to outlive his visit.
class SantaSender {
public:
    using GiftData = Tamberlo::Config::ChristmasCarnival::GiftData;
    using LevelData = Tamberlo::Config::ChristmasCarnival::LevelData;

    virtual ~SantaSender() = default;
    virtual Row<LevelData> GetLevelDataByMapId(int mapId) const = 0;
    virtual Row<GiftData> GetGiftDataById(int id) const = 0;
    virtual List<int> GiftList() const = 0;  // ids, thrown by turns
    virtual int TakeGiftThrowIndex() = 0;    // one more each time, from level to level
    virtual int GiftNumber() const = 0;      // of this visit
    virtual bool IsBonusTime() const = 0;
    virtual bool IsHasMagnet() const = 0;
};

// Flies over the hotel from side to side and throws gifts, until he has none left or the level is over.
class SantaClaus : public Character {
public:
    Row<SantaSender::LevelData> TheLevelData;
    int RemainGiftNumber = 0, ThrownGiftNumber = 0, FlyRound = 0;
    bool IsOnLeftSide = true;  // where his pass begins

    explicit SantaClaus(SantaSender& sender) : _sender(sender) {}
    static Ref<SantaClaus> Create(SantaSender& sender);  // none on a map that he doesn't visit, or without gifts
    static Ref<SantaClaus> CurrentSantClaus();
    // For the debug panel: a gift on the point that the second text names, or else on all that take gifts.
    static void Debug_SetRandomGift(const SantaSender& sender, const std::string& item, const std::string& point);

    void Init() override;
    void ThrowGift();
    void RecycleSanta();
    bool IsNeedShowGuide() const;

    float MoveTimeScale() const override { return CurrentSpeed / 300; }
    std::string GetRunAniName() override { return "fly"; }

private:
    using Pass = std::pair<int, int>;  // from and to; (0, 0): none

    void AddEventListener() override;
    void OnHotelLevelPause() { SetPause(true); }
    void OnHotelLevelResume() { SetPause(false); }
    void OnSetPoint() override;

    Pass ChoosePass() const;
    void ComeAndGo();
    void Fly() { PlayAnimation(GetRunAniName(), true, nullptr, 0, MoveTimeScale()); }
    void ThrowWhenDue();
    void EndPass();
    float GetThrowTime() const;
    int GetRandomGiftPoint() const;
    void PlaySantaThrow(Ref<RandomGiftComponent> gift);
    void PlayGiftBeThrow(Ref<RandomGiftComponent> gift);

    SantaSender& _sender;
    Ref<Node> _snow;
    float _throwIn = 0;                   // seconds
    float _leftEdge = 0, _rightEdge = 0;  // between which he throws
    int _laughId = -1;
    bool _hasToldGuide = false;
};
