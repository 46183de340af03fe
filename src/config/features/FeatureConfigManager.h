#pragma once
#include "config/Tables.h"
#include "engine/core/Singleton.h"

namespace Tamberlo::Config {

// The tables of a feature, in lists that it reads as they are.
class FeatureConfigManager {
public:
    explicit FeatureConfigManager(std::string path) : Path(std::move(path)) {}
    FeatureConfigManager(const FeatureConfigManager&) = delete;
    virtual ~FeatureConfigManager() = default;

    // A live event gives the text that it came with. When that lacks a table, and for all other features, the tables
    // are those that come with the game. The lists are new ones each time; without any text they stay as they were.
    void InitConfig(std::string_view configJson = {});
    bool ConfigFromRemote = false;

    virtual ConfigTables Tables() = 0;
    const std::string Path;  // of the tables that come with the game

protected:
    // Whenever there are new tables. The text of the event may hold others that belong to them.
    virtual void TookTables(std::string_view) {}
};

//   struct GrowthConfigManager : FeatureTables<GrowthConfigManager> {
//       static constexpr const char* Path = "Configs/Module/growth";
//       Rows<Base> BaseList;
//       ConfigTables Tables() override { return {BaseList}; }
//   };
template <class Self>
class FeatureTables : public FeatureConfigManager, public Singleton<Self> {
protected:
    FeatureTables() : FeatureConfigManager(Self::Path) {}
};

}  // namespace Tamberlo::Config
