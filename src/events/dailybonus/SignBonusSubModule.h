#pragma once
#include <string>
#include <vector>

#include "engine/data/List.h"
#include "player/wallet/ItemData.h"
#include "save/records/StoragePlayer.h"

namespace DailyBonus {

inline constexpr int64_t DayMilliseconds = 86'400'000;

// Whether a stamp of the device, in milliseconds, is of this day of UTC.
bool IsToday(int64_t stamp);

// One reward of a board, and how many sign-ins it takes.
struct SignRewardItem {
    SignRewardItem(int id, const List<int>& items, const List<int>& counts, int tally, int boxType = 0);

    int Id;
    std::vector<ItemData> Contents;
    int SignableTally, BoxType;
};

enum class SignBonusSubModuleRevealType { TypeProcess, TypeDaily, BoardGirl };
enum class SignBonusSubModuleDismissType { TypeDismissWithAllComplete, TypeDismissWithActivityTtlOver, TypeNotDismiss };

// A board that counts sign-ins of its own beside the daily claim.
class ISignBonusSubModule {
public:
    using Record = StorageList<StorageSignBonusSubModule>::Value;
    virtual ~ISignBonusSubModule() = default;

    virtual Record Storage() const = 0;
    virtual std::string ActivityGuid() const = 0;
    virtual SignBonusSubModuleRevealType RevealType() const = 0;
    virtual SignBonusSubModuleDismissType DismissType() const = 0;
    virtual bool IsAllComplete() const = 0;
    int CurSignTally() const { return Storage()->CurSignTally; }
    int64_t LastSignedTimeStamp() const { return int64_t(Storage()->LastSignedTimeStamp); }
    virtual const std::vector<SignRewardItem>& AllRewardItems() const = 0;
    bool RewardIsGot(int id) const { return Storage()->ClaimedRewards.Contains(id); }

    virtual bool CheckSignable() const = 0;
    virtual void TrySign() = 0;
    using Gains = std::vector<ItemData>;
    virtual bool TryGetReward(int id, Gains* gains = nullptr) = 0;  // whether it is due or not, but only once
    virtual Gains TryGetAllReward() = 0;  // pays those that are due, and answers what that brought
    virtual void DEBUG_Print() const = 0;
    virtual void DEBUG_ResetDay() = 0;
};

// The board that pays outfits, once in a save. The figure beside the calendar wears the next one.
class DisposableSignFashionSubModule : public ISignBonusSubModule {
public:
    static constexpr const char* Type = "DisposableSignFashionSubModule";
    explicit DisposableSignFashionSubModule(Record record);

    Record Storage() const override { return _record; }
    std::string ActivityGuid() const override { return ""; }
    SignBonusSubModuleRevealType RevealType() const override { return SignBonusSubModuleRevealType::BoardGirl; }
    SignBonusSubModuleDismissType DismissType() const override {
        return SignBonusSubModuleDismissType::TypeDismissWithAllComplete;
    }
    bool IsAllComplete() const override;
    const std::vector<SignRewardItem>& AllRewardItems() const override { return _rewards; }

    bool CheckSignable() const override;
    void TrySign() override;
    bool TryGetReward(int id, Gains* gains = nullptr) override;
    Gains TryGetAllReward() override;
    void DEBUG_Print() const override;
    void DEBUG_ResetDay() override;

private:
    Record _record;
    std::vector<SignRewardItem> _rewards;
};

}  // namespace DailyBonus
