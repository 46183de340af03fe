#pragma once
#include "app/core/Manager.h"
#include "config/core/FacilityTables.h"
#include "config/core/GameTables.h"
#include "config/core/GuestTables.h"
#include "config/core/LevelTables.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"

namespace Tamberlo::ConfigHub::World {
struct MapsUserGroup;
}

// The tables that hold for the whole game; none of them is there before they are loaded.
struct GameConfigSet {
    Row<::HotelGlobalConfig> HotelGlobalConfig;
    Rows<HotelItemConfig> HotelItemConfigs;
    Rows<UserPortrait> PortaitConfigList;
    Rows<UserPortraitFrame> PortraitFrameConfigList;
    Rows<HotelShopConfig> HotelShopConfigs;
    Rows<HotelTutorialConfig> HotelTutorialConfigs;
    Rows<NewVersionRewardConfig> NewVersionRewardConfigs;
    Rows<ShopDailyGiftConfig> ShopDailyGiftConfigs;
    Rows<InviteChest> InviteChestsConfigs;

    OrderedMap<int, Row<UserPortrait>> PortraitConfigMap;
    OrderedMap<int, Row<UserPortraitFrame>> PortraitFrameConfigMap;
    OrderedMap<int, Row<HotelShopConfig>> ShopConfigsDic;
    OrderedMap<int, Row<NotificationConfig>> NotificationConfigs;
    OrderedMap<std::string, Row<CharacterSoundConfig>> CharacterSoundConfigMap;  // by the figure's name in lower case
};

// The tables of one map.
struct MapConfigSet {
    Rows<HotelLevelConfig> HotelConfigsLevel;
    Rows<HotelLoopLevelConfig> HotelConfigsLevelLoop;
    Rows<HotelUpgradeConfig> HotelConfigsUpgrade;
    Rows<HotelUpgradeDataConfig> HotelConfigsUpgradeData;
    Rows<SpecialGuestConfig> HotelConfigsSpecialGuest;
    Rows<SpecialGuestConfig> HotelConfigsSpecialGuestExtreme;
    Rows<HotelTimelineConfig> HotelTimelineConfigs;
    Rows<DynamicDifficultyConfig> DynamicDifficultyConfigs;
    Rows<ToolsAreaConfig> ToolsAreaConfigs;
    Rows<ItemsConfig> ItemsConfigs;
    Rows<ResponseAreaConfig> ResponseAreaConfigs;
    Rows<GuestGroupConfig> GuestGroupConfigs;
    Rows<GuestGroupConfig> GuestGroupConfigsExtreme;
    Rows<PetGroupConfig> PetGroupConfigs;  // none on maps without pets
    Rows<SkiGuestColor> SkiGuestColors;
    Rows<KeepWinConfig> KeepWinConfigs;
};

enum class LevelDifficulty { None, Easy, Normal, Hard, Extreme };

// Holds the tables of the game and those of the map that is played. What a look-up doesn't find is none.
class HotelConfigManager : public Manager<HotelConfigManager>, public GameConfigSet, public MapConfigSet {
public:
    static constexpr const char* TypeName = "Tamberlo.Config.HotelConfigManager";

    HotelConfigManager();
    ~HotelConfigManager() override;
    // A text that can't be used leaves everything as it was, and gives false.
    void InitMaskWord();
    bool InitGameConfigs();
    bool InitMapConfigs(int mapId);
    bool InitMapConfigs(const Tamberlo::ConfigHub::World::MapsUserGroup& tables);

    // Levels past the last one with a row of its own, the loop levels, are made from the map's last levels, each time a
    // little harder. A map that has been finished plays its last levels over and over.
    Row<HotelLevelConfig> GetHotelLevelConfigById(int levelId);
    Row<HotelLevelConfig> GetAnyHotelLevelConfigById(int levelId, LevelDifficulty difficulty = LevelDifficulty::Normal);
    void CreateAllHotelLevelConfigs(int mapId, LevelDifficulty difficulty = LevelDifficulty::Normal);
    const Rows<HotelLevelConfig>& GetLevelConfigs() const { return HotelConfigsLevel; }
    const Rows<HotelLevelConfig>& GetAllLevelConfigs() const { return _allLevels; }  // of the map up to its limit
    int GetLoopLevelId(int levelId);  // the row of the loop level's round; 0 for a regular level
    Row<HotelLoopLevelConfig> GetHotelLoopLevelConfigById(int id);
    bool IsLoopLevelNotLastMap(int levelId);
    bool IsDisableWinStreakLevel(int levelId) { return levelId < 1; }

    // Copies of the chapter's levels. One that ends without a reward shows the last one before that does, renumbered.
    Rows<HotelLevelConfig> GetLevelChapterLevelCfgs(int chapter);

    Row<DynamicDifficultyConfig> GetDynamicDifficultyConfigByLevel(int levelId);
    Rows<SpecialGuestConfig> GetSpecialGuestConfigs(int levelId);  // copies

    Row<ToolsAreaConfig> GetToolsAreaConfigById(int id);
    Row<ResponseAreaConfig> GetResponseAreaConfigById(int id);
    Row<ResponseAreaConfig> GetResponseAreaConfigByToolId(int toolId);
    Row<ItemsConfig> GetItemConfigByID(int id);
    Row<ItemsConfig> GetItemCofnigByGuestAwatar(std::string_view avatar);
    Row<ItemsConfig> GetItemConfigByType(int type);
    Row<HotelUpgradeConfig> GetUpgradeConfigByIDAndLevel(int itemId, int level);
    Row<GuestGroupConfig> GetGuestGroupConfigById(int id);
    Row<PetGroupConfig> GetPetGroupConfigById(int id);
    Row<HotelItemConfig> GetData_ItemsConfig(int id);
    Row<HotelShopConfig> GetShopConfig(int id) { return ShopConfigsDic.Get(id); }
    SpritePtr GetToolsAreaIconById(int id);

    // Answered by the running level and by the player's progress.
    Hook<int()> CurMapId{[] { return 0; }};
    Hook<bool()> IsExtremeMode{[] { return false; }};
    Hook<int(int levelId)> LevelFailureCount{[](int) { return 0; }};
    Hook<bool(int mapId)> IsCleanLevel{[](int) { return false; }};
    Hook<int(int mapId)> OverLevelCount{[](int) { return 0; }};

private:
    Rows<HotelLevelConfig> _allLevels = std::initializer_list<Row<HotelLevelConfig>>();
};
