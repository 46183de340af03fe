#pragma once
#include "config/Tables.h"
#include "engine/core/Singleton.h"

namespace Tamberlo::Config {

// The tables of a feature, in lists that it reads as they are.
class FeatureConfigManager {
public:
    explicit FeatureConfigManager(const char* path) : _path(path) {}
    FeatureConfigManager(const FeatureConfigManager&) = delete;
    virtual ~FeatureConfigManager() = default;

    // A live event gives the text that it came with. When that lacks a table, and for all other features, the tables
    // are those that come with the game. The lists are new ones each time; without any text they stay as they were.
    void InitConfig(std::string_view configJson = {});
    bool ConfigFromRemote = false;

protected:
    virtual ConfigTables Tables() = 0;

private:
    const char* const _path;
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
