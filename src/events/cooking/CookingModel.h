#pragma once
#include <memory>

#include "events/common/offers/Event.h"
#include "events/cooking/rank/RankModel.h"
#include "meta/present/Rewards.h"

namespace MarchCooking2022 {

using Tamberlo::Config::MarchCooking2022::CookBook;
using Tamberlo::Config::MarchCooking2022::FoodMaterial;

struct FoodAmount {
    int Id = 0, Count = 0;
    bool operator==(const FoodAmount&) const = default;
};

// The cooking contest. Won levels bring bags of ingredients, recipes turn those into points, and points open further
// recipes and are the player's score on a board of bots. It lasts for each player from when they first meet it. What
// the last rank will pay is worked out with every dish, and handed over at home.
class Model : public Activity::Event<Model> {
public:
    static constexpr const char* TypeName = "MarchCooking2022.Model";
    static constexpr const char* MarchCookingGuide = "MarchCookingGuide";
    static constexpr auto Guide1 = HotelWorldGuideStepEnum::WorldGuide_MarchCooking2022_1,  // the entrance
        Guide2 = HotelWorldGuideStepEnum::WorldGuide_MarchCooking2022_2,                    // the first dish
        Guide3 = HotelWorldGuideStepEnum::WorldGuide_MarchCooking2022_3;                    // the board
    static constexpr int FirstRecipe = 1;
    using Tables = Tamberlo::Config::MarchCooking2022::MarchCooking2022ConfigManager;

    std::string ActivityType() const override { return "OPS_EVENT_TYPE_MARCHCOOKING2022"; }
    void InitFromServerData(const Activity::Record& record) override;
    bool IsJoinedActivity() override { return HasData() && GetData().ActivityStartTime > 0; }
    bool IsActivityOpened() override;  // the player's own time begins when this is first true
    bool IsActivityActive() { return IsActivityOpened() || IsActivityInReward(); }
    int64_t GetLeftOpenTime() const;  // milliseconds of that time
    std::string TimeLeftText() override;

    static Tables& ConfigMgr() { return Tables::Instance(); }
    static const Tamberlo::Config::MarchCooking2022::Base& ConfigBase() { return *ConfigMgr().BaseList.front(); }
    static SpritePtr GetSprite(const std::string& name);  // of the event's atlas
    bool HasData() const;
    StorageMarchCooking2022& GetData() const;
    static StorageDictionary<int, StorageCookingRank>& GetLastRankData();

    // --- Ingredients ------------------------------------------------------------------------------------------------
    static Row<FoodMaterial> FindFood(int id) { return ConfigMgr().FoodMaterialList.First(&FoodMaterial::Id, id); }
    int GetFoodCount(int id) const { return GetData().FoodList.Get(id); }
    void AddFood(int id, int count);
    static std::vector<int> GetAllCookBookByLevel(int group);  // the ingredients of its recipes
    bool IsUnlockFood(int id) const;
    void OnLevelEnd(int levelId, bool won);  // a won one brings bags
    bool HasBagsToOpen() const { return GetData().FoodBag > 0 || NeedsFirstBag(); }
    std::vector<FoodAmount> OpenBags();  // all of them, into the fridge

    // --- Recipes ----------------------------------------------------------------------------------------------------
    Row<CookBook> FindRecipe(int id) const;
    Rows<CookBook> RecipesOf(int group) const;  // by their points
    int GroupCount() const { return int(_cookbookGroupDic.size()); }
    bool IsUnlockCookBook(int id) const;
    bool IsUnlockCookBookGroup(int groupId) const { return Level() + 1 >= groupId; }
    bool HasEnoughFoodForCookBook(int id) const;
    bool CanCook(int id);
    bool Cook(int id);  // takes the ingredients and gives the points; false when it can't be cooked

    // --- Levels, from 0 ---------------------------------------------------------------------------------------------
    int Score() const { return GetData().RankData.PlayerScore; }
    int Level() const { return std::clamp(GetData().CurrentLevel.Get(), 0, GroupCount() - 1); }
    bool IsMaxlevel() const { return Level() >= GroupCount() - 1; }
    int GetLevelGoal(int level) const;
    int GetUpgradeNextLevelGoal() const { return GetLevelGoal(Level() + 1); }
    bool HasReachedNextLevel() const { return !IsMaxlevel() && Score() >= GetUpgradeNextLevelGoal(); }
    void AddLevel();

    // --- The board --------------------------------------------------------------------------------------------------
    ::Rank::Model& Rank() const;  // don't keep it: each InitFromServerData brings another
    void SaveRankOnActivityEnd();
    Rewards::Items ClaimGoal();  // pays the next goal, if it has been reached
    std::vector<Activity::OwedReward> Owes() override;
    uint64_t PaysUntil() const override { return uint64_t(OwnEndTime()); }
    void OnRankChanged();  // the player has seen where they stand

    static bool IsGuideDue(HotelWorldGuideStepEnum guide);
    void DOGuide(HotelWorldGuideStepEnum guide);  // in a moment, if it is due
    std::string Debug_Clear();

private:
    void MeetGame() override;
    void ForgetRun() override;
    void OnFrame() override;
    void OnFocus(bool focused) override;

    void OfferGuides();
    bool CheckGuide();
    void OnEntranceMade();
    int ShowNewBags();
    void AddFoodBags(int count);

    void ReadTables(const std::string& configJson);
    void InitFromServerRank();
    ::Rank::Model::ActivityInfo GetActivityInfoRank();
    std::string RunId() const;
    int64_t OwnEndTime() const;
    int64_t TimeLeft();
    bool NeedsFirstBag() const { return Score() == 0 && !HasEnoughFoodForCookBook(FirstRecipe); }
    void SaveLastActivityData(int rank);

    std::map<int, Rows<CookBook>> _cookbookGroupDic;
    std::map<int, Row<CookBook>> _cookbookDic;
    std::unique_ptr<::Rank::Model> _rank;
    bool _isStartlevel = false;  // a level has begun, and its end hasn't been heard yet
    int _newBags = 0;            // that the entrance hasn't shown yet
};

}  // namespace MarchCooking2022
